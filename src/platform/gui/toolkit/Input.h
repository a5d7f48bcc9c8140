#pragma once

// Keys and the mouse. Qt's events are held back and queued as messages; a standard control gets its event when the
// message reaches the default handling.

#include "platform/gui/toolkit/Queue.h"

class QKeyEvent;

namespace qor::gui {

void WatchInput();

bool TakeInput(MSG& message, const TMessageFilter& filter, bool remove);
TPoint LastMousePosition();

/// The last window that the mouse was over.
HWND HoveredWindow();

/// Whether the last input was a key, not the mouse.
bool KeyboardInUse();

/// Names the event whose message is being dispatched.
class TCurrentInput
{
public:
    explicit TCurrentInput(std::uint32_t input);
    ~TCurrentInput();

private:
    std::uint32_t m_outer = 0;
};

/// Hands a standard control's widget the event behind a key or mouse message.
void ReplayInput(HWND window, const TMessage& message);

/// 0 for a key that has no code.
int VirtualKeyOf(const QKeyEvent& event);

/// The Windows-1252 character that the key types, or 0.
char CharacterOf(const QKeyEvent& event);

} // namespace qor::gui
