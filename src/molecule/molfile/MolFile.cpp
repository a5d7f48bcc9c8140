#include "molecule/molfile/MolFile.h"

#include "lib/core/Exceptions.h"
#include "lib/core/Strings.h"
#include "molecule/Elements.h"
#include "molecule/molfile/MolLines.h"

#include <algorithm>

namespace qor::molecule {
namespace {

constexpr std::string_view ExcludedPrefix = "not";

void Require(bool valid)
{
    if (!valid)
        throw core::EFail("The molfile is invalid");
}

template <typename Value>
Value Required(std::optional<Value> value)
{
    Require(value.has_value());
    return std::move(*value);
}

TMolFileAtom ReadAtom(TLineReader& reader)
{
    const std::string_view line = reader.ReadLine();
    std::optional<TMolFileAtom> atom = ParseAtomLineFixed(line);
    // A line that is merely separated by blanks can put parts of two fields into the symbol's columns.
    if (!atom || atom->Symbol.find(' ') != std::string::npos)
        atom = ParseAtomLineFree(line);
    return Required(std::move(atom));
}

bool HasRepeatedBond(const std::vector<TMolFileBond>& bonds)
{
    std::vector<std::pair<int, int>> ends;
    ends.reserve(bonds.size());
    for (const TMolFileBond& bond : bonds)
        ends.emplace_back(std::minmax(bond.First, bond.Second));
    std::ranges::sort(ends);
    return std::ranges::adjacent_find(ends) != ends.end();
}

/// The older form of an atom list, "  3 F    2   7   8", which gives atomic numbers.
void ApplyListLine(std::string_view line, std::vector<TMolFileAtom>& atoms)
{
    const int number = IntegerAt(line, 1).value_or(0);
    Require(number >= 1 && number <= std::ssize(atoms));
    TMolFileAtom& atom = atoms[number - 1];
    atom.Symbol = "L";
    atom.ListExcluded = Columns(line, 5, 1) == "T";
    for (int i = 0, count = Required(ParseInteger(Columns(line, 10, 1))); i < count; ++i) {
        const TElement* element = TElementCollection::ByNumber(IntegerAt(line, 12 + 4 * i).value_or(0));
        Require(element != nullptr);
        atom.List.emplace_back(element->Symbol);
    }
}

/// The oldest files have no end line; a newer one that just stops was cut short.
void ReadProperties(TLineReader& reader, std::vector<TMolFileAtom>& atoms, bool endLineRequired)
{
    TPropertyParser properties(atoms);
    while (!reader.AtEnd() && !IsPastMolFile(reader.PeekLine())) {
        const std::string_view line = reader.ReadLine();
        if (IsMolFileEnd(line))
            return;
        if (const auto atom = ParseAliasHeader(line)) {
            Require(*atom >= 1 && *atom <= std::ssize(atoms));
            atoms[*atom - 1].Alias = core::TrimView(reader.ReadLine());
        } else if (line.starts_with("G  ")) {
            reader.ReadLine(); // The name of a group, which could be mistaken for anything.
        } else {
            Require(properties.Apply(line));
        }
    }
    Require(!endLineRequired || !reader.AtEnd());
}

/// The symbols of "[N,O]"; none when the text is no list of elements.
std::vector<std::string> ParseAtomList(std::string_view text)
{
    if (!text.starts_with('[') || !text.ends_with(']'))
        return {};
    std::vector<std::string> symbols;
    for (text.remove_prefix(1); !text.empty();) {
        const std::size_t length = std::min(text.find(','), text.size() - 1);
        const TElement* element = TElementCollection::FindBySymbol(core::TrimView(text.substr(0, length)));
        if (!element)
            return {};
        symbols.emplace_back(element->Symbol);
        text.remove_prefix(length + 1);
    }
    return symbols;
}

} // namespace

void TMolFileAtom::SetPagePosition(double x, double y, double z)
{
    X = x;
    Y = -y;
    Z = z;
}

std::string TMolFileAtom::Label() const
{
    if (!Alias.empty())
        return Alias;
    if (!List.empty()) {
        std::string label(ListExcluded ? ExcludedPrefix : "");
        for (const std::string& symbol : List)
            label += (&symbol == &List.front() ? "[" : ",") + symbol;
        return label + "]";
    }
    if (Symbol == "R#")
        return RGroup > 0 ? "R" + std::to_string(RGroup) : "R";
    return TElementCollection::FindBySymbol(Symbol) ? "" : Symbol;
}

void TMolFileAtom::SetLabel(std::string_view label, bool queryAtoms)
{
    constexpr int MaxRGroup = 32;
    if (label.empty())
        return;
    const bool excluded = core::EqualNoCase(label.substr(0, ExcludedPrefix.size()), ExcludedPrefix);
    std::vector<std::string> symbols =
        ParseAtomList(core::TrimView(label.substr(excluded ? ExcludedPrefix.size() : 0)));
    const int group = label[0] == 'R' ? ParseInteger(label.substr(1)).value_or(0) : 0;

    if (group >= 1 && group <= MaxRGroup) {
        Symbol = "R#";
        RGroup = group;
    } else if (label == "R" || label == "X" || label == "*" || (queryAtoms && (label == "A" || label == "Q"))) {
        Symbol = label;
    } else if (queryAtoms && !symbols.empty()) {
        Symbol = "L";
        List = std::move(symbols);
        ListExcluded = excluded;
    } else {
        Alias = label;
        if (!TElementCollection::FindBySymbol(Symbol))
            Symbol = "R";
    }
}

TMolFile TMolFile::CreateFromText(TLineReader& reader)
{
    TMolFile file;
    file.Name = core::TrimTrailing(reader.ReadLine());
    reader.ReadLine();
    file.Comment = core::TrimTrailing(reader.ReadLine());

    const std::string_view counts = reader.ReadLine();
    const int atomCount = Required(IntegerAt(counts, 1));
    const int bondCount = Required(IntegerAt(counts, 4));
    const int listCount = IntegerAt(counts, 7).value_or(0);
    Require(atomCount >= 0 && bondCount >= 0 && core::PosNoCase("V3000", counts) == 0);
    file.Chiral = IntegerAt(counts, 13) == 1;

    file.Atoms.reserve(atomCount);
    for (int i = 0; i < atomCount; ++i)
        file.Atoms.push_back(ReadAtom(reader));
    file.Bonds.reserve(bondCount);
    for (int i = 0; i < bondCount; ++i)
        file.Bonds.push_back(Required(ParseBondLine(reader.ReadLine(), atomCount)));
    Require(!HasRepeatedBond(file.Bonds));
    // Some programs count their "M  ALS" lines here without writing the older lines.
    for (int i = 0; i < listCount && IntegerAt(reader.PeekLine(), 1); ++i)
        ApplyListLine(reader.ReadLine(), file.Atoms);
    ReadProperties(reader, file.Atoms, core::PosNoCase("V2000", counts) > 0);
    return file;
}

TMolFile TMolFile::CreateFromText(std::string_view text)
{
    TLineReader reader(text);
    return CreateFromText(reader);
}

} // namespace qor::molecule
