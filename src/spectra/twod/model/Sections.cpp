#include "spectra/twod/model/Sections.h"

#include "graphics/objects/GraphObject.h"
#include "spectra/Geometry.h"

namespace qor::spectra {

using namespace core;

namespace {

constexpr int HeaderSize = 4;

} // namespace

void TD2WriteMarker::BeginSection()
{
    m_starts.push_back(m_stream.GetPosition());
    m_stream.WriteLongInt(m_starts.back());
}

void TD2WriteMarker::EndSection()
{
    const int start = m_starts.back(), end = m_stream.GetPosition();
    m_starts.pop_back();
    m_stream.SeekTo(start);
    m_stream.WriteLongInt(end - start);
    m_stream.SeekTo(end);
}

void TD2WriteMarker::BeginRecord(int depth)
{
    for (; depth > 0; --depth)
        BeginSection();
    WriteEmptySection(m_stream);
}

void WriteEmptySection(TBaseStream& stream)
{
    stream.WriteLongInt(HeaderSize);
}

void SkipSectionHeader(TBaseStream& stream)
{
    stream.ReadLongInt();
}

void SkipSection(TBaseStream& stream)
{
    const std::int64_t content = std::int64_t{stream.ReadLongInt()} - HeaderSize;
    if (stream.CanRead(content))
        stream.SkipBytes(static_cast<int>(content));
}

bool EnterSection(TBaseStream& stream)
{
    return stream.ReadLongInt() > HeaderSize;
}

void EnterRecord(TBaseStream& stream)
{
    SkipSectionHeader(stream);
    SkipSection(stream);
}

TRRect ReadDataRect(TBaseStream& stream)
{
    return {graphics::ReadFinitePoint(stream), graphics::ReadFinitePoint(stream)};
}

void WriteDataRect(TBaseStream& stream, const TRRect& rect)
{
    stream.WriteValue(rect);
}

TRRect ReadLegacyRect(TBaseStream& stream)
{
    return {stream.ReadInt16(), stream.ReadInt16(), stream.ReadInt16(), stream.ReadInt16()};
}

void WriteLegacyRect(TBaseStream& stream, const TRRect& rect)
{
    for (const float side : {rect.Left, rect.Top, rect.Right, rect.Bottom})
        stream.WriteInt16(RoundToUnits(side));
}

} // namespace qor::spectra
