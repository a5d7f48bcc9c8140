#include "platform/gui/MessageQueue.h"
#include "platform/gui/toolkit/CanvasPeer.h"
#include "platform/gui/toolkit/ControlAccess.h"
#include "platform/gui/toolkit/Toolkit.h"

#include <algorithm>

// A control's bounds, and how its children follow them.
namespace qor::gui {
namespace {

/// Before there is a window, a form's border style says what they will be.
QMargins ClientMargins(const TControl& control)
{
    if (const TPeer* peer = TControlAccess::Peer(control))
        return peer->ClientMargins();
    const auto* form = dynamic_cast<const TForm*>(&control);
    if (!form || form->Parent() || form->BorderStyle() == TBorderStyle::None)
        return {};
    return {FrameWidth, FrameWidth + CaptionHeight + (form->Menu() ? MenuBarHeight : 0), FrameWidth, FrameWidth};
}

/// Cuts the control's strip off the area.
TRect TakeStrip(TRect& area, const TControl& control)
{
    TRect strip = area;
    switch (control.Align()) {
    case TAlign::Top:
        area.Top = strip.Bottom = area.Top + control.Height();
        break;
    case TAlign::Bottom:
        area.Bottom = strip.Top = area.Bottom - control.Height();
        break;
    case TAlign::Left:
        area.Left = strip.Right = area.Left + control.Width();
        break;
    case TAlign::Right:
        area.Right = strip.Left = area.Right - control.Width();
        break;
    default:
        break;
    }
    return strip;
}

/// Strips come in the order of their kinds, and the one that lies nearer to its edge first.
std::pair<TAlign, int> AlignOrder(const TControl* control)
{
    const TRect& bounds = control->BoundsRect();
    const int distances[] = {0, bounds.Top, -bounds.Bottom, bounds.Left, -bounds.Right, 0};
    return {control->Align(), distances[static_cast<int>(control->Align())]};
}

} // namespace

void TControlAccess::AdoptBounds(TControl& control, const TRect& bounds)
{
    const TSize oldClient = control.ClientRect().Size();
    const TRect old = std::exchange(control.m_bounds, bounds);
    if (old == bounds)
        return;
    ClientAreaChanged(control, oldClient);
    if (old.TopLeft() != bounds.TopLeft())
        SendMessage(control.m_handle, WM_MOVE, 0, ToParam(bounds.TopLeft()));
    SendMessage(control.m_handle, WM_WINDOWPOSCHANGED);
    if (control.m_parent && control.m_align != TAlign::None)
        control.m_parent->Realign();
}

void TControlAccess::ClientAreaChanged(TControl& control, TSize oldSize)
{
    if (control.m_peer)
        control.m_peer->Arrange(control.m_bounds.Size());
    CoverVisibleAreas(control);
    const TSize size = control.ClientRect().Size();
    if (size == oldSize)
        return;
    control.MoveAnchoredControls({size.Width - oldSize.Width, size.Height - oldSize.Height});
    control.Realign();
    control.Invalidate();
    SendMessage(control.m_handle, WM_SIZE, IsZoomed(control.m_handle) ? SIZE_MAXIMIZED : SIZE_RESTORED,
                MAKELPARAM(size.Width, size.Height));
}

void TControl::SetBoundsRect(const TRect& bounds)
{
    const TRect wanted = TRect::At(bounds.TopLeft(), {std::max(bounds.Width(), 0), std::max(bounds.Height(), 0)});
    if (m_peer && wanted != m_bounds)
        m_peer->Place(wanted);
    TControlAccess::AdoptBounds(*this, wanted);
}

void TControl::SetBounds(int left, int top, int width, int height)
{
    SetBoundsRect(TRect::At({left, top}, {width, height}));
}

TRect TControl::ClientRect() const
{
    const QSize size = QtRect(m_bounds).size().shrunkBy(ClientMargins(*this)).expandedTo({0, 0});
    return {0, 0, size.width(), size.height()};
}

void TControl::SetClientSize(TSize size)
{
    const QSize outer = QSize(size.Width, size.Height).grownBy(ClientMargins(*this));
    SetSize({outer.width(), outer.height()});
}

TPoint TControl::ClientToScreen(TPoint point) const
{
    const QMargins margins = ClientMargins(*this);
    point += m_bounds.TopLeft() + TPoint{margins.left(), margins.top()};
    return m_parent ? m_parent->ClientToScreen(point) : point;
}

TPoint TControl::ScreenToClient(TPoint point) const
{
    return point - ClientToScreen({});
}

void TControl::SetAlign(TAlign align)
{
    m_align = align;
    if (m_parent)
        m_parent->Realign();
}

void TControl::Realign()
{
    // A hidden control that fills the rest keeps its size ready, as the pages of a page control must.
    std::vector<TControl*> aligned;
    std::ranges::copy_if(m_controls, std::back_inserter(aligned), [](const TControl* control) {
        return control->m_align == TAlign::Client || (control->m_align != TAlign::None && control->m_visible);
    });
    if (aligned.empty() || std::exchange(m_aligning, true))
        return;
    const TScopeExit done([this] { m_aligning = false; });
    std::ranges::stable_sort(aligned, {}, AlignOrder);
    TRect area = AlignArea();
    for (TControl* control : aligned)
        control->SetBoundsRect(TakeStrip(area, *control));
}

void TControl::MoveAnchoredControls(TSize growth)
{
    for (TControl* control : std::vector(m_controls)) {
        const TAnchors anchors = control->Anchors;
        if (control->m_align != TAlign::None || (!anchors.Right && !anchors.Bottom))
            continue;
        const TPoint shift{anchors.Right ? growth.Width : 0, anchors.Bottom ? growth.Height : 0};
        const TRect& bounds = control->m_bounds;
        control->SetBoundsRect({bounds.Left + (anchors.Left ? 0 : shift.X), bounds.Top + (anchors.Top ? 0 : shift.Y),
                                bounds.Right + shift.X, bounds.Bottom + shift.Y});
    }
}

} // namespace qor::gui
