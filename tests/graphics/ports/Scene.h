#pragma once

#include "graphics/ports/DCPort.h"

namespace qor::tests {

/// Four by three inches, at 300 units to the inch.
inline constexpr TSize SceneSize{1200, 900};

/// Stretches the scene's units over a device of so many pixels to the inch.
inline void MapScene(gui::HDC dc, int pixelsPerInch)
{
    gui::SetMapping(dc, {gui::MM_ANISOTROPIC, {}, {300, 300}, {}, {pixelsPerInch, pixelsPerInch}});
}

inline void DrawStrokes(graphics::TGraphPort& port)
{
    using namespace graphics;
    port.Brush.SetInvisible();
    for (int style = 1; style <= 5; ++style) {
        const int y = 30 * style;
        port.Pen.Define(TLineStyle(style), 9, gui::RGB(40 * style, 0, 90));
        port.DrawPolyline(std::vector<TPoint>{{30, y}, {300, y}, {400, y + 60}});
    }
    port.Pen.Define(TLineStyle::Dash, 8, BlackColor);
    port.DrawArc({450, 30, 700, 210}, {700, 120}, {575, 210});
    port.DrawRoundRect({740, 30, 940, 200}, 40, 40);
    port.Pen.SetSolid(3, BlackColor);
    port.Brush.SetHatch(THatchStyle::BackDiagonal, gui::RGB(0, 90, 200));
    port.DrawEllipse({980, 30, 1170, 200});
}

inline void DrawGradients(graphics::TGraphPort& port)
{
    for (int direction = 0; direction < 8; ++direction) {
        std::vector<TPoint> notched{{0, 0}, {65, 70}, {130, 0}, {130, 200}, {0, 200}, {0, 0}};
        for (TPoint& point : notched)
            point += {25 + 145 * direction, 260};
        port.Brush.SetGradient(graphics::TGradientDirection(direction), gui::RGB(200, 30, 30), 110);
        port.DrawPolygon(notched);
    }
}

inline void DrawLettering(graphics::TGraphPort& port)
{
    using namespace graphics;
    const std::pair<const char*, std::uint16_t> formula[] = {{"SO", 0},
                                                             {"4", FontSubscript},
                                                             {"2-", FontSuperscript},
                                                             {" at 25 \xB1 1 \xB0", FontItalic},
                                                             {"caf\xE9", FontBold | FontUnderline}};
    port.BeginFormText();
    for (const auto& [text, style] : formula) {
        port.Font.Define("Arial", 28, style, BlackColor);
        port.WriteText(text);
    }
    port.EndFormText();
    port.DrawFormTextInRect({30, 500, 900, 620}, AlignLeft | AlignMiddle);

    port.Font.Define("Symbol", 36, 0, gui::RGB(0, 110, 0));
    port.DrawTextAt({30, 700}, "abgD \xAE");
    port.Font.Define("Times New Roman", 32, FontStrikeOut, gui::RGB(0, 0, 160));
    port.Font.SetEscapement(300);
    port.DrawTextAt({650, 800}, "Rotated text");
    port.Font.Reset();
}

inline void DrawScene(graphics::TGraphPort& port)
{
    DrawStrokes(port);
    DrawGradients(port);
    DrawLettering(port);
}

} // namespace qor::tests
