#include "editor/undo/EditorActTracer.h"

#include "editor/undo/PageActions.h"

namespace qor::editor {

TEditorActTracer::TEditorActTracer(document::TGrBaseHandler& handler, TPageCommands& pages)
    : m_list(handler.ActionList()), m_pages(pages)
{}

template <typename Record, typename... Args>
void TEditorActTracer::Add(Args&&... args)
{
    if (m_list && m_list->IsIdle() && m_list->EditHandler().Picture)
        m_list->AddAction(std::make_unique<Record>(*m_list, std::forward<Args>(args)...));
}

void TEditorActTracer::RecordPageCreation()
{
    Add<TCreateNewPageAct>(m_pages);
}

void TEditorActTracer::RecordPageDeletion()
{
    Add<TDeletePageAct>(m_pages);
}

void TEditorActTracer::RecordPageChange()
{
    Add<TGotoPageAct>(m_pages);
}

void TEditorActTracer::RecordDocumentSwitch()
{
    Add<TGotoDocumentAct>(m_pages);
}

void TEditorActTracer::RecordPaste(int first, int count)
{
    Add<TBasePasteAct>(first, count);
}

void TEditorActTracer::RecordInsertedObject()
{
    if (const document::TPicture* picture = m_list ? m_list->EditHandler().Picture : nullptr)
        RecordPaste(picture->Count() - 1, 1);
}

} // namespace qor::editor
