#include "automation/Window.h"

#include "automation/Application.h"
#include "automation/AutoObject.h"
#include "automation/Conversions.h"
#include "automation/Document.h"
#include "automation/PictureStreams.h"
#include "lib/core/Strings.h"
#include "platform/system/FileSystem.h"
#include "shell/editor/ExtEditHandler.h"
#include "shell/startup/VdEditWindow.h"
#include "shell/startup/VdMainWindow.h"

namespace qor::automation {

using document::DrawModeCommand;
using document::StructureModeCommand;

namespace {

class TQorVardexWindow : public TAutoObjectSimple, public IQorVardexWindow
{
public:
    TRef<IQorDocument> NewDocument(const std::string& docType) override
    {
        return MakeDocument(docType, [] {
            Editor().NewDocument(false);
            return true;
        });
    }

    TRef<IQorDocument> OpenDocument(const std::string& docType, const TNativeText& fileName, const TVariant&) override
    {
        return MakeDocument(docType, [&] { return Editor().OpenDocument(system::GetFullPathName(fileName)); });
    }

    TRef<IQorDocument> ReservedA(const TVariant&, const TVariant&, const TVariant&) override
    {
        Fail(qar_NotSupported);
        return nullptr;
    }

    QorAutoResult get_LastResult() override { return std::exchange(m_lastResult, qar_Ok); }
    TRef<IUnknown> get_Application() override { return CreateApplicationObject(); }
    std::string get_Caption() override { return MainWindow().GetEditorToolWindow().GetName(); }
    TRef<IQorDocument> get_ActiveDocument() override { return CurrentDocument(); }
    int get_DocumentsCount() override { return Editor().Documents.Count(); }
    bool get_ReservedB() override { return Fail(qar_NotSupported); }

    void ActivateDocument(const TRef<IQorDocument>& document) override { ShowIfOpen(document); }

    TRef<IQorDocument> Documents(int index) override
    {
        return index >= 0 && index < get_DocumentsCount() ? WrapDocument(TDocumentRef(*Editor().Documents[index]))
                                                          : nullptr;
    }

    bool CloseDocument(const TRef<IQorDocument>& document) override
    {
        return ShowIfOpen(document) ? Editor().AskCloseCurrent() || Fail(qar_Failed) : Fail(qar_BadArgument);
    }

    QorVardexMode get_ActiveMode() override
    {
        return Mode().CommandId == StructureModeCommand ? qvm_Structure : qvm_Draw;
    }

    void put_ActiveMode(QorVardexMode mode) override
    {
        if (mode == qvm_Structure || mode == qvm_Draw)
            Editor().ActivateHandlerById(mode == qvm_Draw ? DrawModeCommand : StructureModeCommand);
    }

    TRef<IQorVardexPage> CreateVirtualPage() override { return CreateVirtualDocument()->Pages(0); }
    TRef<IQorVardexDocument> CreateVirtualDocument() override { return WrapDocument(TDocumentRef::CreateVirtual()); }

    bool AddDocument(const TRef<IQorVardexDocument>& document) override
    {
        return Editor().CanAddDocument() && DocumentOf(document) && DocumentOf(document)->Show();
    }

    TRef<IQorVardexDocument> AddDocumentCopy(const TRef<IQorVardexDocument>& document) override
    {
        const TDocumentRef* source = DocumentOf(document);
        return source && Editor().AddDocument(TGraphDocument::CreateCopy(source->Document())) ? CurrentDocument()
                                                                                              : nullptr;
    }

    bool IsSelectionEmpty() override { return Mode().IsSelectionEmpty(); }
    void SelectAll() override { Editor().SelectAll(); }
    void UnselectAll() override { Mode().SelectNone(); }
    void DeleteSelection() override { Mode().DeleteSelected(); }
    void Snapshot() override { Editor().Tracer().RecordPaste(0, Editor().Picture->Count()); }
    double get_AngstroemsPerPixel() override { return AngstroemsPerUnit(); }

    TBytes StoreSelectionAsPicture() override
    {
        TPicture selection;
        Mode().CopySelection(selection);
        return PictureToStream(selection);
    }

    bool StickPictureOnCursor(const TBytes& stream) override
    {
        const auto picture = ReadPictureStream(stream);
        if (picture)
            Editor().PasteIntoMode(*picture);
        return picture != nullptr;
    }

private:
    static document::TLocalHandler& Mode() { return *Editor().ActiveHandler(); }
    static TRef<IQorVardexDocument> CurrentDocument() { return WrapDocument(TDocumentRef(*Editor().Document)); }

    static bool ShowIfOpen(const TRef<IQorDocument>& document)
    {
        const TDocumentRef* reference = DocumentOf(document);
        return reference && reference->IsOpen() && reference->Show();
    }

    bool Fail(QorAutoResult result)
    {
        m_lastResult = result;
        return false;
    }

    TRef<IQorDocument> MakeDocument(const std::string& docType, const std::function<bool()>& make)
    {
        const bool isOurs = docType.empty() || core::EqualNoCase(docType, IQorVardexDocument::Describe().Id);
        const bool made = isOurs ? (Editor().CanAddDocument() && make()) || Fail(qar_Failed) : Fail(qar_BadArgument);
        return made ? CurrentDocument() : nullptr;
    }

    QorAutoResult m_lastResult = qar_Ok;
};

} // namespace

TRef<IQorVardexWindow> WrapEditorWindow()
{
    return std::make_shared<TQorVardexWindow>();
}

} // namespace qor::automation
