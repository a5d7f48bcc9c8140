#include "Trees.h"

using namespace qor;
using namespace qor::naming;
using namespace qor::naming::trees;
using namespace std::string_literals;

namespace {

using NameItem = TWithTables;

TJustIUPACItem Finished(TCombineItem tree)
{
    TJustIUPACItem item("working text");
    tree.AddAtom(1);
    TProtocolItems protocol;
    const std::string text = item.Combination.emplace(std::move(tree)).BuildText(&protocol);
    item.SetNameWithProtocol(text, std::move(protocol));
    return item;
}

} // namespace

TEST_F(NameItem, TakesTheRetainedWholeName)
{
    const TJustIUPACItem item = Finished(Parent("benzene", {Sub("methyl")}));
    EXPECT_EQ(item.Name, "toluene");
    EXPECT_EQ(item.Combination->ItemText(), "toluene");
    ASSERT_EQ(item.Protocol.Count(), 1);
    EXPECT_EQ(item.Protocol[0].Parts(), (TNameParts{{1, 7}}));

    const TPreferenceScope scope;
    Preferences().NoRetainedNames = true;
    EXPECT_EQ(Finished(Parent("benzene", {Sub("methyl")})).Name, "methylbenzene");
}

TEST_F(NameItem, ListIsInByteOrderWithoutRepeats)
{
    TIUPACItemCollection list;
    for (const char* name : {"ethane", "2-furyl", "${a}-pinene", "ethane", "L-serine"})
        list.Add(Finished(TCombineItem(name)));
    EXPECT_EQ(list.AddName("ethane", {}, true), nullptr);
    list.RemoveDuplicateNames();
    std::string names;
    for (const TIUPACItem& item : list)
        names += item.Name + " ";
    EXPECT_EQ(names, "${a}-pinene 2-furyl L-serine ethane ");
}

TEST_F(NameItem, SurvivesAStream)
{
    TIUPACItemCollection list;
    TIUPACItem& item =
        list.Add(Finished(Parent("propane", {Sub("ethyl", {2, 'a', 1}, {Sub("chloro", AtN)})}, {Sub("ol", {1})})));
    item.AtomLocants[3] = 4;
    item.AddMarker(3, "a");
    core::TMemStream stream;
    list.WriteTo(stream);

    core::TMemStream input(stream.Bytes());
    TIUPACItemCollection read = TIUPACItemCollection::CreateFromStream(input);
    ASSERT_TRUE(input.IsOk());
    EXPECT_EQ(input.BytesLeft(), 0);
    EXPECT_EQ(read[0].Name, item.Name);
    EXPECT_EQ(read[0].Combination->BuildText(), item.Name);
    EXPECT_EQ(read[0].MarkedLocantOfAtom(3).Text(), "4a");
    EXPECT_EQ(read[0].Protocol.Count(), item.Protocol.Count());
    EXPECT_EQ(read[0].ComponentText, "");
}

TEST_F(NameItem, StoredTreeHasAFixedLayoutAndALimitedDepth)
{
    core::TMemStream stream;
    TCombineItem item = Sub("oxo", {2});
    item.AddAtom(5);
    item.WriteTo(stream);
    EXPECT_EQ(stream.Bytes(), "nd\1\0\0\0\1\1\5\0\3oxo\0\0\1\0\2\0\2\0\2`\0\0\0\1"s);

    std::string endless;
    for (int level = 0; level < 100000; ++level)
        endless += "nd\0\0\0\1\0\0\0\0\0"s;
    core::TMemStream damaged(endless);
    TCombineItem::CreateFromStream(damaged);
    EXPECT_FALSE(damaged.IsOk());
}

TEST_F(NameItem, PlaceholdersBecomePrimesInOrderOfAppearance)
{
    const std::string text = "1@7@,2@3@,3@7@ @999@ @";
    EXPECT_EQ(ReplacePrimePlaceholders(text, NumberPrimePlaceholders(text)), "1',2'',3' @999@ @");
}

TEST_F(NameItem, NumberingFollowsInsertedAtoms)
{
    TIUPACItem item(Finished(TCombineItem("naphthalene")));
    item.LocantsFromNumbering(std::vector<TMarkedLocant>{{3}, {4}, {4, 'a'}});
    EXPECT_EQ(item.AtomOfLocantToken("\4a", 3), 3);
    EXPECT_EQ(item.AtomOfLocantToken("\4", 3), 2);
    EXPECT_EQ(item.HighestLocant(3), 4);
    EXPECT_EQ(item.HighestLocant(256), 0);
    item.Numbered = true;
    item.NumbersToMarkers();
    item.InsertAtoms(std::vector{1, 4});
    std::string locants;
    for (int atom = 1; atom <= 5; ++atom)
        locants += item.MarkedLocantOfAtom(atom).Text() + ";";
    EXPECT_EQ(locants, ";3;4;;4a;");
    EXPECT_EQ(item.Markers.Find(5)->Text, "4a");
}

TEST_F(NameItem, CollectsTheTokensOfComponents)
{
    TIUPACItem ring;
    ring.SetStereoLists("\1", ",,\2-\4a", "");
    ring.SetLocantPairs("\1\2\xFF\5", "");
    ring.Monocycle = true;
    TIUPACItem whole;
    whole.AppendStereoListsFrom(ring, 1);
    whole.AppendLocantPairsFrom(ring, 1);
    whole.RenameComponents(std::vector{0, 7});
    whole.RenameLocantPairComponents(std::vector{0, 7});
    EXPECT_EQ(whole.FirstStereoList, "\1`\7");
    EXPECT_EQ(whole.SecondStereoList, ",`\7,\2`\7-\4a\7");
    EXPECT_EQ(whole.LocantPairs1, "\1\0\7\xFF\5\0\7"s);
    whole.DropBondTokens();
    EXPECT_EQ(whole.FirstStereoList + whole.SecondStereoList, ",`\7");

    TIUPACItemCollection spiro;
    spiro.AppendComponentText("2", {0, 1, 3}, 0, 3, true);
    spiro.AppendComponentText("0", {0, 9, 9, 4}, 2, 3, true);
    EXPECT_EQ(spiro[0].ComponentText, "2.0^{3}");
    EXPECT_EQ(spiro[0].AtomLocants, (TAtomLocants{0, 1, 3, 4}));
}
