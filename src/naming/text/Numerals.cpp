#include "naming/text/Numerals.h"

#include "naming/state/Preferences.h"
#include "naming/text/NameText.h"

#include <algorithm>

namespace qor::naming {

namespace {

constexpr std::string_view Units[] = {"", "hen", "do", "tri", "tetra", "penta", "hexa", "hepta", "octa", "nona"};
constexpr std::string_view Tens[] = {"",           "deca",      "cosa",       "triaconta", "tetraconta",
                                     "pentaconta", "hexaconta", "heptaconta", "octaconta", "nonaconta"};
constexpr std::string_view Hundreds[] = {"", "hecta", "dicta"};
constexpr int HighestNumeral = 299;

constexpr std::string_view FirstAlkanes[] = {"methane", "ethane", "propane", "butane"};
constexpr std::string_view FirstStems[] = {"", "bi", "tri", "tetra"};
constexpr std::string_view AssemblyPrefixes[] = {"",     "bi",    "ter",  "quater", "quinque",
                                                 "sexi", "septi", "octi", "novi",   "deci"};

constexpr std::string_view ChalcogenPrefixes[] = {"oxo", "thioxo", "selenoxo", "telluroxo"};
constexpr std::string_view ChalcogenClassNames[] = {"oxide", "sulfide", "selenide", "telluride"};

std::string TermBelowHundred(int n)
{
    switch (n) {
    case 11:
        return "undeca";
    case 20:
        return "icosa";
    case 21:
        return "henicosa";
    default:
        return std::string(Units[n % 10]).append(Tens[n / 10]);
    }
}

std::string WithEnding(std::string stem, bool asPrefix)
{
    return asPrefix ? stem : stem + "ne";
}

} // namespace

std::string NumeralName(int n, bool asPrefix)
{
    if (n >= 1 && n <= std::ssize(FirstAlkanes))
        return std::string(asPrefix ? FirstStems[n - 1] : FirstAlkanes[n - 1]);
    if (IsCASMode() && (n == 20 || n == 21))
        return WithEnding(n == 20 ? "eicosa" : "heneicosa", asPrefix);
    return ComposedNumeral(n, asPrefix);
}

std::string ComposedNumeral(int n, bool asPrefix)
{
    if (n < 1 || n > HighestNumeral)
        return {};
    return WithEnding(TermBelowHundred(n % 100).append(Hundreds[n / 100]), asPrefix);
}

std::string MultiplyingPrefix(int n)
{
    return n == 2 ? "di" : NumeralName(n, true);
}

std::string GroupMultiplyingPrefix(int n)
{
    if (n == 2 || n == 3)
        return n == 2 ? "bis" : "tris";
    const std::string stem = MultiplyingPrefix(n);
    return stem.empty() ? stem : stem + "kis";
}

std::string AssemblyPrefix(int n)
{
    if (n >= 1 && n <= std::ssize(AssemblyPrefixes))
        return std::string(AssemblyPrefixes[n - 1]);
    const std::string stem = NumeralName(n, true);
    return stem.empty() ? stem : ElideFinalLetter(stem) + "i";
}

std::string NumberPlaceholder(int n)
{
    return "@" + std::to_string(n) + "@";
}

bool IsChalcogenideWord(std::string_view word, bool prefixForm)
{
    return std::ranges::count(prefixForm ? ChalcogenPrefixes : ChalcogenClassNames, word) > 0;
}

} // namespace qor::naming
