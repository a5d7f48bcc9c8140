#include "naming/assembly/ComponentNames.h"
#include "naming/protocol/Protocol.h"
#include "naming/state/Preferences.h"

#include <gtest/gtest.h>

using namespace qor::naming;

TEST(Locant, ParsesAndPrints)
{
    for (const char* text : {"12", "4a''", "a", "1'", ""})
        EXPECT_EQ(ParseLocant(text).Text(), text);
    const TMarkedLocant nitrogen{4, 'a', 1, LocantMark::Nitrogen};
    EXPECT_EQ(nitrogen.Text(), "%{N}^{4a}'");
    EXPECT_EQ(nitrogen.Text(false), "4a'");
    EXPECT_EQ(LocantMarkText(LocantMark::Nitrogen - 2), "%{N}''");
    EXPECT_EQ(LocantMarkText(GreekMarkOfGroup("${w}")), "${w}");
    EXPECT_EQ(GreekMarkOfGroup("${w}"), 157);
    EXPECT_EQ(LocantMarkText(156), "");
    const TPreferenceScope cas(TNamingMode::CAS);
    EXPECT_EQ(nitrogen.Text(), "%{N}^{4'a}");
}

TEST(Locant, OrdersElementsThenGreekThenNumbers)
{
    const TMarkedLocant ascending[] = {{.Mark = ElementLocantMark("N ")},
                                       {.Mark = LocantMark::Nitrogen - 1},
                                       {.Mark = ElementLocantMark("O ")},
                                       {.Mark = GreekMarkOfGroup("${a}")},
                                       {.Mark = GreekMarkOfGroup("${g}")},
                                       {4},
                                       {4, 'a'},
                                       {4, 'a', 1},
                                       {4, 'b'},
                                       {10}};
    for (const TMarkedLocant& a : ascending) {
        for (const TMarkedLocant& b : ascending)
            EXPECT_EQ(a.IsLower(b), &a < &b) << a.Text() << " " << b.Text();
    }
}

TEST(LocantSet, ComparesAtTheFirstDifference)
{
    const TMarkedLocants low{{4}, {1}, {2}};
    const TMarkedLocants high{{1}, {3}, {3}};
    const TMarkedLocants start{{1}, {2}};
    EXPECT_TRUE(low.IsLowerSet(high));
    EXPECT_FALSE(high.IsLowerSet(low));
    EXPECT_TRUE(low.IsHigherFromEnd(high));
    EXPECT_FALSE(start.IsLowerSet(low) || low.IsLowerSet(start));

    TSuperLocants sets;
    sets.Add(low);
    sets.Add(high);
    EXPECT_TRUE(sets[0].Equals(low));
}

TEST(LocantSet, DoubleLocantsAreNeverLowerBothWays)
{
    const TDoubleLocant a{{{1}}, {{9}}};
    const TDoubleLocant b{{{2}}, {{6}}};
    EXPECT_TRUE(a.IsLower(b));
    EXPECT_FALSE(b.IsLower(a));
    const TDoubleLocants plain{{{{3}}, {}}, {{{5}}, {}}};
    EXPECT_TRUE(plain.IsLowerSet({a, b}));
    EXPECT_EQ(TDoubleLocants({b, a}).BuildText(), "1(9),2(6)");
}

TEST(LocantSet, TokensMayHaveTheCodesOfTheSeparators)
{
    EXPECT_EQ(TMarkedLocants::CreateFromTokens("-,,a,\3`\2,-").BuildText(), "3'',44a,45");
    EXPECT_EQ(TDoubleLocants::CreateFromTokens("--,,\7,\1-\4a").BuildText(), "1(4a),45(44)");
}

TEST(LocantSet, RecordsWhereEachLocantStands)
{
    const TMarkedLocants locants{{1}, {2}, {.Number = 10, .Atom = 7}, {11}};
    TProtocolItems protocol;
    EXPECT_EQ(locants.BuildText(true, true, 5, &protocol), "1,2:10,11");
    ASSERT_EQ(protocol.Count(), 1);
    EXPECT_EQ(protocol[0].Parts(), (TNameParts{{10, 2}}));
}

TEST(ComponentNames, PrefersLowLocantsForTheFirstCitedPrefix)
{
    const auto names = [](int bromo, int chloro) {
        TComponentNames list;
        list.Add("chloro", {chloro});
        list.Add("bromo", {bromo});
        return list;
    };
    EXPECT_TRUE(names(1, 4).IsPreferredTo(names(4, 1)));
    EXPECT_FALSE(names(4, 1).IsPreferredTo(names(1, 4)));
    EXPECT_TRUE(names(1, 4).SameNames(names(1, 4)));
    EXPECT_FALSE(names(1, 4).SameNames(names(1, 3)));

    TComponentNames twice = names(4, 1);
    twice.Add("bromo", {2});
    EXPECT_EQ(twice[0].Locants.BuildText(), "2,4");
    EXPECT_TRUE(twice.IsPreferredTo(names(1, 4)));
}
