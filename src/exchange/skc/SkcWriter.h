#pragma once

#include "document/model/Picture.h"
#include "exchange/ports/ExportPorts.h"
#include "exchange/skc/SkcRecords.h"

namespace qor::exchange {

/// Turns what is drawn on it into the objects of an SKC file.
class TMDLGraphPort : public TBaseExportPort
{
public:
    explicit TMDLGraphPort(core::TBaseStream& stream) : TBaseExportPort(stream), Output(stream) {}

    TSkcOutput Output;

    void DrawLine(TPoint from, TPoint to) override;
    void DrawPolyline(std::span<const TPoint> points) override;
    void DrawRectangle(const TRect& rect) override;
    void DrawRoundRect(const TRect& rect, int radiusX, int radiusY) override;
    void DrawPolygon(std::span<const TPoint> points) override;
    void DrawEllipse(const TRect& rect) override;
    void DrawArc(const TRect& rect, TPoint start, TPoint end) override;
    void OutputText(gui::HDC dc, TPoint at, std::string_view text, std::span<const int> advances) override;

private:
    void BeginBoxed(TSkcKind kind, const TRect& rect);
    void WritePen();
    void WritePenAndFill();
};

/// The header and all objects.
void WriteSkcRecords(core::TBaseStream& stream, const document::TPicture& picture);

} // namespace qor::exchange
