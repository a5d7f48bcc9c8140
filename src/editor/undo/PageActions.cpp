#include "editor/undo/PageActions.h"

#include "lib/core/Exceptions.h"

namespace qor::editor {

using namespace document;

namespace {

std::unique_ptr<TDocumentPage> ReadPage(TGraphDocument& document, core::TBaseStream& stream)
{
    try {
        stream.SeekTo(0);
        return std::make_unique<TDocumentPage>(&document, stream);
    } catch (const core::EFail&) {
        return nullptr;
    }
}

} // namespace

TPageAction::TPageAction(TGraphActionList& list, TPageCommands& pages)
    : TBaseActionInfo(list, list.EditHandler().ActiveHandler()), m_pages(pages)
{}

void TPageAction::ShowPage(int index) const
{
    Document->GoToPage(index);
    EditHandler().SetCurrentDocument(Document);
    m_pages.UpdatePageView();
    m_pages.UpdatePageCommands();
    EditHandler().NotifyPictureChanged();
}

std::unique_ptr<TBaseActionInfo> TCreateNewPageAct::Perform()
{
    return Inverse<TDeletePageAct>();
}

bool TCreateNewPageAct::RestoreView()
{
    if (!TPageAction::RestoreView())
        return false;
    Pages().DeleteCurrentPage();
    return true;
}

TDeletePageAct::TDeletePageAct(TGraphActionList& list, TPageCommands& pages)
    : TPageAction(list, pages), m_pageIndex(Document->CurrentPageIndex()), m_pageCount(Document->PageCount())
{
    Document->CurrentPage()->WriteTo(m_page);
}

bool TDeletePageAct::RestoreView()
{
    auto page = TPageAction::RestoreView() ? ReadPage(*Document, m_page) : nullptr;
    if (!page)
        return false;
    EditHandler().NotifyPictureChanging();
    const bool inserted = Document->InsertPage(m_pageIndex, std::move(page)) != nullptr;
    // A document that lost its only page was given an empty one.
    if (inserted && m_pageCount == 1)
        Document->DeletePage(Document->PageCount() - 1);
    ShowPage(m_pageIndex);
    return inserted;
}

bool TGotoPageAct::RestoreView()
{
    if (!TPageAction::RestoreView())
        return false;
    EditHandler().NotifyPictureChanging();
    ShowPage(m_pageIndex);
    return true;
}

bool TGotoDocumentAct::RestoreView()
{
    // The base restores the view only for the current document.
    TGraphDocument* target = std::exchange(Document, EditHandler().Document);
    if (!TPageAction::RestoreView() || EditHandler().Documents.IndexOfPointer(target) < 0)
        return false;
    Pages().SwitchToDocument(*target);
    return true;
}

TBasePasteAct::TBasePasteAct(TGraphActionList& list, int first, int count)
    : TBaseActionInfo(list, list.EditHandler().ActiveHandler()), m_first(first), m_count(count)
{}

std::unique_ptr<TBaseActionInfo> TBasePasteAct::Perform()
{
    return std::make_unique<TBaseUnpasteAct>(ActionList(), m_first, m_count);
}

bool TBasePasteAct::RestoreView()
{
    TGrBaseHandler& editor = EditHandler();
    if (!TBaseActionInfo::RestoreView() || m_first < 0 || editor.Picture->Count() != m_first + m_count)
        return false;
    editor.NotifyPictureChanging();
    if (LocalHandler)
        LocalHandler->SelectNone();

    TRect area = editor.Picture->LinkedObjects.GetBounds();
    while (TGraphObject* object = editor.Picture->ObjectAt(m_first)) {
        area = area.United(object->GetBounds());
        editor.Picture->DeleteObject(object);
    }
    if (!area.IsEmpty())
        editor.InvalidateRect(area);
    editor.NotifyPictureChanged();
    return true;
}

TBaseUnpasteAct::TBaseUnpasteAct(TGraphActionList& list, int first, int count)
    : TBaseActionInfo(list, list.EditHandler().ActiveHandler())
{
    const TPicture& picture = *EditHandler().Picture;
    TPicture& kept = EnsureSnapshot();
    for (int index = first; index < first + count; ++index)
        if (const TGraphObject* object = picture.ObjectAt(index))
            kept.AddObject(object->Clone(&kept));

    for (const TGraphObject* object : picture.LinkedObjects) {
        const auto* linked = dynamic_cast<const TLinkedObject*>(object);
        if (auto copy = linked ? linked->CloneForCopies(kept, 0) : nullptr) {
            // One that refers only to older objects has nothing to show here.
            copy->Revalidate();
            if (!copy->GetBounds().IsEmpty())
                kept.LinkedObjects.Add(std::move(copy));
        }
    }
}

std::unique_ptr<TBaseActionInfo> TBaseUnpasteAct::Perform()
{
    return std::make_unique<TBasePasteAct>(ActionList(), EditHandler().Picture->Count(), Snapshot()->Count());
}

bool TBaseUnpasteAct::RestoreView()
{
    if (!TBaseActionInfo::RestoreView())
        return false;
    TPicture& picture = *EditHandler().Picture;
    const int first = picture.Count();
    picture.AppendCopiesOf(*Snapshot());
    EditHandler().InvalidateRect(Snapshot()->GetBounds());
    if (LocalHandler) {
        LocalHandler->EnterSelectMode();
        LocalHandler->SelectNone();
        LocalHandler->SelectRange(first, picture.Count() - first);
    }
    return true;
}

} // namespace qor::editor
