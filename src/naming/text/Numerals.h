#pragma once

#include <string>
#include <string_view>

namespace qor::naming {

// The numerical terms go up to 299; beyond that every result is empty.

/// The alkane of n carbon atoms, or with `asPrefix` the numeral stem: "", "bi", "tri", "tetra".
std::string NumeralName(int n, bool asPrefix);
/// Units, tens and hundreds put together, without the fixed words for 1 to 4 and those of CAS mode.
std::string ComposedNumeral(int n, bool asPrefix);
/// "", "di", "tri", "tetra"
std::string MultiplyingPrefix(int n);
/// "", "bis", "tris", "tetrakis"
std::string GroupMultiplyingPrefix(int n);
/// "", "bi", "ter", "quater"
std::string AssemblyPrefix(int n);
/// "@12@", which stands for the primes of a component until the name is complete.
std::string NumberPlaceholder(int n);

/// "oxo", "thioxo" and so on in `prefixForm`; otherwise "oxide", "sulfide" and so on.
bool IsChalcogenideWord(std::string_view word, bool prefixForm);

} // namespace qor::naming
