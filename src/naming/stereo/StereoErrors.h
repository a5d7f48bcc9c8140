#pragma once

#include <initializer_list>

namespace qor::naming {

/// Why an atom got no descriptor. These are message ids, but they only decide to which end a wedge belongs.
namespace StereoError {
inline constexpr int BadGeometry = 9511;
inline constexpr int AmbiguousWedges = 9512;
inline constexpr int Achiral = 9513;
inline constexpr int ChiralHeteroatom = 9514;
inline constexpr int BeyondSphereLimit = 9574;
} // namespace StereoError

/// A message id or 0.
inline int LastStereoError = 0;
/// The checks of a centre record their code only while this is on.
inline bool ReportStereoErrors = false;

inline void ClearStereoError()
{
    LastStereoError = 0;
}

inline void SetStereoError(int code)
{
    LastStereoError = code;
}

/// 1 to 5 for the codes of `StereoError`, else 0.
constexpr int StereoErrorClass(int code)
{
    using namespace StereoError;
    int errorClass = 0;
    for (const int known : {ChiralHeteroatom, BadGeometry, Achiral, AmbiguousWedges, BeyondSphereLimit}) {
        ++errorClass;
        if (code == known)
            return errorClass;
    }
    return 0;
}

} // namespace qor::naming
