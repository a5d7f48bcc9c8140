#include "automation/Application.h"

#include "automation/AutoObject.h"
#include "automation/Places.h"
#include "automation/ScriptLink.h"
#include "automation/StructureEditing.h"
#include "automation/Window.h"
#include "controls/mainbar/MainBar.h"
#include "hostlink/Manager.h"
#include "lib/core/CommandLine.h"
#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"
#include "lib/window/ProgramFiles.h"
#include "platform/gui/MessageQueue.h"
#include "shell/startup/VdEditWindow.h"
#include "shell/startup/VdMainWindow.h"

#include <set>

namespace qor::automation {

using hostlink::QorManager;

namespace {

/// The major number in the upper half, and hundredths in the lower.
constexpr int ProgramVersion = 1 << 16;
constexpr int ProgramKind = 3;

std::set<IQorVardexEvents*> EventSources;

template <class Interface>
bool IsIdOf(std::string_view text)
{
    return core::EqualNoCase(text, Interface::Describe().Id);
}

controls::TQorMainBarButton* MainBarButton(int index)
{
    const controls::TQorMainBar* bar = MainWindow().MainBar();
    return bar && index >= 0 && index < std::ssize(bar->Buttons()) ? bar->Buttons()[index] : nullptr;
}

class TQorVardex : public TAutoObjectSimple, public IQorVardex, public IQorApplicationBar
{
public:
    TQorVardex() { EventSources.insert(m_events.get()); }
    ~TQorVardex() override { EventSources.erase(m_events.get()); }

    std::string get_Name() override { return QorManager()->Title(); }
    TNativeText get_FullName() override { return window::ProgramFileName(); }
    int get_Version() override { return ProgramVersion; }
    TRef<IQorApplicationBar> get_ApplicationBar() override { return Self<IQorApplicationBar>(); }
    std::uint32_t get_MainWindowHandle() override { return MainWindow().ExistingHandle().Value; }
    int get_KindCode() override { return ProgramKind; }
    void Quit() override { gui::PostMessage(MainWindow().Handle(), gui::WM_CLOSE); }

    TRef<IQorProgWindow> get_ActiveWindow() override
    {
        const auto [program, window] = QorManager()->GetActiveWindow();
        const bool isEditor =
            program == QorManager()->ProgramId() && window == MainWindow().GetEditorToolWindow().GetHostId();
        return isEditor ? WrapEditorWindow() : nullptr;
    }

    TRef<IQorProgWindow> GetWindow(const std::string& windowIID) override
    {
        return IsIdOf<IQorVardexWindow>(windowIID) ? WrapEditorWindow() : nullptr;
    }

    TRef<IUnknown> GetObject(const std::string& iid) override
    {
        if (IsIdOf<IQorVardexSE>(iid) && !QorManager()->IsIntegrationOn())
            return CreateStructureEditor();
        return IsIdOf<IQorVardexQuillet>(iid) ? CreateScriptLink() : nullptr;
    }

    void ProcessCommandLine(const TNativeText& commandLine) override
    {
        core::TStringColl arguments = core::SplitCommandLine(commandLine);
        core::RemoveFrameworkSwitches(arguments);
        MainWindow().ProcessCommandLine(arguments);
    }

    bool IsSameObject(const QorObjectIdentity& first, const QorObjectIdentity& second) override
    {
        const TAutoObjectSimple* a = IdentityToObject(first);
        const TAutoObjectSimple* b = IdentityToObject(second);
        return first == second || (a && b && a->Subject() && a->Subject() == b->Subject());
    }

    int get_ButtonsCount() override
    {
        return MainWindow().MainBar() ? static_cast<int>(MainWindow().MainBar()->Buttons().size()) : 0;
    }

    std::string ButtonCaption(int index) override { return MainBarButton(index) ? MainBarButton(index)->Text() : ""; }

    void ClickButton(int index) override
    {
        if (controls::TQorMainBarButton* button = MainBarButton(index); button && button->Enabled())
            button->Click();
    }

private:
    TRef<IQorVardexEvents> m_events = MakeEventSource<IQorVardexEvents>();
};

} // namespace

void StartServer()
{
    gui::PostCall([] {
        com::RegisterServer(QorVardex);
        try {
            com::RegisterClassObject(QorVardex, CreateApplicationObject);
        } catch (const com::EOleError&) {
            // Without a bus there can be no clients.
        }
    });
}

TRef<IUnknown> CreateApplicationObject()
{
    return TRef<IQorVardex>(std::make_shared<TQorVardex>());
}

void FireFileEditingFinished(bool dataChanged, int page)
{
    int editorId = 0;
    core::StrToIntChecked(QorManager()->EditionParameter(), editorId);
    for (IQorVardexEvents* events : EventSources)
        events->FileEditingFinished(dataChanged, page, editorId);
}

} // namespace qor::automation
