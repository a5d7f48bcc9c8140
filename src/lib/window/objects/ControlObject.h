#pragma once

#include "lib/window/objects/WindowObject.h"
#include "platform/gui/MessageQueue.h"

namespace qor::window {

/// A window object on a control that is no form. Its constructor sets no flags: a subclass goes on with
/// CreateWithGeometry or TakeOverItem, or sets them itself.
template <std::derived_from<gui::TControl> Base>
class TControlObject : public TWindowObjectOf<Base>
{
public:
    const THandlerTable& Handlers() const override
    {
        // clang-format off
        static const THandlerTable table{TWindowObject::Handlers(), {
            {gui::WM_CLOSE, &TControlObject::Release},
            {gui::CM_RELEASE, [](TControlObject& self) { self.Free(); }},
        }};
        // clang-format on
        return table;
    }

    void FillWindowClass(gui::WNDCLASS& windowClass) override
    {
        TWindowObject::FillWindowClass(windowClass);
        windowClass.Style |= gui::CS_DBLCLKS;
    }

    bool CanClose() override { return true; }
    void CloseWindow() override { Release(); }

    /// When CanClose agrees, frees the object once the messages before have been handled.
    void Release()
    {
        if (CanClose())
            gui::PostMessage(this->Handle(), gui::CM_RELEASE);
    }

protected:
    explicit TControlObject(gui::TComponent* owner) : TWindowObjectOf<Base>(owner) {}
};

} // namespace qor::window
