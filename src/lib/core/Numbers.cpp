#include "lib/core/Numbers.h"

#include "lib/core/Exceptions.h"
#include "lib/core/Strings.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <limits>

namespace qor::core {
namespace {

constexpr std::size_t Absent = std::string::npos;
constexpr int MaxDecimals = 255;
constexpr int AutoDecimals = 4;
constexpr int TinyNumberDecimals = 10;
constexpr int ScientificDecimals = 14;
constexpr int ExponentDigits = 4;
/// Automatic decimals would show nothing of a number up to this size.
constexpr double TinyNumber = 0.0001;
constexpr double FixedNotationLimit = 1e36;

/// Removes a leading sign; true when it was a minus.
bool TakeSign(std::string_view& text)
{
    const bool negative = text.starts_with('-');
    if (negative || text.starts_with('+'))
        text.remove_prefix(1);
    return negative;
}

template <class Number, class... Options>
bool ParseWhole(std::string_view text, Number& value, Options... options)
{
    const char* end = text.data() + text.size();
    const std::from_chars_result result = std::from_chars(text.data(), end, value, options...);
    return result.ec == std::errc() && result.ptr == end;
}

template <class Integer>
bool ParseInteger(std::string_view text, Integer& value)
{
    using Unsigned = std::make_unsigned_t<Integer>;
    text = TrimView(text);
    const bool negative = TakeSign(text);
    const bool hex = text.starts_with('$');
    Unsigned magnitude = 0;
    if (!ParseWhole(text.substr(hex ? 1 : 0), magnitude, hex ? 16 : 10))
        return false;
    // A hexadecimal number is a bit pattern and may use the sign bit.
    if (!hex && magnitude > Unsigned{std::numeric_limits<Integer>::max()} + (negative ? 1 : 0))
        return false;
    value = static_cast<Integer>(negative ? 0 - magnitude : magnitude);
    return true;
}

template <class Real>
bool ParseReal(std::string_view text, Real& value)
{
    text = TrimView(text);
    const bool negative = TakeSign(text);
    value = 0;
    double magnitude = 0;
    if (text.starts_with('-') || !ParseWhole(text, magnitude) || !(magnitude <= std::numeric_limits<Real>::max()))
        return false;
    value = static_cast<Real>(negative ? -magnitude : magnitude);
    return true;
}

template <class... Arguments>
std::string ToText(Arguments... arguments)
{
    std::array<char, MaxDecimals + 64> buffer;
    return {buffer.data(), std::to_chars(buffer.data(), buffer.data() + buffer.size(), arguments...).ptr};
}

std::string Digits(std::uint32_t n, int base, int width)
{
    return PadLeftChar(UpperCaseStr(ToText(n, base)), '0', width);
}

struct TScientific
{
    std::string Mantissa;
    int Exponent = 0;
};

TScientific SplitScientific(double x, int decimals)
{
    const std::string text = ToText(x, std::chars_format::scientific, std::clamp(decimals, 0, MaxDecimals));
    const std::size_t letter = text.find('e');
    return {text.substr(0, letter), StrToInt(text.substr(letter + 1))};
}

/// As in "2.00000000000000E-0005".
std::string ScientificText(double x)
{
    const auto [mantissa, exponent] = SplitScientific(x, ScientificDecimals);
    return mantissa + (exponent < 0 ? "E-" : "E+") + PadLeftChar(IntToString(std::abs(exponent)), '0', ExponentDigits);
}

/// Rounds halves away from zero and never gives a negative zero.
std::string FixedText(double x, int decimals)
{
    if (std::abs(x) >= FixedNotationLimit)
        return ScientificText(x);
    decimals = std::min(decimals, MaxDecimals);
    // The library rounds an exact half to even. Such a half is an odd multiple of 2^-(decimals + 1).
    if (std::fmod(std::ldexp(std::abs(x), decimals + 1), 2) == 1)
        x = std::nextafter(x, 2 * x);
    std::string text = ToText(x, std::chars_format::fixed, decimals);
    if (text.starts_with('-') && text.find_first_not_of("-0.") == Absent)
        text.erase(0, 1);
    return text;
}

/// Drops the zeros at the end of the fraction, and then a bare point; an exponent stays.
std::string WithoutTrailingZeros(std::string text)
{
    const std::size_t end = std::min(text.find('E'), text.size());
    if (text.find('.') >= end)
        return text;
    std::size_t kept = text.find_last_not_of('0', end - 1);
    if (text[kept] != '.')
        ++kept;
    return text.erase(kept, end - kept);
}

/// A tiny number, rounded to its first significant digit. A 4 leaves the rounding to the digit after it.
std::string TinyText(double x)
{
    std::string text = FixedText(x, TinyNumberDecimals);
    const std::size_t first = text.find_first_of("123456789");
    if (first == Absent)
        return "0";
    const std::size_t deciding = text.find_first_not_of('4', first + 1);
    const bool roundUp = deciding < text.size() - 1 && text[deciding] > '4';
    text.resize(first + 1);
    if (roundUp) {
        if (text.back() == '9')
            text.pop_back();
        ++text.back();
    }
    return text;
}

} // namespace

bool StrToIntChecked(std::string_view text, int& value)
{
    return ParseInteger(text, value);
}

bool StrToLongChecked(std::string_view text, std::int32_t& value)
{
    return ParseInteger(text, value);
}

bool StrToWordChecked(std::string_view text, std::uint16_t& value)
{
    int wide = 0;
    if (!ParseInteger(text, wide))
        return false;
    value = static_cast<std::uint16_t>(wide);
    return true;
}

bool StrToInt64Checked(std::string_view text, std::int64_t& value)
{
    return ParseInteger(text, value);
}

bool StrToRealChecked(std::string_view text, double& value)
{
    return ParseReal(text, value);
}

bool StrToSingleChecked(std::string_view text, float& value)
{
    return ParseReal(text, value);
}

int StrToInt(std::string_view text)
{
    int value = 0;
    if (!ParseInteger(text, value))
        throw EConvertError("'" + std::string(text) + "' is not a valid integer value");
    return value;
}

bool IsFiniteReal(double x)
{
    return std::isfinite(x);
}

int TrueRound(double x)
{
    constexpr double Largest = std::numeric_limits<int>::max();
    const double rounded = std::round(x);
    if (rounded < -Largest)
        throw EInvalidOp("TrueRound underflow");
    if (rounded > Largest || std::isnan(rounded))
        throw EInvalidOp("TrueRound overflow");
    return static_cast<int>(rounded);
}

std::string IntToString(std::int64_t n)
{
    return std::to_string(n);
}

std::string WordToHex(std::uint16_t n)
{
    return Digits(n, 16, 4);
}

std::string LongToHex(std::uint32_t n)
{
    return Digits(n, 16, 8);
}

std::string ByteToOctal(std::uint8_t n)
{
    return Digits(n, 8, 3);
}

std::string FormatRealCompact(int decimals, bool& fixed, double x)
{
    fixed = std::abs(x) < FixedNotationLimit;
    if (!IsFiniteReal(x))
        return {};
    if (decimals < 0 && std::abs(x) <= TinyNumber)
        return TinyText(x);
    return WithoutTrailingZeros(FixedText(x, decimals < 0 ? AutoDecimals : decimals));
}

std::string FormatRealAuto(int decimals, double x)
{
    bool fixed = false;
    return FormatRealCompact(decimals, fixed, x);
}

std::string RealToStrFmt(int width, int decimals, double x)
{
    if (!IsFiniteReal(x))
        return {};
    if (decimals >= 0)
        return PadLeftBlanks(FixedText(x, decimals), width);
    if (x != 0 && std::abs(x) <= TinyNumber)
        return StripNumberZeros(ScientificText(x));
    return PadLeftBlanks(WithoutTrailingZeros(FixedText(x, AutoDecimals)), width);
}

std::string RealToStrExp(int decimals, double x)
{
    if (!IsFiniteReal(x))
        return {};
    const auto [mantissa, exponent] = SplitScientific(x, decimals);
    return mantissa + (exponent < 0 ? "e" : "e+") + IntToString(exponent);
}

std::string StripNumberZeros(std::string_view text)
{
    text = TrimView(text);
    if (const std::size_t letter = text.find_first_of("eE"); letter != Absent)
        return StripNumberZeros(text.substr(0, letter)) + text[letter] + StripNumberZeros(text.substr(letter + 1));

    std::string_view digits = text;
    TakeSign(digits);
    const std::string sign(text.substr(0, text.size() - digits.size()));
    while (digits.size() > 1 && digits[0] == '0' && digits[1] != '.')
        digits.remove_prefix(1);
    return sign + WithoutTrailingZeros(std::string(digits));
}

} // namespace qor::core
