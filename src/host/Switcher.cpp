#include "host/Switcher.h"

#include "platform/gui/CommonDialogs.h"
#include "platform/gui/drawing/Bitmaps.h"
#include "platform/gui/drawing/Fonts.h"

#include <algorithm>

namespace qor::host {

using namespace gui;

namespace {

constexpr int Columns = 7;
constexpr int CellSize = 40;
constexpr int WindowWidth = 360;
constexpr int HeightWithoutRows = 82;
constexpr TSize IconSize{32, 32};
constexpr TPoint FirstIcon{33, 18};
constexpr TPoint FirstFrame{29, 15};
constexpr TSize FrameSize{39, 39};
constexpr COLORREF FrameColor = 0x7FFFFF;
constexpr int Margin = 4;
constexpr TSize StripMargin{28, 18};
constexpr int StripHeight = 18;
constexpr unsigned ShiftWatchMilliseconds = 50;

TPoint CellAt(TPoint first, std::size_t index)
{
    const int cell = static_cast<int>(index);
    return {first.X + cell % Columns * CellSize, first.Y + cell / Columns * CellSize};
}

void DrawSunkenFrame(HDC dc, const TRect& rect)
{
    FrameRect(dc, rect, GetSysColor(COLOR_BTNHIGHLIGHT));
    FillRect(dc, {rect.Left, rect.Top, rect.Right - 1, rect.Top + 1}, GetSysColor(COLOR_BTNSHADOW));
    FillRect(dc, {rect.Left, rect.Top, rect.Left + 1, rect.Bottom - 1}, GetSysColor(COLOR_BTNSHADOW));
}

} // namespace

TQorPackSwitch::TQorPackSwitch(TComponent* owner, TProgramId startProgID, const TQorPackage& package) : TForm(owner)
{
    for (const TProgramRef& program : package.Programs())
        if (program->IsRunning() && program->IsConnected())
            m_icons.push_back({program->ProgID(), program->Name(), TOwned(CreateSvgBitmap(program->Icon(), IconSize))});
    std::ranges::stable_partition(m_icons, [&](const TIcon& icon) { return icon.Program == startProgID; });
    if (Selected() == startProgID)
        SelectNext();

    const int rows = (static_cast<int>(m_icons.size()) + Columns - 1) / Columns;
    SetText("Qor/Vaze");
    SetBorderStyle(TBorderStyle::Dialog);
    SetBorderIcons({false, false, false});
    SetSize({WindowWidth, rows * CellSize + HeightWithoutRows});
    Position = TFormPosition::ScreenCenter;
    OnDeactivate = [this] { Finish(IDCANCEL); };
    m_shiftWatch.Start(ShiftWatchMilliseconds);
}

void TQorPackSwitch::CreateParams(TCreateParams& params)
{
    TForm::CreateParams(params);
    params.ExStyle |= WS_EX_TOPMOST;
}

void TQorPackSwitch::Dispatch(TMessage& message)
{
    if (message.Msg == WM_NCHITTEST)
        return;
    if (message.Msg == WM_KILLFOCUS || (message.Msg == WM_ACTIVATEAPP && !message.WParam))
        Finish(IDCANCEL);
    TForm::Dispatch(message);
}

void TQorPackSwitch::Paint(HDC dc)
{
    const TRect client = ClientRect();
    DrawSunkenFrame(dc, {Margin, Margin, client.Right - Margin, client.Bottom - Margin});
    const int stripBottom = client.Bottom - StripMargin.Height;
    const TRect strip{StripMargin.Width, stripBottom - StripHeight, client.Right - StripMargin.Width, stripBottom};
    DrawSunkenFrame(dc, strip);
    if (m_icons.empty())
        return;

    const TSavedDC saved(dc);
    SelectObject(dc, SYSTEM_FONT);
    SetBkMode(dc, TRANSPARENT);
    DrawText(dc, m_icons[m_selected].Name, {strip.Left + Margin, strip.Top, strip.Right - 1, strip.Bottom},
             DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
    for (std::size_t i = 0; i < m_icons.size(); ++i)
        DrawBitmap(dc, CellAt(FirstIcon, i), m_icons[i].Image.Get());

    const TOwned pen(CreatePen(PS_SOLID, 0, FrameColor));
    SelectObject(dc, pen.Get());
    SelectObject(dc, NULL_BRUSH);
    SetROP2(dc, R2_XORPEN);
    Rectangle(dc, TRect::At(CellAt(FirstFrame, m_selected), FrameSize));
}

void TQorPackSwitch::KeyDown(int& key, TShiftState shift)
{
    if (key == VK_ESCAPE && shift.Shift)
        SelectNext();
}

void TQorPackSwitch::KeyUp(int& key, TShiftState /*shift*/)
{
    if (key == VK_SHIFT)
        Finish(IDOK);
}

/// A quick hand has let go of Shift before this window gets the keyboard.
void TQorPackSwitch::WatchShift()
{
    if (GetAsyncKeyState(VK_SHIFT) >= 0)
        Finish(IDOK);
}

void TQorPackSwitch::SelectNext()
{
    if (!m_icons.empty())
        m_selected = (m_selected + 1) % m_icons.size();
    Invalidate();
}

void TQorPackSwitch::Finish(int result)
{
    if (ModalResult == 0)
        ModalResult = result;
}

} // namespace qor::host
