#pragma once

#include "appbase/BaseMainWindow.h"

namespace qor::shell {

class TVdBaseEditWindow;

/// What another program may ask for in `ExchangeData`. Each request is one chunk of the stream.
enum class TExchangeKind
{
    GetStructure = 1,
    PutMolecule = 2,
    PutEdMolecule = 3,
    PutPicture = 4,
    GetReaction = 5,
    PutReaction = 6
};

/// The main window of the drawing program. It owns the editor's tool window and passes it commands, files and the
/// requests of other programs.
class TVdBaseMainWindow : public appbase::TBaseMainWindow
{
public:
    /// With `noRestore` it stays hidden until another program asks for the editor.
    explicit TVdBaseMainWindow(bool noRestore);

    TVdBaseEditWindow& GetEditorToolWindow() const { return m_editWindow; }

    const window::THandlerTable& Handlers() const override;
    void FillWindowClass(gui::WNDCLASS& windowClass) override;
    void InitWindow() override;
    bool CanClose() override;
    bool IsBusy() override;

    bool ProcessCommandLine(const core::TStringColl& arguments) override;
    int ToolWindowCount() const override { return 1; }
    bool GetToolWindow(int index, hostlink::TToolWindowId& id, std::string& caption) override;
    hostlink::TProgramToolWindow* DefaultToolWindow() override;
    bool ExchangeData(int kind, core::TMemStream* stream) override;
    void OnMasterInfo(const com::TVariant& settings) override;
    void OnMasterCleared() override;

    void WMCommand(gui::TMessage& message) override;

protected:
    void ConnectMainProgram() override {}
    gui::TForm* CreateAboutDialog() override;
    bool AcceptsDroppedFiles() const override { return true; }
    std::string GetTipsFileName() const override { return "Vardex"; }

private:
    void ActivateEditor() const;
    void SetQueriesForMaster(bool enabled) const;
    bool AnswerStructureRequest(core::TMemStream& stream) const;
    bool AnswerReactionRequest(core::TMemStream& stream) const;
    bool PlaceReaction(core::TMemStream& stream) const;
    bool PlaceReceived(TExchangeKind kind, core::TMemStream& stream) const;

    void OnMergeMenu(gui::TMessage& message);
    void OnWriteMolFile(gui::TMessage& message);
    void OnEnableCommand(gui::TMessage& message);

    TVdBaseEditWindow& m_editWindow;
    bool m_noRestore = false;
};

} // namespace qor::shell
