#pragma once

// The inner side of the message queue.

#include "platform/gui/Messages.h"

#include <functional>

namespace qor::gui {

/// Runs a call as soon as Qt has returned, ahead of all messages.
void Defer(std::function<void()> call);
void DeferFor(HWND window, std::function<void()> call);
void RunDeferredCalls();

/// How many have run so far.
std::uint64_t DeferredCallCount();

/// Something new is there for the next PeekMessage.
void NoteArrival();

/// Sleeps through the toolkit's own doings, until a message is due or the time, unless negative, has passed.
void WaitForArrival(int milliseconds);

void RequestPaint(HWND window);
void CancelPaint(HWND window);

/// Drops the timers and the pending paint of a window that ends.
void ForgetQueuedWork(HWND window);

struct TMessageFilter
{
    HWND Window;
    unsigned First = 0;
    unsigned Last = 0;

    bool Accepts(const MSG& message) const;
};

/// A message stamped with the time and the place of the mouse.
MSG MakeMessage(HWND window, unsigned message, WPARAM wParam = 0, LPARAM lParam = 0);

/// Dispatches messages, without the application's hooks, for as long as one of Qt's own windows is open.
void PumpWhile(const std::function<bool()>& open);

} // namespace qor::gui
