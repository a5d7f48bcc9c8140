#pragma once

#include "tautomers/engine/TautomerMolecule.h"

namespace qor::tautomers {

/// Generation ends once there are more forms than this.
inline constexpr int MaxGeneratedForms = 1000;

struct TSearchProgress
{
    int Forms = 0;
    int Pass = 0;
    int Total = 0; ///< The forms of this pass,
    int Done = 0;  ///< and the one at hand.
};

class TSearchMonitor
{
public:
    virtual ~TSearchMonitor() = default;

    /// False ends the generation; the forms found until then are still ranked.
    virtual bool Step(const TSearchProgress& progress) = 0;
    virtual void GenerationEnded() {}
};

/// The input form and then the others that are worth offering, in the order of their scores.
/// Fewer than two mean that the input is the favoured form. Its bonds must be classified and alternate.
TTautomerList EnumerateTautomers(const molecule::TMolecule& input, TSearchMonitor* monitor = nullptr);

} // namespace qor::tautomers
