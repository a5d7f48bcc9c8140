#pragma once

#include "platform/system/Points.h"

#include <span>
#include <vector>

namespace qor::document {

/// The loop that the mouse draws around what is to be selected.
class TLasso
{
public:
    static constexpr int MaxPoints = 8188;

    void Start();
    void Stop();
    bool IsActive() const { return m_active; }

    /// Ignored while the lasso is stopped or full.
    void AddPoint(TPoint point);
    /// The first point is repeated at the end.
    std::span<const TPoint> Points() const { return m_points; }

    bool Contains(TPoint point) const;
    /// True when all four corners are inside.
    bool Contains(const TRect& rect) const;

private:
    std::vector<TPoint> m_points;
    bool m_active = false;
};

} // namespace qor::document
