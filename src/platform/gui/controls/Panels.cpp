#include "platform/gui/Panels.h"

#include "platform/gui/Form.h"
#include "platform/gui/drawing/Bitmaps.h"
#include "platform/gui/drawing/Fonts.h"

namespace qor::gui {
namespace {

void PrepareText(HDC dc, const TControl& control)
{
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, control.Enabled() ? control.Font().Color : GetSysColor(COLOR_GRAYTEXT));
}

} // namespace

TPanel::TPanel(TComponent* owner) : TControl(owner)
{
    SetSize({185, 41});
}

TRect TPanel::AlignArea() const
{
    return m_bevel == TBevel::None ? ClientRect() : ClientRect().Inflated(-1, -1);
}

void TPanel::Paint(HDC dc)
{
    if (m_bevel != TBevel::None)
        FrameRect(dc, ClientRect(), GetSysColor(m_bevel == TBevel::Lowered ? COLOR_BTNSHADOW : COLOR_3DLIGHT));
    PrepareText(dc, *this);
    DrawText(dc, Text(), ClientRect(), DT_SINGLELINE | DT_CENTER | DT_VCENTER);
    TControl::Paint(dc);
}

TGroupBox::TGroupBox(TComponent* owner) : TControl(owner)
{
    CapturesMouse = false;
    SetSize({185, 105});
}

void TGroupBox::Dispatch(TMessage& message)
{
    if (message.Msg == CM_DIALOGCHAR && IsAccel(static_cast<int>(message.WParam), Text()) && CanFocus() &&
        ParentForm()) {
        message.Result = 1;
        ParentForm()->SelectNext(this, true);
        return;
    }
    if (message.Msg == CM_ENABLEDCHANGED)
        Invalidate();
    TControl::Dispatch(message);
}

void TGroupBox::Paint(HDC dc)
{
    constexpr int Indent = 8, Gap = 3;
    const TSize text = Text().empty() ? TSize{} : DrawText(dc, Text(), {}, DT_SINGLELINE | DT_CALCRECT);
    FrameRect(dc, {0, text.Height / 2, Width(), Height()}, GetSysColor(COLOR_BTNSHADOW));
    if (Text().empty())
        return;
    const TRect caption = TRect::At({Indent + Gap, 0}, text);
    FillRect(dc, caption.Inflated(Gap, 0), Color());
    PrepareText(dc, *this);
    DrawText(dc, Text(), caption, DT_SINGLELINE | DT_NOCLIP);
}

TImage::TImage(TComponent* owner) : TControl(owner)
{
    SetSize({32, 32});
}

void TImage::SetBitmap(HBITMAP bitmap)
{
    m_bitmap = bitmap;
    m_icon = {};
    PictureChanged();
}

void TImage::SetIcon(HICON icon)
{
    m_icon = icon;
    m_bitmap = {};
    PictureChanged();
}

TSize TImage::PictureSize() const
{
    return GetBitmapSize(m_icon ? m_icon : m_bitmap);
}

void TImage::PictureChanged()
{
    if (AutoSize || BoundsRect().IsEmpty())
        SetSize(PictureSize());
    Invalidate();
}

void TImage::Paint(HDC dc)
{
    const TSize size = PictureSize();
    const TPoint at = Center ? TPoint{(Width() - size.Width) / 2, (Height() - size.Height) / 2} : TPoint{};
    DrawBitmap(dc, at, m_icon ? m_icon : m_bitmap);
    TControl::Paint(dc);
}

} // namespace qor::gui
