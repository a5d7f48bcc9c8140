// The pages of the current document, and objects that come onto them from outside.

#include "chemobjects/model/Structures.h"
#include "editor/canvas/EditWnd.h"
#include "lib/window/messages/MessageBoxes.h"
#include "shell/editor/EditorStrings.h"
#include "shell/editor/ExtEditHandler.h"

namespace qor::shell {

using namespace document;

template <typename Change>
void TExtEditHandler::ChangePage(Change change)
{
    NotifyPictureChanging();
    change();
    SetCurrentDocument(Document);
    UpdatePageView();
    UpdatePageCommands();
    UpdateClipboardCommands();
    NotifyPictureChanged();
}

TDocumentPage* TExtEditHandler::AddPage()
{
    if (!Document || Document->PageCount() >= TGraphDocument::MaxPages)
        return nullptr;
    ChangePage([this] {
        m_tracer.RecordPageCreation();
        Document->AddPage();
        Document->GoToLastPage();
    });
    return Document->CurrentPage();
}

void TExtEditHandler::DeleteCurrentPage()
{
    ChangePage([this] {
        m_tracer.RecordPageDeletion();
        Document->DeleteCurrentPage();
    });
}

void TExtEditHandler::PageCommand(TPageMove move)
{
    switch (move) {
    case TPageMove::Previous:
        return GoToPage(Document->CurrentPageIndex() - 1);
    case TPageMove::Next:
        return GoToPage(Document->CurrentPageIndex() + 1);
    case TPageMove::First:
        return GoToPage(0);
    case TPageMove::Last:
        return GoToPage(Document->PageCount() - 1);
    }
}

void TExtEditHandler::GoToPage(int index)
{
    index = std::clamp(index, 0, Document->PageCount() - 1);
    if (index == Document->CurrentPageIndex())
        return;
    ChangePage([&] {
        m_tracer.RecordPageChange();
        Document->GoToPage(index);
    });
}

bool TExtEditHandler::HandleRequest(int code, TInterfaceArg /*first*/, TInterfaceArg second)
{
    if (code == RequestGoToPage && Document)
        GoToPage(second.Int());
    return code == RequestGoToPage;
}

void TExtEditHandler::SetPageName(TDocumentPage& page, std::string name)
{
    if (name == page.Name)
        return;
    page.Name = std::move(name);
    if (page.Document())
        page.Document()->Modified = true;
    if (page.Document() == Document) {
        SendInterfaceCommand(ifcUpdatePageSelector);
        SendInterfaceCommand(ifcUpdateModifiedMark);
    }
}

void TExtEditHandler::UpdatePageView()
{
    CurrentPageColor = Document->CurrentPage()->BackgroundColor;
    SendInterfaceCommand(ifcInvalidateCanvas, {}, true);
    Frame().UpdateScrollRange();
}

// Objects

/// Leaves the active mode at rest with nothing selected, and answers the index of the first copy.
int TExtEditHandler::AppendObjects(const TPicture& picture)
{
    if (TLocalHandler* mode = ActiveHandler()) {
        mode->EnterSelectMode();
        mode->SelectNone();
    }
    const int first = Picture->Count();
    Picture->AppendCopiesOf(picture);
    InvalidateRect(picture.GetBounds());
    return first;
}

bool TExtEditHandler::ImportPictureAsPage(const TPicture* picture, std::string pageName)
{
    if (!picture)
        return false;
    if (!Picture->IsEmpty() && !AddPage()) {
        window::ErrorMessageBox({}, IDS_CANNOT_CREATE_PAGE, IDS_TOO_MANY_PAGES);
        return true;
    }
    SetPageName(*Document->CurrentPage(), std::move(pageName));
    const int first = AppendObjects(*picture);
    m_tracer.RecordPaste(first, Picture->Count() - first);
    NotifyPictureChanged();
    UpdateClipboardCommands();
    return true;
}

void TExtEditHandler::PasteAsObjects(const TPicture& picture)
{
    // Split apart from the page, where it could renumber the objects that the undo record counts on.
    TPicture pieces{Document, picture};
    chemobjects::SplitPictureMolecules(pieces);

    const int first = AppendObjects(pieces);
    const int count = Picture->Count() - first;
    if (TLocalHandler* mode = ActiveHandler())
        mode->SelectRange(first, count);
    m_tracer.RecordPaste(first, count);
    UpdateClipboardCommands();
}

void TExtEditHandler::PasteIntoMode(TPicture& picture)
{
    const auto& modes = LocalHandlers();
    const auto active = std::ranges::find(modes, ActiveHandler(), &std::unique_ptr<TLocalHandler>::get);
    if (active != modes.end()) {
        for (std::size_t step = 0; step < modes.size(); ++step) {
            TLocalHandler* mode = modes[(active - modes.begin() + step) % modes.size()].get();
            SetActiveHandler(mode);
            if (mode->PasteFrom(picture))
                return;
        }
        SetActiveHandler(active->get());
    }
    PasteAsObjects(picture);
}

void TExtEditHandler::SelectAll()
{
    if (TLocalHandler* mode = ActiveHandler()) {
        mode->EnterSelectMode();
        mode->SelectNone();
        mode->SelectRange(0, Picture->Count());
    }
}

} // namespace qor::shell
