#pragma once

#include "document/editing/GraphInterface.h"
#include "document/editing/InterfaceCodes.h"
#include "editor/InterfaceRequests.h"
#include "platform/gui/Keyboard.h"
#include "shell/editor/RecentFiles.h"

#include <memory>

namespace qor::gui {
class TControl;
class TMenuItem;
} // namespace qor::gui

namespace qor::controls {
class TControlLine;
class TDrawRuller;
class TFileModifiedControl;
class TFileNameControl;
class TPaletteLine;
class TSLBmpHelpBtn;
class TSLPageSelector;
class TSLZoomControl;
class TStatusLine;
} // namespace qor::controls

namespace qor::shell {

class TExtEditHandler;

/// The button of an editing mode.
struct THandBtn
{
    std::string Caption;
    int CommandId = 0;
};

/// The user interface of the editor as a whole: its menu, the control line at the top, the status and palette lines
/// at the bottom, and the rulers. They are children of the tool window that holds the editor, which is `Owner()`.
/// Handlers and the interfaces of the modes reach it through codes; see InterfaceRequests.h for their arguments.
class TEditBaseInter : public document::TGraphInterface
{
public:
    explicit TEditBaseInter(TExtEditHandler& handler);
    ~TEditBaseInter() override;

    bool HandleCommand(int code, document::TInterfaceArg first, document::TInterfaceArg second) override;

    TExtEditHandler& EditHandler() const { return m_handler; }
    gui::TControl& Frame() const { return m_frame; }
    /// The menu that the frame shows; null while it has none.
    gui::TMenuItem* FrameMenu() const;

private:
    using TArg = document::TInterfaceArg;

    /// Which of the companion libraries lie in the program's folder.
    struct TCompanions
    {
        bool StructureGenerator = false;
        bool Naming = false;
        bool Smiles = false;
    };

    static TCompanions FindCompanions();
    void BuildControlLine();
    void BuildStatusLine();
    controls::TSLBmpHelpBtn& AddButton(int hintId, int command, int bitmap);
    void AddSpacer();
    void AddModeButton(int command, std::string caption);
    void SelectModeButton(int command);

    // Each answers nothing for a code that is not of its kind.
    std::optional<bool> HandleWindowCode(int code, TArg first, TArg second);
    std::optional<bool> HandleMenuCode(int code, TArg first, TArg second);
    std::optional<bool> HandleViewCode(int code, TArg first, TArg second);
    std::optional<bool> HandleDocumentCode(int code, TArg first, TArg second);
    std::optional<bool> HandleModeCode(int code, TArg first, TArg second);
    std::optional<bool> HandleDialogCode(int code, TArg first, TArg second);

    void RenamePage();
    void ChoosePageColor();

    gui::LRESULT SendToFrame(unsigned message, gui::WPARAM wParam = 0, gui::LPARAM lParam = 0) const;
    bool SendToMode(int code, TArg first = {}, TArg second = {}) const;
    void Relayout() const;
    bool ArrangeChild(gui::TControl* window) const;
    bool ShowChild(gui::TControl* window, bool shown) const;
    void ShowBand(gui::TControl& band, bool shown, bool& preference) const;
    void FlushCanvasMessages(unsigned message) const;
    bool Zoom(int value, int kind) const;

    bool CheckCommand(int command, bool checked) const;
    bool EnableCommand(int command, bool enabled) const;
    std::unique_ptr<gui::TMenuItem> BuildMenu();
    bool MergeMenu(const gui::TMenuItem* menu);
    void SetAccelerators(gui::HACCEL table);
    void SetHistoryText(int code, const char* actionName) const;
    void UpdateFileMenu();
    void UpdateDocumentsMenu();
    void UpdateRecentEntries() const;

    void UpdateFileName() const;
    void UpdatePageSelector() const;
    bool ChooseFile(std::string& fileName, bool forSaving) const;
    bool IsAvailable(int command) const;

    TExtEditHandler& m_handler;
    gui::TControl& m_frame;
    const TCompanions m_companions = FindCompanions();

    std::unique_ptr<gui::TMenuItem> m_menu;
    int m_modeId = 0;
    gui::HACCEL m_accelerators = nullptr;
    std::vector<THandBtn> m_modeButtons;
    TRecentFiles m_recentFiles;

    controls::TControlLine& m_controlLine;
    controls::TStatusLine& m_statusLine;
    controls::TPaletteLine& m_paletteLine;
    controls::TDrawRuller& m_ruler;
    controls::TSLBmpHelpBtn* m_undoButton = nullptr;
    controls::TSLBmpHelpBtn* m_redoButton = nullptr;
    controls::TSLZoomControl* m_zoomControl = nullptr;
    controls::TFileNameControl* m_fileName = nullptr;
    controls::TFileModifiedControl* m_modifiedMark = nullptr;
    controls::TSLPageSelector* m_pageSelector = nullptr;
};

} // namespace qor::shell
