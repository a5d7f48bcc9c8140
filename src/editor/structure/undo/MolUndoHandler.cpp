#include "editor/structure/undo/MolUndoHandler.h"

#include "chemobjects/styles/Preferences.h"
#include "editor/structure/handler/MolLocalHandler.h"
#include "editor/structure/undo/MolActions.h"
#include "lib/core/Exceptions.h"

namespace qor::editor {

using chemobjects::MolPref;
using TNoteKind = TMolsCollectInfo::TNoteKind;

TMolUndoHandler::TMolUndoHandler(TMolLocalHandler& handler) : m_handler(handler) {}

TMolUndoHandler::~TMolUndoHandler() = default;

bool TMolUndoHandler::CanRecord() const
{
    const TGraphActionList* list = m_handler.EditHandler().ActionList();
    return list && list->IsIdle();
}

template <typename Record, typename... Args>
std::unique_ptr<Record> TMolUndoHandler::Make(int action, Args&&... args)
{
    try {
        return CanRecord() ? std::make_unique<Record>(m_handler, action, std::forward<Args>(args)...) : nullptr;
    } catch (const core::EFail&) {
        return nullptr;
    }
}

void TMolUndoHandler::Add(std::unique_ptr<TBaseMolActionInfo> record)
{
    if (record && CanRecord())
        m_handler.EditHandler().ActionList()->AddAction(std::move(record));
}

void TMolUndoHandler::RecordAllStructures(int action)
{
    Add(Make<TStoreAllInfo>(action));
}

void TMolUndoHandler::RecordWholePicture(int action)
{
    Add(Make<TTotalStoreInfo>(action));
}

void TMolUndoHandler::RecordAllSelectable(int action)
{
    if (MolPref.SelectGraphics)
        RecordWholePicture(action);
    else
        RecordAllStructures(action);
}

void TMolUndoHandler::RecordNewObject(int action, int index)
{
    Add(Make<TNewAloneObjectInfo>(action, index));
}

void TMolUndoHandler::RecordDeletedObject(int action, const TGraphObject& object)
{
    Add(Make<TDeleteAloneObjectInfo>(action, m_handler.Picture().IndexOf(&object)));
}

void TMolUndoHandler::RecordAtom(const TEdAtom& atom, int action)
{
    Add(Make<TStoreAtomInfo>(action, atom));
}

void TMolUndoHandler::RecordBond(const TEdBond& bond, int action)
{
    Add(Make<TStoreBondInfo>(action, bond));
}

void TMolUndoHandler::RecordAtomNumbering(const TEdAtom& atom, const TManualNumOptions& options)
{
    Add(Make<TStoreAtomInManualNumInfo>(MolAction::SetAtomNumber, atom, options));
}

void TMolUndoHandler::RecordMove(int action)
{
    Add(Make<TSimpleMoveInfo>(action));
}

void TMolUndoHandler::RecordSelectionWithGraphics(int action)
{
    if (!m_handler.IsSelectionEmpty())
        Add(Make<TStorePSWithGraphInfo>(action));
}

void TMolUndoHandler::RecordSelection(int action)
{
    if (MolPref.SelectGraphics)
        RecordSelectionWithGraphics(action);
    else
        RecordSnapshot(action);
}

// Snapshots

void TMolUndoHandler::RecordSnapshot(int action)
{
    PrepareSnapshot(action);
    CommitSnapshot();
}

void TMolUndoHandler::PrepareSnapshot(int action)
{
    if (m_handler.HasSelection())
        m_pending = Make<TStorePSInfo>(action);
    else
        m_pending = Make<TStoreAllInfo>(action);
}

void TMolUndoHandler::CommitSnapshot()
{
    Add(std::move(m_pending));
}

void TMolUndoHandler::DiscardSnapshot()
{
    m_pending.reset();
}

// Notes

bool TMolUndoHandler::BeginCollect(int action)
{
    if (!m_collecting)
        m_collecting = Make<TMolsCollectInfo>(action);
    return m_collecting && CanRecord();
}

void TMolUndoHandler::NoteObjectChanged(int index, int action)
{
    if (BeginCollect(action))
        m_collecting->Note(TNoteKind::Changed, index);
}

void TMolUndoHandler::NoteObjectAdded(int index, int action)
{
    if (BeginCollect(action))
        m_collecting->Note(TNoteKind::Added, index);
}

void TMolUndoHandler::NoteObjectRemoved(int index, int action)
{
    if (BeginCollect(action))
        m_collecting->Note(TNoteKind::Removed, index);
}

void TMolUndoHandler::NoteObjectChanged(const TEdMol& structure, int action)
{
    NoteObjectChanged(m_handler.Picture().IndexOf(&structure), action);
}

void TMolUndoHandler::NoteObjectAdded(const TEdMol& structure, int action)
{
    NoteObjectAdded(m_handler.Picture().IndexOf(&structure), action);
}

void TMolUndoHandler::CommitCollect()
{
    if (auto record = std::move(m_collecting); record && !record->IsEmpty())
        Add(std::move(record));
}

void TMolUndoHandler::DiscardCollect()
{
    m_collecting.reset();
}

} // namespace qor::editor
