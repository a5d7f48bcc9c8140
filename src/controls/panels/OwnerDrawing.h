#pragma once

#include "controls/panels/DrawItems.h"
#include "controls/panels/PanelMessages.h"
#include "graphics/ports/WindowPort.h"

namespace qor::controls {

/// What dialogs, panels and pages share: they draw the entries of their boxes, and hear of their controls by id.
class TControlHost
{
public:
    virtual ~TControlHost() = default;

    /// Chooses the font of the entries.
    virtual void PreparePort() { UseBoldDialogFont(Port); }
    virtual void SelectionChanged(int /*id*/) {}
    virtual void ControlClicked(int /*id*/) {}
    virtual void ValueChanged(int /*id*/) {}

    graphics::TWindowPort Port;

protected:
    explicit TControlHost(gui::TControl& window) : Port(&window) {}

    void RouteNotification(const gui::TMessage& message);
    void DrawEntry(const gui::DRAWITEMSTRUCT& item);
    void MeasureEntry(gui::MEASUREITEMSTRUCT& item);
};

/// The window object `Base` as a control host.
template <class Base>
class TControlHostOf : public Base, public TControlHost
{
public:
    const window::THandlerTable& Handlers() const override
    {
        // clang-format off
        static const window::THandlerTable table{Base::Handlers(), {
            {gui::WM_DRAWITEM, &TControlHostOf::WMDrawItem},
            {gui::WM_MEASUREITEM, &TControlHostOf::WMMeasureItem},
            {WM_VALUECHANGED, &TControlHostOf::WMValueChanged},
        }};
        // clang-format on
        return table;
    }

    void WMCommand(gui::TMessage& message) override
    {
        const gui::TMessage received = message;
        const gui::HWND self = this->ExistingHandle();
        Base::WMCommand(message);
        if (gui::FindControl(self)) // a handler may have freed the window
            RouteNotification(received);
    }

protected:
    template <typename... Arguments>
    explicit TControlHostOf(const Arguments&... arguments)
        : Base(arguments...), TControlHost(static_cast<gui::TControl&>(*this))
    {}

private:
    void WMDrawItem(gui::TMessage& message)
    {
        this->DefaultMessage(message);
        message.Result = 1;
        DrawEntry(*gui::PointerFromParam<gui::DRAWITEMSTRUCT>(message.LParam));
    }

    void WMMeasureItem(gui::TMessage& message)
    {
        MeasureEntry(*gui::PointerFromParam<gui::MEASUREITEMSTRUCT>(message.LParam));
    }

    void WMValueChanged(gui::TMessage& message) { ValueChanged(gui::LOWORD(message.WParam)); }
};

} // namespace qor::controls
