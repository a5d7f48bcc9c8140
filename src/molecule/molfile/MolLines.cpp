#include "molecule/molfile/MolLines.h"

#include "lib/core/Exceptions.h"
#include "lib/core/Strings.h"
#include "molecule/Elements.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <utility>

namespace qor::molecule {
namespace {

constexpr int FieldWidth = 3;
constexpr int MaxCharge = 15;

template <typename Number>
std::optional<Number> ParseNumber(std::string_view text)
{
    if (text.starts_with('+'))
        text.remove_prefix(1);
    Number value{};
    const auto [stop, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc{} && stop == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

/// Takes the next word off the text; empty when there is none.
std::string_view TakeWord(std::string_view& text)
{
    text = core::TrimView(text);
    const std::string_view word = text.substr(0, text.find_first_of(" \t"));
    text.remove_prefix(word.size());
    return word;
}

/// The texts of an atom line's fields.
struct TAtomFields
{
    std::array<std::string_view, 3> Coordinates;
    std::string_view Symbol;
    std::string_view MassDifference;
    std::string_view ChargeCode;
    std::string_view Valence;
    std::string_view Mapping;
};

void ApplyChargeCode(TMolFileAtom& atom, int code)
{
    constexpr int RadicalCode = 4;
    constexpr int HighestCode = 7;
    if (code == RadicalCode)
        atom.Radical = TRadicalKind::Doublet;
    else if (code >= 1 && code <= HighestCode)
        atom.Charge = RadicalCode - code;
}

std::optional<TMolFileAtom> MakeAtom(const TAtomFields& fields)
{
    // Far beyond what the columns hold, yet safe to calculate with in single precision.
    constexpr double MaxCoordinate = 1e10;
    constexpr int MaxMassDifference = 9;

    std::array<double, 3> position{};
    for (std::size_t i = 0; i < position.size(); ++i) {
        const auto value = ParseNumber<double>(fields.Coordinates[i]);
        if (!value || !(std::abs(*value) < MaxCoordinate))
            return std::nullopt;
        position[i] = *value;
    }
    if (fields.Symbol.empty())
        return std::nullopt;

    TMolFileAtom atom{position[0], position[1], position[2], std::string(fields.Symbol)};
    ApplyChargeCode(atom, ParseInteger(fields.ChargeCode).value_or(0));
    const int difference = ParseInteger(fields.MassDifference).value_or(0);
    const TElement* element = TElementCollection::FindBySymbol(fields.Symbol);
    if (element && difference != 0 && difference >= -MaxMassDifference && difference <= MaxMassDifference)
        atom.Isotope = std::max(0, element->StandardMassNumber() + difference);
    if (const int valence = ParseInteger(fields.Valence).value_or(0); valence >= 1 && valence <= ZeroValenceCode)
        atom.Valence = valence % ZeroValenceCode;
    atom.Mapping = std::clamp(ParseInteger(fields.Mapping).value_or(0), 0, TMolFile::MaxCount);
    return atom;
}

std::optional<TMolBondType> BondTypeOf(int number)
{
    // Several programs write a dative bond as type 9.
    constexpr int Dative = 9;
    const auto type = number == Dative ? TMolBondType::Coordinating : static_cast<TMolBondType>(number);
    const bool known = (type >= TMolBondType::Single && type <= TMolBondType::Any) ||
                       type == TMolBondType::Coordinating || type == TMolBondType::CoordinatingReversed;
    return known ? std::optional(type) : std::nullopt;
}

template <typename Enum>
Enum OneOf(int number, std::initializer_list<Enum> known)
{
    return std::ranges::count(known, static_cast<Enum>(number)) > 0 ? static_cast<Enum>(number) : Enum{};
}

} // namespace

std::string_view Columns(std::string_view line, int first, int width)
{
    return first <= std::ssize(line) ? core::TrimView(line.substr(first - 1, width)) : std::string_view{};
}

std::optional<int> ParseInteger(std::string_view text)
{
    return ParseNumber<int>(text);
}

std::optional<int> IntegerAt(std::string_view line, int first)
{
    return ParseInteger(Columns(line, first, FieldWidth));
}

std::optional<std::array<int, 4>> ParseCountsLine(std::string_view line)
{
    const std::array fields{IntegerAt(line, 1).value_or(-1), IntegerAt(line, 4).value_or(-1),
                            IntegerAt(line, 7).value_or(-1), IntegerAt(line, 10).value_or(0)};
    return std::min({fields[0], fields[1], fields[2]}) >= 0 ? std::optional(fields) : std::nullopt;
}

std::optional<TMolFileAtom> ParseAtomLineFixed(std::string_view line)
{
    return MakeAtom({.Coordinates = {Columns(line, 1, 10), Columns(line, 11, 10), Columns(line, 21, 10)},
                     .Symbol = Columns(line, 31, 4),
                     .MassDifference = Columns(line, 35, 2),
                     .ChargeCode = Columns(line, 37, 3),
                     .Valence = Columns(line, 49, 3),
                     .Mapping = Columns(line, 61, 3)});
}

std::optional<TMolFileAtom> ParseAtomLineFree(std::string_view line)
{
    return MakeAtom({.Coordinates = {TakeWord(line), TakeWord(line), TakeWord(line)},
                     .Symbol = TakeWord(line),
                     .MassDifference = TakeWord(line),
                     .ChargeCode = TakeWord(line)});
}

std::optional<TMolFileBond> ParseBondLine(std::string_view line, int atomCount)
{
    const auto fields = ParseCountsLine(line);
    if (!fields)
        return std::nullopt;
    const auto [first, second, typeNumber, stereo] = *fields;
    const auto type = BondTypeOf(typeNumber);
    if (!type || first == second || std::min(first, second) < 1 || std::max(first, second) > atomCount)
        return std::nullopt;
    using enum TMolBondStereo;
    return TMolFileBond{first, second, *type, OneOf(stereo, {Up, CisOrTrans, Either, Down}),
                        OneOf(IntegerAt(line, 16).value_or(0), {TMolBondTopology::Ring, TMolBondTopology::Chain})};
}

bool IsPastMolFile(std::string_view line)
{
    return line.starts_with('$') || line.starts_with('>');
}

bool IsMolFileEnd(std::string_view line)
{
    return core::EqualNoCase(core::TrimView(line), MolFileEnd);
}

std::optional<int> ParseAliasHeader(std::string_view line)
{
    return line.starts_with("A  ") ? IntegerAt(line, 4) : std::nullopt;
}

std::optional<std::string_view> ParseDataHeader(std::string_view line)
{
    const std::size_t open = line.find('<');
    if (open == std::string_view::npos || line.find('>') > open)
        return std::nullopt;
    line.remove_prefix(open + 1);
    return line.substr(0, line.find('>'));
}

bool TPropertyParser::Apply(std::string_view line)
{
    if (!line.starts_with("M  "))
        return true;
    const std::string_view kind = Columns(line, 4, FieldWidth);
    if (kind == "ALS")
        return ApplyAtomList(line);
    if (kind != "CHG" && kind != "RAD" && kind != "ISO" && kind != "RGP")
        return true;

    if ((kind == "CHG" || kind == "RAD") && !std::exchange(m_chargesSuperseded, true))
        for (TMolFileAtom& atom : m_atoms) {
            atom.Charge = 0;
            atom.Radical = TRadicalKind::None;
        }

    line.remove_prefix(std::size("M  CHG") - 1);
    const auto count = ParseInteger(TakeWord(line));
    for (int i = 0; i < count.value_or(0); ++i) {
        const int atom = ParseInteger(TakeWord(line)).value_or(0);
        const auto value = ParseInteger(TakeWord(line));
        if (atom < 1 || atom > std::ssize(m_atoms) || !value || !ApplyValue(kind, m_atoms[atom - 1], *value))
            return false;
    }
    return count.has_value();
}

bool TPropertyParser::ApplyValue(std::string_view kind, TMolFileAtom& atom, int value)
{
    const int lowest = kind == "CHG" ? -MaxCharge : 0;
    const int highest = kind == "CHG"   ? MaxCharge
                        : kind == "RAD" ? static_cast<int>(TRadicalKind::Triplet)
                                        : TMolFile::MaxCount;
    if (value < lowest || value > highest)
        return false;
    if (kind == "CHG")
        atom.Charge = value;
    else if (kind == "RAD")
        atom.Radical = static_cast<TRadicalKind>(SwapRadicalNumbering(value));
    else
        (kind == "ISO" ? atom.Isotope : atom.RGroup) = value;
    return true;
}

bool TPropertyParser::ApplyAtomList(std::string_view line)
{
    const int number = IntegerAt(line, 8).value_or(0);
    const int count = IntegerAt(line, 11).value_or(0);
    if (number < 1 || number > std::ssize(m_atoms) || count < 1)
        return false;
    std::vector<std::string> symbols;
    for (int i = 0; i < count; ++i)
        if (symbols.emplace_back(Columns(line, 17 + 4 * i, 4)).empty())
            return false;
    TMolFileAtom& atom = m_atoms[number - 1];
    atom.Symbol = "L";
    atom.List = std::move(symbols);
    atom.ListExcluded = Columns(line, 15, 1) == "T";
    return true;
}

void AppendLine(std::string& text, std::string_view line)
{
    text.append(line).append(MolLineEnd);
}

void AppendInteger(std::string& text, int value, int width)
{
    const std::string digits = std::to_string(value);
    if (std::ssize(digits) > width)
        throw core::EFail("The structure is too large for a molfile");
    text.append(width - digits.size(), ' ').append(digits);
}

void AppendHeader(std::string& text, std::string_view name, std::string_view program, std::string_view comment)
{
    for (const std::string_view line : {name, program, comment})
        AppendLine(text, TLineReader(line).PeekLine());
}

} // namespace qor::molecule
