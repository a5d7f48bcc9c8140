#pragma once

#include "appbase/BaseToolWindow.h"
#include "shell/editor/ExtEditWnd.h"

namespace qor::document {
class TGraphDocument;
class TPicture;
} // namespace qor::document

namespace qor::editor {
class TMolHandler;
}

namespace qor::molecule {
class TEdMolecule;
}

namespace qor::shell {

/// The editor with its modes.
class TVdEditWndWithDraw : public TExtEditWnd
{
public:
    using TExtEditWnd::TExtEditWnd;

    void Initialize() override;

    editor::TMolHandler& StructureMode() const { return *m_structureMode; }
    void SelectStructureMode();

    void IdleUpdate();
    bool IdleNeeded() const;
    void WindowActivated();
    void WindowDeactivated();
    /// False in the middle of a drag.
    bool IsEditable() const;

private:
    editor::TMolHandler* m_structureMode = nullptr;
};

/// Which structures another program asks for, and in what form.
namespace StructureBits {
inline constexpr unsigned SelectedPart = 0x01, Combine = 0x02, ShowMessages = 0x04, Query = 0x08, LabelsAsGroups = 0x10,
                          KeepAbbreviations = 0x20;
}

enum class TEditJobKind : std::uint8_t
{
    Document = 1,
    MolFile = 2,
    SDFile = 3
};

/// A file that another program has handed over, to get it back when the user presses OK.
struct TEditJob
{
    std::string FileName;
    TEditJobKind Kind = TEditJobKind::Document;
    bool ReadOnly = false;
    /// Hidden until the job ends.
    gui::HWND CallerWindow;
    /// Gets whether the user accepted, and then the page that was current.
    std::function<void(bool accepted, int page)> OnFinished;
};

/// The tool window that holds the editor, docks its bands, and passes it commands and files.
class TVdBaseEditWindow : public appbase::TBaseToolWindow
{
public:
    static constexpr int CmEditJobOk = 3086;
    static constexpr int CmEditJobCancel = 3087;

    explicit TVdBaseEditWindow(appbase::TBaseMainWindow& mainWindow);

    TVdEditWndWithDraw& Editor() const { return *m_editor; }
    TExtEditHandler& EditHandler() const { return *m_editor->Handler(); }

    /// Opens a document or imports a file, by its extension. A failure is reported, an unknown extension is not.
    bool OpenFile(std::string fileName);
    /// `bits` holds `StructureBits`. Null when there is nothing to take.
    std::unique_ptr<molecule::TEdMolecule> CollectStructures(unsigned bits) const;

    bool InEditJob() const { return m_editJob.has_value(); }
    /// A job on a document edits the current one, which the caller has opened. One on a structure file gets a document
    /// of its own with the objects of the picture, which may be null. False when no job can start now.
    bool StartEditJob(TEditJob job, document::TPicture* structures = nullptr);

    const window::THandlerTable& Handlers() const override;
    void InitWindow() override;
    std::string GetName() const override;
    std::string GetDocumentTitle() const override;
    gui::TControl* FocusControl() override { return m_editor; }
    void RebuildMenu() override;
    void MakeCurrent() override;
    void UpdateCaption() override;

    void WMCommand(gui::TMessage& message) override;
    void WMSize(gui::TMessage& message) override;
    void WMActivate(gui::TMessage& message) override;
    void WMIdleUpdate(gui::TMessage& message) override;

protected:
    void OnActivated() override;
    void OnDeactivated() override;
    void BeforeDestruction() override;

private:
    void AddHelpItems() const;
    void ArrangeChildren();
    void FocusCanvas();
    void OnRedock();
    void OnSetFocus(gui::TMessage& message);
    void OnFilesDropped(gui::TMessage& message);
    void OnEditorRequest(gui::TMessage& message);

    void FinishEditJob(bool accepted);
    bool SaveEditJob();
    void EndEditJob(bool accepted, int page);
    void SetEditJobState(bool active, bool readOnly) const;

    TVdEditWndWithDraw* m_editor = nullptr;
    std::optional<TEditJob> m_editJob;
    document::TGraphDocument* m_editJobDocument = nullptr;
};

} // namespace qor::shell
