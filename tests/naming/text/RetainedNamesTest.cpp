#include "naming/text/RetainedNames.h"

#include "naming/state/Preferences.h"

#include <gtest/gtest.h>

namespace qor::naming {
namespace {

/// Empty when there is no retained name.
std::string Joined(const std::string& parent, const char* middle, const char* suffix, int count = 1)
{
    std::string name = parent;
    if (FormRetainedSuffixName(name, middle, suffix, count))
        return name;
    EXPECT_EQ(name, parent);
    return {};
}

TEST(RetainedNames, ReplaceParentsAndSubstituents)
{
    EXPECT_EQ(ParentRetainedName("cyclohexa-1,3,5-triene"), "benzene");
    EXPECT_EQ(ParentRetainedName("1,3,5-cyclohexatriene"), "1,3,5-cyclohexatriene");
    EXPECT_EQ(ParentRetainedName("<(1%{S})>tricyclo[3.3.1.1^{3,7}]decane"), "<(1%{S})>adamantane");
    EXPECT_EQ(SubstituentRetainedName("ethenyl"), "vinyl");
    EXPECT_EQ(ChainRetainedName("diazane"), "hydrazine");
    EXPECT_EQ(ChainRetainedNameByFlag("phosphane", true), "phosphine");
    EXPECT_EQ(ChainRetainedNameByFlag("phosphane", false), "phosphane");

    const TPreferenceScope scope;
    Preferences().LocantsBeforeName = true;
    EXPECT_EQ(PhenylForm("1,1'-bi-2,4,6-cyclohexatrienyl"), "1,1'-biphenyl");
}

TEST(RetainedNames, JoinParentAndSuffix)
{
    const struct
    {
        const char* Parent;
        const char* Middle;
        const char* Suffix;
        int Count;
        const char* Name;
    } cases[] = {{"ethane", "", "oic acid", 1, "acetic acid"},
                 {"ethane", "", "oate", 1, "acetate"},
                 {"ethane", "", "nitrile", 1, "acetonitrile"},
                 {"ethane", "", "oyl", 1, "acetyl"},
                 {"ethane", "", "oyl", 2, "oxalyl"},
                 {"methane", "", "oyl", 1, "formyl"},
                 {"ethane", "", "thioic", 1, "thioacetic"},
                 {"ethane", "", "thioic", 2, ""},
                 {"ethane", "", "carboxylic acid", 1, ""},
                 {"butane", "", "amide", 2, "succinamide"},
                 {"pentane", "", "oic acid", 1, ""},
                 {"benzene", "", "carboxylate", 1, "benzoate"},
                 {"benzene", "", "carbaldehyde", 1, "benzaldehyde"},
                 {"benzene", "", "carbohydrazide", 1, "benzohydrazide"},
                 {"benzene", "", "carbonyl", 1, "benzoyl"},
                 {"benzene", "-1,4-", "carboxylic acid", 2, "terephthalic acid"},
                 {"furan", "-2-", "carbothioic", 1, "thio-2-furoic"},
                 {"benzene", "", "ol", 1, "phenol"},
                 {"benzene", "", "amine", 1, "aniline"},
                 {"benzene", "", "amine", 6, ""},
                 {"benzene", "", "thiol", 1, ""},
                 {"propane", "-2-", "one", 1, "acetone"}};
    for (const auto& row : cases)
        EXPECT_EQ(Joined(row.Parent, row.Middle, row.Suffix, row.Count), row.Name) << row.Parent << ' ' << row.Suffix;
}

TEST(RetainedNames, FollowModeAndPreferences)
{
    const TPreferenceScope cas(TNamingMode::CAS);
    EXPECT_EQ(Joined("benzene", "", "amine"), "");
    EXPECT_EQ(Joined("benzene", "", "carboxaldehyde"), "benzaldehyde");
    EXPECT_EQ(Joined("butane", "", "oic acid", 2), "");
    Preferences().NoRetainedNames = true;
    EXPECT_EQ(Joined("methane", "", "oic acid"), "");
    EXPECT_EQ(Joined("ethane", "", "oic acid"), "acetic acid");
}

TEST(RetainedNames, ReplaceWholeNames)
{
    const std::pair<std::string, std::string> cases[] = {
        {"(2%{S})-2-aminopropanoic acid", "L-alanine"},
        {"(2%{R})-2-aminopropanoic acid", "D-alanine"},
        {"2-aminopropanoic acid", "alanine"},
        {"(2%{R})-2-amino-3-sulfanylpropanoic acid", "L-cysteine"},
        {"(2%{S},3%{S})-2-amino-3-methylpentanoic acid", "L-isoleucine"},
        {"(2%{S},3%{R})-2-amino-3-methylpentanoic acid", ""},
        {"(2%{R})-2,3-dihydroxypropanal", "D-glyceraldehyde"},
        {"2-hydroxybenzoic acid", "salicylic acid"},
        {"2-hydroxybenzaldehyde", "salicylaldehyde"},
        {"methyl 2-methylacrylate", "methyl methacrylate"},
        {"2-hydroxypropanamide", "lactamide"},
        {"methylbenzene", "toluene"},
        {"hexanoic acid", ""}};
    for (const auto& [systematic, retained] : cases) {
        std::string name = systematic;
        EXPECT_EQ(ApplyRetainedWholeName(name), !retained.empty()) << systematic;
        EXPECT_EQ(name, retained.empty() ? systematic : retained);
    }
}

TEST(RetainedNames, MakeAcylNames)
{
    EXPECT_EQ(AcylName("ethyl", "oyl"), "acetyl");
    EXPECT_EQ(AcylName("prop-2-enyl", "oyl"), "acryloyl");
    EXPECT_EQ(AcylName("propyl", "oyl"), "propanoyl");
    EXPECT_EQ(AcylName("ethyl", "thioyl"), "ethanethioyl");
    EXPECT_EQ(AcylName("but-2-ynyl", "thioyl"), "but-2-ynethioyl");
    EXPECT_EQ(AcylName("but-2-enyl", "imidoyl"), "but-2-enimidoyl");
}

} // namespace
} // namespace qor::naming
