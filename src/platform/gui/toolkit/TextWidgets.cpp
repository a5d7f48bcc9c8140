#include "platform/gui/toolkit/TextWidgets.h"

#include "platform/gui/toolkit/Convert.h"

#include <QLineEdit>

namespace qor::gui {

void ShowLineText(QLineEdit& edit, std::string_view text, int maxLength)
{
    constexpr int Unlimited = 32767;
    const int limit = maxLength > 0 ? std::max(maxLength, static_cast<int>(text.size())) : Unlimited;
    if (edit.maxLength() != limit)
        edit.setMaxLength(limit);
    if (SameContents(edit.text(), text))
        return;
    edit.setText(QtText(text));
    edit.setCursorPosition(0);
}

std::string TakeTypedText(QLineEdit& edit, TCharCase charCase)
{
    const std::string typed = SuiteText(edit.text());
    if (charCase == TCharCase::Normal)
        return typed;
    const std::string text = charCase == TCharCase::Upper ? system::AnsiUpperCase(typed) : system::AnsiLowerCase(typed);
    if (const int caret = edit.cursorPosition(); text != typed) {
        const QSignalBlocker quiet(edit);
        edit.setText(QtText(text));
        edit.setCursorPosition(caret);
    }
    return text;
}

int SelectionStart(const QLineEdit& edit)
{
    return edit.hasSelectedText() ? edit.selectionStart() : edit.cursorPosition();
}

bool HandleClipboardKey(TControl& control, const TMessage& message)
{
    constexpr TShiftState Ctrl{.Ctrl = true}, Shift{.Shift = true};
    static constexpr TAccelerator Keys[] = {{'X', Ctrl, WM_CUT},        {'C', Ctrl, WM_COPY},
                                            {'V', Ctrl, WM_PASTE},      {VK_DELETE, Shift, WM_CUT},
                                            {VK_INSERT, Ctrl, WM_COPY}, {VK_INSERT, Shift, WM_PASTE}};
    for (const TAccelerator& key : Keys) {
        if (message.Msg == WM_KEYDOWN && message.WParam == static_cast<WPARAM>(key.Key) &&
            GetShiftState() == key.Modifiers) {
            control.Perform(static_cast<unsigned>(key.Command));
            return true;
        }
    }
    return false;
}

std::string WithoutCr(std::string_view text)
{
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i)
        if (!text.substr(i).starts_with("\r\n"))
            result += text[i] == '\r' ? '\n' : text[i];
    return result;
}

std::string WithCrLf(std::string_view text)
{
    std::string result;
    for (const char character : WithoutCr(text)) {
        if (character == '\n')
            result += '\r';
        result += character;
    }
    return result;
}

} // namespace qor::gui
