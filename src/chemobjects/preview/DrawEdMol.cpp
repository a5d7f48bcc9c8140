#include "chemobjects/preview/DrawEdMol.h"

#include "chemobjects/styles/Preferences.h"
#include "document/model/Picture.h"
#include "graphics/geometry/Transform.h"
#include "graphics/ports/GraphPort.h"

#include <cmath>

namespace qor::chemobjects {

using namespace graphics;

namespace {

constexpr int Margin = 8;
constexpr float TallestLabel = 0.5F; ///< Inches.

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
    if (IsEmpty() || room.IsEmpty())
        return;
    const TRRect extent = GetExtent();
    const float scale =
        std::min({LargestScale(port.Resolution()), room.Width() / std::max(extent.Right - extent.Left, 1.0F),
                  room.Height() / std::max(extent.Bottom - extent.Top, 1.0F)});
    const TRPoint centre{(extent.Left + extent.Right) / 2, (extent.Top + extent.Bottom) / 2};
    const TRPoint middle{(room.Left + room.Right) / 2.0F, (room.Top + room.Bottom) / 2.0F};

    // A copy, so that rounding does not add up from one drawing to the next.
    TEdMol fitted(*this, Picture());
    fitted.ScaleProportional(ScaleAboutPoints(centre, middle, scale));
    const bool wasPreview = std::exchange(PreviewDrawing, true);
    fitted.Draw(port);
    PreviewDrawing = wasPreview;
}

} // namespace qor::chemobjects
