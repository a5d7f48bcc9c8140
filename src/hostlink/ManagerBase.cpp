#include "hostlink/ManagerBase.h"

#include "hostlink/HostInterfaces.h"
#include "hostlink/res/HostLink.rh"
#include "lib/core/CommandLine.h"
#include "lib/core/Exceptions.h"
#include "lib/window/TitledBoxes.h"
#include "lib/window/WindowHelpers.h"
#include "platform/gui/Application.h"
#include "platform/gui/CommonDialogs.h"
#include "platform/gui/Form.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Process.h"

namespace qor::hostlink {

using gui::HWND;
using window::MessageBoxTextOrResource;

namespace {

constexpr std::uint32_t LastWithoutRestoreWindow = 0x10101;
constexpr std::uint32_t LastWithoutVisibleWindow = 0x10102;
constexpr std::uint32_t InstallMilliseconds = 30000;
constexpr std::uint32_t PollMilliseconds = 2;

com::TRef<IBridgeonCom> ConnectToHost()
{
    try {
        auto host = com::QueryInterface<IBridgeonCom>(com::CoCreateInstance(BridgeonCom));
        if (!host)
            throw com::EOleError(com::E_NOINTERFACE, "Interface not supported");
        return host;
    } catch (const com::EOleError& error) {
        const std::string text = "Cannot establish connection with Bridgeon. Error : " + std::string(error.what());
        MessageBoxTextOrResource(text, "Fatal Error", gui::MB_ICONHAND);
        throw core::EFail(text);
    }
}

} // namespace

TQorManagerBase::TQorManagerBase(bool integrationOn, bool warnAboutOldHost)
    : m_host(ConnectToHost()), m_integrationOn(integrationOn)
{
    const bool answered = Attempt([&] { m_hostVersion = m_host->GetVersion(); });
    if (answered && warnAboutOldHost && !HostIsAbove(LastWithoutVisibleWindow))
        MessageBoxTextOrResource(
            "You have started a program supported by a later version of Bridgeon.exe than the one "
            "currently running. This might disable some of the program's integration capabilities.",
            "Warning", gui::MB_ICONEXCLAMATION);
}

std::string TQorManagerBase::GetHostLastError() const
{
    return AskOr(core::LoadStringRes(IDS_HOST_PROBLEM), [&] { return m_host->GetLastError(); });
}

com::TRef<IQorProgramCom> TQorManagerBase::GetProgramInterface(TProgramId program) const
{
    return AskOr<com::TRef<IQorProgramCom>>(
        nullptr, [&] { return com::AssumeInterface<IQorProgramCom>(m_host->GetProgramInterface(program)); });
}

bool TQorManagerBase::IsProgramAlive(TProgramId program) const
{
    const auto other = GetProgramInterface(program);
    return other && Attempt([&] { other->GetVersion(); });
}

std::uint16_t TQorManagerBase::GetProgramVersion(TProgramId program) const
{
    const auto other = GetProgramInterface(program);
    return other ? AskOr<std::uint16_t>(0, [&] { return other->GetVersion(); }) : 0;
}

bool TQorManagerBase::IsProgramLocked(TProgramId program) const
{
    return AskOr(false, [&] { return m_host->IsProgramLocked(program); });
}

bool TQorManagerBase::InvokeProgram(TProgramId program, const std::string& commandLine, bool activateIfLoaded,
                                    std::string& error) const
{
    const bool invoked = AskOr(false, [&] { return m_host->InvokeProgram(program, commandLine, activateIfLoaded); });
    error = invoked ? std::string() : GetHostLastError();
    return invoked;
}

bool TQorManagerBase::InvokeProgramOrWarn(TProgramId program, const std::string& commandLine, bool activateIfLoaded,
                                          bool warn) const
{
    std::string error;
    const bool invoked = InvokeProgram(program, commandLine, activateIfLoaded, error);
    if (!invoked && warn)
        MessageBoxTextOrResource(error, IDS_CANNOT_START, gui::MB_ICONHAND);
    return invoked;
}

bool TQorManagerBase::EnsureProgramInstalled(std::string_view programFile) const
{
    const std::string path = system::NativeModulePath(programFile);
    TProgramEntry found;
    if (AskOr(false, [&] { return m_host->FindProgram({.Path = path}, found); }) && system::FileExists(found.Path))
        return true;

    // The host tells the running programs, this one too, of the newcomer before it lets that one go.
    system::TProcess installer({path, "/" + std::string(core::Switch::Install) + "0"});
    const std::uint32_t start = system::GetTickCount();
    while (installer.IsStarted() && system::GetTickCount() - start < InstallMilliseconds) {
        if (installer.Wait(PollMilliseconds))
            return true;
        com::ServePendingCalls();
    }
    return false;
}

TActiveWindow TQorManagerBase::GetActiveWindow() const
{
    TActiveWindow active;
    Attempt([&] { m_host->GetActiveWindow(active.Program, active.Window); });
    return active;
}

void TQorManagerBase::RestoreWindow(const std::string& windowName) const
{
    if (HostIsAbove(LastWithoutRestoreWindow))
        Attempt([&] { m_host->RestoreWindow(windowName); });
}

HWND TQorManagerBase::OwnerWindow(HWND defaultWindow) const
{
    HWND owner;
    if (HostIsAbove(LastWithoutVisibleWindow))
        Attempt([&] { owner.Value = m_host->GetVisibleWindow(); });
    if (!owner)
        owner = MainWindowOf(GetActiveWindow().Program);
    if (owner && gui::IsWindow(owner))
        return owner;
    return defaultWindow ? defaultWindow : window::ControlHandle(gui::Application().MainForm());
}

HWND TQorManagerBase::MainWindowOf(TProgramId program) const
{
    const auto other = GetProgramInterface(program);
    return {other ? AskOr(0u, [&] { return other->GetMainWindow(); }) : 0};
}

} // namespace qor::hostlink
