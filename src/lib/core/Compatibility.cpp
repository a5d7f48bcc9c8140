#include "lib/core/Compatibility.h"

#include "lib/core/CStrings.h"
#include "lib/core/ErrorBox.h"
#include "platform/system/File.h"
#include "platform/system/Process.h"

namespace qor::core {

bool WinDosError = false;

std::uint16_t CheckedLoWord(std::uint32_t value)
{
    if (value > UINT16_MAX)
        ShowErrorText("U2W: HiWord <> 0");
    return static_cast<std::uint16_t>(value);
}

TDateParts GetDateParts()
{
    const system::TSystemTime now = system::GetLocalTime();
    return {now.Year, now.Month, now.Day, now.DayOfWeek};
}

TTimeParts GetTimeParts()
{
    const system::TSystemTime now = system::GetLocalTime();
    return {now.Hour, now.Minute, now.Second, now.Milliseconds};
}

std::int32_t GetFileDate(const std::string& fileName)
{
    const system::TFile file(fileName, system::TFileAccess::Read);
    WinDosError = !file.IsOpen();
    return WinDosError ? -1 : file.DosTime();
}

system::TSystemTime UnpackFileDate(std::int32_t date)
{
    return system::UnpackDosTime(date);
}

char* ParamStrToBuf(char* buffer, int index, int length)
{
    const std::vector<std::string>& arguments = system::CommandLineArguments();
    const bool present = index >= 0 && index < std::ssize(arguments);
    return StrLCopySafe(buffer, present ? arguments[static_cast<std::size_t>(index)].c_str() : "", length);
}

} // namespace qor::core
