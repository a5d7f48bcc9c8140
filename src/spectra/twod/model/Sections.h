#pragma once

// The records of a two-dimensional spectrum are framed by sections: a 32-bit length that counts itself, and the
// content. A newer form of a record is a section nested at its start, which an older writer leaves empty.

#include "lib/core/RealPoint.h"
#include "lib/core/Stream.h"

namespace qor::spectra {

/// Writes sections; they are closed innermost first.
class TD2WriteMarker
{
public:
    explicit TD2WriteMarker(core::TBaseStream& stream) : m_stream(stream) {}

    void BeginSection();
    void EndSection();
    /// Opens `depth` sections inside each other and writes an empty one into the last.
    void BeginRecord(int depth = 1);

private:
    core::TBaseStream& m_stream;
    std::vector<int> m_starts;
};

void WriteEmptySection(core::TBaseStream& stream);

void SkipSectionHeader(core::TBaseStream& stream);
/// A length below 4 or beyond the end of the stream is a read error.
void SkipSection(core::TBaseStream& stream);
/// Steps over the length and answers whether there is content behind it.
bool EnterSection(core::TBaseStream& stream);
/// Enters a section and skips the one that it starts with.
void EnterRecord(core::TBaseStream& stream);

/// Four singles, which must be finite.
TRRect ReadDataRect(core::TBaseStream& stream);
void WriteDataRect(core::TBaseStream& stream, const TRRect& rect);
/// The older form: four 16-bit integers.
TRRect ReadLegacyRect(core::TBaseStream& stream);
void WriteLegacyRect(core::TBaseStream& stream, const TRRect& rect);

} // namespace qor::spectra
