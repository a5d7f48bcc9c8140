#include "lib/window/TitledBoxes.h"

#include "lib/core/ErrorBox.h"
#include "lib/window/Application.h"
#include "lib/window/WindowHelpers.h"
#include "platform/gui/Application.h"
#include "platform/gui/CommonDialogs.h"

namespace qor::window {

using namespace gui;
using core::TTextOrId;

namespace {

constexpr std::size_t MaxResourceLength = 255;
constexpr std::size_t MaxTitleLength = 253;

int TitledBox(const TTextOrId& text, const TTextOrId& insert, unsigned style)
{
    const TTextOrId message = insert.IsNull() ? text : TTextOrId(FormatTextOrResource(text, insert));
    return MessageBoxTextOrResource(message, MainWindowTitle(), style);
}

} // namespace

std::optional<std::string> TextOrResource(const TTextOrId& text)
{
    if (!text.IsId())
        return text.Text();
    const std::string loaded = system::LoadString(system::ThisModule(), text.Id());
    return loaded.empty() ? std::nullopt : std::optional(loaded.substr(0, MaxResourceLength));
}

std::string FormatTextOrResource(const TTextOrId& format, const TTextOrId& argument)
{
    constexpr std::string_view Placeholder = "%s";
    std::string text = TextOrResource(format).value_or("");
    if (const std::size_t at = text.find(Placeholder); at != text.npos)
        text.replace(at, Placeholder.size(), TextOrResource(argument).value_or(""));
    return text;
}

int MessageBoxTextOrResource(const TTextOrId& text, const TTextOrId& caption, unsigned style)
{
    const HWND owner = DefaultOwnerHook(ControlHandle(Application().MainForm()));
    return core::MessageBoxProc(owner.Value, TextOrResource(text).value_or(""), TextOrResource(caption).value_or(""),
                                style | MB_TASKMODAL);
}

std::string MainWindowTitle()
{
    const TForm* mainForm = Application().MainForm();
    const std::string text = mainForm ? mainForm->Text().substr(0, MaxTitleLength) : std::string();
    const std::size_t hyphen = text.find('-');
    return hyphen == text.npos ? text : text.substr(0, std::max<std::size_t>(hyphen, 1) - 1);
}

bool ErrorBox(const TTextOrId& text, const TTextOrId& insert)
{
    return TitledBox(text, insert, MB_ICONHAND | MB_OK) == IDOK;
}

bool YesNoBox(const TTextOrId& text, const TTextOrId& insert)
{
    return TitledBox(text, insert, MB_ICONQUESTION | MB_YESNO) == IDYES;
}

int YesNoCancelBox(const TTextOrId& text, const TTextOrId& insert)
{
    return TitledBox(text, insert, MB_ICONQUESTION | MB_YESNOCANCEL);
}

} // namespace qor::window
