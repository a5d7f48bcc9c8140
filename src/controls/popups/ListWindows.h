#pragma once

#include "controls/bands/BandWindow.h"

namespace qor::controls {

/// The string "Mixed".
inline constexpr int MixedTextId = 12090;

/// A pop-up under the control that opened it: `gui::Make<TColorSelector>(this, false, colour).Show()`.
///
/// It never takes the activation. It sends its owner WM_LISTPICK for a choice and WM_LISTCLOSED at its end, which a
/// click outside it or Escape brings too, and then frees itself.
class TCustomListWnd : public TBandWindow
{
public:
    explicit TCustomListWnd(gui::TControl* owner);

    const window::THandlerTable& Handlers() const override;
    std::string WindowClassName() const override { return "Qor/List"; }
    void InitWindow() override;
    bool CanClose() override;

    void Show();

    /// Null once it has closed.
    gui::TControl* ListOwner() const { return m_listOwner; }

    bool AlignLeft = true; ///< otherwise its right edge lies at the owner's

protected:
    virtual void Hover(TPoint) {}
    virtual void LeftPick(TPoint) {}
    /// True closes the pop-up.
    virtual bool RightPick(TPoint) { return false; }
    virtual void MouseLeft() {}

    void WMLButtonDown(gui::TMessage& message) override { CloseIfOutside(message); }
    virtual void WMMouseMove(gui::TMessage& message);
    virtual void WMLButtonUp(gui::TMessage& message);
    void DrawContents(gui::HDC dc, const gui::PAINTSTRUCT& paint) override;

    /// 0 without an owner.
    gui::LRESULT SendToOwner(unsigned message, gui::LPARAM value);
    /// The row "Mixed" above a grid.
    int MixedRowHeight() const;
    void PaintMixedRow(bool current);

private:
    void CloseIfOutside(gui::TMessage& message);
    void WMRButtonUp(gui::TMessage& message);
    void WMActivate(gui::TMessage& message);
    void WMTimer();

    gui::TControl* m_listOwner = nullptr;
};

/// A grid of cells that a subclass draws.
class TCustomIndexListWnd : public TCustomListWnd
{
public:
    static constexpr int MixedIndex = 255;

    TCustomIndexListWnd(gui::TControl* owner, bool allowMixed, int initial, TSize cellInPoints, int count, int columns);

    /// -1 outside the grid; an empty place of the last row gives the last cell.
    virtual int IndexAt(TPoint point) const;
    virtual void SetCurrent(int index);
    virtual void Pick(int index);
    int Current() const { return m_current; }

    const bool AllowMixed;
    const int Initial;
    const int Count;
    const int Columns;
    const int Rows;
    const int CellWidth;
    const int CellHeight;

protected:
    /// Through `Port`, whose pen is black and one pixel wide.
    virtual void DrawItem(int /*index*/, const TRect&) {}
    /// Drawn before the cell.
    virtual void DrawHighlight(int index);

    void PaintContents() override;
    void Hover(TPoint point) override { SetCurrent(IndexAt(point)); }
    void LeftPick(TPoint point) override;
    void MouseLeft() override { SetCurrent(Initial); }

private:
    TPoint GridOrigin() const;
    TRect CellRect(int index) const;

    int m_current = 0;
};

/// Moves a rectangle of the screen sideways and upwards until it lies in the work area.
TRect KeepOnScreen(TRect rect);

} // namespace qor::controls
