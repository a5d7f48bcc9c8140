#include "host/CloseAll.h"

#include "host/Package.h"
#include "host/Waiting.h"
#include "lib/core/ErrorBox.h"
#include "platform/gui/CommonDialogs.h"
#include "platform/gui/MessageQueue.h"

namespace qor::host {
namespace {

constexpr int MaxPasses = 100;
constexpr std::uint32_t SearchMilliseconds = 5000;
constexpr std::uint32_t CloseMilliseconds = 180000;

void Warn(std::string_view text, std::string_view caption)
{
    core::MessageBoxProc(0, text, caption, gui::MB_ICONEXCLAMATION | gui::MB_SYSTEMMODAL);
}

/// Between the end of one program and the activation of the next, a search finds nothing for a moment.
TProgramRef Search(const TQorPackage& package, const std::function<TProgramRef()>& find)
{
    TProgramRef found;
    WaitUntil(SearchMilliseconds, [&] { return (found = find()) || !package.AnyAlive(); });
    return found;
}

TProgramRef NextActive(const TQorPackage& package)
{
    return Search(package, [&] {
        const TProgramRef active = package.FindProgram(package.Active.Program);
        return active && active->IsAlive() ? active : nullptr;
    });
}

/// Waits until the target has gone, or has passed the screen on to a program that does not work for it.
bool WaitForClose(const TQorPackage& package, TProgramRef program, const TProgramRef& target)
{
    TProgramId lastActive = package.Active.Program;
    return WaitUntil(CloseMilliseconds, [&] {
        if (package.CloseAllCancelled || !target->IsRunning() || target->HasDied())
            return true;
        if (package.Active.Program != lastActive) {
            if (const TProgramRef active = NextActive(package))
                program = active;
            lastActive = package.Active.Program;
        }
        return package.ResolveCloseTarget(program) != target;
    });
}

} // namespace

bool CloseAllPrograms(TQorPackage& package)
{
    package.CloseAllCancelled = false;
    for (int pass = 0; pass < MaxPasses; ++pass) {
        const TProgramRef program = NextActive(package);
        const TProgramRef target =
            program ? Search(package, [&] { return package.ResolveCloseTarget(program); }) : nullptr;
        const gui::HWND window = target ? target->MainWindow() : gui::HWND();
        if (!window)
            break;
        gui::PostMessage(window, gui::WM_CLOSE);
        if (!WaitForClose(package, program, target)) {
            Warn("Close All cannot proceed due to timeout. There is no response from one of the programs. Try closing "
                 "the programs manually.",
                 "Timeout Occurred");
            return false;
        }
        if (package.CloseAllCancelled)
            return false;
    }
    if (!package.AnyAlive())
        return true;
    Warn("Difficulties emerged during the process of closing some of the programs. Try closing the programs manually.",
         "Close All Failed");
    return false;
}

} // namespace qor::host
