// Its notation is the symbols of a chain. It refuses "?", writes rubbish for "!", and never ends with fluorine.

#include "StandIn.h"

namespace {

std::string lastError;

bool LastError(char* buffer, int size)
{
    return CopyOut(lastError, buffer, size);
}

bool ToSmiles(const char* fileName, char* buffer, int size)
{
    const std::string symbols = SymbolsOf(*ReadMolecule(fileName));
    return CopyOut(symbols == "F" ? std::string(size, 'F') : symbols, buffer, size);
}

bool FromSmiles(const char* smiles, const char* fileName)
{
    // As in the real library, a success leaves the last error standing.
    if (*smiles == '?') {
        lastError = "Unknown symbol";
        return false;
    }
    return system::WriteWholeFile(fileName, *smiles == '!' ? "rubbish" : ChainOf(smiles));
}

} // namespace

QOR_EXPORT_ORDINALS({2, LastError}, {3, ToSmiles}, {4, FromSmiles})
