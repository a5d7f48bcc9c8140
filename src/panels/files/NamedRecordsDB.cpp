#include "panels/files/NamedRecordsDB.h"

#include "lib/core/Exceptions.h"
#include "lib/core/FileStream.h"
#include "lib/core/MemStream.h"
#include "lib/core/Paths.h"
#include "lib/core/Strings.h"
#include "lib/window/ProgramFiles.h"
#include "panels/files/PrivateFiles.h"

#include <algorithm>

namespace qor::panels {

using namespace core;

namespace {

constexpr std::string_view Signature = "(C) Qor V";
constexpr std::uint8_t Version = 65;
constexpr int FileHeadSize = 12;
constexpr int RecordHeadSize = 56;
/// Of the number of records and of the size of a body.
constexpr std::size_t MaxCount = INT16_MAX;

std::string StoredName(std::string_view name)
{
    return TrimStr(TrimView(name).substr(0, TNamedRecordsDB::MaxNameLength));
}

void WriteIndex(TBaseStream& stream, const std::vector<TNamedRecHead>& heads)
{
    stream.WriteBytes(Signature);
    stream.WriteByte(Version);
    stream.WriteInt16(static_cast<int>(heads.size()));
    for (const TNamedRecHead& head : heads) {
        stream.WriteBytes(PadRightBlanks(head.Name, TNamedRecordsDB::MaxNameLength));
        stream.WriteByte(0);
        stream.WriteInteger(head.Offset);
        stream.WriteInt16(head.Size);
    }
}

} // namespace

TNamedRecordsDB::TNamedRecordsDB(const std::string& fileName, bool readOnly)
    : m_path(ExtractDir(fileName).empty() ? window::ProgramDirectory() + fileName : fileName), m_readOnly(readOnly)
{
    if (!LoadIndex())
        throw EFail("Cannot open the library " + m_path);
}

bool TNamedRecordsDB::LoadIndex()
{
    TBufStream file(m_path, TFileMode::Read);
    if (file.ReadBytes(Signature.size()) != Signature)
        return false;
    file.SkipBytes(sizeof Version);
    const int count = file.ReadInt16();
    if (!file.CanRead(count, RecordHeadSize))
        return false;

    std::vector<TNamedRecHead> heads(count);
    for (TNamedRecHead& head : heads) {
        head.Name = StoredName(file.ReadBytes(MaxNameLength + 1).c_str());
        head.Offset = file.ReadInteger();
        head.Size = file.ReadInt16();
    }
    if (file.IsOk())
        m_heads = std::move(heads);
    return file.IsOk();
}

int TNamedRecordsDB::IndexOfName(std::string_view name) const
{
    const auto found = std::ranges::find_if(
        m_heads, [wanted = StoredName(name)](const TNamedRecHead& head) { return EqualNoCase(head.Name, wanted); });
    return found == m_heads.end() ? -1 : static_cast<int>(found - m_heads.begin());
}

int TNamedRecordsDB::DataAreaStart() const
{
    return FileHeadSize + RecordHeadSize * Count();
}

void TNamedRecordsDB::ReportCorrupted() const
{
    ReportCorruptedFile(m_path);
}

std::string TNamedRecordsDB::ReadBody(TBaseStream& file, const TNamedRecHead& head) const
{
    file.SeekTo(DataAreaStart());
    if (file.CanRead(head.Offset))
        file.SkipBytes(head.Offset);
    return file.CanRead(head.Size) ? file.ReadBytes(head.Size) : std::string();
}

bool TNamedRecordsDB::ReadRecord(int index, TBaseObject& object)
{
    TBufStream file(m_path, TFileMode::Read);
    if (!HasRecord(index) || !file.IsOk())
        return false;
    try {
        TMemStream body(ReadBody(file, m_heads[index]));
        return file.IsOk() && LoadBody(body, object) && body.IsOk();
    } catch (const EQorException&) {
        ReportCorrupted();
        return false;
    }
}

auto TNamedRecordsDB::MakeRecord(std::string_view name, const TBaseObject& object) -> std::optional<TRecord>
{
    TMemStream body;
    StoreBody(body, object);
    if (StoredName(name).empty() || !body.IsOk() || body.Bytes().size() > MaxCount)
        return std::nullopt;
    return TRecord{StoredName(name), body.Bytes()};
}

int TNamedRecordsDB::InsertRecord(int index, std::string_view name, const TBaseObject& object)
{
    const auto record = MakeRecord(name, object);
    return record && index >= 0 && index <= Count() && Splice(index, 0, record) ? index : -1;
}

int TNamedRecordsDB::AppendRecord(std::string_view name, const TBaseObject& object)
{
    return InsertRecord(Count(), name, object);
}

bool TNamedRecordsDB::ReplaceRecord(int index, const TBaseObject& object)
{
    const auto record = HasRecord(index) ? MakeRecord(m_heads[index].Name, object) : std::nullopt;
    return record && Splice(index, 1, record);
}

bool TNamedRecordsDB::DeleteRecord(int index)
{
    return HasRecord(index) && Splice(index, 1, std::nullopt);
}

bool TNamedRecordsDB::Splice(int index, int removed, std::optional<TRecord> added)
{
    TBufStream file(m_path, TFileMode::Read);
    if (m_readOnly || !file.IsOk())
        return false;

    std::vector<TRecord> records;
    for (int i = 0; i < Count(); ++i)
        if (i < index || i >= index + removed)
            records.push_back({m_heads[i].Name, ReadBody(file, m_heads[i])});
    if (!file.IsOk()) {
        ReportCorrupted();
        return false;
    }
    if (added)
        records.insert(records.begin() + index, std::move(*added));

    std::vector<TNamedRecHead> heads;
    std::string bodies;
    for (const auto& [name, body] : records) {
        heads.push_back({name, static_cast<int>(bodies.size()), static_cast<int>(body.size())});
        bodies += body;
    }
    const auto write = [&](TBaseStream& stream) {
        WriteIndex(stream, heads);
        stream.WriteBytes(bodies);
    };
    if (heads.size() > MaxCount || !SaveStreamToFile(m_path, write))
        return false;
    m_heads = std::move(heads);
    return true;
}

void TNamedRecordsDB::BeginReadBlock(TBaseStream& stream)
{
    m_blockLength = stream.ReadWord();
    m_blockStart = stream.GetPosition();
}

void TNamedRecordsDB::EndReadBlock(TBaseStream& stream) const
{
    stream.SeekTo(m_blockStart + m_blockLength);
}

void TNamedRecordsDB::BeginWriteBlock(TBaseStream& stream)
{
    stream.WriteWord(0);
    m_blockStart = stream.GetPosition();
}

void TNamedRecordsDB::EndWriteBlock(TBaseStream& stream) const
{
    const int end = stream.GetPosition();
    stream.SeekTo(m_blockStart - static_cast<int>(sizeof(std::uint16_t)));
    stream.WriteWord(static_cast<std::uint16_t>(end - m_blockStart));
    stream.SeekTo(end);
}

bool CreateNamedRecordsFile(const std::string& path)
{
    return !path.empty() && SaveStreamToFile(path, [](TBaseStream& stream) { WriteIndex(stream, {}); });
}

} // namespace qor::panels
