#include "Compilers.h"
#include "lib/core/Exceptions.h"
#include "molecule/Hydrogens.h"
#include "naming/groups/PatternText.h"

namespace qor::naming::compiler {

TMolecule ReadSkeleton(const TSourceRow& row, const std::string& text)
{
    try {
        TMolecule skeleton = ParsePattern(text).Molecule;
        for (TAtom& atom : skeleton.Atoms())
            if (!atom.Element.IsGeneric())
                molecule::ComputeImplicitHydrogens(atom);
        const molecule::TOptionScope spiroUnions(molecule::SpiroJoinsRingSystems, true);
        skeleton.ClassifyRingBonds();
        skeleton.PerceiveStructure();
        return skeleton;
    } catch (const core::EFail&) {
        row.Reject("the skeleton cannot be read");
    }
}

} // namespace qor::naming::compiler
