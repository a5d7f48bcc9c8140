// Editing a file for another program.

#include "appbase/BaseMainWindow.h"
#include "chemobjects/chemistry/Conversion.h"
#include "chemobjects/chemistry/MolFiles.h"
#include "chemobjects/model/Structures.h"
#include "editor/structure/handler/MolHandler.h"
#include "hostlink/Manager.h"
#include "lib/core/MemStream.h"
#include "lib/window/messages/MessageBoxes.h"
#include "molecule/molfile/MolText.h"
#include "platform/system/File.h"
#include "shell/editor/EditorStrings.h"
#include "shell/editor/ExtEditHandler.h"
#include "shell/startup/VdEditWindow.h"

namespace qor::shell {

using namespace chemobjects;
using namespace document;
using namespace gui;

namespace {

/// From left to right, starting a new row where the page ends.
void ArrangeInRows(TPicture& picture, const TRect& area)
{
    constexpr int Gap = 20;
    const int rowStart = area.Left + Gap;
    TPoint place{rowStart, area.Top + Gap};
    int lowest = area.Top;
    for (int index = 0; index < picture.Count(); ++index) {
        graphics::TGraphObject& object = *picture.ObjectAt(index);
        const TRect bounds = object.GetBounds();
        if (place.X > rowStart && place.X + bounds.Width() >= area.Right)
            place = {rowStart, lowest + Gap};
        object.MoveBy(static_cast<float>(place.X - bounds.Left), static_cast<float>(place.Y - bounds.Top));
        place.X += bounds.Width() + Gap;
        lowest = std::max(lowest, place.Y + bounds.Height());
    }
    picture.RevalidateAll();
}

/// Empty when the structures cannot be written.
std::string MolfileText(const TPicture& picture, const TEditJob& job)
{
    const std::vector<TEdMol*> structures = AllStructuresOf(picture);
    const auto isQuery = [](const TEdMol* structure) { return HasQueryFeatures(*structure); };
    if (job.Kind == TEditJobKind::SDFile && std::ranges::any_of(structures, isQuery)) {
        try {
            return molecule::MoleculeToMolText(CreateQueryMolecule(structures));
        } catch (const EConversion&) {
            return {};
        }
    }
    core::TMemStream text;
    return WriteMolFileFromPicture(picture, text) ? text.Bytes() : std::string();
}

/// Where the data items of the first record begin.
std::size_t EndOfFirstMolfile(std::string_view text)
{
    const std::size_t recordEnd = std::min(text.find("\n$$$$"), text.size());
    const std::size_t lastLine =
        std::min(text.substr(0, recordEnd).find("\nM  END"), text.substr(0, recordEnd).find("\n>"));
    if (lastLine == std::string_view::npos || text[lastLine + 1] == '>')
        return std::min(std::min(lastLine, recordEnd) + 1, text.size());
    return std::min(text.find('\n', lastLine + 1), text.size() - 1) + 1;
}

/// Of an SDfile only the first structure is replaced: its data items and the other records stay.
bool SaveStructures(const TPicture& picture, const TEditJob& job)
{
    std::string text = MolfileText(picture, job);
    if (text.empty())
        return false;
    if (job.Kind == TEditJobKind::SDFile) {
        const std::string old = system::ReadWholeFile(job.FileName).value_or("");
        const std::string rest = old.substr(EndOfFirstMolfile(old));
        text = text.substr(0, EndOfFirstMolfile(text)) + (rest.empty() ? "$$$$\n" : rest);
    }
    return system::WriteWholeFile(job.FileName, text);
}

} // namespace

bool TVdBaseEditWindow::StartEditJob(TEditJob job, TPicture* structures)
{
    TExtEditHandler& handler = EditHandler();
    if (InEditJob())
        return false;

    if (job.Kind != TEditJobKind::Document) {
        // The job closes its document unasked, so that must not be one of the user's.
        auto document = TGraphDocument::CreateNamed(job.FileName);
        if (structures && PictureHasMolecule(*structures)) {
            PrepareStructuresForEditing(*structures);
            ArrangeInRows(*structures, document->CurrentPage()->PrintableRect());
            document->CurrentPicture()->AppendCopiesOf(*structures);
            // Or it would count as untouched, and give way to the next file that is opened.
            document->Modified = true;
        }
        if (!handler.AddDocument(std::move(document)))
            return false;
    }

    m_editJobDocument = handler.Document;
    m_editJob = std::move(job);
    SetEditJobState(true, m_editJob->ReadOnly);
    hostlink::QorManager()->ActivateWindow(GetHostId());
    MainWindow()->Show();
    SetForegroundWindow(MainWindow()->Handle());
    ShowWindow(m_editJob->CallerWindow, SW_HIDE);
    return true;
}

void TVdBaseEditWindow::FinishEditJob(bool accepted)
{
    TExtEditHandler& handler = EditHandler();
    // The user may have closed the document meanwhile, which leaves nothing to accept.
    if (handler.IndexOfDocument(m_editJobDocument) < 0)
        return EndEditJob(false, 0);
    if (accepted && (m_editJob->ReadOnly || !SaveEditJob()))
        return;

    const int page = accepted ? m_editJobDocument->CurrentPageIndex() : 0;
    handler.CloseDocument(m_editJobDocument);
    EndEditJob(accepted, page);
}

bool TVdBaseEditWindow::SaveEditJob()
{
    TExtEditHandler& handler = EditHandler();
    handler.SwitchToDocument(*m_editJobDocument);
    handler.ActiveHandler()->EnterSelectMode();
    const bool saved = m_editJob->Kind == TEditJobKind::Document
                           ? handler.WriteDocument(*m_editJobDocument, m_editJob->FileName)
                           : SaveStructures(*handler.Picture, *m_editJob);
    if (!saved)
        window::WarningMessageBox({}, "Warning", IDS_SAVE_FAILED, m_editJob->FileName);
    return saved;
}

void TVdBaseEditWindow::EndEditJob(bool accepted, int page)
{
    const TEditJob job = *std::exchange(m_editJob, std::nullopt);
    m_editJobDocument = nullptr;

    ShowWindow(job.CallerWindow, SW_SHOW);
    MainWindow()->Hide();
    SetEditJobState(false, false);
    m_editor->StructureMode().SwitchMode(editor::TModeSwitch::Drawing);
    if (job.OnFinished)
        job.OnFinished(accepted, page);
}

void TVdBaseEditWindow::SetEditJobState(bool active, bool readOnly) const
{
    const hostlink::TQorManager& manager = *hostlink::QorManager();
    if (active) {
        manager.AddMainBarButton(CmEditJobOk, "     &Ok     ", 0, {});
        manager.AddMainBarButton(CmEditJobCancel, " &Cancel ", 0, {});
    }
    manager.EnableMainBarButton(CmEditJobOk, active && !readOnly);
    manager.EnableMainBarButton(CmEditJobCancel, active);
    manager.ActivateActiveProgram();
}

} // namespace qor::shell
