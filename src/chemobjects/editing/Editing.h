#pragma once

#include "chemobjects/model/EdMol.h"

// Making, joining and taking apart. Each operation refreshes the atoms that it touches.
namespace qor::chemobjects {

/// Told before an operation changes or removes a structure of the picture. The base ignores it.
class TTmpUndoHandler : public core::TBaseObject
{
public:
    virtual void NoteObjectChanged(int /*index*/, int /*action*/) {}
    virtual void NoteObjectRemoved(int /*index*/, int /*action*/) {}
};

struct TUndoNotes
{
    TTmpUndoHandler* Handler = nullptr;
    int Action = 0;
};

/// An atom in the current style. Without a structure, a new one is appended to the picture.
TEdAtom* CreateEdAtom(document::TPicture& picture, const TElement& element, TEdMol* structure, float scale, float x,
                      float y, float z = 0);
/// A single bond in the current style; null when the atoms are the same, bonded already or in different structures.
TEdBond* CreateEdBond(TEdAtom& a, TEdAtom& b, float scale = 1);

/// Moves the parts of `dropped` into `kept` and deletes it from the picture, after noting the one as changed and the
/// other as removed. Does nothing when they are the same.
void JoinStructures(TEdMol& kept, TEdMol& dropped, TUndoNotes undo = {});
/// Joins b's structure to a's and bonds the atoms; null when they are the same or bonded already.
TEdBond* ConnectAtoms(TEdAtom& a, TEdAtom& b, TUndoNotes undo = {});
/// Joins the structures, moves the bonds of `dropped` to `kept` and frees it. `kept` takes its properties unless it
/// was a plain carbon. A bond between the two goes; bonds that now join the same atoms are left to the caller.
void MergeAtoms(TEdAtom& kept, TEdAtom& dropped, TUndoNotes undo = {});

/// A hydrogen with more than one bond.
bool HasBridgingHydrogen(const TEdMol& structure, bool selectedOnly);
/// A hydrogen on a wedge, hashed or undefined bond.
bool HasStereoHydrogen(const TEdMol& structure, bool selectedOnly);
/// Makes plain hydrogen atoms implicit. Answers how many went.
int RemoveExplicitHydrogens(TEdMol& structure, bool selectedOnly, TRect& changed, bool withStereoHydrogens = true);

/// `TEdAtom::ParseLabel` for all atoms.
void ParseAtomLabels(TEdMol& structure);
/// Expands every label text that can be. True when any was.
bool ResolveMolAbbreviations(TEdMol& structure, TRect* changed = nullptr);
/// Turns aromatic bonds into single and double ones. False, leaving them all single, when they cannot alternate.
bool ResolveAromaticBonds(TEdMol& structure);

} // namespace qor::chemobjects
