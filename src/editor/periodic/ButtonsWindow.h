#pragma once

#include "lib/window/objects/Window.h"
#include "platform/gui/drawing/Handles.h"

namespace qor::molecule {
struct TElement;
}

namespace qor::editor {

/// What the periodic table says about an element.
struct TElementFacts
{
    std::string Mass;
    std::string Density;
    std::string Bonding; ///< the valences of a non-metal, the oxidation states of any other
    std::string Configuration;
};

TElementFacts DescribeElement(const molecule::TElement& element);

/// The elements as buttons, round a panel that describes the one that the mouse was over last.
/// It takes the place of a dialog item.
class TButtonsWindow : public window::TWindow
{
public:
    using TPicked = std::function<void(const molecule::TElement&)>;

    TButtonsWindow(gui::TControl* dialog, int id, TPicked picked);

    static TSize NeededSize();
    /// Null between the buttons.
    static const molecule::TElement* ElementAt(TPoint point);

    const window::THandlerTable& Handlers() const override;
    void DrawContents(gui::HDC dc, const gui::PAINTSTRUCT& paint) override;
    void WMLButtonDown(gui::TMessage& message) override;

private:
    void SetHot(const molecule::TElement* element);
    void FollowMouse(gui::TMessage& message);
    void OnButtonUp(gui::TMessage& message);
    void InvalidateButton(const molecule::TElement* element);
    void DrawButton(gui::HDC dc, const molecule::TElement& element) const;
    void DrawPanel(gui::HDC dc) const;

    TPicked m_picked;
    gui::TOwned<gui::HFONT> m_symbolFont;
    gui::TOwned<gui::HFONT> m_detailFont;
    const molecule::TElement* m_hot = nullptr;
    const molecule::TElement* m_described = nullptr;
    bool m_pressed = false;
};

} // namespace qor::editor
