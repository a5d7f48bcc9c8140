#include "platform/gui/MessageQueue.h"

#include "platform/gui/Application.h"
#include "platform/gui/Control.h"
#include "platform/gui/Window.h"
#include "platform/gui/toolkit/ForeignWindows.h"
#include "platform/gui/toolkit/Input.h"
#include "platform/gui/toolkit/MenuWidgets.h"
#include "platform/gui/toolkit/Queue.h"
#include "platform/gui/toolkit/Toolkit.h"
#include "platform/system/CodePages.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <deque>
#include <future>
#include <mutex>
#include <set>

namespace qor::gui {
namespace {

using TClock = std::chrono::steady_clock;
using std::chrono::milliseconds;

constexpr unsigned ShortestInterval = 10;

struct TTimerEntry
{
    HWND Window; ///< none for a TTimer, whose address is then the id
    WPARAM Id = 0;
    milliseconds Interval{};
    TClock::time_point Due;
};

struct TQueue
{
    std::mutex Mutex; ///< guards what other threads reach: Posted, Calls and Quit
    std::deque<MSG> Posted;
    std::deque<std::function<void()>> Calls;
    std::optional<int> Quit;
    std::atomic<bool> Arrived = false;

    std::set<HWND> Unpainted;
    std::vector<TTimerEntry> Timers;
    TClock::time_point LastLook;
    std::uint64_t CallsRun = 0;
};

TQueue& Queue()
{
    return Immortal<TQueue>();
}

auto FindTimer(HWND window, WPARAM id)
{
    return std::ranges::find_if(Queue().Timers,
                                [&](const auto& timer) { return timer.Window == window && timer.Id == id; });
}

void StartTimer(HWND window, WPARAM id, unsigned interval)
{
    KillTimer(window, id);
    const milliseconds period{std::max(interval, ShortestInterval)};
    Queue().Timers.push_back({window, id, period, TClock::now() + period});
}

bool TakePosted(MSG& message, const TMessageFilter& filter, bool remove)
{
    auto& queue = Queue();
    const std::lock_guard lock(queue.Mutex);
    std::erase_if(queue.Posted, [](const MSG& posted) { return posted.Window && !FindControl(posted.Window); });
    const auto found = std::ranges::find_if(queue.Posted, [&](const MSG& posted) { return filter.Accepts(posted); });
    if (found != queue.Posted.end()) {
        message = *found;
        if (remove)
            queue.Posted.erase(found);
        return true;
    }
    if (!queue.Quit)
        return false;
    message = MakeMessage({}, WM_QUIT, static_cast<WPARAM>(*queue.Quit));
    if (remove)
        queue.Quit.reset();
    return true;
}

bool TakePaint(MSG& message, const TMessageFilter& filter, bool remove)
{
    for (const HWND window : Queue().Unpainted) {
        if (const MSG paint = MakeMessage(window, WM_PAINT); filter.Accepts(paint)) {
            message = paint;
            if (remove)
                CancelPaint(window);
            return true;
        }
    }
    return false;
}

bool TakeTimer(MSG& message, const TMessageFilter& filter, bool remove)
{
    const auto now = Queue().LastLook = TClock::now();
    TTimerEntry* oldest = nullptr;
    for (auto& timer : Queue().Timers) {
        const bool earlier = timer.Due <= (oldest ? oldest->Due : now);
        if (earlier && filter.Accepts(MakeMessage(timer.Window, WM_TIMER)))
            oldest = &timer;
    }
    if (!oldest)
        return false;
    message = MakeMessage(oldest->Window, WM_TIMER, oldest->Id);
    if (remove)
        oldest->Due = now + oldest->Interval;
    return true;
}

/// A timer that was due at the last look, and was left there, does not count.
TClock::time_point WakeTime(int limit)
{
    auto time = limit < 0 ? TClock::time_point::max() : TClock::now() + milliseconds(limit);
    for (const auto& timer : Queue().Timers)
        if (timer.Due > Queue().LastLook)
            time = std::min(time, timer.Due);
    return time;
}

/// False when there was no need to sleep.
bool SleepUntil(TClock::time_point time)
{
    const auto now = TClock::now();
    if (Queue().Arrived || time <= now)
        return false;
    SyncMenuBars();
    const bool endless = time == TClock::time_point::max();
    RunToolkit(endless ? -1 : static_cast<int>(std::chrono::ceil<milliseconds>(time - now).count()));
    return true;
}

void RunGuarded(const std::function<void()>& call)
{
    try {
        call();
    } catch (...) {
        Application().HandleException();
    }
}

} // namespace

bool TMessageFilter::Accepts(const MSG& message) const
{
    if ((First || Last) && (message.Msg < First || message.Msg > Last))
        return false;
    return !Window || message.Window == Window || IsChild(Window, message.Window);
}

MSG MakeMessage(HWND window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    const auto time = std::chrono::duration_cast<milliseconds>(TClock::now().time_since_epoch()).count();
    return {window, message, wParam, lParam, static_cast<std::uint32_t>(time), LastMousePosition()};
}

void NoteArrival()
{
    if (!Queue().Arrived.exchange(true))
        WakeToolkit();
}

void Defer(std::function<void()> call)
{
    {
        const std::lock_guard lock(Queue().Mutex);
        Queue().Calls.push_back(std::move(call));
    }
    NoteArrival();
}

void DeferFor(HWND window, std::function<void()> call)
{
    Defer([window, call = std::move(call)] {
        if (FindControl(window))
            call();
    });
}

void RunDeferredCalls()
{
    auto& queue = Queue();
    for (std::unique_lock lock(queue.Mutex); !queue.Calls.empty(); lock.lock()) {
        const auto call = std::move(queue.Calls.front());
        queue.Calls.pop_front();
        lock.unlock();
        ++queue.CallsRun;
        RunGuarded(call);
    }
}

std::uint64_t DeferredCallCount()
{
    return Queue().CallsRun;
}

void PostCall(std::function<void()> call)
{
    Defer(std::move(call));
}

void RequestPaint(HWND window)
{
    Queue().Unpainted.insert(window);
    NoteArrival();
}

void CancelPaint(HWND window)
{
    Queue().Unpainted.erase(window);
}

void ForgetQueuedWork(HWND window)
{
    CancelPaint(window);
    std::erase_if(Queue().Timers, [window](const auto& timer) { return timer.Window == window; });
}

LRESULT SendMessage(HWND window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (!IsInterfaceThread()) {
        std::promise<LRESULT> answer;
        Defer([&] { answer.set_value(SendMessage(window, message, wParam, lParam)); });
        return answer.get_future().get();
    }
    if (IsForeignWindow(window))
        return AskForeignWindow(TForeignRequest::Send, window, message, wParam, lParam);

    TMessage record{message, wParam, lParam, 0, window};
    if (TControl* control = FindControl(window))
        RunGuarded([&] { control->WndProc(record); });
    return record.Result;
}

bool PostMessage(HWND window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (IsForeignWindow(window))
        return PostToForeignWindow(window, message, wParam, lParam);
    if (window && IsInterfaceThread() && !FindControl(window))
        return false;
    {
        const std::lock_guard lock(Queue().Mutex);
        Queue().Posted.push_back(MakeMessage(window, message, wParam, lParam));
    }
    NoteArrival();
    return true;
}

void PostQuitMessage(int exitCode)
{
    {
        const std::lock_guard lock(Queue().Mutex);
        Queue().Quit = exitCode;
    }
    NoteArrival();
}

unsigned RegisterWindowMessage(std::string_view name)
{
    constexpr unsigned First = 0xC000, Count = 0x4000, Multiplier = 31;
    unsigned hash = 0;
    for (const unsigned char character : system::FoldCase(name))
        hash = hash * Multiplier + character;
    return First + hash % Count;
}

bool PeekMessage(MSG& message, HWND window, unsigned first, unsigned last, unsigned remove)
{
    const TMessageFilter filter{window, first, last};
    const bool take = remove & PM_REMOVE;
    const auto takeQueued = [&] {
        Queue().Arrived = false;
        RunDeferredCalls();
        return TakePosted(message, filter, take) || TakeInput(message, filter, take);
    };
    if (takeQueued())
        return true;
    SyncMenuBars();
    RunToolkit();
    return takeQueued() || TakePaint(message, filter, take) || TakeTimer(message, filter, take);
}

bool GetMessage(MSG& message, HWND window, unsigned first, unsigned last)
{
    while (!PeekMessage(message, window, first, last))
        WaitMessage();
    return message.Msg != WM_QUIT;
}

void WaitMessage(int milliseconds)
{
    SleepUntil(WakeTime(milliseconds));
}

void WaitForArrival(int milliseconds)
{
    const auto time = WakeTime(milliseconds);
    while (SleepUntil(std::min(time, WakeTime(-1))))
        continue;
}

LRESULT DispatchMessage(const MSG& message)
{
    if (message.Msg == WM_TIMER && !message.Window) {
        if (FindTimer({}, message.WParam) != Queue().Timers.end())
            RunGuarded([&] { PointerFromParam<TTimer>(message.WParam)->Fire(); });
        return 0;
    }
    const TCurrentInput current(message.Input);
    return SendMessage(message.Window, message.Msg, message.WParam, message.LParam);
}

void PumpWhile(const std::function<bool()>& open)
{
    for (MSG message; open();) {
        if (!PeekMessage(message)) {
            if (open())
                WaitMessage();
        } else if (message.Msg == WM_QUIT) {
            PostQuitMessage(static_cast<int>(message.WParam));
            return;
        } else {
            DispatchMessage(message);
        }
    }
}

WPARAM SetTimer(HWND window, WPARAM id, unsigned milliseconds)
{
    if (!FindControl(window))
        return 0;
    StartTimer(window, id, milliseconds);
    return id;
}

bool KillTimer(HWND window, WPARAM id)
{
    const auto found = FindTimer(window, id);
    if (found == Queue().Timers.end())
        return false;
    Queue().Timers.erase(found);
    return true;
}

TTimer::TTimer(std::function<void()> onTimer) : m_onTimer(std::move(onTimer)) {}

TTimer::~TTimer()
{
    Stop();
}

void TTimer::Start(unsigned milliseconds)
{
    StartTimer({}, ToParam(this), milliseconds);
}

void TTimer::Stop()
{
    KillTimer({}, ToParam(this));
}

bool TTimer::IsRunning() const
{
    return FindTimer({}, ToParam(this)) != Queue().Timers.end();
}

void TTimer::Fire() const
{
    // A copy, since the call may end the timer.
    const auto call = m_onTimer;
    call();
}

} // namespace qor::gui
