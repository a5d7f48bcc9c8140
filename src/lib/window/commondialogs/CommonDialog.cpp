#include "lib/window/commondialogs/CommonDialog.h"

#include "lib/window/ScopeExit.h"
#include "lib/window/controls/Buttons.h"

namespace qor::window {

using namespace gui;

namespace {

/// Centred from side to side, and a third of the way down.
TPoint StandardPosition(TSize size)
{
    const TRect area = GetWorkArea();
    return {area.Left + (area.Width() - size.Width) / 2, area.Top + (area.Height() - size.Height) / 3};
}

} // namespace

class TCommonDialog::TRunningWindow : public TDialog
{
public:
    TRunningWindow(TCommonDialog& dialog, const system::TResourceId& name) : TDialog(nullptr, name), m_dialog(dialog)
    {
        const auto* owner = dynamic_cast<TControl*>(dialog.Owner());
        SetParentWindowHandle(owner && owner->HandleAllocated() ? owner->ExistingHandle() : GetActiveWindow());
        HelpContext = dialog.HelpContext;
        SetPosition(StandardPosition(BoundsRect().Size()));
    }

    void WMInitDialog(TMessage& message) override { m_dialog.WndProc(message); }

    void WMCommand(TMessage& message) override
    {
        TDialog::WMCommand(message);
        m_dialog.WndProc(message);
    }

private:
    TCommonDialog& m_dialog;
};

bool TCommonDialog::TaskModalDialog(const system::TResourceId& standardTemplate)
{
    TRunningWindow window(*this, TemplateName.IsEmpty() ? standardTemplate : TemplateName);
    m_window = &window;
    const TScopeExit finish{[this] {
        TMessage destroy{.Msg = WM_DESTROY, .Window = m_window->ExistingHandle()};
        WndProc(destroy);
        m_window = nullptr;
    }};
    m_lastResult = window.ExecuteModal();
    return m_lastResult == IDOK;
}

void TCommonDialog::WndProc(TMessage& message)
{
    if (message.Msg == WM_INITDIALOG && OnShow)
        OnShow();
    else if (message.Msg == WM_DESTROY && OnClose)
        OnClose();
    CallDynamicHandler(this, message, message.Msg);
}

bool IsCommonDialog(const TComponent* component)
{
    return dynamic_cast<const TCommonDialog*>(component) != nullptr;
}

const THandlerTable& TOWLCommonDialog::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TCommonDialog::Handlers(), {
        {WM_INITDIALOG, &TOWLCommonDialog::OnInitDialog},
        {WM_COMMAND, &TOWLCommonDialog::OnCommand},
        {WM_DESTROY, &TOWLCommonDialog::OnDestroy},
        {ForChild(IDOK), &TOWLCommonDialog::OnOK},
    }};
    // clang-format on
    return table;
}

void TOWLCommonDialog::OnInitDialog()
{
    for (TComponent* component : std::vector(Components())) {
        if (WindowObjectId(component) != 0)
            Attach(*AsWindowObject(component));
    }
    SetupWindow();
}

void TOWLCommonDialog::Attach(TWindowObject& object)
{
    TControl* item = Window()->ChildById(object.GetId());
    if (!item)
        return;
    TControl& control = object.AsControl();
    ReplaceControl(Window(), &control, item);
    object.SetStyle(WindowObjectStyle(item));
    CopyPlaceholderProperties(&control, item);
    control.SetText(item->Text());
    auto* radio = dynamic_cast<TOWLRadioButton*>(&control);
    if (const auto* oldRadio = dynamic_cast<TOWLRadioButton*>(item); radio && oldRadio)
        radio->Group = oldRadio->Group;
    item->Free();
    CreateWindowObject(&control, false);
    m_attached.push_back(control.Handle());
}

void TOWLCommonDialog::OnDestroy()
{
    for (const HWND window : std::exchange(m_attached, {})) {
        TControl* control = FindControl(window);
        if (!control)
            continue;
        control->Hide();
        Window()->RemoveChild(control);
        control->SetOwner(this);
        if (auto* radio = dynamic_cast<TOWLRadioButton*>(control))
            radio->Group = nullptr;
    }
}

void TOWLCommonDialog::OnCommand(TMessage& message)
{
    // A window object has had its own notification from the window.
    const int id = CommandId(message);
    if (!SenderWindow(message)) {
        if (id < CommandLimit)
            CallDynamicHandler(this, message, ForCommand(id));
    } else if (id < NotificationLimit && !WindowObjectOfHandle(SenderWindow(message))) {
        CallDynamicHandler(this, message, ForChild(id));
    }
}

void TOWLCommonDialog::OnOK()
{
    if (Window()->ModalResult == IDOK)
        TransferData(TTransfer::FromControls);
}

} // namespace qor::window
