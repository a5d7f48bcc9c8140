#include "optimise3d/forcefield/Parameters.h"

namespace qor::optimise3d {
namespace {

using enum TAtomType;
using enum TElementCode;

// mean van der Waals radius, well depth
constexpr TContactParameters Contacts[] = {
    {1.8, 0.0903},        // 1 C-C
    {1.468, 0.0045},      // 2 H-H
    {1.66738, 0.0120296}, // 3 H-C
    {1.73151, 0.0838126}, // 4 C-F
    {1.56959, 0.0117029}, // 5 H-F
    {1.92876, 0.138761},  // 6 C-Cl
    {1.83702, 0.0139253}, // 7 H-Cl
    {2.02595, 0.154055},  // 8 C-Br
    {1.95787, 0.0143858}, // 9 H-Br
    {2.00577, 0.202374},  // 10 C-I
    {1.93315, 0.015576},  // 11 H-I
    {1.65, 0.078},        // 12 F-F
    {2.03, 0.24},         // 13 Cl-Cl
    {2.18, 0.32},         // 14 Br-Br
    {2.15, 0.8},          // 15 I-I
    {1.87883, 0.126563},  // 16 F-Cl
    {1.98696, 0.139837},  // 17 F-Br
    {2.11034, 0.2757},    // 18 Cl-Br
    {1.96467, 0.181185},  // 19 F-I
    {2.09344, 0.400761},  // 20 Cl-I
    {2.16521, 0.480316},  // 21 Br-I
    {1.53967, 0.0131903}, // 22 H-O
    {1.71172, 0.11749},   // 23 C-O
    {1.62577, 0.107935},  // 24 F-O
    {1.86523, 0.193358},  // 25 Cl-O
    {1.97695, 0.218888},  // 26 Br-O
    {1.95397, 0.304384},  // 27 I-O
    {1.6, 0.1591},        // 28 O-O
    {1.73121, 0.010276},  // 29 H-S
    {1.84719, 0.0602173}, // 30 C-S
    {1.7862, 0.0566488},  // 31 F-S
    {1.96499, 0.0849077}, // 32 Cl-S
    {2.05556, 0.0921008}, // 33 Br-S
    {2.03666, 0.113349},  // 34 I-S
    {1.76893, 0.0744582}, // 35 O-S
    {1.89, 0.043},        // 36 S-S
    {1.68826, 0.0120223}, // 37 H-N
    {1.81525, 0.0901498}, // 38 C-N
    {1.74929, 0.0836783}, // 39 F-N
    {1.94033, 0.138475},  // 40 Cl-N
    {2.03532, 0.153721},  // 41 Br-N
    {2.01556, 0.201871},  // 42 I-N
    {1.73035, 0.117267},  // 43 O-N
    {1.86097, 0.0601355}, // 44 S-N
    {1.83, 0.09},         // 45 N-N
};

constexpr std::array Elements{Hydrogen, Carbon, Fluorine, Chlorine, Bromine, Iodine, Oxygen, Sulfur, Nitrogen};

// clang-format off
constexpr std::uint8_t Codes[Elements.size()][Elements.size()] = {
//    H   C   F  Cl  Br   I   O   S   N
    { 2,  3,  5,  7,  9, 11, 22, 29, 37}, // H
    { 3,  1,  4,  6,  8, 10, 23, 30, 38}, // C
    { 5,  4, 12, 16, 17, 19, 24, 31, 39}, // F
    { 7,  6, 16, 13, 18, 20, 25, 32, 40}, // Cl
    { 9,  8, 17, 18, 14, 21, 26, 33, 41}, // Br
    {11, 10, 19, 20, 21, 15, 27, 34, 42}, // I
    {22, 23, 24, 25, 26, 27, 28, 35, 43}, // O
    {29, 30, 31, 32, 33, 34, 35, 36, 44}, // S
    {37, 38, 39, 40, 41, 42, 43, 44, 45}, // N
};
// clang-format on

std::uint8_t CodeOfElements(TElementCode a, TElementCode b)
{
    const auto index = [](TElementCode element) { return std::ranges::find(Elements, element) - Elements.begin(); };
    return Codes[index(a)][index(b)];
}

std::uint8_t ContactCodeOf(const TAtomRow& a, const TAtomRow& b)
{
    if (a.Type > b.Type)
        return ContactCodeOf(b, a);
    // The heteroatom of a five-membered aromatic ring meets some others as it meets its own element.
    constexpr TTypeSet OfFiveRings{Ofur, Sar, Nprl};
    const bool ownKind = (a.Type == S44 && OfFiveRings.Has(b.Type)) ||
                         (b.Type == Ofur && (a.Element == Sulfur || a.Element == Nitrogen)) ||
                         (b.Type == Sar && (a.Type == Ofur || a.Element == Nitrogen)) ||
                         (b.Type == Nprl && OfFiveRings.Has(a.Type));
    if (ownKind)
        return CodeOfElements(b.Element, b.Element);
    if (a.Type == S44 || b.Type == S44)
        return CodeOfElements(Carbon, Carbon);
    return CodeOfElements(a.Element, b.Element);
}

} // namespace

const TContactParameters& ContactParameters(int contactCode)
{
    return Contacts[contactCode - 1];
}

void AssignContactParameters(TWorkTables& tables)
{
    auto code = tables.ContactCodes.begin();
    for (int i = 0; i < tables.AtomCount(); ++i)
        for (int j = i + 1; j < tables.AtomCount(); ++j, ++code)
            if (*code != NoContact)
                *code = ContactCodeOf(tables.AtomRows[i], tables.AtomRows[j]);
}

} // namespace qor::optimise3d
