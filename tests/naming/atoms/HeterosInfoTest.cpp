#include "naming/atoms/HeterosInfo.h"

#include "naming/atoms/Seniority.h"
#include "naming/atoms/Valence.h"
#include "naming/state/Preferences.h"

#include <gtest/gtest.h>
#include <sstream>

namespace qor::naming {
namespace {

/// Symbols in the order of their locants; "+" marks an onium atom and "*" raises the valence by two.
TAtomsInfo Numbered(const std::string& symbols)
{
    TAtomsInfo positions;
    std::istringstream words(symbols);
    for (std::string word; words >> word;) {
        const TElementCode element = word.substr(0, word.find_first_of("+*"));
        positions.push_back({.Locant = static_cast<int>(positions.size()) + 1,
                             .Element = element,
                             .Valence = NamingValence(element) + 2 * word.ends_with('*'),
                             .Onium = word.ends_with('+')});
    }
    return positions;
}

std::string HantzschWidman(const std::string& ring, std::string stem = {})
{
    const TAtomsInfo positions = Numbered(ring);
    const std::string locants = THeterosInfo(positions, THeteroOrder::Seniority)
                                    .HantzschWidmanPrefixes(static_cast<int>(positions.size()), stem, true);
    return locants + ' ' + stem;
}

TEST(Seniority, RanksAndSpellsElements)
{
    EXPECT_EQ(HeteroAtomSeniority("I"), 3);
    EXPECT_EQ(HeteroAtomSeniority("C"), 95);
    EXPECT_EQ(ReplacementPrefix("N", true), "azonia");
    EXPECT_EQ(ReplacementPrefix("Mo"), "molybda");
    EXPECT_EQ(ChainHeteroStem("O") + ChainHeteroStem("Cl") + ChainPrefixStem("W"), "oxidachlorawolframa");
    EXPECT_TRUE(IsAlternatingPair("Si", "O") && IsAlternatingPair("P", "N"));
    EXPECT_FALSE(IsAlternatingPair("O", "Si"));
    EXPECT_TRUE(PrecedesInPrefixList("Si", "B") && PrecedesInPrefixList("C", "Fe"));

    const TPreferenceScope cas(TNamingMode::CAS);
    EXPECT_TRUE(PrecedesInPrefixList("B", "Si") && IsAlternatingPair("Si", "O"));
    EXPECT_FALSE(IsAlternatingPair("P", "N"));
}

TEST(Seniority, CodedTextsCompareAsUnsignedNumbers)
{
    EXPECT_TRUE(LongerOrLowerFirst("\x05", "\xC8", false));
    EXPECT_FALSE(LongerOrLowerFirst("\x05", "\xC8", true));
    EXPECT_TRUE(LongerOrLowerFirst("\x09\x09", "\x01", false));
    EXPECT_TRUE(InterleavedFirst("\x01\x04\x02\x04", "\x01\x06\x03\x06", false));
    EXPECT_TRUE(InterleavedFirst("\x01\x06", "\x01\x04", false));
    EXPECT_FALSE(InterleavedFirst("\x01\x06", "\x01\x06", false));
}

TEST(AtomsInfo, SortsComparesAndCodesLocants)
{
    const TAtomsInfo positions = {{.Locant = 5, .Primes = 1, .Class = AtomClass::Hydro},
                                  {.Locant = 4, .Letter = 'a', .Element = "N", .Class = AtomClass::Hydro},
                                  {.Locant = 4, .Class = AtomClass::IndicatedHydrogen}};
    const TSortAtomsInfo sorted(positions);
    EXPECT_EQ(sorted.CodedLocantsOfSet({AtomClass::IndicatedHydrogen, AtomClass::Hydro}), "\4,\4a,\5`\1");
    EXPECT_EQ(TSortAtomsInfo(positions, true).CodedLocantsOfSet({AtomClass::Hydro}), "\5`\1,\4a");
    EXPECT_EQ(sorted.HeteroLocantCodes(), "\4");
    EXPECT_FALSE(sorted.HasPositionInSet({AtomClass::AddedHydrogen}));

    const TSortAtomsInfo shorter{std::span(positions).last(2)};
    EXPECT_TRUE(sorted.IsLowerThan(shorter));
    EXPECT_FALSE(shorter.IsLowerThan(sorted) || sorted.IsLowerThan(sorted) || sorted.IsEqualTo(shorter));
    EXPECT_TRUE(shorter.IsLowerThan(TSortAtomsInfo(std::span(positions).first(2))));
}

TEST(HeterosInfo, BuildsHantzschWidmanPrefixes)
{
    const std::pair<const char*, const char*> cases[] = {{"O C N C C", "1,3 oxaza"},
                                                         {"S N C N C", "1,2,4 thiadiaza"},
                                                         {"N N N N C", " tetraza"},
                                                         {"O N C", " oxaza"},
                                                         {"S* C C C C", "1${l}^{4} thia"},
                                                         {"P C C C C C", "1 phospha"},
                                                         {"O Si O Si O Si", "1,3,5,2,4,6 trioxatrisila"}};
    for (const auto& [ring, expected] : cases)
        EXPECT_EQ(HantzschWidman(ring), expected);
    EXPECT_EQ(HantzschWidman("O C N C C C C C C", "benzo"), "1,3 benzoxaza");

    const TPreferenceScope scope;
    Preferences().NewHantzschWidmanStems = false;
    EXPECT_EQ(HantzschWidman("O C P C C C"), "1,3 oxaphosphor");
}

TEST(HeterosInfo, BuildsReplacementPrefixes)
{
    const auto prefixes = [](const char* symbols, int placeholder, bool mergeAll) {
        const TAtomsInfo positions = Numbered(symbols);
        std::string name;
        THeterosInfo(positions, THeteroOrder::OniumLast)
            .ReplacementPrefixes(name, placeholder, mergeAll, static_cast<int>(positions.size()));
        return name;
    };
    EXPECT_EQ(prefixes("N+ O C O C N C", NoPlaceholder, false), "2,4-dioxa-6-aza-1-azonia");
    EXPECT_EQ(prefixes("C S* C C", 2, true), "2@2@${l}^{4}-thia");
    EXPECT_EQ(prefixes("O C C C", NoPlaceholder, true), "oxa");
    EXPECT_EQ(prefixes("Si Si Si Si", NoPlaceholder, false), "tetrasila");
    EXPECT_EQ(prefixes("O Si Si Si* Si", NoPlaceholder, false), "1-oxa-2,3,4${l}^{6},5-tetrasila");
}

TEST(HeterosInfo, OrdersByChargeAndValence)
{
    const TAtomsInfo positions = Numbered("S N S* N+");
    const THeterosInfo heteros(positions, THeteroOrder::OniumAndValence);
    EXPECT_EQ(heteros.HeteroLocantCodes(), "\3\1\4\2");
    EXPECT_EQ(heteros.ElementRuns(), "S \2N \2");
    EXPECT_EQ(heteros.LambdaLocants(), "3${l}^{4}");
    int count = 0;
    EXPECT_EQ(heteros.OniumLocants(count, 1), "4@1@");
    EXPECT_EQ(count, 1);
    EXPECT_EQ(THeterosInfo(positions, THeteroOrder::ParentHydride).HeteroLocantCodes(), "\2\4\1\3");

    const TPreferenceScope cas(TNamingMode::CAS);
    EXPECT_EQ(THeterosInfo(positions, THeteroOrder::OniumAndValence).HeteroLocantCodes(), "\1\3\4\2");
}

} // namespace
} // namespace qor::naming
