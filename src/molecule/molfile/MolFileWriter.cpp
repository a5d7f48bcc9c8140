#include "lib/core/Exceptions.h"
#include "lib/core/Strings.h"
#include "molecule/molfile/MolFile.h"
#include "molecule/molfile/MolLines.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <functional>

namespace qor::molecule {
namespace {

void AppendIntegers(std::string& text, std::initializer_list<int> values)
{
    for (const int value : values)
        AppendInteger(text, value);
}

void AppendCoordinate(std::string& text, double value)
{
    constexpr int Decimals = 4;
    constexpr double RoundsToZero = 0.00005;
    std::array<char, 10> field{};
    const auto [end, error] = std::to_chars(field.begin(), field.end(), std::abs(value) < RoundsToZero ? 0.0 : value,
                                            std::chars_format::fixed, Decimals);
    if (error != std::errc{} || !std::isfinite(value))
        throw core::EFail("The coordinates do not fit a molfile");
    text.append(field.end() - end, ' ').append(field.begin(), end);
}

/// For readers that know no property lines.
int ChargeCodeOf(const TMolFileAtom& atom)
{
    constexpr int RadicalCode = 4;
    if (atom.Charge == 0)
        return atom.Radical == TRadicalKind::Doublet ? RadicalCode : 0;
    return std::abs(atom.Charge) < RadicalCode ? RadicalCode - atom.Charge : 0;
}

void AppendAtom(std::string& text, const TMolFileAtom& atom)
{
    constexpr int SymbolWidth = 3;
    for (const double coordinate : {atom.X, atom.Y, atom.Z})
        AppendCoordinate(text, coordinate);
    text += ' ' + core::PadRightBlanks(atom.Symbol.substr(0, SymbolWidth), SymbolWidth) + " 0";
    const int valence = atom.Valence == 0 ? ZeroValenceCode : atom.Valence.value_or(0);
    AppendIntegers(text, {ChargeCodeOf(atom), 0, 0, 0, valence, 0, 0, 0, atom.Mapping, 0, 0});
    text += MolLineEnd;
}

void AppendBond(std::string& text, const TMolFileBond& bond)
{
    AppendIntegers(text, {bond.First, bond.Second, static_cast<int>(bond.Type), static_cast<int>(bond.Stereo), 0,
                          static_cast<int>(bond.Topology), 0});
    text += MolLineEnd;
}

/// Lines of up to eight atoms, for those whose value is not 0.
template <typename Value>
void AppendProperty(std::string& text, std::string_view head, const std::vector<TMolFileAtom>& atoms, Value valueOf)
{
    constexpr int EntriesPerLine = 8;
    constexpr int EntryWidth = 4;
    std::vector<std::pair<int, int>> entries;
    for (int number = 1; number <= std::ssize(atoms); ++number)
        if (const int value = std::invoke(valueOf, atoms[number - 1]); value != 0)
            entries.emplace_back(number, value);

    for (int first = 0; first < std::ssize(entries); first += EntriesPerLine) {
        const int count = std::min<int>(EntriesPerLine, std::ssize(entries) - first);
        text += head;
        AppendInteger(text, count);
        for (int i = first; i < first + count; ++i) {
            AppendInteger(text, entries[i].first, EntryWidth);
            AppendInteger(text, entries[i].second, EntryWidth);
        }
        text += MolLineEnd;
    }
}

void AppendLabels(std::string& text, int number, const TMolFileAtom& atom)
{
    constexpr int ListSymbolWidth = 4;
    if (!atom.Alias.empty()) {
        text += "A  ";
        AppendInteger(text, number);
        text += MolLineEnd;
        AppendLine(text, TLineReader(atom.Alias).PeekLine());
    }
    if (!atom.List.empty()) {
        text += "M  ALS ";
        AppendIntegers(text, {number, static_cast<int>(atom.List.size())});
        text += atom.ListExcluded ? " T " : " F ";
        for (const std::string& symbol : atom.List)
            text += core::PadRightBlanks(symbol, ListSymbolWidth);
        text += MolLineEnd;
    }
}

} // namespace

std::string TMolFile::Text() const
{
    std::string text;
    const bool spatial = std::ranges::any_of(Atoms, [](const TMolFileAtom& atom) { return atom.Z != 0; });
    AppendHeader(text, Name, spatial ? "  Vardex            3D" : "  Vardex            2D", Comment);
    AppendIntegers(text, {static_cast<int>(Atoms.size()), static_cast<int>(Bonds.size()), 0, 0, Chiral, 0, 0, 0, 0, 0});
    AppendLine(text, "999 V2000");

    for (const TMolFileAtom& atom : Atoms)
        AppendAtom(text, atom);
    for (const TMolFileBond& bond : Bonds)
        AppendBond(text, bond);

    for (int number = 1; number <= std::ssize(Atoms); ++number)
        AppendLabels(text, number, Atoms[number - 1]);
    AppendProperty(text, "M  CHG", Atoms, &TMolFileAtom::Charge);
    AppendProperty(text, "M  RAD", Atoms,
                   [](const TMolFileAtom& atom) { return SwapRadicalNumbering(static_cast<int>(atom.Radical)); });
    AppendProperty(text, "M  ISO", Atoms, &TMolFileAtom::Isotope);
    AppendProperty(text, "M  RGP", Atoms, &TMolFileAtom::RGroup);
    AppendLine(text, MolFileEnd);
    return text;
}

void TMolFile::Write(std::string& text) const
{
    text += Text();
}

} // namespace qor::molecule
