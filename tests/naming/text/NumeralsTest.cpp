#include "naming/text/Numerals.h"

#include "naming/state/Preferences.h"

#include <gtest/gtest.h>
#include <set>

namespace qor::naming {
namespace {

TEST(Numerals, SpellsAlkanes)
{
    const std::pair<int, const char*> cases[] = {{1, "methane"},
                                                 {4, "butane"},
                                                 {5, "pentane"},
                                                 {11, "undecane"},
                                                 {12, "dodecane"},
                                                 {20, "icosane"},
                                                 {21, "henicosane"},
                                                 {23, "tricosane"},
                                                 {31, "hentriacontane"},
                                                 {100, "hectane"},
                                                 {101, "henhectane"},
                                                 {102, "dohectane"},
                                                 {111, "undecahectane"},
                                                 {120, "icosahectane"},
                                                 {135, "pentatriacontahectane"},
                                                 {200, "dictane"},
                                                 {220, "icosadictane"},
                                                 {221, "henicosadictane"},
                                                 {300, ""},
                                                 {0, ""}};
    for (const auto& [n, name] : cases)
        EXPECT_EQ(NumeralName(n, false), name);

    std::set<std::string> names;
    for (int n = 1; n < 300; ++n)
        EXPECT_TRUE(names.insert(NumeralName(n, false)).second) << n;

    const TPreferenceScope cas(TNamingMode::CAS);
    EXPECT_EQ(NumeralName(20, false), "eicosane");
    EXPECT_EQ(MultiplyingPrefix(21), "heneicosa");
    EXPECT_EQ(NumeralName(120, false), "icosahectane");
}

TEST(Numerals, SpellsTheThreeKindsOfMultiplier)
{
    const std::pair<int, const char*> cases[] = {{1, "//"},
                                                 {2, "di/bis/bi"},
                                                 {3, "tri/tris/ter"},
                                                 {4, "tetra/tetrakis/quater"},
                                                 {12, "dodeca/dodecakis/dodeci"},
                                                 {300, "//"}};
    for (const auto& [n, words] : cases)
        EXPECT_EQ(MultiplyingPrefix(n) + '/' + GroupMultiplyingPrefix(n) + '/' + AssemblyPrefix(n), words);
}

} // namespace
} // namespace qor::naming
