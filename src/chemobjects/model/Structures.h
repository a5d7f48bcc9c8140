#pragma once

#include "chemobjects/model/EdMol.h"

// Questions and operations over all structures of a picture. Those in groups count only where it is said.
namespace qor::chemobjects {

/// In picture order.
std::vector<TEdMol*> StructuresOf(const document::TPicture& picture);
/// The object itself, or the structures in a group at any depth.
std::vector<TEdMol*> StructuresIn(graphics::TGraphObject& object);
/// With those in groups.
std::vector<TEdMol*> AllStructuresOf(const document::TPicture& picture);

int CountStructures(const document::TPicture& picture);
bool PictureHasMolecule(const document::TPicture& picture);
/// Not set when there is none.
TRect StructureBounds(const document::TPicture& picture);

/// Appends the structure to its picture's list. Null when it has no picture.
TEdMol* AddToPicture(std::unique_ptr<TEdMol> structure);
void CopyStructures(const document::TPicture& source, document::TPicture& target);

/// Removes empty structures and leaves each other one with a single fragment; the rest follow it in the list.
void SplitPictureMolecules(document::TPicture& picture);
/// Splits, lays out anew and resets the monomers.
void RefreshPictureMolecules(document::TPicture& picture);
/// The same, and nothing is left selected or marked.
void PrepareStructuresForEditing(document::TPicture& picture);
/// Lays out anew the object if it is a structure, or the structures in it if it is a group.
void RefreshGroupStructures(graphics::TGraphObject& object);

/// These three include groups. Numbers run from 1; the answer is the last.
int NumberPictureAtoms(const document::TPicture& picture, int tag);
void ClearPictureAtomNumbers(const document::TPicture& picture, int tag);
TEdAtom* FindPictureAtomByTag(const document::TPicture& picture, int tag, int value);
TEdBond* FindPictureBondByTag(const document::TPicture& picture, int tag, int value);

bool PictureHasBendPoints(const document::TPicture& picture);
bool PictureHasCoordinatingBonds(const document::TPicture& picture);
/// Some bend point has other than two single bonds.
bool HasUnwritableAttachment(const document::TPicture& picture, bool selectedOnly = false);
bool HasUnwritableAttachment(const TEdMol& structure, bool selectedOnly = false);

bool HasBendPoints(const TEdMol& structure);
/// Replaces each bend point with two neighbours by a bond between them.
void RemoveBendPoints(TEdMol& structure);
/// Query bonds or, while query features are enabled, query atoms.
bool HasQueryFeatures(const TEdMol& structure);

} // namespace qor::chemobjects
