#include "platform/system/Machine.h"

#include "platform/system/File.h"

#include <algorithm>
#include <pwd.h>
#include <sstream>
#include <sys/sysinfo.h>
#include <sys/utsname.h>
#include <unistd.h>

namespace qor::system {
namespace {

constexpr std::uint64_t AddressSpace = std::uint64_t{1} << 47;

/// Not the mapped size: allocators and graphics drivers reserve far more than they ever touch.
std::uint64_t ResidentBytes()
{
    std::istringstream pages(ReadWholeFile("/proc/self/statm").value_or(""));
    std::uint64_t mapped = 0;
    std::uint64_t resident = 0;
    pages >> mapped >> resident;
    return resident * static_cast<std::uint64_t>(sysconf(_SC_PAGESIZE));
}

utsname SystemNames()
{
    utsname names{};
    uname(&names);
    return names;
}

} // namespace

TMemoryStatus GlobalMemoryStatus()
{
    struct sysinfo info = {};
    sysinfo(&info);
    return {.TotalPhysical = info.totalram * info.mem_unit,
            .AvailablePhysical = (info.freeram + info.bufferram) * info.mem_unit,
            .AvailableVirtual = AddressSpace - std::min(AddressSpace, ResidentBytes())};
}

std::string GetUserName()
{
    const passwd* user = getpwuid(geteuid());
    return user ? user->pw_name : std::to_string(geteuid());
}

std::string GetComputerName()
{
    return SystemNames().nodename;
}

std::string OperatingSystemVersion()
{
    const utsname names = SystemNames();
    return std::string(names.sysname) + " " + names.release;
}

} // namespace qor::system
