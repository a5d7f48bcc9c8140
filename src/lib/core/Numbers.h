#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace qor::core {

// Nothing here depends on the locale. The parsers trim the text and never throw. Integers are
// decimal, or hexadecimal after '$'; a failed parse leaves an integer alone and sets a real to 0.

bool StrToIntChecked(std::string_view text, int& value);
bool StrToLongChecked(std::string_view text, std::int32_t& value);
/// Keeps the low 16 bits.
bool StrToWordChecked(std::string_view text, std::uint16_t& value);
bool StrToInt64Checked(std::string_view text, std::int64_t& value);
/// False too for a number that is not finite.
bool StrToRealChecked(std::string_view text, double& value);
bool StrToSingleChecked(std::string_view text, float& value);
/// Throws `EConvertError` when the text is no integer.
int StrToInt(std::string_view text);

bool IsFiniteReal(double x);

/// Rounds halves away from zero. Throws `EInvalidOp` beyond +-2147483647.
int TrueRound(double x);

std::string IntToString(std::int64_t n);
std::string WordToHex(std::uint16_t n);
std::string LongToHex(std::uint32_t n);
std::string ByteToOctal(std::uint8_t n);

/// Fixed notation without trailing zeros. Negative `decimals` give four, or for a tiny number as
/// many as show its first digit. `fixed` turns false when the number needed an exponent.
std::string FormatRealCompact(int decimals, bool& fixed, double x);
std::string FormatRealAuto(int decimals, double x);

/// Fixed notation, right-aligned in `width` (not at all when that is negative). Negative `decimals`
/// give up to four without trailing zeros, and scientific notation for a tiny number.
std::string RealToStrFmt(int width, int decimals, double x);
/// A mantissa with that many decimals and a signed exponent, as in "1.50e+3".
std::string RealToStrExp(int decimals, double x);

/// Drops zeros that say nothing: "-007" gives "-7", "1.5000E+0005" gives "1.5E+5".
std::string StripNumberZeros(std::string_view text);

} // namespace qor::core
