#pragma once

#include "lib/window/objects/Window.h"
#include "platform/gui/drawing/Objects.h"

namespace qor::appbase {

/// Each program has its own picture under this id.
inline constexpr int SplashBitmap = 1300;

/// Runs when a splash window receives hostlink::WM_CLOSESPLASH. May free the window. Never empty.
extern std::function<void()> SplashCloseHook;

/// The program's picture: in the middle of the screen or, with a parent, as its child.
class TSplashWindow : public window::TWindow
{
public:
    /// Both throw EFail when there is no such picture. The edition file lies in the program's folder.
    explicit TSplashWindow(int bitmapId, gui::TControl* parent = nullptr);
    explicit TSplashWindow(const std::string& editionFile, gui::TControl* parent = nullptr);

    const window::THandlerTable& Handlers() const override;
    void DrawContents(gui::HDC dc, const gui::PAINTSTRUCT& paint) override;

private:
    TSplashWindow(gui::TOwned<gui::HBITMAP> bitmap, gui::TControl* parent);

    gui::TOwned<gui::HBITMAP> m_bitmap;
};

} // namespace qor::appbase
