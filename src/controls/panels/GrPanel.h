#pragma once

#include "controls/AcceleratorPause.h"
#include "controls/panels/GrDialog.h"
#include "controls/panels/Layout.h"
#include "controls/panels/PanelButtons.h"

namespace qor::controls {

namespace PanelStyle {
inline constexpr unsigned Caption = 1;
inline constexpr unsigned CloseButton = 2;
inline constexpr unsigned RollUpButton = 4;
inline constexpr unsigned HelpButton = 8;
inline constexpr unsigned All = 15;
} // namespace PanelStyle

/// A floating tool panel, which draws its own caption and fits itself round its controls. The static items 53 to 79
/// of its template become text buttons.
class TGrPanel : public TGrBaseDialog
{
public:
    TGrPanel(gui::TComponent* owner, const system::TResourceId& name, unsigned panelStyle);

    const window::THandlerTable& Handlers() const override;
    void InitWindow() override;
    void FillWindowClass(gui::WNDCLASS& windowClass) override;
    void WMCommand(gui::TMessage& message) override;
    void WMSize(gui::TMessage& message) override;
    void CMDialogKey(gui::TMessage& message) override;
    /// Works the caption buttons, so an override passes their ids on.
    void ControlClicked(int id) override;

    /// Moves the controls below the caption and sizes the panel to them.
    virtual void Arrange();
    /// Runs once the controls exist and are arranged.
    virtual void SetupControls() {}

    /// Builds a control that was added after the panel's window.
    bool CreateControlWindow(gui::TControl* control);

    int CaptionHeight() const;
    int ButtonSize() const;
    TRect GetCaptionRect() const;
    bool RolledUp() const { return m_rolledUp; }
    bool Active() const { return m_active; }

    bool SizeLocked = false; ///< WM_CHILDRESIZED moves the neighbours, but leaves the panel's size

protected:
    void Paint(gui::HDC dc) override;

private:
    TPanelBmpBtn* MakeCaptionButton(unsigned styleBit, int id, int bitmap, std::string_view hint);
    void CreateTextButtons();
    void TrimSystemMenu();
    void UpdateSystemMenu();
    void UpdateLayout();
    void SetUnrolledSize(TSize size);
    void ToggleRollUp();
    void SetActive(bool active);
    void PassEnterToFocus();
    bool InCaption(const gui::TMessage& message) const;
    void WMActivate(gui::TMessage& message);
    void WMChildResized(gui::TMessage& message);
    void WMSysCommand(gui::TMessage& message);
    void WMNCRButtonDown(gui::TMessage& message);
    void WMNCLButtonDblClk(gui::TMessage& message);

    unsigned m_panelStyle = 0;
    TPanelBmpBtn* m_closeButton = nullptr;
    TPanelBmpBtn* m_helpButton = nullptr;
    TPanelBmpBtn* m_rollUpButton = nullptr;
    TSize m_unrolledSize;
    TSize m_lastCaption; ///< the width and the caption height of the last layout
    bool m_rolledUp = false;
    bool m_active = false;
    std::optional<TAcceleratorPause> m_acceleratorPause;
};

} // namespace qor::controls
