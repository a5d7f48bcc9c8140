#pragma once

#include "editor/canvas/EditTable.h"
#include "editor/canvas/EditWnd.h"

namespace qor::shell {

class TExtEditHandler;

/// The canvas of the editor, whose handler is a `TExtEditHandler`.
class TExtEditTable : public editor::TEditTable
{
public:
    using TEditTable::TEditTable;

protected:
    std::unique_ptr<editor::TBaseEditHandler> CreateHandler() override;
};

/// The frame of the editor. It keeps the commands in step with the clipboard and with the menus that open.
class TExtEditWnd : public editor::TEditWnd
{
public:
    using TEditWnd::TEditWnd;

    /// Null when the canvas has none.
    TExtEditHandler* Handler() const;

    editor::TEditTable& CreateTable() override;
    const window::THandlerTable& Handlers() const override;
    void InitWindow() override;
    bool CanClose() override;

private:
    void OnClipboardChanged();
    void OnInitMenuPopup(gui::TMessage& message);
};

} // namespace qor::shell
