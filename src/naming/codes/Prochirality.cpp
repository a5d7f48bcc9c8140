// Which alike substituents of one atom have alike surroundings, and which are told apart by a centre or a ring.

#include "naming/atoms/ElementList.h"
#include "naming/codes/CodeMolecule.h"

namespace qor::naming {

using namespace molecule;

namespace {

enum class TRingAtomClass
{
    Methylene,
    BentHetero,
    Unsaturated,
    Geminal,
    Other
};

/// The rings that are flat, or turn over fast enough to seem so. The digits count the atoms of the first four classes.
constexpr std::string_view FlatRings[] = {
    // Three atoms
    "1200",
    "2100",
    "1101",
    "0201",
    "0102",
    "2001",
    "1002",
    "0003",
    "1110",
    "2010",
    "1011",
    "0111",
    "0012",
    "1020",
    "0021",
    // Four atoms
    "1210",
    "2110",
    "1111",
    "0211",
    "0112",
    "1120",
    "2020",
    "1021",
    "0121",
    "0022",
    "0031",
    "1030",
    "2011",
    "1012",
    "0013",
    "1300",
    "2200",
    "1201",
    "0301",
    "0202",
    "1102",
    "2002",
    "1003",
    "0103",
    "0004",
    // Five atoms
    "2210",
    "1211",
    "0212",
    "1220",
    "2120",
    "1121",
    "0221",
    "0122",
    "1130",
    "2030",
    "1031",
    "0131",
    "0032",
    "1040",
    "0041",
    "1112",
    "2012",
    "1013",
    "0113",
    "0014",
    "2021",
    "1022",
    "0023",
    // Six atoms
    "1140",
    "2040",
    "1041",
    "0141",
    "0042",
    "1050",
    "0051",
};

constexpr int MaxFlatRingSize = 6;
constexpr int MaxRigidRingSize = 7;

std::vector<int> HeavyNeighbours(const TMolecule& molecule, int atom, std::span<const int> excluded = {})
{
    std::vector<int> neighbours;
    for (const TNeighbourEntry& bond : molecule.Atom(atom).Bonds())
        if (molecule.AtomSymbol(bond.Atom) != "H" && std::ranges::count(excluded, bond.Atom) == 0)
            neighbours.push_back(bond.Atom);
    return neighbours;
}

bool RingSubstituentsAlike(const TCNMRCodeMolecule& molecule, const TRing& ring, int atom)
{
    const std::vector<int> outside = HeavyNeighbours(molecule, atom, ring.Atoms);
    return molecule.TotalHydrogenCount(atom) == 0 && outside.size() == 2 &&
           molecule.CodeFrom(outside[0], atom) == molecule.CodeFrom(outside[1], atom);
}

bool IsUnsaturatedRingAtom(const TMolecule& molecule, const TRing& ring, const TAtom& atom)
{
    return atom.Charge == 0 && std::ranges::any_of(atom.Bonds(), [&](const TNeighbourEntry& bond) {
               return (bond.Aromatic || BondOrderOfCode(bond.Bond) > 1) &&
                      (IsAnyOf(atom.Element, {"C", "N"}) ||
                       (ring.Contains(bond.Atom) && molecule.AtomSymbol(bond.Atom) != "C"));
           });
}

TRingAtomClass RingAtomClass(const TCNMRCodeMolecule& molecule, const TRing& ring, int atom)
{
    using enum TRingAtomClass;
    const TAtom& record = molecule.Atom(atom);
    const int hydrogens = molecule.TotalHydrogenCount(atom);
    if (record.Element == "C" && record.Charge == 0 && hydrogens == 2)
        return Methylene;
    if (IsUnsaturatedRingAtom(molecule, ring, record))
        return Unsaturated;
    if (record.Element == "C")
        return record.Charge == 0 && RingSubstituentsAlike(molecule, ring, atom) ? Geminal : Other;
    const bool bent = (record.Element == "S" && record.Charge == 0 && molecule.BondCountByOrder(atom, 2) == 3) ||
                      (HeavyNeighbours(molecule, atom, ring.Atoms).empty() && hydrogens <= 2) ||
                      RingSubstituentsAlike(molecule, ring, atom);
    return bent ? BentHetero : Other;
}

/// The classes follow the cycle.
bool IsFlatRing(const std::vector<TRingAtomClass>& classes)
{
    using enum TRingAtomClass;
    std::string counts;
    for (const TRingAtomClass counted : {Methylene, BentHetero, Unsaturated, Geminal})
        counts += std::to_string(std::ranges::count(classes, counted));
    if (std::ranges::count(classes, Other) > 0 || std::ranges::count(FlatRings, counts) == 0)
        return false;
    if (std::ssize(classes) < MaxFlatRingSize || std::ranges::count(classes, Unsaturated) != 4)
        return true;
    // Of the six-membered dienes only the one whose saturated atoms face each other is flat.
    const auto saturated = std::ranges::find_if(classes, [](TRingAtomClass own) { return own != Unsaturated; });
    return classes[(saturated - classes.begin() + MaxFlatRingSize / 2) % MaxFlatRingSize] != Unsaturated;
}

} // namespace

void TCNMRCodeMolecule::PerceiveProchirality()
{
    for (const TRing* ring : Rings)
        if (ring->Size() <= MaxFlatRingSize)
            CheckFlatRing(*ring);
    ClearFlatRingStereo();
    for (int atom = 1; atom <= Count(); ++atom)
        FindProchiralPairs(atom);
    for (const TRing* ring : Rings)
        if (ring->Size() <= MaxRigidRingSize)
            RingEquivalentPairs(*ring);
    for (const auto& [centre, ligand] : ProchiralPairs)
        if (const auto pair = FindEquivalentPair(ligand, std::array{centre}))
            EquivalentPairs.Add(pair->first, pair->second);
}

void TCNMRCodeMolecule::CheckFlatRing(const TRing& ring)
{
    std::vector<TRingAtomClass> classes;
    for (const int atom : ring.Cycle)
        classes.push_back(RingAtomClass(*this, ring, atom));
    if (!IsFlatRing(classes))
        return;
    for (int index = 0; index < ring.Size(); ++index)
        if (const std::vector<int> pair = HeavyNeighbours(*this, ring.Cycle[index], ring.Atoms);
            classes[index] == TRingAtomClass::Geminal && AtomSymbol(pair[0]) == "C")
            FlatRingPairs.Add(pair[0], pair[1]);
}

void TCNMRCodeMolecule::ClearFlatRingStereo()
{
    for (const auto& [pair, code] : FlatRingPairs)
        for (const int atom : {pair.first, pair.second})
            for (const TNeighbourEntry& bond : Atom(atom).Bonds())
                if (HasStereoMark(bond.Bond))
                    CodeStereoBonds.Add(atom, bond.Atom, BondKind(bond.Bond));
}

void TCNMRCodeMolecule::FindProchiralPairs(int atom)
{
    constexpr int Tetrahedral = 4;
    const std::vector<int> ligands = HeavyNeighbours(*this, atom);
    const int hydrogens = TotalHydrogenCount(atom);
    const bool sulfoxide = AtomSymbol(atom) == "S" && ligands.size() == 3 && Valence(atom) == Tetrahedral &&
                           std::ranges::any_of(ligands, [&](int ligand) {
                               return AtomSymbol(ligand) == "O" && BondKind(BondCode(atom, ligand)) == ChainDouble;
                           });
    if (!sulfoxide && ((AtomSymbol(atom) == "C" && hydrogens > 1) || AtomHasAromaticBond(atom) ||
                       hydrogens + std::ssize(ligands) < Tetrahedral))
        return;

    std::map<int, std::string> codes;
    for (const int ligand : ligands)
        codes[ligand] = EnvironmentCode(atom, HeavyNeighbours(*this, atom, std::array{ligand}));
    for (const int ligand : ligands) {
        std::set<std::string> others;
        for (const auto& [other, code] : codes)
            if (other != ligand)
                others.insert(code);
        if (sulfoxide || std::ssize(others) + (hydrogens > 0) >= Tetrahedral - 1)
            ProchiralPairs.emplace(atom, ligand);
    }
}

void TCNMRCodeMolecule::RingEquivalentPairs(const TRing& ring)
{
    const auto substituted =
        std::ranges::count_if(ring.Atoms, [&](int atom) { return !HeavyNeighbours(*this, atom, ring.Atoms).empty(); });
    const bool saturated = std::ranges::all_of(ring.Atoms, [&](int atom) {
        return BondOrder(atom, ring.NextInCycle(atom)) == 1 && !IsAromaticBond(atom, ring.NextInCycle(atom));
    });
    if (substituted < (saturated || ring.Size() <= 4 ? 2 : 1))
        return;
    for (const int atom : ring.Atoms)
        if (const auto pair = FindEquivalentPair(atom, ring.Atoms))
            EquivalentPairs.Add(pair->first, pair->second);
}

std::optional<std::pair<int, int>> TCNMRCodeMolecule::FindEquivalentPair(int atom, std::span<const int> excluded) const
{
    std::map<std::string, std::vector<int>> carbonsByCode;
    for (const int neighbour : HeavyNeighbours(*this, atom, excluded))
        if (IsSaturatedCarbon(atom) && AtomSymbol(neighbour) == "C")
            carbonsByCode[EnvironmentCode(neighbour)].push_back(neighbour);
    for (const auto& [code, carbons] : carbonsByCode)
        if (carbons.size() == 2 && !FlatRingPairs.Contains(carbons[0], carbons[1]))
            return std::pair(carbons[0], carbons[1]);
    return std::nullopt;
}

} // namespace qor::naming
