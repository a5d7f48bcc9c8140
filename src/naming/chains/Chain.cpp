#include "naming/chains/Chain.h"

#include "molecule/Molecule.h"
#include "naming/atoms/Seniority.h"
#include "naming/atoms/Valence.h"
#include "naming/state/Preferences.h"

#include <algorithm>

namespace qor::naming {
namespace {

// The lowest seniority codes of the groups that may be a suffix.
constexpr int LowestSuffixCode = 4000;
constexpr int LowestSuffixCodeOnHeteroChain = 6400;
constexpr int LowestSuffixCodeOnOnium = 26000;

constexpr int FewestHeteroUnits = 4;

bool IsOneOf(TElementCode element, std::initializer_list<TElementCode> elements)
{
    return std::ranges::find(elements, element) != elements.end();
}

bool NeedsLambda(const TAtom& atom)
{
    return LambdaValence(atom) != NamingValence(atom.Element);
}

} // namespace

TChain TChain::CreateExtended(TChain chain, const TChainBond& bond)
{
    chain.Bonds.push_back(bond);
    return chain;
}

std::vector<int> TChain::Atoms(bool parent) const
{
    std::vector<int> atoms;
    atoms.reserve(AtomCount(parent));
    if (parent)
        atoms.push_back(FirstAtom());
    for (const TChainBond& bond : Bonds)
        atoms.push_back(bond.To);
    return atoms;
}

std::vector<int> TChain::MultipleBondLocants(bool parent, int order) const
{
    std::vector<int> locants;
    const int start = parent ? 0 : 1;
    for (int i = start; i < Count(); ++i)
        if (Bonds[i].Order == order)
            locants.push_back(i + 1 - start);
    return locants;
}

bool TChain::SameChain(const TChain& other) const
{
    return Atom == other.Atom && Kind == other.Kind && Name == other.Name &&
           std::ranges::equal(Bonds, other.Bonds, SameBond);
}

bool TChain::ContainsAtom(int atom) const
{
    return atom == LastAtom() || std::ranges::find(Bonds, atom, &TChainBond::From) != Bonds.end();
}

bool TChain::ContainsChain(const TChain& other) const
{
    return other.Count() <= Count() && std::ranges::all_of(other.Atoms(), [&](int atom) { return ContainsAtom(atom); });
}

bool TChain::IsHomoHeteroChain() const
{
    return !IsCarbonChain() && !IsReplacementChain() && !IsAlternatingChain() && !IsMetalChain();
}

bool TChain::HasOniumAtom(const TMolecule& molecule, bool parent) const
{
    return !OniumPositionCodes(molecule, parent).empty();
}

bool TChain::IsOniumSingleAtom(const TMolecule& molecule, bool parent) const
{
    return IsHomoHeteroChain() && AtomCount(parent) == 1 && HasOniumAtom(molecule, parent);
}

bool TChain::HasNonstandardValence(const TMolecule& molecule, bool parent) const
{
    return !LambdaCodes(molecule, parent || Bonds.empty()).empty();
}

bool TChain::HasNoHydrogenAtoms(const TMolecule& molecule, bool includeOwnAtom) const
{
    return std::ranges::all_of(Atoms(includeOwnAtom), [&](int atom) { return molecule.HydrogenCount(atom) == 0; });
}

bool TChain::AcceptsGroupCode(const TMolecule& molecule, int code) const
{
    if (code < LowestSuffixCode || IsMetalChain())
        return false;
    if (code < LowestSuffixCodeOnOnium && HasOniumAtom(molecule, true))
        return false;
    return !IsHomoHeteroChain() || code >= LowestSuffixCodeOnHeteroChain || IsOneOf(Kind, {"Si", "Ge", "Sn", "Pb"});
}

bool TChain::IsSimpleHydride(const TMolecule& molecule) const
{
    const bool simple = Bonds.empty() ? IsChalcogenAtom(Kind, true) : Count() == 1 && IsOneOf(Kind, {"O", "S"});
    return simple && !HasOniumAtom(molecule, true) && !HasNonstandardValence(molecule, true);
}

std::string TChain::OniumPositionCodes(const TMolecule& molecule, bool parent) const
{
    std::string codes;
    if (IsCarbonChain())
        return codes;
    int locant = 0;
    for (const int atom : Atoms(parent)) {
        ++locant;
        if (IsOniumAtom(molecule.GetAtom(atom)))
            codes += static_cast<char>(locant);
    }
    return codes;
}

std::string TChain::LambdaCodes(const TMolecule& molecule, bool parent) const
{
    std::string codes;
    int locant = 0;
    for (const int atom : Atoms(parent)) {
        ++locant;
        if (const TAtom& record = molecule.GetAtom(atom); NeedsLambda(record))
            codes += {static_cast<char>(locant), static_cast<char>(LambdaValence(record))};
    }
    return codes;
}

THeterosInfo TChain::HeteroPositions(const TMolecule& molecule, bool parent, THeteroOrder order) const
{
    if (IsCarbonChain())
        return THeterosInfo(order);
    TAtomsInfo positions;
    for (const int atom : Atoms(parent)) {
        const TAtom& record = molecule.GetAtom(atom);
        positions.push_back({.Locant = static_cast<int>(positions.size()) + 1,
                             .Element = record.Element,
                             .Valence = LambdaValence(record),
                             .Onium = IsOniumAtom(record)});
    }
    return {positions, order};
}

int TChain::SkeletalCount(const TMolecule& molecule, bool parent) const
{
    return IsHomoHeteroChain() ? AtomCount(parent) : HeteroPositions(molecule, parent, THeteroOrder::Seniority).Count();
}

TElementCode TChain::ChainElement(const TMolecule& molecule, bool parent) const
{
    if (IsHomoHeteroChain())
        return Kind;
    const THeterosInfo heteros = HeteroPositions(molecule, parent, THeteroOrder::ParentHydride);
    return heteros.IsEmpty() ? ChainKind::Carbon : heteros[0].Element;
}

int TChain::AlternatingRunLength(const TMolecule& molecule, int bond) const
{
    if (bond < 0 || bond > Count() - 2)
        return 0;
    const TElementCode odd = molecule.AtomSymbol(Bonds[bond].From);
    const TElementCode even = molecule.AtomSymbol(Bonds[bond].To);
    if (!IsAlternatingPair(odd, even))
        return 0;
    const auto leadsBack = [&](int i) {
        return molecule.AtomSymbol(Bonds[i].From) == even && molecule.AtomSymbol(Bonds[i].To) == odd &&
               (i == Count() - 1 || molecule.AtomSymbol(Bonds[i + 1].To) != odd);
    };
    int length = 0;
    for (int i = bond + 1; i < Count() && leadsBack(i); i += 2)
        length += 2;
    return length;
}

int TChain::HeteroUnitCount(const TMolecule& molecule, bool parent) const
{
    if (!IsReplacementChain() || AtomCount(parent) < FewestHeteroUnits)
        return 0;
    const std::vector<int> atoms = Atoms();
    int units = 0;
    TElementCode current;
    for (int i = parent ? 0 : 1; i <= Count(); ++i) {
        const TElementCode element = molecule.AtomSymbol(atoms[i]);
        if (element == "C") {
            current = {};
        } else if (element != current) {
            ++units;
            if (const int run = AlternatingRunLength(molecule, i))
                i += run;
            else
                current = element;
        }
    }
    return units;
}

bool TChain::IsReplacementCandidate(const TMolecule& molecule, bool parent) const
{
    return HeteroUnitCount(molecule, parent) >= FewestHeteroUnits &&
           IsChainFormingElement(molecule.AtomSymbol(Atoms(parent).front())) &&
           IsChainFormingElement(molecule.AtomSymbol(LastAtom())) &&
           !(IsCASMode() && HasNonstandardValence(molecule, parent));
}

bool ChainsTouch(const TChain& a, const TChain& b)
{
    if (a.Bonds.empty())
        return a.Atom == b.Atom;
    return !b.Bonds.empty() && std::ranges::any_of(a.Atoms(), [&](int atom) { return b.ContainsAtom(atom); });
}

bool ChainsAdjacent(const TChain& a, const TChain& b, const TMolecule& molecule)
{
    const std::vector<int> others = a.Bonds.empty() ? std::vector{b.Atom, b.LastAtom()} : b.Atoms();
    return std::ranges::any_of(a.Atoms(), [&](int atom) {
        return std::ranges::any_of(others, [&](int other) { return molecule.IsBonded(atom, other); });
    });
}

bool IsLoneChalcogenChain(const TChain& chain)
{
    return chain.Bonds.empty() && IsChalcogenAtom(chain.Kind);
}

bool IsChainFormingElement(TElementCode element)
{
    return IsOneOf(element, {"C", "P", "As", "Sb", "Bi", "Si", "Ge", "Sn", "Pb", "B"});
}

bool OddChainWithDistinctEnd(const TChain& chain, const TMolecule& molecule, bool parent)
{
    const TAtom& end = molecule.GetAtom(chain.LastAtom());
    const auto leadsToItsLike = [&](const TNeighbourEntry& bond) {
        return molecule.AtomSymbol(bond.Atom) == end.Element;
    };
    const int atoms = chain.AtomCount(parent);
    return atoms > 2 && atoms % 2 == 1 && std::ranges::none_of(end.Bonds(), leadsToItsLike);
}

} // namespace qor::naming
