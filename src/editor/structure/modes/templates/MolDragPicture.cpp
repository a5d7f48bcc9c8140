#include "editor/structure/modes/templates/MolDragPicture.h"

#include "chemobjects/editing/Editing.h"
#include "chemobjects/model/Monomer.h"
#include "chemobjects/model/Structures.h"
#include "chemobjects/styles/Preferences.h"

namespace qor::editor {

using namespace chemobjects;

TMolDragPicture::TMolDragPicture(TPicture& page, const TEdAtom* attachmentAtom, const TEdBond* attachmentBond)
{
    std::vector<TEdMol*> sources = StructuresOf(page);
    std::erase_if(sources, [](const TEdMol* structure) { return !structure->HasSelectedParts(); });
    for (TEdMol* source : sources)
        Take(*source, attachmentAtom, attachmentBond);
    for (TEdMol* source : sources)
        page.DeleteObject(source);
    ResetMonomers(page);

    if (m_attachmentAtom)
        m_anchor = m_attachmentAtom->Point();
    else if (m_attachmentBond)
        m_anchor = m_attachmentBond->Middle();
    else
        m_anchor = GetExtent().Centre();
}

void TMolDragPicture::Take(TEdMol& source, const TEdAtom* attachmentAtom, const TEdBond* attachmentBond)
{
    TEdMol& copy = *AddObject(TEdMol::CreateCopy(source, this));
    copy.MarkedAtom = nullptr;
    copy.MarkedBond = nullptr;
    copy.SetStateBits(StateBit::Selected);
    copy.ClearStateBits(StateBit::Marked);
    if (attachmentAtom && &attachmentAtom->Structure() == &source)
        m_attachmentAtom = copy.AtomAt(attachmentAtom->Index());
    if (attachmentBond && &attachmentBond->Structure() == &source)
        m_attachmentBond = copy.BondAt(attachmentBond->Index());
    for (const auto& atom : copy.Atoms())
        m_saved.push_back({atom.get(), atom->Point3D()});
}

std::vector<TRPoint> TMolDragPicture::SavedPoints() const
{
    std::vector<TRPoint> points;
    for (const TSavedAtom& saved : m_saved)
        points.emplace_back(saved.Point.X, saved.Point.Y);
    return points;
}

void TMolDragPicture::Place(const TPlacement& placement)
{
    DropProbe();
    const bool turnedOver = placement.Mirrored && MolPref.KeepStereoOnFlips;
    for (const auto& [atom, point] : m_saved) {
        atom->MoveTo(placement.Apply({point.X, point.Y}));
        atom->Z = static_cast<float>(point.Z * (turnedOver ? -placement.Scale : placement.Scale));
        atom->MergeTarget = nullptr;
    }
    if (std::exchange(m_mirrored, placement.Mirrored) != placement.Mirrored)
        for (const TEdMol* structure : StructuresOf(*this))
            for (const auto& bond : structure->Bonds())
                bond->Mirror(MolPref.KeepStereoOnFlips);
}

void TMolDragPicture::AddProbe(TRPoint point)
{
    TEdAtom& attachment = *m_attachmentAtom;
    m_probe = CreateEdAtom(*this, molecule::TElementCollection::Carbon(), &attachment.Structure(), attachment.Scale,
                           point.X, point.Y, attachment.Z);
    m_probe->SetStyle(attachment.Style());
    CreateEdBond(*m_probe, attachment, attachment.Scale);
    m_probe->SelectWithBonds(StateBit::Selected);
}

void TMolDragPicture::DropProbe()
{
    if (!m_probe)
        return;
    m_attachmentAtom->Structure().RemoveAtom(*std::exchange(m_probe, nullptr));
    m_attachmentAtom->Refresh();
}

void TMolDragPicture::ApplyStyles(const TAtomStyle& atomStyle, const TBondStyle& bondStyle, float scale)
{
    for (TEdMol* structure : StructuresOf(*this))
        structure->ApplyStyles(atomStyle, bondStyle, scale);
}

void TMolDragPicture::Stamp(TPicture& page) const
{
    for (const TEdMol* structure : StructuresOf(*this)) {
        TEdMol& copy = *page.AddObject(TEdMol::CreateCopy(*structure, &page));
        copy.RecomputeLayout();
        for (const auto& atom : structure->Atoms())
            copy.AtomAt(atom->Index())->MergeTarget = atom->MergeTarget;
    }
}

} // namespace qor::editor
