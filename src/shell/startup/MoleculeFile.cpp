#include "shell/startup/MoleculeFile.h"

#include "lib/core/Exceptions.h"
#include "lib/core/FileStream.h"
#include "molecule/molfile/SDFMolecule.h"

namespace qor::shell {

bool SaveMoleculeFile(const molecule::TMolecule& source, const std::string& fileName)
{
    std::string text;
    try {
        molecule::TSDFMolecule::CreateFromMolecule(source).WriteSDRecord(text, false);
    } catch (const core::EFail&) {
        return false;
    }
    return core::SaveStreamToFile(fileName, [&](core::TBaseStream& stream) { stream.WriteBytes(text); });
}

} // namespace qor::shell
