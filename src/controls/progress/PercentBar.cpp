#include "controls/progress/PercentBar.h"

#include "controls/dialogs/Placeholder.h"
#include "controls/progress/Shades.h"
#include "platform/gui/Screen.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/gui/drawing/Fonts.h"

#include <algorithm>
#include <cmath>

namespace qor::controls {

using namespace gui;

TPercentBar::TPercentBar(TControl* dialog, int placeholderId) : TWindow(dialog)
{
    CoverPlaceholder(*this, dialog, placeholderId);
    SetColor(GetSysColor(COLOR_BTNFACE));
}

int TPercentBar::Percent() const
{
    return static_cast<int>(std::lround(m_fraction * 100));
}

void TPercentBar::SetProgress(double total, double done)
{
    const int before = Percent();
    if (total > 0)
        m_fraction = std::clamp(done / total, 0.0, 1.0);
    if (Percent() != before)
        Repaint();
}

void TPercentBar::DrawContents(HDC dc, const PAINTSTRUCT&)
{
    constexpr COLORREF Black = RGB(0, 0, 0), Navy = RGB(0, 0, 128);
    const COLORREF face = GetSysColor(COLOR_BTNFACE);
    const TRect frame = ClientRect();
    FillRect(dc, frame, face);
    FrameRect(dc, frame, Black);

    TRect block = frame.Inflated(-1, -1);
    block.Right = block.Left + static_cast<int>(std::lround(block.Width() * m_fraction));
    Draw3DBlock(dc, block, LighterShade(face), DarkerShade(face), LighterShade(face));

    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, MapToSystemColors(Navy));
    DrawText(dc, std::to_string(Percent()) + "%", frame, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
}

} // namespace qor::controls
