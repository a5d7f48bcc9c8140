#pragma once

#include "naming/groups/Pseudohalogens.h"

// Functional replacement: "carbo/ic acid" becomes "carbothioic S-acid" when the structure has sulfur for oxygen.
// Such a word is "stem/ending" or "stem/ending/further,prefixes", with "_" for an empty stem.
namespace qor::naming {

inline constexpr std::array<std::string_view, 4> ChalcogenSymbols{"O", "S", "Se", "Te"};

/// The index in `ChalcogenSymbols`.
int ChalcogenIndex(TElementCode element);

/// What the placeholders of a pattern stand for in one match.
struct TReplacementCounts
{
    static constexpr int Oxygen = 0;
    static constexpr int Sulfur = 1;
    static constexpr int Selenium = 2;
    static constexpr int Tellurium = 3;
    using TChalcogenCounts = std::array<int, ChalcogenSymbols.size()>;

    TChalcogenCounts Single{};  ///< YB atoms.
    TChalcogenCounts Anionic{}; ///< Those of them that have the charge -1.
    TChalcogenCounts Double{};  ///< NO atoms.
    std::array<int, Halides.size()> Halide{};

    int Total(int chalcogen) const { return Single[chalcogen] + Double[chalcogen]; }
    bool HasMixedChalcogens() const;
    bool HasHalideReplacements() const;
};

TReplacementCounts CountReplacements(const TTableGroup& group, const TMolecule& structure, const TGroupAtomMap& map);

/// The more oxygen, the higher.
int VariantCode(const TTableGroup& group, const TReplacementCounts& counts);
/// One digit for each of `Halides`; empty when all are 0.
std::string VariantText(const TReplacementCounts& counts);

/// "dichloride" in class form, else "dichlorido".
std::string HalideWord(const TReplacementCounts& counts, int halide, bool classForm);
/// "bromide dichloride"
std::string HalideClassWords(const TReplacementCounts& counts);
/// "chloridodithio". Without an acid ending the halides that are class words are left out.
std::string ReplacementPrefixText(const TReplacementCounts& counts, bool noMultiplier, bool acidEnding,
                                  std::string_view extraWords);
bool EndsWithReplacementPrefix(std::string_view text);
/// Silicic, boric and the arsenic acids, to which CAS names add the formula.
bool IsInorganicAcidWord(std::string_view word);

/// Empty for a word without "/".
std::string ReplaceNameWord(std::string_view word, bool asClassName, const TReplacementCounts& counts);

} // namespace qor::naming
