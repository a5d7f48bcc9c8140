#include "automation/Document.h"

#include "automation/AutoObject.h"
#include "automation/Conversions.h"
#include "automation/Picture.h"
#include "automation/Window.h"
#include "graphics/page/PrinterSheet.h"
#include "hostlink/Manager.h"
#include "lib/core/Strings.h"
#include "lib/window/printing/QorPrinter.h"
#include "platform/system/FileSystem.h"
#include "shell/editor/ExtEditHandler.h"
#include "shell/printing/DocPrintManager.h"
#include "shell/printing/PageSetup.h"
#include "shell/startup/VdMainWindow.h"

namespace qor::automation {

using namespace graphics;
using shell::TDocPrintManager;
using shell::TPrintResult;
using window::SharedPrinter;

namespace {

/// A page count of 0 offers no range.
QorAutoResult RunPrintJob(bool execDlg, int pageCount,
                          const std::function<TPrintResult(TDocPrintManager&, gui::HWND)>& print)
{
    Editor().EndTextEditing();
    TDocPrintManager manager(hostlink::QorManager()->GetFullTitle(), SharedPrinter());
    if (execDlg && !manager.SetupDialog(std::max(pageCount, 1), pageCount == 0))
        return qar_Cancelled;
    const TPrintResult result = print(manager, MainWindow().Handle());
    return result == TPrintResult::Printed ? qar_Ok : result == TPrintResult::Cancelled ? qar_Cancelled : qar_Failed;
}

bool Fit(TPageStruct& layout)
{
    return FitPageToPrinter(PrinterSheet(SharedPrinter()), layout);
}

class TQorVardexPage : public TAutoObjectSimple, public IQorVardexPage
{
public:
    explicit TQorVardexPage(TPageRef page) : Page(std::move(page)) {}

    const void* Subject() const override { return &Page.Page(); }

    TRef<IUnknown> get_Document() override { return WrapDocument(Page); }
    std::string get_Name() override { return Page.Page().Name; }
    void put_Name(const std::string& name) override { Editor().SetPageName(Page.Page(), name); }
    TRef<IQorPicture> get_Picture() override { return WrapPicture(Page); }
    QorSize get_Size() override { return {double(Layout().PaperWidth), double(Layout().PaperHeight)}; }
    QorSize get_PosterSize() override { return {double(Layout().PageWidth), double(Layout().PageHeight)}; }
    QorRect get_Margins() override { return ToQorRect(Layout().Margins); }
    QorRect get_Workspace() override { return ToQorRect(Page.Page().PrintableRect()); }
    QorSize get_PosterFactor() override { return {Layout().PosterX, Layout().PosterY}; }
    int get_DPI() override { return Page.Picture().Resolution(); }

    QorPageOrientation get_Orientation() override
    {
        return Layout().Orientation == PortraitOrientation ? QorPageOrientation::Portrait
                                                           : QorPageOrientation::Landscape;
    }

    void put_Size(const QorSize& sheet) override
    {
        TPageStruct layout = Layout();
        layout.PaperWidth = ToRounded(sheet.Width);
        layout.PaperHeight = ToRounded(sheet.Height);
        Fit(layout);
        SetLayout(layout);
    }

    void put_Margins(const QorRect& margins) override
    {
        TPageStruct layout = Layout();
        layout.Margins = {ToRounded(margins.Left), ToRounded(margins.Top), ToRounded(margins.Right),
                          ToRounded(margins.Bottom)};
        SetLayout(layout);
    }

    void put_Orientation(QorPageOrientation orientation) override
    {
        TPageStruct layout = Layout();
        layout.SetOrientation(orientation == QorPageOrientation::Portrait ? PortraitOrientation : LandscapeOrientation);
        SetLayout(layout);
    }

    void put_PosterFactor(const QorSize& sheets) override
    {
        TPageStruct layout = Layout();
        layout.PosterX = static_cast<float>(ToRounded(sheets.Width));
        layout.PosterY = static_cast<float>(ToRounded(sheets.Height));
        if (Fit(layout))
            SetLayout(layout);
    }

    void Delete() override
    {
        const int index = Page.Document().IndexOfPicture(&Page.Picture());
        if (Page.IsOpen() && Page.Show()) {
            Editor().GoToPage(index);
            Editor().DeleteCurrentPage();
        } else {
            Page.Document().DeletePage(index);
        }
        Page.MarkModified();
    }

    QorAutoResult PrintPage(bool execDlg) override
    {
        // A copy, for calls are served while it prints.
        return RunPrintJob(execDlg, 0, [this](TDocPrintManager& manager, gui::HWND owner) {
            return manager.PrintPicture(owner, TPicture(nullptr, Page.Picture()), get_Name(), TPageStruct(Layout()));
        });
    }

    bool ExecPageSetup() override
    {
        TPageStruct layout = Layout();
        if (RunPageSetup(layout, SharedPrinter(), shell::TPageSetupOptions{.ApplyToLocked = true}) ==
            shell::TPageSetupResult::Cancelled)
            return false;
        SetLayout(layout);
        return true;
    }

    bool LoadPageSetup(const std::string& key) override
    {
        const auto layout = shell::StoredPageLayout(key, PrinterSheet(SharedPrinter()));
        if (layout)
            SetLayout(*layout);
        return layout.has_value();
    }

    bool StorePageSetup(const std::string& key) override
    {
        Layout().SaveToIni(key);
        return true;
    }

    const TPageRef Page;

private:
    const TPageStruct& Layout() const { return Page.Page().Layout; }

    void SetLayout(const TPageStruct& layout)
    {
        Page.Page().Layout = layout;
        Page.MarkModified();
        if (Page.IsShown())
            Editor().UpdatePageView();
    }
};

class TQorVardexDocument : public TAutoObjectSimple, public IQorVardexDocument
{
public:
    explicit TQorVardexDocument(TDocumentRef document) : Reference(std::move(document)) {}

    const void* Subject() const override { return &Document(); }

    TRef<IUnknown> get_Window() override { return WrapEditorWindow(); }
    TNativeText get_Name() override { return Document().FileNameOnly(); }
    TNativeText get_FullName() override { return Document().FileName; }
    std::string get_DocumentType() override { return std::string(IQorVardexDocument::Describe().Id); }
    QorAutoResult ReservedC(const TVariant&, const TVariant&) override { return qar_NotSupported; }
    QorAutoResult ReservedD() override { return qar_BadArgument; }

    QorAutoResult Save(const TNativeText& fileName, const TVariant&) override
    {
        const bool saved = fileName == "*" ? Editor().SaveDocumentAs(&Document())
                           : core::TrimView(fileName).empty()
                               ? Editor().SaveDocument(&Document())
                               : Editor().WriteDocument(Document(), system::GetFullPathName(fileName));
        Editor().RefreshAll();
        return saved ? qar_Ok : qar_IOError;
    }

    QorAutoResult Print(bool execDlg) override
    {
        return RunPrintJob(execDlg, get_PagesCount(), [this](TDocPrintManager& manager, gui::HWND owner) {
            return manager.PrintDocument(owner, *TGraphDocument::CreateCopy(Document()), get_FullName());
        });
    }

    TRef<IQorVardexPage> get_ActivePage() override { return WrapPage(Reference, Document().CurrentPage()); }
    void put_ActivePage(const TRef<IQorVardexPage>&) override {}
    int get_PagesCount() override { return Document().PageCount(); }
    TRef<IQorVardexPage> Pages(int index) override { return WrapPage(Reference, Document().PageAt(index)); }
    TRef<IQorVardexPage> NewPage() override { return WrapPage(Reference, AppendPage()); }

    void DeletePage(const TRef<IQorVardexPage>& page) override
    {
        if (page)
            page->Delete();
    }

    TRef<IQorVardexPage> AddPageCopy(const TRef<IQorVardexPage>& page, bool replaceLastEmptyPage) override
    {
        const auto* original = FindAutomationObject<TQorVardexPage>(page);
        if (!original)
            return nullptr;
        const TDocumentPage& source = original->Page.Page();
        TDocumentPage* last = Document().PageAt(get_PagesCount() - 1);
        TDocumentPage* filled = replaceLastEmptyPage && last->Picture().IsEmpty() ? last : AppendPage();
        if (filled && filled != &source) {
            filled->Assign(source);
            Reference.MarkModified();
            Editor().UpdatePageCommands();
            Editor().UpdatePageView();
        }
        return WrapPage(Reference, filled);
    }

    const TDocumentRef Reference;

private:
    TGraphDocument& Document() const { return Reference.Document(); }

    TDocumentPage* AppendPage()
    {
        if (Reference.IsOpen() && Reference.Show())
            return Editor().AddPage();
        TDocumentPage* page = Document().AddPage();
        Document().GoToLastPage();
        Reference.MarkModified();
        return page;
    }
};

} // namespace

TRef<IQorVardexDocument> WrapDocument(const TDocumentRef& document)
{
    return std::make_shared<TQorVardexDocument>(document);
}

TRef<IQorVardexPage> WrapPage(const TDocumentRef& document, TDocumentPage* page)
{
    return page ? std::make_shared<TQorVardexPage>(TPageRef(document, *page)) : nullptr;
}

const TDocumentRef* DocumentOf(const TRef<IUnknown>& object)
{
    const auto* document = FindAutomationObject<TQorVardexDocument>(object);
    return document ? &document->Reference : nullptr;
}

} // namespace qor::automation
