// A small program of the suite. Its file name is its title, and it writes what happens to it to <its path>.log.
// "editor" offers a tool window and structures; "viewer" uses them.

#include "hostlink/Manager.h"
#include "hostlink/ProgramHandle.h"
#include "hostlink/Startup.h"
#include "lib/core/CommandLine.h"
#include "lib/core/MemStream.h"
#include "lib/core/Paths.h"
#include "lib/window/ProgramFiles.h"
#include "platform/gui/Application.h"
#include "platform/gui/Form.h"
#include "platform/gui/Menus.h"
#include "platform/system/Process.h"

#include <fstream>

using namespace qor;
using namespace qor::hostlink;

namespace {

constexpr TProgramId EditorId = 10, ViewerId = 55;

void Log(const std::string& line)
{
    std::ofstream(window::ProgramFileName() + ".log", std::ios::app) << line << '\n';
}

class TGuestWindow : public gui::TForm, public TProgramWindow, public TProgramToolWindow
{
public:
    explicit TGuestWindow(TQorManager& manager) : m_manager(manager), m_id(manager.NewToolWindowId())
    {
        SetText("Guest " + manager.Title());
        SetBounds(100, 100, 400, 300);
        Handle();
        manager.RegisterProgramInterface(*this);
    }

    ~TGuestWindow() override { m_manager.ReleasePrograms(); }

    gui::HWND MainWindowHandle() const override { return ExistingHandle(); }
    system::TResourceId IconResource() const override { return "guest"; }
    int ToolWindowCount() const override { return m_manager.ProgramId() == EditorId ? 1 : 0; }
    TProgramToolWindow* FindToolWindow(TToolWindowId id) override { return id == m_id ? this : nullptr; }
    TProgramToolWindow* FindToolWindowByName(std::string_view) override { return nullptr; }
    TProgramToolWindow* FirstToolWindow() override { return this; }
    void RefreshCaption() override { Log("master '" + m_manager.MasterTitle() + "'"); }
    void ReloadMainBar(IQorMainBarCom&) override {}
    int MainBarHelpTopic() const override { return 0; }
    void SetMasterHelpTopic(int) override {}
    bool CloseFromHost() override { return !m_refusesToClose; }

    bool GetToolWindow(int index, TToolWindowId& id, std::string& caption) override
    {
        id = m_id;
        caption = "Sketch";
        return index < ToolWindowCount();
    }

    bool ProcessCommandLine(const core::TStringColl& arguments) override
    {
        for (const std::string& argument : arguments)
            Log("open " + argument);
        return true;
    }

    bool ExchangeData(int, core::TMemStream* stream) override
    {
        stream->SeekTo(stream->GetSize());
        stream->WriteBytes(" is ethanol");
        return true;
    }

    TToolWindowId GetHostId() override { return m_id; }
    bool CommandEnabled(std::uint32_t) override { return true; }
    void ExecuteCommand(std::uint32_t) override {}
    void Deactivate() override {}

    void Activate() override
    {
        m_manager.RestorePlacement();
        Show();
        m_manager.SetActiveToolWindow(m_id);
    }

    void RebuildMenu() override
    {
        std::string line = "menu";
        if (const auto menu = m_manager.BuildSuiteMenu())
            for (const auto& item : menu->Items())
                line += (item->Checked ? "|*" : "|") + item->Caption;
        Log(line);
    }

    bool CloseQuery() override
    {
        const bool closes = !m_refusesToClose && m_manager.MayClose(false);
        if (!closes) {
            m_manager.CancelCloseAll();
            Log("stays");
        }
        return closes;
    }

private:
    void KeyDown(int& key, gui::TShiftState shift) override
    {
        if (key == gui::VK_ESCAPE && shift.Shift)
            m_manager.SwitchProgram();
        else if (key >= '0' && key <= '9')
            m_manager.ExecuteSuiteCommand(key - '0');
        else if (key == 'R')
            Log((m_refusesToClose = !m_refusesToClose) ? "refusing" : "willing");
        else if (key == 'E')
            UseEditor();
        else if (key == 'T')
            m_editor->FindByCaption("Sketch")->Activate();
    }

    void UseEditor()
    {
        m_editor = OpenProgram(EditorId, window::ProgramDirectory() + "editor", this);
        m_manager.AddSlaveButton(EditorId, m_editor->FindByCaption("Sketch")->GetHostId());
        core::TMemStream request("CCO");
        if (m_editor->GetStructure(1, &request))
            Log(request.Bytes());
    }

    TQorManager& m_manager;
    TToolWindowId m_id = 0;
    std::unique_ptr<TQorProgramHandle> m_editor;
    bool m_refusesToClose = false;
};

} // namespace

int main()
{
    const THostLink link;
    if (!link)
        return 1;
    const std::string name = core::ExtractFileNameSafe(window::ProgramFileName());
    link->SetProgramInfo(name, name == "editor" ? EditorId : ViewerId);
    if (!link->RegisterProgram())
        return 0;

    TGuestWindow window(*QorManager());
    gui::Application().SetMainForm(&window);
    gui::Application().ShowMainForm = false;
    if (!core::HasSwitch(core::Switch::NoRestore, core::GetCommandLineArgs()))
        link->ActivateWindow(window.GetHostId());
    Log("started " + std::to_string(system::GetCurrentProcessId()));
    gui::Application().Run();
    Log("ended");
}
