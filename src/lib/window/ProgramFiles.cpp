#include "lib/window/ProgramFiles.h"

#include "lib/core/Numbers.h"
#include "lib/core/Paths.h"
#include "platform/system/Errors.h"
#include "platform/system/Folders.h"
#include "platform/system/Module.h"
#include "platform/system/Process.h"
#include "platform/system/Time.h"

namespace qor::window {

namespace {

/// The tick count, or one more than the last answer while the clock has not moved past that.
std::uint32_t UniqueTick()
{
    static std::uint32_t first = 0;
    static std::uint32_t last = 0;

    // Unsigned differences keep the test right when the counter wraps.
    const std::uint32_t now = system::GetTickCount();
    if (now - first <= last - first)
        return ++last;
    return first = last = now;
}

} // namespace

std::string ProgramFileName()
{
    return system::GetModuleFileName(system::ThisModule());
}

std::string ProgramDirectory()
{
    return core::AddBackslash(core::ExtractDir(ProgramFileName()));
}

std::string TempFolder()
{
    return core::AddBackslash(system::GetTempPath());
}

std::string UniqueTempFileName(std::string_view prefix, std::string_view extension)
{
    constexpr std::size_t KeptCharacters = 3;
    return TempFolder()
        .append(prefix.substr(0, KeptCharacters))
        .append(core::LongToHex(system::GetCurrentProcessId()))
        .append(core::LongToHex(UniqueTick()))
        .append(".")
        .append(extension.substr(0, KeptCharacters));
}

std::string LastErrorText()
{
    std::string text = system::SystemErrorText(system::GetLastError());
    while (text.ends_with("\\n") || text.ends_with("\\r"))
        text.resize(text.size() - 2);
    return text;
}

} // namespace qor::window
