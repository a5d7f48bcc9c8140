#include "platform/gui/toolkit/Input.h"

#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"
#include "platform/gui/toolkit/Peer.h"
#include "platform/gui/toolkit/Toolkit.h"
#include "platform/gui/toolkit/TopLevel.h"
#include "platform/gui/toolkit/WidgetEvents.h"

#include <QAbstractButton>
#include <QApplication>
#include <QKeyEvent>
#include <QMenuBar>
#include <QTimer>

#include <algorithm>
#include <atomic>
#include <bitset>
#include <deque>
#include <optional>

namespace qor::gui {
namespace {

using TKeyStates = std::bitset<256>;

constexpr int KeyIsDown = -128;
constexpr LPARAM KeyReleaseBit = 0x80000000;
constexpr std::size_t KeptInputs = 32;
constexpr int RepeatWaitMs = 20;

struct TInput
{
    std::uint32_t Id = 0;
    MSG Message; ///< addressed to the window that Qt chose
    TKeyStates Keys;
    char Character = 0;
    bool Announced = false; ///< its window has had the chance to become active
    QPointer<QWidget> Receiver;
    std::shared_ptr<QEvent> Event;
};

struct TInputState
{
    std::deque<TInput> Waiting;
    std::deque<TInput> Taken;
    std::optional<TInput> HeldRelease; ///< see `HoldRelease`
    std::uint32_t LastId = 0;
    std::uint32_t Current = 0;
    TKeyStates KeysNow;
    TKeyStates KeysAtMessage;
    std::atomic<TPoint> Mouse;
    HWND Hovered;
    bool KeyboardInUse = false;
};

TInputState& State()
{
    return Immortal<TInputState>();
}

bool IsKeyMessage(unsigned message)
{
    return message >= WM_KEYFIRST && message <= WM_KEYLAST;
}

bool IsDoubleClick(unsigned message)
{
    return message == WM_LBUTTONDBLCLK || message == WM_RBUTTONDBLCLK || message == WM_MBUTTONDBLCLK;
}

bool IsPress(unsigned message)
{
    return message == WM_LBUTTONDOWN || message == WM_RBUTTONDOWN || message == WM_MBUTTONDOWN ||
           IsDoubleClick(message);
}

const TInput* FindTaken(std::uint32_t id)
{
    const auto found = std::ranges::find(State().Taken, id, &TInput::Id);
    return found == State().Taken.end() ? nullptr : &*found;
}

void NoteModifiers(Qt::KeyboardModifiers modifiers)
{
    State().KeysNow[VK_SHIFT] = modifiers.testFlag(Qt::ShiftModifier);
    State().KeysNow[VK_CONTROL] = modifiers.testFlag(Qt::ControlModifier);
    State().KeysNow[VK_MENU] = modifiers.testFlag(Qt::AltModifier);
}

void NoteButtons(Qt::MouseButtons buttons)
{
    State().KeysNow[VK_LBUTTON] = buttons.testFlag(Qt::LeftButton);
    State().KeysNow[VK_RBUTTON] = buttons.testFlag(Qt::RightButton);
    State().KeysNow[VK_MBUTTON] = buttons.testFlag(Qt::MiddleButton);
}

int MouseKeyFlags(const TKeyStates& keys)
{
    return (keys[VK_LBUTTON] ? MK_LBUTTON : 0) | (keys[VK_RBUTTON] ? MK_RBUTTON : 0) |
           (keys[VK_MBUTTON] ? MK_MBUTTON : 0) | (keys[VK_SHIFT] ? MK_SHIFT : 0) | (keys[VK_CONTROL] ? MK_CONTROL : 0);
}

void PassHeldRelease()
{
    if (auto release = std::exchange(State().HeldRelease, std::nullopt)) {
        State().Waiting.push_back(std::move(*release));
        NoteArrival();
    }
}

// X11 repeats a key as a release and a press with one time. Qt sees that only if the press is already in its queue,
// which on a busy machine it often is not. So the release just queued waits a moment for such a press.
void HoldRelease()
{
    auto& state = State();
    state.HeldRelease = std::move(state.Waiting.back());
    state.Waiting.pop_back();
    QTimer::singleShot(RepeatWaitMs, qApp, [id = state.HeldRelease->Id] {
        if (State().HeldRelease && State().HeldRelease->Id == id)
            PassHeldRelease();
    });
}

bool CancelsHeldRelease(const QKeyEvent& press)
{
    auto& held = State().HeldRelease;
    const auto* release = held ? static_cast<const QKeyEvent*>(held->Event.get()) : nullptr;
    if (!release || release->nativeScanCode() != press.nativeScanCode() || release->timestamp() != press.timestamp())
        return false;
    held.reset();
    return true;
}

void Enqueue(MSG message, QWidget& receiver, const QEvent* event, char character = 0)
{
    auto& state = State();
    PassHeldRelease();
    if (message.Msg == WM_MOUSEMOVE && !state.Waiting.empty() && state.Waiting.back().Message.Msg == WM_MOUSEMOVE)
        state.Waiting.pop_back();
    message.Input = ++state.LastId;
    state.Waiting.push_back({message.Input, message, state.KeysNow, character, false, &receiver,
                             std::shared_ptr<QEvent>(event ? event->clone() : nullptr)});
    NoteArrival();
}

void QueueKey(HWND window, QWidget& receiver, const QKeyEvent& event)
{
    const bool press = event.type() == QEvent::KeyPress;
    const int key = VirtualKeyOf(event);
    if (!key || (!press && event.isAutoRepeat()))
        return;
    const TKeyStates& keys = State().KeysNow;
    const bool system = ((keys[VK_MENU] || key == VK_MENU) && !keys[VK_CONTROL]) || key == VK_F10;
    const unsigned message = (system ? WM_SYSKEYDOWN : WM_KEYDOWN) + (press ? 0 : 1);
    const bool wasDown = !press || event.isAutoRepeat() || CancelsHeldRelease(event);
    const LPARAM flags =
        1 | (keys[VK_MENU] ? KeyAltBit : 0) | (wasDown ? KeyRepeatBit : 0) | (press ? 0 : KeyReleaseBit);
    Enqueue(MakeMessage(window, message, key, flags), receiver, &event, press ? CharacterOf(event) : '\0');
    if (!press)
        HoldRelease();
}

/// Composed characters, such as an accent followed by a letter.
void QueueText(HWND window, QWidget& receiver, const QString& text)
{
    for (const QChar character : text)
        if (const auto code = system::FromUnicode(character.unicode()))
            Enqueue(MakeMessage(window, WM_CHAR, static_cast<unsigned char>(*code), 1), receiver, nullptr);
}

unsigned MouseMessageOf(const QSinglePointEvent& event)
{
    constexpr unsigned Release = WM_LBUTTONUP - WM_LBUTTONDOWN, DoubleClick = WM_LBUTTONDBLCLK - WM_LBUTTONDOWN;
    if (event.type() == QEvent::MouseMove)
        return WM_MOUSEMOVE;
    if (event.type() == QEvent::Wheel)
        return WM_MOUSEWHEEL;
    const unsigned press = event.button() == Qt::LeftButton     ? WM_LBUTTONDOWN
                           : event.button() == Qt::RightButton  ? WM_RBUTTONDOWN
                           : event.button() == Qt::MiddleButton ? WM_MBUTTONDOWN
                                                                : WM_NULL;
    if (press == WM_NULL || event.type() == QEvent::MouseButtonPress)
        return press;
    return press + (event.type() == QEvent::MouseButtonRelease ? Release : DoubleClick);
}

void QueueMouse(HWND window, QWidget& receiver, const QSinglePointEvent& event)
{
    const unsigned message = MouseMessageOf(event);
    const int turn = message == WM_MOUSEWHEEL ? static_cast<const QWheelEvent&>(event).angleDelta().y() : 0;
    if (message == WM_NULL || (message == WM_MOUSEWHEEL && turn == 0))
        return;

    // By way of the client area, so that a click is exact even while the window manager's word on our place is stale.
    const QPoint inClient = PeerOf(window)->Client().mapFromGlobal(receiver.mapToGlobal(event.position().toPoint()));
    State().Mouse = ClientToScreen(window, SuitePoint(inClient));
    Enqueue(MakeMessage(window, message, MAKEWPARAM(MouseKeyFlags(State().KeysNow), turn)), receiver, &event);
}

void SetHovered(HWND window)
{
    const HWND left = std::exchange(State().Hovered, window);
    if (left == window)
        return;
    SendMessage(left, CM_MOUSELEAVE);
    SendMessage(window, CM_MOUSEENTER);
}

/// Keeps track of every key and button, whoever the event is for.
void NoteKeys(const QEvent& event)
{
    if (event.type() == QEvent::KeyPress || event.type() == QEvent::KeyRelease) {
        const auto& key = static_cast<const QKeyEvent&>(event);
        NoteModifiers(key.modifiers());
        if (!key.isAutoRepeat())
            State().KeysNow[VirtualKeyOf(key)] = event.type() == QEvent::KeyPress;
    } else if (event.isSinglePointEvent()) {
        const auto& mouse = static_cast<const QSinglePointEvent&>(event);
        NoteModifiers(mouse.modifiers());
        NoteButtons(mouse.buttons());
    }
}

/// Menu bars and the scroll bars of a window work by themselves.
bool IsFramePart(HWND window, const QWidget& receiver)
{
    TPeer& peer = *PeerOf(window);
    return peer.AsCanvas() && &receiver != &peer.Client() && IsWindowEnabled(GetTopLevelWindow(window));
}

class TInputFilter : public QObject
{
public:
    bool eventFilter(QObject* object, QEvent* event) override
    {
        if (event->type() == QEvent::ApplicationDeactivate)
            State().KeysNow.reset();
        if (!object->isWidgetType())
            return false;
        auto& receiver = static_cast<QWidget&>(*object);
        if (event->spontaneous() && event->type() != QEvent::Enter)
            NoteKeys(*event);
        const HWND window = WindowOfWidget(object);
        if (!PeerOf(window))
            return false;
        if (QApplication::activePopupWidget() || !HoldBack(window, receiver, *event))
            return HandleWidgetEvent(window, receiver, *event);
        event->accept();
        return true;
    }

private:
    static bool HoldBack(HWND window, QWidget& receiver, const QEvent& event)
    {
        const bool inMenuBar = qobject_cast<QMenuBar*>(&receiver);
        switch (event.type()) {
        case QEvent::ShortcutOverride: // accepting it switches Qt's own mnemonics off
            return !inMenuBar;
        case QEvent::InputMethod:
            QueueText(window, receiver, static_cast<const QInputMethodEvent&>(event).commitString());
            return true;
        case QEvent::KeyPress:
        case QEvent::KeyRelease:
            if (!event.spontaneous() || inMenuBar)
                return false;
            QueueKey(window, receiver, static_cast<const QKeyEvent&>(event));
            return true;
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonRelease:
        case QEvent::MouseButtonDblClick:
        case QEvent::MouseMove:
        case QEvent::Wheel:
            if (!event.spontaneous() || (!GetCapture() && IsFramePart(window, receiver)))
                return false;
            QueueMouse(window, receiver, static_cast<const QSinglePointEvent&>(event));
            return true;
        case QEvent::Leave:
            DeferFor(window, [window] {
                if (State().Hovered == window && !GetCapture() && !PeerOf(window)->Client().underMouse())
                    SetHovered({});
            });
            return false;
        default:
            return false;
        }
    }
};

/// The window itself, or the parent of the outermost disabled window around it.
HWND EnabledWindowAround(HWND window)
{
    TControl* target = FindControl(window);
    for (TControl* control = target; control; control = control->Parent())
        if (!control->Enabled())
            target = control->Parent();
    return target ? target->ExistingHandle() : HWND{};
}

HWND MouseTarget(const MSG& message)
{
    if (const HWND capture = GetCapture())
        return capture;

    // Qt keeps sending to the widget that was pressed; a self-painted window gets that only by capturing.
    HWND window = message.Window;
    const bool held =
        (message.WParam & (MK_LBUTTON | MK_RBUTTON)) || message.Msg == WM_LBUTTONUP || message.Msg == WM_RBUTTONUP;
    if (TPeer* peer = PeerOf(window); held && !IsPress(message.Msg) && (!peer || peer->AsCanvas()))
        window = WindowFromPoint(message.Cursor);
    return EnabledWindowAround(window);
}

/// Chooses the window at the time that the message is taken, since capture and focus change while it waits.
MSG Address(MSG message)
{
    if (IsKeyMessage(message.Msg)) {
        message.Window = EnabledWindowAround(GetFocus() ? GetFocus() : GetActiveWindow());
        return message;
    }
    message.Window = MouseTarget(message);
    const TPeer* peer = PeerOf(message.Window);
    if (!peer)
        return message;
    if (IsDoubleClick(message.Msg) && !(peer->Params.WindowClass.Style & CS_DBLCLKS))
        message.Msg -= WM_LBUTTONDBLCLK - WM_LBUTTONDOWN;
    message.LParam =
        ToParam(message.Msg == WM_MOUSEWHEEL ? message.Cursor : ScreenToClient(message.Window, message.Cursor));
    return message;
}

/// Turns a press on what the window calls its caption into the message for that.
void ApplyHitTest(MSG& message)
{
    const bool counts =
        message.Msg == WM_LBUTTONDOWN || message.Msg == WM_LBUTTONDBLCLK || message.Msg == WM_RBUTTONDOWN;
    if (!counts || GetCapture() || SendMessage(message.Window, WM_NCHITTEST, 0, ToParam(message.Cursor)) != HTCAPTION)
        return;
    message.Msg -= WM_LBUTTONDOWN - WM_NCLBUTTONDOWN;
    message.WParam = HTCAPTION;
    message.LParam = ToParam(message.Cursor);
}

void Deliver(TInput input, MSG& message)
{
    auto& state = State();
    state.KeysAtMessage = input.Keys;
    state.KeyboardInUse = IsKeyMessage(message.Msg);
    state.Taken.push_back(std::move(input));
    if (state.Taken.size() > KeptInputs)
        state.Taken.pop_front();
    if (state.KeyboardInUse)
        return;
    SetHovered(message.Window);
    if (!GetCapture())
        SendMessage(message.Window, WM_SETCURSOR, message.Window.Value,
                    MAKELPARAM(HTCLIENT, static_cast<int>(message.Msg)));
    ApplyHitTest(message);
}

void SendToWidget(QWidget& widget, QEvent& event)
{
    QCoreApplication::sendEvent(&widget, &event);
    RunDeferredCalls();
}

} // namespace

void WatchInput()
{
    QCoreApplication::instance()->installEventFilter(&Immortal<TInputFilter>());
    WatchActivation();
}

bool TakeInput(MSG& message, const TMessageFilter& filter, bool remove)
{
    auto& waiting = State().Waiting;
    for (std::size_t i = 0; i < waiting.size();) {
        const MSG raw = waiting[i].Message;
        const bool activates = IsPress(raw.Msg) ? !GetCapture() : IsKeyMessage(raw.Msg) && !GetActiveWindow();
        if (!std::exchange(waiting[i].Announced, true) && activates) {
            ActivateByUser(GetTopLevelWindow(raw.Window));
            continue;
        }
        const MSG addressed = Address(raw);
        if (addressed.Window && !filter.Accepts(addressed)) {
            ++i;
            continue;
        }
        if (addressed.Window) {
            message = addressed;
            if (!remove)
                return true;
        }
        TInput input = std::move(waiting[i]);
        waiting.erase(waiting.begin() + static_cast<std::ptrdiff_t>(i));
        if (addressed.Window) {
            Deliver(std::move(input), message);
            return true;
        }
        State().KeysAtMessage = input.Keys;
    }
    if (waiting.empty())
        State().KeysAtMessage = State().KeysNow;
    return false;
}

TPoint LastMousePosition()
{
    return State().Mouse;
}

HWND HoveredWindow()
{
    return State().Hovered;
}

bool KeyboardInUse()
{
    return State().KeyboardInUse;
}

TCurrentInput::TCurrentInput(std::uint32_t input) : m_outer(std::exchange(State().Current, input)) {}

TCurrentInput::~TCurrentInput()
{
    State().Current = m_outer;
}

void ReplayInput(HWND window, const TMessage& message)
{
    const TPeer* peer = PeerOf(window);
    if (!peer)
        return;
    QWidget& widget = peer->Widget();
    const bool isButton = qobject_cast<QAbstractButton*>(&widget);
    const auto types = [isButton](char character) { return static_cast<unsigned char>(character) >= ' ' && !isButton; };

    // Typing goes by WM_CHAR, which handlers may have changed or dropped; all other keys go by their own event.
    if (message.Msg == WM_CHAR) {
        const auto character = static_cast<char>(message.WParam);
        QKeyEvent typed(QEvent::KeyPress, character == ' ' ? Qt::Key_Space : 0, Qt::NoModifier,
                        QChar(system::ToUnicode(character)));
        if (types(character))
            SendToWidget(widget, typed);
        return;
    }
    const TInput* input = FindTaken(State().Current);
    if (!input || !input->Event || IsKeyMessage(input->Message.Msg) != IsKeyMessage(message.Msg))
        return;
    const auto event = input->Event;
    if (IsKeyMessage(message.Msg)) {
        if (!types(input->Character) && input->Message.WParam == message.WParam)
            SendToWidget(widget, *event);
    } else if (WindowOfWidget(input->Receiver) == window) {
        SendToWidget(*input->Receiver, *event);
    }
}

bool TranslateMessage(const MSG& message)
{
    const TInput* input =
        message.Msg == WM_KEYDOWN || message.Msg == WM_SYSKEYDOWN ? FindTaken(message.Input) : nullptr;
    if (!input || !input->Character)
        return false;
    return PostMessage(message.Window, message.Msg == WM_KEYDOWN ? WM_CHAR : WM_SYSCHAR,
                       static_cast<unsigned char>(input->Character), message.LParam);
}

int GetKeyState(int key)
{
    return State().KeysAtMessage[static_cast<unsigned char>(key)] ? KeyIsDown : 0;
}

int GetAsyncKeyState(int key)
{
    if (IsInterfaceThread()) {
        RunToolkit();
        // Shift may have gone down while another program had the keyboard.
        if (key == VK_SHIFT && QGuiApplication::queryKeyboardModifiers().testFlag(Qt::ShiftModifier))
            return KeyIsDown;
    }
    return State().KeysNow[static_cast<unsigned char>(key)] ? KeyIsDown : 0;
}

} // namespace qor::gui
