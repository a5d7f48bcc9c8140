#pragma once

#include "controls/pickers/DropDownButtons.h"
#include "controls/pickers/ToolsControl.h"
#include "lib/window/controls/TextControls.h"

namespace qor::controls {

/// The tools for the kind of fill. A choice reaches the parent's `ControlClicked`.
class TFillStyleControl : public TToolsControl
{
public:
    TFillStyleControl(gui::TControl* page, int id, bool mixedAllowed);

    void SetKind(graphics::TBrushKind kind);
    graphics::TBrushKind GetKind() const { return m_kind; }
    void ToolClicked(int command) override;

private:
    graphics::TBrushKind m_kind = graphics::TBrushKind::None;
    bool m_mixedAllowed = false;
};

/// Shows a fill and chooses its colour.
class TFillPreviewBtn : public TCustComboBtn
{
public:
    TFillPreviewBtn(gui::TControl* page, int id, bool mixedAllowed);

    virtual void SetBrush(const graphics::TGrBrushInfo& brush);
    /// Writes only what this button chooses.
    virtual bool StoreBrush(graphics::TGrBrushInfo& brush) const;

protected:
    TCustomListWnd* CreateListWindow() override;
    void ListPicked(gui::LPARAM value) override;
    void DrawFace(graphics::TDCPort& port, const TRect& rect) override;

    graphics::TGrBrushInfo Brush = graphics::MixedBrushInfo;
};

/// Chooses the hatch or the direction of the gradient, and shows it in black and white.
class TFillStyleBtn : public TFillPreviewBtn
{
public:
    using TFillPreviewBtn::TFillPreviewBtn;

    void SetBrush(const graphics::TGrBrushInfo& brush) override;
    bool StoreBrush(graphics::TGrBrushInfo& brush) const override;

protected:
    TCustomListWnd* CreateListWindow() override;
    void ListPicked(gui::LPARAM value) override;
};

/// The amount of a gradient as a percentage.
class TFillShadeEdit : public window::TOWLEdit
{
public:
    /// To the parent, on Enter and when the focus leaves. WParam: the edit's id; LParam: the edit.
    static constexpr unsigned WM_AMOUNTTYPED = 0x414;

    TFillShadeEdit(gui::TControl* parent, int id);

    const window::THandlerTable& Handlers() const override;

    void ShowAmount(int amount);
    /// A text that is no number keeps the amount.
    int ReadAmount();

protected:
    void KeyPress(char& key) override;

private:
    void ReportAmount();
    void WMKillFocus(gui::TMessage& message);

    int m_amount = 0;
    bool m_mixedShown = false;
};

/// Chooses the amount of a gradient. Its item's text labels the edit; the button sets its own height.
class TShadeLevelBtn : public TCustComboBtn
{
public:
    TShadeLevelBtn(gui::TControl* page, int id, bool mixedAllowed);

    const window::THandlerTable& Handlers() const override;
    void InitWindow() override;

    virtual void SetBrush(const graphics::TGrBrushInfo& brush);
    virtual bool StoreBrush(graphics::TGrBrushInfo& brush) const;

    TFillShadeEdit& Edit;

protected:
    TCustomListWnd* CreateListWindow() override;
    void ListPicked(gui::LPARAM value) override;
    void DrawFace(graphics::TDCPort& port, const TRect& rect) override;

private:
    void OnAmountTyped();
    void CMEnabledChanged(gui::TMessage& message);

    graphics::TGrBrushInfo m_brush = graphics::MixedBrushInfo;
};

} // namespace qor::controls
