#pragma once

#include "lib/core/Coll.h"

#include <vector>

// Vectors of records in the stream form of a collection.
// A record has `static T CreateFromStream(TBaseStream&)` and `void WriteTo(TBaseStream&) const`.
namespace qor::naming {

namespace detail {

template <class Record>
class TRecordReader : public core::TColl<Record>
{
    std::unique_ptr<Record> LoadItem(core::TBaseStream& stream) override
    {
        return std::make_unique<Record>(Record::CreateFromStream(stream));
    }
};

template <class Record>
class TRecordWriter : public core::TColl<const Record*>
{
public:
    using core::TColl<const Record*>::TColl;

private:
    void StoreItem(core::TBaseStream& stream, const Record* record) const override { record->WriteTo(stream); }
};

} // namespace detail

/// Stops at the stream's first error.
template <class Record>
std::vector<Record> ReadRecords(core::TBaseStream& stream)
{
    detail::TRecordReader<Record> reader;
    reader.ReadItems(stream);
    std::vector<Record> records;
    records.reserve(reader.Count());
    for (Record* record : reader)
        records.push_back(std::move(*record));
    return records;
}

/// `growth` is the collection's first capacity and its growth step, which are part of the stored form.
template <class Record>
void WriteRecords(core::TBaseStream& stream, const std::vector<Record>& records, int growth = 1)
{
    detail::TRecordWriter<Record> writer(growth, growth);
    for (const Record& record : records)
        writer.Add(&record);
    writer.WriteTo(stream);
}

/// The form of a sorted collection, which ends with its duplicates flag.
template <class Record>
std::vector<Record> ReadSortedRecords(core::TBaseStream& stream)
{
    std::vector<Record> records = ReadRecords<Record>(stream);
    stream.ReadBoolean();
    return records;
}

template <class Record>
void WriteSortedRecords(core::TBaseStream& stream, const std::vector<Record>& records, bool duplicates = true)
{
    WriteRecords(stream, records);
    stream.WriteBoolean(duplicates);
}

} // namespace qor::naming
