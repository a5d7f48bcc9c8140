#pragma once

namespace qor::naming {

/// What the stages tell the CAS forms of a name about the component in hand.
struct TAssemblyState
{
    /// 1 adds ", inner salt", 2 ", bis(inner salt)".
    int InnerSaltCount = 0;
    /// Decides whether a special ester is followed by " (ester)".
    int ComponentNitrogenCount = 0;
    /// The next single modifier is written with "mono". It ends with the text.
    bool SingleModifierSwitch = false;
    /// A single cation word, or a single acid adduct, is written with "mono".
    bool SaltMonoCationSwitch = false;
    bool SaltMonoAcidSwitch = false;
};

/// A naming run starts by assigning `{}`.
inline TAssemblyState AssemblyState;

} // namespace qor::naming
