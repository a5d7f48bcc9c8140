#pragma once

#include "naming/Types.h"

#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace qor::naming {

/// The italic element symbol or Greek letter of a locant. Among each sort, the higher mark is the lower locant.
namespace LocantMark {
inline constexpr int None = 0;
// These are cited between the multiplier and the prefix, as in 2,3-di-O-methyl.
inline constexpr int InnerNitrogen = 3;
inline constexpr int InnerTellurium = 4;
inline constexpr int InnerSelenium = 5;
inline constexpr int InnerSulfur = 6;
inline constexpr int InnerOxygen = 7;
inline constexpr int InnerCarbon = 8;

inline constexpr int Tellurium = 10;
inline constexpr int Selenium = 20;
inline constexpr int Antimony = 25;
inline constexpr int Sulfur = 30;
inline constexpr int Phosphorus = 35;
inline constexpr int Oxygen = 40;
/// The five marks below it are N' to N'''''.
inline constexpr int Nitrogen = 50;
/// The amino group of an amino acid whose carbon has no number, when there is an amide nitrogen too.
inline constexpr int AlphaNitrogen = 51;
inline constexpr int Iodine = 55;
inline constexpr int Fluorine = 60;
inline constexpr int Chlorine = 65;
inline constexpr int Bromine = 70;
inline constexpr int Bismuth = 75;
inline constexpr int Arsenic = 80;

inline constexpr int FirstGreek = 155;
inline constexpr int Alpha = 180;
} // namespace LocantMark

/// The mark of a text that is just one group such as "${a}"; otherwise none.
int GreekMarkOfGroup(std::string_view text);
std::string GreekMarkText(int mark);
/// "%{N}'" or "${b}"; empty for a mark without a text.
std::string LocantMarkText(int mark);
/// Takes a two-character element code as it stands: "O " gives `Oxygen`, "o " gives `InnerOxygen`.
int ElementLocantMark(std::string_view code);

/// What a locant set asks of its members.
template <class T>
concept TAbstractLocant = requires(const T& locant, bool flag)
{
    requires std::same_as<decltype(locant.IsLower(locant, flag)), bool>;
    requires std::same_as<decltype(locant.Equals(locant)), bool>;
    requires std::same_as<decltype(locant.Text(flag)), std::string>;
};

/// A locant such as 2, 4a, 1', N or alpha: `{2}`, `{4, 'a'}`, `{.Mark = LocantMark::Nitrogen}`; `{}` is the empty one.
struct TMarkedLocant
{
    int Number = 0;
    char Letter = NoLocantLetter;
    int Primes = 0;
    int Mark = LocantMark::None;
    /// The atom it belongs to, or 0. Neither compared nor stored.
    int Atom = 0;

    /// A token holds the number, then optionally the letter and the count of primes, each as one character code.
    static TMarkedLocant CreateFromToken(std::string_view token);
    static TMarkedLocant CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    void SetMark(int mark) { Mark = mark; }
    /// Takes number, letter and primes; mark and atom stay.
    void SetPosition(const TMarkedLocant& source);
    /// Mark and atom stay.
    void Clear() { SetPosition({}); }

    bool IsEmpty() const { return Equals({}); }
    bool HasLetter() const { return Letter != NoLocantLetter && Letter != '\0'; }
    /// One of `InnerTellurium` to `InnerCarbon`.
    bool HasInnerMark() const { return Mark >= LocantMark::InnerTellurium && Mark <= LocantMark::InnerCarbon; }
    /// Equal but for the primes.
    bool SameKey(const TMarkedLocant& other) const;
    bool Equals(const TMarkedLocant& other) const { return SameKey(other) && Primes == other.Primes; }
    /// With `useMarks`, element locants come first, then Greek letters, then plain numbers.
    bool IsLower(const TMarkedLocant& other, bool useMarks = true) const;
    std::string Text(bool withMark = true) const;
};

/// A locant with a second one in parentheses, as in bicyclo[4.2.0]oct-1(6)-ene.
struct TDoubleLocant
{
    std::optional<TMarkedLocant> First;
    std::optional<TMarkedLocant> Second;

    /// Two tokens joined by "-"; any other text gives neither locant.
    static TDoubleLocant CreateFromText(std::string_view text);

    bool Equals(const TDoubleLocant& other) const;
    bool IsLower(const TDoubleLocant& other, bool useMarks = true) const;
    std::string Text(bool withMark = true) const;
};

/// Reads a printed locant such as "4a''": every character after number and letter counts as a prime.
TMarkedLocant ParseLocant(std::string_view text);
/// `ParseLocant` without the number.
TMarkedLocant ParseLocantLetter(std::string_view text);

/// Splits a comma-separated list of tokens and "token-token" bonds. The first character of a token is never taken
/// for a separator, so the locants 44 and 45, whose codes are "," and "-", are safe.
std::vector<std::string_view> SplitLocantTokens(std::string_view list);
/// The position of the "-" that joins the two tokens of a bond, or `npos`.
inline std::size_t BondTokenJoint(std::string_view token)
{
    return token.find('-', 1);
}

} // namespace qor::naming
