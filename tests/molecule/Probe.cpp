// Reads an SDfile from the standard input and writes it back with what the molecule model makes of each record.

#include "molecule/CoordMolecule.h"
#include "molecule/Kekule.h"
#include "molecule/molfile/SDFMolecule.h"

#include <iostream>
#include <iterator>

using namespace qor::molecule;

namespace {

template <typename Items, typename Value>
std::string Listed(const Items& items, Value valueOf)
{
    std::string text = "[";
    for (const auto& item : items)
        text += valueOf(item) + ",";
    return text + "]";
}

template <typename Value>
std::string PerAtom(const TMolecule& molecule, Value valueOf)
{
    return Listed(molecule.Atoms(), [&](const TAtom& atom) { return std::to_string(valueOf(atom)); });
}

std::string CycleOf(const TRing* ring)
{
    return Listed(ring->Cycle, [](int atom) { return std::to_string(atom - 1); });
}

} // namespace

int main()
{
    const std::string input(std::istreambuf_iterator<char>(std::cin), {});
    TMolecule previous;
    for (TLineReader reader(input); !reader.AtEnd();) {
        TSDFMolecule molecule = TSDFMolecule::CreateFromTextFile(reader);
        if (!ResolveAromaticBonds(molecule))
            return 1;
        molecule.PerceiveStructure();

        // Going through the plain molecule leaves nothing of the text that was read.
        TSDFMolecule record = TSDFMolecule::CreateFromMolecule(TMolecule(molecule));
        const TOptionScope constitutionOnly(StereoMatching, false);
        record.DataItems = {
            {"formula", molecule.FormulaText(true)},
            {"mass", std::to_string(molecule.MolecularMass())},
            {"hydrogens", PerAtom(molecule, [](const TAtom& atom) { return atom.HCount; })},
            {"in_ring", PerAtom(molecule, RecordHasRingBond)},
            {"rings", Listed(molecule.Rings, CycleOf)},
            {"same_as_previous", std::to_string(molecule.SameStructure(previous))},
        };
        std::string output;
        record.WriteSDRecord(output, true);
        std::cout << output;
        previous.Assign(molecule);
    }
}
