#pragma once

#include "editor/structure/ToolTable.h"
#include "editor/structure/handler/MolLocalHandler.h"

namespace qor::editor {

/// Structure mode as a set of tools: it turns command ids into modes and one-shot commands, switches between related
/// modes, and chooses the element and the cursor.
class TMolHandler : public TMolLocalHandler
{
public:
    /// Starts in the mode for normal drawing. The table must outlive the handler.
    explicit TMolHandler(TGrBaseHandler& editHandler, const TToolTable& tools = StructureTools());
    ~TMolHandler() override;

    void CreateInterface() override;
    void Activate() override;
    void Deactivate() override;
    bool PrepareToLeave() override;
    void PictureChanging() override;
    void PictureChanged() override;
    bool HandleCommand(int command) override;
    int CursorId() override;

    void LeftButtonUp(TPoint point, int keys) override;
    void RightButtonDown(TPoint point, int keys) override;
    void DoubleClick(TPoint point, int keys) override;
    void KeyDown(int key, std::uint32_t keyData) override;

    std::unique_ptr<TLocalHandler> CreateTemplatePicker(TGrBaseHandler& templateHandler) override;
    void PlaceTemplate(std::unique_ptr<document::TTemplateObjectInfo> info) override;

    void RestoreTemporaryMode() override;
    void SwitchMode(TModeSwitch kind) override;

    /// Nothing happens for a null mode. A quiet change leaves the atom tool bar alone.
    void SetMode(int command, std::unique_ptr<TModeHandler> mode, bool quiet = false);
    /// Suspends the current mode until the next command or switch.
    void StartTemporaryMode(int command, std::unique_ptr<TModeHandler> mode);
    /// False when the command is not available.
    bool RunCommand(int command);
    /// `button` is the command of an atom button or an element index.
    void SelectElement(int button, bool noSwitch);
    /// Places the selection, held at the anchor; without an anchor goes back to drawing.
    void TemplateOrDraw(bool templateMode);
    void ToggleDrawSelect();
    void LassoOn();
    void LassoOff();
    void DeleteSelection();
    void ShowPeriodicTable();
    void ShowRadicalsTable();
    void ShowAddOnManager();

private:
    bool HandleOwnCommand(int command);
    void StartMode(const TModeRequest& request, bool quiet = false);
    void ChooseMode(int command);
    void SwitchToAlternate();
    void SwitchOnRequest(TModeSwitch kind);
    void ChooseElementIndex(int index);
    void SelectForLasso();
    void FollowCommandResult(int command, TCommandResult result);
    void CheckCommand(int command, bool checked);
    void UpdateCommands();
    int MoveModeCursor() const;
    int RotateModeCursor() const;
    int PlaceObjectCursor() const;

    const TToolTable& m_tools;
    std::unique_ptr<TModeHandler> m_savedMode;
    int m_savedCommand = 0;
};

} // namespace qor::editor
