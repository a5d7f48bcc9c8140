#pragma once

#include "lib/core/BaseObject.h"

#include <functional>
#include <string>
#include <vector>

namespace qor::panels {

/// A file of short texts, each behind a length byte. It is open only during an operation, and a change replaces it as
/// a whole. Texts are compared by their bytes.
class TStringDB : public core::TBaseObject
{
public:
    static constexpr std::size_t MaxLength = 255;

    /// A read-only file is named by its path. A writable one lies in the private folder, and is created when missing.
    /// Throws `EFail`.
    TStringDB(const std::string& name, bool readOnly, bool sorted);

    /// `position` becomes the place in the file where the text is, or where `Add` would put it.
    bool Find(std::string_view text, int* position = nullptr) const;
    int Count() const;
    /// -1 when there is no such entry.
    int PositionOfIndex(int index) const;
    void ForEach(const std::function<void(const std::string&)>& visit) const;

    /// Also true when the text is there already.
    bool Add(std::string_view text);
    bool Delete(std::string_view text);
    /// These two are for unsorted files. Without an entry at the index, the text goes to the end.
    bool InsertAtIndex(int index, std::string_view text);
    bool DeleteAtIndex(int index);

private:
    using TEntries = std::vector<std::string>;

    enum class TReadResult
    {
        Whole,
        Truncated,
        Unreadable
    };

    TReadResult Read(TEntries& entries) const;
    /// As many as can be read.
    TEntries Entries() const;
    TEntries::const_iterator PlaceOf(const TEntries& entries, std::string_view text) const;
    /// `edit` answers false to leave the file alone.
    bool Change(const std::function<bool(TEntries&)>& edit);

    std::string m_path;
    bool m_readOnly = false;
    bool m_sorted = false;
};

} // namespace qor::panels
