#include "shell/printing/PagePreview.h"

#include "controls/drawing/Look.h"
#include "graphics/geometry/Numbers.h"
#include "shell/printing/PosterSheets.h"

namespace qor::shell {

using namespace graphics;
using gui::RGB;

namespace {

constexpr int Inset = 4;
constexpr COLORREF MarginColor = 0x808080;

int Scaled(int length, float scale)
{
    return RealToIntClamped(IntToReal(length) * scale);
}

void DrawMargins(TDCPort& port, const TRect& page, const TRect& inside)
{
    port.Pen.Define(TLineStyle::Dash, 0, MarginColor);
    for (const int x : {inside.Left, inside.Right})
        port.DrawLine({x, page.Top}, {x, page.Bottom});
    for (const int y : {inside.Top, inside.Bottom})
        port.DrawLine({page.Left, y}, {page.Right, y});
}

void DrawSymbols(TDCPort& port, const TRect& area)
{
    // In hundredths of the largest square in the middle of the area.
    const int side = std::min(area.Width(), area.Height());
    const TPoint corner = AlignInRect(area, {side, side}, AlignCentre | AlignMiddle);
    const auto at = [&](int x, int y) { return corner + TPoint{side * x / 100, side * y / 100}; };
    const auto box = [](TPoint from, TPoint to) { return TRect{from.X, from.Y, to.X, to.Y}; };
    const auto use = [&](COLORREF colour) {
        port.Pen.SetSolid(1, colour);
        port.Brush.SetSolid(controls::BlendColors(colour, WhiteColor, 80));
    };

    use(RGB(209, 52, 56));
    port.DrawRectangle(box(at(8, 10), at(50, 42)));
    use(RGB(46, 139, 70));
    port.DrawPolygon(std::array{at(70, 22), at(92, 35), at(92, 60), at(70, 73), at(48, 60), at(48, 35), at(70, 22)});
    use(RGB(31, 111, 208));
    port.DrawEllipse(box(at(14, 54), at(52, 92)));
}

/// Where one sheet ends and the next begins, from the page's edge.
std::vector<int> Seams(float sheets, int paper, int nearMargin, int farMargin, int extent)
{
    std::vector<int> seams;
    for (int seam = paper - nearMargin; std::ssize(seams) < SheetCount(sheets) - 1 && seam < extent;
         seam += paper - nearMargin - farMargin)
        seams.push_back(seam);
    return seams;
}

} // namespace

TPagePreview::TPagePreview(gui::TControl* dialog, int id, const TPageStruct& layout, const TPrinterSheet& printer)
    : TPnlPreviewControl(dialog, id), m_layout(layout), m_printer(printer)
{
    SetColor(controls::Look().Face);
}

void TPagePreview::PaintContents(TDCPort& port)
{
    const TRect room = ClientRect().Inflated(-Inset, -Inset);
    const float scale = std::min(IntToReal(room.Width()) / IntToReal(std::max(m_layout.PageWidth, 1)),
                                 IntToReal(room.Height()) / IntToReal(std::max(m_layout.PageHeight, 1)));
    const TSize size{Scaled(m_layout.PageWidth, scale), Scaled(m_layout.PageHeight, scale)};
    const TRect page = TRect::At(AlignInRect(room, size, AlignCentre | AlignMiddle), size);
    const TRect& margins = m_layout.Margins;
    const TRect inside{page.Left + Scaled(margins.Left, scale), page.Top + Scaled(margins.Top, scale),
                       page.Right - Scaled(margins.Right, scale), page.Bottom - Scaled(margins.Bottom, scale)};

    port.Pen.SetSolid(0, BlackColor);
    port.Brush.SetSolid(WhiteColor);
    port.DrawRectangle(page);
    DrawMargins(port, page, inside);
    DrawSymbols(port, inside);
    DrawSeams(port, page, scale);
}

void TPagePreview::DrawSeams(TDCPort& port, const TRect& page, float scale) const
{
    const TRect lost = UnprintableMargins(m_printer, m_layout.Orientation, LogicalResolution);
    const int rop = port.SetRop(gui::R2_XORPEN);
    port.Pen.SetSolid(0, WhiteColor);
    for (const int seam : Seams(m_layout.PosterX, m_layout.PaperWidth, lost.Left, lost.Right, m_layout.PageWidth))
        port.DrawLine({page.Left + Scaled(seam, scale), page.Top + 1}, {page.Left + Scaled(seam, scale), page.Bottom});
    for (const int seam : Seams(m_layout.PosterY, m_layout.PaperHeight, lost.Top, lost.Bottom, m_layout.PageHeight))
        port.DrawLine({page.Left + 1, page.Top + Scaled(seam, scale)}, {page.Right, page.Top + Scaled(seam, scale)});
    port.SetRop(rop);
}

} // namespace qor::shell
