#include "optimise3d/Errors.h"

namespace qor::optimise3d {
namespace {

std::string TooMany(int limit, const char* things)
{
    return "Structure should not contain more than " + std::to_string(limit) + " " + things + ".";
}

} // namespace

std::string OptimizerErrorText(TErrorCode code)
{
    switch (code) {
    case TErrorCode::None:
        return {};
    case TErrorCode::TooManyAtoms:
        return TooMany(MaxAtoms, "atoms");
    case TErrorCode::TooManyBonds:
        return TooMany(MaxBonds, "bonds");
    case TErrorCode::TooManyAngles:
        return TooMany(MaxAngles, "angles between bonds");
    case TErrorCode::TooManyTorsions:
        return TooMany(MaxTorsions, "torsion angles");
    case TErrorCode::TooManyHydrogens:
        return "Too many implicit hydrogens.";
    case TErrorCode::UnknownAtom:
        return "Structure can only contain C (IV), H (I), F (I), CI (I), Br (I), I (I), N (III, IV), O (II), "
               "S (II, IV, VI)\ratoms with standard valence state and bonding state.";
    case TErrorCode::IsomerNotReached:
        return "No geometry was found for the stereoisomer that is drawn.";
    default:
        return "Internal error";
    }
}

} // namespace qor::optimise3d
