#pragma once

#include "controls/popups/ListWindows.h"
#include "controls/popups/Palettes.h"

namespace qor::controls {

/// The selector palette as a grid. A pick carries the colour, or `graphics::MixedColor`.
class TColorSelector : public TCustomListWnd
{
public:
    static constexpr int NoCell = -1, MixedCell = -2;

    TColorSelector(gui::TControl* owner, bool allowMixed, gui::COLORREF colour);

    int Current() const { return m_current; }
    /// Ignores an index beyond the palette.
    void Select(int index);
    TRect CellRect(int index) const;

    const bool AllowMixed;
    const int CellSize;

protected:
    void PaintContents() override;
    void Hover(TPoint point) override;
    void LeftPick(TPoint point) override { SendPick(WM_LISTPICK, point); }
    bool RightPick(TPoint point) override { return SendPick(WM_LISTRIGHTPICK, point); }
    void MouseLeft() override { Select(m_initial); }

private:
    TRect GridRect() const;
    bool SendPick(unsigned message, TPoint point);
    void PaintDescription(const TPalColorInfo& entry);

    int m_current = NoCell;
    int m_initial = NoCell;
};

} // namespace qor::controls
