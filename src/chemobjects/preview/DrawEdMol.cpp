#include "chemobjects/preview/DrawEdMol.h"

#include "chemobjects/styles/Preferences.h"
#include "document/model/Picture.h"
#include "graphics/geometry/Transform.h"
#include "graphics/ports/GraphPort.h"

#include <algorithm>
#include <cmath>

namespace qor::chemobjects {

using namespace graphics;

namespace {

constexpr int Margin = 8;
constexpr float TallestLabel = 0.5F; ///< Inches.
/// What the state bits of an atom do to its highlight.
constexpr std::uint8_t Filled = 1, Bold = 2, Framed = 4;

/// Holds the styles of all previews.
document::TPicture& SharedPicture()
{
    static document::TPicture picture;
    return picture;
}

TAtomStyle PreviewAtomStyle()
{
    TAtomStyle style;
    style.SetFontAll("Times");
    return style;
}

} // namespace

TDrawEdMol::TDrawEdMol(const molecule::TMolecule& source)
    : TExternEdMol(source, TBondStyle(), PreviewAtomStyle(), &SharedPicture())
{
    ScaleEdMolToBondLength(*this, StandardBondLength);
    for (const auto& atom : Atoms())
        atom->State = 0;
    for (const auto& bond : Bonds())
        bond->State = 0;
}

TRRect TDrawEdMol::ComputeExtent()
{
    TRRect extent = GetExtent();
    for (const auto& atom : Atoms()) {
        if (atom->IsLabelShown())
            continue;
        const TLabelMode mode = std::exchange(atom->LabelMode, TLabelMode::Shown);
        atom->LayoutLabel();
        const TRect label = atom->LabelRect();
        extent = {std::min<float>(extent.Left, label.Left), std::min<float>(extent.Top, label.Top),
                  std::max<float>(extent.Right, label.Right), std::max<float>(extent.Bottom, label.Bottom)};
        atom->LabelMode = mode;
        atom->LayoutLabel();
    }
    return extent;
}

float TDrawEdMol::LargestScale(int resolution) const
{
    const float byLabel = TallestLabel * resolution / AtomAt(0)->LabelHeight();
    const TEdBond* bond = TypicalBond();
    return bond && bond->Length2D() > 0 ? std::min(byLabel, LongestBond * resolution / bond->Length2D()) : byLabel;
}

void TDrawEdMol::DrawInto(TGraphPort& port, const TRect& target)
{
    const TRect room = target.Inflated(-Margin, -Margin);
    m_fitted.reset();
    if (IsEmpty() || room.IsEmpty())
        return;
    const TRRect extent = ComputeExtent();
    const float scale =
        std::min({LargestScale(port.Resolution()), room.Width() / std::max(extent.Right - extent.Left, 1.0F),
                  room.Height() / std::max(extent.Bottom - extent.Top, 1.0F)});
    const TRPoint centre{(extent.Left + extent.Right) / 2, (extent.Top + extent.Bottom) / 2};
    const TRPoint middle{(room.Left + room.Right) / 2.0F, (room.Top + room.Bottom) / 2.0F};

    // A copy, so that rounding does not add up from one drawing to the next.
    m_fitted = std::make_unique<TEdMol>(*this, Picture());
    m_fitted->ScaleProportional(ScaleAboutPoints(centre, middle, scale));
    const bool wasPreview = std::exchange(PreviewDrawing, true);
    m_fitted->Draw(port);
    PreviewDrawing = wasPreview;
}

bool TDrawEdMol::HasHighlights() const
{
    const auto highlighted = [](const auto& object) { return object->State != 0; };
    return std::ranges::any_of(Atoms(), highlighted) || std::ranges::any_of(Bonds(), highlighted);
}

void TDrawEdMol::HighlightAtom(TGraphPort& port, TEdAtom& atom, std::uint8_t state) const
{
    const TLabelMode mode = atom.LabelMode;
    port.Pen.SetSolid(1, HighlightColor);
    port.Brush.SetSolid(HighlightFillColor);
    if (state & (Filled | Framed)) {
        atom.LabelMode = TLabelMode::Shown;
        atom.LayoutLabel();
        if (!(state & Framed))
            port.Pen.SetInvisible();
        port.DrawRectangle(atom.LabelRect().Inflated(3, 1));
    } else {
        for (int part = 0; part < LabelPartCount; ++part)
            if (const TRect rect = atom.PartRect(static_cast<TLabelPart>(part)); !rect.IsEmpty())
                port.DrawRectangle(rect.Inflated(2, 1));
    }

    TLabelFontColours colours = SaveLabelFontColours(atom.Style());
    colours.Colors.fill(HighlightColor);
    if (state & (Bold | Framed))
        for (std::uint16_t& style : colours.Styles)
            style = (style & ~FontItalic) | FontBold;
    atom.DrawLabel(port, colours);
    atom.LabelMode = mode;
    atom.LayoutLabel();
}

void TDrawEdMol::DrawHighlights(TGraphPort& port) const
{
    if (!m_fitted)
        return;
    for (const auto& atom : Atoms())
        if (atom->State != 0)
            HighlightAtom(port, *m_fitted->Atoms()[atom->Index()], atom->State);
    for (const auto& bond : Bonds())
        if (bond->State != 0) {
            const TEdBond& drawn = *m_fitted->Bonds()[bond->Index()];
            TGrPenInfo pen = drawn.KindPen();
            pen.Color = HighlightColor;
            ++pen.Width;
            drawn.Draw(port, pen);
        }
}

} // namespace qor::chemobjects
