#include "naming/stereo/LigandTree.h"

#include "molecule/Elements.h"
#include "molecule/Molecule.h"
#include "naming/stereo/Descriptors.h"
#include "naming/stereo/DoubleBonds.h"
#include "naming/stereo/Mancude.h"

#include <algorithm>
#include <utility>

namespace qor::naming {

using namespace molecule;

namespace {

/// Whether the end of a double bond has two substituents that no descriptor further out could tell apart.
bool IsSymmetricEnd(const TMolecule& molecule, int end)
{
    // The two ways round a ring differ once the path from the centre has entered it.
    if (molecule.IsRingAtom(end))
        return false;
    TCodeElement root(molecule, end);
    root.AddSingleBondNeighbours();
    root.AddImplicitHydrogens();
    return !root.Children().AllDistinct(TSequenceRule::Mass) && !HasStereoDoubleBondBelow(root.Children()[0]);
}

std::optional<int> AuxiliaryDescriptor(const TMolecule& molecule, int near, int far)
{
    if (const int code = DoubleBondDescriptor(molecule, near, far, TSequenceRule::Mass))
        return code;
    if (IsSymmetricEnd(molecule, near) || IsSymmetricEnd(molecule, far))
        return Descriptor::None;
    return std::nullopt;
}

} // namespace

TCodeElement::TCodeElement(const TMolecule& molecule, int centre)
    : m_molecule(molecule), m_mancudeNumbers(MancudeDuplicateNumbers(molecule)), m_element(molecule.AtomSymbol(centre)),
      m_atom(centre), m_atomicNumber(ElementNumberOfSymbol(m_element))
{}

TCodeElement::TCodeElement(const TCodeElement& parent, TElementCode element, int atom)
    : m_molecule(parent.m_molecule), m_parent(&parent), m_root(parent.m_root), m_element(element), m_atom(atom),
      m_sphere(parent.m_sphere + 1), m_atomicNumber(ElementNumberOfSymbol(element))
{}

void TCodeElement::AddChild(int atom)
{
    m_children.Insert(std::make_unique<TCodeElement>(*this, m_molecule.AtomSymbol(atom), atom));
}

void TCodeElement::AddDuplicate(int neighbour)
{
    auto duplicate = std::make_unique<TCodeElement>(*this, m_molecule.AtomSymbol(neighbour), 0);
    if (const double mean = m_root->m_mancudeNumbers.at(m_atom); mean > 0)
        duplicate->m_atomicNumber = mean;
    m_children.Insert(std::move(duplicate));
}

void TCodeElement::AddRingClosure(const TCodeElement& repeated)
{
    auto duplicate = std::make_unique<TCodeElement>(*this, repeated.m_element, 0);
    duplicate->m_sphere = repeated.m_sphere + 1;
    m_children.Insert(std::move(duplicate));
}

void TCodeElement::AddHydrogen()
{
    m_children.Insert(std::make_unique<TCodeElement>(*this, "H", 0));
}

void TCodeElement::AddNeighbours()
{
    for (const TNeighbourEntry& bond : m_molecule.GetAtom(m_atom).Bonds())
        AddChild(bond.Atom);
}

void TCodeElement::AddSingleBondNeighbours()
{
    for (const TNeighbourEntry& bond : m_molecule.GetAtom(m_atom).Bonds())
        if (BondOrderOfCode(bond.Bond) == 1)
            AddChild(bond.Atom);
}

void TCodeElement::AddImplicitHydrogens()
{
    for (int i = 0; i < m_molecule.HydrogenCount(m_atom); ++i)
        AddHydrogen();
}

const TCodeElement* TCodeElement::FindOnPath(int atom) const
{
    const TCodeElement* node = this;
    while (node && node->m_atom != atom)
        node = node->m_parent;
    return node;
}

void TCodeElement::Expand()
{
    if (!CanExpand())
        return;
    m_expanded = true;
    for (const TNeighbourEntry& bond : m_molecule.GetAtom(m_atom).Bonds()) {
        for (int order = 1; order < BondOrderOfCode(bond.Bond); ++order)
            AddDuplicate(bond.Atom);
        if (bond.Atom == FromAtom())
            continue;
        if (const TCodeElement* repeated = FindOnPath(bond.Atom))
            AddRingClosure(*repeated);
        else
            AddChild(bond.Atom);
    }
    AddImplicitHydrogens();
}

bool TCodeElement::IsCutOff() const
{
    return IsReal() && m_sphere >= SphereLimit && m_molecule.NeighbourCount(m_atom) > 1;
}

void TCodeElement::ResolveTies()
{
    if (!std::exchange(m_tiesResolved, true))
        m_children.Sort(TSequenceRule::DescriptorValue);
}

std::optional<int> TCodeElement::DoubleBondValue()
{
    if (std::exchange(m_valueComputed, true))
        return m_descriptorValue;
    m_descriptorValue = Descriptor::None;
    for (const TNeighbourEntry& bond : m_molecule.GetAtom(m_atom).Bonds())
        if (bond.Atom != FromAtom() && IsDoubleBondStereoCandidate(m_molecule, m_atom, bond.Atom))
            m_descriptorValue = AuxiliaryDescriptor(m_molecule, m_atom, bond.Atom);
    return m_descriptorValue;
}

int TCodeElement::Depth() const
{
    int depth = 0;
    for (const auto& child : m_children)
        depth = std::max(depth, 1 + child->Depth());
    return depth;
}

bool TCodeElement::UndecidableAtLimit() const
{
    std::vector<TCodeElement*> deep;
    std::vector<TCodeElement*> others;
    for (const auto& child : m_children)
        (child->Depth() >= SphereLimit - 1 && !AllDuplicatesBelow(*child) ? deep : others).push_back(child.get());
    if (deep.size() != 2)
        return deep.size() > 2;
    return others.size() > 1 && !SameTree(*others.front(), *others.back()) && SameTree(*deep[0], *deep[1]);
}

int MarkThreeOf(const TCodeElement& node)
{
    return node.Molecule().AtomMark(node.Atom(), RankingMark);
}

bool HasMarkThree(const TCodeElement& node)
{
    return MarkThreeOf(node) > 0;
}

bool AllDuplicatesBelow(const TCodeElement& node)
{
    if (node.Children().Count() == 0)
        return !node.IsReal();
    return std::ranges::all_of(node.Children(), [](const auto& child) { return AllDuplicatesBelow(*child); });
}

bool SameTree(TCodeElement& a, TCodeElement& b)
{
    return TCodeElements::Compare(a, b) == 0;
}

bool HasStereoDoubleBondBelow(const TCodeElement& node)
{
    return IsDoubleBondStereoCandidate(node.Molecule(), node.Atom(), node.FromAtom()) ||
           std::ranges::any_of(node.Children(), [](const auto& child) { return HasStereoDoubleBondBelow(*child); });
}

} // namespace qor::naming
