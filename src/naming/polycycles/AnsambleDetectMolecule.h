#pragma once

#include "naming/polycycles/PolycycleSelectingMolecule.h"

namespace qor::naming {

struct TAnsBond;
struct TAnsBonds;
struct TAnsParent;

/// The stage that finds ring assemblies: identical ring systems that are bonded to each other, as in biphenyl.
class TAnsambleDetectMolecule : public TPolycycleSelectingMolecule
{
public:
    using TPolycycleSelectingMolecule::TPolycycleSelectingMolecule;

    /// Merges the units of each assembly into one ring part, which changes the part numbers.
    /// False refuses a branched or long assembly and leaves a message.
    bool DetectAssemblies();
    /// Two bonded ring systems have one skeleton but were not taken for an assembly.
    bool HasUnsupportedAssembly() const;

private:
    /// The first bond from one part to the other; its order is 0 when there is none.
    TAnsBond PartBondOrder(int partA, int partB) const;
    TAnsBonds CollectAssemblyBonds() const;
    void BuildAssemblyParent(std::vector<TAnsParent> paths);
    void CloseUpPartNumbers();
};

} // namespace qor::naming
