#include "naming/text/RetainedNames.h"

#include "naming/state/Preferences.h"
#include "naming/tables/Replacements.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"

#include <algorithm>

namespace qor::naming {

namespace {

constexpr std::size_t Absent = std::string_view::npos;

/// What a suffix becomes on the stem of a retained acid.
enum class TDerivative
{
    Acid,
    BareAcid,
    BareThioAcid,
    Aldehyde,
    Ester,
    Nitrile,
    Amide,
    Hydrazide,
    Acyl
};

std::string_view RingAldehydeSuffix()
{
    return IsCASMode() ? "carboxaldehyde" : "carbaldehyde";
}

std::optional<TDerivative> DerivativeOfSuffix(std::string_view suffix)
{
    const struct
    {
        std::string_view OnChain;
        std::string_view OnRing;
        TDerivative Derivative;
    } suffixes[] = {
        {"oic acid", "carboxylic acid", TDerivative::Acid},
        {"oic", "carboxylic", TDerivative::BareAcid},
        {"thioic", "carbothioic", TDerivative::BareThioAcid},
        {"al", RingAldehydeSuffix(), TDerivative::Aldehyde},
        {"oate", "carboxylate", TDerivative::Ester},
        {"nitrile", "carbonitrile", TDerivative::Nitrile},
        {"amide", "carboxamide", TDerivative::Amide},
        {"ohydrazide", "carbohydrazide", TDerivative::Hydrazide},
        {"oyl", "carbonyl", TDerivative::Acyl},
    };
    for (const auto& row : suffixes)
        if (suffix == row.OnChain || suffix == row.OnRing)
            return row.Derivative;
    return std::nullopt;
}

/// "benzoic" gives "benz", "acetic" gives "acet".
std::string AcidRoot(std::string_view acid)
{
    const std::string root = DropIc(acid);
    return root.ends_with('o') ? ElideFinalLetter(root) : root;
}

/// The acyl groups of the simplest acids end in "yl", all others in "oyl".
std::string AcylOfAcid(std::string_view acid)
{
    const std::string root = AcidRoot(acid);
    const auto endsRoot = [&](std::string_view simple) { return root.ends_with(simple); };
    constexpr std::string_view simpleRoots[] = {"form", "acet",  "propion", "butyr",
                                                "oxal", "malon", "succin",  "glutar"};
    return root + (std::ranges::any_of(simpleRoots, endsRoot) ? "yl" : "oyl");
}

std::string DeriveFromAcid(const std::string& acid, TDerivative derivative)
{
    switch (derivative) {
    case TDerivative::Acid:
        return acid + " acid";
    case TDerivative::BareAcid:
        break;
    case TDerivative::BareThioAcid:
        return (StartsWithLocantOrMark(acid) ? "thio-" : "thio") + acid;
    case TDerivative::Aldehyde:
        return AcidRoot(acid) + "aldehyde";
    case TDerivative::Ester:
        return DropIc(acid) + "ate";
    case TDerivative::Nitrile:
        return acid.ends_with("propionic") ? acid.substr(0, acid.rfind("nic")) + "nitrile"
                                           : AcidRoot(acid) + "onitrile";
    case TDerivative::Amide:
        return AcidRoot(acid) + "amide";
    case TDerivative::Hydrazide:
        return AcidRoot(acid) + "ohydrazide";
    case TDerivative::Acyl:
        return AcylOfAcid(acid);
    }
    return acid;
}

bool Take(std::string& name, std::optional<std::string> replacement)
{
    if (replacement)
        name = std::move(*replacement);
    return replacement.has_value();
}

std::string ReplacementOrSame(int kind, std::string_view name)
{
    return ReplacementLookup(kind, name).value_or(std::string(name));
}

std::optional<std::string> LookUpWithSuffixes(int kind, const std::string& parent, std::string_view middle, int count)
{
    return ReplacementLookup(kind, parent + std::string(middle) + MultiplyingPrefix(count));
}

std::string ReplaceCyclohexatriene(std::string_view name, const std::string& ending, std::string_view retained)
{
    std::string result(name);
    if (result.find("cyclohexa") == Absent)
        return result;
    for (const std::string locants : {"1,3,5", "2,4,6"}) {
        if (Preferences().LocantsBeforeName) {
            const std::string form = locants + "-cyclohexa" + ending;
            result = ReplaceAll(ReplaceAll(result, "-" + form, retained), form, retained);
        } else {
            result = ReplaceAll(result, "cyclohexa-" + locants + "-" + ending, retained);
        }
    }
    return result;
}

/// An index name is cited heading first, up to ", ".
std::string_view Heading(std::string_view name)
{
    return IsCASMode() ? name.substr(0, name.find(", ")) : name;
}

struct TDescribedName
{
    std::string_view Descriptor; ///< With its parentheses; empty when there is none.
    std::string_view Rest;
};

TDescribedName SplitDescriptor(std::string_view name)
{
    if (IsCASMode()) {
        const std::size_t comma = name.find(", (");
        if (comma == Absent || !name.ends_with(")-"))
            return {{}, name};
        name.remove_suffix(1);
        return {name.substr(comma + 2), name.substr(0, comma)};
    }
    const std::size_t close = name.find(')');
    if (!name.starts_with('(') || close == Absent)
        return {{}, name};
    const std::string_view rest = name.substr(close + 1);
    return {name.substr(0, close + 1), rest.substr(rest.starts_with('-') ? 1 : 0)};
}

std::optional<std::string> AminoAcidOfKind(int kind, const TDescribedName& name, std::string_view descriptorOfL,
                                           std::string_view descriptorOfD)
{
    const std::optional<std::string> retained = ReplacementLookup(kind, name.Rest);
    if (!retained || name.Descriptor.empty())
        return retained;
    if (name.Descriptor != descriptorOfL && name.Descriptor != descriptorOfD)
        return std::nullopt;
    return (name.Descriptor == descriptorOfL ? "L-" : "D-") + *retained;
}

/// The acid is the last word of an ester or salt, and the whole of any other name.
bool ApplyRetainedAcid(std::string& name, std::string_view stem, TDerivative derivative)
{
    const std::size_t blank = derivative == TDerivative::Ester ? stem.rfind(' ') : Absent;
    const std::string lead(stem.substr(0, blank == Absent ? 0 : blank + 1));
    const std::optional<std::string> acid = ReplacementLookup(ReplKind::AcidOfWholeName, stem.substr(lead.size()));
    if (acid)
        name = lead + DeriveFromAcid(*acid, derivative);
    return acid.has_value();
}

} // namespace

std::string BenzeneForm(std::string_view name)
{
    return ReplaceCyclohexatriene(name, "triene", "benzene");
}

std::string PhenylForm(std::string_view name)
{
    return ReplaceCyclohexatriene(name, "trienyl", "phenyl");
}

std::string ParentRetainedName(std::string_view name)
{
    const std::string benzene = BenzeneForm(name);
    return benzene != name ? benzene : ReplacementOrSame(ReplKind::Parent, name);
}

std::string SubstituentRetainedName(std::string_view name)
{
    const std::string phenyl = PhenylForm(name);
    return phenyl != name ? phenyl : ReplacementOrSame(ReplKind::Substituent, name);
}

bool FormRetainedSuffixName(std::string& parent, std::string_view middle, std::string_view suffix, int count)
{
    const std::string located = parent + std::string(middle);
    if (parent.empty() || (Preferences().NoRetainedNames && located != "benzene" && located != "ethane"))
        return false;
    if (suffix == "ol")
        return AlcoholRetainedName(parent, middle, count);
    if (suffix == "one")
        return KetoneRetainedName(parent, middle, count);
    if (suffix == "amine")
        return !IsCASMode() && located == "benzene" && count == 1 && Take(parent, "aniline");

    const std::optional<TDerivative> derivative = DerivativeOfSuffix(suffix);
    if (!derivative)
        return false;
    // A chain of the table includes the carbon of the group: ethanecarboxylic acid is not acetic acid.
    const bool besideChain = suffix.starts_with("carb") && middle.empty() && !parent.ends_with("benzene");
    const std::optional<std::string> acid = LookUpWithSuffixes(ReplKind::AcidOfParent, parent, middle, count);
    if (!acid || besideChain || (derivative == TDerivative::BareThioAcid && count > 1))
        return false;
    parent = DeriveFromAcid(*acid, *derivative);
    return true;
}

bool KetoneRetainedName(std::string& parent, std::string_view middle, int count)
{
    return Take(parent, LookUpWithSuffixes(ReplKind::Ketone, parent, middle, count));
}

bool AlcoholRetainedName(std::string& parent, std::string_view middle, int count)
{
    return Take(parent, LookUpWithSuffixes(ReplKind::Alcohol, parent, middle, count));
}

std::string AcidStem(std::string_view text)
{
    return ReplacementOrEmpty(ReplKind::AcidOfParent, text);
}

TSuffixClass SplitSuffix(std::string_view name, std::string& stem)
{
    using enum TSuffixClass;
    const std::pair<std::string_view, TSuffixClass> endings[] = {{"oic acid", Acid},
                                                                 {"carboxylic acid", Acid},
                                                                 {"ic acid", Acid},
                                                                 {"al", Aldehyde},
                                                                 {RingAldehydeSuffix(), Aldehyde},
                                                                 {"aldehyde", Aldehyde},
                                                                 {"carboxylate", Ester},
                                                                 {"oate", Ester},
                                                                 {"ate", Ester},
                                                                 {"carbonitrile", Nitrile},
                                                                 {"nitrile", Nitrile},
                                                                 {"carboxamide", Amide},
                                                                 {"amide", Amide}};
    for (const auto& [ending, suffixClass] : endings)
        if (name.ends_with(ending)) {
            stem = name.substr(0, name.size() - ending.size());
            return suffixClass;
        }
    stem = name;
    return None;
}

bool ApplyStereoRetainedName(std::string& name)
{
    const std::string_view heading = Heading(name);
    if (!heading.ends_with("ol") && !heading.ends_with("al") && !heading.ends_with("one"))
        return false;
    const bool described = IsCASMode() ? name.ends_with(")-") : !SplitDescriptor(name).Descriptor.empty();
    return described && Take(name, ReplacementLookup(ReplKind::StereoName, name));
}

bool ApplyAminoAcidName(std::string& name)
{
    if (!Heading(name).ends_with("ic acid"))
        return false;
    const TDescribedName described = SplitDescriptor(name);
    return Take(name, ReplacementLookup(ReplKind::WholeAcid, name)) ||
           Take(name, AminoAcidOfKind(ReplKind::AminoAcid, described, "(2%{S})", "(2%{R})")) ||
           Take(name, AminoAcidOfKind(ReplKind::TwoCentreAminoAcid, described, "(2%{S},3%{S})", "(2%{R},3%{R})"));
}

bool ApplyRetainedWholeName(std::string& name)
{
    if (ApplyStereoRetainedName(name) || ApplyAminoAcidName(name))
        return true;
    std::string stem;
    switch (SplitSuffix(name, stem)) {
    case TSuffixClass::Acid:
        return ApplyRetainedAcid(name, stem, TDerivative::Acid);
    case TSuffixClass::Aldehyde:
        return ApplyRetainedAcid(name, stem, TDerivative::Aldehyde);
    case TSuffixClass::Ester:
        return ApplyRetainedAcid(name, stem, TDerivative::Ester);
    case TSuffixClass::Nitrile:
        return ApplyRetainedAcid(name, stem, TDerivative::Nitrile);
    case TSuffixClass::Amide:
        return ApplyRetainedAcid(name, stem, TDerivative::Amide);
    case TSuffixClass::None:
        break;
    }
    return Take(name, ReplacementLookup(ReplKind::WholeName, name));
}

std::string AcylName(std::string_view substituent, std::string_view suffix)
{
    if (suffix == "oyl" && substituent == "ethyl")
        return "acetyl";
    if (suffix == "oyl" && substituent == (Preferences().LocantsBeforeName ? "2-propenyl" : "prop-2-enyl"))
        return "acryloyl";
    if (!substituent.ends_with("yl"))
        return std::string(substituent);

    std::string name(substituent.substr(0, substituent.size() - 2));
    if (!name.ends_with("en") && !name.ends_with("yn"))
        name += "an";
    if (!StartsWithVowel(suffix))
        name += 'e';
    return name.append(suffix);
}

std::string NameRuleList(std::string_view name)
{
    return ReplacementOrEmpty(ReplKind::RuleList, name);
}

std::string ChainRetainedName(std::string_view name)
{
    return ReplacementOrSame(ReplKind::Chain, name);
}

std::string ChainRetainedNameByFlag(std::string_view name, bool flag)
{
    return ReplacementOrSame(flag ? ReplKind::FlaggedChain : ReplKind::UnflaggedChain, name);
}

} // namespace qor::naming
