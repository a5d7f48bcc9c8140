#pragma once

#include "lib/core/Stream.h"

#include <optional>

namespace qor::panels {

struct TNamedRecHead
{
    std::string Name; ///< Without its padding.
    int Offset = 0;   ///< From the start of the data area.
    int Size = 0;
};

/// A file of named records, whose bodies a subclass reads and writes:
///
///     "(C) Qor ", 'V', version byte, 16-bit count
///     for each record: name (49 characters padded with blanks, and a zero), 32-bit offset, 16-bit size
///     the bodies, back to back
///
/// The file is open only during an operation. A change replaces it as a whole, so a failure leaves it as it was.
class TNamedRecordsDB : public core::TBaseObject
{
public:
    static constexpr int MaxNameLength = 49;

    /// A bare name is looked for in the program's folder. Throws `EFail` when the file is missing or no library.
    TNamedRecordsDB(const std::string& fileName, bool readOnly);

    /// Reads the headers anew. When that fails, those read before stay.
    bool LoadIndex();
    const std::vector<TNamedRecHead>& Heads() const { return m_heads; }
    int Count() const { return static_cast<int>(m_heads.size()); }
    /// Ignores case and surrounding blanks; -1 for none.
    int IndexOfName(std::string_view name) const;

    bool ReadRecord(int index, core::TBaseObject& object);
    /// Both answer the index, or -1.
    int InsertRecord(int index, std::string_view name, const core::TBaseObject& object);
    int AppendRecord(std::string_view name, const core::TBaseObject& object);
    bool ReplaceRecord(int index, const core::TBaseObject& object);
    bool DeleteRecord(int index);

protected:
    virtual bool LoadBody(core::TBaseStream& stream, core::TBaseObject& object) = 0;
    virtual void StoreBody(core::TBaseStream& stream, const core::TBaseObject& object) = 0;

    // A body consists of blocks with a length, so that later versions may add to each. They do not nest.
    void BeginReadBlock(core::TBaseStream& stream);
    void EndReadBlock(core::TBaseStream& stream) const;
    void BeginWriteBlock(core::TBaseStream& stream);
    void EndWriteBlock(core::TBaseStream& stream) const;

private:
    struct TRecord
    {
        std::string Name;
        std::string Body;
    };

    bool HasRecord(int index) const { return index >= 0 && index < Count(); }
    int DataAreaStart() const;
    void ReportCorrupted() const;
    std::string ReadBody(core::TBaseStream& file, const TNamedRecHead& head) const;
    std::optional<TRecord> MakeRecord(std::string_view name, const core::TBaseObject& object);
    /// Takes `removed` records out at the index and puts `added` there.
    bool Splice(int index, int removed, std::optional<TRecord> added);

    std::string m_path;
    bool m_readOnly = false;
    std::vector<TNamedRecHead> m_heads;
    int m_blockStart = 0;
    int m_blockLength = 0;
};

/// Writes a library without records, in place of any file of that name.
bool CreateNamedRecordsFile(const std::string& path);

} // namespace qor::panels
