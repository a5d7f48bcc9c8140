#include "lib/window/controls/OWLControl.h"

#include "lib/window/dialogs/DialogOf.h"

namespace qor::window {

using namespace gui;

TOWLControl::TOWLControl(TComponent* owner, int id, std::string_view title, int x, int y, int width, int height)
    : TWindow(owner, title)
{
    SetStyle(WS_CHILD | WS_VISIBLE | WS_GROUP | WS_TABSTOP);
    SetWindowId(id);
    SetBounds(x, y, width, height);
}

TOWLControl* BindControl(TControl* parent, int id)
{
    auto& control = dynamic_cast<TOWLControl&>(FindDialogItemControl(parent, id));
    control.SetFlagBits(WindowFlag::WindowObject);
    return &control;
}

TOWLImage::TOWLImage(TComponent* owner, int id) : TImage(owner)
{
    SetWindowId(id);
}

void TOWLImage::AdoptBitmap(TOwned<HBITMAP> bitmap)
{
    SetBitmap(bitmap.Get());
    m_bitmap = std::move(bitmap);
}

void TOWLImage::AdoptIcon(TOwned<HICON> icon)
{
    SetIcon(icon.Get());
    m_icon = std::move(icon);
}

} // namespace qor::window
