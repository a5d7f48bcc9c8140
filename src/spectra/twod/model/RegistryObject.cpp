#include "spectra/twod/model/RegistryObject.h"

#include "lib/core/Settings.h"

namespace qor::spectra {

using namespace core;

namespace {

using TValue = std::variant<int, double, std::string>;

std::string PreferencesKey()
{
    return ProfileKeyPath("2D NMR\\Preferences");
}

TValue ValueOf(const TD2RegistryParam& param)
{
    return std::visit(
        []<typename Field>(const Field* field) -> TValue {
            if constexpr (std::is_integral_v<Field>)
                return static_cast<int>(*field);
            else
                return *field;
        },
        param.Target);
}

template <typename Field>
void Load(const std::string& name, Field& field)
{
    if constexpr (std::is_integral_v<Field>) {
        if (int value = static_cast<int>(field); RegReadIntOpt(PreferencesKey(), name, value))
            field = static_cast<Field>(value);
    } else if constexpr (std::is_floating_point_v<Field>) {
        if (double value = 0; RegReadReal(PreferencesKey(), name, value))
            field = static_cast<Field>(value);
    } else {
        RegReadString(PreferencesKey(), name, field);
    }
}

void Save(const std::string& name, const TValue& value)
{
    if (const int* number = std::get_if<int>(&value))
        RegWriteInt(PreferencesKey(), name, *number);
    else if (const double* real = std::get_if<double>(&value))
        RegWriteReal(PreferencesKey(), name, *real);
    else
        RegWriteString(PreferencesKey(), name, std::get<std::string>(value));
}

} // namespace

void TD2BaseRegistryObject::LoadAll()
{
    m_snapshots.clear();
    for (const TD2RegistryParam& param : RegisterParams()) {
        std::visit([&](auto* field) { Load(param.Key, *field); }, param.Target);
        m_snapshots.push_back(ValueOf(param));
    }
}

void TD2BaseRegistryObject::SaveChanged()
{
    const std::vector<TD2RegistryParam> params = RegisterParams();
    for (std::size_t index = 0; index < m_snapshots.size(); ++index)
        if (TValue value = ValueOf(params[index]); value != m_snapshots[index]) {
            Save(params[index].Key, value);
            m_snapshots[index] = std::move(value);
        }
}

} // namespace qor::spectra
