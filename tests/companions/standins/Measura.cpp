// Knows two properties, and fails on the second.

#include "StandIn.h"

namespace {

int PropertiesInfo(char* buffer, int size)
{
    constexpr std::string_view Info = "Density/d;Refraction/n_{D};";
    if (buffer)
        CopyOut(Info, buffer, size + 1);
    return Info.size();
}

bool Calculate(int index, const char* text, int, char* result)
{
    if (index != 0)
        throw std::runtime_error("no model");
    return CopyOut(std::to_string(molecule::MolTextToMolecule(text)->Count()) + "\xB1" + "0.1", result, 256);
}

} // namespace

QOR_EXPORT_ORDINALS({1, PropertiesInfo}, {2, Calculate})
