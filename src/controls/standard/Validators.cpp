#include "controls/standard/Validators.h"

#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"

#include <algorithm>

namespace qor::controls {

using namespace core;

namespace {

constexpr std::string_view LineBreak = "\r\n";
constexpr int DefaultPrecision = 5, StoredDecimals = 10;

TCharSet CharRange(int first, int last)
{
    TCharSet characters;
    for (int code = first; code <= last; ++code)
        characters.set(code);
    return characters;
}

/// False unless the key holds the number of a value up to `last`.
template <typename Enum>
bool ReadChoice(const TValidatorLines& lines, std::string_view key, Enum last, Enum& value)
{
    int number = 0;
    if (!lines.Read(key, number) || number < 0 || number > static_cast<int>(last))
        return false;
    value = static_cast<Enum>(number);
    return true;
}

std::string NumberOf(auto choice)
{
    return std::to_string(static_cast<int>(choice));
}

} // namespace

std::string BoolText(bool value)
{
    return value ? "TRUE" : "FALSE";
}

bool IsTrueText(std::string_view text)
{
    return EqualNoCase(text, BoolText(true));
}

TCharSet CharSetFromText(std::string_view text)
{
    TCharSet characters;
    for (const unsigned char code : text)
        characters.set(code);
    return characters;
}

std::string CharSetToText(const TCharSet& characters)
{
    std::string text;
    for (std::size_t code = ' '; code < characters.size(); ++code)
        if (characters[code])
            text += static_cast<char>(code);
    return text;
}

std::string FormatRealFor(TFloatFormat format, int digits, int precision, double value)
{
    constexpr int MostDecimals = 255;
    switch (format) {
    case TFloatFormat::Exponent:
        return RealToStrExp(precision < 0 || precision > MostDecimals ? DefaultPrecision : precision, value);
    case TFloatFormat::Fixed:
        return RealToStrFmt(std::max(digits, 0), precision < 0 ? DefaultPrecision : precision, value);
    default:
        return RealToStrFmt(digits, precision, value);
    }
}

TValidatorLines::TValidatorLines(std::string_view text)
{
    std::string line;
    for (int position = 1; NextWord(text, position, LineBreak, line);)
        m_lines.push_back(line);
}

void TValidatorLines::Add(std::string_view key, std::string_view value)
{
    m_lines.push_back(std::string(key).append("=").append(value));
}

std::optional<std::string> TValidatorLines::Find(std::string_view key) const
{
    for (const std::string& line : m_lines)
        if (line.find('=') == key.size() && EqualNoCase(std::string_view(line).substr(0, key.size()), key))
            return line.substr(key.size() + 1);
    return std::nullopt;
}

bool TValidatorLines::Read(std::string_view key, int& value) const
{
    const auto text = Find(key);
    return text && StrToIntChecked(*text, value);
}

bool TValidatorLines::Read(std::string_view key, double& value) const
{
    const auto text = Find(key);
    return text && StrToRealChecked(*text, value);
}

std::string TValidatorLines::Text() const
{
    std::string text;
    for (const std::string& line : m_lines)
        text.append(line).append(LineBreak);
    return text;
}

bool TQorValidator::IsValid(std::string& text, bool)
{
    return CanBeEmpty || !text.empty();
}

void TQorValidator::Error(const std::string& message)
{
    throw EValidatorError(message);
}

bool TQorValidator::Transfer(bool store, TValidatorLines& lines)
{
    for (const auto& [key, flag] : {std::pair{"SuppressFill", &SuppressFill}, std::pair{"CanBeEmpty", &CanBeEmpty}}) {
        if (store)
            lines.Add(key, BoolText(*flag));
        else if (const auto text = lines.Find(key))
            *flag = IsTrueText(*text);
        else
            return false;
    }
    return true;
}

void TQorFilterValidator::SetDefType(TFilterType type)
{
    if (std::exchange(m_defType, type) == type)
        return;
    if (type == TFilterType::Integer)
        CharSet = CharSetFromText("+-0123456789");
    else if (type == TFilterType::Real)
        CharSet = CharSetFromText("+,-.0123456789Ee");
    else if (type == TFilterType::Letters)
        CharSet = CharRange('A', 'z');
    else if (type == TFilterType::Printable)
        CharSet = CharRange(' ', static_cast<int>(CharSet.size()) - 1);
}

bool TQorFilterValidator::IsValidInput(std::string& text, bool)
{
    return (CharSetFromText(text) & ~CharSet).none();
}

bool TQorFilterValidator::IsValid(std::string& text, bool correct)
{
    return IsValidInput(text, correct) && TQorValidator::IsValid(text, correct);
}

bool TQorFilterValidator::Transfer(bool store, TValidatorLines& lines)
{
    if (!TQorValidator::Transfer(store, lines))
        return false;
    if (store) {
        lines.Add("DefType", NumberOf(m_defType));
        if (m_defType == TFilterType::Custom)
            lines.Add("Filter", CharSetToText(CharSet));
        return true;
    }

    TFilterType type{};
    if (!ReadChoice(lines, "DefType", TFilterType::Printable, type))
        return false;
    SetDefType(type);
    if (type != TFilterType::Custom)
        return true;
    const auto filter = lines.Find("Filter");
    if (filter)
        CharSet = CharSetFromText(*filter);
    return filter.has_value();
}

void TQorLongRangeValidator::SetDefStep(TStepKind kind)
{
    if (std::exchange(m_defStep, kind) != kind && kind != TStepKind::Custom)
        Step = kind == TStepKind::One ? 1 : 0;
}

bool TQorLongRangeValidator::IsValid(std::string& text, bool correct)
{
    if (!TQorFilterValidator::IsValid(text, correct))
        return false;
    int value = 0;
    if (!StrToIntChecked(text, value))
        return text.empty();
    if (value >= MinValue && value <= MaxValue)
        return true;
    if (correct)
        text = std::to_string(value > MaxValue ? MaxValue : MinValue);
    return correct;
}

std::int64_t TQorLongRangeValidator::Neighbour(int value, bool up) const
{
    if (m_defStep == TStepKind::Custom || m_defStep == TStepKind::One)
        return up ? std::int64_t{value} + Step : std::int64_t{value} - Step;

    const int base = m_defStep == TStepKind::PowersOfTwo ? 2 : 3;
    std::int64_t power = 1;
    while (power < value || (up && power == value))
        power *= base;
    return up ? power : power / base;
}

bool TQorLongRangeValidator::Move(std::string& text, bool up) const
{
    int value = 0;
    if (!StrToIntChecked(text, value)) {
        std::int64_t huge = 0;
        if (Step != 0)
            text = std::to_string(up && !StrToInt64Checked(text, huge) ? MinValue : MaxValue);
    } else if (value < MinValue || value > MaxValue) {
        text = std::to_string(value > MaxValue ? MaxValue : MinValue);
    } else if (const std::int64_t next = Neighbour(value, up); next >= MinValue && next <= MaxValue) {
        text = std::to_string(next);
    }
    return true;
}

bool TQorLongRangeValidator::Transfer(bool store, TValidatorLines& lines)
{
    if (!TQorRangeValidator::Transfer(store, lines))
        return false;
    if (store) {
        lines.Add("MaxValue", std::to_string(MaxValue));
        lines.Add("MinValue", std::to_string(MinValue));
        lines.Add("DefStep", NumberOf(m_defStep));
        if (m_defStep == TStepKind::Custom)
            lines.Add("Step", std::to_string(Step));
        return true;
    }

    TStepKind kind{};
    if (!lines.Read("MaxValue", MaxValue) || !lines.Read("MinValue", MinValue) ||
        !ReadChoice(lines, "DefStep", TStepKind::PowersOfThree, kind))
        return false;
    SetDefStep(kind);
    return kind != TStepKind::Custom || lines.Read("Step", Step);
}

double TQorRealRangeValidator::Limited(double value) const
{
    return std::max(std::min(value, MaxValue), MinValue);
}

bool TQorRealRangeValidator::IsValid(std::string& text, bool correct)
{
    // A width pads the text with blanks, which the filter would refuse.
    std::string number = TrimStr(text);
    if (!TQorFilterValidator::IsValid(number, correct))
        return false;
    if (number.empty())
        return true;

    double value = 0;
    const bool readable = StrToRealChecked(number, value);
    const bool inRange = value == Limited(value);
    if (!correct || (!readable && inRange))
        return readable && inRange;
    text = FormatRealFor(FloatFormat, Digits, Precision, Limited(value));
    return true;
}

bool TQorRealRangeValidator::Move(std::string& text, double by, double fallback) const
{
    double value = 0;
    const bool readable = StrToRealChecked(text, value);
    const double next = readable ? Limited(value + by) : fallback;
    if (next != (readable ? value : fallback + by))
        text = FormatRealFor(FloatFormat, Digits, Precision, next);
    return true;
}

bool TQorRealRangeValidator::Transfer(bool store, TValidatorLines& lines)
{
    if (!TQorRangeValidator::Transfer(store, lines))
        return false;
    if (store) {
        lines.Add("MaxValue", FormatRealAuto(StoredDecimals, MaxValue));
        lines.Add("MinValue", FormatRealAuto(StoredDecimals, MinValue));
        lines.Add("Step", FormatRealAuto(StoredDecimals, Step));
        lines.Add("FloatFormat", NumberOf(FloatFormat));
        lines.Add("Precision", std::to_string(Precision));
        lines.Add("Digits", std::to_string(Digits));
        return true;
    }

    if (!lines.Read("MaxValue", MaxValue) || !lines.Read("MinValue", MinValue) || !lines.Read("Step", Step))
        return false;

    // The keys of the format may be left out from any point on.
    int format = 0;
    for (const auto& [key, value] :
         {std::pair{"FloatFormat", &format}, std::pair{"Precision", &Precision}, std::pair{"Digits", &Digits}}) {
        if (!lines.Find(key))
            break;
        if (!lines.Read(key, *value))
            return false;
    }
    ReadChoice(lines, "FloatFormat", TFloatFormat::Fixed, FloatFormat);
    return true;
}

std::unique_ptr<TQorValidator> MakeValidator(TQorValidatorType type)
{
    switch (type) {
    case vtFilter:
        return std::make_unique<TQorFilterValidator>();
    case vtLongRange:
        return std::make_unique<TQorLongRangeValidator>();
    case vtRealRange:
        return std::make_unique<TQorRealRangeValidator>();
    default:
        return std::make_unique<TQorValidator>();
    }
}

} // namespace qor::controls
