#pragma once

#include <string>
#include <string_view>

// Retained names in place of systematic ones. What answers false has changed nothing.
namespace qor::naming {

/// Every cyclohexatriene becomes "benzene", every cyclohexatrienyl "phenyl".
std::string BenzeneForm(std::string_view name);
std::string PhenylForm(std::string_view name);
/// The same, or else the name that the replacement table has, or else the name itself.
std::string ParentRetainedName(std::string_view name);
std::string SubstituentRetainedName(std::string_view name);

/// Makes `parent` the retained name of parent and `count` suffixes: "ethane" and "oic acid" give "acetic acid".
/// `middle` is what stands between the two in the systematic name, the locants.
bool FormRetainedSuffixName(std::string& parent, std::string_view middle, std::string_view suffix, int count);
bool KetoneRetainedName(std::string& parent, std::string_view middle, int count);
bool AlcoholRetainedName(std::string& parent, std::string_view middle, int count);
/// "ethane" gives "acetic"; empty when there is none.
std::string AcidStem(std::string_view text);

enum class TSuffixClass
{
    None = 0,
    Acid = 1,
    Aldehyde = 2,
    Ester = 3,
    Nitrile = 4,
    Amide = 5
};

/// `stem` gets the name without the suffix.
TSuffixClass SplitSuffix(std::string_view name, std::string& stem);

bool ApplyStereoRetainedName(std::string& name);
bool ApplyAminoAcidName(std::string& name);
/// Tries those two, then the retained acids with their derivatives, then the other whole names.
bool ApplyRetainedWholeName(std::string& name);

/// "propyl" and "oyl" give "propanoyl".
std::string AcylName(std::string_view substituent, std::string_view suffix);

/// The rules that a name fragment follows, as "rule,number;rule,number"; empty when none are listed.
std::string NameRuleList(std::string_view name);
/// These answer the name itself when it has no retained form.
std::string ChainRetainedName(std::string_view name);
std::string ChainRetainedNameByFlag(std::string_view name, bool flag);

} // namespace qor::naming
