#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace qor::naming {

enum class TNamingMode : std::uint8_t
{
    IUPAC = 0,
    CAS = 1
};

inline constexpr int NamingModeCount = 2;

/// The most non-hydrogen atoms of a structure, and the most rings of one polycyclic part.
inline constexpr int AtomLimit = 255;
inline constexpr int RingLimit = 15;

struct TNamingOptions
{
    bool AllowNewFusionComponents = true;  ///< Fused components of the 1993 recommendations may be used.
    bool UseAlternativeGroupNames = false; ///< Groups take their alternative prefix where they have one.
    bool LocantsBeforeName = false;        ///< "2-propenyl" instead of "prop-2-enyl".
    bool NestEnclosingMarks = true;        ///< Nested parentheses become {[( )]}.
    bool ReservedOption5 = true;
    bool NewHantzschWidmanStems = true;
    bool NoRetainedNames = false;
    bool IgnoreStereo = false;
    bool AllowFusedMultiparentNames = false;
    bool AllowComplexBridgedFused = false;
    bool AllowMultiplicativeNames = false;
    bool WedgeAtBothEnds = false; ///< A wedge also says something about the atom at its wide end.
    bool NameSteroids = false;
    bool NameCarbohydrates = false;
    bool NameAminoAcids = false;
    bool ReservedOption16 = false;
    bool ReservedOption17 = false;
    bool ComponentOrderRule = true; ///< Neutral components are ordered by the adduct table and group seniority.
    bool ReservedOption19 = true;
    bool PreferredTautomer = false;
    bool RetryWithoutExtensions = false; ///< After a refusal by a special nomenclature, try again without them.

    friend bool operator==(const TNamingOptions&, const TNamingOptions&) = default;
};

/// One set of naming preferences.
struct TPreference : TNamingOptions
{
    static constexpr int Version = 1;
    static constexpr int OptionCount = 21;

    std::string Name = "Default";

    /// Takes the options and keeps the name.
    void Assign(const TNamingOptions& source) { static_cast<TNamingOptions&>(*this) = source; }
    void SetDefaults() { Assign({}); }
};

struct TOptionName
{
    std::string_view Name;
    bool TNamingOptions::*Option = nullptr;
};

/// All options in their order, under the names of their fields.
std::span<const TOptionName> OptionNames();

TNamingMode NamingMode();
inline bool IsCASMode()
{
    return NamingMode() == TNamingMode::CAS;
}

/// Also makes that mode's preferences the current ones.
void SelectNamingMode(TNamingMode mode);

/// The set of the current mode.
TPreference& Preferences();

/// Selects a mode; at the end of the scope its options and the earlier mode come back.
class [[nodiscard]] TPreferenceScope
{
public:
    explicit TPreferenceScope(TNamingMode mode = NamingMode());
    ~TPreferenceScope();
    TPreferenceScope(const TPreferenceScope&) = delete;
    TPreferenceScope& operator=(const TPreferenceScope&) = delete;

private:
    TNamingMode m_earlierMode = NamingMode();
    TNamingMode m_mode = TNamingMode::IUPAC;
    TNamingOptions m_options;
};

} // namespace qor::naming
