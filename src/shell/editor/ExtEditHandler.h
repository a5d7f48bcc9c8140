#pragma once

#include "editor/canvas/BaseEditHandler.h"
#include "editor/undo/EditorActTracer.h"

namespace qor::exchange {
class TGrExpImpFilter;
}

namespace qor::shell {

/// How a document was shown when it was last current.
struct TDocumentViewState
{
    int Page = 0;
    document::TZoomState View;
};

enum class TPageMove : std::uint8_t
{
    Previous,
    Next,
    First,
    Last
};

/// The edit handler of the editor. It keeps the open documents, of which there are always 1 to `MaxDocuments`, and
/// carries out the commands on files, pages and the history; all others go on to the modes.
class TExtEditHandler : public editor::TBaseEditHandler, public editor::TPageCommands
{
public:
    using TGraphDocument = document::TGraphDocument;
    using TPicture = document::TPicture;

    static constexpr int MaxDocuments = 10;
    /// For `HandleRequest`: the second argument is the index of a page.
    static constexpr int RequestGoToPage = 61;
    /// For `ifcObjectRequest`: the argument is an object that may have gone meanwhile.
    static constexpr int RepaintObjectRequest = 12;

    explicit TExtEditHandler(editor::TEditTable& table);
    ~TExtEditHandler() override;

    void CreateInterface() override;
    void ActiveModeChanged() override;
    bool HandleCommand(int command) override;
    bool HandleRequest(int code, document::TInterfaceArg first, document::TInterfaceArg second) override;

    editor::TGraphActionList* ActionList() override { return m_actions.get(); }
    editor::TEditorActTracer& Tracer() { return m_tracer; }
    void ActionsChanged() override;
    /// For a change of the current document that leaves no undo record.
    void MarkModified();
    /// Comes before a document is written out, since a text is upright and out of its place while it is edited.
    void EndTextEditing();

    // The open documents

    bool CanAddDocument() const { return Documents.Count() < MaxDocuments; }
    /// -1 when it is not open.
    int IndexOfDocument(const TGraphDocument* document) const { return Documents.IndexOfPointer(document); }
    void NewDocument(bool noUndo) override;
    void FreeDocuments() override;
    /// Adds a document made elsewhere, with the present view. The caller has asked `CanAddDocument`.
    bool AddDocument(std::unique_ptr<TGraphDocument> document);
    /// Adds a document that a filter has read, or tells the user that too many are open.
    bool AddLoadedDocument(std::unique_ptr<TGraphDocument> document);
    /// The index wraps round at both ends.
    void SwitchToDocument(int index);
    void SwitchToDocument(TGraphDocument& document) override;
    /// Asks nothing. Closing the last document opens an untitled one.
    void CloseDocument(TGraphDocument* document);
    /// Offers to save the changes first; false when the user has cancelled. `noToAll` carries that answer on to the
    /// next call.
    bool AskCloseCurrent(bool* noToAll = nullptr);
    bool CloseAll();
    /// `CloseAll`, and no mode objects.
    bool CanCloseAll();

    // Files. `OpenDocument` and `WriteDocument` leave reporting a failure to their callers.

    bool OpenDocument(const std::string& fileName) override;
    /// A failure leaves the file, and the document's name and state, as they were.
    bool WriteDocument(TGraphDocument& document, const std::string& fileName) override;
    bool OpenWithDialog();
    /// Reports why it could not.
    bool OpenRecentFile(const std::string& fileName);
    bool SaveDocument(TGraphDocument* document);
    bool SaveDocumentAs(TGraphDocument* document);
    bool SaveAll();
    /// True when another document can be opened; otherwise it tells the user.
    bool CheckRoomForDocument() const;

    // Files of other programs

    void ExportDocument();
    void ExportToPDF();
    void ImportFile();
    /// False when the filter has read no picture or document.
    bool ImportWith(exchange::TGrExpImpFilter& filter, const std::string& fileName);

    // Printing

    void PrintDocument();
    void PageSetup();
    void PrinterSetup();

    // The clipboard

    /// False when nothing was copied.
    bool CopySelection();
    void CutSelection();
    /// Carries out one of the paste commands.
    void PasteFromClipboard(int command);

    // Documents of containers. `CloseDocument` closes them.

    /// A new, empty one; null when too many are open.
    TGraphDocument* OpenEmbeddedDocument(std::string name);
    void SetEmbeddedTitle(TGraphDocument& document, std::string title);
    /// Makes it current, with its objects in the middle of the view.
    void ShowEmbeddedDocument(TGraphDocument& document);

    // Pages

    document::TDocumentPage* AddPage() override;
    void DeleteCurrentPage() override;
    void PageCommand(TPageMove move);
    void GoToPage(int index);
    void SetPageName(document::TDocumentPage& page, std::string name);

    // Objects. The pictures stay the caller's.

    /// Puts copies of the objects on the current page when that is empty, else on a new one, and names the page.
    bool ImportPictureAsPage(const TPicture* picture, std::string pageName);
    /// Appends copies of the objects and selects them, as one undo step.
    void PasteAsObjects(const TPicture& picture);
    /// Offers the picture to one mode after the other; `PasteAsObjects` when none takes it.
    void PasteIntoMode(TPicture& picture);
    void SelectAll();
    void InsertOleObject();
    void RepaintObject(const graphics::TGraphObject* object);

    // What the menus and bars show

    void UpdateCommandStates() override { UpdateClipboardCommands(); }
    void UpdateClipboardCommands();
    void UpdatePageCommands() override;
    void UpdatePageView() override;
    void UpdateDocumentCommands();
    void UpdateUndoCommands();
    void UpdateViewCommands();
    void RefreshAll();

private:
    enum class TSaveResult : std::uint8_t
    {
        Saved,
        Cancelled,
        Failed
    };

    bool HasOnlyUntouchedDocument() const;
    void ReplaceUntouchedDocument();
    void RemoveDocument(int index);
    void AppendDocument(std::unique_ptr<TGraphDocument> document, const TDocumentViewState& state);
    void ShowDocument(int index);
    void StoreViewState();
    TDocumentViewState ViewStateOf(const TGraphDocument& document) const;
    TGraphDocument* FindDocument(const std::string& fileName) const;
    bool ReadDocument(const std::string& fileName, TGraphDocument* replaced);
    TSaveResult Save(TGraphDocument& document);
    TSaveResult UpdateContainer(TGraphDocument& document);
    void ConnectEmbedding(bool connected);
    TSaveResult SaveUnderNewName(TGraphDocument& document);
    bool SaveAndReport(TGraphDocument& document, const std::string& fileName);
    bool AskAboutChanges(bool* noToAll);

    template <typename Change>
    void ChangePage(Change change);
    int AppendObjects(const TPicture& picture);
    void ExportWith(exchange::TGrExpImpFilter& filter, const std::string& fileName);
    void StepHistory(bool forwards);
    void TakeRecentFile(int index);
    void ToggleViewOption(int command);
    void EnableCommand(int command, bool enabled) const;

    std::unique_ptr<editor::TGraphActionList> m_actions;
    editor::TEditorActTracer m_tracer;
    /// One for each of `Documents`, in the same order.
    std::vector<TDocumentViewState> m_viewStates;
    int m_untitledCount = 0;
};

/// The edit handler of the program's editor; null while there is none.
TExtEditHandler* EditorHandler();

} // namespace qor::shell
