#include "host/BridgeonCom.h"

#include "host/MainWnd.h"
#include "host/SharedMenu.h"
#include "lib/core/Paths.h"
#include "lib/core/Strings.h"
#include "platform/gui/CommonDialogs.h"

namespace qor::host {

using namespace hostlink;
using com::TNativeText;
using com::TRef;

std::uint32_t TBridgeonCom::GetVersion()
{
    constexpr std::uint32_t HostVersion = 0x10104;
    return HostVersion;
}

TBridgeonCom::TRegistrationResult TBridgeonCom::RegisterRunningProgram(const std::string& name,
                                                                       const std::string& exePath, TProgramId id,
                                                                       bool dualMode, std::optional<int> process)
{
    m_lastError.clear();
    m_exePath = exePath;
    m_progID = id;
    if (core::TrimView(name).empty() || core::TrimView(exePath).empty() || id == 0) {
        m_lastError = "Invalid Program Name, Executable Name or Program ID";
        return InvalidInput;
    }
    TQorPackage& package = m_base.FindOrAddPackage(exePath);
    if (package.IsBusy()) {
        gui::MessageBeep();
        return PackageBusy;
    }

    const TProgramIdentity identity{name, core::ExtractFileNameSafe(exePath), id};
    TProgramRef program = package.FindOrAddProgram(identity, dualMode);
    if (!program->IsAlive() && program->HasDied())
        program->Detach();
    if (program->Identity != identity)
        package.ReplaceProgram(program, identity, dualMode);
    else if (dualMode)
        program->WriteRegistration(true);

    if (!program->IsRunning()) {
        program->Process = process.value_or(0);
        return Registered;
    }
    if (program->Identity != identity)
        m_lastError = "There is a program already running having the same Program Name, Executable Name or Program ID";
    else if (process)
        LaunchProgram(*program);
    return AlreadyRunning;
}

bool TBridgeonCom::DisableRun(const std::string& progName, const TNativeText& exePathName, TProgramId progID,
                              std::uint32_t processID)
{
    return RegisterRunningProgram(progName, exePathName, progID, false, processID) != Registered;
}

int TBridgeonCom::Install(const std::string& progName, const TNativeText& exePathName, TProgramId progID, bool dualMode)
{
    const TRegistrationResult result = RegisterRunningProgram(progName, exePathName, progID, dualMode, {});
    return result == AlreadyRunning && m_lastError.empty() ? Registered : result;
}

int TBridgeonCom::Uninstall(const std::string& /*progName*/, const TNativeText& exePathName, TProgramId progID)
{
    if (const TProgramRef program = m_base.FindProgram(exePathName, progID))
        program->Package.UnregisterProgram(program);
    return 0;
}

void TBridgeonCom::RegisterProgInterface(const TRef<IUnknown>& progInter)
{
    if (const TProgramRef program = Program(m_progID))
        program->AttachInterface(progInter);
}

void TBridgeonCom::NotifyClose()
{
    if (const TProgramRef program = Program(m_progID))
        program->NotifyClosed();
}

bool TBridgeonCom::InvokeProgram(TProgramId progID, const TNativeText& cmdLineStr, bool activateIfLoaded)
{
    const TProgramRef program = Program(progID);
    if (program && program->HasDied())
        program->Detach();

    if (!program)
        m_lastError = "The program is not properly installed";
    else if (!LaunchProgram(*program, cmdLineStr, activateIfLoaded))
        m_lastError = "Cannot launch " + program->Name();
    else if (!program->Package.WaitForConnection(progID, m_properties.LaunchTimeout()))
        m_lastError = "Unable to establish connection with " + program->Name() +
                      ". If Qor/Vaze programs have been properly installed, try to increase \"Program Launch "
                      "Timeout\" value in Qor/Host Options";
    else
        m_lastError.clear();
    return m_lastError.empty();
}

void TBridgeonCom::ProcessCmdLine(TProgramId progID, const TNativeText& cmdLineStr)
{
    const TQorPackage* package = Package();
    if (!package || package->IsBusy() || !package->WaitForConnection(progID, m_properties.LaunchTimeout()))
        return;
    if (const TProgramRef program = Program(progID))
        program->Tell([&](IQorProgramCom& running) { running.ProcessCommandLine(cmdLineStr); });
}

bool TBridgeonCom::FindProgram(const TProgramEntry& wanted, TProgramEntry& found)
{
    const TProgramIdentity identity{wanted.Name, core::ExtractFileNameSafe(wanted.Path), wanted.Id};
    const TProgramRef program = Package() ? Package()->FindConflicting(identity) : nullptr;
    found = program ? TProgramEntry{program->ProgID(), program->Name(), Package()->Key + program->Identity.ExeName}
                    : wanted;
    return program != nullptr;
}

TRef<com::IUnknown> TBridgeonCom::GetProgramInterface(TProgramId progID)
{
    const TProgramRef program = Program(progID);
    return program ? program->Interface() : nullptr;
}

com::TBytes TBridgeonCom::GetProgIcon(TProgramId progID)
{
    const TProgramRef program = Program(progID);
    return {program ? program->Icon() : std::string()};
}

bool TBridgeonCom::RunningMastersExist(TProgramId progID, bool remote)
{
    return Package() && Package()->RunningMastersExist(progID, remote);
}

void TBridgeonCom::LockProgram(TProgramId progID, bool lock)
{
    if (const TProgramRef program = Program(progID != 0 ? progID : m_progID))
        program->LockCount = std::max(0, program->LockCount + (lock ? 1 : -1));
}

bool TBridgeonCom::IsProgramLocked(TProgramId progID)
{
    const TProgramRef program = Program(progID != 0 ? progID : m_progID);
    return program && program->LockCount > 0 && program->IsAlive();
}

void TBridgeonCom::CancelCloseAll()
{
    if (TQorPackage* package = Package())
        package->CloseAllCancelled = true;
}

// Windows

void TBridgeonCom::GetActiveWindow(TProgramId& progID, TToolWindowId& winID)
{
    const TActiveWindow active = Package() ? Package()->Active : TActiveWindow();
    progID = active.Program;
    winID = active.Window;
}

void TBridgeonCom::SetActiveWindow(TProgramId progID, TToolWindowId winID)
{
    if (TQorPackage* package = Package())
        package->Active = {progID, winID};
}

void TBridgeonCom::RestoreProgramPlacement(TProgramId progID)
{
    if (TQorPackage* package = Package())
        package->RestorePlacement(progID);
}

void TBridgeonCom::ExecuteProgramSwitch(TProgramId startProgID)
{
    if (const TQorPackage* package = Package())
        m_window.ShowSwitcher(*package, startProgID);
}

void TBridgeonCom::ActivateNextLoaded()
{
    if (const TQorPackage* package = Package())
        package->ActivateNext(m_progID, false);
}

void TBridgeonCom::RegisterSplash(std::uint32_t wnd, bool doReg)
{
    if (const TProgramRef program = Program(m_progID))
        program->SetSplash({wnd}, doReg);
}

bool TBridgeonCom::RestoreWindow(const std::string& winStrID)
{
    return Package() && Package()->RestoreWindow(winStrID);
}

std::uint32_t TBridgeonCom::GetVisibleWindow()
{
    return Package() ? Package()->VisibleWindow.Value : 0;
}

// The shared menu

TRef<IQorMenuCom> TBridgeonCom::GetQorVazeMenu(TProgramId progID)
{
    m_barProgID = progID;
    return Self<IQorMenuCom>();
}

int TBridgeonCom::ItemCount()
{
    return Package() ? static_cast<int>(SharedMenuItems(*Package(), true).size()) : 0;
}

bool TBridgeonCom::Item(int num, std::string& text, bool& checked)
{
    const auto item = Package() ? SharedMenuItem(*Package(), num, true) : std::nullopt;
    text = item ? item->Text : std::string();
    checked = item && item->Program != 0 && item->Program == m_barProgID;
    return item.has_value();
}

void TBridgeonCom::ExecuteMenuCommand(int menuItemNum)
{
    if (TQorPackage* package = Package())
        ExecuteSharedMenuItem(*package, m_progID, menuItemNum, true, [&] { m_window.PostCloseAll(*package); });
}

// The main bar

TRef<IQorMainBarCom> TBridgeonCom::GetQorVazeMainBar(TProgramId progID)
{
    m_barProgID = progID;
    return Self<IQorMainBarCom>();
}

TBridgeonMainBar* TBridgeonCom::Bar() const
{
    const TProgramRef program = Program(m_barProgID);
    return program ? &program->MainBar : nullptr;
}

void TBridgeonCom::AddButton(std::uint32_t cmd, const std::string& text, const std::string& hint,
                             std::uint32_t helpTopic)
{
    if (TBridgeonMainBar* bar = Bar())
        bar->AddButton(cmd, text, hint, helpTopic);
}

void TBridgeonCom::AddSlaveButton(TProgramId slaveProgID, std::uint32_t cmd)
{
    if (TBridgeonMainBar* bar = Bar())
        bar->AddSlaveButton(slaveProgID, cmd);
}

void TBridgeonCom::ChangeButton(std::uint32_t cmd, const std::string& newText, const std::string& newHint,
                                std::uint32_t helpTopic)
{
    if (TBridgeonMainBar* bar = Bar())
        bar->ChangeButton(cmd, newText, newHint, helpTopic);
}

void TBridgeonCom::EnableButton(std::uint32_t cmd, bool enable)
{
    if (TBridgeonMainBar* bar = Bar())
        bar->EnableButton(cmd, enable);
}

void TBridgeonCom::DeleteButton(std::uint32_t cmd)
{
    if (TBridgeonMainBar* bar = Bar())
        bar->DeleteButton(cmd);
}

bool TBridgeonCom::Changed()
{
    return Bar() && Bar()->TakeChanged();
}

int TBridgeonCom::ButtonCount()
{
    return Bar() ? Bar()->VisibleCount() : 0;
}

bool TBridgeonCom::GetButton(int num, TMainBarButton& button)
{
    const TMainBarButton* found = Bar() ? Bar()->VisibleButton(num) : nullptr;
    button = found ? *found : TMainBarButton();
    return found != nullptr;
}

std::uint32_t TBridgeonCom::get_HilightedButton()
{
    return Bar() ? Bar()->HilightedButton : 0;
}

void TBridgeonCom::put_HilightedButton(std::uint32_t cmd)
{
    if (TBridgeonMainBar* bar = Bar())
        bar->HilightedButton = cmd;
}

} // namespace qor::host
