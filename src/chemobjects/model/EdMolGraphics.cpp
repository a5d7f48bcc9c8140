#include "chemobjects/labels/LabelLayout.h"
#include "chemobjects/model/EdMol.h"
#include "chemobjects/model/Plane.h"
#include "chemobjects/styles/Preferences.h"
#include "chemobjects/styles/Scaling.h"
#include "graphics/ports/GraphPort.h"

// A structure as a drawing object: how it is drawn, measured, moved and styled.
namespace qor::chemobjects {

using namespace graphics;

namespace {

constexpr float PageEdgeDistance = 20;

TRTransform TransformOf(const TRMapping& mapping)
{
    return {.Sx = mapping.Scale.X, .Sy = mapping.Scale.Y, .Dx = mapping.Offset.X, .Dy = mapping.Offset.Y};
}

void ScaleParts(TEdMol& structure, double factor)
{
    for (const auto& atom : structure.Atoms()) {
        atom->Scale = LimitedScale(atom->Scale * factor);
        atom->ReleaseLayout();
    }
    for (const auto& bond : structure.Bonds()) {
        bond->Scale = LimitedScale(bond->Scale * factor);
        bond->UpdateWidth();
    }
}

void ApplyPen(TEdBond& bond, const TGrPenInfo& pen)
{
    const bool resized = pen.Width != MixedMarker && pen.Width != ScaledSize(bond.KindPen().Width, bond.Scale);
    TBondStyle style = bond.Style().Scaled(resized ? std::exchange(bond.Scale, 1.0F) : 1);
    for (TGrPenInfo& own : style.Pens)
        ApplyPenInfo(own, {resized ? pen.Width : MixedMarker, pen.Style, pen.Color});
    bond.SetStyle(style);
}

/// The size is that of the symbol; the other parts keep their proportions.
void ApplyFont(TEdAtom& atom, TGrFontInfo font)
{
    const int size = std::exchange(font.Size, MixedMarker);
    const int ownSize = atom.Style().Font(TLabelPart::Symbol).Size;
    const bool resized = size > 0 && ownSize > 0 && size != ScaledSize(ownSize, atom.Scale);
    TAtomStyle style = atom.Style().Scaled(resized ? static_cast<double>(size) / ownSize : 1);
    if (resized)
        atom.Scale = 1;
    style.SetFontAll(font);
    atom.SetStyle(style);
}

} // namespace

void TEdMol::Draw(TGraphPort& port) const
{
    const TRect clip = port.GetClipRect();
    const auto inView = [&](const auto& part) { return clip.IsEmpty() || clip.Intersects(part.GetBounds()); };
    const auto isHidden = [this](const TEdAtom& atom) { return SelectionHidden && atom.IsSelected(); };
    for (const auto& bond : m_bonds)
        if (!isHidden(bond->Atom1()) && !isHidden(bond->Atom2()) && inView(*bond))
            bond->Draw(port);
    for (const TAromaticCircle& circle : m_circles)
        if (!(SelectionHidden && circle.HasSelectedAtom()) && inView(circle))
            circle.Draw(port);
    for (const auto& atom : m_atoms)
        if (!isHidden(*atom) && !atom->Layout().Runs.empty() && inView(*atom))
            atom->DrawLabel(port);
}

void TEdMol::DrawOutline(TGraphPort& port) const
{
    for (const auto& bond : m_bonds)
        bond->DrawOutline(port);
    for (const TAromaticCircle& circle : m_circles)
        circle.DrawOutline(port);
    for (const auto& atom : m_atoms)
        if (atom->Bonds().empty())
            port.DrawFrame(atom->LabelRect());
}

TRect TEdMol::GetBounds() const
{
    TRect bounds;
    for (const auto& atom : m_atoms)
        bounds = bounds.United(atom->GetBounds());
    for (const auto& bond : m_bonds)
        bounds = bounds.United(bond->GetBounds());
    return bounds;
}

TRRect TEdMol::GetExtent() const
{
    TRRect extent = GetAtomExtent();
    for (const auto& atom : m_atoms)
        for (const TLabelLayout::TRun& run : atom->Layout().Runs)
            extent = UnionRealRect(extent, Moved(run.Ink, atom->Point()));
    return extent;
}

TRRect TEdMol::GetAtomExtent() const
{
    TRRect extent = EmptyRealRect;
    for (const auto& atom : m_atoms)
        extent = UnionRealRect(extent, {atom->Point(), atom->Point()});
    return extent;
}

bool TEdMol::HitTest(TPoint point, int tolerance) const
{
    return std::ranges::any_of(m_atoms, [&](const auto& atom) { return atom->HitTest(point); }) ||
           std::ranges::any_of(m_bonds, [&](const auto& bond) { return bond->HitTest(point, tolerance); });
}

void TEdMol::SetResolution(int /*resolution*/)
{
    for (const auto& atom : m_atoms)
        atom->ReleaseLayout();
}

void TEdMol::MoveBy(float dx, float dy)
{
    for (const auto& atom : m_atoms)
        atom->MoveTo(atom->Point() + TRPoint{dx, dy});
}

void TEdMol::Transform(const TRTransform& transform)
{
    const float determinant = transform.Sx * transform.Sy - transform.Kx * transform.Ky;
    // Keeping the configuration makes a mirror image a half turn in space.
    const bool turnsOver = determinant < 0 && MolPref.KeepStereoOnFlips;
    const float depthFactor = std::sqrt(std::abs(determinant)) * (turnsOver ? -1.0F : 1.0F);
    for (const auto& atom : m_atoms) {
        TRPoint point = atom->Point();
        ApplyTransform(point, transform);
        atom->MoveTo(point);
        atom->Z *= depthFactor;
        atom->ReleaseLayout();
    }
    if (determinant < 0)
        for (const auto& bond : m_bonds)
            bond->Mirror(turnsOver);
}

void TEdMol::ScaleBy(const TRMapping& mapping)
{
    if (MolPref.ProportionalResize)
        ScaleProportional(mapping);
    else
        Transform(TransformOf(mapping));
}

void TEdMol::ScaleProportional(const TRMapping& mapping)
{
    Transform(TransformOf(mapping));
    if (const double factor = std::sqrt(std::abs(mapping.Scale.X * mapping.Scale.Y)); factor > 0)
        ScaleParts(*this, factor);
}

void TEdMol::ScaleAndMove(float factor, TRPoint offset)
{
    Transform(TransformOf({{factor, factor}, offset}));
}

bool TEdMol::ShiftIntoView(TRect* changed)
{
    const TRect bounds = GetBounds();
    if (bounds.Left >= 0 && bounds.Top >= 0)
        return false;
    const auto shift = [](int edge) { return edge < 0 ? PageEdgeDistance - static_cast<float>(edge) : 0; };
    MoveBy(shift(bounds.Left), shift(bounds.Top));
    Widen(changed, bounds);
    Widen(changed, GetBounds());
    for (const auto& bond : m_bonds)
        bond->CrossingState = TCrossingState::Unmeasured;
    return true;
}

void TEdMol::SetStyleAttribute(const TStyleRecord& record)
{
    if (const auto* pen = std::get_if<TGrPenInfo>(&record))
        for (const auto& bond : m_bonds)
            ApplyPen(*bond, *pen);
    if (const auto* font = std::get_if<TGrFontInfo>(&record))
        for (const auto& atom : m_atoms)
            ApplyFont(*atom, *font);
}

void TEdMol::GetStyleAttribute(bool& first, TStyleRecord& record) const
{
    if (std::holds_alternative<TGrPenInfo>(record))
        for (const auto& bond : m_bonds) {
            const TGrPenInfo& pen = bond->KindPen();
            CollectStyleRecord(first, record, TGrPenInfo{ScaledSize(pen.Width, bond->Scale), pen.Style, pen.Color});
        }
    if (std::holds_alternative<TGrFontInfo>(record))
        for (const auto& atom : m_atoms) {
            TGrFontInfo font = atom->Style().Font(TLabelPart::Symbol);
            font.Size = ScaledSize(font.Size, atom->Scale);
            CollectStyleRecord(first, record, font);
        }
}

std::optional<TRPoint> StructureCentroid(const TEdMol& structure)
{
    if (structure.IsEmpty())
        return std::nullopt;
    TRPoint sum;
    for (const auto& atom : structure.Atoms())
        sum += atom->Point();
    return sum / structure.AtomCount();
}

void ScaleEdMolToBondLength(TEdMol& structure, float length)
{
    const TEdBond* typical = structure.TypicalBond();
    if (!typical || typical->Length3D() < Epsilon)
        return;
    const float factor = length / typical->Length3D();
    structure.ScaleAndMove(factor, structure.GetAtomExtent().Centre() * (1 - factor));
    structure.RecomputeLayout();
}

} // namespace qor::chemobjects
