#include "editor/undo/ActionList.h"

#include "lib/core/Exceptions.h"
#include "lib/window/ScopeExit.h"

namespace qor::editor {

using namespace document;

namespace {

std::unique_ptr<TBaseActionInfo> InverseOf(TBaseActionInfo& record)
{
    try {
        return record.Perform();
    } catch (const core::EFail&) {
        return nullptr;
    }
}

void MarkModified(const TBaseActionInfo& record)
{
    if (record.ModifiesDocument() && record.Document)
        record.Document->Modified = true;
}

} // namespace

TBaseActionInfo::TBaseActionInfo(TGraphActionList& list, TLocalHandler* localHandler)
    : Document(list.EditHandler().Document),
      LocalHandler(localHandler), View{list.EditHandler().Zoom, list.EditHandler().ViewOrigin}, m_list(list)
{}

TBaseActionInfo::~TBaseActionInfo()
{
    if (m_snapshot)
        m_list.ReturnSnapshotPicture(*m_snapshot);
}

TGrBaseHandler& TBaseActionInfo::EditHandler() const
{
    return m_list.EditHandler();
}

TPicture& TBaseActionInfo::EnsureSnapshot()
{
    if (!m_snapshot)
        m_snapshot = &m_list.TakeSnapshotPicture();
    return *m_snapshot;
}

bool TBaseActionInfo::RestoreView()
{
    TGrBaseHandler& editor = EditHandler();
    if (editor.Document != Document)
        return false;
    if (LocalHandler) {
        editor.SetActiveHandler(LocalHandler);
        if (editor.ActiveHandler() != LocalHandler)
            return false;
    }
    editor.ApplyZoomState(View);
    return true;
}

TGraphActionList::TGraphActionList(TGrBaseHandler& editHandler)
    : m_editHandler(editHandler), m_snapshots(TGraphDocument::CreateUndoDocument())
{}

void TGraphActionList::AddAction(std::unique_ptr<TBaseActionInfo> record)
{
    if (!record || !IsIdle())
        return;
    m_redo.clear();
    MarkModified(*record);
    while (UndoCount() >= MaxUndoSteps)
        m_undo.pop_front();
    m_undo.push_back(std::move(record));
    m_editHandler.ActionsChanged();
}

std::string TGraphActionList::UndoCaption() const
{
    return CanUndo() ? NextUndo()->Caption : std::string();
}

std::string TGraphActionList::RedoCaption() const
{
    return CanRedo() ? NextRedo()->Caption : std::string();
}

void TGraphActionList::Undo()
{
    Step(m_undo, m_redo, TState::Undoing);
}

void TGraphActionList::Redo()
{
    Step(m_redo, m_undo, TState::Redoing);
}

void TGraphActionList::Step(TStack& from, TStack& to, TState state)
{
    if (from.empty() || !IsIdle())
        return;
    m_state = state;
    bool restored = false;
    // After a step that failed, the other records no longer fit the document.
    const window::TScopeExit done([&] {
        if (!restored)
            Clear();
        m_state = TState::Idle;
    });

    const auto record = std::move(from.back());
    from.pop_back();
    if (record->LocalHandler)
        m_editHandler.SetActiveHandler(record->LocalHandler);
    if (auto inverse = InverseOf(*record))
        to.push_back(std::move(inverse));
    else
        to.clear();

    restored = record->RestoreView();
    // The document may have been saved since the record was added.
    if (restored)
        MarkModified(*record);
}

void TGraphActionList::Clear()
{
    m_undo.clear();
    m_redo.clear();
}

void TGraphActionList::DropNewestAction()
{
    if (CanUndo())
        m_undo.pop_back();
}

void TGraphActionList::DropActionsOf(const TGraphDocument* document)
{
    m_redo.clear();
    std::erase_if(m_undo, [document](const auto& record) { return record->BelongsTo(document); });
    m_editHandler.ActionsChanged();
}

TPicture& TGraphActionList::TakeSnapshotPicture()
{
    // The last page is always a spare one.
    TPicture& spare = *m_snapshots->PictureAt(m_snapshots->PageCount() - 1);
    m_snapshots->AddPage();
    return spare;
}

void TGraphActionList::ReturnSnapshotPicture(const TPicture& picture)
{
    m_snapshots->DeletePage(m_snapshots->IndexOfPicture(&picture));
}

} // namespace qor::editor
