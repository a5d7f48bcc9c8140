#include "Trees.h"

#include "naming/assembly/ComponentNames.h"
#include "naming/assembly/TextBuffer.h"
#include "naming/state/ErrorInfo.h"

#include <map>

using namespace qor::naming;
using namespace qor::naming::trees;
using enum TCombineKind;

namespace {

using Assembly = TWithTables;

/// The second text shows that writing a name loses nothing of its tree.
void ExpectNames(std::vector<std::pair<TCombineItem, std::string>> cases)
{
    for (auto& [item, name] : cases) {
        EXPECT_EQ(MarkupToPlainText(item.BuildText()), name);
        EXPECT_EQ(MarkupToPlainText(item.BuildText()), name);
    }
}

TCombineItem OfKind(TCombineKind kind, std::string name, TItems children, std::string leadingWord = {})
{
    TCombineItem item = Part(kind, std::move(name), {}, std::move(children));
    item.SetParentText(std::move(leadingWord));
    return item;
}

TCombineItem Component(TComponentRole role, TCombineItem item, int count = 1)
{
    item.SetRole(role);
    item.Locants.RemoveAll();
    item.Multiplicity = count;
    return item;
}

TCombineItem Mixture(TItems components)
{
    TCombineItem mixture("", Components);
    for (TCombineItem& component : components)
        mixture.AddChild(std::move(component), TInsertMode::Counting);
    return mixture;
}

TCombineItem Chloroethyl(TMarkedLocant locant = {})
{
    return Sub("ethyl", locant, {Sub("chloro", {2})});
}

TMarkedLocant Inner(int number, int mark)
{
    return {.Number = number, .Mark = mark};
}

const TCombineItem::TJoinOptions Terminal{.HideSuffixLocants = true};

} // namespace

TEST_F(Assembly, CitesPrefixesInOrderWithMultipliersAndEnclosingMarks)
{
    ExpectNames({
        {Parent("ethane", {Sub("chloro")}), "chloroethane"},
        {Parent("methane", {Sub("iodo"), Sub("chloro"), Sub("fluoro")}), "chloro(fluoro)iodomethane"},
        {Parent("hexane", {Sub("methyl", {4}), Sub("ethyl", {3}), Sub("methyl", {2})}), "3-ethyl-2,4-dimethylhexane"},
        {Parent("benzene", {Chloroethyl({4}), Chloroethyl({1})}), "1,4-bis(2-chloroethyl)benzene"},
        {Parent("silane", {Sub("decyl"), Sub("decyl"), Sub("decyl")}), "tris(decyl)silane"},
        {Parent("silane", {Sub("%{tert}-butyl"), Sub("%{tert}-butyl")}), "di-tert-butylsilane"},
        {Parent("1%{H}-indole", {Sub("2-furyl", {3})}), "3-(2-furyl)-1H-indole"},
        {Parent("<(3%{E})>hexa-1,3-diene"), "(3E)-hexa-1,3-diene"},
        {Parent("<(2%{R})>butane", {Sub("bromo", {2})}), "(2R)-2-bromobutane"},
        {Parent("<(2%{R})>1,3-thiazine", {Part(Oxide, "oxide", {1})}), "(2R)-1,3-thiazine 1-oxide"},
        {Parent("<(1%{S})>thiane", {Part(Oxide, "oxide", {1})}), "(1S)-thiane 1-oxide"},
    });
}

TEST_F(Assembly, KeepsDifferentPrefixesApart)
{
    const TCombineItem nested = Sub("silyl", {1}, {Sub("methyl", {}, {Sub("chloro")})});
    const TCombineItem siblings = Sub("silyl", {2}, {Sub("methyl"), Sub("chloro")});
    EXPECT_EQ(Parent("benzene", {nested, siblings}).Children.Count(), 2);
    const std::string stem(300, 'x');
    EXPECT_EQ(Parent("benzene", {Sub(stem + "a", {1}), Sub(stem + "b", {2})}).Children.Count(), 2);
}

TEST_F(Assembly, JoinsSuffixes)
{
    ExpectNames({
        {Parent("<(2%{R})>butane", {}, {Sub("ol", {2})}), "(2R)-butan-2-ol"},
        {Parent("butane", {}, {Sub("ol", {1}), Sub("ol", {2}), Sub("ol", {3}), Sub("ol", {4})}),
         "butane-1,2,3,4-tetrol"},
        {Parent("thiophene", {}, {Sub("ol", {2})}), "thiophene-2-ol"},
        {Parent("butane", {}, {Sub("ohydrazide", {1}), Sub("ohydrazide", {4})}, Terminal), "butanedihydrazide"},
        {Parent("benzene", {}, {Sub("diazonium", {1}), Sub("diazonium", {4})}), "benzene-1,4-bis(diazonium)"},
        {Parent("pyridine", {}, {Sub("one", {2})}, {.ExtraLocants = "(1%{H})"}), "pyridin-2(1H)-one"},
        {Parent("benzene", {Sub("chloro", {4})}, {Sub("carboxylic acid")}), "4-chlorobenzoic acid"},
        {Parent("naphthalene", {Sub("bromo", {6})}, {Sub("ol", {2})}), "6-bromo-2-naphthol"},
        {Parent("propane", {Sub("methyl", {2})}, {Sub("amine", {1}, {Sub("methyl", AtN)})}),
         "N,2-dimethylpropan-1-amine"},
        {Parent("ethane", {}, {Sub("oyl", {}, {Part(ModifierWord, "chloride")})}), "acetyl chloride"},
    });
}

TEST_F(Assembly, PutsLocantsInFrontOnRequest)
{
    const TPreferenceScope scope;
    Preferences().LocantsBeforeName = true;
    const TCombineItem::TJoinOptions front{.StripHydro = true, .AllowFrontLocants = true};
    ExpectNames({
        {Parent("propane", {Sub("chloro", {1})}, {Sub("ol", {2})}, front), "1-chloro-2-propanol"},
        {Parent("propane", {}, {Sub("ol", {2})}), "propan-2-ol"},
        {Parent("1,2-dihydroquinoline", {}, {Sub("ol", {3})}, front), "1,2-dihydro-3-quinolinol"},
        {Parent("1%{H}-indole", {}, {Sub("ol", {3})}, front), "1H-indol-3-ol"},
    });
}

TEST_F(Assembly, WritesEstersAndModifiers)
{
    const auto ester = [](int locant, TCombineItem alkyl) {
        alkyl.SetKind(SeparateWord);
        return Sub("oate", {locant}, {alkyl});
    };
    const auto oxime = [](int locant) { return Modified(Sub("one", {locant}), "oxime"); };
    TCombineItem dimethyl = Parent("butane", {}, {ester(1, Sub("methyl")), ester(4, Sub("methyl"))}, Terminal);
    ExpectNames({
        {Parent("ethane", {}, {ester(0, Sub("methyl"))}), "methyl acetate"},
        {Parent("<(2%{S})>propane", {Sub("bromo", {2})}, {ester(0, Chloroethyl())}),
         "2-chloroethyl (2S)-2-bromopropanoate"},
        {dimethyl, "dimethyl butanedioate"},
        {Parent("butane", {}, {ester(1, Chloroethyl()), ester(4, Sub("methyl"))}, Terminal),
         "1-(2-chloroethyl) 4-methyl butanedioate"},
        {Parent("butane", {}, {oxime(2), Sub("one", {3})}), "butane-2,3-dione 2-oxime"},
        {Parent("butane", {}, {oxime(2), oxime(3)}), "butane-2,3-dione dioxime"},
        {Parent("butane", {}, {Modified(Sub("one", {2}), "oxime", {Sub("methyl", {.Mark = LocantMark::Oxygen})})}),
         "butan-2-one O-methyloxime"},
    });
}

TEST_F(Assembly, ContractsPrefixes)
{
    const TCombineItem chlorophenyl = Sub("phenyl", {}, {Sub("chloro", {4})});
    const std::pair<TCombineItem, const char*> cases[] = {
        {Sub("oxy", {}, {Sub("methyl")}), "methoxy"},
        {Sub("oxy", {}, {chlorophenyl}), "4-chlorophenoxy"},
        {Sub("carbonyl", {}, {chlorophenyl}), "4-chlorobenzoyl"},
        {Sub("methyl", {}, {chlorophenyl}), "4-chlorobenzyl"},
        {Sub("methyl", {}, {Sub("phenyl"), Sub("bromo")}), "bromo(phenyl)methyl"},
        {Sub("ethyl", {}, {Sub("methyl", {1})}), "isopropyl"},
        {Sub("ethyl", {}, {Sub("methyl", {1}, {Sub("fluoro")})}), "1-(fluoromethyl)ethyl"},
        {Sub("ethyl", {}, {Sub("oyl", {1}), Sub("chloro", {2})}), "chloroacetyl"},
        {Sub("butyl", {}, {Sub("oyl", {1}), Sub("chloro", {2})}), "2-chlorobutanoyl"},
    };
    for (const auto& [item, name] : cases)
        EXPECT_EQ(NameOf(item), name);

    const TPreferenceScope scope;
    Preferences().NoRetainedNames = true;
    EXPECT_EQ(NameOf(Sub("oxy", {}, {Sub("methyl")})), "methoxy");
    EXPECT_EQ(NameOf(Sub("oxy", {}, {Sub("phenyl")})), "phenyloxy");
}

TEST_F(Assembly, PatternsLoseNothing)
{
    TCombineItem item = Parent("x", {Sub("a", {}, {Sub("b")}), Sub("b")});
    EXPECT_FALSE(item.MatchPattern("x:a:c"));
    EXPECT_FALSE(item.Children[0].Matched || item.Children[1].Matched);
    // The b under a moves up while the other b is being removed.
    EXPECT_TRUE(item.ApplyPattern("x:a:b", "y"));
    EXPECT_EQ(NameOf(item), "by");
}

TEST_F(Assembly, RetainsNamesOfSubstitutedAcids)
{
    const auto methylamino = [](TMarkedLocant locant) { return Sub("amino", locant, {Sub("methyl")}); };
    ExpectNames({
        {Parent("ethane", {methylamino({})}, {Sub("oic acid")}), "N-methylglycine"},
        {Parent("hexane", {methylamino({2}), methylamino({6})}, {Sub("oic acid")}), "N~2~,N~6~-dimethyllysine"},
        {Parent("benzene", {Sub("oxy", {2}, {Sub("acetyl")})}, {Sub("carboxylic acid")}), "acetylsalicylic acid"},
    });
}

TEST_F(Assembly, DropsOrPrimesLocants)
{
    TCombineItem perchloro =
        Parent("ethene", {Sub("chloro", {1}), Sub("chloro", {1}), Sub("chloro", {2}), Sub("chloro", {2})});
    perchloro.DropRedundantLocants(false);
    TCombineItem withSuffix = Parent("propane", {Sub("chloro", {1})}, {Sub("ol", {2})});
    withSuffix.DropRedundantLocants(false);
    TCombineItem amine = Parent("methane", {Sub("chloro")}, {Sub("amine", {}, {Sub("methyl", AtN)})});
    amine.NumberEmptyLocants();

    const auto diamine = [](const char* second) {
        TCombineItem item =
            Parent("ethane", {}, {Sub("amine", {1}, {Sub("methyl", AtN)}), Sub("amine", {2}, {Sub(second, AtN)})});
        item.PrimeMultipliedParentLocants(true);
        return item;
    };
    TCombineItem monoxime = Parent("butane", {}, {Modified(Sub("one", {2}), "oxime"), Sub("one", {3})});
    monoxime.ClearModifierLocants();
    ExpectNames({
        {perchloro, "tetrachloroethene"},
        {withSuffix, "1-chloropropan-2-ol"},
        {amine, "1-chloro-N-methylmethanamine"},
        {diamine("methyl"), "N,N'-dimethylethane-1,2-diamine"},
        {diamine("ethyl"), "N~2~-ethyl-N~1~-methylethane-1,2-diamine"},
        {monoxime, "butane-2,3-dione oxime"},
    });
}

TEST_F(Assembly, WritesClassNamesAndSugars)
{
    TCombineItem sugar("<${b}>D-glucopyranose", WholeParent);
    for (const TMarkedLocant& locant :
         {Inner(2, LocantMark::InnerOxygen), Inner(4, LocantMark::InnerCarbon), Inner(3, LocantMark::InnerOxygen)})
        sugar.AddChild(Sub("methyl", locant), TInsertMode::ElementLocantOrder);
    ExpectNames({
        {OfKind(ClassParent, "phosphonate", {Word("ethyl"), Sub("methyl")}, "hydrogen"),
         "ethyl hydrogen methylphosphonate"},
        {OfKind(ClassParent, "sulfate", {Word("methyl"), Word("ethyl")}), "ethyl methyl sulfate"},
        {OfKind(ClassParent, "phosphine", {Sub("methyl"), Sub("ethyl"), Part(Oxide, "oxide")}),
         "ethyl(methyl)phosphine oxide"},
        {OfKind(FunctionalClassName, "anhydride",
                {Parent("propane", {}, {Sub("oic")}), Parent("ethane", {}, {Sub("oic")})}),
         "acetic propanoic anhydride"},
        {sugar, "beta-4-C-methyl-2,3-di-O-methyl-D-glucopyranose"},
        {Parent("D-mannose", {Part(LinkPrefix, "glucosyl-(1${\xAE}4)"), Part(LinkPrefix, "fucosyl-(1${\xAE}3)")}),
         "fucosyl-(1->3)-[glucosyl-(1->4)]-D-mannose"},
    });
}

TEST_F(Assembly, WritesSaltsAndAdducts)
{
    using enum TComponentRole;
    const TCombineItem amine = Parent("methane", {}, {Sub("amine")});
    const TCombineItem acid = Parent("ethane", {}, {Sub("oic acid")});
    const TCombineItem sodium = Component(Cation, Part(CationWord, "sodium"));
    TCombineItem acetate = acid;
    acetate.SetParentText("acetate");
    acetate.AdductParentTextSet = true;
    ExpectNames({
        {Mixture({Component(Addend, Part(Solvate, "hydrate"), 10), Component(Anion, Part(ClassParent, "sulfate")),
                  sodium, sodium}),
         "disodium sulfate decahydrate"},
        {Mixture({Component(Cation, Part(CationWord, "calcium")),
                  Component(Anion, Parent("ethane", {Sub("chloro")}, {Sub("oate")}), 2)}),
         "calcium bis(chloroacetate)"},
        {Mixture({Component(Neutral, amine), Component(Addend, Part(AcidAdduct, "hydrochloride"))}),
         "methanamine hydrochloride"},
        {Mixture({Component(Main, amine), Component(Neutral, acetate, 2)}), "methanamine diacetate"},
        {Mixture({Component(Main, amine, 2), Component(Neutral, acetate)}), "methanamine acetate (2:1)"},
        {Mixture({Component(Main, amine), Component(Neutral, acid, 2)}), "methanamine compound with acetic acid (1:2)"},
    });
}

TEST_F(Assembly, InvertsNamesInCASMode)
{
    const TPreferenceScope cas(TNamingMode::CAS);
    const auto ester = [](const char* acid, int locant) {
        return Modified(Sub(acid, {locant}), "ester", {Sub("methyl")});
    };
    TCombineItem half = Parent("butane", {}, {ester("oic acid", 1), Sub("oic acid", {4})}, Terminal);
    half.ClearModifierLocants();

    TCombineItem salt = Parent("<(2%{S})>propane", {Sub("chloro", {2})}, {Sub("oic acid")});
    salt.AddChild(Part(CationWord, "sodium"));
    salt.AddChild(Part(Solvate, "hydrate"));

    TCombineItem conjunctive("benzene", Conjunctive);
    for (const int locant : {1, 4}) {
        TCombineItem chain = Parent("ethane", {Sub("methyl", {.Mark = LocantMark::Alpha})}, {ester("oic acid", 0)});
        chain.SetKind(ConjunctiveChain);
        chain.AddLocant({locant});
        conjunctive.AddConjunctiveComponent(chain);
    }
    conjunctive.JoinConjunctiveParent();

    AssemblyState.ComponentNitrogenCount = 1;
    ExpectNames({
        {Parent("benzene", {Sub("chloro", {4})}, {ester("carboxylic acid", 0)}),
         "benzoic acid, 4-chloro-, methyl ester"},
        {Parent("benzene", {Sub("sulfo", {4})}, {ester("carboxylic acid", 0)}),
         "benzoic acid, 4-sulfo-, 1-methyl ester"},
        {Parent("methane", {Sub("chloro"), Sub("fluoro")}), "methane, chlorofluoro-"},
        {half, "butanedioic acid, monomethyl ester"},
        {Mixture({Component(TComponentRole::Cation, salt)}),
         "propanoic acid, 2-chloro-, sodium salt, monohydrate, (2S)-"},
        {conjunctive, "1,4-benzenediacetic acid, alpha,alpha-dimethyl-, dimethyl ester"},
        {OfKind(ClassParent, "phosphonic acid", {Chloroethyl(), Part(Ester, "ethyl")}),
         "phosphonic acid, (2-chloroethyl)-, ethyl ester"},
        {Parent("ethane", {Sub("amino", {2})}, {Modified(Sub("ol"), "spetial ester", {Sub("acetyl")})}),
         "ethanol, 2-amino-, acetate (ester)"},
        {Parent("ethane", {}, {Modified(Sub("ol"), "spetial ester", {Sub("nitrate")})}), "ethanol, nitrate"},
    });
    AssemblyState.InnerSaltCount = 1;
    EXPECT_EQ(NameOf(Parent("methane", {}, {Sub("aminium")})), "methanaminium, inner salt");
}

TEST_F(Assembly, RecordsWhichTextStandsForEachAtom)
{
    const auto with = [](TCombineItem item, int atom) {
        item.AddAtom(atom);
        return item;
    };
    const TCombineItem group = with(Sub("oate", {}, {with(Word("methyl"), 9)}), 8);
    TCombineItem ester =
        with(Parent("<(2%{R})>butane", {with(Sub("chloro", {.Number = 2, .Atom = 2}), 6), with(Sub("chloro", {3}), 7)},
                    {group}),
             1);
    TProtocolItems protocol;
    const std::string text = ester.BuildText(&protocol);
    protocol.MergeSameAtoms();
    std::map<std::vector<int>, std::string> pieces;
    for (const TProtocolItem& item : protocol) {
        for (const TNamePart& part : item.Parts())
            pieces[item.Atoms()] += text.substr(part.Start - 1, part.Length) + "|";
    }
    const decltype(pieces) expected{
        {{9}, "methyl|"}, {{2}, "2|"}, {{6, 7}, "di|chloro|"}, {{1}, "(2%{R})|butan|"}, {{8}, "oate|"}};
    EXPECT_EQ(pieces, expected);
}

TEST_F(Assembly, ExportsRulesAtomsAndComponentNames)
{
    TCombineItem item("ethane");
    item.BuildSuffixItem(Sub("ol", {1}), 5590, true);
    item.AddChild(Chloroethyl({2}));
    std::string rules;
    for (const TRule& rule : item.SuffixItem->Rules)
        rules += rule.Text + " ";
    EXPECT_EQ(rules, "C-10.3 R-5.5.1 C-201 ");

    TComponentNames prefixes;
    TComponentNames suffixes;
    item.ExportComponentNames(&prefixes, &suffixes);
    EXPECT_TRUE(prefixes[0].SameAs({"2-chloroethyl", {{2}}}));
    EXPECT_TRUE(suffixes[0].SameAs({"ol", {{1}}}));

    item.Children[0].AddAtom(2);
    item.MapComponentAtoms(std::vector{0, 1, 2, 1, 3, 3}, std::vector{1, 3});
    EXPECT_EQ(item.Children[0].Atoms, (std::vector{3, 5}));
}

TEST_F(Assembly, ReportsANameThatDoesNotFit)
{
    ErrorInfo.Clear();
    EXPECT_EQ(TCombineItem(std::string(MaxNameLength, 'x')).BuildText().size(), MaxNameLength);
    EXPECT_TRUE(CheckTextFits());
    Parent(std::string(MaxNameLength, 'x'), {Sub("a")}).BuildText();
    EXPECT_FALSE(CheckTextFits());
    EXPECT_EQ(MessageText(ErrorInfo.MessageId()), "The name is longer than 9999 characters!");
    EXPECT_TRUE(CheckTextFits());
    ErrorInfo.Clear();
}
