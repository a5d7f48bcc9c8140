#pragma once

#include "graphics/ports/GraphPort.h"

#include <vector>

namespace qor::graphics {

/// Remembers what is drawn through it.
class TSpyPort : public TGraphPort
{
public:
    struct TFigure
    {
        std::vector<TPoint> Points;
        bool Filled = false;
        TGrPenInfo Pen;
        TGrBrushInfo Brush;
    };

    struct TRun
    {
        TPoint At;
        std::string Chars;
        std::vector<int> Widths;
        int Angle = 0;
    };

    TRect Clip;
    std::vector<TFigure> Figures;
    std::vector<TRun> Runs;

    TRect GetClipRect() const override { return Clip; }
    void DrawPolyline(std::span<const TPoint> points) override { Add(points, false); }
    void DrawPolygon(std::span<const TPoint> points) override { Add(points, true); }

    void DrawTextWidths(TPoint at, std::string_view chars, std::span<const int> widths) override
    {
        Runs.push_back({at, std::string(chars), {widths.begin(), widths.end()}, Font.Escapement});
    }

private:
    void Add(std::span<const TPoint> points, bool filled)
    {
        Figures.push_back({{points.begin(), points.end()}, filled, Pen.Info, Brush.Info});
    }
};

} // namespace qor::graphics
