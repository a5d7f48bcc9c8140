// fragment_codes ENVIRONMENT_OPTIONS BOND_OPTIONS < smiles
//
// Prints, for each line of SMILES, the formula weight and the codes with their counts. The models are fitted to
// these, so that the fit sees a compound just as the library will.

#include "molecule/molfile/MolText.h"
#include "services/properties/AdditiveMolecule.h"
#include "services/smiles/Layout.h"
#include "services/smiles/MolfileWriter.h"
#include "services/smiles/SmilesParser.h"

#include <iostream>

namespace {

using namespace qor;

std::unique_ptr<molecule::TSDFMolecule> ReadSmiles(const std::string& text)
{
    const auto record = std::make_unique<smiles::TSmilesMolecule>();
    if (!ParseSmiles(text, *record))
        return nullptr;
    LayoutSmilesMolecule(*record);
    SpellOutHydrogens(*record);
    return molecule::MolTextToSDFMolecule(WriteMolfile(*record, {}), false);
}

} // namespace

int main(int argc, char** argv)
{
    if (argc != 3) {
        std::cerr << "usage: fragment_codes ENVIRONMENT_OPTIONS BOND_OPTIONS < smiles\n";
        return 2;
    }
    for (std::string text; std::getline(std::cin, text);) {
        const auto structure = ReadSmiles(text);
        if (!structure) {
            std::cerr << "cannot read " << text << '\n';
            return 1;
        }
        std::cout << structure->MolecularMass();
        const properties::TAdditiveMolecule additive(*structure);
        for (const properties::TCode* code : additive.CollectCodes(std::stoi(argv[1]), std::stoi(argv[2])))
            std::cout << ' ' << code->Code << ' ' << code->Increment;
        std::cout << '\n';
    }
}
