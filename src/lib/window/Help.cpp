#include "lib/window/Help.h"

#include "lib/window/Application.h"
#include "lib/window/ProgramFiles.h"
#include "lib/window/WindowHelpers.h"
#include "platform/gui/Application.h"
#include "platform/gui/Help.h"

namespace qor::window {

using namespace gui;

namespace {

struct THelpState
{
    std::string File;
    std::string SecondaryFile;
    int Context = 0;
    bool InSecondaryFile = false;
} help;

HWND HelpOwner(const TControl* control)
{
    if (const HWND window = ControlHandle(control))
        return window;
    if (OWLApplication() && OWLApplication()->GetMainWindow())
        return OWLApplication()->GetMainWindow()->Handle();
    return Application().Handle();
}

} // namespace

const std::string& GetHelpFileName()
{
    return help.File;
}

void SetHelpFileName(std::string_view name)
{
    help.File = std::string{name};
    // The forms library is shared by the process, so a library keeps its file to itself.
    if (system::ThisModule() == system::ProgramModule())
        Application().HelpFile = help.File;
}

void SetSecondaryHelpFile(std::string_view name)
{
    help.SecondaryFile = name;
}

void SetHelpContext(int context)
{
    help.Context = context;
    help.InSecondaryFile = false;
}

void SetSecondaryHelpContext(int context)
{
    help.Context = context;
    help.InSecondaryFile = true;
}

int GetHelpContext()
{
    return help.Context;
}

bool UsesSecondaryHelpFile()
{
    return help.InSecondaryFile;
}

bool ShowHelp(const TControl* control, std::string_view file, int context, std::string_view windowName)
{
    switch (context) {
    case HelpFinderContext:
        return ShowHelpCommand(control, file, HELP_FINDER, windowName);
    case HelpKeywordContext:
        return ShowHelpCommand(control, file, HELP_KEY, windowName, ToParam(""));
    default:
        return ShowHelpCommand(control, file, HELP_CONTEXT, windowName, context);
    }
}

bool ShowHelpTopic(const TControl* control, int context, std::string_view windowName)
{
    return ShowHelp(control, help.File, context, windowName);
}

bool ShowCurrentHelp()
{
    return ShowHelp(nullptr, help.InSecondaryFile ? help.SecondaryFile : help.File, help.Context);
}

bool ShowHelpCommand(const TControl* control, std::string_view file, unsigned command, std::string_view windowName,
                     std::uintptr_t data)
{
    if (file.empty() && command != HELP_HELPONHELP)
        return false;

    std::string path;
    if (!file.empty()) {
        path = ProgramDirectory().append(file);
        if (!windowName.empty())
            path.append(">").append(windowName);
    }
    return WinHelp(HelpOwner(control), path, command, data);
}

} // namespace qor::window
