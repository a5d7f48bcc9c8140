#pragma once

#include "chemobjects/model/EdMol.h"
#include "document/model/Picture.h"

namespace qor::chemobjects {

/// What the atoms of a repeat unit hold to say that they belong to it. Copies of the atoms share it, so a unit
/// survives copying, splitting and undoing; `ResetMonomers` then makes the picture's list agree with its atoms.
struct TMonomerIdentity
{
    int Number = 0;
    std::string Label;
};

/// A polymer's repeat unit: square brackets around a set of atoms, and a label at the foot of the right one.
/// It lives in the picture's list of linked objects and follows its atoms by itself.
class TMonomer final : public document::TLinkedObject
{
public:
    /// The brackets around the unit's atoms in one structure.
    struct TBrackets
    {
        TRect Frame;
        const TEdAtom* Atom = nullptr; ///< Lends its style.
    };

    TMonomer(int number, graphics::TBasePicture* picture);
    TMonomer(std::shared_ptr<TMonomerIdentity> identity, graphics::TBasePicture* picture);
    /// Throws `EFail` when the stream is damaged. `Revalidate` finds the atoms.
    TMonomer(core::TBaseStream& stream, graphics::TBasePicture* picture);

    const std::shared_ptr<TMonomerIdentity>& Identity() const { return m_identity; }
    int Number() const { return m_identity->Number; }
    const std::string& Label() const { return m_identity->Label; }
    void SetLabel(std::string label) { m_identity->Label = std::move(label); }

    void AddAtom(TEdAtom& atom) const;
    bool Contains(const TEdAtom& atom) const;
    std::vector<TEdAtom*> Atoms() const;
    /// It has atoms, and all of them are selected.
    bool AtomsSelected() const;
    bool HasSelectedAtom() const;
    std::vector<TBrackets> ComputeBrackets() const;

    void WriteTo(core::TBaseStream& stream) const override;
    std::unique_ptr<TGraphObject> Clone(graphics::TBasePicture* picture) const override;
    std::unique_ptr<TGraphObject> CloneForCopies(document::TPicture& target, int firstCopy) const override;
    void Draw(graphics::TGraphPort& port) const override;
    void DrawOutline(graphics::TGraphPort& port) const override;
    TRRect GetExtent() const override;
    /// It moves only with its atoms.
    void Transform(const graphics::TRTransform&) override {}
    void Revalidate() override;

private:
    std::shared_ptr<TMonomerIdentity> m_identity;
    std::vector<std::pair<int, int>> m_storedAtoms;
};

std::vector<TMonomer*> MonomersOf(const document::TPicture& picture);
/// 0 when there is none.
int HighestMonomerNumber(const document::TPicture& picture);
/// Takes the unit from its atoms and from the picture, and frees it.
void RemoveMonomer(document::TPicture& picture, TMonomer& monomer);
/// Leaves the picture with exactly one monomer for each unit in each of its structures. Call it after structures
/// were added, replaced or deleted.
void ResetMonomers(document::TPicture& picture);

/// Draws the brackets of one structure, in whatever list it is.
void DrawStructureBrackets(const TEdMol& structure, graphics::TGraphPort& port);

} // namespace qor::chemobjects
