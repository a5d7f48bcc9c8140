#pragma once

#include <cstddef>

namespace qor::system {

/// One resource, as the resource compiler writes it. A type or name is either a number or a lower-case text.
struct TResourceEntry
{
    int TypeNumber = 0;
    const char* TypeName = "";
    int Number = 0;
    const char* Name = "";
    const char* Data = nullptr;
    std::size_t Size = 0;
};

/// The resources of one folder, sorted by the first four fields.
struct TResourceTable
{
    const TResourceEntry* Entries = nullptr;
    std::size_t Count = 0;
};

} // namespace qor::system
