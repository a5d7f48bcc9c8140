#pragma once

#include "editor/structure/modes/templates/TemplateFitting.h"

namespace qor::editor {

/// Holds a template off the page while it follows the mouse. All its parts are selected.
class TMolDragPicture : public TPicture
{
public:
    /// Takes the structures with selected parts out of the page. The attachments are parts of those, or null.
    TMolDragPicture(TPicture& page, const TEdAtom* attachmentAtom, const TEdBond* attachmentBond);

    TEdAtom* AttachmentAtom() const { return m_attachmentAtom; }
    TEdBond* AttachmentBond() const { return m_attachmentBond; }
    /// What the mouse holds, before any placement.
    TRPoint Anchor() const { return m_anchor; }
    /// Of the atoms, before any placement.
    std::vector<TRPoint> SavedPoints() const;

    /// Undoes the placement, and drops the probe and the merge targets.
    void Restore() { Place({}); }
    /// Starts from the saved coordinates.
    void Place(const TPlacement& placement);
    /// Bonds a carbon to the attachment atom, to be merged with the atom of the page that it lies on.
    void AddProbe(TRPoint point);
    void ApplyStyles(const chemobjects::TAtomStyle& atomStyle, const chemobjects::TBondStyle& bondStyle, float scale);

    /// Adds selected copies, which have the same merge targets.
    void Stamp(TPicture& page) const;

private:
    struct TSavedAtom
    {
        TEdAtom* Atom = nullptr;
        graphics::TRPoint3D Point;
    };

    void Take(TEdMol& source, const TEdAtom* attachmentAtom, const TEdBond* attachmentBond);
    void DropProbe();

    TEdAtom* m_attachmentAtom = nullptr;
    TEdBond* m_attachmentBond = nullptr;
    TEdAtom* m_probe = nullptr;
    TRPoint m_anchor;
    std::vector<TSavedAtom> m_saved;
    bool m_mirrored = false;
};

} // namespace qor::editor
