// Editing a model that lies in another program's document.

#include "appbase/VardexHandle.h"
#include "exchange/ole/OleCDServer.h"
#include "hostlink/Manager.h"
#include "lib/window/TitledBoxes.h"
#include "platform/system/CodePages.h"
#include "viewer3d/embedding/Win3DCDSHelper.h"
#include "viewer3d/res/Viewer.rh"
#include "viewer3d/window/RotavueWindow.h"

namespace qor::viewer3d {

void TRotavueWindow::EnterEmbeddedMode(TWin3DCDSHelper& object, TMolHolder model, const exchange::THostNames& names)
{
    if (!CanClose())
        throw core::EFail("Edit cancelled");
    EndEmbeddedEditing();
    m_embedded = &object;
    m_containerName = system::FromUtf8(names.Application);
    m_captionName = names.Object + " in " + names.Application;
    UpdateFileCommands();
    OpenHolder(model, {});
}

void TRotavueWindow::LeaveEmbeddedMode()
{
    m_embedded = nullptr;
    m_containerName.clear();
    UpdateFileCommands();
}

void TRotavueWindow::UpdateFileCommands()
{
    const auto rename = [this](int command, const std::string& caption) {
        WindowMenu()->FindCommand(command)->Caption = caption;
    };
    EnableCommand(CM_OPEN_MODEL, !m_embedded);
    rename(CM_SAVE_MODEL, m_embedded ? "&Update\tF2" : "&Save\tF2");
    rename(CM_SAVE_MODEL_AS, m_embedded ? "Save Copy &As...\tShift+F2" : "Save &As...\tShift+F2");
    rename(CM_CLOSE_MODEL, (m_embedded ? "&Close and Return to " + m_containerName : "&Close") + "\tCtrl+F4");
}

void TRotavueWindow::EndEmbeddedEditing()
{
    if (TWin3DCDSHelper* object = m_embedded) {
        LeaveEmbeddedMode();
        object->Detach();
    }
}

void TRotavueWindow::ObjectClosed()
{
    LeaveEmbeddedMode();
    SetMolecule(std::nullopt, {});
}

void TRotavueWindow::ContainerLost()
{
    LeaveEmbeddedMode();
    SetMolecule(m_holder.Molecule, {});
    SetModified();
}

bool TRotavueWindow::UpdateEmbedded()
{
    const auto keptAlive = m_embedded->Server();
    if (!m_embedded->UpdateAndSave()) {
        window::ErrorBox("The embedded object could not be updated.");
        return false;
    }
    ClearModified();
    return true;
}

void TRotavueWindow::CloseDocument()
{
    if (!CanClose())
        return;
    const bool returnsToEditor = m_containerName == "Qor/Vardex";
    EndEmbeddedEditing();
    SetMolecule(std::nullopt, {});
    if (returnsToEditor)
        hostlink::QorManager()->RestoreWindow(std::string(appbase::VardexWindowName));
}

void TRotavueWindow::CopyToClipboard()
{
    CreateServerObject(m_holder)->SetClipboard();
}

} // namespace qor::viewer3d
