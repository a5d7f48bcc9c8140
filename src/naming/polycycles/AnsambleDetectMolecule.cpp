#include "naming/polycycles/AnsambleDetectMolecule.h"

#include "naming/polycycles/AssemblyUnits.h"
#include "naming/polycycles/KeepBest.h"
#include "naming/ringnames/RingPrefixes.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"

namespace qor::naming {

namespace {

using molecule::TOptionScope;

constexpr int MaxAssemblyUnits = 10;

/// `loose` disregards the multiple bonds.
bool SameSkeleton(TPolyCycleMolecule& a, TPolyCycleMolecule& b, bool loose)
{
    const TOptionScope atoms(LooseAtomComparison, loose);
    const TOptionScope formulas(molecule::FormulaPrecheck, !loose);
    return a.SameStructure(b);
}

bool SameRingSystem(TPolyCycleMolecule& a, TPolyCycleMolecule& b)
{
    if (a.Count() != b.Count() || a.Kind != b.Kind || a.Names.IsEmpty() || b.Names.IsEmpty())
        return false;
    if (IsBenzeneRing(a) || IsBenzeneRing(b))
        return IsBenzeneRing(a) && IsBenzeneRing(b);
    if (a.IsVonBaeyerKind() || a.IsMonocyclicSpiro())
        return SameSkeleton(a, b, !IsCASMode());
    return a.IsFusedKind() && a.Names[0].ComponentText == b.Names[0].ComponentText && SameSkeleton(a, b, true);
}

bool CanJoinUnits(const TAnsBond& bond)
{
    return IsCASMode() ? bond.JunctionBondOrder == 1 : bond.JunctionBondOrder > 0;
}

/// The ring of a phenylalanine is no unit of a biphenyl.
bool JoinsNaturalParent(const TAnsBond& bond, const TAtomSet& parentFree)
{
    return !parentFree[bond.LeftAtom] || !parentFree[bond.RightAtom];
}

TAnsBond LeavingFrom(const TAnsBond& bond, int part)
{
    return bond.LeftPart == part ? bond : bond.CreateReversed();
}

/// The walk ends, since junctions that closed a ring would be ring bonds.
TAnsParent WalkAssemblyPath(const TAnsBond& start, int part, const TAnsBonds& bonds)
{
    TAnsParent path;
    path.push_back(LeavingFrom(start, part));
    for (;;) {
        const TAnsBond last = path.back();
        const auto next = std::ranges::find_if(
            bonds, [&](const TAnsBond& bond) { return bond.HasPart(last.RightPart) && !bond.SameParts(last); });
        if (next == bonds.end())
            return path;
        path.push_back(LeavingFrom(*next, last.RightPart));
    }
}

std::vector<TAnsParent> AssemblyEndPaths(const TAnsBonds& bonds)
{
    std::vector<TAnsParent> paths;
    for (const TAnsBond& bond : bonds) {
        if (!bonds.IsEndBond(bond))
            continue;
        for (const int part : {bond.LeftPart, bond.RightPart})
            if (bonds.BondCountAtPart(part) == 1)
                paths.push_back(WalkAssemblyPath(bond, part, bonds));
    }
    return paths;
}

bool IsBranchedOrLong(const TAnsParent& path, const TAnsBonds& bonds)
{
    return path.UnitCount() > MaxAssemblyUnits ||
           std::ranges::any_of(path, [&](const TAnsBond& bond) { return bonds.BondCountAtPart(bond.RightPart) > 2; });
}

std::vector<TAssemblyUnit> UnitsOf(const TPolycycleDetectMolecule& structure, const TAnsParent& path)
{
    const TAtomSet parts = path.MarkParts();
    const auto position = [&](int atom) { return atom == 0 ? 0 : structure.PositionInPart(atom); };
    std::vector<TAssemblyUnit> units;
    for (int index = 0; index < path.UnitCount(); ++index) {
        const int part = path.UnitPart(index);
        TAtomMap assemblyAtoms{0};
        for (int atom = 1, count = 0; atom <= structure.Count(); ++atom) {
            count += parts[structure.PartOfAtom[atom]];
            if (structure.PartOfAtom[atom] == part)
                assemblyAtoms.push_back(count);
        }
        units.push_back({&structure.RingPart(part), position(path.EntryAtom(index)), position(path.ExitAtom(index)),
                         std::move(assemblyAtoms)});
    }
    return units;
}

} // namespace

bool TAnsambleDetectMolecule::DetectAssemblies()
{
    const TAnsBonds bonds = CollectAssemblyBonds();
    std::vector<std::vector<TAnsParent>> assemblies;
    for (TAnsParent& path : AssemblyEndPaths(bonds)) {
        const TAssemblyVerdict verdict =
            IsBranchedOrLong(path, bonds) ? TAssemblyVerdict::Refused : ClassifyAssembly(path, UnitsOf(*this, path));
        if (verdict == TAssemblyVerdict::Refused)
            return Refuse(Msg::UnsupportedAssembly);
        if (verdict == TAssemblyVerdict::Separate)
            continue;
        const auto known = std::ranges::find_if(assemblies, [&](const auto& own) { return own[0].SameBondSet(path); });
        (known != assemblies.end() ? *known : assemblies.emplace_back()).push_back(std::move(path));
    }
    for (std::vector<TAnsParent>& paths : assemblies)
        BuildAssemblyParent(std::move(paths));
    CloseUpPartNumbers();
    return true;
}

bool TAnsambleDetectMolecule::HasUnsupportedAssembly() const
{
    const auto couldBeUnit = [](const TPolyCycleMolecule& system) {
        return !system.IsRingAssemblyKind() && !IsBenzeneRing(system) && !system.Names.IsEmpty();
    };
    for (int part = ChainPartCount + 1; part < LastPart(); ++part) {
        TPolyCycleMolecule& first = RingPart(part);
        for (const int other : NeighbourParts(part)) {
            if (other < part || !CanJoinUnits(PartBondOrder(part, other)))
                continue;
            TPolyCycleMolecule& second = RingPart(other);
            if (couldBeUnit(first) && couldBeUnit(second) && first.Kind == second.Kind &&
                !SameRingSystem(first, second) &&
                SameSkeleton(first, second, first.IsFusedKind() && !AllBondsSingle(first) && !AllBondsSingle(second)))
                return true;
        }
    }
    return false;
}

TAnsBond TAnsambleDetectMolecule::PartBondOrder(int partA, int partB) const
{
    for (int atom = 1; atom <= Count(); ++atom)
        if (PartOfAtom[atom] == partA)
            for (const TNeighbourEntry& bond : Atom(atom).Bonds())
                if (PartOfAtom[bond.Atom] == partB)
                    return {atom, bond.Atom, partA, partB, BondOrder(atom, bond.Atom)};
    return {.JunctionBondOrder = 0};
}

TAnsBonds TAnsambleDetectMolecule::CollectAssemblyBonds() const
{
    TAnsBonds bonds;
    for (int part = ChainPartCount + 1; part < LastPart(); ++part)
        for (int other = part + 1; other <= LastPart(); ++other)
            if (const TAnsBond bond = PartBondOrder(part, other); CanJoinUnits(bond) &&
                                                                  !JoinsNaturalParent(bond, ChainFlags) &&
                                                                  SameRingSystem(RingPart(part), RingPart(other)))
                bonds.push_back(bond);
    return bonds;
}

void TAnsambleDetectMolecule::BuildAssemblyParent(std::vector<TAnsParent> paths)
{
    KeepBest(paths, std::identity(), std::mem_fn(&TAnsParent::IsLowerPath));
    TIUPACItemCollection names;
    for (TAnsParent& path : paths) {
        path.NumberUnits();
        TIUPACItemCollection ofPath = AssemblyNames(path, UnitsOf(*this, path));
        names.MoveItemsFrom(ofPath);
        path.UnitNames.clear();
    }

    const TAtomSet parts = paths[0].MarkParts();
    const int merged = static_cast<int>(std::ranges::find(parts, true) - parts.begin());
    for (int& part : PartOfAtom) {
        if (parts[part]) {
            RingParts[part - ChainPartCount - 1].reset();
            part = merged;
        }
    }

    auto assembly = std::make_unique<TPolyCycleMolecule>(*this, merged, PartOfAtom);
    assembly->PerceiveStructure();
    assembly->SetKind(PolycycleKind::Assembly);
    assembly->Names = std::move(names);
    assembly->AssemblyParent = std::make_shared<TAnsParent>(std::move(paths[0]));
    RingParts[merged - ChainPartCount - 1] = std::move(assembly);
}

void TAnsambleDetectMolecule::CloseUpPartNumbers()
{
    for (int& part : PartOfAtom)
        if (IsRingPart(part))
            part -= static_cast<int>(std::count(RingParts.begin(), RingParts.begin() + part - ChainPartCount, nullptr));
    std::erase(RingParts, nullptr);
}

} // namespace qor::naming
