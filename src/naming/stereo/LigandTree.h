#pragma once

#include "naming/Types.h"

#include <memory>
#include <optional>
#include <vector>

// The hierarchical digraph of the CIP system, and the sequence rules 1 to 3 over it.
namespace qor::naming {

/// The scratch mark that `PreferMarkedAtoms` and `CompareMarkValues` read.
inline constexpr int RankingMark = 3;
/// Ligands are compared up to this distance from the centre.
inline constexpr int SphereLimit = 10;

// Switches that put another order in the place of the atomic numbers. A caller sets one around its call.

/// Marked atoms come first; among atoms of one element, the smaller mark.
inline bool PreferMarkedAtoms = false;
/// Marked atoms come first, the smaller mark before any difference of elements.
inline bool CompareMarkValues = false;
/// The higher atom number comes first, and H and D come last.
inline bool IsotopeOrderMode = false;

/// Each rule is applied to the whole of two ligands before the next is asked.
enum class TSequenceRule
{
    AtomicNumber,
    NearerDuplicate,
    Mass,
    DescriptorValue ///< Z before E.
};

class TCodeElement;

/// The children of a node, the highest first. Comparisons answer -1 when the first ranks higher, 1 when lower, and 0
/// when the two are equal or the rules cannot tell. They expand the nodes as far as they need.
class TCodeElements
{
public:
    int Count() const { return static_cast<int>(m_nodes.size()); }
    TCodeElement& operator[](int index) const { return *m_nodes.at(index); }
    auto begin() const { return m_nodes.begin(); }
    auto end() const { return m_nodes.end(); }

    /// Goes behind its equals.
    void Insert(std::unique_ptr<TCodeElement> node, TSequenceRule lastRule = TSequenceRule::Mass);
    void Sort(TSequenceRule lastRule);
    bool AllDistinct(TSequenceRule lastRule = TSequenceRule::DescriptorValue) const;

    /// Two whole ligands, by the rules up to `lastRule`. Out of time, all ligands are equal.
    static int Compare(TCodeElement& a, TCodeElement& b, TSequenceRule lastRule = TSequenceRule::Mass);
    /// Two whole ligands by one rule: sphere by sphere, and within a sphere the higher branches first.
    /// Nothing when a difference could lie where the rule cannot see it.
    static std::optional<int> CompareBySpheres(TCodeElement& a, TCodeElement& b, TSequenceRule rule);
    /// Two lists by their nodes alone; failing a difference, the longer ranks higher.
    static std::optional<int> CompareChildLists(const TCodeElements& a, const TCodeElements& b, TSequenceRule rule);
    /// Two nodes without their children.
    static std::optional<int> CompareAtoms(TCodeElement& a, TCodeElement& b, TSequenceRule rule);
    static std::optional<int> CompareDescriptorValues(TCodeElement& a, TCodeElement& b);

private:
    std::vector<std::unique_ptr<TCodeElement>> m_nodes;
};

/// One node of a ranking tree: an atom, a duplicate of one, or an implicit hydrogen.
class TCodeElement
{
public:
    /// A root without children. The molecule must outlive the tree.
    TCodeElement(const TMolecule& molecule, int centre);
    /// A child of `parent`, yet to be added; atom 0 makes a duplicate.
    TCodeElement(const TCodeElement& parent, TElementCode element, int atom);
    TCodeElement(const TCodeElement&) = delete;
    TCodeElement& operator=(const TCodeElement&) = delete;

    const TMolecule& Molecule() const { return m_molecule; }
    TElementCode Element() const { return m_element; }
    /// 0 for duplicates and implicit hydrogens.
    int Atom() const { return m_atom; }
    /// The atom of the parent node; 0 for the root.
    int FromAtom() const { return m_parent ? m_parent->m_atom : 0; }
    bool IsReal() const { return m_atom != 0; }
    /// The distance from the root. A ring closure has that of the atom it repeats, plus one.
    int Sphere() const { return m_sphere; }
    /// A mean value for the duplicates of mancude rings.
    double AtomicNumber() const { return m_atomicNumber; }
    const TCodeElements& Children() const { return m_children; }

    void AddChild(int atom);
    /// Stands for one more order of the bond to a neighbour.
    void AddDuplicate(int neighbour);
    void AddHydrogen();
    /// One child for each neighbour; for a root.
    void AddNeighbours();
    /// The same for the neighbours on single bonds.
    void AddSingleBondNeighbours();
    void AddImplicitHydrogens();

    bool CanExpand() const { return IsReal() && m_parent && m_sphere < SphereLimit && !m_expanded; }
    void Expand();
    /// Whether atoms lie behind this one that `SphereLimit` hides.
    bool IsCutOff() const;

    /// Lets the double bonds order the children that are equal in constitution.
    void ResolveTies();
    /// The descriptor of the double bond that leads outwards from this node, 0 when it has no configuration, and
    /// nothing when it may have one that is not known.
    std::optional<int> DoubleBondValue();

    /// The levels expanded so far below this node.
    int Depth() const;
    /// For a root whose children are not all distinct: whether `SphereLimit` may be the reason.
    bool UndecidableAtLimit() const;

private:
    const TCodeElement* FindOnPath(int atom) const;
    void AddRingClosure(const TCodeElement& repeated);

    const TMolecule& m_molecule;
    const TCodeElement* m_parent = nullptr;
    const TCodeElement* m_root = this;
    std::vector<double> m_mancudeNumbers; ///< Kept by the root.
    TElementCode m_element;
    int m_atom = 0;
    int m_sphere = 0;
    double m_atomicNumber = 0;
    bool m_expanded = false;
    bool m_tiesResolved = false;
    bool m_valueComputed = false;
    std::optional<int> m_descriptorValue;
    TCodeElements m_children;
};

/// The `RankingMark` of the node's atom.
int MarkThreeOf(const TCodeElement& node);
bool HasMarkThree(const TCodeElement& node);
/// Whether every branch from the node has been followed to a duplicate or an implicit hydrogen.
bool AllDuplicatesBelow(const TCodeElement& node);
bool SameTree(TCodeElement& a, TCodeElement& b);
/// Looks at the nodes expanded so far.
bool HasStereoDoubleBondBelow(const TCodeElement& node);

} // namespace qor::naming
