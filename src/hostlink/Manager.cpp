#include "hostlink/Manager.h"

#include "hostlink/HostInterfaces.h"
#include "hostlink/ProgramHandle.h"
#include "lib/window/Help.h"
#include "lib/window/menus/Menus.h"
#include "platform/gui/Application.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/drawing/Bitmaps.h"

namespace qor::hostlink {

using gui::HWND;

namespace {

constexpr std::uint32_t LastWithoutSplash = 0x10100;
constexpr TSize IconSize{64, 64};

/// Calls a method of a program that may be absent or may fail.
template <typename Method, typename... Arguments>
void Tell(const com::TRef<IQorProgramCom>& program, Method method, Arguments... arguments)
{
    if (program)
        Attempt([&] { (*program.*method)(arguments...); });
}

} // namespace

com::TRef<IQorProgramCom> TQorManager::GetProgramInterface(TProgramId program) const
{
    // The program's own windows must go on working when the host has gone.
    return program == m_programId && m_interface ? m_interface : TQorManagerBase::GetProgramInterface(program);
}

std::unique_ptr<gui::TMenuItem> TQorManager::BuildSuiteMenu() const
{
    return AskOr<std::unique_ptr<gui::TMenuItem>>(nullptr, [&] {
        const auto items = GetHost().GetQorVazeMenu(CurrentProgramId());
        auto menu = window::MenuCreatePopup();
        menu->Caption = items->PopupName();
        for (int i = 0, count = items->ItemCount(); i < count; ++i) {
            std::string text;
            bool checked = false;
            if (items->Item(i, text, checked))
                window::MenuAppendItem(menu.get(),
                                       text == "-" ? gui::MF_SEPARATOR
                                       : checked   ? gui::MF_CHECKED
                                                   : 0,
                                       FirstSuiteCommand + i, text);
        }
        return menu;
    });
}

void TQorManager::ExecuteSuiteCommand(int item) const
{
    if (IsIntegrationOn())
        Attempt([&] { GetHost().ExecuteMenuCommand(item); });
}

void TQorManager::SwitchProgram() const
{
    if (IsIntegrationOn())
        Attempt([&] { GetHost().ExecuteProgramSwitch(CurrentProgramId()); });
}

void TQorManager::RegisterSplash(HWND window, bool isShown) const
{
    if (HostIsAbove(LastWithoutSplash))
        Attempt([&] { GetHost().RegisterSplash(window.Value, isShown); });
}

void TQorManager::RemoveSplash() const
{
    if (HostIsAbove(LastWithoutSplash))
        Attempt([&] { GetHost().RemoveSplash(); });
}

void TQorManager::AddMainBarButton(std::uint32_t command, const std::string& caption, int helpTopic,
                                   const std::string& hint) const
{
    Attempt([&] { GetHost().GetQorVazeMainBar(m_programId)->AddButton(command, caption, hint, helpTopic); });
}

void TQorManager::AddSlaveButton(TProgramId slave, std::uint32_t command) const
{
    Attempt([&] { GetHost().GetQorVazeMainBar(m_programId)->AddSlaveButton(slave, command); });
}

void TQorManager::EnableMainBarButton(std::uint32_t command, bool enable) const
{
    Attempt([&] { GetHost().GetQorVazeMainBar(m_programId)->EnableButton(command, enable); });
}

void TQorManager::HighlightMainBarButton(std::uint32_t command) const
{
    // The bar on the screen is the master's.
    if (const auto bar = GetMainBar())
        Attempt([&] { bar->put_HilightedButton(command); });
}

com::TRef<IQorMainBarCom> TQorManager::GetMainBar() const
{
    return AskOr<com::TRef<IQorMainBarCom>>(nullptr, [&] { return GetHost().GetQorVazeMainBar(CurrentProgramId()); });
}

void TQorManager::RefreshMainBar() const
{
    if (const auto bar = GetMainBar(); bar && m_mainWindow)
        Attempt([&] { m_mainWindow->ReloadMainBar(*bar); });
}

void TQorManager::ActivateActiveProgram() const
{
    Tell(GetProgramInterface(GetActiveWindow().Program), &IQorProgramCom::RefreshMainBar);
}

void TQorManager::SetMaster(TProgramId master)
{
    m_masterId = master;
    m_masterValue = 0;
    m_masterTitle.clear();
    window::SetSecondaryHelpFile({});
    if (m_mainWindow)
        m_mainWindow->SetMasterHelpTopic(0);

    if (!IsOwnMaster()) {
        TakeOverFromMaster();
    } else if (m_mainWindow) {
        m_mainWindow->OnMasterCleared();
        m_shownAsOwnMaster = true;
    }
    ShowIconOfCurrentProgram();
    if (m_mainWindow)
        m_mainWindow->RefreshCaption();
}

void TQorManager::TakeOverFromMaster()
{
    const auto master = GetProgramInterface(m_masterId);
    TProgramInfo info;
    com::TVariant settings;
    if (!master || !AskOr(false, [&] { return master->GetProgramInfo(m_programId, info, settings); }))
        return;
    m_masterValue = info.Value;
    m_masterTitle = info.Title;
    window::SetSecondaryHelpFile(info.HelpFile);
    if (m_mainWindow) {
        m_mainWindow->SetMasterHelpTopic(info.HelpTopic);
        m_mainWindow->OnMasterInfo(settings);
    }
}

void TQorManager::ShowIconOfCurrentProgram()
{
    const com::TBytes image = AskOr(com::TBytes(), [&] { return GetHost().GetProgIcon(CurrentProgramId()); });
    if (image.Data.empty())
        return;
    gui::TOwned<gui::HBITMAP> icon(gui::CreateSvgBitmap(image.Data, IconSize));
    gui::Application().SetIcon(icon.Get());
    m_icon = std::move(icon);
}

TProgramId TQorManager::CurrentProgramId(TProgramId program) const
{
    if (program == 0)
        return m_masterId != 0 ? m_masterId : m_programId;
    const auto other = GetProgramInterface(program);
    const TProgramId master = other ? AskOr(0u, [&] { return other->GetMasterProgramId(); }) : 0;
    return master != 0 ? master : program;
}

bool TQorManager::GetMasterMainWindow(HWND& window) const
{
    window = IsOwnMaster() ? HWND() : MainWindowOf(m_masterId);
    return static_cast<bool>(window);
}

bool TQorManager::MasterCommandEnabled(std::uint32_t command, TToolWindowId window) const
{
    const auto master = GetProgramInterface(CurrentProgramId());
    return master && AskOr(false, [&] { return master->ToolWindowCommandEnabled(window, command); });
}

void TQorManager::MasterExecuteCommand(std::uint32_t command, TToolWindowId window) const
{
    Tell(GetProgramInterface(CurrentProgramId()), &IQorProgramCom::ExecuteToolWindowCommand, window, command);
}

TToolWindowId TQorManager::NewToolWindowId() const
{
    return AskOr(0u, [&] { return GetHost().GetAnotherToolWinID(); });
}

bool TQorManager::IsActiveProgram() const
{
    // Without a host every program stands alone; it could never be closed if it counted as inactive.
    return AskOr(true, [&] {
        TActiveWindow active;
        GetHost().GetActiveWindow(active.Program, active.Window);
        return active.Program == m_programId;
    });
}

void TQorManager::RestorePlacement() const
{
    Attempt([&] { GetHost().RestoreProgramPlacement(m_programId); });
}

void TQorManager::SetActiveToolWindow(TToolWindowId window) const
{
    Attempt([&] { GetHost().SetActiveWindow(m_programId, window); });
    SetMasterActiveWindow(window);
}

void TQorManager::SetMasterActiveWindow(TToolWindowId window) const
{
    if (!IsOwnMaster())
        Tell(GetProgramInterface(m_masterId), &IQorProgramCom::SetCurrentToolWindow, window);
    else if (m_mainWindow)
        m_mainWindow->CurrentToolWindowId = window;
}

void TQorManager::ActivateWindow(TToolWindowId window)
{
    if (IsOwnMaster())
        m_shownAsOwnMaster = true;
    Tell(GetProgramInterface(CurrentProgramId()), &IQorProgramCom::ActivateToolWindow, window);
}

void TQorManager::DeactivateActiveWindow() const
{
    if (const TActiveWindow active = GetActiveWindow(); active.Program != 0)
        Tell(GetProgramInterface(CurrentProgramId(active.Program)), &IQorProgramCom::DeactivateToolWindow,
             active.Window);
}

void TQorManager::PostToProgram(TToolWindowId window, TProgramId program) const
{
    if (program == m_programId)
        return;
    const auto post = [&](IQorProgramCom& other) {
        gui::PostMessage(HWND{other.GetMainWindow()}, other.GetToolWindowMessage(), window, program);
    };
    Attempt([&] {
        if (const TQorProgramHandle* handle = FindProgramHandle(program)) {
            handle->Interface().SetMaster(m_programId);
            post(handle->Interface());
        } else if (const auto other = GetProgramInterface(program)) {
            post(*other);
        }
    });
}

TQorProgramHandle* TQorManager::FindProgramHandle(TProgramId program) const
{
    for (TQorProgramHandle* handle : m_handles)
        if (handle->ProgramId() == program)
            return handle;
    return nullptr;
}

TQorToolWindowHandle* TQorManager::FindToolWindowHandle(TToolWindowId window) const
{
    for (const TQorProgramHandle* handle : m_handles)
        if (TQorToolWindowHandle* found = handle->FindById(window))
            return found;
    return nullptr;
}

TQorToolWindowHandle* TQorManager::FindToolWindowByCaption(std::string_view caption) const
{
    for (const TQorProgramHandle* handle : m_handles)
        if (TQorToolWindowHandle* found = handle->FindByCaption(caption))
            return found;
    return nullptr;
}

} // namespace qor::hostlink
