#include "GroupRig.h"
#include "lib/core/MemStream.h"
#include "lib/core/Paths.h"
#include "naming/atoms/Valence.h"
#include "naming/groups/GroupsTable.h"
#include "naming/state/Progress.h"
#include "naming/tables/Replacements.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <numeric>
#include <random>

namespace qor::naming::test {
namespace {

TMolecule Shuffled(const TMolecule& source, std::mt19937& random)
{
    std::vector<int> order(source.Count());
    std::iota(order.begin(), order.end(), 1);
    std::ranges::shuffle(order, random);
    TAtomMap numbers = source.NewAtomMap();
    TMolecule result;
    for (const int atom : order)
        numbers[atom] = result.AddAtom(source.Atom(atom)).Number;
    for (TAtom& atom : result.Atoms()) {
        std::ranges::shuffle(atom.Neighbours, random);
        for (TNeighbourEntry& bond : atom.Bonds())
            bond.Atom = numbers[bond.Atom];
    }
    return result;
}

/// The smallest compound of a group: isopropyl or its like for R and X, selenium and bromine for the placeholders.
TMolecule CompoundOf(const TTableGroup& group)
{
    TMolecule compound = group;
    for (int atom = 1; atom <= group.Count(); ++atom) {
        if (group.IsChalcogenPlaceholder(atom) || group.IsLRAtom(atom))
            compound.Atom(atom).Element = group.IsLRAtom(atom) ? "Br" : "Se";
        if (!group.IsGenericAtom(atom))
            continue;
        compound.Atom(atom).Element = "C";
        for (int methyl = 0; methyl < 2; ++methyl)
            compound.SetBond(atom, compound.AddAtom({.HCount = 3, .Element = "C"}).Number, molecule::ChainSingle);
        ComputeImplicitHydrogens(compound.Atom(atom));
    }
    return compound;
}

TEST(GroupDetection, FindsTheSeniorGroupInAnyAtomOrder)
{
    const std::pair<const char*, const char*> cases[] = {
        {"CCC", ""},
        {"COC", ""},
        {"[SiH3]O[SiH3]", ""},
        {"CNNC", ""},
        {"OCC(N)CCl", "chloro-; ol"},
        {"CC(=O)CC=O", "carbaldehyde"},
        {"N#CCC(=O)O", "carboxy-; carboxylic acid; cyano-"},
        {"CC(=O)OC", "carboxylate ester"},
        {"CC(=O)OC(=O)C", "anhydride"},
        {"CC(=S)O", "carbothioic %{O}-acid"},
        {"CC(=O)SC", "carbothioate ester"},
        {"CC(=O)Cl", "carbonyl chloride"},
        {"CC(=O)N=C=S", "carbonyl isothiocyanate"},
        {"CC(=O)N=[N+]=[N-]", "azido-; carbonyl azide"},
        {"CC(=O)C#N=O", "carbonitrile oxide"},
        {"CC(=O)NC(=O)C", "carboxamide; carboxamide"},
        {"CC(=O)NO", "carboxamide"},
        {"CC(=O)NN=CC", "carbohydrazide"},
        {"CNC(=O)OC", "carbamate ester"},
        {"CNC(=S)NC", "thiourea"},
        {"CN(C)C=O", "formamide"},
        {"ClC(=O)Cl", "carbonic dichloride"},
        {"CP(=O)(O)O", "phosphonic acid"},
        {"COP(=S)(OC)SC", "phosphorodithioate ester"},
        {"CC(=O)CC(C)=NO", "one; one oxime"},
        {"CC(C)=NNC(N)=S", "one thiosemicarbazone"},
        {"CN(C)N=O", "amine; nitroso-"},
        {"CCN(=O)=O", "nitro-"},
        {"CS(=O)(=O)C", "sulfonyl-"},
        {"C[N+]#[C-]", "isocyano-"},
        {"C[N+](C)(C)CCO", "aminium"},
        {"C[N+](C)(C)CC(=O)[O-]", "carboxylate; carboxylato-"},
        {"CP(C)(C)=O", ""},
    };
    std::mt19937 random(1);
    for (const auto& [text, expected] : cases)
        for (int round = 0; round < 8; ++round) {
            TDetected detected(Shuffled(Structure(text), random));
            ASSERT_TRUE(detected.Accepted) << text;
            EXPECT_EQ(detected.SeniorNames(), expected) << text;
        }
}

TEST(GroupDetection, NoPrincipalOrCompulsoryGroupIsHiddenByAnotherRow)
{
    const TFunctionGroupsTable* table = LoadFunctionalGroupTable();
    ASSERT_NE(table, nullptr);
    for (const TTableGroupRef& group : table->Groups()) {
        if (group->Code < GroupCode::FirstPrincipal && !group->HasCFlag())
            continue;
        TDetected detected(CompoundOf(*group));
        EXPECT_TRUE(detected.Accepted) << group->Code;
        EXPECT_EQ(detected.SeniorGroupCode(), group->Code);
        EXPECT_EQ(detected.SeniorNames().find('/'), std::string::npos) << group->Code;
        const auto suffixes = std::ranges::count(detected.DetectedGroups, TGroupKind::Suffix, &TFunctionalGroup::Kind);
        EXPECT_LE(suffixes, 1) << group->Code;
    }
}

TEST(GroupDetection, RefusesWhatItCannotName)
{
    EXPECT_EQ(TDetected("C[CH2+]").Message, Msg::ChargedCarbon);
    EXPECT_EQ(TDetected("C[NH-]").Message, Msg::UnsupportedGroup);
    EXPECT_TRUE(TDetected("C[B-](C)(C)C").IsIonicCentre(2));
    EXPECT_TRUE(TDetected("C[S+](C)C").Accepted);

    SetDataFolder(core::TempDirectory());
    const TDetected withoutTable("CO");
    SetDataFolder({});
    EXPECT_FALSE(withoutTable.Accepted);
    EXPECT_EQ(withoutTable.Message, Msg::IUPACGroupsMissing);
}

TEST(GroupDetection, SeesOverlapsButNotInOneGroup)
{
    TDetected acid("CC(=O)O");
    EXPECT_FALSE(acid.HasOverlappingGroups());
    acid.AddOccurrences(std::make_shared<TTableGroup>(Group("R=O", 6090, {.Prefix = "oxo"})), {0, 2, 3});
    EXPECT_TRUE(acid.HasOverlappingGroups());
    acid.AddOccurrences(std::make_shared<TTableGroup>(Group("R=O", 1, {.Flags = "b"})), {0, 2, 3});
    EXPECT_TRUE(acid.HasBlockingGroup());
}

TEST(GroupDetection, StopsWhenAskedTo)
{
    SetNamingProgressCallback([](const core::TTextOrId& caption, int, int) { return !caption.IsId(); });
    const TDetected detected("CO");
    SetNamingProgressCallback({});
    EXPECT_EQ(detected.Names(), "");
}

TEST(GroupDetection, NumbersChainPartsBeforeRingParts)
{
    const TDetected detected("CCCC(CO)C", {2, 4});
    EXPECT_EQ(std::vector(&detected.PartOfAtom[1], &detected.PartOfAtom[8]), (std::vector{1, 4, 4, 4, 2, 2, 3}));
    EXPECT_EQ(detected.NeighbourParts(4), (std::vector{1, 2, 3}));
    EXPECT_EQ(detected.PartAttachmentPositions(4), (std::vector{1, 3}));
    EXPECT_EQ(std::vector(&detected.SkeletonFlags[1], &detected.SkeletonFlags[8]), (TAtomSet{1, 0, 0, 0, 1, 0, 1}));
}

TEST(DetectedGroups, OxidesAndEstersOnHeteroatomsAreNoKetonesOrEsters)
{
    const TDetected sulfolanone("S(=O)(=O)CC(=O)CC", {1, 8});
    EXPECT_EQ(sulfolanone.AtomMark(1, OxideCountMark), 2);
    EXPECT_EQ(sulfolanone.AtomMark(5, OxideCountMark), 0);
    EXPECT_EQ(sulfolanone.Names(), "one; oxo-");
    EXPECT_EQ(TDetected("CC(=O)NCC", {4, 6}).Names(), "");
    EXPECT_EQ(TDetected("CC(=O)ONCC", {5, 7}).Names(), "");
    EXPECT_EQ(TDetected("CC(=O)O[SiH3]").Names(), "carboxylate ester");
}

TEST(DetectedGroups, VariantsOfOneGroupAreRanked)
{
    EXPECT_EQ(TDetected("BrC(=O)CC(=O)F").SeniorNames(), "carbonyl fluoride");
    EXPECT_EQ(TDetected("SC(=S)CC(=O)S").SeniorNames(), "carbothioic %{S}-acid");
    const TDetected thioester("CC(=O)SC");
    EXPECT_EQ(thioester.DetectedGroups.at(0)->AttachmentCode(5), 33);
}

TEST(DetectedGroups, AreFoundByTheirAttachmentWhileActive)
{
    TDetected ester("CC(=O)OC");
    ester.UseChainSuffixNames(GroupCode::Ester, true);
    EXPECT_EQ(ester.FindGroupAt(1, 2, false)->Name, "oate");
    ester.UseChainSuffixNames(GroupCode::Ester, false);
    EXPECT_EQ(ester.FindGroupAt(2, 3, true)->Name, "carboxylate");
    EXPECT_EQ(ester.FindGroupAt(2, 3, false), nullptr);
    EXPECT_EQ(ester.FindGroupAt(5, 4, false), nullptr);
    ester.DeactivateAllButCompulsory();
    EXPECT_EQ(ester.FindGroupAt(1, 2, false), nullptr);
    EXPECT_TRUE(ester.SkeletonFlags[3]);
}

TEST(DetectedGroups, JuniorGroupsComeBackAsPrefixes)
{
    const std::tuple<const char*, const char*, int> cases[] = {
        {"CO", "hydroxy", 2},
        {"COC", "oxy", 3},
        {"CN(C)O", "amino", 4},
        {"NN", "amino", 2},
        {"C=NO", "imino", 3},
        {"CC(=O)NC", "carbamoyl", 5},
        {"S=O", "oxo", 2},
        {"CC(=N)N", "carbamimidoyl", 4},
        {"CC(=N)NC", "", 0},
        {"CS(=O)(=O)OC", "sulfonyl", 5},
        {"CP(=O)(OC)OC", "phosphoryl", 5},
        {"CNN", "", 0},
    };
    for (const auto& [text, prefix, size] : cases) {
        TDetected detected(text);
        detected.RemoveAllButCompulsory();
        const std::optional<TFunctionalGroup> group = detected.TryPrefixGroupAt(1, 2);
        EXPECT_EQ(group ? group->Name : "", prefix) << text;
        EXPECT_EQ(group ? group->Count() : 0, size) << text;
    }
}

TEST(DetectedGroups, TakeAlternativeAndOxideNames)
{
    const TPreferenceScope options;
    TDetected thione("CC(C)=S");
    thione.DetectedGroups.at(0)->UseChalcogenideName(true);
    EXPECT_EQ(thione.Names(), "sulfide-; thione");
    Preferences().UseAlternativeGroupNames = true;
    EXPECT_EQ(TDetected("OCS").Names(), "hydroxy-; mercapto-; ol; thiol");
}

TEST(IndexNames, RingAmidesGiveWayToTheBestSuffixNearTheirRing)
{
    // The ring is atoms 4 to 6; the ketone beyond it and the thiol behind the ether do not count.
    TDetected detected("CC(=O)NCC(CO)C(=O)COCS", {4, 6});
    const TPreferenceScope indexNames(TNamingMode::CAS);
    const auto amide = std::make_shared<TTableGroup>(Group("RC(=O)[NH2:25]", 13500, {.Suffix = "carboxamide"}));
    detected.AddOccurrences(amide, {0, 1, 2, 3, 4});
    detected.RingParts.push_back(std::make_unique<TMolecule>(Structure("NCC", {1, 3})));
    ASSERT_TRUE(detected.HasRingAmide());

    detected.ResolveRingAmides();
    EXPECT_EQ(detected.Names(), "ol");
    EXPECT_EQ(detected.RingParts[0]->AtomMark(1, TDetected::AcylatedNitrogenMark), 1);
}

TEST(IndexNames, RefuseADiesterOfOneUncommonAlcohol)
{
    TDetected detected("COS(=O)(=O)OC");
    detected.RemoveAllButCompulsory();
    const TPreferenceScope indexNames(TNamingMode::CAS);
    const TTableGroup sulfate =
        Group("[X:10]OS(=O)(=O)O[X:10]", 24500, {.ClassName = "sulfuric acid", .Modifier = "ester", .Flags = "s"});
    detected.AddOccurrences(std::make_shared<TTableGroup>(sulfate), {0, 1, 2, 3, 4, 5, 6, 7});
    EXPECT_FALSE(detected.CheckSpecialEsters(24500, [](int, int) { return "alike"; }));
    EXPECT_TRUE(detected.CheckSpecialEsters(24500, [](int atom, int) { return std::to_string(atom); }));
}

TEST(IndexNames, TurnTheEsterOfACommonAcidIntoADerivativeOfItsAlcohol)
{
    const std::string folder = core::TempDirectory() + "index-names/";
    std::filesystem::create_directories(folder);
    const auto install = [&folder](const TDataFile& file, const auto& content) {
        core::TMemStream stream;
        WriteDataFileHeader(stream, file);
        content.WriteTo(stream);
        std::ofstream(folder + std::string(file.Name), std::ios::binary) << stream.Bytes();
    };
    const TTableGroup ester = Group("RC(=O)O[X:10]", 24500, {.Suffix = "oic acid", .Modifier = "ester", .Flags = "s"});
    install(CASGroupsFile, TFunctionGroupsTable({ester, Group("ROR", 23, {.Prefix = "oxy"})}));
    install(CASReplacementFile, TReplacementTables{TReplTable({{ReplKind::FirstCASEsterCode, "acetate", "5"}}), {}});

    const TPreferenceScope indexNames(TNamingMode::CAS);
    SetDataFolder(folder);
    TDetected detected("CC(=O)OCC");
    EXPECT_TRUE(detected.CheckSpecialEsters(24500, [](int, int excluded) { return std::to_string(excluded); }));
    SetDataFolder({});
    std::filesystem::remove_all(folder);

    ASSERT_EQ(detected.Names(), "ol spetial ester");
    EXPECT_EQ(detected.DetectedGroups[0]->AtomMap, (TGroupAtomMap{0, 2, 4, 5}));
    EXPECT_TRUE(detected.SkeletonFlags[2]);
}

} // namespace
} // namespace qor::naming::test
