#pragma once

#include <string_view>

namespace qor::smiles {

/// Atomic numbers.
namespace Element {
inline constexpr int None = 0;
inline constexpr int H = 1, He = 2, Li = 3, Be = 4, B = 5, C = 6, N = 7, O = 8, F = 9;
inline constexpr int Na = 11, Mg = 12, Al = 13, Si = 14, P = 15, S = 16, Cl = 17, K = 19, Ca = 20;
inline constexpr int As = 33, Se = 34, Br = 35, Rb = 37, Sr = 38, Sb = 51, Te = 52, I = 53, Cs = 55;
inline constexpr int Bi = 83, Po = 84, At = 85;
} // namespace Element

std::string_view ElementSymbol(int element);
/// Case matters; `Element::None` for an unknown symbol.
int FindElement(std::string_view symbol);
/// The mass number that the mass differences of a molfile count from.
int ReferenceMassNumber(int element);
/// 0 for an element that takes no implicit hydrogens.
int NormalValence(int element);
/// What a charge takes of the normal valence: -1 in ammonium, +1 in an alkoxide.
int ChargeValence(int element, int charge);

/// Whether the element may be written without brackets.
bool IsOrganicSubset(int element);
/// Whether the element may be written in lower case.
bool HasAromaticForm(int element);

} // namespace qor::smiles
