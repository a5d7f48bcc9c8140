#include "naming/driver/Driver.h"

#include "naming/driver/ChargedAtoms.h"
#include "naming/groups/GroupRig.h"
#include "naming/state/Progress.h"

#include <gtest/gtest.h>

namespace qor::naming::test {
namespace {

/// Fragments are separated by ".".
TMolecule Mixture(std::string_view text)
{
    TMolecule mixture;
    for (std::size_t start = 0, end = 0; end != std::string_view::npos; start = end + 1) {
        end = text.find('.', start);
        const int offset = mixture.Count();
        const TMolecule fragment = Structure(text.substr(start, end - start));
        for (TAtom atom : fragment.Atoms()) {
            for (TNeighbourEntry& bond : atom.Bonds())
                bond.Atom += offset;
            mixture.AddAtom(atom);
        }
    }
    mixture.ClassifyRingBonds();
    mixture.NumberFragments();
    return mixture;
}

std::string Ions(const TMolecule& molecule)
{
    std::string ions;
    for (const TAtom& atom : molecule.Atoms())
        if (atom.Charge != 0)
            ions += atom.Element.Symbol() + (atom.Charge > 0 ? '+' : '-');
    return ions;
}

TIUPACItemCollection OneName(std::string_view name)
{
    TIUPACItem item;
    item.SetName(name);
    TIUPACItemCollection names;
    names.Add(std::move(item));
    return names;
}

TEST(ChargedAtoms, NeutralisesWhatBalances)
{
    const std::tuple<const char*, const char*, int> cases[] = {
        {"[NH3+]CC(=O)[O-]", "", 0},    {"C[N+](C)(C)CC(=O)[O-]", "N+", 1}, {"C[NH3+].[Cl-]", "", 0},
        {"CC(=O)[O-].[Na+]", "Na+", 0}, {"C[N+](C)(C)C.[Cl-]", "N+Cl-", 0}, {"CC(=O)[O-]", "O-", 0},
        {"[NH4+].[Cl-]", "N+Cl-", 0},   {"CN=[N+]=[N-]", "N+N-", 0},        {"C[NH3+].F[B-](F)(F)F", "N+B-", 0},
    };
    for (const auto& [text, ions, kept] : cases) {
        TMolecule molecule = Mixture(text);
        EXPECT_EQ(NeutraliseChargedAtoms(molecule), kept) << text;
        EXPECT_EQ(Ions(molecule), ions) << text;
    }
    TMolecule glycine = Mixture("[NH3+]CC(=O)[O-]");
    NeutraliseChargedAtoms(glycine);
    EXPECT_EQ(glycine.HydrogenCount(1), 2);
    EXPECT_EQ(glycine.HydrogenCount(5), 1);
}

TEST(Driver, RanksTautomersByGroupThenCountThenName)
{
    const auto early = OneName("3-bromo"), late = OneName("2-chloro");
    EXPECT_TRUE(IsBetterTautomerName(late, early, {GroupCode::Ketone, 1}, {GroupCode::Alcohol, 2}));
    EXPECT_TRUE(IsBetterTautomerName(late, early, {GroupCode::Ketone, 2}, {GroupCode::Ketone, 1}));
    EXPECT_TRUE(IsBetterTautomerName(early, late, {}, {}));
    EXPECT_FALSE(IsBetterTautomerName(early, early, {}, {}));
    EXPECT_FALSE(IsBetterTautomerName({}, early, {GroupCode::Acid, 1}, {}));
}

TEST(Driver, RefersToTheAtomsAsDrawn)
{
    TMolecule ethanol = Mixture("[H]OCC");
    const TIUPACItemCollection names = GenerateNames(ethanol);
    ASSERT_EQ(names.Count(), 1);
    EXPECT_EQ(names[0].Name, "ethanol");
    EXPECT_EQ(names[0].AtomLocants[3], 1);
    EXPECT_EQ(names[0].AtomLocants[4], 2);
    EXPECT_EQ(TProtocolItem::CreateUnion(names[0].Protocol).Count(), 4);
}

TEST(Driver, StopsWhenCancelledAndNamesAgainAfterwards)
{
    TMolecule ethanol = Mixture("CCO");
    SetNamingProgressCallback([](const auto&, int, int) { return false; });
    EXPECT_TRUE(GenerateNames(ethanol).IsEmpty());
    EXPECT_EQ(ErrorInfo.MessageId(), Msg::TerminatedByUser);
    SetNamingProgressCallback({});
    EXPECT_FALSE(GenerateNames(ethanol).IsEmpty());
}

} // namespace
} // namespace qor::naming::test
