#pragma once

#include "molecule/Molecule.h"
#include "tautomers/engine/FromLevels.h"

#include <memory>

namespace qor::tautomers {

class TKeptHydrogens;

/// How strongly an atom holds a moving hydrogen: it goes from a lower type to a higher one.
enum class TAtomType
{
    Other,
    HighValent, ///< Such as a sulfonyl S or a nitro N.
    Oxygen,
    Sulfur,
    Nitrogen, ///< Also Se and Te.
    Phosphorus,
    Imide,
    Carbon
};

enum class TRingMark
{
    None,
    Tautomeric, ///< Part of an aromatic tautomeric system, which the chain rules leave alone.
    Anchor      ///< The first atom of a ring that the ring rules leave alone.
};

enum class TNitrogenForm
{
    None,
    Oxide,   ///< N(+)H-O(-)
    Hydroxy, ///< N-OH
    Nitroso, ///< O=N-CH
    Oxime    ///< HO-N=C
};

/// A molecule with the bookkeeping of the search and the moves that the rules are built from.
/// Every question takes atom number 0 for "no atom".
class TTautUtilMolecule : public molecule::TMolecule
{
public:
    /// The input form. Its bonds must be classified and alternate.
    explicit TTautUtilMolecule(const TMolecule& input);
    /// A copy of the parent, for a rule to change.
    TTautUtilMolecule(const TTautUtilMolecule& parent, std::string_view trace, TStability stability);

    /// The form as it is shown and handed back, with the isotopes and wedged hydrogens of the input.
    TMolecule Structure() const;

    TStability Stability = TStability::Stable;
    bool IsInput = false;
    int Ordinal = 0;
    int ParentOrdinal = 0;
    int Level = 0;
    TFromLevels FromLevels;
    std::string TraceLabel; ///< How it was derived; for debugging.
    bool Valid = true;      ///< Cleared by a move that cannot be made.
    bool AromaticDone = false;
    bool AliphaticDone = false;
    bool NitrogenDone = false;
    int AromaticTotal = 0; ///< Atoms in aromatic rings during the search, and aromatic rings after it.
    int FinalScore = 0;
    int NitrogenScore = 0;
    std::uint64_t Fingerprint = 0; ///< Set once generation has ended.

    /// Sets the stability, unless the form is unstable already.
    void Judge(TStability stability);

    // Moves. The bonds that they write have no stereo mark.

    void SetBondOrder(int a, int b, int order);
    /// Clears `Valid` in place of giving a carbon or silicon a second double bond.
    void SetBondOrderChecked(int a, int b, int order);
    /// Each end gains a hydrogen. Any other than a double bond stays.
    void BreakDoubleBond(int a, int b);
    /// Each end loses a hydrogen; without one `Valid` is cleared and the answer is false. Only for a single bond.
    bool MakeDoubleBond(int a, int b);
    /// The hydrogen takes its charge along, and no bond changes.
    void MoveProton(int from, int to);
    /// Given the parent's stability, a form that gained aromatic atoms wins over it and one that lost some is invalid.
    void RecheckAromaticity(TStability* parentStability = nullptr);
    int AromaticRingAtomTotal() const;

    // Marks, which derived forms inherit.

    bool IsCrossConjugated(int atom) const { return AtomMark(atom, CrossConjugationMark) == 1; }
    TRingMark RingMark(int atom) const { return static_cast<TRingMark>(AtomMark(atom, RingSystemMark)); }
    void SetRingMark(int atom, TRingMark mark) { SetAtomMark(atom, RingSystemMark, static_cast<int>(mark)); }
    bool InMarkedRing(int atom) const { return RingMark(atom) == TRingMark::Tautomeric; }
    /// Anchors stay.
    void ClearRingMarks();
    TAtomType AtomType(int atom) const { return static_cast<TAtomType>(AtomMark(atom, TypeMark)); }
    void UpdateAtomType(int atom) { SetAtomMark(atom, TypeMark, static_cast<int>(ClassifyAtom(atom))); }
    TNitrogenForm NitrogenForm(int atom) const { return static_cast<TNitrogenForm>(AtomMark(atom, NitrogenMark)); }
    void SetNitrogenForm(int atom, TNitrogenForm form) { SetAtomMark(atom, NitrogenMark, static_cast<int>(form)); }

    // Bonds.

    auto BondsOf(int atom) const { return GetAtom(atom).Bonds(); }
    /// 0 without a bond, and for a coordinating one.
    int BondOrderBetween(int a, int b) const;
    bool IsSingleBond(int a, int b) const { return BondOrderBetween(a, b) == 1; }
    bool IsDoubleBond(int a, int b) const { return BondOrderBetween(a, b) == 2; }
    int DoubleBondCount(int atom) const;
    bool HasDoubleBondOnCarbon(int atom) const { return IsAnyOf(atom, {"C", "Si"}) && DoubleBondCount(atom) > 0; }
    bool IsCumulatedCarbon(int atom) const { return IsAnyOf(atom, {"C", "Si"}) && DoubleBondCount(atom) > 1; }
    /// A wedge does not count as a single bond here.
    bool HasOnlySingleBonds(int atom) const;
    int DoubleBondedCarbon(int atom) const;
    /// 0 when there is none or more than one.
    int UniqueDoubleBondPartner(int atom) const;
    int FirstNeighbourOutside(int atom, std::initializer_list<int> skipped) const;

    template <typename Test>
    int FirstNeighbourThat(int atom, Test test) const
    {
        for (const molecule::TNeighbourEntry& bond : BondsOf(atom))
            if (test(bond.Atom))
                return bond.Atom;
        return 0;
    }

    // Atoms.

    bool Is(int atom, molecule::TElementCode element) const { return AtomSymbol(atom) == element; }
    bool IsAnyOf(int atom, std::initializer_list<molecule::TElementCode> elements) const;
    bool HasHydrogens(int atom) const { return HydrogenCount(atom) > 0; }
    /// Bonds and hydrogens, whatever the charge.
    int ValenceInUse(int atom) const { return HydrogenCount(atom) + BondOrderSum(GetAtom(atom)); }
    bool AtomIs(int atom, molecule::TElementCode element, int charge, int valence) const;
    bool IsNeutralCarbon(int atom) const { return AtomIs(atom, "C", 0, 4); }
    bool IsNeutralNitrogen(int atom) const { return AtomIs(atom, "N", 0, 3); }
    bool IsNeutralOxygenOrSulfur(int atom) const { return AtomIs(atom, "O", 0, 2) || AtomIs(atom, "S", 0, 2); }
    bool IsCarbonLike(int atom) const { return IsAnyOf(atom, {"C", "Si", "B"}); }
    /// Of an element that the rules know; also true for no atom.
    bool IsTautomerElement(int atom) const;
    /// Neutral O, S, N or halogen in its lowest valence.
    bool IsHeteroSubstituent(int atom) const;
    bool HasHydrogenOnType1(int atom) const { return HasHydrogens(atom) && AtomType(atom) == TAtomType::HighValent; }
    bool IsNOxideCation(int atom) const;
    bool IsNitrosoNitrogen(int atom) const;
    bool HasNitrosoNeighbour(int atom) const;
    /// Whether the atom, seen from its neighbour `from`, heads an electron-withdrawing group.
    bool IsAcceptorAtom(int from, int atom) const;
    /// The same, directly or through a chain of conjugated carbons.
    bool IsConjugatedAcceptor(int from, int atom) const;
    TAtomType ClassifyAtom(int atom) const;

private:
    static constexpr int CrossConjugationMark = 2, RingSystemMark = 3, TypeMark = 4, NitrogenMark = 5;

    void MarkCrossConjugatedRings();

    std::shared_ptr<const TKeptHydrogens> m_keptHydrogens;
};

/// What the search makes.
class TTautomerMolecule final : public TTautUtilMolecule
{
public:
    using TTautUtilMolecule::TTautUtilMolecule;

    static std::unique_ptr<TTautomerMolecule> CreateFromInput(const TMolecule& input)
    {
        return std::make_unique<TTautomerMolecule>(input);
    }

    static std::unique_ptr<TTautomerMolecule> CreateDerived(const TTautUtilMolecule& parent, std::string_view trace,
                                                            TStability stability)
    {
        return std::make_unique<TTautomerMolecule>(parent, trace, stability);
    }
};

using TTautomerList = std::vector<std::unique_ptr<TTautomerMolecule>>;

} // namespace qor::tautomers
