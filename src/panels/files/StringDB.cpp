#include "panels/files/StringDB.h"

#include "controls/files/FileHelpers.h"
#include "lib/core/Exceptions.h"
#include "lib/core/FileStream.h"
#include "panels/files/PrivateFiles.h"
#include "platform/system/FileSystem.h"

#include <algorithm>
#include <numeric>

namespace qor::panels {

using namespace core;

namespace {

int StoredSize(auto first, auto last)
{
    return std::accumulate(first, last, 0,
                           [](int size, const std::string& text) { return size + 1 + static_cast<int>(text.size()); });
}

bool HasIndex(const std::vector<std::string>& entries, int index)
{
    return index >= 0 && index < std::ssize(entries);
}

} // namespace

TStringDB::TStringDB(const std::string& name, bool readOnly, bool sorted)
    : m_path(readOnly ? name : PrivateFilePath(name)), m_readOnly(readOnly), m_sorted(sorted)
{
    const bool isNew = !readOnly && !system::FileExists(m_path);
    if (isNew ? !SaveStreamToFile(m_path, [](TBaseStream&) {}) : !controls::FileCanBeOpened(m_path))
        throw EFail("Cannot open the list " + m_path);
}

auto TStringDB::Read(TEntries& entries) const -> TReadResult
{
    TBufStream file(m_path, TFileMode::Read);
    if (!file.IsOk())
        return TReadResult::Unreadable;
    while (file.BytesLeft() > 0)
        if (std::string text = file.ReadShortString(); file.IsOk())
            entries.push_back(std::move(text));
    return file.IsOk() ? TReadResult::Whole : TReadResult::Truncated;
}

auto TStringDB::Entries() const -> TEntries
{
    TEntries entries;
    Read(entries);
    return entries;
}

auto TStringDB::PlaceOf(const TEntries& entries, std::string_view text) const -> TEntries::const_iterator
{
    return std::ranges::find_if(entries,
                                [&](std::string_view entry) { return m_sorted ? entry >= text : entry == text; });
}

bool TStringDB::Find(std::string_view text, int* position) const
{
    const TEntries entries = Entries();
    const auto place = PlaceOf(entries, text);
    if (position)
        *position = StoredSize(entries.begin(), place);
    return place != entries.end() && *place == text;
}

int TStringDB::Count() const
{
    return static_cast<int>(Entries().size());
}

int TStringDB::PositionOfIndex(int index) const
{
    const TEntries entries = Entries();
    return HasIndex(entries, index) ? StoredSize(entries.begin(), entries.begin() + index) : -1;
}

void TStringDB::ForEach(const std::function<void(const std::string&)>& visit) const
{
    std::ranges::for_each(Entries(), visit);
}

bool TStringDB::Change(const std::function<bool(TEntries&)>& edit)
{
    TEntries entries;
    const TReadResult result = m_readOnly ? TReadResult::Unreadable : Read(entries);
    if (result == TReadResult::Truncated)
        ReportCorruptedFile(m_path);
    return result == TReadResult::Whole && edit(entries) && SaveStreamToFile(m_path, [&](TBaseStream& stream) {
               for (const std::string& text : entries)
                   stream.WriteShortString(text);
           });
}

bool TStringDB::Add(std::string_view text)
{
    if (Find(text))
        return !m_readOnly;
    return text.size() <= MaxLength && Change([&](TEntries& entries) {
               entries.emplace(PlaceOf(entries, text), text);
               return true;
           });
}

bool TStringDB::Delete(std::string_view text)
{
    return Change([&](TEntries& entries) { return std::erase(entries, text) > 0; });
}

bool TStringDB::InsertAtIndex(int index, std::string_view text)
{
    return !m_sorted && text.size() <= MaxLength && Change([&](TEntries& entries) {
        entries.emplace(HasIndex(entries, index) ? entries.begin() + index : entries.end(), text);
        return true;
    });
}

bool TStringDB::DeleteAtIndex(int index)
{
    return !m_sorted && Change([&](TEntries& entries) {
        if (!HasIndex(entries, index))
            return false;
        entries.erase(entries.begin() + index);
        return true;
    });
}

} // namespace qor::panels
