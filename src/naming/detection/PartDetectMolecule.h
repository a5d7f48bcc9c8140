#pragma once

#include "naming/polycycles/AnsambleDetectMolecule.h"

namespace qor::naming {

class TIUPACItemCollection;

/// The stage that prepares a component: `ListHydrogenAtoms`, `FoldExplicitHydrogens`, `RunDetection`,
/// and when the names are built, `InsertHydrogenAtoms`.
class TPartDetectMolecule : public TAnsambleDetectMolecule
{
public:
    using TAnsambleDetectMolecule::TAnsambleDetectMolecule;

    /// The H and D atoms, in order.
    std::vector<int> ListHydrogenAtoms() const;
    /// Renumbers the atoms; the descriptors stay.
    void FoldExplicitHydrogens();
    /// Makes the names refer to the atoms as they were drawn.
    static void InsertHydrogenAtoms(std::span<const int> hydrogens, TIUPACItemCollection& names);

    /// Runs all detection stages. False refuses the component, mostly with a message.
    bool RunDetection();

    /// The groups to express when a ring part is the parent.
    TGroupSet PartGroupSet(int part, int code) const;
    /// The group, and the compulsory prefixes that differ from it.
    TGroupSet GroupWithPrefixes(TFunctionalGroup& group) const;

private:
    void RecomputeDescriptor(int atom);
    void MoveHydrogenWedge(int atom);
    bool CheckIndexNameGroups();
    bool ChoosePrincipalGroup();
};

} // namespace qor::naming
