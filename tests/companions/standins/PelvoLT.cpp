// The light edition. Its result is a heading and the symbols of the structure.

#include "StandIn.h"

static std::string result;

QOR_EXPORT int SetParentWindow(gui::HWND)
{
    return 1;
}

QOR_EXPORT int CalculateSubstConstants(const char* fileName, std::uint16_t* size)
{
    result = std::string("Sigma") + '\0' + SymbolsOf(*ReadMolecule(fileName)) + '\0' + '\0' + "unused";
    *size = static_cast<std::uint16_t>(result.size());
    return 1;
}

QOR_EXPORT int GetSubstConstants(char* buffer, int size)
{
    return static_cast<int>(result.copy(buffer, size));
}

QOR_EXPORT_ORDINALS({1, GetSubstConstants})
