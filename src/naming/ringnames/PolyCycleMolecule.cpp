#include "naming/ringnames/PolyCycleMolecule.h"

#include "naming/atoms/Composition.h"
#include "naming/atoms/Valence.h"
#include "naming/fused/Numbering.h"
#include "naming/polycycles/AssemblyParent.h"
#include "naming/polycycles/SpiroSystem.h"
#include "naming/ringnames/BridgedFused.h"
#include "naming/ringnames/VonBaeyer.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"

#include <algorithm>

namespace qor::naming {

namespace {

constexpr int LargestHantzschWidmanRing = 10;

TMolecule PartWithHydrogens(const TMolecule& molecule, int part, const TAtomMap& partOfAtom)
{
    const molecule::TOptionScope hydrogens(molecule::BrokenBondsToHydrogens, true);
    return TMolecule::CreateFragment(molecule, part, partOfAtom);
}

bool IsAssemblyOf(const TPolyCycleMolecule& system, TAssemblyKind a, TAssemblyKind b)
{
    const TAnsParent* parent = system.IsRingAssemblyKind() ? system.AssemblyParent.get() : nullptr;
    return parent && (parent->AssemblyKind == a || parent->AssemblyKind == b);
}

} // namespace

TPolyCycleMolecule::TPolyCycleMolecule(TMolecule molecule) : TBridgesDetectMolecule(std::move(molecule)) {}

TPolyCycleMolecule::TPolyCycleMolecule(const TMolecule& molecule, int part, const TAtomMap& partOfAtom)
    : TPolyCycleMolecule(PartWithHydrogens(molecule, part, partOfAtom))
{}

TPolyCycleMolecule::TPolyCycleMolecule(TPolyCycleMolecule&&) noexcept = default;
TPolyCycleMolecule& TPolyCycleMolecule::operator=(TPolyCycleMolecule&&) noexcept = default;
TPolyCycleMolecule::~TPolyCycleMolecule() = default;

bool TPolyCycleMolecule::IsFusedKind() const
{
    return Kind >= PolycycleKind::Fused && Kind <= PolycycleKind::ReplacementFused;
}

bool TPolyCycleMolecule::IsVonBaeyerKind() const
{
    using enum PolycycleKind;
    return Kind == VonBaeyer || Kind == AlternatingVonBaeyer || Kind == HomogeneousVonBaeyer;
}

bool TPolyCycleMolecule::IsMonocyclicSpiro() const
{
    using enum PolycycleKind;
    return Kind == Spiro || Kind == AlternatingSpiro || Kind == HomogeneousSpiro;
}

bool TPolyCycleMolecule::HasSpiroWithFusedParts() const
{
    return Kind == PolycycleKind::SpiroOfFused || Kind == PolycycleKind::SpiroOfMixed;
}

bool TPolyCycleMolecule::HasSpiroWithNonFusedParts() const
{
    return Kind == PolycycleKind::SpiroOfMixed || Kind == PolycycleKind::SpiroOfNonFused;
}

bool TPolyCycleMolecule::IsAssemblyOfKindOneOrFour() const
{
    return IsAssemblyOf(*this, TAssemblyKind::Benzene, TAssemblyKind::Fused);
}

bool TPolyCycleMolecule::IsAssemblyOfKindTwoOrThree() const
{
    return IsAssemblyOf(*this, TAssemblyKind::Radical, TAssemblyKind::VonBaeyer);
}

bool TPolyCycleMolecule::TakesHydroPrefixes() const
{
    return IsFusedKind() || IsBridgedFusedKind() || IsAssemblyOfKindOneOrFour() || HasSpiroWithFusedParts();
}

int TPolyCycleMolecule::RingCount() const
{
    int branches = 0;
    for (int atom = 1; atom <= Count(); ++atom)
        branches += std::max(NeighbourCount(atom) - 2, 0);
    return branches / 2 + 1;
}

int TPolyCycleMolecule::CountSpiroAtoms() const
{
    const auto isSpiro = [this](const TAtom& atom) { return AtomMark(atom.Number, SpiroAtomMark) != 0; };
    return static_cast<int>(std::ranges::count_if(Atoms(), isSpiro));
}

/// Nothing but single, double and triple ring bonds.
bool TPolyCycleMolecule::IsPlainRingSystem()
{
    if (!RingsPerceived() && !PerceiveStructure())
        return false;
    const auto isPlain = [](const TNeighbourEntry& bond) {
        return molecule::BondKind(bond.Bond) <= molecule::RingTriple;
    };
    return std::ranges::all_of(Atoms(), [&](const TAtom& atom) {
        return IsRingAtom(atom.Number) && std::ranges::all_of(atom.Bonds(), isPlain);
    });
}

bool TPolyCycleMolecule::IsBridgedOrSpiro() const
{
    return Rings.Count() != 1 && (IsMonocyclicSpiro() || IsPolycyclicSpiro() || HasRingsSharingThreeAtoms(*this));
}

bool TPolyCycleMolecule::IsFusionCandidate()
{
    const auto isPeripheral = [this](const TAtom& atom) { return NeighbourCount(atom.Number) == 2; };
    if (!IsPlainRingSystem() || IsBridgedOrSpiro() || std::ranges::none_of(Atoms(), isPeripheral))
        return false;
    // In some atom orders the rings that show a cage to be bridged are not found.
    if (Rings.Count() < RingCountTarget())
        return false;
    return !FewerThanTwoLargeRings(*this) || IsHeteroMonocycle(*this);
}

bool TPolyCycleMolecule::TakesFusionName()
{
    if (!IsFusionCandidate())
        return false;
    if (!IsHeteroMonocycle(*this))
        return true;
    return Count() <= LargestHantzschWidmanRing &&
           !(IsCASMode() && (IsSiliconMonocycle() || IsAlternatingHeterocycle(*this)));
}

bool TPolyCycleMolecule::IsSiliconMonocycle() const
{
    return Rings.Count() == 1 && Count() <= LargestHantzschWidmanRing &&
           std::ranges::count(Atoms(), TElementCode("Si"), &TAtom::Element) > 0;
}

bool TPolyCycleMolecule::Classify(bool& byFusion)
{
    byFusion = false;
    if (!IsPlainRingSystem())
        return false;
    byFusion = TakesFusionName();
    if (!byFusion)
        return !HasLargeOrthoPairWithTriangles(*this) || Refuse(Msg::ComplexBridgedFused);

    if (HasCumulatedRingBonds(*this))
        return Refuse(Msg::CumulatedRingBonds);
    if (HasBondInThreeRings(*this)) {
        if (Preferences().AllowComplexBridgedFused)
            return Refuse(Msg::ComplexBridgedFused);
        byFusion = false;
    }
    return true;
}

TIUPACItemCollection TPolyCycleMolecule::NameRingSystem()
{
    // The search overwrites the mark that holds the stereodescriptors, so it gets a copy.
    TPolyCycleMolecule copy(static_cast<const TMolecule&>(*this));
    TIUPACItemCollection names = NameSpiroSystem(copy);
    Kind = copy.Kind;
    for (const int mark : {SpiroAtomMark, HydroMark})
        RestoreAtomMarks(mark, copy.SaveAtomMarks(mark));
    SubSystems = std::move(copy.SubSystems);
    Readings = std::move(copy.Readings);
    return names;
}

TAtomsInfo TPolyCycleMolecule::AtomInfosOf(const TJustIUPACItem& item) const
{
    TAtomsInfo positions(Count());
    for (int atom = 1; atom <= Count(); ++atom) {
        const TMarkedLocant locant = item.MarkedLocantOfAtom(atom);
        TAtomInfo& position = positions[atom - 1];
        position = {locant.Number, locant.HasLetter() ? locant.Letter : NoLocantLetter, locant.Primes};
        FillAtomInfo(*this, position, atom, true);
    }
    return positions;
}

bool TPolyCycleMolecule::AtomsEquivalent(const TAtom& atom, const TAtom& otherAtom, const TMolecule& other) const
{
    if (!LooseAtomComparison)
        return TBridgesDetectMolecule::AtomsEquivalent(atom, otherAtom, other);
    return atom.Element == otherAtom.Element && atom.Charge == otherAtom.Charge &&
           TotalBondOrderSum(atom) == TotalBondOrderSum(otherAtom);
}

bool TPolyCycleMolecule::BondsMatch(const TMolecule&, const TAtom&, const TAtom&, const TNeighbourEntry& bond,
                                    const TNeighbourEntry& otherBond) const
{
    return LooseAtomComparison || molecule::BondKind(bond.Bond) == molecule::BondKind(otherBond.Bond);
}

} // namespace qor::naming
