#include "controls/values/ValueText.h"

#include "graphics/geometry/Numbers.h"
#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"

#include <algorithm>

namespace qor::controls {

using namespace graphics;

namespace {

constexpr std::string_view IntegerCharacters = "+-0123456789";
constexpr int MostDecimals = 4;

bool BelongsToInteger(char character)
{
    return IntegerCharacters.find(character) != std::string_view::npos;
}

} // namespace

std::optional<TValueWithUnit> ParseValueWithUnit(std::string_view text)
{
    std::string number, unit;
    for (const char character : text) {
        // Dropping a decimal comma would turn 1,5 into 15.
        if (character == '.' || character == ',')
            number += '.';
        else if (character != ' ')
            (BelongsToInteger(character) ? number : unit) += character;
    }
    TValueWithUnit result{.Unit = ParseUnitName(unit)};
    if (!core::StrToSingleChecked(number, result.Value))
        return std::nullopt;
    return result;
}

std::optional<int> ParseDigits(std::string_view text)
{
    std::string digits(text);
    std::erase_if(digits, [](char character) { return !BelongsToInteger(character); });
    int value = 0;
    if (!core::StrToIntChecked(digits, value))
        return std::nullopt;
    return value;
}

std::string FormatDecimal(float value)
{
    std::string text = core::RealToStrFmt(-1, MostDecimals, value);
    text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.'))
        text.pop_back();
    return text == "-0" ? "0" : text;
}

std::string FormatValueWithUnit(float value, TUnit unit)
{
    return FormatDecimal(value) + " " + std::string(UnitName(unit));
}

float NearestMultiple(float value, float step)
{
    return step == 0 ? value : RoundHalfToZero(value / step) * step;
}

float TValueRange::Limited(float value) const
{
    return value > Maximum ? Maximum : value >= Minimum ? value : Minimum;
}

float TValueRange::Stepped(float value, int direction) const
{
    value += static_cast<float>(direction) * Step;
    return Limited(value == Limited(value) ? NearestMultiple(value, Step) : value);
}

} // namespace qor::controls
