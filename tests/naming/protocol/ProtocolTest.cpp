#include "naming/protocol/Protocol.h"

#include "lib/core/MemStream.h"

#include <gtest/gtest.h>

namespace qor::naming {
namespace {

TProtocolItem Item(std::initializer_list<int> atoms, TNamePart part)
{
    TProtocolItem item;
    for (const int atom : atoms)
        item.AddAtom(atom);
    item.AddPart(part.Start, part.Length);
    return item;
}

TEST(Protocol, FollowsTheTextAndTheAtoms)
{
    TProtocolItems prefixes;
    prefixes.Add(Item({3}, {1, 2}));
    prefixes.Add(Item({1, 2, 4}, {5, 1}));
    TProtocolItems items;
    items.Add(Item({1, 2, 2, 4}, {20, 7}));
    items.AppendShifted(prefixes, 3, {1, 3});
    items.MergeSameAtoms();
    items.RenumberAll(std::vector{2, 5});

    ASSERT_EQ(items.Count(), 2);
    EXPECT_EQ(items[0].Atoms(), (std::vector{1, 3, 6}));
    EXPECT_EQ(items[0].Parts(), (TNameParts{{1, 3}, {8, 1}, {20, 7}}));
    EXPECT_EQ(items[1].Parts(), (TNameParts{{1, 3}, {4, 2}}));
    EXPECT_EQ(TProtocolItem::CreateUnion(items).Atoms(), (std::vector{1, 3, 6, 4}));
}

TEST(Protocol, SurvivesAStream)
{
    TProtocolItems items;
    items.Add(Item({7, 200}, {300, 4}));
    items.Add();
    TRulesCollection rules;
    rules.Add({"Carb-26", 40000});
    rules.Add({"A-1", 10});

    core::TMemStream stream;
    items.WriteTo(stream);
    rules.WriteTo(stream);
    stream.SeekTo(0);
    const TProtocolItems readItems = TProtocolItems::CreateFromStream(stream);
    const TRulesCollection readRules = TRulesCollection::CreateFromStream(stream);

    ASSERT_EQ(readItems.Count(), 2);
    EXPECT_TRUE(readItems[0].SameAtoms(items[0]));
    EXPECT_EQ(readItems[0].Parts(), items[0].Parts());
    EXPECT_EQ(std::vector(readRules.begin(), readRules.end()), (std::vector<TRule>{{"A-1", 10}, {"Carb-26", 40000}}));
    EXPECT_TRUE(stream.IsOk() && stream.BytesLeft() == 0);
}

} // namespace
} // namespace qor::naming
