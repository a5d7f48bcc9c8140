#pragma once

#include "document/editing/GrBaseHandler.h"

namespace qor::editor {

class TGraphActionList;

/// What the records of pages and documents need of the editor beyond its edit handler.
class TPageCommands
{
public:
    /// The editor's own command, with all its notifications.
    virtual void DeleteCurrentPage() = 0;
    virtual void UpdatePageView() = 0;
    virtual void UpdatePageCommands() = 0;
    virtual void SwitchToDocument(document::TGraphDocument& document) = 0;

protected:
    ~TPageCommands() = default;
};

/// Records the changes that an editor makes itself. Nothing is recorded without an action list, or while that list
/// undoes or redoes.
class TEditorActTracer : public core::TBaseObject
{
public:
    /// Takes the handler's `ActionList()`, which must exist by now.
    TEditorActTracer(document::TGrBaseHandler& handler, TPageCommands& pages);

    // Each comes before the change.
    void RecordPageCreation();
    void RecordPageDeletion();
    void RecordPageChange();
    void RecordDocumentSwitch();

    /// After objects were appended to the current picture.
    void RecordPaste(int first, int count);
    void RecordInsertedObject();

private:
    template <typename Record, typename... Args>
    void Add(Args&&... args);

    TGraphActionList* m_list;
    TPageCommands& m_pages;
};

} // namespace qor::editor
