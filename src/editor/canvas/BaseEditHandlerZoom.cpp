#include "editor/canvas/BaseEditHandler.h"
#include "editor/canvas/EditTable.h"
#include "editor/canvas/EditWnd.h"

namespace qor::editor {

using namespace document;

void TBaseEditHandler::ScrollIntoView(const TRect& rect)
{
    Frame().ScrollIntoView(rect);
}

void TBaseEditHandler::ZoomToRect(const TRect& rect)
{
    Frame().ZoomToRect(rect);
}

void TBaseEditHandler::ZoomIn()
{
    const int before = Zoom;
    TGrBaseHandler::ZoomIn();
    if (Zoom != before)
        Frame().SetZoom(Zoom, true);
}

void TBaseEditHandler::ZoomInAt(TPoint point)
{
    const int before = Zoom;
    ZoomIn();
    if (Zoom != before)
        Frame().ScrollToRect(TRect::At(point, {}), ViewCentre);
}

void TBaseEditHandler::ZoomBack()
{
    const TZoomState current{Zoom, ViewOrigin};
    TGrBaseHandler::ZoomBack();
    ApplyZoomState({std::exchange(Zoom, current.Zoom), std::exchange(ViewOrigin, current.Origin)});
}

void TBaseEditHandler::ApplyZoomState(const TZoomState& state)
{
    if (state.Zoom != Zoom)
        Frame().SetZoom(state.Zoom, true);
    Frame().ScrollToRect(TRect::At(state.Origin, {}), ViewTopLeft);
    TGrBaseHandler::ApplyZoomState({Zoom, state.Origin});
}

void TBaseEditHandler::SetZoomKeepView(int zoom)
{
    if (zoom == Zoom)
        return;
    const TRect visible = Frame().VisibleRect();
    Frame().SetZoom(zoom, true);

    TLocalHandler* local = ActiveHandler();
    if (TRect selection; local && !local->IsSelectionEmpty() && local->GetSelectionBounds(selection))
        Frame().ScrollToRect(selection, ViewCentre);
    else
        Frame().ScrollToRect(visible, ViewTopLeft);
}

void TBaseEditHandler::ZoomToFit(TZoomFit fit)
{
    // Fitting a thin strip leaves the zoom to its length alone.
    constexpr int Strip = 2;
    const TPoint pageEnd = m_table.GetPageRect().BottomRight() - TPoint{1, 1};
    const TRect visible = Frame().VisibleRect();
    const int x = visible.Left > pageEnd.X ? pageEnd.X / 2 : visible.Left;
    const int y = visible.Top > pageEnd.Y ? pageEnd.Y / 2 : visible.Top;
    TLocalHandler* local = ActiveHandler();
    TRect bounds;

    switch (fit) {
    case TZoomFit::Page:
        return ZoomToRect({0, 0, pageEnd.X, pageEnd.Y});
    case TZoomFit::PageWidth:
        return ZoomToRect({0, y, pageEnd.X, y + Strip});
    case TZoomFit::PageHeight:
        return ZoomToRect({x, 0, x + Strip, pageEnd.Y});
    case TZoomFit::Contents:
        if (!local && Picture)
            ZoomAround(Picture->GetBounds());
        else if (local && local->GetContentsRect(bounds))
            ZoomAround(bounds);
        return;
    case TZoomFit::Selection:
        if (local && local->GetSelectionBounds(bounds))
            ZoomAround(bounds);
        return;
    }
}

void TBaseEditHandler::ZoomAround(const TRect& rect)
{
    constexpr int MarginParts = 50;
    if (!rect.IsEmpty())
        ZoomToRect(rect.Inflated(rect.Width() / MarginParts, rect.Height() / MarginParts));
}

} // namespace qor::editor
