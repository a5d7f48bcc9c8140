#pragma once

#include "graphics/objects/GraphObject.h"
#include "lib/core/Stream.h"

#include <optional>

// What the stored forms of the one-dimensional spectra have in common.
namespace qor::spectra {

inline TRRect ReadFiniteRect(core::TBaseStream& stream)
{
    const TRPoint topLeft = graphics::ReadFinitePoint(stream);
    return {topLeft, graphics::ReadFinitePoint(stream)};
}

inline void ReadSingles(core::TBaseStream& stream, std::initializer_list<float*> fields)
{
    for (float* field : fields)
        *field = graphics::ReadFiniteSingle(stream);
}

inline void WriteSingles(core::TBaseStream& stream, std::initializer_list<float> values)
{
    for (const float value : values)
        stream.WriteSingle(value);
}

inline void ReadInt16s(core::TBaseStream& stream, std::initializer_list<int*> fields)
{
    for (int* field : fields)
        *field = stream.ReadInt16();
}

inline void WriteInt16s(core::TBaseStream& stream, std::initializer_list<int> values)
{
    for (const int value : values)
        stream.WriteInt16(value);
}

/// A 16-bit count and the records, each made by `read`. Stops at the stream's first error.
template <class Read>
auto ReadRecords(core::TBaseStream& stream, Read read)
{
    std::vector<decltype(read(stream))> records;
    for (int left = stream.ReadInt16(); left > 0 && stream.IsOk(); --left)
        records.push_back(read(stream));
    return records;
}

template <class Record>
void WriteRecords(core::TBaseStream& stream, const std::vector<Record>& records)
{
    stream.WriteInt16(static_cast<int>(records.size()));
    for (const Record& record : records)
        record.WriteTo(stream);
}

/// Whether the part exists, and the part.
template <class Part>
void WritePart(core::TBaseStream& stream, const std::optional<Part>& part)
{
    stream.WriteBoolean(part.has_value());
    if (part)
        part->WriteTo(stream);
}

} // namespace qor::spectra
