#include "document/editing/Lasso.h"

#include "graphics/geometry/HitTests.h"
#include "graphics/geometry/Rects.h"

#include <algorithm>

namespace qor::document {

void TLasso::Start()
{
    m_points.clear();
    m_active = true;
}

void TLasso::Stop()
{
    m_points.clear();
    m_active = false;
}

void TLasso::AddPoint(TPoint point)
{
    if (!m_active || std::ssize(m_points) > MaxPoints)
        return;
    if (m_points.empty())
        m_points.push_back(point);
    m_points.insert(m_points.end() - 1, point);
}

bool TLasso::Contains(TPoint point) const
{
    return !m_points.empty() && graphics::PointInPolygon(point, m_points);
}

bool TLasso::Contains(const TRect& rect) const
{
    return std::ranges::all_of(graphics::RectToPolygon(rect), [this](TPoint corner) { return Contains(corner); });
}

} // namespace qor::document
