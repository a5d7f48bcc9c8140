#include "services/smiles/Elements.h"

#include <algorithm>
#include <array>

namespace qor::smiles {
namespace {

using namespace Element;

struct TElementRow
{
    std::string_view Symbol;
    int MassNumber = 0;
    int Valence = 0;
};

// clang-format off
constexpr std::array<TElementRow, 110> Elements{{
    {},
    {"H", 1, 1},    {"He", 4},      {"Li", 7, 1},   {"Be", 9, 2},   {"B", 11, 3},   {"C", 12, 4},   {"N", 14, 3},
    {"O", 16, 2},   {"F", 19, 1},   {"Ne", 20},     {"Na", 23, 1},  {"Mg", 24, 2},  {"Al", 27, 3},  {"Si", 28, 4},
    {"P", 31, 3},   {"S", 32, 2},   {"Cl", 35, 1},  {"Ar", 40},     {"K", 39, 1},   {"Ca", 40, 2},  {"Sc", 45},
    {"Ti", 48},     {"V", 51},      {"Cr", 52},     {"Mn", 55},     {"Fe", 56},     {"Co", 59},     {"Ni", 58},
    {"Cu", 63},     {"Zn", 64},     {"Ga", 69},     {"Ge", 74},     {"As", 75, 3},  {"Se", 80, 2},  {"Br", 79, 1},
    {"Kr", 84},     {"Rb", 85, 1},  {"Sr", 88, 2},  {"Y", 89},      {"Zr", 90},     {"Nb", 93},     {"Mo", 98},
    {"Tc", 98},     {"Ru", 102},    {"Rh", 103},    {"Pd", 106},    {"Ag", 107},    {"Cd", 114},    {"In", 115},
    {"Sn", 120},    {"Sb", 121},    {"Te", 130},    {"I", 127, 1},  {"Xe", 132},    {"Cs", 133},    {"Ba", 138},
    {"La", 139},    {"Ce", 140},    {"Pr", 141},    {"Nd", 142},    {"Pm", 145},    {"Sm", 152},    {"Eu", 153},
    {"Gd", 158},    {"Tb", 159},    {"Dy", 164},    {"Ho", 165},    {"Er", 166},    {"Tm", 169},    {"Yb", 174},
    {"Lu", 175},    {"Hf", 180},    {"Ta", 181},    {"W", 184},     {"Re", 187},    {"Os", 192},    {"Ir", 193},
    {"Pt", 195},    {"Au", 197},    {"Hg", 202},    {"Tl", 205},    {"Pb", 208},    {"Bi", 209},    {"Po", 209},
    {"At", 210},    {"Rn", 222},    {"Fr", 223},    {"Ra", 226},    {"Ac", 227},    {"Th", 232},    {"Pa", 231},
    {"U", 238},     {"Np", 237},    {"Pu", 244},    {"Am", 243},    {"Cm", 247},    {"Bk", 247},    {"Cf", 251},
    {"Es", 252},    {"Fm", 257},    {"Md", 258},    {"No", 259},    {"Lr", 262},    {"Rf", 261},    {"Db", 262},
    {"Sg", 263},    {"Bh", 264},    {"Hs", 265},    {"Mt", 268},
}};
// clang-format on

bool IsOneOf(int element, std::initializer_list<int> elements)
{
    return std::ranges::find(elements, element) != elements.end();
}

} // namespace

std::string_view ElementSymbol(int element)
{
    return Elements.at(element).Symbol;
}

int FindElement(std::string_view symbol)
{
    const auto row = std::ranges::find(Elements, symbol, &TElementRow::Symbol);
    return row == Elements.end() ? None : static_cast<int>(row - Elements.begin());
}

int ReferenceMassNumber(int element)
{
    return Elements.at(element).MassNumber;
}

int NormalValence(int element)
{
    return Elements.at(element).Valence;
}

int ChargeValence(int element, int charge)
{
    const bool reversed = charge > 0 ? IsOneOf(element, {He, B, N, O, F, P, S, Cl, As, Se, Br, Sb, Te, I, Bi, Po, At})
                                     : IsOneOf(element, {H, Li, C, N, O, F, Na, Si, S, Cl, K, Se, Br, Rb, I, Cs});
    return reversed ? -charge : charge;
}

bool IsOrganicSubset(int element)
{
    return IsOneOf(element, {C, N, O, B, F, P, S, Cl, Br, I});
}

bool HasAromaticForm(int element)
{
    return IsOneOf(element, {C, N, O, B, P, S, As, Se});
}

} // namespace qor::smiles
