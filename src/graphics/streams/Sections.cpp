#include "graphics/streams/Sections.h"

#include "lib/core/Stream.h"

#include <utility>

namespace qor::graphics {

using namespace core;

namespace {

template <class Length>
int BeginSection(TBaseStream& stream)
{
    const int start = stream.GetPosition();
    stream.WriteValue(Length{0});
    return start;
}

template <class Length>
void EndSection(TBaseStream& stream, int start)
{
    if (!stream.IsOk())
        return;
    const int end = stream.GetPosition();
    const int length = end - start - static_cast<int>(sizeof(Length));
    if (!std::in_range<Length>(length)) {
        stream.ReportError(StreamError::Write, length);
        return;
    }
    stream.SeekTo(start);
    stream.WriteValue(static_cast<Length>(length));
    stream.SeekTo(end);
}

template <class Length>
TSection ReadSection(TBaseStream& stream)
{
    const auto length = stream.ReadValue<Length>();
    return {stream.GetPosition(), length};
}

void SkipSection(TBaseStream& stream, TSection section)
{
    if (!stream.IsOk())
        return;
    if (section.End() > stream.GetSize())
        stream.ReportError(StreamError::Read, section.Start);
    else
        stream.SeekTo(static_cast<int>(section.End()));
}

} // namespace

int BeginWordSection(TBaseStream& stream)
{
    return BeginSection<std::uint16_t>(stream);
}

void EndWordSection(TBaseStream& stream, int start)
{
    EndSection<std::uint16_t>(stream, start);
}

TSection ReadWordSection(TBaseStream& stream)
{
    return ReadSection<std::uint16_t>(stream);
}

void SkipWordSection(TBaseStream& stream, TSection section)
{
    SkipSection(stream, section);
}

int BeginLongSection(TBaseStream& stream)
{
    return BeginSection<std::uint32_t>(stream);
}

void EndLongSection(TBaseStream& stream, int start)
{
    EndSection<std::uint32_t>(stream, start);
}

TSection ReadLongSection(TBaseStream& stream)
{
    return ReadSection<std::uint32_t>(stream);
}

void SkipLongSection(TBaseStream& stream, TSection section)
{
    SkipSection(stream, section);
}

} // namespace qor::graphics
