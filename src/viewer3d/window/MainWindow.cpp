#include "viewer3d/window/MainWindow.h"

#include "appbase/VardexHandle.h"
#include "hostlink/Manager.h"
#include "lib/window/messages/MessageBoxes.h"
#include "molecule/EdMolecule.h"
#include "viewer3d/embedding/Win3DCDSHelper.h"
#include "viewer3d/res/Viewer.rh"
#include "viewer3d/window/RotavueWindow.h"

namespace qor::viewer3d {

using namespace appbase;
using namespace window;
using hostlink::QorManager;

namespace {

void EnableCopyButton(bool enabled)
{
    QorManager()->EnableMainBarButton(CM_COPY_TO_3D, enabled);
}

/// The editor of the drawing program. Its structure can be copied only while it is shown.
class TRotavueEditWindow : public TVardex
{
public:
    using TVardex::TVardex;

    void Activate() override
    {
        TVardex::Activate();
        EnableCopyButton(true);
        QorManager()->ActivateActiveProgram();
    }

    void ExecuteCommand(std::uint32_t command) override
    {
        EnableCopyButton(true);
        TVardex::ExecuteCommand(command);
    }

    void Deactivate() override
    {
        EnableCopyButton(false);
        TVardex::Deactivate();
    }
};

} // namespace

TRotavueMainWindow::TRotavueMainWindow(bool noRestore) : TBaseMainWindow("Qor/3D"), m_noRestore(noRestore) {}

const THandlerTable& TRotavueMainWindow::Handlers() const
{
    using TSelf = TRotavueMainWindow;
    // clang-format off
    static const THandlerTable table{TBaseMainWindow::Handlers(), {
        {WM_ISINITIALIZED, [](TSelf& self, gui::TMessage& message) { message.Result = self.m_initialized; }},
        {ForCommand(CM_COPY_TO_3D), &TSelf::CopyTo3D},
        {ForCommand(CM_TEST_BUTTON), &TSelf::ReportEmbedding},
    }};
    // clang-format on
    return table;
}

std::unique_ptr<TVardex> TRotavueMainWindow::CreateToolHandle(TVardexHandle& program, hostlink::TToolWindowId id)
{
    return std::make_unique<TRotavueEditWindow>(program, id);
}

hostlink::TProgramToolWindow* TRotavueMainWindow::DefaultToolWindow()
{
    return m_view;
}

void TRotavueMainWindow::OnCreated()
{
    m_view = &gui::Make<TRotavueWindow>(*this, MainProgramTool());
    QorManager()->AddMainBarButton(CM_COPY_TO_3D, "C&opy to 3D", 0, "Show the drawn structure in 3D");
    QorManager()->AddMainBarButton(m_view->GetHostId(), "     3&D     ", 0, "Switch to the 3D window");
}

void TRotavueMainWindow::AfterInitWindow()
{
    EnableCopyButton(false);
    if (!m_noRestore)
        QorManager()->ActivateWindow(m_view->GetHostId());
    m_view->LoadDefaultSettings();
    m_initialized = true;
    // Not sooner: calls are served while the start-up waits for the host, and an object needs the view.
    RegisterClassObject();
}

void TRotavueMainWindow::OnDestroying()
{
    RevokeClassObject();
}

bool TRotavueMainWindow::ProcessCommandLine(const core::TStringColl& arguments)
{
    m_awaitsStructure = false;
    if (m_view->ParseCommandLine(arguments))
        return true;
    ShowEditorStructure(false);
    return false;
}

void TRotavueMainWindow::WMIdleUpdate(gui::TMessage& message)
{
    if (std::exchange(m_awaitsStructure, false))
        ShowEditorStructure(false);
    TBaseMainWindow::WMIdleUpdate(message);
}

bool TRotavueMainWindow::ShowEditorStructure(bool onRequest)
{
    if (!onRequest && m_view->IsEditingEmbedded())
        return false;
    const int flags = StructureRequest::Option1 | (onRequest ? StructureRequest::WithMessages : 0);
    const auto structure = MainProgramTool() ? MainProgramTool()->GetStructure(flags) : nullptr;
    return structure && m_view->SetMoleculeFrom2D(*structure);
}

void TRotavueMainWindow::CopyTo3D()
{
    if (!ShowEditorStructure(true))
        return;
    QorManager()->ActivateWindow(m_view->GetHostId());
    m_view->SetModified();
}

void TRotavueMainWindow::ReportEmbedding()
{
    InfoMessageBox(Handle(), "From Test Button",
                   m_view->IsEditingEmbedded() ? "OLE object in edition mode" : "No OLE object present");
}

} // namespace qor::viewer3d
