#pragma once

#include "chemobjects/model/EdMol.h"

namespace qor::document {
class TGraphObjSelector;
}

namespace qor::chemobjects {

/// Which atoms and bonds of a structure are selected, by position, so that it fits a copy too.
class TSelectionColl
{
public:
    void Save(const TEdMol& structure);
    /// Parts that were added since keep their state.
    void Restore(TEdMol& structure) const;

private:
    std::vector<bool> m_atoms;
    std::vector<bool> m_bonds;
};

/// The same for all structures of a picture.
class TTotalSelectionColl
{
public:
    /// Holds nothing until `Save`.
    explicit TTotalSelectionColl(document::TPicture& picture) : m_picture(&picture) {}

    void Save();
    void Restore() const;
    void CopyFrom(const TTotalSelectionColl& other) { m_structures = other.m_structures; }

private:
    document::TPicture* m_picture;
    std::vector<TSelectionColl> m_structures;
};

void SelectAllMolecules(document::TPicture& picture);
std::vector<TEdAtom*> SelectedAtoms(const document::TPicture& picture);
std::vector<TEdBond*> SelectedBonds(const document::TPicture& picture);
/// Null when no bond is selected.
TEdBond* TypicalSelectedBond(const document::TPicture& picture);

/// The selected or saved atoms and bonds and the brackets around such atoms; not set when there are none.
TRect SelectedStructureBounds(const document::TPicture& picture);

struct TSelectionFrame
{
    TRect Frame;   ///< As drawn.
    TRRect Extent; ///< The centres of the atoms.
};

/// One for each connected piece of the selection.
std::vector<TSelectionFrame> SelectionFrames(const document::TPicture& picture);

/// Scales the selected atoms about their centre so that their typical bond gets the default length.
void RescaleToStandardLength(document::TPicture& picture);

/// The values are the commands.
enum class TFlip
{
    BondHorizontal = 3030,
    BondVertical = 3031,
    TopToBottom = 3032,
    LeftToRight = 3033,
    AcrossBond = 3034
};

/// Turns or mirrors the selected atoms, those of the bond and the selected graphics. Does nothing when a flip that
/// needs a bond has none. `graphics` may be null.
void FlipSelectionInPicture(document::TPicture& picture, document::TGraphObjSelector* graphics, TFlip flip,
                            TEdBond* bond = nullptr);

} // namespace qor::chemobjects
