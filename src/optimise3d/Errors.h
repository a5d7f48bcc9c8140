#pragma once

#include <string>

namespace qor::optimise3d {

inline constexpr int MaxAtoms = 250;
inline constexpr int MaxBonds = 500;
inline constexpr int MaxAngles = 750;
inline constexpr int MaxTorsions = 1000;
inline constexpr int MaxImpropers = 1000;

enum class TErrorCode
{
    None = 0,
    TooManyAtoms = 1,
    TooManyBonds = 2,
    TooManyAngles = 3,
    TooManyTorsions = 4,
    MinimisationFailed = 8,
    TooManyHydrogens = 9,
    UnknownAtom = 10,
    TooManyImpropers = 11,
    IsomerNotReached = 12
};

/// Empty for `None`.
std::string OptimizerErrorText(TErrorCode code);

} // namespace qor::optimise3d
