// Opening, saving and closing documents.

#include "document/model/ObjectRegistry.h"
#include "exchange/DocumentFile.h"
#include "hostlink/Manager.h"
#include "lib/core/FileStream.h"
#include "lib/window/Application.h"
#include "lib/window/TitledBoxes.h"
#include "lib/window/WaitCursor.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/gui/Window.h"
#include "platform/system/FileSystem.h"
#include "shell/editor/DocumentNames.h"
#include "shell/editor/EditorStrings.h"
#include "shell/editor/ExtEditHandler.h"

namespace qor::shell {

using namespace document;
using namespace window;
using core::TBaseStream;

namespace {

// The view state follows the document in its file: the size of the rest, then page, zoom and origin.
constexpr int ViewStateSize = 8;
constexpr int SizeWithZoom = 3;
constexpr int SizeWithOrigin = 5;

void WriteViewState(TBaseStream& stream, const std::optional<TDocumentViewState>& state)
{
    stream.WriteLongInt(state ? ViewStateSize : 0);
    if (!state)
        return;
    stream.WriteInt16(state->Page);
    stream.WriteInt16(state->View.Zoom);
    stream.WriteInt16(state->View.Origin.X);
    stream.WriteInt16(state->View.Origin.Y);
}

/// What the file does not say is taken from the present view.
TDocumentViewState ReadViewState(TBaseStream& stream, const TZoomState& presentView)
{
    TDocumentViewState state{0, presentView};
    const int size = stream.ReadLongInt();
    if (size > 0)
        state.Page = stream.ReadInt16();
    if (size >= SizeWithZoom)
        state.View.Zoom = stream.ReadInt16();
    if (size >= SizeWithOrigin)
        state.View.Origin = {stream.ReadInt16(), stream.ReadInt16()};
    return stream.IsOk() ? state : TDocumentViewState{0, presentView};
}

void BringEditorToFront()
{
    if (const hostlink::TQorManager* manager = hostlink::QorManager())
        manager->RestoreWindow(EditorWindowName);
    gui::SetForegroundWindow(MainWindowHandle());
}

/// Answers a `Box` button.
int AskWhetherToSave(const TGraphDocument& document, bool offerNoToAll)
{
    BringEditorToFront();
    const std::string text = FormatTextOrResource(IsEmbedded(document) ? IDS_ASK_UPDATE_OBJECT : IDS_ASK_SAVE,
                                                  ShortenForMessage(DisplayName(document)));
    TBoxOptions options{Box::Question, Box::Yes + Box::Default, Box::No};
    if (offerNoToAll)
        options.push_back(Box::NoToAll);
    options.push_back(Box::Cancel + Box::Escape);
    return MessageDialog(MainWindowHandle(), text, MainWindowTitle(), options);
}

} // namespace

// Opening

TGraphDocument* TExtEditHandler::FindDocument(const std::string& fileName) const
{
    for (int index = 0; index < Documents.Count(); ++index) {
        TGraphDocument* document = Documents[index];
        if (document->Kind == TDocumentKind::File &&
            (document->FileName == fileName || system::IsSameFile(document->FileName, fileName)))
            return document;
    }
    return nullptr;
}

bool TExtEditHandler::OpenDocument(const std::string& fileName)
{
    TGraphDocument* open = FindDocument(fileName);
    if (open && !(open->Modified && YesNoBox(IDS_ASK_RELOAD, ShortenForMessage(fileName)))) {
        SwitchToDocument(*open);
        return true;
    }
    if (!open && !CheckRoomForDocument())
        return false;
    if (!ReadDocument(fileName, open))
        return false;
    if (!AllObjectsRead)
        ErrorBox(IDS_OBJECTS_NOT_READ, ShortenForMessage(fileName));
    return true;
}

/// The document to be replaced, if any, is closed only once the file has been read.
bool TExtEditHandler::ReadDocument(const std::string& fileName, TGraphDocument* replaced)
{
    const TWaitCursor waitCursor;
    core::TBufStream stream{fileName, core::TFileMode::Read};
    AllObjectsRead = true;
    auto document = exchange::ReadDocumentFile(fileName, stream);
    if (!document)
        return false;
    const TDocumentViewState state = ReadViewState(stream, {Zoom, ViewOrigin});

    CloseDocument(replaced);
    NotifyPictureChanging();
    ReplaceUntouchedDocument();
    AppendDocument(std::move(document), state);
    return true;
}

bool TExtEditHandler::OpenWithDialog()
{
    std::string fileName = core::LoadStringRes(IDS_DOCUMENT_MASK);
    return CanAddDocument() && SendInterfaceCommand(ifcChooseOpenFile, &fileName) && OpenRecentFile(fileName);
}

bool TExtEditHandler::OpenRecentFile(const std::string& fileName)
{
    if (!FindDocument(fileName) && !CheckRoomForDocument())
        return false;
    try {
        if (OpenDocument(fileName))
            return true;
    } catch (const std::exception&) {
        // To the user it is one more file that cannot be opened.
    }
    ErrorBox(IDS_CANNOT_OPEN_FILE, ShortenForMessage(fileName));
    return false;
}

// Saving

bool TExtEditHandler::WriteDocument(TGraphDocument& document, const std::string& fileName)
{
    EndTextEditing();
    const TWaitCursor waitCursor;
    const std::string oldName = document.FileName;
    const TDocumentKind oldKind = document.Kind;
    const bool wasModified = document.Modified;
    const bool isOpen = IndexOfDocument(&document) >= 0;

    bool written = false;
    try {
        written = core::SaveStreamToFile(fileName, [&](TBaseStream& stream) {
            exchange::SaveDocumentFileAs(document, fileName, stream);
            WriteViewState(stream, isOpen ? std::optional(ViewStateOf(document)) : std::nullopt);
        });
    } catch (const std::exception&) {
        // The old file is still there, as after any other failure.
    }

    if (!written) {
        document.FileName = oldName;
        document.Kind = oldKind;
    }
    // A copy of an embedded document does not bring its container up to date.
    if (!written || IsEmbedded(document))
        document.Modified = wasModified;
    UpdateDocumentCommands();
    UpdatePageCommands();
    return written;
}

bool TExtEditHandler::SaveAndReport(TGraphDocument& document, const std::string& fileName)
{
    if (WriteDocument(document, fileName))
        return true;
    ErrorBox(IDS_SAVE_FAILED, ShortenForMessage(fileName));
    return false;
}

TExtEditHandler::TSaveResult TExtEditHandler::Save(TGraphDocument& document)
{
    if (IsEmbedded(document))
        return UpdateContainer(document);
    if (document.Kind != TDocumentKind::File)
        return SaveUnderNewName(document);
    if (SaveAndReport(document, std::string(document.FileName)))
        return TSaveResult::Saved;
    return SaveUnderNewName(document);
}

TExtEditHandler::TSaveResult TExtEditHandler::SaveUnderNewName(TGraphDocument& document)
{
    std::string fileName = IsEmbedded(document) ? core::LoadStringRes(IDS_DOCUMENT_MASK) : document.FileName;
    if (!SendInterfaceCommand(ifcChooseSaveFile, &fileName))
        return TSaveResult::Cancelled;
    return SaveAndReport(document, fileName) ? TSaveResult::Saved : TSaveResult::Failed;
}

bool TExtEditHandler::SaveDocument(TGraphDocument* document)
{
    return document && Save(*document) == TSaveResult::Saved;
}

bool TExtEditHandler::SaveDocumentAs(TGraphDocument* document)
{
    return document && SaveUnderNewName(*document) == TSaveResult::Saved;
}

bool TExtEditHandler::SaveAll()
{
    const int current = IndexOfDocument(Document);
    bool saved = true;
    for (int index = 0; saved && index < Documents.Count(); ++index) {
        // Whoever is asked for a name wants to see what it is for.
        if (Documents[index]->Kind == TDocumentKind::New)
            SwitchToDocument(index);
        saved = SaveDocument(Documents[index]);
    }
    SwitchToDocument(current);
    return saved;
}

// Closing

bool TExtEditHandler::AskCloseCurrent(bool* noToAll)
{
    if (HasOnlyUntouchedDocument())
        return true;
    if (Document->Modified && !(noToAll && *noToAll) && !AskAboutChanges(noToAll))
        return false;
    if (Document->Kind == TDocumentKind::File)
        SendInterfaceCommand(ifcAddRecentFile, Document->FileName.c_str());
    CloseDocument(Document);
    return true;
}

/// Whether the current document may be closed.
bool TExtEditHandler::AskAboutChanges(bool* noToAll)
{
    int modifiedCount = 0;
    for (int index = 0; index < Documents.Count(); ++index)
        modifiedCount += Documents[index]->Modified;

    const int answer = AskWhetherToSave(*Document, noToAll && modifiedCount > 1);
    if (noToAll)
        *noToAll = answer == Box::NoToAll;
    if (answer != Box::Yes)
        return answer == Box::No || answer == Box::NoToAll;

    const TSaveResult result = Save(*Document);
    return result == TSaveResult::Saved || (result == TSaveResult::Failed &&
                                            YesNoBox(IDS_ASK_CLOSE_UNSAVED, ShortenForMessage(DisplayName(*Document))));
}

} // namespace qor::shell
