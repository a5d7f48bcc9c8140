#include "naming/tautomers/ShiftPaths.h"

#include "naming/polycycles/BridgesDetectMolecule.h"
#include "naming/stereo/Descriptors.h"

#include <algorithm>
#include <cmath>

namespace qor::naming {

using namespace molecule;

namespace {

constexpr int Acceptor = 0;
constexpr int Middle = 1;
constexpr int Donor = 2;

/// From 1; 0 for an element that takes no part.
int ElementRank(TElementCode element)
{
    static constexpr TElementCode Elements[] = {"O", "S", "Se", "Te", "N"};
    const auto found = std::ranges::find(Elements, element);
    return found == std::end(Elements) ? 0 : static_cast<int>(found - Elements) + 1;
}

bool IsDonor(const TMolecule& molecule, const TNeighbourEntry& bond)
{
    const TAtom& atom = molecule.GetAtom(bond.Atom);
    return IsSingleBondKind(bond.Bond) && IsTautomericAtom(atom) && atom.HCount > 0;
}

bool HasDonorNextToNitrogen(const TMolecule& molecule, const TRing& ring)
{
    const auto inRing = [&](int atom) { return std::ranges::count(ring.Atoms, atom) > 0; };
    for (const int atom : ring.Atoms) {
        if (molecule.AtomSymbol(atom) != "N")
            continue;
        for (const TNeighbourEntry& bond : molecule.GetAtom(atom).Bonds())
            if (inRing(bond.Atom) && IsSingleBondKind(bond.Bond))
                for (const TNeighbourEntry& onward : molecule.GetAtom(bond.Atom).Bonds())
                    if (!inRing(onward.Atom) && IsDonor(molecule, onward))
                        return true;
    }
    return false;
}

/// Whether the two paths have a bond in common among those that start at every `step`th atom.
bool ShareBond(const TShiftPath& a, const TShiftPath& b, std::size_t step)
{
    for (std::size_t i = 0; i + 1 < a.size(); i += step)
        for (std::size_t j = 0; j + 1 < b.size(); j += step)
            if (std::minmax(a[i], a[i + 1]) == std::minmax(b[j], b[j + 1]))
                return true;
    return false;
}

} // namespace

bool IsTautomericAtom(const TAtom& atom)
{
    return ElementRank(atom.Element) != 0 && AtomValence(atom) == (atom.Element == "N" ? 3 : 2);
}

void TChemCollection::ForEachSelection(const std::function<void(const TMolecule&)>& visit)
{
    std::vector<int> selected;
    ExtendSelection(selected, visit);
}

void TChemCollection::ExtendSelection(std::vector<int>& selected, const std::function<void(const TMolecule&)>& visit)
{
    visit(m_molecule);
    for (int path = selected.empty() ? 0 : selected.back() + 1; path < std::min(Count(), MaxSelectablePaths); ++path) {
        if (!std::ranges::all_of(selected, [&](int earlier) { return PathsCompatible(path, earlier); }))
            continue;
        const TMolecule before = m_molecule;
        ApplyPath(path);
        selected.push_back(path);
        ExtendSelection(selected, visit);
        selected.pop_back();
        m_molecule = before;
    }
}

void TChemCollection::SetBondOrder(int a, int b, int order)
{
    const int single = IsRingBondKind(m_molecule.NeighbourBond(a, b)) ? RingSingle : ChainSingle;
    m_molecule.SetBond(a, b, single + order - 1);
    for (const int atom : {a, b})
        if (IsDoubleBondDescriptor(m_molecule.AtomMark(atom, DescriptorMark)))
            m_molecule.SetAtomMark(atom, DescriptorMark, Descriptor::None);
}

TCASRingsCollection::TCASRingsCollection(const TMolecule& molecule) : TChemCollection(molecule)
{
    for (const TRing* ring : molecule.Rings) {
        if (!IsAlternatingSixRing(*ring, molecule) || !HasDonorNextToNitrogen(molecule, *ring))
            continue;
        TShiftPath& path = m_paths.emplace_back(ring->Cycle.begin(), ring->Cycle.end());
        if (molecule.BondOrder(path[0], path[1]) == 1)
            std::reverse(path.begin() + 1, path.end());
    }
    std::ranges::sort(m_paths);
}

void TCASRingsCollection::ApplyPath(int index, bool undo)
{
    const TShiftPath& path = m_paths.at(index);
    for (std::size_t i = 0; i < path.size(); ++i)
        SetBondOrder(path[i], path[(i + 1) % path.size()], (i % 2 == 0) == undo ? 2 : 1);
}

bool TCASRingsCollection::PathsCompatible(int a, int b) const
{
    return !ShareBond(m_paths.at(a), m_paths.at(b), 2);
}

TCASChainCollection::TCASChainCollection(const TMolecule& molecule) : TChemCollection(molecule)
{
    for (const TAtom& acceptor : molecule.Atoms())
        if (IsTautomericAtom(acceptor))
            for (const TNeighbourEntry& bond : acceptor.Bonds())
                if (IsDoubleBondKind(bond.Bond))
                    AddPathsFrom(acceptor, molecule.GetAtom(bond.Atom));
    std::ranges::sort(m_paths);
}

void TCASChainCollection::AddPathsFrom(const TAtom& acceptor, const TAtom& middle)
{
    for (const TNeighbourEntry& bond : middle.Bonds()) {
        const TElementCode donor = m_molecule.AtomSymbol(bond.Atom);
        if (!IsDonor(m_molecule, bond) ||
            (acceptor.Element != "N" && ElementRank(donor) >= ElementRank(acceptor.Element)))
            continue;
        const TShiftPath path{acceptor.Number, middle.Number, bond.Atom};
        if (std::ranges::none_of(m_paths, [&](const TShiftPath& other) { return AreEquivalent(path, other); }))
            m_paths.push_back(path);
    }
}

bool TCASChainCollection::AreEquivalent(const TShiftPath& a, const TShiftPath& b) const
{
    const auto haveLikeEnds = [&](int end) {
        return m_molecule.AtomSymbol(a[end]) == m_molecule.AtomSymbol(b[end]) &&
               m_molecule.NeighbourCount(a[end]) == 1 && m_molecule.NeighbourCount(b[end]) == 1;
    };
    const auto isAlike = [&](int end) { return a[end] == b[end] || haveLikeEnds(end); };
    return a[Middle] == b[Middle] && isAlike(Acceptor) && isAlike(Donor);
}

void TCASChainCollection::ApplyPath(int index, bool undo)
{
    const TShiftPath& path = m_paths.at(index);
    const int gaining = path[undo ? Donor : Acceptor];
    const int losing = path[undo ? Acceptor : Donor];
    SetBondOrder(gaining, path[Middle], 1);
    SetBondOrder(path[Middle], losing, 2);
    ++m_molecule.Atom(gaining).HCount;
    --m_molecule.Atom(losing).HCount;
}

bool TCASChainCollection::PathsCompatible(int a, int b) const
{
    const TShiftPath& first = m_paths.at(a);
    const TShiftPath& second = m_paths.at(b);
    return !ShareBond(first, second, 1) &&
           (first[Donor] != second[Donor] || m_molecule.HydrogenCount(first[Donor]) == 2);
}

bool TCASChainCollection::IsCompatibleWithAll(int index) const
{
    for (int other = 0; other < Count(); ++other)
        if (other != index && !PathsCompatible(index, other))
            return false;
    return true;
}

bool TCASChainCollection::NotNitrogenPair(int index) const
{
    return m_molecule.AtomSymbol(m_paths.at(index)[Donor]) != "N";
}

int TCASChainCollection::PathScore(int index) const
{
    const auto rank = [&](int end) { return ElementRank(m_molecule.AtomSymbol(m_paths.at(index)[end])); };
    return static_cast<int>(std::lround(100.0 / rank(Donor))) + rank(Acceptor);
}

} // namespace qor::naming
