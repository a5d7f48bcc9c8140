#pragma once

#include "naming/assembly/NameItem.h"

#include <cstdint>

namespace qor::naming {

/// What the units of a ring assembly are.
enum class TAssemblyKind : std::uint8_t
{
    Unset = 0,
    Benzene = 1,       ///< 1,1':4',1''-terphenyl
    Radical = 2,       ///< Two monocycles named as radicals: 1,1'-bi(cyclohexyl).
    VonBaeyer = 3,     ///< Monocycles, von Baeyer systems or spiro unions of monocycles.
    Fused = 4,         ///< 2,2'-bipyridine
    SaturatedFused = 5 ///< 1,4'-bipiperidine
};

/// The bond between two units of an assembly.
struct TAnsBond
{
    int LeftAtom = 0;
    int RightAtom = 0;
    int LeftPart = 0;
    int RightPart = 0;
    int JunctionBondOrder = 1;
    /// In the numbering of their units; empty until set.
    TMarkedLocant LeftLocant;
    TMarkedLocant RightLocant;

    TAnsBond CreateReversed() const;

    bool HasPart(int part) const { return LeftPart == part || RightPart == part; }
    bool SameParts(const TAnsBond& other) const { return HasPart(other.LeftPart) && HasPart(other.RightPart); }
    bool IsLowerLocantPair(const TAnsBond& other) const;
    /// "1,1'"
    std::string LocantPairText() const;
};

struct TAnsBonds : std::vector<TAnsBond>
{
    int BondCountAtPart(int part) const;
    /// One of its parts has no other bond.
    bool IsEndBond(const TAnsBond& bond) const;
};

/// The locants of an assembly's double and triple bonds, in its units and between them.
struct TAssemblyUnsaturation
{
    TDoubleLocants Double;
    TDoubleLocants Triple;
};

/// One assembly, walked from one of its ends: bond i joins units i and i + 1.
struct TAnsParent : TAnsBonds
{
    static constexpr int MaxCombinations = 1024;

    TAssemblyKind AssemblyKind = TAssemblyKind::Unset;
    /// The numberings that each unit may still take. Empty once the assembly is named.
    std::vector<TIUPACItemCollection> UnitNames;

    int UnitCount() const { return static_cast<int>(size()) + 1; }
    int UnitPart(int unit) const { return unit == 0 ? front().LeftPart : at(unit - 1).RightPart; }
    /// The atoms at which the walk enters and leaves a unit; 0 at the ends.
    int EntryAtom(int unit) const { return unit == 0 ? 0 : at(unit - 1).RightAtom; }
    int ExitAtom(int unit) const { return unit + 1 == UnitCount() ? 0 : at(unit).LeftAtom; }

    bool SameBondSet(const TAnsParent& other) const;
    bool IsLowerPath(const TAnsParent& other) const;
    /// "1,1':4',1''"
    std::string LocantText() const;
    /// Gives the junction locants of unit i that many primes.
    void NumberUnits();
    /// A yes for each part of the assembly, by part number.
    TAtomSet MarkParts() const;
    bool CombinationsWithinLimit() const;
    TAssemblyUnsaturation UnsaturationLocantSets(const TIUPACItem& name) const;
    /// `LocantText` with added hydrogen, from two entries for each bond: a junction locant and perhaps its hydrogen.
    static std::string IndicatedHydrogenText(std::span<const TDoubleLocant> junctions);
};

/// "1", or "1(2%{H})" when there is a second locant.
std::string LocantWithHydrogenText(const TDoubleLocant& junction);

} // namespace qor::naming
