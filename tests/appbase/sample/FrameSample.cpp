// A small program on the application base. Under the name "vardex" it has two tool windows and gives out a structure;
// under any other it takes that program as its tool. It writes what happens to <its path>.log.

#include "appbase/BaseApp.h"
#include "appbase/BaseMainWindow.h"
#include "appbase/VardexHandle.h"
#include "appbase/about/SplashWindow.h"
#include "appbase/files/FileDialogs.h"
#include "controls/dialogs/InputDialog.h"
#include "hostlink/HostInterfaces.h"
#include "hostlink/Manager.h"
#include "hostlink/Startup.h"
#include "lib/core/MemStream.h"
#include "lib/core/Paths.h"
#include "lib/window/ProgramFiles.h"
#include "lib/window/menus/Menus.h"
#include "molecule/EdMolecule.h"
#include "molecule/Sketch.h"
#include "platform/system/Process.h"

#include <fstream>

using namespace qor;
using namespace qor::appbase;
using namespace qor::window;
using hostlink::QorManager;

namespace {

constexpr int SampleMenu = 100;
constexpr hostlink::TProgramId ViewerId = 55;

enum TCommand
{
    CmOpen = 101,
    CmSave,
    CmFolder,
    CmRename,
    CmGetStructure,
    CmLock,
    CmPanel
};

void Log(const std::string& line)
{
    std::ofstream(ProgramFileName() + ".log", std::ios::app) << line << '\n';
}

bool IsEditor()
{
    return QorManager()->ProgramId() == VardexProgramId;
}

class TSampleWindow : public TWithEditWindow
{
public:
    TSampleWindow(TBaseMainWindow& main, std::string name)
        : TWithEditWindow(main, main.MainProgramTool()), m_name(std::move(name))
    {
        SetWindowMenu(LoadMenuResource(system::ThisModule(), SampleMenu));
        QorManager()->AddMainBarButton(GetHostId(), '&' + m_name, 0, "Switch to " + m_name);
    }

    std::string GetName() const override { return m_name; }
    std::string GetDocumentTitle() const override { return m_name; }

    const THandlerTable& Handlers() const override
    {
        using TSelf = TSampleWindow;
        // clang-format off
        static const THandlerTable table{TWithEditWindow::Handlers(), {
            {ForCommand(CmOpen), [](TSelf& self) { self.AskForFile(OpenFileDialog, "Open"); }},
            {ForCommand(CmSave), [](TSelf& self) { self.AskForFile(SaveFileDialog, "Save As"); }},
            {ForCommand(CmFolder), &TSelf::AskForFolder},
            {ForCommand(CmRename), &TSelf::Rename},
            {ForCommand(CmGetStructure), &TSelf::GetStructure},
            {ForCommand(CmLock), [](TSelf&) { QorManager()->GetHost().LockProgram(0, true); Log("locked"); }},
            {ForCommand(CmPanel), &TSelf::ShowPanel},
            {gui::WM_CHAR, [](TSelf& self, gui::TMessage& key) { Log(self.m_name + " got " + char(key.WParam)); }},
        }};
        // clang-format on
        return table;
    }

private:
    void AskForFile(decltype(OpenFileDialog) ask, const char* title)
    {
        TFileFilters filters;
        int type = AddFileFilter(filters, "", "*.mol");
        AddFileFilter(filters, "", "*.sdf");
        std::string name = ProgramDirectory();
        const bool chosen = ask(this, name, type, filters, {.Title = title, .HelpContext = 1});
        Log(chosen ? "chose " + name + " as type " + std::to_string(type) : "cancelled");
    }

    void AskForFolder()
    {
        if (std::string folder = ProgramDirectory(); SelectFolder(this, folder, "Private Folder"))
            Log("chose " + folder);
    }

    void Rename()
    {
        if (controls::TInputDialog(this, "Rename", "New &name:", m_name, 20).ExecuteModal() == gui::IDOK)
            UpdateCaption();
    }

    void GetStructure()
    {
        const auto structure = RequestStructure(Editor(), false, true, true, false, false);
        Log(structure ? "got " + std::to_string(structure->Count()) + " atoms" : "got nothing");
    }

    void ShowPanel()
    {
        auto& panel = gui::Make<TDialog>(CreateEmpty, MainWindow(), "Panel");
        panel.SetBounds(300, 300, 200, 100);
        CreateWindowObject(&panel, true);
    }

    std::string m_name;
};

class TSampleMainWindow : public TBaseMainWindow
{
public:
    using TBaseMainWindow::TBaseMainWindow;

    int ToolWindowCount() const override { return IsEditor() ? 1 : 0; }
    bool HasFileTypes() const override { return true; }
    void CheckFileAssociations(TAssociationCheck occasion) override { Log("check " + std::to_string(int(occasion))); }

    bool GetToolWindow(int index, hostlink::TToolWindowId& id, std::string& caption) override
    {
        id = FirstToolWindow()->GetHostId();
        caption = FirstToolWindow()->GetName();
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
        stream->BeginLoad();
        Log("asked with " + std::to_string(stream->ReadLongInt()));
        stream->EndLoad();

        const molecule::TSDFMolecule methanol(molecule::test::SketchFile("C O", "1-2"));
        const auto structure = molecule::TEdMolecule::CreateFromSDF(methanol);
        stream->SeekTo(0);
        stream->BeginStore(0);
        structure.WriteTo(*stream);
        structure.WriteAtomExtras(*stream);
        stream->EndStore();
        return true;
    }

protected:
    void ConnectMainProgram() override
    {
        if (!IsEditor())
            TBaseMainWindow::ConnectMainProgram();
    }

    void OnCreated() override
    {
        gui::Make<TSampleWindow>(*this, IsEditor() ? "Vardex" : "Model");
        if (IsEditor())
            gui::Make<TSampleWindow>(*this, "Notes");
    }

    void AfterInitWindow() override
    {
        if (!static_cast<TBaseApp*>(OWLApplication())->NoRestore())
            QorManager()->ActivateWindow(FirstToolWindow()->GetHostId());
    }
};

class TSampleApp : public TBaseApp
{
public:
    using TBaseApp::TBaseApp;

    void MakeMainWindow() override { SetMainWindow(&gui::Make<TSampleMainWindow>(GetTitle())); }
};

} // namespace

int main()
{
    const hostlink::THostLink link;
    if (!link)
        return 1;
    const std::string name = core::ExtractFileNameSafe(ProgramFileName());
    link->SetProgramInfo(name, name == "vardex" ? VardexProgramId : ViewerId);
    if (!link->RegisterProgram())
        return 0;

    Log("started " + std::to_string(system::GetCurrentProcessId()));
    CreateApplication<TSampleApp>(link->GetFullTitle(), SplashBitmap)->Run();
    Log("ended");
}
