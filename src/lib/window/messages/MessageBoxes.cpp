#include "lib/window/messages/MessageBoxes.h"

#include "lib/core/ErrorBox.h"
#include "lib/window/Application.h"
#include "lib/window/messages/MessageDialog.h"

namespace qor::window {

using namespace gui;

namespace {

constexpr int FileErrorCaption = 8027, CannotSaveFile = 8141, CannotLoadFile = 8142;

TBoxOptions ButtonsFor(unsigned style)
{
    switch (style & MB_TYPEMASK) {
    case MB_OK:
        return {Box::OK};
    case MB_OKCANCEL:
        return {Box::OK, Box::Cancel};
    case MB_ABORTRETRYIGNORE:
        return {Box::Abort, Box::Retry, Box::Ignore};
    case MB_YESNOCANCEL:
        return {Box::Yes, Box::No, Box::Cancel};
    case MB_YESNO:
        return {Box::Yes, Box::No};
    case MB_RETRYCANCEL:
        return {Box::Retry, Box::Cancel};
    default:
        return {};
    }
}

/// 0 when the style names no icon.
int IconFor(unsigned style)
{
    switch (style & MB_ICONMASK) {
    case MB_ICONHAND:
        return Box::Error;
    case MB_ICONQUESTION:
        return Box::Question;
    case MB_ICONEXCLAMATION:
        return Box::Warning;
    case MB_ICONASTERISK:
        return Box::Information;
    default:
        return 0;
    }
}

} // namespace

void QorMsgBoxStartup()
{
    core::MessageBoxProc = [](std::uint32_t owner, std::string_view text, std::string_view caption, unsigned style) {
        return MessageBoxAdapter(HWND{owner}, text, caption, style);
    };
}

int QorMessageBox(HWND owner, std::string_view text, std::string_view caption, const TBoxOptions& options,
                  int helpContext, std::string_view answerKey)
{
    try {
        TMessageDialog dialog(owner ? owner : DefaultOwnerHook({}), text, caption);
        dialog.ApplyOptions(options);
        if (helpContext != 0)
            dialog.AddHelpButton(helpContext);
        dialog.SetAnswerKey(answerKey);
        return dialog.ExecuteModal();
    } catch (const std::exception&) {
        return Box::Failed;
    }
}

int MessageDialog(HWND owner, std::string_view text, std::string_view caption, const TBoxOptions& options)
{
    return QorMessageBox(owner, text, caption, options, 0, {});
}

int MessageDialogWithKey(std::string_view text, std::string_view caption, const TBoxOptions& options,
                         std::string_view answerKey, int helpContext)
{
    return QorMessageBox({}, text, caption, options, helpContext, answerKey);
}

TBoxOptions BoxOptionsFromStyle(unsigned style)
{
    TBoxOptions options = ButtonsFor(style);
    const unsigned defaultBits = style & MB_DEFMASK;
    const std::size_t defaultButton = defaultBits <= MB_DEFBUTTON4 ? defaultBits / MB_DEFBUTTON2 : 0;
    if (defaultButton < options.size())
        options[defaultButton] |= Box::Default;
    if (const int icon = IconFor(style))
        options.push_back(icon);
    if ((style & MB_TOPMOST) || (style & MB_MODEMASK) == MB_SYSTEMMODAL)
        options.push_back(Box::Topmost);
    return options;
}

int MessageBoxAdapter(HWND owner, std::string_view text, std::string_view caption, unsigned style)
{
    const int code = MessageDialog(owner, text, caption, BoxOptionsFromStyle(style));
    return code < 0 ? code : TMessageDialog::GetWinButtonID(code);
}

int ShowMessageBox(HWND owner, const core::TTextOrId& caption, const core::TTextOrId& text, unsigned style,
                   std::string_view insert)
{
    const auto filled = [insert](const core::TTextOrId& pattern) {
        return core::ReplaceSubstring(pattern.Text(), "%s", insert);
    };
    return core::MessageBoxProc((owner ? owner : MainWindowHandle()).Value, filled(text), filled(caption),
                                LOWORD(style) | MB_TASKMODAL);
}

int InfoMessageBox(HWND owner, const core::TTextOrId& caption, const core::TTextOrId& text, std::string_view insert)
{
    return ShowMessageBox(owner, caption, text, MB_ICONASTERISK, insert);
}

int WarningMessageBox(HWND owner, const core::TTextOrId& caption, const core::TTextOrId& text, std::string_view insert)
{
    return ShowMessageBox(owner, caption, text, MB_ICONEXCLAMATION, insert);
}

int ErrorMessageBox(HWND owner, const core::TTextOrId& caption, const core::TTextOrId& text, std::string_view insert)
{
    return ShowMessageBox(owner, caption, text, MB_ICONHAND, insert);
}

void LoadFileErrorBox(std::string_view fileName)
{
    ErrorMessageBox({}, FileErrorCaption, CannotLoadFile, system::FromUtf8(fileName));
}

void SaveFileErrorBox(std::string_view fileName)
{
    ErrorMessageBox({}, FileErrorCaption, CannotSaveFile, system::FromUtf8(fileName));
}

} // namespace qor::window
