#pragma once

#include "molecule/molfile/MolFile.h"

#include <array>

// The single lines of a molfile, which the strict and the lenient reader put together differently.
namespace qor::molecule {

inline constexpr std::string_view MolFileEnd = "M  END";
inline constexpr std::string_view SDRecordEnd = "$$$$";
inline constexpr std::string_view MolLineEnd = "\r\n";
/// The valence field says "none" with this value, as 0 means "not given".
inline constexpr int ZeroValenceCode = 15;

/// The trimmed text of `width` columns from the 1-based `first` one; short lines count as blank.
std::string_view Columns(std::string_view line, int first, int width);
std::optional<int> ParseInteger(std::string_view text);
/// The integer in the three columns from `first`.
std::optional<int> IntegerAt(std::string_view line, int first);

/// The first four fields of a counts or bond line. The first three must be 0 or more; the fourth defaults to 0.
std::optional<std::array<int, 4>> ParseCountsLine(std::string_view line);
std::optional<TMolFileAtom> ParseAtomLineFixed(std::string_view line);
/// For lines whose fields are merely separated by blanks.
std::optional<TMolFileAtom> ParseAtomLineFree(std::string_view line);
/// Nothing when the line is malformed, has an unknown type or does not join two of the atoms.
std::optional<TMolFileBond> ParseBondLine(std::string_view line, int atomCount);

/// Whether the line lies behind the molfile of an SD record or a reaction.
bool IsPastMolFile(std::string_view line);
bool IsMolFileEnd(std::string_view line);
/// The atom number of a line "A  nnn", which is followed by that atom's alias.
std::optional<int> ParseAliasHeader(std::string_view line);
/// The name in a header line such as "> <MP> (1)".
std::optional<std::string_view> ParseDataHeader(std::string_view line);

/// Applies the "M  " lines of one molfile to its atoms.
class TPropertyParser
{
public:
    explicit TPropertyParser(std::vector<TMolFileAtom>& atoms) : m_atoms(atoms) {}

    /// False for a line of a known kind that is malformed. Other lines are passed over.
    bool Apply(std::string_view line);

private:
    bool ApplyValue(std::string_view kind, TMolFileAtom& atom, int value);
    bool ApplyAtomList(std::string_view line);

    std::vector<TMolFileAtom>& m_atoms;
    bool m_chargesSuperseded = false;
};

/// Translates between the radical numbers of a molfile and `TRadicalKind`, in either direction.
constexpr int SwapRadicalNumbering(int number)
{
    return number == 1 ? 2 : number == 2 ? 1 : number;
}

void AppendLine(std::string& text, std::string_view line);
/// Right-aligned in its columns. Throws `EFail` when it needs more.
void AppendInteger(std::string& text, int value, int width = 3);
/// The name, program and comment lines that molfiles and reaction files begin with.
void AppendHeader(std::string& text, std::string_view name, std::string_view program, std::string_view comment);

} // namespace qor::molecule
