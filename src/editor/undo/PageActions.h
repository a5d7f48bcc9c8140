#pragma once

#include "editor/undo/ActionList.h"
#include "editor/undo/EditorActTracer.h"
#include "lib/core/MemStream.h"

// The records that `TEditorActTracer` makes, and their inverses. Each is made for the active local handler.
namespace qor::editor {

/// Base of the records that go through the editor's page commands.
class TPageAction : public TBaseActionInfo
{
public:
    TPageAction(TGraphActionList& list, TPageCommands& pages);

protected:
    template <typename Record>
    std::unique_ptr<TBaseActionInfo> Inverse() const
    {
        return std::make_unique<Record>(ActionList(), m_pages);
    }

    TPageCommands& Pages() const { return m_pages; }
    /// Follows `NotifyPictureChanging`.
    void ShowPage(int index) const;

private:
    TPageCommands& m_pages;
};

/// Deletes the page that was added.
class TCreateNewPageAct : public TPageAction
{
public:
    using TPageAction::TPageAction;

    std::unique_ptr<TBaseActionInfo> Perform() override;
    bool RestoreView() override;
};

/// Deletes the page that was brought back.
class TUndeletePageAct final : public TCreateNewPageAct
{
public:
    using TCreateNewPageAct::TCreateNewPageAct;
};

/// Keeps the current page, to put it back.
class TDeletePageAct final : public TPageAction
{
public:
    TDeletePageAct(TGraphActionList& list, TPageCommands& pages);

    std::unique_ptr<TBaseActionInfo> Perform() override { return Inverse<TUndeletePageAct>(); }
    bool RestoreView() override;

private:
    core::TMemStream m_page;
    int m_pageIndex;
    int m_pageCount;
};

class TGotoPageAct final : public TPageAction
{
public:
    using TPageAction::TPageAction;

    std::unique_ptr<TBaseActionInfo> Perform() override { return Inverse<TGotoPageAct>(); }
    bool RestoreView() override;
    bool ModifiesDocument() const override { return false; }

private:
    int m_pageIndex = Document->CurrentPageIndex();
};

class TGotoDocumentAct final : public TPageAction
{
public:
    using TPageAction::TPageAction;

    std::unique_ptr<TBaseActionInfo> Perform() override { return Inverse<TGotoDocumentAct>(); }
    bool RestoreView() override;
    bool ModifiesDocument() const override { return false; }
};

/// Removes the objects that were appended to the picture.
class TBasePasteAct final : public TBaseActionInfo
{
public:
    TBasePasteAct(TGraphActionList& list, int first, int count);

    std::unique_ptr<TBaseActionInfo> Perform() override;
    bool RestoreView() override;

private:
    int m_first;
    int m_count;
};

/// Keeps copies of the pasted objects, to append and select them again.
class TBaseUnpasteAct final : public TBaseActionInfo
{
public:
    TBaseUnpasteAct(TGraphActionList& list, int first, int count);

    std::unique_ptr<TBaseActionInfo> Perform() override;
    bool RestoreView() override;
};

} // namespace qor::editor
