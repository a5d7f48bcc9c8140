#include "lib/window/dialogs/ResourceId.h"

#include "lib/core/FileStream.h"
#include "platform/system/CodePages.h"

#include <algorithm>

namespace qor::window {

using system::TResourceId;

TResourceId ResourceIdFromNumber(std::uint16_t number)
{
    return TResourceId{int{number}};
}

TResourceId ResourceIdFromText(std::u16string_view text)
{
    return TResourceId{system::FromUtf16(text)};
}

int CompareResourceIds(const TResourceId& a, const TResourceId& b)
{
    if (a.Name.empty())
        return b.Name.empty() ? a.Number - b.Number : -1;
    return b.Name.empty() ? 1 : a.Name.compare(b.Name);
}

bool IsNumericResourceId(const TResourceId& id)
{
    return id.Number != 0;
}

std::string ResourceIdText(const TResourceId& id)
{
    return id.Name;
}

int ResourceIdNumber(const TResourceId& id)
{
    return id.Number;
}

const TResourceEntry* FindResourceEntry(const TResourceIndex& index, const TResourceId& id)
{
    const auto found = std::find_if(index.begin(), index.end(),
                                    [&](const TResourceEntry& entry) { return CompareResourceIds(entry.Id, id) == 0; });
    return found == index.end() ? nullptr : &*found;
}

bool ReadResourceBytes(const TResourceEntry& entry, std::string& bytes)
{
    core::TDosStream file{entry.FileName, core::TFileMode::Read};
    if (!file.IsOk() || entry.Offset < 0 || entry.Size < 0 || entry.Size > file.GetSize() - entry.Offset)
        return false;
    bytes.resize(entry.Size);
    file.SeekTo(entry.Offset);
    file.ReadData(bytes.data(), entry.Size);
    return file.IsOk();
}

} // namespace qor::window
