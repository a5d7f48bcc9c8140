#pragma once

#include "controls/panels/PanelButtons.h"

namespace qor::controls {

class TCustomListWnd;
class TFloatListBox;

/// A control that opens a pop-up list, and stays down while that is open. A choice reaches the parent's
/// `SelectionChanged`.
class TCustomCombo : public TPortControl
{
public:
    /// A drop-down button sends this to itself.
    static constexpr unsigned WM_OPENLIST = 0x64;

    TCustomCombo(gui::TControl* parent, int id);

    const window::THandlerTable& Handlers() const override;

    TCustomListWnd* ListWindow() const { return m_list; }
    void NotifySelection();

    bool MixedAllowed = false;

protected:
    /// A list from `gui::Make`, not yet shown; null opens nothing.
    virtual TCustomListWnd* CreateListWindow() { return nullptr; }
    /// Takes the value that the list has sent. The button then repaints and notifies.
    virtual void ListPicked(gui::LPARAM /*value*/) {}
    virtual void DrawUp(graphics::TDCPort& /*port*/) {}
    virtual void DrawDown(graphics::TDCPort& /*port*/) {}

    void PaintContents(graphics::TDCPort& port) override;
    void MouseDown(gui::TMouseButton button, TPoint point) override;
    void KeyDown(int& key, gui::TShiftState shift) override;

private:
    void ToggleList();
    void OpenList();
    void CloseList();
    void WMListClosed();
    void WMKillFocus(gui::TMessage& message);
    void WMGetDlgCode(gui::TMessage& message);
    void WMListPick(gui::TMessage& message);

    TCustomListWnd* m_list = nullptr;
};

/// A drop-down button with a face and, to its right, an arrow.
class TCustComboBtn : public TCustomCombo
{
public:
    using TCustomCombo::TCustomCombo;

    /// The width of the arrow's strip.
    static int ArrowAreaSize(const graphics::TGraphPort& port);

protected:
    // The rectangle includes all four edges, as those of the port's figures do. The pen is a hairline for outlines.
    virtual void DrawFace(graphics::TDCPort& /*port*/, const TRect& /*rect*/) {}
    virtual void DrawMixedFace(graphics::TDCPort& port, const TRect& rect);

    void DrawUp(graphics::TDCPort& port) override { DrawButton(port, false); }
    void DrawDown(graphics::TDCPort& port) override { DrawButton(port, true); }
    void DrawDropArrow(graphics::TDCPort& port);

private:
    void DrawButton(graphics::TDCPort& port, bool pressed);
};

class TColorButton : public TCustComboBtn
{
public:
    using TCustComboBtn::TCustComboBtn;

    /// `MixedColor` also allows the mixed choice.
    void SetColor(gui::COLORREF colour);
    gui::COLORREF GetColor() const { return m_colour; }
    void AllowMixed() { MixedAllowed = true; }

protected:
    TCustomListWnd* CreateListWindow() override;
    void ListPicked(gui::LPARAM value) override { m_colour = static_cast<gui::COLORREF>(value); }
    void DrawFace(graphics::TDCPort& port, const TRect& rect) override;

private:
    gui::COLORREF m_colour = graphics::BlackColor;
};

/// A text button with a floating list, whose choice the button receives as WM_LISTPICK.
class TPnlBtnWithList : public TPanelTextBtn
{
public:
    using TPanelTextBtn::TPanelTextBtn;

    const window::THandlerTable& Handlers() const override;

    /// Sets `List`.
    virtual void CreateList();
    /// Shows `List` with its texts.
    virtual void FillList();
    virtual void ToggleList();

    TFloatListBox* List = nullptr;

private:
    void CloseList();
    void WMKillFocus(gui::TMessage& message);
};

} // namespace qor::controls
