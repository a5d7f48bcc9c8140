#include "chemobjects/labels/LabelFont.h"
#include "chemobjects/labels/LabelLayout.h"
#include "chemobjects/labels/Shorthand.h"
#include "chemobjects/model/EdBond.h"
#include "chemobjects/model/Plane.h"
#include "chemobjects/styles/Scaling.h"
#include "graphics/geometry/Angles.h"
#include "graphics/ports/GraphPort.h"

// The label of an atom: its side, its rectangles and its drawing.
namespace qor::chemobjects {

using namespace graphics;

namespace {

/// The angle from a direction to the atom's nearest bond.
double Clearance(const TEdAtom& atom, TRPoint direction)
{
    float nearest = -1;
    for (const TEdBond* bond : atom.Bonds())
        nearest = std::max(nearest, Dot(direction, UnitDirection(atom.Point(), bond->OtherAtom(atom).Point())));
    return std::acos(std::min(nearest, 1.0F));
}

THydrogenPosition FreestSide(const TEdAtom& atom)
{
    struct TChoice
    {
        THydrogenPosition Side;
        TRPoint Direction;
        double Preference; ///< Degrees: a label on one line reads best.
    };
    constexpr std::array<TChoice, 4> Choices{{{THydrogenPosition::Right, {1, 0}, 50},
                                              {THydrogenPosition::Left, {-1, 0}, 40},
                                              {THydrogenPosition::Bottom, {0, 1}, 1},
                                              {THydrogenPosition::Top, {0, -1}, 0}}};
    const bool mayStack = atom.Bonds().size() > 1 && !atom.HasLabelText();
    const auto choices = std::span(Choices).first(mayStack ? 4 : 2);
    return std::ranges::max_element(choices, {},
                                    [&](const TChoice& choice) {
                                        return Clearance(atom, choice.Direction) + choice.Preference * RadiansPerDegree;
                                    })
        ->Side;
}

void CrossOut(TGraphPort& port, const TEdAtom& atom)
{
    constexpr COLORREF Red = 0x0000D0;
    const TRect box = atom.LabelRect();
    port.Pen.SetSolid(ScaledSize(DefaultBondPenWidth, atom.Scale), Red);
    port.DrawLine(box.TopLeft(), box.BottomRight());
    port.DrawLine({box.Left, box.Bottom}, {box.Right, box.Top});
}

void DrawLabelIn(TGraphPort& port, const TEdAtom& atom, const TAtomStyle& style)
{
    const TLabelLayout& layout = atom.Layout();
    for (const TLabelLayout::TRun& run : layout.Runs) {
        const TGrFontInfo& font = style.Font(run.Part);
        if (run.Text.empty()) {
            port.Pen.SetSolid(1, font.Color);
            port.Brush.SetSolid(font.Color);
            const int radius = std::max(1, RealToIntClamped(run.Ink.Width() / 2));
            port.DrawEllipse(TRect::At(Rounded(atom.Point() + run.Origin), {}).Inflated(radius, radius));
        } else {
            TLabelFont(font, atom).Draw(port, atom.Point() + run.Origin, run.Text);
        }
    }
    if (layout.Shown && !atom.ValenceOk && style.Display.CrossOutInvalid)
        CrossOut(port, atom);
}

} // namespace

THydrogenPosition TEdAtom::HydrogenSide() const
{
    if (IsHydrogen() || HydrogenPosition == THydrogenPosition::Mixed)
        return THydrogenPosition::Right;
    if (HydrogenPosition != THydrogenPosition::Auto)
        return HydrogenPosition;
    if (!m_bonds.empty())
        return FreestSide(*this);
    // H2O and HCl, but NH3.
    constexpr int Chalcogens = 16;
    return Element->Group >= Chalcogens && BondCounts().Neighbours == 0 ? THydrogenPosition::Left
                                                                        : THydrogenPosition::Right;
}

void TEdAtom::FlipLabel()
{
    HydrogenPosition = HydrogenSide() == THydrogenPosition::Left ? THydrogenPosition::Right : THydrogenPosition::Left;
    ReleaseLayout();
}

void TEdAtom::NextAttachGroup()
{
    AttachGroup = AttachGroup + 1 < std::ssize(AttachableGroups(LabelText)) ? AttachGroup + 1 : 0;
    ReleaseLayout();
}

void TEdAtom::LayoutLabel()
{
    m_layout = std::make_unique<TLabelLayout>(*this);
}

void TEdAtom::ReleaseLayout()
{
    m_layout.reset();
}

const TLabelLayout& TEdAtom::Layout() const
{
    if (!m_layout)
        m_layout = std::make_unique<TLabelLayout>(*this);
    return *m_layout;
}

bool TEdAtom::ShiftLabelRects(TRect* changed)
{
    if (!m_layout || (!ShowsNumber() && (!m_layout->Shown || m_layout->Side == HydrogenSide())))
        return false;
    Widen(changed, GetBounds());
    LayoutLabel();
    Widen(changed, GetBounds());
    return true;
}

TRect TEdAtom::LabelRect() const
{
    return Rounded(Layout().Box).Moved(Rounded(Point()));
}

TRect TEdAtom::PartRect(TLabelPart part) const
{
    TRect rect;
    for (const TLabelLayout::TRun& run : Layout().Runs)
        if (run.Part == part)
            rect = rect.United(Rounded(Moved(run.Ink, Point())));
    return rect;
}

float TEdAtom::LabelHeight() const
{
    return TLabelFont(Style().Font(TLabelPart::Symbol), *this).Em();
}

TRect TEdAtom::GetBounds() const
{
    if (Layout().Runs.empty())
        return LabelRect();
    // Italics and accents reach beyond what the layout reckons with.
    const int overhang = RealToIntClamped(LabelHeight() / 6) + 1;
    return LabelRect().United(PartRect(TLabelPart::Numbering)).Inflated(overhang, overhang);
}

bool TEdAtom::HitTest(TPoint point) const
{
    constexpr int AroundLabel = 5;
    constexpr int AroundBareAtom = 20;
    const TRect rect = Layout().Shown ? LabelRect().Inflated(AroundLabel, AroundLabel)
                                      : TRect::At(Rounded(Point()), {1, 1}).Inflated(AroundBareAtom, AroundBareAtom);
    return rect.Contains(point);
}

void TEdAtom::DrawLabel(TGraphPort& port) const
{
    DrawLabelIn(port, *this, Style());
}

void TEdAtom::DrawLabel(TGraphPort& port, const TLabelFontColours& colours) const
{
    TAtomStyle style = Style();
    RestoreLabelFontColours(style, colours);
    DrawLabelIn(port, *this, style);
}

std::string ShownLabelText(const TEdAtom& atom, bool* hydrogensLeft)
{
    const bool left = atom.HydrogenSide() == THydrogenPosition::Left && (atom.HasLabelText() || atom.ShowsHydrogens());
    if (hydrogensLeft)
        *hydrogensLeft = left;
    if (!atom.IsLabelShown())
        return {};
    if (atom.HasLabelText())
        return left ? ReverseLabel(atom.LabelText) : atom.LabelText;

    std::string hydrogens = atom.ShowsHydrogens() && !atom.IsHydrogen() ? "H" : "";
    if (atom.ShowsHydrogens() && atom.ShowsHydrogenCount(atom.IsHydrogen()))
        hydrogens += atom.HydrogenCountText(atom.IsHydrogen());
    const std::string symbol = (atom.ShowsMass() ? atom.MassText() : "") + atom.SymbolText();
    return (left ? hydrogens + symbol : symbol + hydrogens) + (atom.ShowsCharge() ? atom.ChargeText() : "");
}

} // namespace qor::chemobjects
