#pragma once

#include "molecule/Position.h"
#include "molecule/molfile/LineReader.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace qor::molecule {

/// Numbered as the editor and its streams number them; molfiles swap the first two.
enum class TRadicalKind : std::uint8_t
{
    None,
    Doublet,
    Singlet,
    Triplet
};

/// How much of an atom's valence the radical takes.
constexpr int RadicalValence(TRadicalKind radical)
{
    return radical == TRadicalKind::None ? 0 : radical == TRadicalKind::Doublet ? 1 : 2;
}

enum class TMolBondType
{
    Single = 1,
    Double = 2,
    Triple = 3,
    Aromatic = 4,
    SingleOrDouble = 5,
    SingleOrAromatic = 6,
    DoubleOrAromatic = 7,
    Any = 8,
    Coordinating = 98, ///< From the first atom to the second.
    CoordinatingReversed = 99
};

/// A wedge is narrow at the bond's first atom.
enum class TMolBondStereo
{
    None = 0,
    Up = 1,
    CisOrTrans = 3,
    Either = 4,
    Down = 6
};

enum class TMolBondTopology
{
    Either = 0,
    Ring = 1,
    Chain = 2
};

struct TMolFileAtom
{
    /// Molfiles have y pointing up and the page has it pointing down; without the flip every R becomes an S.
    TPosition PagePosition() const { return {static_cast<float>(X), static_cast<float>(-Y), static_cast<float>(Z)}; }
    void SetPagePosition(double x, double y, double z = 0);

    /// What a drawing shows in place of an element symbol: the alias, "R2", "[N,O]", "not[N,O]" or a symbol that
    /// is no element. Empty for a plain atom.
    std::string Label() const;
    /// The reverse of `Label`. R groups get their own form and, when asked, query atoms too; any other text
    /// becomes the alias of the atom, whose symbol stays when it is an element's.
    void SetLabel(std::string_view label, bool queryAtoms);

    // As in the file: y points up.
    double X = 0;
    double Y = 0;
    double Z = 0;
    std::string Symbol = "C"; ///< An element, or "L" for a list, "R#" for an R group, "A", "Q", "*", ...
    int Charge = 0;
    TRadicalKind Radical = TRadicalKind::None;
    int Isotope = 0;            ///< The mass number; 0 for the natural mixture.
    std::optional<int> Valence; ///< Bonds and hydrogens together, when the file says so.
    int Mapping = 0;            ///< Pairs the atoms of a reaction's two sides.
    int RGroup = 0;
    std::string Alias;
    std::vector<std::string> List; ///< The elements that a list atom may be.
    bool ListExcluded = false;     ///< Or may not be.
};

struct TMolFileBond
{
    int First = 0; ///< Atom numbers are 1-based.
    int Second = 0;
    TMolBondType Type = TMolBondType::Single;
    TMolBondStereo Stereo = TMolBondStereo::None;
    TMolBondTopology Topology = TMolBondTopology::Either;

    bool IsQuery() const { return Type >= TMolBondType::SingleOrDouble && Type <= TMolBondType::Any; }
};

/// The contents of an MDL molfile, V2000.
struct TMolFile
{
    /// The format counts atoms and bonds in three digits.
    static constexpr int MaxCount = 999;

    /// Reads up to and including "M  END". Throws `EFail` when the text is no valid molfile.
    static TMolFile CreateFromText(TLineReader& reader);
    static TMolFile CreateFromText(std::string_view text);

    /// Appends the molfile. Throws `EFail`, before appending, when a count or coordinate does not fit its columns.
    void Write(std::string& text) const;
    std::string Text() const;

    std::string Name;
    std::string Comment;
    bool Chiral = false; ///< The wedges show one enantiomer, not just relative configuration.
    std::vector<TMolFileAtom> Atoms;
    std::vector<TMolFileBond> Bonds;
};

} // namespace qor::molecule
