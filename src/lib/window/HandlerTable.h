#pragma once

// Numbered handlers. A class lists its own after those of its base; a later entry replaces an earlier one.
//
//     const THandlerTable& TFindDialog::Handlers() const
//     {
//         static const THandlerTable table{TDialog::Handlers(), {
//             {WM_TIMER, &TFindDialog::OnTimer},                            // void OnTimer(TMessage&)
//             {ForChild(IdSearch), &TFindDialog::Search},                   // void Search()
//             {ForCommands(CmRecent1, CmRecent9), &TFindDialog::OnRecent},
//             {ForChild(IdAll), [](TFindDialog& self) { self.EndModalRun(IdAll); }},
//         }};
//         return table;
//     }

#include "platform/gui/Messages.h"

#include <initializer_list>
#include <vector>

namespace qor::window {

class THandlerTable;

/// Anything that has numbered handlers: window objects, and the objects to which they pass their messages.
class TMessageTarget
{
public:
    virtual ~TMessageTarget() = default;
    virtual const THandlerTable& Handlers() const;
};

/// Control ids and notification codes from here up have no handlers.
inline constexpr int NotificationLimit = 0x1000;
/// Commands from here up have no handlers.
inline constexpr int CommandLimit = 0x6000;

/// The number of the handler for any notification from the child control with that id.
constexpr unsigned ForChild(int id)
{
    return 0x4000 + id;
}

/// The number of a control's handler for a notification of its own, such as BN_CLICKED.
constexpr unsigned ForNotification(int code)
{
    return 0x5000 + code;
}

/// The number of the handler for a command of a menu, accelerator or tool bar.
constexpr unsigned ForCommand(int id)
{
    return 0x6000 + id;
}

/// Handler numbers from `First` to `Last`, both included.
struct THandlerRange
{
    constexpr THandlerRange(unsigned index) : First(index), Last(index) {}
    constexpr THandlerRange(unsigned first, unsigned last) : First(first), Last(last) {}

    unsigned First = 0;
    unsigned Last = 0;
};

constexpr THandlerRange ForChildren(int firstId, int lastId)
{
    return {ForChild(firstId), ForChild(lastId)};
}

constexpr THandlerRange ForCommands(int firstId, int lastId)
{
    return {ForCommand(firstId), ForCommand(lastId)};
}

/// The command or control id of a WM_COMMAND.
constexpr int CommandId(const gui::TMessage& message)
{
    return gui::LOWORD(message.WParam);
}

/// The notification code of a WM_COMMAND.
constexpr int NotifyCode(const gui::TMessage& message)
{
    return gui::HIWORD(message.WParam);
}

/// The control that sent a WM_COMMAND or a scroll message; none for a menu command or a window's own scroll bar.
constexpr gui::HWND SenderWindow(const gui::TMessage& message)
{
    return gui::WindowFromParam(message.LParam);
}

/// A method, or a lambda without captures that takes the object. Either may leave out the message.
class THandler
{
public:
    template <class Class>
    THandler(void (Class::*method)(gui::TMessage&)) : m_method(static_cast<TMethod>(method))
    {}

    template <class Class>
    THandler(void (Class::*method)()) : m_plainMethod(static_cast<TPlainMethod>(method))
    {}

    template <class Lambda>
    requires requires { &Lambda::operator(); }
    THandler(Lambda) : m_function(FunctionFor(&Lambda::operator())) {}

    void operator()(TMessageTarget& target, gui::TMessage& message) const;

private:
    using TMethod = void (TMessageTarget::*)(gui::TMessage&);
    using TPlainMethod = void (TMessageTarget::*)();
    using TFunction = void (*)(TMessageTarget&, gui::TMessage&);

    template <class Lambda, class Class>
    static TFunction FunctionFor(void (Lambda::*)(Class&, gui::TMessage&) const)
    {
        return [](TMessageTarget& target, gui::TMessage& message) { Lambda{}(static_cast<Class&>(target), message); };
    }

    template <class Lambda, class Class>
    static TFunction FunctionFor(void (Lambda::*)(Class&) const)
    {
        return [](TMessageTarget& target, gui::TMessage&) { Lambda{}(static_cast<Class&>(target)); };
    }

    TMethod m_method = nullptr;
    TPlainMethod m_plainMethod = nullptr;
    TFunction m_function = nullptr;
};

/// The handlers of a class and of all its bases.
class THandlerTable
{
public:
    struct TEntry
    {
        THandlerRange Indexes;
        THandler Handler;
    };

    THandlerTable() = default;
    THandlerTable(const THandlerTable& base, std::initializer_list<TEntry> entries);

    const THandler* Find(unsigned index) const;

private:
    struct TSlot
    {
        unsigned Index = 0;
        THandler Handler;
    };

    void Set(unsigned index, const THandler& handler);

    std::vector<TSlot> m_slots; ///< by rising index
};

/// Null when there is none, and always for 0 and for registered messages.
const THandler* FindDynamicHandler(const THandlerTable& table, unsigned index);
const THandler* ObjectHandler(const TMessageTarget& object, unsigned index);

/// Runs the object's handler and answers true; false when it has none, or for a null object.
bool CallDynamicHandler(TMessageTarget* object, gui::TMessage& message, unsigned index);

/// The same with the table of one of the object's bases, so that handlers of classes below that are passed over.
bool CallInheritedHandler(TMessageTarget& object, gui::TMessage& message, const THandlerTable& table, unsigned index);

} // namespace qor::window
