#pragma once

#include "chemobjects/model/AromaticCircle.h"
#include "graphics/objects/GraphObject.h"

#include <functional>

namespace qor::chemobjects {

/// A drawn structure: one or more fragments of atoms and bonds, which keep their addresses while they exist.
class TEdMol : public graphics::TGraphObject
{
public:
    /// Empty, and not yet in the picture's list. The picture is a `document::TPicture` or null.
    explicit TEdMol(graphics::TBasePicture* picture);
    /// With states and tags. With `selectedOnly`, the selected atoms and the bonds and circles between them.
    TEdMol(const TEdMol& source, graphics::TBasePicture* picture, bool selectedOnly = false);
    /// Throws `EFail` when the stream is damaged.
    TEdMol(core::TBaseStream& stream, graphics::TBasePicture* picture);

    static std::unique_ptr<TEdMol> CreateCopy(const TEdMol& source, graphics::TBasePicture* picture);
    static std::unique_ptr<TEdMol> CreateFragmentCopy(const TEdMol& source, graphics::TBasePicture* picture,
                                                      bool selectedOnly);
    /// All structures of `source` in one; null when it has none.
    static std::unique_ptr<TEdMol> CreateFromPicture(const document::TPicture& source, graphics::TBasePicture* picture);

    /// Where a template attaches; either may be null.
    TEdAtom* MarkedAtom = nullptr;
    TEdBond* MarkedBond = nullptr;
    /// While a part of it is dragged: drawing leaves out the selected atoms and all that hangs on them.
    bool SelectionHidden = false;

    document::TPicture* OwnerPicture() const;
    const TIntersectStyle& CrossingStyle() const { return *m_crossingStyle; }

    // Atoms and bonds. Adding and removing keep the neighbour lists current, but refresh nothing.

    std::span<const std::unique_ptr<TEdAtom>> Atoms() const { return m_atoms; }
    std::span<const std::unique_ptr<TEdBond>> Bonds() const { return m_bonds; }
    int AtomCount() const { return static_cast<int>(m_atoms.size()); }
    int BondCount() const { return static_cast<int>(m_bonds.size()); }
    bool IsEmpty() const { return m_atoms.empty(); }
    /// Null outside the list.
    TEdAtom* AtomAt(int index) const;
    TEdBond* BondAt(int index) const;

    TEdAtom& AddAtom(std::unique_ptr<TEdAtom> atom);
    TEdBond& AddBond(std::unique_ptr<TEdBond> bond);
    /// With its bonds.
    void RemoveAtom(const TEdAtom& atom);
    void RemoveBond(const TEdBond& bond);
    /// Each part is asked about once, before any is removed.
    void RemoveAtomsIf(const std::function<bool(const TEdAtom&)>& unwanted);
    void RemoveBondsIf(const std::function<bool(const TEdBond&)>& unwanted);
    void Clear();
    /// Hangs the end of the bond that is at `from` on `to`.
    void MoveBondEnd(TEdBond& bond, TEdAtom& from, TEdAtom& to);
    /// Moves all parts of another structure of the same picture here, leaving it empty.
    void Absorb(TEdMol& other);
    /// Keeps the fragment of the first atom and gives each other one a structure of its own.
    std::vector<std::unique_ptr<TEdMol>> SplitOffFragments();

    /// Puts each atom's bonds into the order of the bond list.
    void RebuildNeighbourLists();
    /// Sets each atom's `Fragment` from 1 on and answers how many there are. Atoms get 0 when they are not selected
    /// and `selectedOnly` is set, or when `start` is given and they are not connected with it.
    int NumberFragments(bool selectedOnly = false, TEdAtom* start = nullptr);

    // Aromatic circles.

    std::span<TAromaticCircle> Circles() { return m_circles; }
    std::span<const TAromaticCircle> Circles() const { return m_circles; }
    /// False, adding nothing, unless the atoms are bonded in a ring.
    bool AddCircle(std::vector<TEdAtom*> ring);
    void RemoveCirclesIf(const std::function<bool(const TAromaticCircle&)>& unwanted);
    /// Drops the stale circles whose ring is no longer aromatic.
    void RefreshAromaticRings();

    // States and tags.

    void SetStateBits(std::uint8_t bits);
    void ClearStateBits(std::uint8_t bits);
    /// Whether some atom or bond has one of the bits.
    bool HasStateBits(std::uint8_t bits) const;
    bool HasSelectedParts() const { return HasStateBits(StateBit::Selected); }
    void ClearAtomTags(int tag);
    void ClearBondTags(int tag);
    TEdAtom* FindAtomByTag(int tag, int value) const;
    TEdBond* FindBondByTag(int tag, int value) const;

    // Questions.

    bool HasTypicalValences() const;
    /// Label texts other than queries.
    bool HasAbbreviations() const;
    bool HasMonomers() const;
    bool HasExplicitHydrogens() const;
    bool HasWedgeBonds() const;
    /// The bond whose length is nearest to the mean, leaving out those to hydrogen if there are others; may be null.
    TEdBond* TypicalBond() const;

    // Derived data.

    void ComputeAllHydrogens();
    /// Hydrogens, ring marks, circles, double-bond sides, labels and the crossings within the structure.
    void RecomputeLayout();
    /// A wedge between the wide ends of two others becomes a bold line, as at the front of a ring seen from the side.
    void NormalizeWedgeChains();
    void SetCrossingLevelsFromZ();
    /// Gives every atom and bond these styles and this scale.
    void ApplyStyles(const TAtomStyle& atomStyle, const TBondStyle& bondStyle, float scale);

    // Geometry.

    /// Moves what reaches past the page's left or top edge to just inside it. True when it moved.
    bool ShiftIntoView(TRect* changed = nullptr);
    /// Changes the positions alone: labels and line widths keep their size.
    void ScaleAndMove(float factor, TRPoint offset);
    /// Labels and line widths follow, whatever the preferences say.
    void ScaleProportional(const graphics::TRMapping& mapping);

    void WriteTo(core::TBaseStream& stream) const override;
    std::unique_ptr<TGraphObject> Clone(graphics::TBasePicture* picture) const override;
    void Draw(graphics::TGraphPort& port) const override;
    void DrawOutline(graphics::TGraphPort& port) const override;
    TRect GetBounds() const override;
    /// The atoms with their labels.
    TRRect GetExtent() const override;
    /// The centres of the atoms.
    TRRect GetAtomExtent() const;
    bool HitTest(TPoint point, int tolerance) const override;
    void SetResolution(int resolution) override;
    void MoveBy(float dx, float dy) override;
    /// Labels and line widths follow when the preferences say so.
    void ScaleBy(const graphics::TRMapping& mapping) override;
    /// Changes the positions alone. A mirror image keeps its configuration when the preferences say so.
    void Transform(const graphics::TRTransform& transform) override;
    void Zoom(const graphics::TRMapping& mapping) override { ScaleProportional(mapping); }
    /// A pen stands for those of all bonds, a font for those of all atoms.
    void SetStyleAttribute(const graphics::TStyleRecord& record) override;
    void GetStyleAttribute(bool& first, graphics::TStyleRecord& record) const override;
    void Revalidate() override { RecomputeLayout(); }

private:
    void MarkRingBonds();
    void CountCircle(const TAromaticCircle& circle, int step);

    graphics::TStyleRef<TIntersectStyle> m_crossingStyle;
    std::vector<std::unique_ptr<TEdAtom>> m_atoms;
    std::vector<std::unique_ptr<TEdBond>> m_bonds;
    std::vector<TAromaticCircle> m_circles;
};

/// Null for null and for an object of another kind.
inline TEdMol* AsStructure(graphics::TGraphObject* object)
{
    return dynamic_cast<TEdMol*>(object);
}

/// Adds copies of the source's atoms, bonds and circles, or of the selected ones, to the target.
void AppendStructure(TEdMol& target, const TEdMol& source, bool selectedOnly = false);

/// The rule of `TEdMol::TypicalBond` for any set of bonds.
TEdBond* TypicalBondAmong(std::span<TEdBond* const> bonds);

/// The mean of the atoms' positions; nothing without atoms.
std::optional<TRPoint> StructureCentroid(const TEdMol& structure);

/// Scales about the centre so that the typical bond gets the length; labels and line widths keep their size.
void ScaleEdMolToBondLength(TEdMol& structure, float length);

} // namespace qor::chemobjects
