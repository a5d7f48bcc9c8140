#pragma once

#include <string>
#include <string_view>

// In a label, "_" starts a subscript, "^" a superscript and "$" the Symbol font; "}" ends them and "{" is ignored.
namespace qor::graphics {

/// "C6H6" gives "C_{6}H_{6}".
std::string DigitsToSubscript(std::string_view text);

void StripMarkup(std::string& text);

/// Puts a blank on each side of the first plus-minus sign.
std::string SpacedPlusMinus(std::string text);

/// Only before the first.
std::string TabBeforeEqualSign(std::string text);

} // namespace qor::graphics
