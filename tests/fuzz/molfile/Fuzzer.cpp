#include "fuzz/frame/Fuzzer.h"

#include "fuzz/Molfiles.h"
#include "molecule/molfile/MolText.h"

namespace qor::fuzz {

std::vector<std::string> Seeds()
{
    return {SampleMolfile, SampleMolfile + ">  <NAME>\nfirst\nsecond\n\n$$$$\n" + SampleMolfile + "$$$$\n"};
}

void Read(std::string_view bytes)
{
    if (const auto record = molecule::MolTextToSDFMolecule(bytes, false, {.AllowGenericAtoms = true}))
        molecule::SDFMoleculeToMolText(*record);
}

} // namespace qor::fuzz
