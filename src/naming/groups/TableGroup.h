#pragma once

#include "naming/groups/AbstractGroup.h"

#include <memory>
#include <optional>
#include <string>

namespace qor::naming {

/// The words of a group, in the order of the data file; an empty one is absent.
struct TGroupWords
{
    std::string Prefix;            ///< "carboxy"
    std::string Suffix;            ///< "carboxylic acid", "ol"
    std::string ChainSuffix;       ///< For a group whose carbon is counted in the parent: "oic acid".
    std::string ClassName;         ///< "anhydride", "urea"
    std::string AlternativePrefix; ///< "mercapto"
    std::string Modifier;          ///< "ester", "oxime", "chloride"
    std::string Flags;             ///< b, c, p, s and a digit; see the queries of `TTableGroup`.
    std::string AttachmentMarks;   ///< "3-25,4-30": pattern atoms and their attachment codes.
};

/// One row of the functional-group table, or a variant of one that was fitted to a match.
class TTableGroup : public TAbstractGroup
{
public:
    /// The most atoms of a pattern in the table; a variant may have more.
    static constexpr int MaxPatternAtoms = 25;

    /// Derives the attachment codes and the ranks of the nitrogens.
    TTableGroup(TMolecule pattern, int code, TGroupWords words);

    /// Throws `EFail` for a damaged pattern.
    static TTableGroup CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    bool HasChainSuffix() const { return !Words.ChainSuffix.empty(); }
    bool HasClassName() const { return !Words.ClassName.empty(); }
    /// The class name is a parent that takes prefixes, like "urea".
    bool HasPFlaggedClassName() const { return HasClassName() && HasFlag('p'); }
    /// The group is never part of the skeleton: its prefix is compulsory.
    bool HasCFlag() const { return HasFlag('c'); }
    /// The group blocks naming.
    bool HasBFlag() const { return HasFlag('b'); }
    void SetBFlag();
    /// The hydrogens that the class name cites, as in "dihydrogen phosphate"; 0 for none.
    int GroupDigitFlag() const;
    /// No substituent of the group is cited as a prefix of the parent.
    bool NoClassTwoMark() const { return Words.AttachmentMarks.find("-2") == std::string::npos; }

    bool IsEster() const { return Words.Modifier == "ester"; }
    bool IsSFlaggedEster() const { return IsEster() && HasFlag('s'); }
    /// A generic atom that stands for the alcohol part of an ester.
    bool IsEsterAttachment(int atom) const;
    /// Whether this is the monoester of an acid with several acid sites; empty when the pattern does not say.
    std::optional<bool> CheckSimpleEster() const;
    bool IsAmideGroup() const;
    bool IsAnhydride() const { return Words.ClassName == "anhydride" || Words.ClassName == "thioanhydride"; }
    /// Whether an atom of an anhydride hangs on C=O, or on C=S.
    bool IsOxoAnhydrideAtom(int atom) const { return IsAnhydrideAtom(atom, "O"); }
    bool IsThioxoAnhydrideAtom(int atom) const { return IsAnhydrideAtom(atom, "S"); }

    /// 1 to 3; patterns of a higher class are tried first.
    int SeniorityClass() const;

    /// Ranks the nitrogens. The group becomes a blocking one when their locants would be ambiguous.
    void NumberNitrogens();
    /// The one pair of nitrogens whose order the name assembly has to choose, as in N,N'-disubstituted ureas.
    std::optional<std::pair<int, int>> FindNitrogenPair() const;

    TGroupWords Words;
    int VariantCode = 0;     ///< Ranks the chalcogen analogues of one group; 0 in the table.
    std::string VariantText; ///< Ranks its halides and pseudohalides; empty for all others.

private:
    bool HasFlag(char flag) const { return Words.Flags.find(flag) != std::string::npos; }
    bool IsAnhydrideAtom(int atom, TElementCode chalcogen) const;
    void ApplyMarkList();
};

/// Detected groups share the rows of the table, and the variants that were made for them.
using TTableGroupRef = std::shared_ptr<const TTableGroup>;

} // namespace qor::naming
