#include "lib/window/objects/ExtMessage.h"
#include "lib/window/objects/WindowObject.h"
#include "platform/gui/Buttons.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"

namespace qor::window {

using namespace gui;

namespace {

bool IsPushButton(HWND window)
{
    return window && (SendMessage(window, WM_GETDLGCODE) & (DLGC_DEFPUSHBUTTON | DLGC_UNDEFPUSHBUTTON));
}

bool IgnoresClicks(HWND window)
{
    const auto* button = FindControlAs<TButtonControl>(window);
    return button && button->ClicksDisabled;
}

/// The nearest window object around the focus, looking no further out than `limit`.
TWindowObject* FocusedWindowObject(HWND limit)
{
    for (HWND window = GetFocus(); window && window != limit; window = GetParent(window))
        if (TWindowObject* object = WindowObjectOfHandle(window))
            return object;
    return nullptr;
}

/// Plain panels on the way are passed over, so that no command is lost in one.
TWindowObject* EnclosingWindowObject(const TControl& control)
{
    for (const TControl* outer = ParentOrOwnerWindow(&control); outer; outer = ParentOrOwnerWindow(outer))
        if (TWindowObject* object = AsWindowObject(outer))
            return object;
    return nullptr;
}

void OfferCommand(TWindowObject& target, TMessage& message)
{
    DispatchOrDefault(target, message, ForCommand(CommandId(message)), &TWindowObject::DefaultCommand);
}

std::uint32_t WithBit(std::uint32_t word, std::uint32_t bit, bool on)
{
    return on ? word | bit : word & ~bit;
}

} // namespace

const THandlerTable& TWindowObject::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TMessageTarget::Handlers(), {
        {WM_COMMAND, &TWindowObject::WMCommand},
        {WM_HSCROLL, &TWindowObject::WMHScroll},
        {WM_VSCROLL, &TWindowObject::WMVScroll},
        {WM_SIZE, &TWindowObject::WMSize},
        {WM_ERASEBKGND, &TWindowObject::WMEraseBkgnd},
        {CM_VISIBLECHANGED, &TWindowObject::OnStateChanged},
        {CM_ENABLEDCHANGED, &TWindowObject::OnStateChanged},
        {CM_RECREATEWND, &TWindowObject::OnRecreateWnd},
    }};
    // clang-format on
    return table;
}

void DispatchOrDefault(TWindowObject& object, TMessage& message, unsigned index,
                       void (TWindowObject::*fallback)(TMessage&))
{
    if (!CallDynamicHandler(&object, message, index))
        (object.*fallback)(message);
}

void TWindowObject::WMCommand(TMessage& message)
{
    const int id = CommandId(message);
    const HWND item = GetDlgItem(m_control.ExistingHandle(), id);

    const bool fromMenu = !SenderWindow(message) && NotifyCode(message) == 0;
    if (fromMenu && HasFlagBits(WindowFlag::ButtonCommands) && IsPushButton(item))
        message.LParam = ToParam(item);

    if (!SenderWindow(message))
        DispatchCommand(message);
    else if (IgnoresClicks(item))
        DispatchInControl(message);
    else
        DispatchNotification(WindowObjectOfHandle(item), NotifyCode(message), message, id);
}

void TWindowObject::DispatchCommand(TMessage& message)
{
    if (CommandId(message) >= CommandLimit)
        return DefaultMessage(message);
    TWindowObject* focused = FocusedWindowObject(m_control.ExistingHandle());
    OfferCommand(focused ? *focused : *this, message);
}

void TWindowObject::DispatchScroll(TMessage& message)
{
    if (const HWND bar = SenderWindow(message))
        DispatchNotification(WindowObjectOfHandle(bar), LOWORD(message.WParam), message, GetDlgCtrlID(bar));
    else
        DefaultMessage(message);
}

void TWindowObject::DispatchNotification(TWindowObject* control, int code, TMessage& message, int id)
{
    const THandler* own =
        control && code < NotificationLimit ? ObjectHandler(*control, ForNotification(code)) : nullptr;
    const THandler* parents = id >= 0 && id < NotificationLimit ? ObjectHandler(*this, ForChild(id)) : nullptr;
    if (!own && !parents)
        return DefaultChildNotify(message);

    TExtMessageFlags flags;
    if (own) {
        CallHandlerGuarded(*control, *own, message, flags);
    } else {
        DefaultMessage(message);
        flags.DefaultDone = true;
    }
    if (parents && (flags.DefaultDone || flags.PassedOn))
        CallHandlerGuarded(*this, *parents, message, flags);
}

void TWindowObject::DefaultCommand(TMessage& message)
{
    const HWND receiver = WindowOfMessage(message);
    if (receiver && receiver == m_control.ExistingHandle())
        return DefaultMessage(message);

    TWindowObject* target = EnclosingWindowObject(m_control);
    if (!target)
        target = WindowObjectOfHandle(receiver);
    if (target)
        OfferCommand(*target, message);
    else
        DefaultMessage(message);
}

void TWindowObject::DefNotificationProc(TMessage& message)
{
    if (TExtMessageFlags* flags = ExtMessageFlags(message))
        flags->PassedOn = true;
}

void TWindowObject::DefaultMessage(TMessage& message)
{
    TExtMessageFlags* flags = ExtMessageFlags(message);
    if (!flags || !std::exchange(flags->DefaultDone, true))
        DoDefaultMessage(message);
}

void TWindowObject::DoDefaultMessage(TMessage& message)
{
    // A control that handles its own notification holds a message meant for its parent. What the parent would do by
    // default is hand it back to the control under another number.
    const bool isNotification = message.Msg == WM_COMMAND || message.Msg == WM_HSCROLL || message.Msg == WM_VSCROLL;
    if (isNotification && SenderWindow(message) && SenderWindow(message) == m_control.ExistingHandle())
        message.Result = m_control.Perform(CN_BASE + message.Msg, message.WParam, message.LParam);
    else
        DispatchInControl(message);
}

void TWindowObject::Inherited(const THandlerTable& baseHandlers, TMessage& message)
{
    if (!CallInheritedHandler(*this, message, baseHandlers, message.Msg))
        DefaultMessage(message);
}

void TWindowObject::WMEraseBkgnd(TMessage& message)
{
    if (HasFlagBits(WindowFlag::NoErase))
        message.Result = 1;
    else
        DefaultMessage(message);
}

void TWindowObject::OnStateChanged(TMessage& message)
{
    // A word of 0 stays so: it is still to be computed, from the properties as they will then be.
    if (m_style != 0)
        m_style = message.Msg == CM_VISIBLECHANGED ? WithBit(m_style, WS_VISIBLE, m_control.Visible())
                                                   : WithBit(m_style, WS_DISABLED, !m_control.Enabled());
    DefaultMessage(message);
}

void TWindowObject::OnRecreateWnd(TMessage& message)
{
    if (m_control.HandleAllocated())
        DefaultMessage(message);
}

} // namespace qor::window
