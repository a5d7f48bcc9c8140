#pragma once

#include "controls/toolbars/GraphToolBar.h"
#include "panels/RecentSlots.h"

namespace qor::chemobjects {
class TAtomStyle;
class TBondStyle;
class TExternEdMol;
} // namespace qor::chemobjects

namespace qor::graphics {
class TBasePicture;
}

namespace qor::panels {

class TRadical;

/// Posted to the bar when the mouse has set a radical's button down. LParam: the radical's identifier.
inline constexpr unsigned WM_RADICALCLICKED = 0x505;

/// All of them have the same command, and at most one is down.
class TRadicalButton : public controls::TCheckButton
{
public:
    TRadicalButton(controls::TToolbar& owner, const TRadical& radical);

    void MouseUp(gui::HWND target, TPoint point) override;
    void SetChecked(bool checked) override;

    int RadicalId() const;

    const TRadical& Radical;
};

/// The bar that keeps the last twelve radicals picked from the table, the newest first.
class TTemplateToolBar : public controls::TGraphToolBar
{
public:
    TTemplateToolBar(gui::TComponent* owner, controls::TBarOrientation orientation,
                     const system::TResourceId& resource);

    const window::THandlerTable& Handlers() const override;
    void FillWindowClass(gui::WNDCLASS& windowClass) override;

    /// Null when none is down.
    TRadicalButton* PressedRadicalButton() const;
    void PressRadical(int id);
    /// Ignores an identifier that no radical has.
    void AddRadical(int id, bool press);
    /// The structure of the pressed radical, marked at the atom by which it attaches; null when none is pressed.
    std::unique_ptr<chemobjects::TExternEdMol> TakeTemplate(graphics::TBasePicture* picture,
                                                            const chemobjects::TAtomStyle& atomStyle,
                                                            const chemobjects::TBondStyle& bondStyle);

    void SaveRadicals() const;
    void LoadRadicalButtons();

private:
    TRadicalButton* ButtonOf(int id) const;
    void OnRadicalClicked(gui::TMessage& message);
    void OnDoubleClick();

    TRecentSlots<TRadicalButton, 12> m_buttons;
};

} // namespace qor::panels
