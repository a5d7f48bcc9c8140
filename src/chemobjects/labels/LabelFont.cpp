#include "chemobjects/labels/LabelFont.h"

#include "chemobjects/model/EdMol.h"
#include "chemobjects/model/Plane.h"
#include "chemobjects/styles/Scaling.h"
#include "graphics/objects/FontStyle.h"
#include "graphics/ports/GraphPort.h"

#include <map>

namespace qor::chemobjects {

using namespace graphics;

namespace {

constexpr float HalfPointsPerInch = 144;
constexpr int MaxFontSize = 4000;

// Proportions of the em that hold closely enough for all text faces.
constexpr float CapHeightShare = 0.71F;
constexpr float DescenderShare = 0.2F;
constexpr float SideBearingShare = 0.04F;

constexpr int ReferenceEm = 1000;

/// Each face is measured once, at a size where rounding does not matter.
const TFontStyle& ReferenceFont(const TGrFontInfo& font)
{
    static std::map<std::pair<std::string, int>, TFontStyle> fonts;
    const std::uint16_t style = font.Style & (FontBold | FontItalic);
    const TGrFontInfo reference{static_cast<int>(HalfPointsPerInch), style, BlackColor, font.Face};
    return fonts.try_emplace({font.Face, style}, reference, ReferenceEm).first->second;
}

} // namespace

TLabelFont::TLabelFont(const TGrFontInfo& font, const TEdObject& owner)
    : m_font(font), m_size(std::clamp(ScaledSize(font.Size, owner.Scale), 1, MaxFontSize)),
      m_resolution(owner.Structure().Resolution())
{}

float TLabelFont::Em() const
{
    return static_cast<float>(m_size) * static_cast<float>(m_resolution) / HalfPointsPerInch;
}

float TLabelFont::CapHeight() const
{
    return Em() * CapHeightShare;
}

float TLabelFont::Width(std::string_view text) const
{
    return static_cast<float>(ReferenceFont(m_font).TextWidth(text)) * Em() / ReferenceEm;
}

TRRect TLabelFont::Ink(std::string_view text) const
{
    const float bearing = Em() * SideBearingShare;
    const bool descends = text.find_first_of("gjpqy()[],") != std::string_view::npos;
    return {bearing, -CapHeight(), std::max(Width(text) - bearing, bearing), descends ? Em() * DescenderShare : 0};
}

void TLabelFont::Draw(TGraphPort& port, TRPoint at, std::string_view text) const
{
    const int size = ScaledSize(m_size, static_cast<double>(m_resolution) / std::max(port.Resolution(), 1));
    port.Font.Define(m_font.Face, size, m_font.Style, m_font.Color);
    port.DrawTextAt(Rounded(at) - TPoint{0, port.Font.Ascent()}, text);
}

} // namespace qor::chemobjects
