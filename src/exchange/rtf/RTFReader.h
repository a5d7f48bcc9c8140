#pragma once

#include "graphics/text/FormatText.h"

namespace qor::exchange {

/// Reads the characters of an RTF document with their fonts and paragraph settings; all else is skipped.
class TRTFProcessor
{
public:
    /// A limit that is not positive is none. Paragraph breaks count as characters.
    explicit TRTFProcessor(int characterLimit) : m_characterLimit(characterLimit) {}

    /// The last text read was cut at the limit.
    bool LimitReached = false;

    /// Null when the document is malformed. The text is as wide as the document says, but no wider than a positive
    /// `width`; a negative one fixes it at that magnitude.
    std::unique_ptr<graphics::TFormatText> Read(core::TBaseStream& stream, int resolution, int width);

private:
    int m_characterLimit;
};

} // namespace qor::exchange
