#include "document/editing/ListPort.h"

#include "graphics/units/Units.h"

#include <algorithm>

namespace qor::document {

using namespace graphics;

TListPort::TListPort()
{
    Pen.SetSolid(0, WhiteColor);
    Brush.SetInvisible();
}

void TListPort::ReplayRange(TGraphPort& port, int first, int count) const
{
    const TGrPenInfo pen = port.Pen.Info;
    const TGrBrushInfo brush = port.Brush.Info;
    for (int index = std::max(first, 0); index < Count() && index - first < count; ++index) {
        const TRecord& record = m_records[index];
        port.Pen.SetInfo(record.Pen);
        port.Brush.SetInfo(record.Brush);
        record.Draw(port);
    }
    port.Pen.SetInfo(pen);
    port.Brush.SetInfo(brush);
}

void TListPort::DeleteRange(int first, int count)
{
    const int begin = std::clamp(first, 0, Count());
    const int end = std::clamp(first + count, begin, Count());
    m_records.erase(m_records.begin() + begin, m_records.begin() + end);
}

void TListPort::Record(std::function<void(TGraphPort&)> draw)
{
    m_records.push_back({Pen.Info, Brush.Info, std::move(draw)});
    if (m_screen)
        ReplayRange(*m_screen, Count() - 1, 1);
}

int TListPort::Resolution() const
{
    return LogicalResolution;
}

TRect TListPort::GetClipRect() const
{
    return TRect{0, 0, LogicalSpaceSize, LogicalSpaceSize}.Inflated(LogicalSpaceSize, LogicalSpaceSize);
}

void TListPort::DrawLine(TPoint from, TPoint to)
{
    Record([=](TGraphPort& port) { port.DrawLine(from, to); });
}

void TListPort::DrawPolyline(std::span<const TPoint> points)
{
    Record([kept = std::vector(points.begin(), points.end())](TGraphPort& port) { port.DrawPolyline(kept); });
}

void TListPort::DrawRectangle(const TRect& rect)
{
    Record([=](TGraphPort& port) { port.DrawRectangle(rect); });
}

void TListPort::DrawRoundRect(const TRect& rect, int radiusX, int radiusY)
{
    Record([=](TGraphPort& port) { port.DrawRoundRect(rect, radiusX, radiusY); });
}

void TListPort::DrawPolygon(std::span<const TPoint> points)
{
    Record([kept = std::vector(points.begin(), points.end())](TGraphPort& port) { port.DrawPolygon(kept); });
}

void TListPort::DrawEllipse(const TRect& rect)
{
    Record([=](TGraphPort& port) { port.DrawEllipse(rect); });
}

void TListPort::DrawArc(const TRect& rect, TPoint start, TPoint end)
{
    Record([=](TGraphPort& port) { port.DrawArc(rect, start, end); });
}

void TListPort::DrawTextAt(TPoint at, std::string_view text)
{
    Record([at, font = Font.Info, kept = std::string(text)](TGraphPort& port) {
        port.Font.SetInfo(font);
        port.DrawTextAt(at, kept);
    });
}

} // namespace qor::document
