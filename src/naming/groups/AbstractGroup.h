#pragma once

#include "molecule/StoreMolecule.h"
#include "naming/Types.h"

namespace qor::naming {

/// The scratch marks of pattern atoms.
inline constexpr int AttachmentCodeMark = 4;
inline constexpr int NitrogenRankMark = 5;

/// Group codes that the engine relies on. A larger code is a more senior group.
namespace GroupCode {
inline constexpr int FirstPrincipal = 4000; ///< From here on a group can be the suffix.
inline constexpr int FirstHydroxyType = 5530;
inline constexpr int Thiol = 5550;
inline constexpr int Alcohol = 5590;
inline constexpr int FirstKetoneType = 6050;
inline constexpr int Ketone = 6090;
inline constexpr int Aldehyde = 6300;
inline constexpr int Amide = 12990;
inline constexpr int AcidHalide = 15990;
inline constexpr int Ester = 18990;
inline constexpr int Acid = 24990;
inline constexpr int FirstIonic = 26000;
inline constexpr int Carboxylate = 30990;
} // namespace GroupCode

/// How a substituent of a group is cited: the tens of its attachment code.
namespace AttachmentClass {
inline constexpr int Modifier = 1;  ///< In the word after the name: "O-methyloxime".
inline constexpr int Prefix = 2;    ///< "N-methylacetamide"
inline constexpr int EsterWord = 3; ///< "methyl acetate"
} // namespace AttachmentClass

constexpr int TensOfCode(int attachmentCode)
{
    return attachmentCode / 10;
}

/// The locant mark that the units of an attachment code ask for: 5 N, 4 O, 3 S, 2 Se, 1 Te, 6 P, 7 As, 0 none.
int AttachmentRank(int attachmentCode);

/// Ketones and their analogues.
constexpr bool InSpecialCodeRange(int code)
{
    return code >= GroupCode::FirstKetoneType && code <= GroupCode::Ketone;
}

/// What a nitrogen of a pattern is bonded to, generic atoms aside. Nitrogens get their primes in this order.
enum class TNitrogenClass
{
    None = -1,
    Amide = 0,          ///< C-N
    InnerHydrazide = 1, ///< The first of C-N-N.
    OuterHydrazide = 2,
    Imide = 3,         ///< C=N
    OuterHydrazone = 4 ///< The second of C=N-N.
};

/// The pattern of a group and its code. Beside real elements a pattern has placeholders:
/// R and X for the rest of the structure (only an R can be the parent), YB for a singly and NO for a doubly bonded
/// O, S, Se or Te, and LR for a halogen or pseudohalogen. A query about a bad atom number answers false or 0.
class TAbstractGroup : public molecule::TStoreMoleculeWithXY
{
public:
    TAbstractGroup() = default;
    TAbstractGroup(TMolecule pattern, int code) : TStoreMoleculeWithXY(std::move(pattern)), Code(code) {}

    static bool IsGenericRecord(const TAtom& atom) { return atom.Element.IsGeneric(); }
    static bool IsChalcogenPlaceholderRecord(const TAtom& atom) { return atom.Element == "YB" || atom.Element == "NO"; }
    static bool IsLRRecord(const TAtom& atom) { return atom.Element == "LR"; }
    /// An N, P, As or B with an attachment code: the structure may have substituents in place of its hydrogens.
    static bool IsMarkedCentreRecord(const TAtom& atom);

    bool IsRAtom(int atom) const { return AtomSymbol(atom) == "R"; }
    bool IsXAtom(int atom) const { return AtomSymbol(atom) == "X"; }
    bool IsGenericAtom(int atom) const { return IsGenericRecord(GetAtom(atom)); }
    bool IsYBAtom(int atom) const { return AtomSymbol(atom) == "YB"; }
    bool IsNOAtom(int atom) const { return AtomSymbol(atom) == "NO"; }
    bool IsChalcogenPlaceholder(int atom) const { return IsChalcogenPlaceholderRecord(GetAtom(atom)); }
    bool IsLRAtom(int atom) const { return IsLRRecord(GetAtom(atom)); }
    bool IsMarkedCentre(int atom) const { return IsMarkedCentreRecord(GetAtom(atom)); }
    bool IsCarbonNextToRAtom(int atom) const;

    bool HasXAtom() const { return CountOf("X") > 0; }
    bool HasSingleRAtom() const { return CountOf("R") == 1 && !HasXAtom(); }
    bool HasSeveralRAtoms() const { return CountOf("R") > 1; }
    bool HasMarkedCentre() const;
    int ReplaceableAtomCount() const { return CountOf("YB") + CountOf("NO") + CountOf("LR"); }
    bool HasReplaceableAtoms() const { return ReplaceableAtomCount() > 0; }
    /// A principal group that is more than nitrogen.
    bool HasNonNitrogenHetero() const;
    /// Whether two attachment codes ask for different locant marks.
    bool HasMixedAttachmentRanks() const;
    int FirstRAtom() const;

    /// The pattern atom on which a generic atom hangs.
    int AttachmentAtom(int atom) const;
    TElementCode AttachmentElement(int atom) const { return AtomSymbol(AttachmentAtom(atom)); }
    int AttachmentValence(int atom) const;
    int AttachmentCode(int atom) const { return IsGenericAtom(atom) ? AtomMark(atom, AttachmentCodeMark) : 0; }
    /// The number of primes of the nitrogen on which a generic atom hangs.
    int AttachedNitrogenRank(int atom) const;

    /// The larger it is, the earlier the pattern is tried.
    int PatternWeight() const;
    /// Where a match starts: the last nitrogen, else the last other heteroatom.
    int AnchorAtom() const;

    TNitrogenClass NitrogenClass(int atom) const;
    int GenericNeighbourCount(int atom) const;
    /// The pairs of classified nitrogens that have one rank although at least one of them is substituted.
    std::vector<std::pair<int, int>> TiedNitrogens() const;
    bool HasNitrogenTie() const { return !TiedNitrogens().empty(); }

    int Code = 0;

protected:
    bool NeedsNitrogenNumbering() const;
    void RankNitrogenClasses();
    /// Within a class the more substituted nitrogen gets fewer primes.
    void RefineNitrogenRanks();

private:
    int CountOf(TElementCode element) const;
    std::vector<int> ClassifiedNitrogens() const;
};

} // namespace qor::naming
