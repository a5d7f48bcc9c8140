#include "naming/state/Preferences.h"

#include <array>

namespace qor::naming {

namespace {

constexpr std::array<TOptionName, TPreference::OptionCount> Options{{
    {"AllowNewFusionComponents", &TNamingOptions::AllowNewFusionComponents},
    {"UseAlternativeGroupNames", &TNamingOptions::UseAlternativeGroupNames},
    {"LocantsBeforeName", &TNamingOptions::LocantsBeforeName},
    {"NestEnclosingMarks", &TNamingOptions::NestEnclosingMarks},
    {"ReservedOption5", &TNamingOptions::ReservedOption5},
    {"NewHantzschWidmanStems", &TNamingOptions::NewHantzschWidmanStems},
    {"NoRetainedNames", &TNamingOptions::NoRetainedNames},
    {"IgnoreStereo", &TNamingOptions::IgnoreStereo},
    {"AllowFusedMultiparentNames", &TNamingOptions::AllowFusedMultiparentNames},
    {"AllowComplexBridgedFused", &TNamingOptions::AllowComplexBridgedFused},
    {"AllowMultiplicativeNames", &TNamingOptions::AllowMultiplicativeNames},
    {"WedgeAtBothEnds", &TNamingOptions::WedgeAtBothEnds},
    {"NameSteroids", &TNamingOptions::NameSteroids},
    {"NameCarbohydrates", &TNamingOptions::NameCarbohydrates},
    {"NameAminoAcids", &TNamingOptions::NameAminoAcids},
    {"ReservedOption16", &TNamingOptions::ReservedOption16},
    {"ReservedOption17", &TNamingOptions::ReservedOption17},
    {"ComponentOrderRule", &TNamingOptions::ComponentOrderRule},
    {"ReservedOption19", &TNamingOptions::ReservedOption19},
    {"PreferredTautomer", &TNamingOptions::PreferredTautomer},
    {"RetryWithoutExtensions", &TNamingOptions::RetryWithoutExtensions},
}};

TNamingMode CurrentMode = TNamingMode::IUPAC;

} // namespace

std::span<const TOptionName> OptionNames()
{
    return Options;
}

TNamingMode NamingMode()
{
    return CurrentMode;
}

void SelectNamingMode(TNamingMode mode)
{
    CurrentMode = mode;
}

TPreference& Preferences()
{
    static TPreference iupac;
    static TPreference cas;
    return IsCASMode() ? cas : iupac;
}

TPreferenceScope::TPreferenceScope(TNamingMode mode) : m_mode(mode)
{
    SelectNamingMode(mode);
    m_options = Preferences();
}

TPreferenceScope::~TPreferenceScope()
{
    SelectNamingMode(m_mode);
    Preferences().Assign(m_options);
    SelectNamingMode(m_earlierMode);
}

} // namespace qor::naming
