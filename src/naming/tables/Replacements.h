#pragma once

#include "naming/state/Messages.h"
#include "naming/tables/DataFile.h"

#include <span>
#include <vector>

namespace qor::naming {

/// What the entries of the replacement table are for; data/naming/replacements.txt shows their forms.
namespace ReplKind {
inline constexpr int Parent = 2;
inline constexpr int Substituent = 4;
inline constexpr int AcidOfParent = 5;
inline constexpr int AcidOfWholeName = 6;
inline constexpr int StereoName = 7;
inline constexpr int AminoAcid = 8;
inline constexpr int WholeAcid = 9;
inline constexpr int TwoCentreAminoAcid = 10;
inline constexpr int WholeName = 11;
inline constexpr int Ketone = 12;
inline constexpr int Alcohol = 13;
inline constexpr int RuleList = 14;
inline constexpr int Chain = 15;
inline constexpr int FlaggedChain = 16;
inline constexpr int UnflaggedChain = 17;
inline constexpr int FirstContraction = 18;
inline constexpr int LastContraction = 22;
inline constexpr int CASRingParent = 23;
inline constexpr int FirstCASEsterCode = 25;
inline constexpr int SecondCASEsterCode = 26;
inline constexpr int BenzoName = 27;
inline constexpr int FirstSubstitutedAcid = 28;
inline constexpr int SecondSubstitutedAcid = 29;
inline constexpr int SaturatedRing = 30;
inline constexpr int AdductPartner = 31;
inline constexpr int Sugar = 32;
inline constexpr int FirstSpecialEster = 33;
inline constexpr int SecondSpecialEster = 34;
inline constexpr int Bridge = 35;
inline constexpr int Count = 256;
} // namespace ReplKind

inline constexpr TDataFile IUPACReplacementFile{"IUREPL.DAT", 2, Msg::IUPACReplacementsMissing,
                                                Msg::IUPACReplacementsOld, true};
inline constexpr TDataFile CASReplacementFile{"CASREPL.DAT", 2, Msg::CASReplacementsMissing, Msg::CASReplacementsOld,
                                              true};

struct TReplItem
{
    int Kind = 0;
    std::string From;
    std::string To;

    static TReplItem CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

/// The rules that apply to a range of numbers.
struct TRuleItem
{
    int Low = 0;
    int High = 0;
    std::string Text;

    static TRuleItem CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

class TReplTable
{
public:
    TReplTable() = default;
    /// Groups the items by kind, keeping their order within it.
    explicit TReplTable(std::vector<TReplItem> items);

    /// The index of kinds and the entries.
    static TReplTable CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    std::span<const TReplItem> Entries(int kind) const;

private:
    std::vector<TReplItem> m_items;
    std::array<int, ReplKind::Count> m_firstOfKind{}; ///< For kinds from 2 on, 0 means that there is no entry.
};

/// Ordered by `Low`, then `High`.
using TRulesTable = std::vector<TRuleItem>;

/// The content of a replacement file after its header.
struct TReplacementTables
{
    TReplTable Replacements;
    TRulesTable Rules;

    static TReplacementTables CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

/// Loads the tables of the current mode once; false leaves a message. Every lookup below begins with it.
bool LoadReplacementTables();

/// A leading part that ends with ">" is no part of the key and stays in front of the result.
std::optional<std::string> ReplacementLookup(int kind, std::string_view name);
std::string ReplacementOrEmpty(int kind, std::string_view name);
/// Whether the text is the result of some entry.
bool IsReplacementTarget(int kind, std::string_view text);

std::span<const TReplItem> ReplacementEntries(int kind);
int ReplacementCount(int kind);
/// Counted from 1; null beyond the entries of the kind.
const TReplItem* ReplacementEntry(int kind, int index);

/// The text of the first range that holds the number; empty when none does.
std::string RuleText(int number);

} // namespace qor::naming
