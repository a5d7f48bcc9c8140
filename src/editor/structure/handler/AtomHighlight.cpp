#include "editor/structure/handler/AtomHighlight.h"

#include "chemobjects/styles/Preferences.h"
#include "document/editing/ViewPref.h"
#include "editor/canvas/BaseEditHandler.h"
#include "editor/canvas/EditTable.h"
#include "graphics/geometry/Points.h"

namespace qor::editor {

using namespace chemobjects;
using namespace graphics;

namespace {

constexpr int SavedMarginPixels = 10;
constexpr COLORREF ChainEndColor = gui::RGB(255, 0, 0);

} // namespace

TAtomHighlight::TAtomHighlight(TBaseEditHandler& editHandler)
    : m_editHandler(editHandler), m_port(&editHandler.Table()), m_saver(editHandler.Table())
{}

std::unique_ptr<TAtomHighlight> TAtomHighlight::Create(TGrBaseHandler& editHandler)
{
    auto* canvasHandler = dynamic_cast<TBaseEditHandler*>(&editHandler);
    return canvasHandler ? std::make_unique<TAtomHighlight>(*canvasHandler) : nullptr;
}

bool TAtomHighlight::CanDraw() const
{
    return !m_editHandler.Table().IsPainting();
}

void TAtomHighlight::Draw(TEdAtom& atom, bool inverted)
{
    Erase();
    const TLabelMode labelMode = atom.LabelMode;
    if (MolPref.ShowHiddenAtoms)
        atom.LabelMode = TLabelMode::Shown;
    atom.ReleaseLayout();

    const int tolerance = m_editHandler.HitTolerance();
    const TRect box = atom.LabelRect().Inflated(tolerance, tolerance);
    SaveScreen(box.United(atom.GetBounds()));
    // Without the copy there would be no way to take it off again.
    if (IsShown())
        Paint(atom, box, inverted);

    atom.LabelMode = labelMode;
    atom.ReleaseLayout();
}

void TAtomHighlight::Erase()
{
    m_saver.Restore();
    m_saver.Release();
}

void TAtomHighlight::SaveScreen(const TRect& area)
{
    const TPoint from = m_editHandler.ToDevice(area.TopLeft());
    const TPoint to = m_editHandler.ToDevice(area.BottomRight());
    m_saver.Save(TRect{from.X, from.Y, to.X, to.Y}.Inflated(SavedMarginPixels, SavedMarginPixels));
}

void TAtomHighlight::Paint(const TEdAtom& atom, const TRect& box, bool inverted)
{
    m_port.SetLogicalExtent(m_editHandler.Table().LogicalExtent());
    m_editHandler.AttachPort(m_port);
    m_port.UseLogicalUnits();
    const auto fill = [this](const TRect& rect, COLORREF colour) {
        m_port.Pen.SetInvisible();
        m_port.Brush.SetSolid(colour);
        m_port.DrawRectangle(rect);
    };

    m_port.SetRop(gui::R2_COPYPEN);
    if (MolPref.ShowHiddenAtoms)
        fill(box, WhiteColor);

    TGrBaseHandler::PrepareForXor(m_port);
    m_port.Pen.SetColor(document::ViewPref().HighlightColor ^ WhiteColor);
    m_port.DrawRectangle(box);
    m_port.SetRop(gui::R2_COPYPEN);
    atom.DrawLabel(m_port);

    if (inverted) {
        const int margin = m_editHandler.HitTolerance() / 3;
        m_port.SetRop(gui::R2_XORPEN);
        fill(atom.LabelRect().Inflated(margin, margin), ChainEndColor);
    }
    m_editHandler.DetachPort(m_port);
}

std::array<TPoint, 4> BondHighlightOutline(const TEdBond& bond, int tolerance)
{
    const TRPoint from = bond.Atom1().Point();
    const TRPoint to = bond.Atom2().Point();
    // The second line of a double bond may lie on either side.
    const float reach = bond.Kind == TBondKind::Double ? bond.DrawnWidth() : bond.DrawnWidth() / 2;
    const float halfWidth = reach + static_cast<float>(tolerance);
    const TRPoint side = PerpendicularVector(UnitDirection(from, to)) * halfWidth;
    return {RealPointToPoint(from + side), RealPointToPoint(to + side), RealPointToPoint(to - side),
            RealPointToPoint(from - side)};
}

} // namespace qor::editor
