#pragma once

#include "graphics/ports/StyleRecords.h"
#include "lib/core/RealPoint.h"

namespace qor::graphics {
class TFontStyle;
class TGraphPort;
} // namespace qor::graphics

namespace qor::chemobjects {

class TEdObject;

/// A font as large as an atom or bond shows it, measured in the units of its picture. The record must outlive it.
class TLabelFont
{
public:
    TLabelFont(const graphics::TGrFontInfo& font, const TEdObject& owner);

    float Em() const;
    float CapHeight() const;
    float Width(std::string_view text) const;
    /// What the characters cover when the baseline starts at the origin.
    TRRect Ink(std::string_view text) const;

    /// `at` is the start of the baseline. The text has the same size in units on a port of any resolution.
    void Draw(graphics::TGraphPort& port, TRPoint at, std::string_view text) const;

private:
    const graphics::TGrFontInfo& m_font;
    int m_size;
    int m_resolution;
};

} // namespace qor::chemobjects
