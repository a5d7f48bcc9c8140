#include "molecule/Hydrogens.h"
#include "naming/assembly/Markup.h"
#include "naming/groups/PatternText.h"
#include "naming/ringnames/BridgeNames.h"
#include "naming/ringnames/Finishing.h"
#include "naming/ringnames/Narrowing.h"
#include "naming/ringnames/RingPrefixes.h"
#include "naming/ringnames/Unsaturation.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/state/Progress.h"
#include "naming/stereo/Descriptors.h"

#include <gtest/gtest.h>

#include <set>

namespace qor::naming {
namespace {

using TCases = std::initializer_list<std::pair<const char*, const char*>>;

TPolyCycleMolecule System(std::string_view text)
{
    TPolyCycleMolecule system(ParsePattern(text).Molecule);
    for (TAtom& atom : system.Atoms())
        if (atom.HCount == 0 && atom.Charge == 0)
            ComputeImplicitHydrogens(atom);
    system.ClassifyRingBonds();
    system.PerceiveStructure();
    ErrorInfo.Clear();
    system.Names = system.NameRingSystem();
    return system;
}

/// Narrows the numberings as for a parent without substituents.
TIUPACItem& Finished(TPolyCycleMolecule& system)
{
    if (system.TakesHydroPrefixes()) {
        KeepLowestHydroLocants(system, system.Names, THydroCriterion::Indicated);
        KeepLowestCationLocants(system, system.Names);
        KeepLowestDehydroLocants(system, system.Names);
        KeepLowestHydroLocants(system, system.Names, THydroCriterion::HydroPrefixes);
        FinishFusedName(system, system.Names[0]);
    } else {
        KeepLowestHeteroLocants(system, system.Names);
        KeepLowestVonBaeyerUnsaturation(system, system.Names);
        FinishVonBaeyerName(system, system.Names[0]);
    }
    return system.Names[0];
}

void ExpectNames(TCases cases)
{
    for (const auto& [text, name] : cases) {
        TPolyCycleMolecule system = System(text);
        EXPECT_EQ(system.Names.IsEmpty() ? "" : MarkupToPlainText(Finished(system).ComponentText), name) << text;
    }
}

TEST(RingNames, VonBaeyerSystemsAndLargeRings)
{
    ExpectNames({
        {"C1CC2CCC1C2", "bicyclo[2.2.1]heptane"},
        {"C1=CC2C=CC1CC2", "bicyclo[2.2.2]octa-2,5-diene"},
        {"C1CC2CCC(C1)N2", "8-azabicyclo[3.2.1]octane"},
        {"C1C2CC3CC1CC(C2)C3", "tricyclo[3.3.1.1~3,7~]decane"},
        {"C1CCC2=C(C1)CC2", "bicyclo[4.2.0]oct-1(6)-ene"},
        {"C1=CC=C2CCC2=C1", "bicyclo[4.2.0]octa-1,3,5-triene"},
        {"C1=CC2=C(CC2)C=C1", "bicyclo[4.2.0]octa-1,3,5-triene"},
        {"C1CC#CCCC=C1", "cyclooct-1-en-5-yne"},
        {"C1CCCNCCCCOC1", "1-oxa-6-azacycloundecane"},
        {"O1[SiH2]O[SiH2]O[SiH2]O[SiH2]O[SiH2]O[SiH2]1", "cyclohexasiloxane"},
    });
}

TEST(RingNames, FusionPrefixesAndDescriptors)
{
    ExpectNames({
        {"C1=CC=C2C=C3C(=CC2=C1)C=CC1=CC=CC=C13", "benzo[a]anthracene"},
        {"C1=CC2=C(O1)C1=C(O2)C=CO1", "difuro[3,2-b:2',3'-d]furan"},
        {"C1=CN2C=CSC2=N1", "imidazo[2,1-b][1,3]thiazole"},
        {"C1=CC=C2N=C3C(=NC2=C1)N=C1C=CC=CN13", "pyrido[1',2':1,2]imidazo[4,5-b]quinoxaline"},
        {"C1=CN=C2C(=C1)C=CC1=CC=CN=C12", "1,10-phenanthroline"},
        {"C1=CC=C2C=CC=CC=CC2=C1", "benzo[8]annulene"},
    });
}

TEST(RingNames, HydrogenValenceAndCharge)
{
    ExpectNames({
        {"C1=CC=C2CCCC2=C1", "2,3-dihydro-1H-indene"},
        {"C1CCC2CCCCC2C1", "decahydronaphthalene"},
        {"C1CCNCC1", "piperidine"},
        {"C1CCCNCC1", "azepane"},
        {"C1=NC=C2N=CNC2=N1", "9H-purine"},
        {"C1#CC=CN=C1", "3,4-didehydropyridine"},
        {"C1=CC=[NH+]C=C1", "pyridinium"},
        {"C1=CN=C[NH+]=C1", "pyrimidin-1-ium"},
    });
}

TEST(RingNames, BridgedFusedSystems)
{
    const TPreferenceScope scope;
    Preferences().AllowComplexBridgedFused = true;
    ExpectNames({
        {"C1=CC=C2C3C=CC(O3)C2=C1", "1,4-dihydro-1,4-epoxynaphthalene"},
        {"C1=CC=C2C(=C1)C1CCC2C2=CC=CC=C21", "9,10-dihydro-9,10-ethanoanthracene"},
        {"C1CC2CC1C1C3CCC(C3)C21", "decahydro-1,4:5,8-dimethanonaphthalene"},
        {"C1=CC=C2C3CCC(OC3)C2=C1", "1,2,3,4-tetrahydro-1,4-(epoxymethano)naphthalene"},
    });
}

TEST(RingNames, BridgesByFormula)
{
    for (const auto& [formula, name] : TCases{
             {"-O -O -", "epidioxy"},
             {"-S -", "epithio"},
             {"-N -", "epimino"},
             {"-C =C -", "etheno"},
             {"-O -C -", "(epoxymethano)"},
             {"-C =C -C -", "prop[1]eno"},
             {"-C =C -C =", "prop[1]en[1]yl[3]ylidene"},
             {"-C -C <", "ethane[1,2,2]triyl"},
         })
        EXPECT_EQ(NameBridge({formula, {}}), name);
    EXPECT_EQ(NameBridge({"-C -C -C -", TYl{2, 1}}), "propane[1,2,3]triyl");
    for (const char* preferred : {"-O -C -", "-C =C -C -", "-C -C ="})
        EXPECT_LT(CompareBridgeFormulas(preferred, ReversedBridgeFormula(preferred)), 0) << preferred;
}

TEST(RingNames, FusedBenzeneRingsInACageKeepOneDoubleBondForEachAtom)
{
    const TPolyCycleMolecule system = System("C1=CC2=C(C=C1)C=C1C3CCC(C3)C1=C2");
    ASSERT_FALSE(system.Names.IsEmpty());
    for (const TIUPACItem& item : system.Names) {
        const std::string doubles = UnsaturationLocants(system, item).Doubles + TIUPACItem::PairSeparator;
        std::set<int> locants;
        for (std::size_t at = 0; at < doubles.size(); at = doubles.find(TIUPACItem::PairSeparator, at) + 1)
            locants.insert(
                {doubles[at], doubles[at + 1] == TIUPACItem::PairSeparator ? doubles[at] + 1 : doubles[at + 1]});
        EXPECT_EQ(locants.size(), 10U);
    }
}

TEST(RingNames, IndexNamesDetachTheirHydroPrefixes)
{
    TPolyCycleMolecule system = System("C1=CC=C2CCCC2=C1");
    const TPreferenceScope scope(TNamingMode::CAS);
    const TIUPACItem& item = Finished(system);
    EXPECT_EQ(item.ComponentText, "1%{H}-indene");
    TCombineItem node;
    AddHydroCombineItems(system, node, item);
    ASSERT_EQ(node.Children.Count(), 1);
    EXPECT_EQ(node.Children[0].Locants.BuildText() + node.Children[0].Name, "2,3hydro");
}

TEST(RingNames, DescriptorOfTheAttachmentIsCitedOnRequest)
{
    for (const bool citeAll : {false, true}) {
        TPolyCycleMolecule system = System("N1CCCC1");
        system.SetAtomMark(2, DescriptorMark, Descriptor::E);
        system.SetAtomMark(3, DescriptorMark, Descriptor::R);
        TIUPACItem item("pyrrolidine", {0, 1, 2, 3, 4, 5});
        AddRingStereoDescriptors(system, item, 2, citeAll);
        EXPECT_EQ(item.ComponentText, citeAll ? "<(2%{E},3%{R})>pyrrolidine" : "<(3%{R})>pyrrolidine");
    }
}

TEST(RingNames, RefusesCumulatedBondsAndStopsOnRequest)
{
    EXPECT_TRUE(System("C1=C=CNCC1").Names.IsEmpty());
    EXPECT_EQ(ErrorInfo.MessageId(), Msg::CumulatedRingBonds);

    for (const auto& [text, caption] :
         {std::pair("C1CC2CCC1C2", Msg::CreatingPolycyclicName), std::pair("C1=CC=NC=C1", Msg::CreatingFusedName)}) {
        SetNamingProgressCallback(
            [stopAt = caption](const core::TTextOrId& at, int, int) { return at.Id() != stopAt; });
        EXPECT_TRUE(System(text).Names.IsEmpty()) << text;
        EXPECT_TRUE(std::exchange(NamingCancelFlag, false)) << text;
    }
    SetNamingProgressCallback({});
    ErrorInfo.Clear();
}

} // namespace
} // namespace qor::naming
