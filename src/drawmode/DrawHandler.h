#pragma once

#include "drawmode/DrawToolCommands.h"
#include "editor/drawing/DrawLocalHandler.h"

namespace qor::exchange {
class TDrawOleObject;
}

namespace qor::drawmode {

/// Drawing mode as the editor runs it: it turns the commands of the tool bars into tools.
class TDrawHandler : public editor::TDrawLocalHandler
{
public:
    /// Starts with the select tool.
    explicit TDrawHandler(document::TGrBaseHandler& editHandler);

    /// Sets `Interface`, unless the editor has no interface of its own.
    void CreateInterface() override;
    bool HandleCommand(int command) override;
    void SetMode(int command, std::unique_ptr<editor::TDrawModeHandler> mode) override;
    /// For a selection of one embedded object.
    void ExecuteObjectVerb(int index) override;
    /// Null for any other selection.
    exchange::TDrawOleObject* SelectedOleObject();
    /// Goes back to the select tool.
    void EnterSelectMode() override;
    /// Unless the tool takes the objects itself, they follow the mouse until a click drops them.
    bool PasteFrom(document::TPicture& source) override;
    std::unique_ptr<TLocalHandler> CreateTemplatePicker(document::TGrBaseHandler& templateHandler) override;
    void PlaceTemplate(std::unique_ptr<document::TTemplateObjectInfo> info) override;

protected:
    std::unique_ptr<editor::TBaseDrawActionTracer> CreateTracer() override;

private:
    bool ChooseTool(int command);
    void SwitchArrow(bool on);
    void EditPageOptions();
};

} // namespace qor::drawmode
