#pragma once

#include <cstdint>
#include <string>

namespace qor::system {

/// In bytes.
struct TMemoryStatus
{
    std::uint64_t TotalPhysical = 0;
    std::uint64_t AvailablePhysical = 0;
    /// Falls as the process takes memory; only differences between two readings mean anything.
    std::uint64_t AvailableVirtual = 0;
};

TMemoryStatus GlobalMemoryStatus();

std::string GetUserName();
std::string GetComputerName();
/// The kernel's name and release, such as "Linux 6.1.0".
std::string OperatingSystemVersion();

} // namespace qor::system
