#include "document/editing/ViewPref.h"

#include <numbers>

namespace qor::document {

TRPoint TViewPref::GridSpacing() const
{
    constexpr double TriangleHeight = std::numbers::sqrt3 / 2;
    switch (GridMode) {
    case TGridMode::TriangularColumns:
        return {GridStep.Y * TriangleHeight, GridStep.Y};
    case TGridMode::TriangularRows:
        return {GridStep.X, GridStep.X * TriangleHeight};
    case TGridMode::Rectangular:
        return GridStep;
    }
    return {};
}

TViewPref& ViewPref()
{
    static TViewPref pref;
    return pref;
}

} // namespace qor::document
