#pragma once

#include "platform/system/Resources.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace qor::window {

system::TResourceId ResourceIdFromNumber(std::uint16_t number);
/// No identifier for an empty text.
system::TResourceId ResourceIdFromText(std::u16string_view text);

/// Orders numbers before names.
int CompareResourceIds(const system::TResourceId& a, const system::TResourceId& b);
bool IsNumericResourceId(const system::TResourceId& id);
/// Empty for a number.
std::string ResourceIdText(const system::TResourceId& id);
/// 0 for a name.
int ResourceIdNumber(const system::TResourceId& id);

/// Where the bytes of one resource lie in a file other than the running module.
struct TResourceEntry
{
    system::TResourceId Id;
    int Size = 0;
    int Offset = 0;
    std::string FileName;
};

using TResourceIndex = std::vector<TResourceEntry>;

/// The first entry with that identifier, or null.
const TResourceEntry* FindResourceEntry(const TResourceIndex& index, const system::TResourceId& id);
/// False when the file does not hold all the entry's bytes.
bool ReadResourceBytes(const TResourceEntry& entry, std::string& bytes);

} // namespace qor::window
