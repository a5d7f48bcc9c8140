// Opening and saving the view's document.

#include "appbase/files/FileDialogs.h"
#include "controls/lines/DocumentControls.h"
#include "hostlink/Manager.h"
#include "lib/core/CommandLine.h"
#include "lib/core/FileStream.h"
#include "lib/core/Paths.h"
#include "lib/core/Strings.h"
#include "lib/window/TitledBoxes.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/gui/MessageQueue.h"
#include "platform/system/CodePages.h"
#include "platform/system/File.h"
#include "viewer3d/embedding/Win3DCDSHelper.h"
#include "viewer3d/model/K3DMolecule.h"
#include "viewer3d/model/ViewerFiles.h"
#include "viewer3d/res/Viewer.rh"
#include "viewer3d/window/Arguments.h"
#include "viewer3d/window/RotavueWindow.h"

namespace qor::viewer3d {

using namespace appbase;
using namespace core;
using namespace gui;
using namespace window;
using molecule::T3DCoordMolecule;

namespace {

std::string NameForMessage(const std::string& fileName)
{
    constexpr int Length = 30;
    return ShortenPath(system::FromUtf8(fileName), Length);
}

TFileFilters DocumentFilter()
{
    TFileFilters filters;
    AddFileFilter(filters, "Qor 3D Document (*.k3d)", "*.k3d");
    return filters;
}

} // namespace

void TRotavueWindow::SetModified()
{
    m_modified = m_holder.Molecule.has_value();
    if (m_embedded)
        m_embedded->SetDirty();
}

void TRotavueWindow::ClearModified()
{
    m_modified = false;
    if (m_embedded)
        m_embedded->ClearDirty();
}

bool TRotavueWindow::CanClose()
{
    if (m_embedded && m_embedded->IsDirty()) {
        const int answer = YesNoCancelBox("The embedded object has been modified.\rDo you want to update it?");
        return answer == IDYES ? Save() : answer == IDNO;
    }
    if (!m_modified || !m_promptChanges || !m_holder.Molecule || m_holder.Molecule->Count() == 0)
        return true;
    const int answer = YesNoCancelBox("The document\r%s\rhas been modified. Do you want to save changes?",
                                      NameForMessage(m_captionName));
    return answer == IDYES ? Save() : answer == IDNO;
}

// Showing

void TRotavueWindow::SetMolecule(std::optional<T3DCoordMolecule> molecule, const std::string& fileName)
{
    m_recentFiles.Add(m_documentFile);
    m_recentFiles.Remove(fileName);
    m_documentFile = fileName;
    if (!m_embedded) {
        const bool isUntitled = molecule && fileName.empty();
        m_untitledCount += isUntitled;
        m_captionName = isUntitled ? MakeUntitledName() : fileName;
    }
    m_foreignFile = false;

    SetMeasure(TMeasure::None);
    m_drawing = molecule && IsFlat(*molecule) ? molecule : std::nullopt;
    m_beforeOptimizing.reset();
    m_holder.Molecule = std::move(molecule);
    ShowSettings();
    ClearModified();
    EnableDocumentCommands();
    ShowDocumentName();
    UpdateFlatField();
}

bool TRotavueWindow::SetMoleculeFrom2D(const T3DCoordMolecule& structure)
{
    if (!CanClose())
        return false;
    SetMolecule(TK3DMolecule::ScaleFrom2D(structure), {});
    return true;
}

std::string TRotavueWindow::MakeUntitledName() const
{
    return ForceExtension((m_untitledCount <= 9 ? "noname0" : "noname") + std::to_string(m_untitledCount),
                          DocumentExtension);
}

void TRotavueWindow::ShowDocumentName()
{
    m_fileNameField.SetFileName(!m_holder.Molecule ? "No Molecule" : m_embedded ? "OLE" : m_captionName);
    UpdateCaption();
}

// Opening

bool TRotavueWindow::OpenFile(const std::string& fileName, bool showErrors)
{
    const auto bytes = system::ReadWholeFile(fileName);
    if (!bytes) {
        ErrorBox("File %s\rnot found.", NameForMessage(fileName));
        return false;
    }
    if (IsSettings(*bytes))
        return ReadSettingsFile(fileName, showErrors);
    if (!IsDocument(*bytes))
        return ImportMolfile(*bytes, fileName, showErrors);

    const auto holder = ReadDocument(*bytes);
    if (!holder) {
        if (showErrors)
            ErrorBox("File %s\ris damaged.", NameForMessage(fileName));
        return false;
    }
    EndEmbeddedEditing();
    OpenHolder(*holder, fileName);
    return true;
}

void TRotavueWindow::OpenHolder(TMolHolder& holder, const std::string& fileName)
{
    m_holder.Assign(holder);
    SetMolecule(std::move(holder.Molecule).value_or(T3DCoordMolecule()), fileName);
}

bool TRotavueWindow::ImportMolfile(std::string_view text, const std::string& fileName, bool showErrors)
{
    try {
        auto molecule = TK3DMolecule::CreateFromMolfile(text, system::FromUtf8(fileName));
        EndEmbeddedEditing();
        SetMolecule(std::move(molecule), fileName);
    } catch (const EFail& error) {
        if (showErrors) {
            ErrorMessageBox({}, "Error", "%s", error.what());
            ErrorBox("Unknown file format.");
        }
        return false;
    }
    m_foreignFile = true;
    return true;
}

void TRotavueWindow::Open()
{
    TFileFilters filters = DocumentFilter();
    AddFileFilter(filters, "MDL Molfiles (*.mol)", "*.mol");
    std::string name = AddBackslash(m_defaultFolder);
    if (!OpenFileDialog(this, name, m_openFilterIndex, filters, {"Open", DocumentExtension, TOPIC_OPEN}) || !CanClose())
        return;
    m_defaultFolder = ExtractDir(name);
    OpenFile(name, true);
}

void TRotavueWindow::WMInitMenuPopup(TMessage& message)
{
    if (auto* popup = PointerFromParam<TMenuItem>(message.WParam); popup == &WindowMenu()->Item(0))
        m_recentFiles.UpdateMenu(*popup);
}

void TRotavueWindow::OpenRecentFile(TMessage& message)
{
    if (const std::string name = m_recentFiles.FileOfCommand(CommandId(message)); !name.empty() && CanClose())
        OpenFile(name, true);
}

void TRotavueWindow::OpenDroppedFile(TMessage& message)
{
    const auto& paths = PointerFromParam<const TDroppedFiles>(message.WParam)->Paths;
    if (paths.empty())
        return;
    const std::string name = paths.front();
    const std::string extension = ExtractExtNoDot(name);
    if (EqualNoCase(extension, SettingsExtension))
        ReadSettingsFile(name, true);
    else if ((EqualNoCase(extension, DocumentExtension) || EqualNoCase(extension, "mol")) && CanClose())
        OpenFile(name, true);
}

bool TRotavueWindow::ParseCommandLine(const TStringColl& commandLine)
{
    using enum TArguments::TAction;
    const TArguments arguments(commandLine);
    if (arguments.Embedding)
        return true;

    // A second start hands its command line to this copy, which may hold a changed document.
    bool handled = !arguments.FileName.empty() && CanClose() && OpenFile(arguments.FileName, false);
    for (const auto& [action, fileName] : arguments.Switches) {
        if (action == Optimize || action == Rotate) {
            PostMessage(Handle(), WM_COMMAND, action == Optimize ? CM_OPTIMIZE : CM_AUTO_STYLE);
        } else {
            if (!CanClose() || !OpenFile(fileName, true))
                break;
            if (action == OpenAndOptimize)
                PostMessage(Handle(), WM_COMMAND, CM_OPTIMIZE);
        }
        handled = true;
    }
    if (handled)
        hostlink::QorManager()->ActivateWindow(GetHostId());
    return handled;
}

// Saving

bool TRotavueWindow::Save()
{
    if (m_embedded)
        return UpdateEmbedded();
    return m_documentFile.empty() || m_foreignFile ? SaveDocument() : WriteDocument(m_documentFile);
}

bool TRotavueWindow::SaveDocument()
{
    if (!m_holder.Molecule)
        return false;
    std::string name = m_documentFile.empty() ? AddBackslash(m_defaultFolder) + MakeUntitledName()
                       : m_foreignFile        ? ForceExtension(m_documentFile, DocumentExtension)
                                              : m_documentFile;
    Activate();
    int filter = 1;
    if (!SaveFileDialog(this, name, filter, DocumentFilter(), {"Save As", DocumentExtension, TOPIC_SAVE}) ||
        !WriteDocument(name))
        return false;
    if (!m_embedded)
        m_documentFile = m_captionName = name;
    ShowDocumentName();
    return true;
}

bool TRotavueWindow::WriteDocument(const std::string& fileName)
{
    if (!SaveStreamToFile(fileName, [this](TBaseStream& stream) { viewer3d::WriteDocument(m_holder, stream); })) {
        ErrorMessageBox({}, "Error", "Cannot save file");
        return false;
    }
    m_foreignFile = false;
    // A copy does not bring the container up to date.
    if (!m_embedded)
        ClearModified();
    return true;
}

} // namespace qor::viewer3d
