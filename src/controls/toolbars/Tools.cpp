#include "controls/toolbars/Tools.h"

#include "controls/drawing/Look.h"
#include "controls/toolbars/Toolbar.h"
#include "lib/core/Stream.h"
#include "platform/gui/MessageQueue.h"

namespace qor::controls {

using namespace gui;

namespace {

constexpr int BitmapsPerGroup = 1000;
constexpr int SeparatorInset = 4;

int GroupOfBitmap(int bitmap)
{
    const int number = static_cast<std::int16_t>(bitmap);
    return number > 0 ? (number - 1) / BitmapsPerGroup + 1 : 0;
}

} // namespace

void TToolSeparator::Paint(HDC dc)
{
    const int length = Owner.RowThickness() - 2 * SeparatorInset;
    const TRect line = Owner.Orientation() == TBarOrientation::Top
                           ? TRect::At(m_position + TPoint{Size / 2, SeparatorInset}, {1, length})
                           : TRect::At(m_position + TPoint{SeparatorInset, Size / 2}, {length, 1});
    FillRect(dc, line, Look().Edge);
}

TToolWithHelp::TToolWithHelp(TToolbar& owner, TToolKind kind, const core::TTextOrId& helpText)
    : TTool(owner, kind), m_helpText(helpText.Text())
{}

TToolButton::TToolButton(TToolbar& owner, int commandId, TToolImage image, const core::TTextOrId& helpText)
    : TToolWithHelp(owner, TToolKind::PushButton, helpText), m_image(std::move(image)), m_commandId(commandId)
{
    if (m_image)
        SetImageSize(m_image->Size());
}

TToolButton::TToolButton(TToolbar& owner, int commandId, const system::TResourceId& bitmap,
                         const core::TTextOrId& helpText)
    : TToolButton(owner, commandId, AddToolImageFromResource(bitmap), helpText)
{}

void TToolButton::SetImage(TToolImage image)
{
    m_image = std::move(image);
    Invalidate();
}

void TToolButton::SetImageSize(TSize size)
{
    m_bounds = TRect::At(m_bounds.TopLeft(), {size.Width + Padding, size.Height + Padding});
}

void TToolButton::Invalidate()
{
    if (Owner.HandleAllocated())
        InvalidateRect(Owner.ExistingHandle(), &m_bounds);
}

void TToolButton::SetDown(bool down)
{
    if (std::exchange(m_down, down) != down)
        Invalidate();
}

void TToolButton::SetTracking(bool tracking)
{
    m_tracking = tracking;
    Invalidate();
}

void TToolButton::SetEnabled(bool enabled)
{
    if (std::exchange(m_enabled, enabled) != enabled)
        Invalidate();
}

void TToolButton::MouseDown(TPoint point)
{
    if (m_tracking || !m_enabled)
        return;
    SetTracking(true);
    SetDown(ContainsPoint(point));
}

void TToolButton::MouseMove(TPoint point)
{
    if (m_tracking && m_enabled)
        SetDown(ContainsPoint(point));
}

void TToolButton::MouseUp(HWND target, TPoint point)
{
    if (!m_tracking)
        return;
    Release();
    SetTracking(false);
    if (m_enabled && ContainsPoint(point))
        PostMessage(target, WM_COMMAND, m_commandId);
}

void TToolButton::Load(core::TBaseStream& stream)
{
    SetEnabled(stream.ReadBoolean());
}

void TToolButton::Store(core::TBaseStream& stream) const
{
    stream.WriteBoolean(m_enabled);
}

void TToolButton::DrawFrame(HDC dc)
{
    const bool checked = m_down && !m_tracking;
    DrawButtonFace(
        dc, m_bounds,
        {.Enabled = m_enabled, .Hot = Owner.HotTool() == this, .Checked = checked, .Pressed = m_down && m_tracking});
    if (m_image) {
        m_image->DrawCentered(dc, m_bounds, checked, m_enabled);
    } else {
        Owner.Port.Font.SetColor(m_enabled ? Look().Text : Look().DisabledText);
        Owner.Port.DrawTextInRect(m_bounds, Caption, graphics::AlignCentre | graphics::AlignMiddle);
    }
}

TCheckButton::TCheckButton(TToolbar& owner, int commandId, TToolImage image, const core::TTextOrId& helpText)
    : TToolButton(owner, commandId, std::move(image), helpText)
{
    Kind = TToolKind::CheckButton;
}

TCheckButton::TCheckButton(TToolbar& owner, int commandId, const system::TResourceId& bitmap,
                           const core::TTextOrId& helpText)
    : TCheckButton(owner, commandId, AddToolImageFromResource(bitmap, true), helpText)
{}

void TCheckButton::MouseDown(TPoint point)
{
    if (!Tracking())
        WasDown = Down();
    TToolButton::MouseDown(point);
}

void TCheckButton::MouseUp(HWND target, TPoint point)
{
    if (!Tracking())
        return;
    const bool clicked = Enabled() && ContainsPoint(point);
    SetDown(clicked != WasDown);
    SetTracking(false);
    if (clicked)
        PostMessage(target, WM_COMMAND, CommandId() + (WasDown ? UncheckCommandOffset : 0));
}

void TCheckButton::SetChecked(bool checked)
{
    // While the mouse holds the button, `Down` is only its look.
    if (Tracking())
        WasDown = checked;
    else
        SetDown(checked);
}

TGroupButton::TGroupButton(TToolbar& owner, int commandId, TToolImage image, const core::TTextOrId& helpText, int group)
    : TCheckButton(owner, commandId, std::move(image), helpText), Group(group)
{
    Kind = TToolKind::GroupButton;
    InGroup = true;
}

TGroupButton::TGroupButton(TToolbar& owner, int commandId, int bitmap, const core::TTextOrId& helpText)
    : TGroupButton(owner, commandId, AddToolImageFromResource(bitmap, true), helpText, GroupOfBitmap(bitmap))
{}

void TGroupButton::MouseUp(HWND target, TPoint point)
{
    if (!Tracking())
        return;
    const bool clicked = Enabled() && ContainsPoint(point) && !WasDown;
    SetDown(clicked || (WasDown && Enabled()));
    SetTracking(false);
    if (clicked) {
        ReleaseOthers();
        PostMessage(target, WM_COMMAND, CommandId());
    }
}

void TGroupButton::SetChecked(bool checked)
{
    TCheckButton::SetChecked(checked);
    if (checked)
        ReleaseOthers();
}

void TGroupButton::GroupChanged(int group, int commandId)
{
    if (group == Group && commandId != CommandId())
        TCheckButton::SetChecked(false);
}

void TGroupButton::ReleaseOthers()
{
    for (const auto& tool : Owner.Tools())
        if (tool.get() != this)
            tool->GroupChanged(Group, CommandId());
}

} // namespace qor::controls
