#include "hostlink/ProgramCom.h"

#include "hostlink/Manager.h"
#include "hostlink/ProgramHandle.h"
#include "hostlink/res/HostLink.rh"
#include "lib/core/CommandLine.h"
#include "lib/core/MemStream.h"
#include "lib/window/Help.h"
#include "lib/window/Placement.h"
#include "lib/window/WindowHelpers.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/gui/Application.h"

namespace qor::hostlink {

using gui::HWND;

TProgramWindow* TQorProgramCom::Main() const
{
    return m_manager.MainWindow();
}

TSuiteToolWindow* TQorProgramCom::FindToolWindow(TToolWindowId id) const
{
    if (TSuiteToolWindow* own = Main() ? Main()->FindToolWindow(id) : nullptr)
        return own;
    return m_manager.FindToolWindowHandle(id);
}

std::uint32_t TQorProgramCom::GetVersion()
{
    return ProgramInterfaceVersion | (Main() ? Main()->InterfaceVersionLow() : 0);
}

void TQorProgramCom::RebuildMenu()
{
    const TActiveWindow active = m_manager.GetActiveWindow();
    if (active.Program != m_manager.ProgramId() || !Main())
        return;
    if (TProgramToolWindow* window = Main()->FindToolWindow(active.Window))
        window->RebuildMenu();
}

std::uint32_t TQorProgramCom::GetMainWindow()
{
    return Main() ? Main()->MainWindowHandle().Value : 0;
}

bool TQorProgramCom::BringToForeground(std::uint32_t window)
{
    return gui::SetForegroundWindow(HWND{window});
}

void TQorProgramCom::ActivateToolWindow(TToolWindowId windowId)
{
    if (!Main())
        return;
    TSuiteToolWindow* window = FindToolWindow(windowId != 0 ? windowId : Main()->CurrentToolWindowId);
    if (!window && windowId == 0)
        window = Main()->DefaultToolWindow() ? Main()->DefaultToolWindow() : Main()->FirstToolWindow();
    if (window)
        window->Activate();
}

int TQorProgramCom::GetToolWindowCount()
{
    return Main() ? Main()->ToolWindowCount() : 0;
}

bool TQorProgramCom::GetToolWindow(int index, TToolWindowId& windowId, std::string& caption)
{
    return Main() && Main()->GetToolWindow(index, windowId, caption);
}

void TQorProgramCom::SetMaster(TProgramId programId)
{
    m_manager.SetMaster(programId);
}

void TQorProgramCom::DeactivateToolWindow(TToolWindowId windowId)
{
    if (TSuiteToolWindow* window = FindToolWindow(windowId))
        window->Deactivate();
}

bool TQorProgramCom::ToolWindowCommandEnabled(TToolWindowId windowId, std::uint32_t command)
{
    TSuiteToolWindow* window = FindToolWindow(windowId);
    return window && window->CommandEnabled(command);
}

void TQorProgramCom::ExecuteToolWindowCommand(TToolWindowId windowId, std::uint32_t command)
{
    if (TSuiteToolWindow* window = FindToolWindow(windowId))
        window->ExecuteCommand(command);
}

TProgramId TQorProgramCom::GetMasterProgramId()
{
    return m_manager.MasterProgramId();
}

bool TQorProgramCom::ExchangeStructure(int kind, const com::TBytes& request, com::TBytes& answer)
{
    core::TMemStream stream(request.Data);
    if (!Main() || !Main()->ExchangeData(kind, request.Data.empty() ? nullptr : &stream) || !stream.IsOk())
        return false;
    answer.Data = stream.Bytes();
    return true;
}

bool TQorProgramCom::GetProgramInfo(TProgramId callerId, TProgramInfo& info, com::TVariant& settings)
{
    if (!Main())
        return false;
    info = {Main()->Version(), m_manager.GetFullTitle(), window::GetHelpFileName(), Main()->MainBarHelpTopic()};
    settings = Main()->GetExtraInfo(callerId);
    return true;
}

void TQorProgramCom::RestoreMainWindowPlacement()
{
    gui::WINDOWPLACEMENT placement;
    window::ReadWindowPlacement(window::SuitePlacementName, placement);
    if (const HWND main{GetMainWindow()})
        window::SetWindowPlacementFor(main, placement);
}

void TQorProgramCom::HideMainWindow()
{
    if (const HWND main{GetMainWindow()})
        window::ShowWindowOrControl(main, gui::SW_HIDE);
}

bool TQorProgramCom::ExecuteFunction(int number, const com::TVariant& parameters, com::TVariant& results)
{
    TTypedValues values;
    const bool done = Main() && Main()->ExecuteRemote(number, VariantToValues(parameters), values);
    results = ValuesToVariant(values);
    return done;
}

std::string TQorProgramCom::GetTitle()
{
    return m_manager.Title();
}

bool TQorProgramCom::ProcessCommandLine(const com::TNativeText& commandLine)
{
    if (m_manager.IsProgramLocked()) {
        const std::string text =
            "Command Line cannot be processed while " + m_manager.Title() + core::LoadStringRes(IDS_CRITICAL_PROCESS);
        window::QorMessageBox(m_manager.OwnerWindow(), text, core::LoadStringRes(IDS_DISABLED_OPTION),
                              {window::Box::Warning, window::Box::OK}, 0, "Bridgeon_LockedCmdLine");
        return false;
    }
    core::TStringColl arguments = core::SplitCommandLine(commandLine);
    core::RemoveFrameworkSwitches(arguments);
    return Main() && Main()->ProcessCommandLine(arguments);
}

bool TQorProgramCom::CanCloseProgram()
{
    return !m_manager.MayClose(true) || !Main() || Main()->CloseFromHost();
}

bool TQorProgramCom::CanBeReleased()
{
    return m_manager.IsShownAsOwnMaster() || (Main() && Main()->ToolWindowCount() == 0);
}

void TQorProgramCom::SetCurrentToolWindow(TToolWindowId windowId)
{
    if (Main())
        Main()->CurrentToolWindowId = windowId;
}

void TQorProgramCom::RefreshMainBar()
{
    m_manager.RefreshMainBar();
}

com::TRef<com::IUnknown> TQorProgramCom::GetApplicationObject()
{
    return Main() ? Main()->GetAutomationObject() : nullptr;
}

void TQorProgramCom::Terminate()
{
    gui::Application().Terminate();
}

bool TQorProgramCom::ActivateToolWindowByCaption(const std::string& caption)
{
    TSuiteToolWindow* window = Main() ? Main()->FindToolWindowByName(caption) : nullptr;
    if (!window)
        window = m_manager.FindToolWindowByCaption(caption);
    if (window)
        m_manager.ActivateWindow(window->GetHostId());
    return window != nullptr;
}

com::TBytes TQorProgramCom::GetIcon()
{
    if (!Main())
        return {};
    return {std::string(system::FindResource(nullptr, Main()->IconResource(), system::RT_ICON).value_or(""))};
}

bool TQorProgramCom::GetMainWindowPlacement(TPlacementInfo& placement)
{
    const HWND main{GetMainWindow()};
    if (!main)
        return false;
    const auto [showCmd, bounds] = gui::GetWindowPlacement(main);
    placement = {showCmd, bounds.Left, bounds.Top, bounds.Right, bounds.Bottom};
    return true;
}

} // namespace qor::hostlink
