#include "lib/window/objects/WindowsObject.h"

#include "lib/window/Application.h"
#include "platform/gui/Application.h"

namespace qor::window {

using namespace gui;

TWindowsObject::TWindowsObject(TCreateNewObject, TComponent* owner) : TWindowObjectOf(owner ? owner : &Application())
{
    SetFlagBits(WindowFlag::CreateWithParent | WindowFlag::WindowObject);
    SetNoScrollBars(true);
    SetBorderStyle(TBorderStyle::Sizeable);
}

TWindowsObject::TWindowsObject(TComponent* owner) : TWindowsObject(CreateNewObject, owner)
{
    AddChildWindow(owner, this);
}

TWindowsObject::TWindowsObject(TCreateForItem, TControl* parent, int id) : TWindowsObject(CreateNewObject, parent)
{
    TakeOverItem(parent, id, [this](const TControl& placeholder) { SetText(placeholder.Text()); });
    SetColor(RGB(255, 255, 255));
    SetBorderIcons({false, false, false});
}

const THandlerTable& TWindowsObject::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TWindowObject::Handlers(), {
        {CM_DIALOGKEY, &TWindowsObject::CMDialogKey},
        {ForCommand(CM_EXIT), &TWindowsObject::CmExit},
    }};
    // clang-format on
    return table;
}

void TWindowsObject::SetNoScrollBars(bool off)
{
    if (std::exchange(m_noScrollBars, off) == off)
        return;
    HorzScrollBar().SetVisible(!off);
    VertScrollBar().SetVisible(!off);
    UpdateScrollBars();
}

void TWindowsObject::UpdateScrollBars()
{
    if (!m_noScrollBars)
        TForm::UpdateScrollBars();
}

bool TWindowsObject::IsMainWindow() const
{
    return OWLApplication() && OWLApplication()->GetMainWindow() == this;
}

bool TWindowsObject::CloseQuery()
{
    return TForm::CloseQuery() && (IsMainWindow() ? OWLApplication()->CanCloseApp() : CanClose());
}

void TWindowsObject::DoClose(TCloseAction& action)
{
    TForm::DoClose(action);
    action = TCloseAction::Free;
}

void TWindowsObject::CmExit(TMessage& message)
{
    if (IsMainWindow())
        CloseWindow();
    else
        DefaultCommand(message);
}

void TWindowsObject::CMDialogKey(TMessage& message)
{
    const int key = LOWORD(message.WParam);
    if (key >= VK_LEFT && key <= VK_DOWN)
        message.Result = 0;
    else
        DefaultMessage(message);
}

} // namespace qor::window
