#include "services/properties/Models.h"

#include "lib/core/FileStream.h"
#include "lib/core/Strings.h"

namespace qor::properties {

using core::TBaseStream;

namespace {
constexpr std::string_view FileHeader = "Qor/PROP 1.0";
}

void TCodes::ReadItems(TBaseStream& stream)
{
    TSortedColl::ReadItems(stream);
    EnvironmentOptions = stream.ReadLongInt();
    BondOptions = stream.ReadLongInt();
    Constant = stream.ReadSingle();
    Error = stream.ReadSingle();
}

void TCodes::WriteTo(TBaseStream& stream) const
{
    TSortedColl::WriteTo(stream);
    stream.WriteLongInt(EnvironmentOptions);
    stream.WriteLongInt(BondOptions);
    stream.WriteSingle(Constant);
    stream.WriteSingle(Error);
}

void TCodes::Accumulate(std::string_view code, float amount)
{
    if (TCode* known = Find(code))
        known->Increment += amount;
    else
        Emplace(TCode{std::string(code), amount});
}

TCodes::Slot TCodes::LoadItem(TBaseStream& stream)
{
    return std::make_unique<TCode>(TCode{stream.ReadShortString(), stream.ReadSingle(), stream.ReadSingle()});
}

void TCodes::StoreItem(TBaseStream& stream, const TCode* code) const
{
    stream.WriteShortString(code->Code);
    stream.WriteSingle(code->Increment);
    stream.WriteSingle(code->SecondValue);
}

void TModel::ReadItems(TBaseStream& stream)
{
    TColl::ReadItems(stream);
    for (std::string* text : {&DisplayName, &ShortName, &Label, &Unit})
        *text = stream.ReadShortString();
    Minimum = stream.ReadSingle();
    Maximum = stream.ReadSingle();

    m_elements.FreeAllItems();
    for (const TCodes* codes : *this)
        for (const TCode* code : *codes)
            if (code->Code.size() > 1 && code->Code[0] != '_')
                m_elements.Add(code->Code.substr(0, code->Code[1] == '_' ? 1 : 2));
}

void TModel::WriteTo(TBaseStream& stream) const
{
    TColl::WriteTo(stream);
    for (const std::string* text : {&DisplayName, &ShortName, &Label, &Unit})
        stream.WriteShortString(*text);
    stream.WriteSingle(Minimum);
    stream.WriteSingle(Maximum);
}

const TModel* TModels::FindByShortName(std::string_view name) const
{
    return FindFirst([name](const TModel* model) { return core::EqualNoCase(model->ShortName, name); });
}

std::vector<const TModel*> TModels::Listed() const
{
    std::vector<const TModel*> listed;
    for (const TModel* model : *this)
        if (!model->Label.empty())
            listed.push_back(model);
    return listed;
}

std::unique_ptr<TModels> LoadPropertyModels(const std::string& fileName)
{
    try {
        core::TBufStream stream(fileName, core::TFileMode::Read);
        if (stream.ReadShortString() != FileHeader)
            return nullptr;
        auto models = core::LoadCollection<TModels>(stream);
        return stream.IsOk() ? std::move(models) : nullptr;
    } catch (const core::EQorException&) {
        return nullptr;
    }
}

bool SavePropertyModels(const std::string& fileName, const TModels& models)
{
    return core::SaveStreamToFile(fileName, [&](TBaseStream& stream) {
        stream.WriteShortString(FileHeader);
        models.WriteTo(stream);
    });
}

} // namespace qor::properties
