#pragma once

#include "lib/window/objects/Window.h"

// The two self-drawn parts of the table of radicals. Each takes the place of a dialog item.
namespace qor::chemobjects {
class TDrawEdMol;
}

namespace qor::panels {

class TRadical;
class TRadicals;

/// From the buttons to their dialog: the mouse has moved onto another radical, or off one.
inline constexpr unsigned WM_HOTRADICAL = 0x464;

// Pixels within `TButtons`, from columns and rows.
TRect BoxFrame(const TRect& cells);
TRect RadicalButtonRect(TPoint cell);

/// A click on a radical sends the dialog its OK command.
class TButtons : public window::TWindow
{
public:
    TButtons(gui::TControl* dialog, int id, const TRadicals& radicals);

    const window::THandlerTable& Handlers() const override;
    void DrawContents(gui::HDC dc, const gui::PAINTSTRUCT& paint) override;
    void WMLButtonDown(gui::TMessage& message) override;

    TSize NeededSize() const;
    /// The one under the mouse; may be null.
    const TRadical* HotRadical() const { return m_hot; }

private:
    struct TRadicalGroupBox
    {
        std::string Caption;
        TRect Frame;
        std::vector<const TRadical*> Radicals;
    };

    const TRadical* RadicalAt(TPoint point) const;
    void SetHot(const TRadical* radical);
    void FollowMouse(gui::TMessage& message);
    void OnButtonUp(gui::TMessage& message);
    void DrawBox(gui::HDC dc, const TRadicalGroupBox& box) const;

    std::vector<TRadicalGroupBox> m_boxes;
    const TRadical* m_hot = nullptr;
    bool m_pressed = false;
};

/// Shows one radical large, under its name.
class TStrWindow : public window::TWindow
{
public:
    TStrWindow(gui::TControl* dialog, int id);
    ~TStrWindow() override;

    void DrawContents(gui::HDC dc, const gui::PAINTSTRUCT& paint) override;

    /// Null leaves the last one shown.
    void ShowRadical(const TRadical* radical);

private:
    const TRadical* m_radical = nullptr;
    std::unique_ptr<chemobjects::TDrawEdMol> m_drawing;
};

} // namespace qor::panels
