#pragma once

#include "graphics/ports/GraphPort.h"

#include <functional>

namespace qor::document {

/// Records what is drawn on it, so that XOR feedback can be erased exactly after the objects have changed.
/// It starts with a white hairline and no brush.
class TListPort : public graphics::TGraphPort
{
public:
    TListPort();

    /// From now on the port draws there too; null ends that.
    void AttachScreenPort(TGraphPort* port) { m_screen = port; }
    void DetachScreenPort() { m_screen = nullptr; }

    int Count() const { return static_cast<int>(m_records.size()); }
    void Clear() { m_records.clear(); }
    /// Draws each record with the pen and brush it had, and leaves the port's as they were.
    void ReplayTo(TGraphPort& port) const { ReplayRange(port, 0, Count()); }
    /// A range is cut to the records that exist.
    void ReplayRange(TGraphPort& port, int first, int count) const;
    void DeleteRange(int first, int count);

    int Resolution() const override;
    TRect GetClipRect() const override;
    void DrawLine(TPoint from, TPoint to) override;
    void DrawPolyline(std::span<const TPoint> points) override;
    void DrawRectangle(const TRect& rect) override;
    void DrawRoundRect(const TRect& rect, int radiusX, int radiusY) override;
    void DrawPolygon(std::span<const TPoint> points) override;
    void DrawEllipse(const TRect& rect) override;
    void DrawArc(const TRect& rect, TPoint start, TPoint end) override;
    void DrawTextAt(TPoint at, std::string_view text) override;

private:
    struct TRecord
    {
        graphics::TGrPenInfo Pen;
        graphics::TGrBrushInfo Brush;
        std::function<void(TGraphPort&)> Draw;
    };

    void Record(std::function<void(TGraphPort&)> draw);

    std::vector<TRecord> m_records;
    TGraphPort* m_screen = nullptr;
};

} // namespace qor::document
