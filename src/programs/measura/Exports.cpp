// Measura estimates physical properties of a structure and calculates its masses.

#include "platform/system/Exports.h"

#include "lib/core/CStrings.h"
#include "lib/core/Paths.h"
#include "lib/core/Startup.h"
#include "services/properties/Calculator.h"

namespace {

using namespace qor;
using properties::TCalculator;
using qor::system::GuardExport;

/// Of the buffers that come without a size.
constexpr int TextBufferSize = 256;

TCalculator CreateCalculator()
{
    core::QorSysStartup();
    const std::string folder = core::ExtractDir(qor::system::GetModuleFileName(qor::system::ThisModule()));
    return TCalculator(core::AddBackslash(folder).append(properties::ModelFileName));
}

TCalculator& Calculator()
{
    static TCalculator calculator = CreateCalculator();
    return calculator;
}

} // namespace

/// Answers the length of the whole list. The buffer, if any, has room for `size` characters and a terminator.
QOR_EXPORT int GetPropertiesInfo(char* buffer, int size)
{
    return GuardExport(0, [&] {
        const std::string list = Calculator().PropertyList();
        core::StrLCopySafe(buffer, list.c_str(), std::max(size, 0));
        return static_cast<int>(list.size());
    });
}

QOR_EXPORT bool CalculateProperty(int index, const char* structure, int isFileName, char* output)
{
    return GuardExport(false, [&] {
        if (!output) {
            Calculator().SetPropertiesError("Output buffer is invalid ");
            return false;
        }
        const auto property = Calculator().Calculate(index, core::PCharToStr(structure), isFileName != 0);
        if (property)
            core::StrPCopyTrunc(output, FormatProperty(*property), TextBufferSize);
        return property.has_value();
    });
}

QOR_EXPORT bool GetLastError(char* buffer)
{
    return GuardExport(false, [&] {
        const std::string& text = Calculator().LastError();
        return !text.empty() && core::StrPCopyTrunc(buffer, text, TextBufferSize) != nullptr;
    });
}

QOR_EXPORT bool CalculatePropertyMath(int index, const char* structure, int isFileName, double* value, double* error,
                                      char* unit, int unitSize)
{
    return GuardExport(false, [&] {
        const auto property = Calculator().Calculate(index, core::PCharToStr(structure), isFileName != 0);
        if (!property)
            return false;
        if (value)
            *value = property->Value;
        if (error)
            *error = property->Error;
        core::StrPCopyTrunc(unit, property->Unit, unitSize);
        return true;
    });
}

QOR_EXPORT_ORDINALS({1, ::GetPropertiesInfo}, {2, ::CalculateProperty}, {3, ::GetLastError},
                    {4, ::CalculatePropertyMath})
