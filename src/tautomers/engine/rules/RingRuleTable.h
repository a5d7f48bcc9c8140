#pragma once

#include "tautomers/engine/RingPattern.h"

namespace qor::tautomers {

/// One position of a ring in a form, with the fused ring that a rule asked for.
struct TRingSite
{
    const TTautUtilMolecule& Form;
    const RingDescriptor& View;
    RingDescriptor Fused;
};

/// How a rule chooses between its two forms.
enum class TRingVerdict
{
    // A hydroxy form first, its oxo form second.
    SixRingOxo,
    FiveRingOxo,
    FusedFiveRingOxo,
    // The hydrogen sits at one of two ring places.
    NitrogenHolds, ///< It prefers nitrogen to carbon, and does not move between carbons.
    AzoleNitrogen, ///< The same, where the second form has it on the nitrogen r1.
    AlsoBetweenCarbons
};

struct TRingForm
{
    const char* Trace = ""; ///< Of the shift that makes this form.
    TRingPattern Pattern;
    int HydrogenPlace = 0; ///< Of a form that has the hydrogen on the ring, for the last three verdicts.
};

/// Two forms of a ring that differ in the place of one hydrogen.
struct TRingRule
{
    int Size = 0;
    bool (*Precondition)(const TTautUtilMolecule&, const RingDescriptor&) = nullptr;
    std::pair<int, int> FusedAt{}; ///< The places of the fused ring's s1 and s6; zeros for a rule of one ring.
    bool (*Fits)(const TRingSite&) = nullptr;
    TRingForm First;
    TRingForm Second;
    TRingVerdict Verdict = TRingVerdict::SixRingOxo;
};

/// In the order in which they are tried.
std::span<const TRingRule> RingRules();

} // namespace qor::tautomers
