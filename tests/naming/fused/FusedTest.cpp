#include "lib/core/MemStream.h"
#include "naming/fused/ComponentTable.h"
#include "naming/fused/FusionDescriptor.h"
#include "naming/fused/HantzschWidman.h"
#include "naming/fused/IndicatedHydrogen.h"
#include "naming/fused/RingLayout.h"
#include "naming/groups/GroupRig.h"
#include "naming/state/Progress.h"

#include <gtest/gtest.h>

#include <numbers>

namespace qor::naming {
namespace {

TRingCompareMolecule RingSystem(std::string_view text)
{
    TMolecule structure = test::Structure(text);
    structure.ClassifyRingBonds();
    return TRingCompareMolecule(std::move(structure));
}

std::string Locants(std::span<const TAtomInfo> positions)
{
    std::string text;
    for (const TAtomInfo& position : positions) {
        text += (text.empty() ? "" : ",") + std::to_string(position.Locant);
        if (position.Letter != NoLocantLetter)
            text += position.Letter;
    }
    return text;
}

std::set<std::string> AllLocants(const TNumerings& numberings)
{
    std::set<std::string> texts;
    for (const TAtomsInfo& numbering : numberings)
        texts.insert(Locants(numbering));
    return texts;
}

/// "indicated:added", as printed.
std::string Hydrogens(TMolecule system, std::initializer_list<int> required = {})
{
    TAtomsInfo numbering(system.Count());
    for (int atom = 1; atom <= system.Count(); ++atom)
        numbering[atom - 1].Locant = atom;
    for (const int atom : required)
        system.SetAtomMark(atom, HydroMark, HydrogenRequired);
    DetermineIndicatedHydrogen(system, numbering);
    const TSortAtomsInfo sorted(numbering);
    return LocantListText(sorted.CodedLocantsOfSet({AtomClass::IndicatedHydrogen})) + ":" +
           LocantListText(sorted.CodedLocantsOfSet({AtomClass::AddedHydrogen}));
}

/// "indole(pyrido)": the main component and, in order of their names, what is attached to it.
std::string Arrangement(const TPosition& position, bool main = true)
{
    std::multiset<std::string> attached;
    for (const TPosition& child : position.AttachedPositions)
        attached.insert(Arrangement(child, false));
    std::string text = main ? position.Entry->ParentName : position.Entry->PrefixName;
    for (const std::string& child : attached)
        text += "(" + child + ")";
    return text;
}

class Fused : public testing::Test
{
protected:
    void TearDown() override
    {
        SetNamingProgressCallback({});
        SearchProgressText = 0;
        NamingCancelFlag = false;
        ErrorInfo.Clear();
    }

    static void CancelEverySearch()
    {
        SearchProgressText = Msg::LowestIndicatedHydrogenLocants;
        SetNamingProgressCallback([](const core::TTextOrId&, int, int) { return false; });
    }

private:
    TPreferenceScope m_preferences{TNamingMode::IUPAC};
};

TEST_F(Fused, DrawsOddEndRingsAsHexagons)
{
    const std::vector<int> sixths{3, 4, 5, 7, 8};
    const TRibsAngles angles = EdgeAngles(5, false, false, true, std::numbers::pi);
    ASSERT_EQ(angles.size(), sixths.size());
    for (std::size_t side = 0; side < angles.size(); ++side)
        EXPECT_NEAR(angles[side], sixths[side] * std::numbers::pi / 3, 1e-9);
}

TEST_F(Fused, NumbersInEveryEquivalentWayAndNoOther)
{
    const struct
    {
        const char* Skeleton;
        const char* Locants;
        std::size_t Ways;
    } cases[] = {
        {"N1CCCCC1", "1,2,3,4,5,6", 2},
        {"O1CNCC1", "1,2,3,4,5", 1},
        {"C1CCCC2CCCCC12", "1,2,3,4,4a,5,6,7,8,8a", 4},
        {"C1CCN2CCCCC12", "1,2,3,4,5,6,7,8,8a", 1},
        {"C1CCC2CCCCCC12", "1,2,3,3a,4,5,6,7,8,8a", 2},
        {"C1CCCC2C3CCCCC3CC12", "1,2,3,4,4a,4b,5,6,7,8,8a,9,9a", 2},
        {"C1CCCC2NCC3CCCCC3C12", "1,2,3,4,4a,5,6,6a,7,8,9,10,10a,10b", 1},
        {"C1CCCC2C3C4CCCCC4CC3CC12", "1,2,3,4,4a,4b,4c,5,6,7,8,8a,9,9a,10,10a", 2},
        {"C1CCC2CCC3CCCC4CCC1C2C34", "1,2,3,3a,4,5,5a,6,7,8,8a,9,10,10a,10b,10c", 4},
        {"C1CCC2CCCC3CCCC1N23", "1,2,3,3a,4,5,6,6a,7,8,9,9a,10", 6},
    };
    for (const auto& [skeleton, locants, ways] : cases) {
        const std::set<std::string> found = AllLocants(NumberFusedSystem(RingSystem(skeleton)));
        EXPECT_TRUE(found.contains(locants)) << skeleton << ": " << testing::PrintToString(found);
        EXPECT_EQ(found.size(), ways) << skeleton;
    }
    EXPECT_TRUE(AllLocants(NumberFusedSystemHeteroFusionAsCarbon(RingSystem("C1CCCN2CCCCC12")))
                    .contains("1,2,3,4,4a,5,6,7,8,8a"));
}

TEST_F(Fused, IndicatesTheFewestHydrogensAtTheLowestLocants)
{
    EXPECT_EQ(Hydrogens(RingSystem("C1=CC=CC=C1")), ":");
    EXPECT_EQ(Hydrogens(RingSystem("O1CCCCC1")), "2:");
    EXPECT_EQ(Hydrogens(RingSystem("O1C=CCC=C1")), "4:");
    EXPECT_EQ(Hydrogens(RingSystem("O1COCC1")), ":");
    // A required position takes the indicated hydrogen when it can, and otherwise brings added hydrogen with it.
    EXPECT_EQ(Hydrogens(RingSystem("O1CCCCC1"), {4}), "4:");
    EXPECT_EQ(Hydrogens(RingSystem("N1CC=CC=C1"), {2}), ":1");
    EXPECT_EQ(Hydrogens(RingSystem("N1CC=CC1"), {2, 5}), "1:");
}

TEST_F(Fused, FindsManyIndicatedHydrogensWithoutTryingSubsets)
{
    // Fifteen of forty-five positions: there are over 10^11 such choices.
    std::string ring = "O1CCC";
    std::string expected = "2";
    for (int unit = 1; unit < 15; ++unit) {
        ring += "OCCC";
        expected += "," + std::to_string(4 * unit + 2);
    }
    EXPECT_EQ(Hydrogens(RingSystem(ring + "1")), expected + ":");
}

TEST_F(Fused, ChoosesComponents)
{
    const std::pair<const char*, const char*> cases[] = {
        {"N1CCCC2CCCCC12", "quinoline"},
        {"O1CCC2CCCCC12", "1-benzofuran"},
        {"N1CCNCC2CCCCC12", "1,4-benzodiazepine"},
        {"C1CCC2C(C1)OC1CCCCC12", "furan(benzo)(benzo)"},
        {"C1CCC2C(C1)NC1CNCCC12", "indole(pyrido)"},
        {"C1CCC2C(C1)NC1CCCCN12", "benzimidazole(pyrido)"},
        {"C1CCC2C(C1)OC1CNCCC12", "pyridine([1]benzofuro)"},
        {"C1CCC2CCCCCCC2C1", "[8]annulene(benzo)"},
        {"C1OC2CC3NCCCC3CC2O1", "quinoline([1,3]dioxolo)"},
    };
    for (const auto& [skeleton, expected] : cases) {
        const std::optional<TFusedComponents> found = FindFusedComponents(RingSystem(skeleton));
        ASSERT_TRUE(found) << skeleton;
        EXPECT_FALSE(found->CarbonMode) << skeleton;
        EXPECT_EQ(Arrangement(found->Positions.front()), expected);
    }
}

TEST_F(Fused, FallsBackOnTheCarbonSkeleton)
{
    const std::optional<TFusedComponents> found = FindFusedComponents(RingSystem("O1CCC2OCCC3OCCC1C23"));
    ASSERT_TRUE(found);
    EXPECT_TRUE(found->CarbonMode);
    EXPECT_EQ(Arrangement(found->Positions.front()), "phenalene");
}

TEST_F(Fused, RefusesMultiparentSystemsOnlyWhenAskedToLookForThem)
{
    const TRingCompareMolecule benzodifuran = RingSystem("O1CCC2CC3OCCC3CC12");
    EXPECT_TRUE(FindFusedComponents(benzodifuran));
    Preferences().AllowFusedMultiparentNames = true;
    EXPECT_TRUE(FindFusedComponents(RingSystem("O1CCC2OCCC12")));
    EXPECT_FALSE(FindFusedComponents(benzodifuran));
    EXPECT_EQ(ErrorInfo.MessageId(), Msg::FusedMultiparent);
}

TEST_F(Fused, SearchesStopWhenCancelled)
{
    CancelEverySearch();
    EXPECT_FALSE(FindFusedComponents(RingSystem("O1CCC2CCCCC12")));
    EXPECT_TRUE(std::exchange(NamingCancelFlag, false));
    EXPECT_EQ(Hydrogens(RingSystem("O1CCCCC1")), ":");
    EXPECT_EQ(HydroDetectionState, THydroOutcome::None);
    EXPECT_TRUE(NamingCancelFlag);
}

TEST_F(Fused, StemsFollowTheChosenRules)
{
    const struct
    {
        int Size;
        const char* HeteroCode;
        bool Saturated;
        const char* NewStem;
        const char* OldStem;
    } cases[] = {
        {3, "N \1", false, "irene", "irine"}, {5, "O \1N \1", true, "olidine", "olidine"},
        {6, "O \1", true, "ane", "ane"},      {6, "N \1", true, "inane", "ine"},
        {6, "P \1", false, "inine", "in"},    {5, "SN\1", true, "olane", "olane"},
        {7, "O \1", false, "epine", "epin"},  {11, "O \1", true, "cycloundecane", "cycloundecan"},
    };
    for (const bool newStems : {true, false}) {
        Preferences().NewHantzschWidmanStems = newStems;
        for (const auto& row : cases)
            EXPECT_EQ(HantzschWidmanStem(row.Size, row.HeteroCode, TRingNameForm::Name, row.Saturated),
                      newStems ? row.NewStem : row.OldStem);
    }
}

TEST_F(Fused, LettersGoOnBeyondZ)
{
    const std::string letters = EncodeLettersBeyondZ("z{|");
    EXPECT_EQ(RenderLetterCodes("%{" + letters + "}"), "%{za}_{1}%{b}_{1}");
    EXPECT_TRUE(IsLowerLocantSet("z", letters.substr(1), IsFusionLetter));
}

TEST_F(Fused, EntriesSurviveStoringAndAreRejectedWhenCutShort)
{
    const TAromaMoleculesTable* table = LoadFusedComponentTable();
    ASSERT_NE(table, nullptr);
    const TAromaTableMolecule& senior = *table->ItemAt(table->LastTableIndexFor("C"));
    const TAromaMoleculesTable small({*table->ItemAt(0), senior});
    core::TMemStream stream;
    small.WriteTo(stream);

    stream.SeekTo(0);
    const TAromaMoleculesTable copy = TAromaMoleculesTable::CreateFromStream(stream);
    ASSERT_EQ(copy.Count(), 2);
    EXPECT_EQ(copy.ItemAt(1)->ParentName, senior.ParentName);
    EXPECT_EQ(copy.ItemAt(1)->NumbVariants.back().Numbers, senior.NumbVariants.back().Numbers);

    stream.SeekTo(stream.GetPosition() / 2);
    stream.TruncateHere();
    stream.SeekTo(0);
    EXPECT_ANY_THROW(TAromaMoleculesTable::CreateFromStream(stream));
}

} // namespace
} // namespace qor::naming
