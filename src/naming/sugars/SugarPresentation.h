#pragma once

#include "naming/assembly/LocantSet.h"
#include "naming/chains/Chain.h"
#include "naming/protocol/Protocol.h"

#include <array>

namespace qor::naming {

/// What a carbon of a monosaccharide carries. S, Se and Te count like oxygen.
enum class TChainAtomKind : std::uint8_t
{
    Carbonyl = 0,
    Hydroxy = 1,
    Anhydro = 2, ///< It closes a ring and has no other oxygen.
    Anomeric = 3,
    Carboxyl = 4,
    Deoxy = 5,
    GlycosylAmine = 8,
    GlycosylHalide = 9
};

/// The elements that replace oxygen, and their prefixes.
inline constexpr std::array<TElementCode, 3> OxygenAnalogues{"S", "Se", "Te"};
inline constexpr std::array<const char*, 3> OxygenAnaloguePrefixes{"thio", "seleno", "telluro"};

struct TChainAtomPresentation
{
    bool Is(TChainAtomKind kind) const { return Kind == kind; }
    /// A glycosylamine or a glycosyl halide.
    bool IsGlycosyl() const { return Is(TChainAtomKind::GlycosylAmine) || Is(TChainAtomKind::GlycosylHalide); }
    /// The carbonyl carbon of a ring form.
    bool IsAnomeric() const { return Is(TChainAtomKind::Anomeric) || IsGlycosyl(); }
    bool IsCarbonylType() const { return Is(TChainAtomKind::Carbonyl) || IsAnomeric(); }
    /// Changes nothing for oxygen.
    void CountAnalogue(TElementCode element, int change);
    TMarkedLocant PlainLocant() const { return {.Number = Position, .Atom = Atom}; }

    TChainAtomKind Kind = TChainAtomKind::Hydroxy;
    int Atom = 0;
    int Position = 0;
    /// R when the substituent is on the right of the Fischer projection, S when on the left, else 0.
    /// It is cleared once a configurational prefix expresses it.
    int Configuration = 0;
    bool Terminal = false;
    /// Of each of `OxygenAnalogues`.
    std::array<int, 3> AnalogueCounts{};
    /// The position on the other side of the ring oxygen, or 0.
    int RingPartner = 0;
    /// In carbons.
    int RingSize() const { return std::abs(RingPartner - Position) + 1; }
};

/// By position.
using TChainAtomPresentations = std::vector<TChainAtomPresentation>;

/// One monosaccharide unit, numbered from one of its ends.
struct TSugarParentPresentation
{
    bool Has(int atom) const { return SugarMask[atom]; }
    /// Those of the mask, ascending.
    std::vector<int> Atoms() const;
    /// Null for an atom that is no carbon of the chain.
    const TChainAtomPresentation* FindChainAtom(int atom) const;
    const TChainAtomPresentation& First() const { return ChainAtoms.front(); }
    const TChainAtomPresentation& Last() const { return ChainAtoms.back(); }
    int CountKind(TChainAtomKind kind) const;
    /// The empty locant for an atom that has none.
    TMarkedLocant LocantOf(int atom) const;
    void AddRule(std::string code, int number) { Rules.Add({std::move(code), number}); }

    /// An open chain, a glycosylamine or a glycosyl halide; these cannot be substituents.
    bool IsPrimaryParentForm() const;
    /// 100 for each carboxyl end; failing those 10 for each aldehyde end; failing those 1 for each keto group.
    int OxidationRank() const;
    /// Of the keto groups, open or in a ring.
    std::vector<int> CarbonylPositions() const;
    bool HasTwoHemiacetalCarbons() const { return CountKind(TChainAtomKind::Anomeric) == 2; }
    /// The positions that could carry an ester, less those that a ring or a glycosyl word has taken.
    int HydroxyBalance() const;

    TChain Chain{0};
    TChainAtomPresentations ChainAtoms;
    /// Of the carbons and the substituted heteroatoms.
    TMarkedLocants Locants;
    /// The carbons and the heteroatoms that the name includes.
    TAtomSet SugarMask;
    std::string Name;
    /// The sort key of the configurational prefixes.
    std::string ConfigurationText;
    TRulesCollection Rules;
};

/// A divalent O, S, Se or Te; with `wide` also N and the halogens.
bool IsSugarHeteroAtom(const TMolecule& structure, int atom, bool wide = false);

} // namespace qor::naming
