#include "panels/radicals/RadicalImages.h"

#include "controls/bands/Docking.h"
#include "controls/drawing/Look.h"
#include "controls/drawing/SharedObjects.h"
#include "graphics/strings/LabelMarkup.h"
#include "panels/MarkupFont.h"
#include "panels/radicals/Radicals.h"
#include "platform/gui/drawing/DeviceContext.h"

#include <algorithm>
#include <complex>

namespace qor::panels {

using namespace controls;
using namespace gui;
using namespace molecule;

namespace {

using TVector = std::complex<float>;

// Pixels.
constexpr float LongestBond = 14, ShortestLetteredBond = 7.5F, ShortestToolBond = 7;
constexpr float LineWidth = 1.15F, LineSpacing = 2.3F, DotRadius = 2.2F, LetterRadius = 3.8F;
constexpr int LetterHeight = 8, CaptionHeight = 11, CaptionFontHeight = 10;
constexpr int LargestToolFont = 12, SmallestToolFont = 7;

/// Logical units in a pixel, so that lines can end between pixels.
constexpr int Fineness = 8;

constexpr COLORREF Ink = RGB(0x2F, 0x3B, 0x4A);

bool IsAttachment(const TAtom& atom)
{
    return atom.Element.IsGeneric();
}

bool IsHeteroatom(const TAtom& atom)
{
    return atom.Element != "C" && !IsAttachment(atom);
}

COLORREF ColourOf(TElementCode element)
{
    if (element == "O")
        return RGB(0xD1, 0x34, 0x38);
    if (element == "N")
        return RGB(0x1F, 0x4F, 0xD0);
    if (element == "F" || element == "Cl")
        return RGB(0x1E, 0x7B, 0x36);
    return RGB(0xB0, 0x6A, 0x00);
}

TPoint Fine(TVector point)
{
    return {static_cast<int>(std::lround(point.real() * Fineness)),
            static_cast<int>(std::lround(point.imag() * Fineness))};
}

/// A structure fitted into a few pixels: a skeleton without hydrogens and charges, whose heteroatoms are letters or,
/// where there is no room for those, coloured dots.
class TMiniature
{
public:
    TMiniature(const TRadical& radical, const TRect& rect);

    float BondLength() const { return m_scale * RadicalBondLength; }
    void Draw(HDC dc, COLORREF ink) const;

private:
    TVector Place(int atom) const;
    bool IsLettered(int atom) const;
    TVector InnerSide(int from, int to) const;
    void DrawBond(HDC dc, int from, int to, int code) const;
    void DrawAtom(HDC dc, const TAtom& atom, COLORREF ink) const;

    const TRadical& m_radical;
    float m_scale = LongestBond / RadicalBondLength;
    TVector m_offset;
};

TMiniature::TMiniature(const TRadical& radical, const TRect& rect) : m_radical(radical)
{
    const auto [left, right] = std::ranges::minmax(radical.Coordinates, {}, &TPosition2D::X);
    const auto [top, bottom] = std::ranges::minmax(radical.Coordinates, {}, &TPosition2D::Y);
    const float margins = 2 * (std::ranges::any_of(radical.Atoms(), IsHeteroatom) ? LetterRadius : DotRadius);
    m_scale = std::min({m_scale, (rect.Width() - margins) / std::max(right.X - left.X, RadicalBondLength),
                        (rect.Height() - margins) / std::max(bottom.Y - top.Y, RadicalBondLength)});
    m_offset = (TVector(rect.Left + rect.Right, rect.Top + rect.Bottom) -
                TVector(left.X + right.X, top.Y + bottom.Y) * m_scale) /
               2.0F;
}

TVector TMiniature::Place(int atom) const
{
    const TPosition2D position = m_radical.Position(atom);
    return TVector(position.X, position.Y) * m_scale + m_offset;
}

bool TMiniature::IsLettered(int atom) const
{
    return IsHeteroatom(m_radical.Atom(atom)) && BondLength() >= ShortestLetteredBond;
}

/// Points from the middle of a ring bond into the ring.
TVector TMiniature::InnerSide(int from, int to) const
{
    constexpr int SmallestRing = 3;
    const TAtomPath ring = m_radical.RingPathText(from, to, SmallestRing);
    TVector side;
    for (const int atom : ring)
        side += Place(atom) - (Place(from) + Place(to)) / 2.0F;
    return side;
}

void TMiniature::DrawBond(HDC dc, int from, int to, int code) const
{
    const TVector along = (Place(to) - Place(from)) / std::abs(Place(to) - Place(from));
    const float spacing = std::min(LineSpacing, BondLength() / 3);
    const TVector across = along * TVector(0, spacing);
    const float gap = std::min(LetterRadius, BondLength() * 0.42F);
    const TVector start = Place(from) + along * (IsLettered(from) ? gap : 0);
    const TVector end = Place(to) - along * (IsLettered(to) ? gap : 0);
    const auto line = [&](TVector shift, TVector trim = {}) {
        Polyline(dc, std::array{Fine(start + shift + trim), Fine(end + shift - trim)});
    };

    if (code == RingDouble) {
        const bool inside = (InnerSide(from, to) * std::conj(across)).real() > 0;
        line({});
        line(inside ? across : -across, along * (spacing / 2));
        return;
    }
    const int order = BondOrderOfCode(code);
    for (int i = 0; i < order; ++i)
        line(across * (i - (order - 1) / 2.0F));
}

void TMiniature::DrawAtom(HDC dc, const TAtom& atom, COLORREF ink) const
{
    const TVector place = Place(atom.Number);
    const COLORREF colour = IsHeteroatom(atom) ? ColourOf(atom.Element) : ink;
    if (IsLettered(atom.Number)) {
        constexpr float HalfCapHeight = LetterHeight * 0.36F;
        SetTextColor(dc, colour);
        TextOut(dc, Fine(place + TVector(0, HalfCapHeight)), atom.Element.Symbol());
    } else if (IsHeteroatom(atom) || IsAttachment(atom)) {
        const TVector radius(DotRadius, DotRadius);
        SelectObject(dc, SolidBrushFor(colour));
        Ellipse(dc, {Fine(place - radius).X, Fine(place - radius).Y, Fine(place + radius).X, Fine(place + radius).Y});
    }
}

void TMiniature::Draw(HDC dc, COLORREF ink) const
{
    const TSavedDC saved(dc);
    TMapping mapping = GetMapping(dc);
    SetMapping(dc, {.Mode = MM_ANISOTROPIC,
                    .WindowExt = {Fineness, Fineness},
                    .ViewportOrg = mapping.ViewportOrg - mapping.WindowOrg});

    const TOwned pen{CreatePen(PS_SOLID, static_cast<int>(LineWidth * Fineness), ink)};
    SelectObject(dc, pen.Get());
    for (const TAtom& atom : m_radical.Atoms())
        for (const TNeighbourEntry& bond : atom.Bonds())
            if (bond.Atom > atom.Number)
                DrawBond(dc, atom.Number, bond.Atom, bond.Bond);

    const TOwned font{CreateFontIndirect({.Height = -LetterHeight * Fineness, .Weight = FW_BOLD, .FaceName = "Arial"})};
    SelectObject(dc, font.Get());
    SelectObject(dc, NULL_PEN);
    SetBkMode(dc, TRANSPARENT);
    SetTextAlign(dc, TA_CENTER | TA_BASELINE);
    for (const TAtom& atom : m_radical.Atoms())
        DrawAtom(dc, atom, ink);
}

/// Centred, and as large as fits.
void DrawShortName(HDC dc, const TRect& rect, const std::string& name, LOGFONT font, COLORREF colour)
{
    const std::string text = graphics::DigitsToSubscript(name);
    while (-font.Height > SmallestToolFont && TMarkupFont(font).Width(text) > rect.Width())
        ++font.Height;
    const TMarkupFont fitting(font);
    const TSavedDC saved(dc);
    SetTextColor(dc, colour);
    fitting.Draw(dc, rect.Moved({(rect.Width() - fitting.Width(text)) / 2, 0}), text);
}

} // namespace

void DrawRadicalImage(HDC dc, const TRect& rect, const TRadical& radical)
{
    TRect picture = rect;
    if (const std::string name = radical.ShortName(); !name.empty())
        DrawShortName(dc, TakeBand(picture, TEdge::Bottom, CaptionHeight), name,
                      {.Height = -CaptionFontHeight, .FaceName = "Arial"}, Ink);
    TMiniature(radical, picture).Draw(dc, Ink);
}

TToolImage RadicalToolImage(const TRadical& radical)
{
    return AddToolImage(RadicalToolImageSize, [&radical](HDC dc, const TRect& rect, bool, bool enabled) {
        const COLORREF ink = enabled ? Ink : Look().DisabledText;
        const std::string name = radical.ShortName();
        const TMiniature miniature(radical, rect);
        const bool readable =
            miniature.BondLength() >= ShortestToolBond && std::ranges::none_of(radical.Atoms(), IsHeteroatom);
        if (readable || name.empty())
            miniature.Draw(dc, ink);
        else
            DrawShortName(dc, rect, name, {.Height = -LargestToolFont, .FaceName = "Arial"}, ink);
    });
}

} // namespace qor::panels
