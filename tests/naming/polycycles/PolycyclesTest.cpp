#include "molecule/Hydrogens.h"
#include "naming/assembly/Markup.h"
#include "naming/groups/PatternText.h"
#include "naming/polycycles/AnsambleDetectMolecule.h"
#include "naming/polycycles/MainRing.h"
#include "naming/polycycles/SpiroSystem.h"
#include "naming/ringnames/PolyCycleMolecule.h"
#include "naming/ringnames/RingPrefixes.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/state/Progress.h"

#include <gtest/gtest.h>

namespace qor::naming {
namespace {

TMolecule Structure(std::string_view text)
{
    TMolecule structure = ParsePattern(text).Molecule;
    for (TAtom& atom : structure.Atoms())
        ComputeImplicitHydrogens(atom);
    return structure;
}

/// A structure after the ring stages, which need no groups.
struct TRingStages : TAnsambleDetectMolecule
{
    explicit TRingStages(TMolecule structure) : TAnsambleDetectMolecule(std::move(structure))
    {
        Accepted = PerceiveParts() && DetectPolycyclicParts() && DetectAssemblies();
        Message = std::exchange(ErrorInfo, {}).MessageId();
        Stopped = std::exchange(NamingCancelFlag, false);
    }

    /// The numberings of the one senior ring part.
    TIUPACItemCollection SeniorNames()
    {
        TPolySelectItems items;
        bool multiparent = false;
        EXPECT_TRUE(SelectSeniorRingPart(items, multiparent) && items.size() == 1);
        const TPolyCycleMolecule& part = *items.at(0).Part;
        return part.IsPolycyclicSpiro() ? PolycyclicSpiroNames(part, part.SubSystems) : part.Names;
    }

    bool Accepted = false;
    bool Stopped = false;
    int Message = 0;
};

std::string SeniorName(std::string_view text)
{
    return MarkupToPlainText(TRingStages(Structure(text)).SeniorNames()[0].ComponentText);
}

/// Four-membered rings in a row, joined at opposite corners by a spiro atom or else by a bond.
TMolecule RowOfRings(int count, bool spiro)
{
    TMolecule row;
    const auto add = [&](int neighbour) {
        row.AddAtom({.Element = "C"});
        row.SetBond(neighbour, row.Count(), molecule::ChainSingle);
        return row.Count();
    };
    for (int ring = 0, last = 0; ring < count; ++ring) {
        const int first = spiro && ring > 0 ? last : add(last);
        const int side = add(first);
        last = add(add(first));
        row.SetBond(side, last, molecule::ChainSingle);
    }
    for (TAtom& atom : row.Atoms())
        ComputeImplicitHydrogens(atom);
    return row;
}

TEST(MainRing, BridgesAccountForEveryAtomAndBondOnce)
{
    // Cubane; a bridge on a bridge; two bridges that cross at one atom.
    for (const char* text : {"C12C3C4C1C5C2C3C45", "C1CC2CC3CC1C4CC2CC3C4", "C1C2CC3C4CC1C234"}) {
        TMolecule cage = Structure(text);
        cage.CountBonds();
        TMainRings rings;
        ASSERT_TRUE(FindMainRings(cage, rings) && KeepBestMainRings(cage, rings)) << text;
        for (const TMainRing& ring : rings) {
            const TBridge& mainBridge = ring.MainBridges.at(0);
            TAtomLocants locants{};
            int atoms = 0;
            for (const TPath& path : {ring.RingPath, TPath(mainBridge)})
                for (const TPathBond& bond : path.Bonds)
                    if (locants[bond.From] == 0)
                        locants[bond.From] = ++atoms;

            T2ndBridgeCollection bridges(true);
            ASSERT_TRUE(FindSecondaryBridges(cage, ring, mainBridge, locants, atoms, bridges));
            int bonds = ring.Size() + mainBridge.Count();
            for (const TBridge& bridge : bridges) {
                atoms += bridge.AtomCount();
                bonds += bridge.Count();
            }
            EXPECT_EQ(std::tuple(atoms, std::ranges::max(locants), bonds),
                      std::tuple(cage.Count(), cage.Count(), cage.BondCount))
                << text;
        }
    }
}

TEST(RingStages, RefusesWhatIsTooLarge)
{
    EXPECT_TRUE(TRingStages(RowOfRings(8, true)).Accepted);
    EXPECT_EQ(TRingStages(RowOfRings(15, true)).Message, Msg::TooManySpiroNumberings);
    EXPECT_EQ(TRingStages(RowOfRings(16, true)).Message, Msg::TooManyRings);
    EXPECT_EQ(TRingStages(RowOfRings(10, false)).RingParts.size(), 1U);
    EXPECT_EQ(TRingStages(RowOfRings(11, false)).Message, Msg::UnsupportedAssembly);
}

TEST(RingStages, StopsInEverySearchWithoutAMessage)
{
    for (const int stage :
         {Msg::DetectingPolycycles, Msg::SearchingSpiroAtoms, Msg::SearchingMainRing, Msg::SearchingMainBridge}) {
        SetNamingProgressCallback([&](const core::TTextOrId& caption, int, int) { return caption.Id() != stage; });
        const TRingStages stages(Structure("C1CC2CC1CC23CC3"));
        SetNamingProgressCallback({});
        EXPECT_TRUE(!stages.Accepted && stages.Stopped && stages.Message == 0) << stage;
    }
}

TEST(RingStages, TheModesRankRingSystemsDifferently)
{
    constexpr const char* fusedAndBridged = "C1=CC=C2C=CC=CC2=C1CC3CC4CCCC3CCC4";
    constexpr const char* biphenylAndCyclooctane = "C1=CC=CC=C1C2=CC=CC=C2CC3CCCCCCC3";
    EXPECT_EQ(SeniorName(fusedAndBridged), "naphthalene");
    EXPECT_EQ(SeniorName(biphenylAndCyclooctane), "1,1'-biphenyl");

    const TPreferenceScope cas(TNamingMode::CAS);
    EXPECT_EQ(SeniorName(fusedAndBridged), "bicyclo[3.3.2]decane");
    EXPECT_EQ(SeniorName(biphenylAndCyclooctane), "cyclooctane");
}

TEST(RingStages, IndexNamesCiteHydrogenAtTheJunctions)
{
    const TPreferenceScope cas(TNamingMode::CAS);
    const std::pair<const char*, const char*> cases[] = {
        {"C1CCCCC12CC=CC3=CC=CC=C32", "spiro[cyclohexane-1,1'(2'H)-naphthalene]"},
        {"C1CCCCC12C=CC3=CC=CC=C32", "spiro[cyclohexane-1,1'-[1H]indene]"},
        {"C1=CC=C2C(=C1)C=CCC23CC=CC4=CC=CC=C43", "1,1'(2H,2'H)-spirobi[naphthalene]"},
        {"C1=CC=C(N1)C2=CC=CN2", "2,2'-bi-1H-pyrrole"},
        {"C1=CC=CCN1N2CC=CC=C2", "1,1'(2H,2'H)-bipyridine"},
    };
    for (const auto& [text, name] : cases)
        EXPECT_EQ(SeniorName(text), name);
}

TEST(RingStages, ASharedSpiroNameTellsTheDoubleBondsOfAllComponents)
{
    const TPreferenceScope cas(TNamingMode::CAS);
    TRingStages stages(Structure("C1=CC2CC1CC23CC4C=CC3C4"));
    const TIUPACItem name = stages.SeniorNames()[0];
    EXPECT_EQ(name.ComponentText, "2,2'-spirobi[bicyclo[2.2.1]hept-5-ene]");
    TCombineItem tree;
    AddSpiroHydroItems(stages.RingPart(1), tree, name);
    EXPECT_TRUE(tree.Children.IsEmpty());
}

} // namespace
} // namespace qor::naming
