#include "viewer3d/render/ElementTables.h"

#include "molecule/Elements.h"

namespace qor::viewer3d {

namespace {

struct TElementLook
{
    const char* Symbol;
    TColour Colour;
    std::uint16_t Radius;
};

constexpr std::uint16_t UsualRadius = 100;

constexpr TElementLook StandardLooks[] = {
    {"H", TColour::White, 101},  {"C", TColour::Cyan, 154},  {"N", TColour::Blue, 150},   {"O", TColour::Red, 140},
    {"F", TColour::Black, 135},  {"P", TColour::Black, 190}, {"S", TColour::Yellow, 185}, {"Cl", TColour::Black, 180},
    {"Br", TColour::Black, 195}, {"I", TColour::Black, 215}};

} // namespace

int EntryOf(molecule::TElementCode element)
{
    return molecule::ElementIndexOfSymbol(element) + 1;
}

TElementTables::TElementTables()
{
    Colours.fill(TColour::Black);
    Radii.fill(UsualRadius);
    Colours[0] = TColour::Magenta;
    for (const auto& [symbol, colour, radius] : StandardLooks) {
        Colours[EntryOf(symbol)] = colour;
        Radii[EntryOf(symbol)] = radius;
    }
}

TDisplayDefaults& DisplayDefaults()
{
    static TDisplayDefaults defaults;
    return defaults;
}

} // namespace qor::viewer3d
