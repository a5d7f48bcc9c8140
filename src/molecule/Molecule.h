#pragma once

#include "lib/core/BaseObject.h"
#include "molecule/Atom.h"
#include "molecule/Options.h"
#include "molecule/Ring.h"

#include <span>
#include <string>
#include <vector>

namespace qor::molecule {

struct TMolFileAtom;

/// The chemistry form of a structure: atoms numbered from 1, each bond kept in the neighbour lists of both its atoms.
///
/// With a bad atom number a getter answers 0, false or the empty code, and a setter does nothing.
/// Editing does not refresh what was perceived, nor `CodeText`.
class TMolecule : public core::TBaseObject
{
public:
    TMolecule() = default;
    TMolecule(const TMolecule& source);
    TMolecule(TMolecule&&) = default;
    TMolecule& operator=(const TMolecule& source) { return *this = TMolecule(source); }
    TMolecule& operator=(TMolecule&&) = default;

    /// Makes the `TMolecule` part of this object a copy of the source.
    void Assign(const TMolecule& source) { *this = source; }
    /// The atoms whose entry in `fragments` is `fragment`, renumbered in order. Throws `EFail` when there is none.
    static TMolecule CreateFragment(const TMolecule& source, int fragment, const TAtomMap& fragments);

    // Streams. The readers throw `EFail` when the data is cut short or its bonds do not fit together.

    static TMolecule CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
    /// The atoms alone, without the texts.
    static TMolecule CreateFromCollectionStream(core::TBaseStream& stream);
    void WriteCollectionTo(core::TBaseStream& stream) const;
    /// Isotopes and marks travel in an optional block after the molecule.
    void WriteAtomExtras(core::TBaseStream& stream) const;
    /// Leaves the stream as it was and answers false when no such block follows.
    bool ReadAtomExtras(core::TBaseStream& stream);

    // Atoms.

    int Count() const { return static_cast<int>(m_atoms.size()); }
    bool HasAtom(int atom) const { return atom >= 1 && atom <= Count(); }
    /// Throws for a bad number. References to atoms end with `AddAtom` and `PackAtoms`.
    TAtom& Atom(int atom) { return m_atoms.at(atom - 1); }
    const TAtom& Atom(int atom) const { return m_atoms.at(atom - 1); }
    std::span<TAtom> Atoms() { return m_atoms; }
    std::span<const TAtom> Atoms() const { return m_atoms; }
    /// An empty record for a bad number.
    const TAtom& GetAtom(int atom) const { return HasAtom(atom) ? m_atoms[atom - 1] : NoAtom; }
    /// Replaces the atom that the record's `Number` names.
    void PutAtom(const TAtom& record);
    /// Appends a copy as atom `Count() + 1`. The partner sides of its bonds are left to the caller.
    TAtom& AddAtom(TAtom record);
    /// Zeros for every atom number, and at least for 0 to `MaxAtoms`.
    TAtomMap NewAtomMap() const { return TAtomMap(TableSize()); }
    TAtomSet NewAtomSet() const { return TAtomSet(TableSize()); }

    TElementCode AtomSymbol(int atom) const { return GetAtom(atom).Element; }
    int AtomCharge(int atom) const { return GetAtom(atom).Charge; }
    void SetAtomCharge(int atom, int charge);
    int AtomFragment(int atom) const { return GetAtom(atom).Fragment; }
    int HydrogenCount(int atom) const { return GetAtom(atom).HCount; }
    /// Accepts 0 to 254.
    void SetHydrogenCount(int atom, int count);
    int NeighbourCount(int atom) const { return AtomRecordDegree(GetAtom(atom)); }
    int HeavyNeighbourCount(int atom) const;
    int TotalHydrogenCount(int atom) const;
    int Valence(int atom) const { return AtomValence(GetAtom(atom)); }
    int HeavyAtomCount() const;

    bool IsRingAtom(int atom) const { return RecordHasRingBond(GetAtom(atom)); }
    bool AtomHasAromaticBond(int atom) const { return RecordHasAromaticBond(GetAtom(atom)); }
    bool IsAcyclicAtom(int atom) const { return HasAtom(atom) && RecordIsAcyclic(GetAtom(atom)); }
    bool IsSaturatedCarbon(int atom) const { return RecordIsSaturatedCarbon(GetAtom(atom)); }
    /// A carbon without aromatic bonds that is doubly bonded to another carbon.
    bool IsOlefinicCarbon(const TAtom& atom) const;

    // Bonds.

    /// The code as seen from a; `NoBond` when there is none.
    int NeighbourBond(int a, int b) const;
    /// The same; `mark` receives the scratch mark of a whose index is the bond's position in a's list.
    int BondCode(int a, int b, int* mark = nullptr) const;
    /// 1 to 3; 0 when the atoms are not bonded.
    int BondOrder(int a, int b) const;
    bool HasBond(int a, int b) const { return BondOrder(a, b) > 0; }
    bool IsBonded(int a, int b) const { return RecordHasNeighbour(GetAtom(a), b); }
    bool IsAromaticBond(int a, int b) const;
    /// How many single (1), double (2) or triple (3) bonds the atom has.
    int BondCountByOrder(int atom, int order) const;
    /// Stores the code at a and its reverse at b; `NoBond` removes the bond.
    /// Answers false and changes nothing for a bad number, for a = b and when either atom has no free entry.
    bool SetBond(int a, int b, int code);
    void RemoveBond(int a, int b);
    void SetAromaticFlag(int a, int b, bool aromatic);
    void MarkAromaticBond(int a, int b) { SetAromaticFlag(a, b, true); }
    /// Refreshes `BondCount`.
    void CountBonds();

    // Scratch marks, numbered 1 to `AtomMarkCount`.

    int AtomMark(int atom, int mark) const;
    void SetAtomMark(int atom, int mark, int value);
    void FillAtomMarks(int mark, int value);
    void ClearAtomMarks(int mark) { FillAtomMarks(mark, 0); }
    void ClearMarksOfAtom(int atom);
    void ClearAllMarks();
    TAtomMap SaveAtomMarks(int mark) const;
    void RestoreAtomMarks(int mark, const TAtomMap& saved);

    // Fragments and normalisation.

    /// Fragment 1 is the one that holds the last atom.
    void NumberFragments();
    /// 0 when there is none.
    int FirstAtomOfFragment(int fragment) const;
    /// Fills the map with each atom's `Fragment` and answers the highest.
    int FragmentArray(TAtomMap& fragments) const;
    /// Numbers the connected parts that the non-ring atoms form and answers how many there are.
    int NumberChainParts(TAtomMap& parts) const;
    /// Removes the atoms whose `Number` was set to 0, after the caller has removed their bonds.
    void PackAtoms();

    /// Folds H atoms into their neighbour's `HCount`, unless they hang on a wedge.
    void RemoveExplicitHydrogens();
    /// The same for H and D.
    void RemoveExplicitHydrogenIsotopes();
    /// Folds H, D and T whatever their bond.
    void FoldAllExplicitHydrogens();
    /// Turns one implicit hydrogen of every atom into an atom.
    void AddExplicitHydrogens();
    /// X(+)-O(-) becomes X=O unless X is carbon. Answers whether anything changed.
    bool NeutralizeChargedOxides();
    /// Five-valent N=O becomes N(+)-O(-). Answers whether anything changed.
    bool ChargeSeparateNOxides();
    /// A wedge between the wide ends of two like wedges gets the mark for both ends.
    void NormalizeStereoMarks();

    // Perception.

    /// Gives every bond its ring or chain kind; false at a bond that only one of its atoms lists.
    bool ClassifyRingBonds();
    /// Counts bonds and fragments and finds rings, aromaticity and ring systems. The bonds must be classified.
    virtual bool PerceiveStructure();
    /// `BondCount` and the fragment numbers must be current.
    virtual bool PerceiveRings();
    virtual bool RingsPerceived() const { return m_ringsPerceived; }
    /// How many independent rings the molecule has.
    int RingCountTarget() const;
    int EstimatedRingTotal() const;
    /// Of one fragment, or of all atoms for 0.
    int EstimatedRingCount(int fragment) const;
    /// The shortest path from a to b that has at least `minimum` atoms and avoids the excluded ones; or empty.
    /// With a minimum of 3 the path between bonded atoms closes a ring.
    TAtomPath RingPathText(int a, int b, int minimum, const TAtomSet* excluded = nullptr) const;

    virtual bool IsAromaticRing(const TRing& ring) const { return HueckelTest(ring); }
    bool HueckelTest(const TRing& ring) const;
    /// The electrons that each of `ring.Atoms` gives; -1 for an atom that cannot be aromatic.
    std::vector<int> PiContributions(const TRing& ring) const;
    void PerceiveAromaticity();
    void ClearAromaticity();
    void MarkRingAromatic(TRing& ring);
    bool AllRingAtomsAromatic(const TRing& ring) const;
    bool RingBondsAllAromatic(const TRing& ring) const;

    void BuildRingSystems() { RingSystems = CollectRingSystems(false); }
    /// Also renumbers `TRing::SystemNumber` and `TAtom::RingSystem`.
    TRingSystems CollectRingSystems(bool aromaticOnly);
    void MarkRingsSharingBonds();

    // Texts. The first two also become the `CodeText`.

    /// "C2H6O1": upper-case symbols in character order, each with its count.
    const std::string& FormulaText(bool includeGeneric);
    /// The atom count and a census of the atoms' surroundings; equal structures have equal codes.
    virtual const std::string& BuildMoleculeCode();
    void SetCodeText(std::string text) { CodeText = std::move(text); }
    double MolecularMass() const;
    double MolecularMass(const TAtomMap& fragments, int fragment) const;

    // Matching.

    /// Fills in a missing `CodeText` and fragment numbers on both molecules and leaves partners in mark 6.
    bool SameStructure(TMolecule& other);
    /// One step of `SameStructure`: pairs the two atoms and, from there, all their unused neighbours.
    bool ExtendIsomorphism(TMolecule& other, TAtomSet& used, int otherAtom, int atom, TAtomSet& otherUsed);
    /// Finds a one-fragment pattern; `map` gets, for each atom of this molecule, its pattern atom or 0.
    bool MapPattern(const TMolecule& pattern, TAtomMap& map) const;
    /// The same, telling only which atoms were matched.
    bool MapAllFragments(const TMolecule& pattern, TAtomSet& matched) const;
    /// One step of the pattern search: pairs the two atoms and, from there, the pattern's unmapped neighbours.
    bool MatchPattern(const TMolecule& pattern, TAtomMap& targetToPattern, int patternAtom, int targetAtom,
                      TAtomMap& patternToTarget) const;

    /// Asked by `SameStructure`.
    virtual bool AtomsEquivalent(const TAtom& atom, const TAtom& otherAtom, const TMolecule& other) const;
    virtual bool AtomsIdentical(const TAtom& atom, const TAtom& otherAtom) const;
    /// Asked by the pattern search.
    virtual bool AtomsMatch(const TMolecule& pattern, const TAtom& targetAtom, const TAtom& patternAtom) const;
    /// Whether `bond` of `atom` in this molecule answers to `otherBond` of `otherAtom` in the other one or the pattern.
    virtual bool BondsMatch(const TMolecule& other, const TAtom& atom, const TAtom& otherAtom,
                            const TNeighbourEntry& bond, const TNeighbourEntry& otherBond) const;
    /// Whether this pattern's atom matches any atom.
    virtual bool IsWildcardAtom(const TAtom&) const { return false; }
    bool IsWildcardAtomAt(int atom) const { return HasAtom(atom) && IsWildcardAtom(Atom(atom)); }
    virtual bool IsQueryMolecule() const { return false; }

    /// Lets a descendant add what it knows of an atom to the line that a molfile gets for it.
    virtual void DescribeAtom(int /*atom*/, TMolFileAtom& /*line*/) const {}

    int FragmentCount = 0; ///< Set by `NumberFragments`.
    int BondCount = 0;     ///< Set by `CountBonds`.
    std::string Text1;
    std::string Text2;
    std::string CodeText;     ///< The formula or the molecule code, whichever was made last.
    TRings Rings;             ///< Empty until perceived.
    TRingSystems RingSystems; ///< Borrows from `Rings`.

protected:
    /// Called by `PackAtoms` before anything changes; removed atoms map to 0.
    virtual void AtomsRenumbered(const TAtomMap& /*newNumbers*/) {}

private:
    static constexpr TAtom NoAtom{};

    int TableSize() const { return (Count() > MaxAtoms ? Count() : MaxAtoms) + 1; }

    std::vector<TAtom> m_atoms;
    bool m_ringsPerceived = false;
};

/// True when `StereoMatching` is off, when neither bond has a mark, and when both point up or both down.
bool StereoMarksCompatible(int code, int otherCode);

} // namespace qor::molecule
