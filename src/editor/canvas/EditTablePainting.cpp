#include "document/editing/ViewPref.h"
#include "editor/canvas/BaseEditHandler.h"
#include "editor/canvas/EditTable.h"
#include "graphics/geometry/Points.h"
#include "graphics/page/PrinterSheet.h"
#include "lib/window/ScopeExit.h"
#include "lib/window/printing/QorPrinter.h"

#include <cmath>

namespace qor::editor {

using namespace document;
using namespace graphics;

namespace {

constexpr COLORREF Grey = 0x808080;
constexpr int ShadowPixels = 4;

/// The page with its right and bottom edges inside.
TRect PagePixels(const TRect& page, const TEdScrPort& port)
{
    return port.ToDevice(TRect{page.Left, page.Top, page.Right - 1, page.Bottom - 1});
}

/// What the printer cannot print on, in logical units and turned like the page.
TRect PrinterMargins(const TPageStruct& page)
{
    const TPrinterSheet sheet = PrinterSheet(window::SharedPrinter());
    const auto logical = [](int tenths) {
        return MillimetresToDevice(LogicalResolution, static_cast<float>(tenths) / 10);
    };
    const TRect margins{logical(sheet.Margins.Left), logical(sheet.Margins.Top), logical(sheet.Margins.Right),
                        logical(sheet.Margins.Bottom)};
    return sheet.Orientation == page.Orientation ? margins
                                                 : TRect{margins.Top, margins.Left, margins.Bottom, margins.Right};
}

/// Where, on one axis, the first sheet's printable part begins and where that of each sheet ends.
std::vector<int> SheetBoundaries(int pageLength, int sheetLength, int startMargin, int endMargin, float sheets)
{
    const int printable = sheetLength - startMargin - endMargin;
    std::vector<int> positions{startMargin};
    while (printable > 0 && std::ssize(positions) <= RealToIntClamped(sheets) && positions.back() < pageLength)
        positions.push_back(positions.back() + printable);
    return positions;
}

/// By what a grid's step is multiplied so that its points do not crowd.
float Thinning(float stepPixels)
{
    constexpr float Spacing = 15;
    constexpr float LeastSpacing = 4;
    const float whole = std::round(stepPixels);
    if (whole >= Spacing)
        return 1;
    const float factor = std::round(Spacing / (whole + 1)) + 1;
    return factor * stepPixels >= LeastSpacing ? factor : std::ceil(Spacing / stepPixels);
}

TRPoint ThinnedStep(TRPoint step, TGridMode mode, float pixelsPerUnit)
{
    const float x = Thinning(step.X * pixelsPerUnit);
    const float y = Thinning(step.Y * pixelsPerUnit);
    return {step.X * (mode == TGridMode::TriangularColumns ? y : x),
            step.Y * (mode == TGridMode::TriangularRows ? x : y)};
}

} // namespace

void TEditTable::WMPaint(gui::TMessage& message)
{
    if (!m_handler)
        return DefaultMessage(message);

    m_handler->SendInterfaceCommand(ifcResetRulers);
    m_handler->SetViewOrigin(m_port->ToLogical(-BoundsRect().TopLeft()));
    m_handler->BeforePaint();
    {
        m_painting = true;
        const window::TScopeExit painted([&] { m_painting = false; });
        PaintLayers();
    }
    m_handler->AfterPaint();
}

void TEditTable::PaintLayers()
{
    gui::PAINTSTRUCT paint;
    if (!gui::BeginPaint(Handle(), paint))
        return;
    const window::TScopeExit endPaint([&] { gui::EndPaint(Handle(), paint); });
    const TPortAttachment attachment(*m_port, paint.DC);
    if (!NoBuffering)
        m_port->BeginBuffering(false);
    RepaintBackground(*m_port);
    PaintOverlay(*m_port);
    m_port->FlushBuffer();
}

void TEditTable::RepaintBackground(TEdScrPort& port)
{
    port.UseDeviceUnits();
    PaintContents(port);
    port.UseLogicalUnits();
    PaintHandlerLayer(port);
    PaintPageFrame(port);
    PaintGrid(port);
}

void TEditTable::PaintContents(TEdScrPort& port)
{
    // Antialiased edges would thicken over their old pixels, so no paint keeps any. The old marks go with them.
    PaintWorkspace(port);
}

void TEditTable::PaintWorkspace(TEdScrPort& port)
{
    port.UseDeviceUnits();
    const auto fill = [&](const TRect& rect, COLORREF colour) {
        port.Brush.SetSolid(colour);
        port.FillRect(rect);
    };
    const TRect page = PagePixels(GetPageRect(), port);
    const COLORREF surround = gui::GetSysColor(gui::COLOR_APPWORKSPACE);
    fill(page, CurrentPageColor);
    fill({0, page.Bottom + 1, page.Right + 1, ClientHeight()}, surround);
    fill({page.Right + 1, 0, ClientWidth(), ClientHeight()}, surround);
    fill({page.Right, page.Top + ShadowPixels, page.Right + ShadowPixels, page.Bottom}, Grey);
    fill({ShadowPixels, page.Bottom, page.Right + ShadowPixels, page.Bottom + ShadowPixels}, Grey);
}

void TEditTable::PaintHandlerLayer(TEdScrPort& port)
{
    m_handler->PaintPicture(port);
}

void TEditTable::PaintPageFrame(TEdScrPort& port)
{
    const TPageStruct* page = m_handler->PageLayout;
    if (!page)
        return;
    port.UseDeviceUnits();
    port.SetRop(gui::R2_COPYPEN);
    port.Brush.SetInvisible();
    port.Pen.SetSolid(0, BlackColor);
    const bool smoothing = gui::SetSmoothing(port.DC, false);
    port.DrawRectangle(PagePixels(GetPageRect(), port));

    port.Pen.Define(TLineStyle::Dot, 0, Grey);
    if (ViewPref().BorderFlags & TViewPref::ShowSheets)
        PaintSheetBoundaries(port);
    if (ViewPref().BorderFlags & TViewPref::ShowMargins) {
        const TRect& margins = page->Margins;
        port.DrawFrame(port.ToDevice(
            TRect{margins.Left, margins.Top, page->PageWidth - margins.Right, page->PageHeight - margins.Bottom}));
    }
    gui::SetSmoothing(port.DC, smoothing);
}

void TEditTable::PaintSheetBoundaries(TEdScrPort& port) const
{
    const TPageStruct& page = *m_handler->PageLayout;
    const TRect margins = PrinterMargins(page);
    // A boundary on the page's edge would break up its outline.
    const TPoint end = PagePixels(GetPageRect(), port).BottomRight();
    for (const int at : SheetBoundaries(page.PageWidth, page.PaperWidth, margins.Left, margins.Right, page.PosterX))
        if (const int x = port.ToDevice(TPoint{at, 0}).X; x > 0 && x < end.X)
            port.DrawLine({x, 0}, {x, end.Y});
    for (const int at : SheetBoundaries(page.PageHeight, page.PaperHeight, margins.Top, margins.Bottom, page.PosterY))
        if (const int y = port.ToDevice(TPoint{0, at}).Y; y > 0 && y < end.Y)
            port.DrawLine({0, y}, {end.X, y});
}

void TEditTable::PaintGrid(TEdScrPort& port)
{
    constexpr float LeastStep = 0.01F;
    const TViewPref& pref = ViewPref();
    TRPoint step = m_handler->UserUnitsToLogical(pref.GridSpacing());
    if (!pref.GridShown || !(step.X > LeastStep && step.Y > LeastStep) || ClientRect().IsEmpty())
        return;
    step =
        ThinnedStep(step, pref.GridMode, static_cast<float>(ClientWidth()) / static_cast<float>(LogicalExtent().Width));

    port.UseLogicalUnits();
    const TRect clip = port.GetClipRect();
    const TPoint first =
        RealPointToPoint({static_cast<float>(clip.Left) / step.X, static_cast<float>(clip.Top) / step.Y});
    const TPoint last =
        RealPointToPoint({static_cast<float>(clip.Right) / step.X, static_cast<float>(clip.Bottom) / step.Y});
    port.UseDeviceUnits();
    port.Pen.SetColor(BlackColor);
    for (int column = first.X; column <= last.X; ++column) {
        for (int row = first.Y; row <= last.Y; ++row) {
            const double x = column + (pref.GridMode == TGridMode::TriangularRows && row % 2 != 0 ? 0.5 : 0);
            const double y = row + (pref.GridMode == TGridMode::TriangularColumns && column % 2 != 0 ? 0.5 : 0);
            port.PlotPixel(port.ToDevice(RealPointToPoint({x * step.X, y * step.Y})));
        }
    }
}

void TEditTable::PaintOverlay(TEdScrPort& port)
{
    port.UseDeviceUnits();
    m_handler->PaintMarks(port);
    port.UseLogicalUnits();
    m_handler->ShowFeedback(port);
}

} // namespace qor::editor
