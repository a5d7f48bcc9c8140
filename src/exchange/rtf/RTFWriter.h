#pragma once

#include "graphics/objects/FontStyle.h"
#include "graphics/text/FormatText.h"

namespace qor::exchange {

/// The faces of a text, numbered in the order in which they first appear.
class TFontCollection
{
public:
    struct TFontFamily
    {
        std::string Face;
        int Number = -1;
    };

    /// Answers the number of the style's face.
    int Add(const graphics::TFontStyle& font);
    /// -1 for a face that was not added.
    int NumberOf(const graphics::TFontStyle& font) const;
    const std::vector<TFontFamily>& Families() const { return m_families; }

private:
    std::vector<TFontFamily> m_families;
};

/// Writes a text as an RTF document, with its fonts and paragraph settings but without its colours.
class TRTFStreamWriter
{
public:
    /// Writes the whole document.
    TRTFStreamWriter(const graphics::TFormatText& text, core::TBaseStream& stream);

private:
    std::string Twips(int length) const;
    void WriteHeader();
    void WriteParagraph(const graphics::TParagraph& paragraph);
    void WriteRun(const graphics::TFormatBlock& run);

    const graphics::TFormatText& m_text;
    core::TBaseStream& m_stream;
    TFontCollection m_fonts;
};

} // namespace qor::exchange
