#pragma once

// What the widgets of edits, memos and combo boxes share.

#include "platform/gui/TextControls.h"

class QLineEdit;

namespace qor::gui {

/// Leaves the caret alone when the text is the one shown.
void ShowLineText(QLineEdit& edit, std::string_view text, int maxLength);

/// The text that the user has typed, after bringing the widget into the wanted case.
std::string TakeTypedText(QLineEdit& edit, TCharCase charCase);

int SelectionStart(const QLineEdit& edit);

/// Sends WM_CUT, WM_COPY or WM_PASTE for their keys, so that a subclass has one place to check them.
bool HandleClipboardKey(TControl& control, const TMessage& message);

std::string WithCrLf(std::string_view text);
std::string WithoutCr(std::string_view text);

} // namespace qor::gui
