#pragma once

// Sections: a 16-bit ("word") or 32-bit ("long") length and that many bytes. A reader takes what it understands and
// skips the rest, so a newer writer may add fields at the end. Sections nest.
//
//     const int start = BeginWordSection(stream);        const TSection section = ReadWordSection(stream);
//     ...                                                ...
//     EndWordSection(stream, start);                     SkipWordSection(stream, section);

#include <cstdint>

namespace qor::core {
class TBaseStream;
}

namespace qor::graphics {

/// Where the body of a section lies in its stream.
struct TSection
{
    int Start = 0;
    std::uint32_t Length = 0;

    constexpr std::int64_t End() const { return std::int64_t{Start} + Length; }
};

[[nodiscard]] int BeginWordSection(core::TBaseStream& stream);
/// A body of more than 65,535 bytes is a write error.
void EndWordSection(core::TBaseStream& stream, int start);
[[nodiscard]] TSection ReadWordSection(core::TBaseStream& stream);
/// A body that reaches beyond the stream's end is a read error.
void SkipWordSection(core::TBaseStream& stream, TSection section);

[[nodiscard]] int BeginLongSection(core::TBaseStream& stream);
void EndLongSection(core::TBaseStream& stream, int start);
[[nodiscard]] TSection ReadLongSection(core::TBaseStream& stream);
void SkipLongSection(core::TBaseStream& stream, TSection section);

} // namespace qor::graphics
