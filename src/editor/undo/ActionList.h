#pragma once

#include "document/editing/GrBaseHandler.h"

#include <deque>

namespace qor::editor {

class TGraphActionList;

/// One step of the history. A record keeps what an edit is about to change; undoing it first builds the opposite
/// record from the present state (`Perform`) and then puts the kept state back (`RestoreView`).
class TBaseActionInfo : public core::TBaseObject
{
public:
    /// Takes the edit handler's document and view. The local handler may be null.
    TBaseActionInfo(TGraphActionList& list, document::TLocalHandler* localHandler);
    TBaseActionInfo(const TBaseActionInfo&) = delete;
    TBaseActionInfo& operator=(const TBaseActionInfo&) = delete;
    ~TBaseActionInfo() override;

    /// What the Undo and Redo commands call it; may be empty.
    std::string Caption;
    document::TGraphDocument* Document;
    document::TLocalHandler* LocalHandler;
    document::TZoomState View;

    TGraphActionList& ActionList() const { return m_list; }
    document::TGrBaseHandler& EditHandler() const;

    /// Null until `EnsureSnapshot`.
    document::TPicture* Snapshot() const { return m_snapshot; }
    /// A picture of the record's own, empty at first.
    document::TPicture& EnsureSnapshot();

    /// The record that will reverse the `RestoreView` that follows. Null, or an `EFail`, empties the other stack.
    virtual std::unique_ptr<TBaseActionInfo> Perform() { return nullptr; }
    /// The base brings back the record's mode, zoom and view, and a subclass then its state. False ends the history.
    virtual bool RestoreView();
    virtual bool BelongsTo(const document::TGraphDocument* document) const { return Document == document; }
    virtual bool ModifiesDocument() const { return true; }

private:
    TGraphActionList& m_list;
    document::TPicture* m_snapshot = nullptr;
};

/// The undo and redo history of one editor.
class TGraphActionList : public core::TBaseObject
{
public:
    static constexpr int MaxUndoSteps = 50;

    enum class TState : std::uint8_t
    {
        Idle,
        Undoing,
        Redoing
    };

    explicit TGraphActionList(document::TGrBaseHandler& editHandler);

    document::TGrBaseHandler& EditHandler() const { return m_editHandler; }
    TState State() const { return m_state; }
    bool IsIdle() const { return m_state == TState::Idle; }

    /// Drops the redo steps. Null is ignored, and so is a record that comes while a step is undone or redone.
    void AddAction(std::unique_ptr<TBaseActionInfo> record);

    bool CanUndo() const { return !m_undo.empty(); }
    bool CanRedo() const { return !m_redo.empty(); }
    int UndoCount() const { return static_cast<int>(m_undo.size()); }
    /// The record that `Undo` or `Redo` would take; null when there is none.
    TBaseActionInfo* NextUndo() const { return CanUndo() ? m_undo.back().get() : nullptr; }
    TBaseActionInfo* NextRedo() const { return CanRedo() ? m_redo.back().get() : nullptr; }
    /// Empty without a record.
    std::string UndoCaption() const;
    std::string RedoCaption() const;

    /// Neither calls `ActionsChanged`: the caller refreshes the commands.
    void Undo();
    void Redo();
    void Clear();
    /// For an edit that was recorded and then did not take place.
    void DropNewestAction();
    /// Also drops all redo steps.
    void DropActionsOf(const document::TGraphDocument* document);

private:
    friend class TBaseActionInfo;
    using TStack = std::deque<std::unique_ptr<TBaseActionInfo>>;

    void Step(TStack& from, TStack& to, TState state);
    document::TPicture& TakeSnapshotPicture();
    void ReturnSnapshotPicture(const document::TPicture& picture);

    document::TGrBaseHandler& m_editHandler;
    /// Declared before the stacks, whose records give their pictures back to it.
    std::unique_ptr<document::TGraphDocument> m_snapshots;
    TState m_state = TState::Idle;
    TStack m_undo;
    TStack m_redo;
};

} // namespace qor::editor
