#include "molecule/Sketch.h"
#include "naming/chains/ChainGroups.h"
#include "naming/chains/Chains.h"
#include "naming/groups/FunctionalGroup.h"
#include "naming/groups/PatternText.h"
#include "naming/state/Preferences.h"
#include "naming/stereo/Descriptors.h"

#include <gtest/gtest.h>

namespace qor::naming {
namespace {

using molecule::test::Sketch;

/// From atom 1 through the following numbers, with one digit for the order of each bond.
TChain ChainOfOrders(std::string_view orders, TElementCode kind = ChainKind::Carbon)
{
    TChain chain(1);
    chain.SetElement(kind);
    for (const char order : orders)
        chain = TChain::CreateExtended(chain, {chain.LastAtom(), order - '0', chain.LastAtom() + 1});
    return chain;
}

/// The atoms from 1 on, as far as each is bonded to the next.
TChain ChainThrough(const TMolecule& molecule, TElementCode kind)
{
    std::string orders;
    for (int atom = 1; molecule.IsBonded(atom, atom + 1); ++atom)
        orders += std::to_string(molecule.BondOrder(atom, atom + 1));
    return ChainOfOrders(orders, kind);
}

std::string NameOf(const TMolecule& molecule, TElementCode kind, bool parent, bool withAttachmentStereo = false)
{
    TChain chain = ChainThrough(molecule, kind);
    chain.BuildName(molecule, parent, withAttachmentStereo);
    return chain.Name;
}

const char* const TwelveInARow = "1-2-3-4-5-6-7-8-9-10-11-12";

TEST(Chains, AreNamedAsParentsAndSubstituents)
{
    const TPreferenceScope scope;
    Preferences().NoRetainedNames = true;
    const struct
    {
        const char* Atoms;
        const char* Bonds;
        const char* Kind;
        bool Parent;
        const char* Name;
    } cases[] = {
        {"C", "", "C", true, "methane"},
        {"C C", "1=2", "C", true, "ethene"},
        {"C C C C C C", "1=2-3=4-5-6", "C", true, "hexa-1,3-diene"},
        {"C C C C C", "1#2-3=4-5", "C", true, "pent-3-en-1-yne"},
        {"C C C C C C", "1=2-3#4-5#6", "C", true, "hex-1-ene-3,5-diyne"},
        {"O C C C", "1-2-3=4", "C", false, "prop-2-enyl"},
        {"N C C", "1=2-3", "C", false, "ethylidene"},
        {"N N N", "1-2-3", "N", true, "triazane"},
        {"N N N N", "1-2=3-4", "N", true, "tetraz-2-ene"},
        {"N N+ N", "1-2-3", "N", true, "triazan-2-ium"},
        {"O+", "", "O", true, "oxonium"},
        {"S+", "", "S", true, "sulfonium"},
        {"C N+", "1-2", "N", false, "ammonio"},
        {"Si O Si", "1-2-3", "T", true, "disiloxane"},
        {"C Si N Si N Si", "1-2-3-4-5-6", "T", false, "trisilazanyl"},
        {"C O C C O C C O C C O C", TwelveInARow, "A", true, "2,5,8,11-tetraoxadodecane"},
        {"Na+", "", "M", true, "sodium"},
        {"Fe+", "", "M", true, "iron(1+)"},
        {"C Hg", "1-2", "M", false, "mercurio"},
    };
    for (const auto& [atoms, bonds, kind, parent, name] : cases)
        EXPECT_EQ(NameOf(Sketch(atoms, bonds), kind, parent), name);

    EXPECT_EQ(NameOf(Sketch("S S F F F", "3-1-2 4-1-5"), "S", true), "1${l}^{4}-disulfane");
    Preferences().LocantsBeforeName = true;
    EXPECT_EQ(NameOf(Sketch("C C C C C C", "1=2-3=4-5-6"), "C", true), "1,3-hexadiene");
}

TEST(Chains, CiteEachDescriptorOnce)
{
    const struct
    {
        const char* Bonds;
        std::vector<int> Codes;
        bool Parent;
        bool WithAttachment;
        const char* Name;
    } cases[] = {
        {"", {2}, true, false, "<(%{R})>methane"},
        {"1=2", {4, 4}, true, false, "<(%{Z})>ethene"},
        {"1-2=3-4", {1, 3, 3, 2}, true, false, "<(1%{S},2%{E},4%{R})>but-2-ene"},
        {"1-2", {1, 2}, false, true, "<(%{R})>methyl"},
        {"1=2-3", {3, 3}, false, false, "ethylidene"},
        {"1=2-3", {3, 3}, false, true, "<(1%{E})>ethylidene"},
        {"1-2=3=4", {0, 2, 0, 2}, false, false, "<(1%{R})>propa-1,2-dienyl"},
    };
    for (const auto& [bonds, codes, parent, withAttachment, name] : cases) {
        TMolecule molecule = Sketch("C C C C", bonds);
        for (int i = 0; i < std::ssize(codes); ++i)
            molecule.SetAtomMark(i + 1, DescriptorMark, codes[i]);
        EXPECT_EQ(NameOf(molecule, "C", parent, withAttachment), name);
    }
}

TEST(Chains, NeedFourHeteroUnitsForAReplacementName)
{
    const std::tuple<const char*, int, bool> cases[] = {{"C O C C O C C O C C O C", 4, true},
                                                        {"C S S C O C C O C C C C", 3, false},
                                                        {"C O C O C O C Si O Si O Si", 4, true},
                                                        {"C O C C O C C O C C C O", 4, false}};
    for (const auto& [atoms, units, candidate] : cases) {
        const TMolecule molecule = Sketch(atoms, TwelveInARow);
        const TChain chain = ChainThrough(molecule, ChainKind::Replacement);
        EXPECT_EQ(chain.HeteroUnitCount(molecule, true), units) << atoms;
        EXPECT_EQ(chain.IsReplacementCandidate(molecule, true), candidate) << atoms;
    }
}

TEST(Chains, TakeSuffixesByKindAndCharge)
{
    const std::tuple<const char*, const char*, int> lowestCodes[] = {
        {"C C", "C", 4000}, {"Si Si", "Si", 4000}, {"N N", "N", 6400}, {"N N+", "N", 26000}};
    for (const auto& [atoms, kind, code] : lowestCodes) {
        const TMolecule molecule = Sketch(atoms, "1-2");
        EXPECT_TRUE(ChainThrough(molecule, kind).AcceptsGroupCode(molecule, code)) << atoms;
        EXPECT_FALSE(ChainThrough(molecule, kind).AcceptsGroupCode(molecule, code - 1)) << atoms;
    }
}

TEST(Chains, KnowWhereAGroupSits)
{
    const auto nitrile = std::make_shared<TTableGroup>(ParsePattern("RC#N").Molecule, 9000, TGroupWords{});
    const TFunctionalGroup onThirdAtom(nitrile, TGroupKind::Suffix, {0, 2, 3, 9});
    EXPECT_TRUE(GroupAtEnd(ChainOfOrders("11"), onThirdAtom));
    EXPECT_FALSE(GroupAtEnd(ChainOfOrders("1"), onThirdAtom));
    EXPECT_TRUE(ChainAvoidsGroupAtoms(ChainOfOrders("1"), onThirdAtom, 0));
    EXPECT_FALSE(ChainAvoidsGroupAtoms(ChainOfOrders("11"), onThirdAtom, 0));
    EXPECT_TRUE(ChainAvoidsGroupAtoms(ChainOfOrders("11"), onThirdAtom, 3));
}

TEST(ChainFilters, NarrowTheCandidatesInTurn)
{
    TChains chains;
    for (const char* orders : {"211111", "2121", "31211", "12131", "21211", "21311", "21311", "12121"})
        chains.push_back(ChainOfOrders(orders));
    const auto left = [&] {
        std::string text;
        for (const TChain& chain : chains) {
            for (const TChainBond& bond : chain.Bonds)
                text += std::to_string(bond.Order);
            text += ' ';
        }
        return text;
    };
    KeepMostMultipleBonds(chains, true);
    KeepLongestChains(chains);
    EXPECT_EQ(left(), "31211 12131 21211 21311 21311 12121 ");
    KeepLowestMultipleBondLocants(chains, true);
    EXPECT_EQ(left(), "31211 21211 21311 21311 ");
    KeepMostDoubleBonds(chains, false);
    EXPECT_EQ(left(), "31211 21211 ");
    KeepLowestDoubleBondLocants(chains, true);
    EXPECT_EQ(left(), "21211 ");
    chains.push_back(chains.front());
    RemoveDuplicateChains(chains);
    EXPECT_EQ(left(), "21211 ");
}

} // namespace
} // namespace qor::naming
