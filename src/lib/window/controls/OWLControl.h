#pragma once

#include "lib/window/objects/Window.h"
#include "platform/gui/Panels.h"

namespace qor::window {

/// A window that paints itself and is placed like a control.
class TOWLControl : public TWindow
{
public:
    TOWLControl(gui::TComponent* owner, int id, std::string_view title, int x, int y, int width, int height);
    TOWLControl(TCreateForItem, gui::TControl* parent, int id) : TWindow(CreateForItem, parent, id) {}
};

/// The parent's item with that id, marked as a window object. Throws when it is missing or of another class.
TOWLControl* BindControl(gui::TControl* parent, int id);

/// A picture among the items of a dialog. It is no window object.
class TOWLImage : public gui::TImage
{
public:
    TOWLImage(gui::TComponent* owner, int id);

    int GetId() const { return WindowId(); }

    /// Both show the picture and keep it.
    void AdoptBitmap(gui::TOwned<gui::HBITMAP> bitmap);
    void AdoptIcon(gui::TOwned<gui::HICON> icon);

private:
    gui::TOwned<gui::HBITMAP> m_bitmap;
    gui::TOwned<gui::HICON> m_icon;
};

} // namespace qor::window
