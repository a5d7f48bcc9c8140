#include "shell/printing/DocPrintManager.h"

#include "graphics/geometry/Numbers.h"
#include "graphics/page/PrinterSheet.h"
#include "graphics/ports/DCPort.h"
#include "lib/core/Paths.h"
#include "lib/window/Application.h"
#include "lib/window/ScopeExit.h"
#include "lib/window/TitledBoxes.h"
#include "lib/window/messages/MessageBoxes.h"
#include "lib/window/printing/PrintDialog.h"
#include "lib/window/printing/QorPrinter.h"
#include "platform/gui/Window.h"
#include "platform/system/CodePages.h"
#include "platform/system/File.h"
#include "platform/system/Folders.h"
#include "shell/printing/PosterSheets.h"
#include "shell/printing/PrintingAbortDlg.h"
#include "shell/res/Printing.rh"

#include <algorithm>

namespace qor::shell {

using namespace document;
using namespace graphics;
using namespace gui;
using namespace window;

namespace {

/// The numbers under which failed calls are logged.
struct TCallNumbers
{
    int Context, StartDoc, ResetDC, EndDoc, AbortDoc;
    int StartPage = 10, EndPage = 11;
};

constexpr TCallNumbers DocumentCalls{.Context = 2, .StartDoc = 6, .ResetDC = 7, .EndDoc = 8, .AbortDoc = 9};
constexpr TCallNumbers PictureCalls{.Context = 13, .StartDoc = 17, .ResetDC = 18, .EndDoc = 19, .AbortDoc = 20};

struct TPrintedPage
{
    const TPicture* Picture = nullptr;
    const TPageStruct* Layout = nullptr;
    COLORREF Background = WhiteColor;
    std::string NumberText;
};

/// The print dialog, in which the selection is the current page.
class TVardexPrintDialog : public TPrintDialog
{
public:
    using TPrintDialog::TPrintDialog;

    void SetupWindow() override
    {
        Window()->SetDlgItemText(IdSelection, "&Current Page");
        TPrintDialog::SetupWindow();
    }
};

std::pair<int, int> ResolveRange(const TPrintSettings& settings, const TGraphDocument& document)
{
    const int lastPage = document.PageCount() - 1;
    if (settings.Range == TRangeKind::CurrentPage)
        return {document.CurrentPageIndex(), document.CurrentPageIndex()};
    if (settings.Range == TRangeKind::AllPages)
        return {0, lastPage};
    const int first = std::clamp(settings.FromPage, 0, lastPage);
    return {first, std::clamp(settings.ToPage, first, lastPage)};
}

bool AskForBackgrounds()
{
    return MessageDialogWithKey("Do you want to print pages with the set background color?", MainWindowTitle(),
                                {Box::Yes, Box::No, Box::Question}, "Vardex_KeepPageColor",
                                TOPIC_PAGE_COLORS) == Box::Yes;
}

std::string AskForOutputFile()
{
    TFileDialog dialog{
        .Title = "Print to File", .Filters = {{"PDF Documents (*.pdf)", "*.pdf"}}, .DefaultExtension = "pdf"};
    return GetSaveFileName(dialog) ? dialog.FileName : std::string();
}

} // namespace

/// Sends pages to the printer. The first failure, or the user's Cancel, ends it.
class TDocPrintManager::TJob
{
public:
    TJob(TDocPrintManager& manager, const TCallNumbers& calls, std::string name, std::vector<TPrintedPage> pages);

    TPrintResult Run(HWND owner, bool showProgress);

private:
    bool Going() const { return m_result == TPrintResult::Printed; }
    /// Logs a call that has failed, and answers whether the job goes on.
    bool Check(bool succeeded, int call);
    bool PrintAbortProc();
    std::int64_t TotalSteps() const;
    void PrintRound(bool showProgress);
    void PrintPages();
    bool UsePaperOf(const TPageStruct& layout);
    void PrintPage(const TPrintedPage& page);
    void DrawSheet(const TPrintedPage& page, const TRect& tile, const TRect& margins);

    TQorPrinter& m_printer;
    const TPrintSettings& m_settings;
    const TCallNumbers m_calls;
    const std::string m_name;
    const std::vector<TPrintedPage> m_pages;
    const TPrinterSheet m_sheet;
    /// A file has no printer to repeat it, so it holds all the copies.
    const bool m_toFile;
    const int m_copies;
    const std::unique_ptr<TQorPrintingAbortDlg> m_abortDialog;
    HDC m_dc;
    TPrintResult m_result = TPrintResult::Printed;
    std::string m_log;
};

TDocPrintManager::TJob::TJob(TDocPrintManager& manager, const TCallNumbers& calls, std::string name,
                             std::vector<TPrintedPage> pages)
    : m_printer(manager.m_printer), m_settings(manager.Settings), m_calls(calls), m_name(std::move(name)),
      m_pages(std::move(pages)), m_sheet(PrinterSheet(m_printer)),
      m_toFile(!m_settings.OutputFile.empty() || m_printer.DeviceName() == PdfPrinterName),
      m_copies(std::max(m_settings.Copies, 1)),
      m_abortDialog(manager.CreateAbortDialog(system::FromUtf8(m_name), TotalSteps()))
{}

std::int64_t TDocPrintManager::TJob::TotalSteps() const
{
    std::int64_t steps = 0;
    for (const TPrintedPage& page : m_pages)
        steps += std::int64_t{page.Picture->Count() + page.Picture->LinkedObjects.Count()} *
                 SheetCount(page.Layout->PosterX) * SheetCount(page.Layout->PosterY);
    return steps * (m_toFile || m_settings.Collate ? m_copies : 1);
}

TPrintResult TDocPrintManager::TJob::Run(HWND owner, bool showProgress)
{
    const bool ownerWasEnabled = IsWindowEnabled(owner);
    EnableWindow(owner, false);
    const TScopeExit finish{[&] {
        EnableWindow(owner, ownerWasEnabled);
        // With the context go the papers of the job and its abort procedure.
        ResetPrinterHandle(m_printer);
    }};

    m_dc = m_printer.Handle();
    Check(static_cast<bool>(m_dc), m_calls.Context);
    SetAbortProc(m_dc, [this](HDC, int error) { return Check(error == 0, m_calls.EndPage) && PrintAbortProc(); });
    for (int left = m_settings.Collate && !m_toFile ? m_copies : 1; left > 0 && Going(); --left)
        PrintRound(showProgress);

    if (!m_log.empty())
        static_cast<void>(system::WriteWholeFile(PrintLogName(), m_log));
    return m_result;
}

bool TDocPrintManager::TJob::Check(bool succeeded, int call)
{
    if (!succeeded && m_result != TPrintResult::Cancelled) {
        m_log += "Function " + std::to_string(call) + ", error 0\n";
        m_result = TPrintResult::Failed;
    }
    return Going();
}

bool TDocPrintManager::TJob::PrintAbortProc()
{
    MSG message;
    TOWLApplication* application = OWLApplication();
    while (application && !m_abortDialog->Cancelled() && application->ProcessOneMessage(message)) {
    }
    if (Going() && m_abortDialog->Cancelled())
        m_result = TPrintResult::Cancelled;
    return Going();
}

/// One document of the printer's queue.
void TDocPrintManager::TJob::PrintRound(bool showProgress)
{
    const TJobStart start = StartDoc(m_dc, m_name, m_settings.OutputFile);
    if (start == TJobStart::Cancelled)
        m_result = TPrintResult::Cancelled;
    if (!Check(start == TJobStart::Started, m_calls.StartDoc))
        return;
    if (showProgress && !m_abortDialog->HandleAllocated())
        CreateWindowObject(m_abortDialog.get(), true);

    try {
        PrintPages();
    } catch (const std::exception&) {
        Check(false, m_calls.EndPage);
    }
    if (Going())
        Check(EndDoc(m_dc), m_calls.EndDoc);
    else
        Check(AbortDoc(m_dc), m_calls.AbortDoc);
}

void TDocPrintManager::TJob::PrintPages()
{
    const int rounds = m_toFile && m_settings.Collate ? m_copies : 1;
    const int repeats = m_toFile && !m_settings.Collate ? m_copies : 1;
    for (int round = 0; round < rounds; ++round) {
        for (const TPrintedPage& page : m_pages) {
            for (int repeat = 0; repeat < repeats && Going() && UsePaperOf(*page.Layout); ++repeat)
                PrintPage(page);
        }
    }
}

bool TDocPrintManager::TJob::UsePaperOf(const TPageStruct& layout)
{
    TPageStruct upright = layout;
    upright.SwapForOrientation();
    DEVMODE mode = m_printer.DeviceMode();
    mode.Orientation = layout.Orientation;
    mode.PaperSize = m_printer.FindPaperBySize(upright.PaperWidth, upright.PaperHeight);
    mode.Copies = m_toFile || m_settings.Collate ? 1 : m_copies;
    return Check(ResetDC(m_dc, mode), m_calls.ResetDC);
}

void TDocPrintManager::TJob::PrintPage(const TPrintedPage& page)
{
    const TPageStruct& layout = *page.Layout;
    const int resolution = GetDeviceCaps(m_dc, LOGPIXELSX);
    const auto toDots = [&](int units) { return InchesToDevice(resolution, IntToReal(units) / LogicalResolution); };
    const auto toUnits = [&](int dots) {
        return InchesToDevice(LogicalResolution, DeviceToInches(resolution, IntToReal(dots)));
    };
    const TRect lost = UnprintableMargins(m_sheet, layout.Orientation, resolution);
    const TRect margins = UnprintableMargins(m_sheet, layout.Orientation, LogicalResolution);
    const TSize printable{std::min(GetDeviceCaps(m_dc, HORZRES), toDots(layout.PaperWidth) - lost.Left - lost.Right),
                          std::min(GetDeviceCaps(m_dc, VERTRES), toDots(layout.PaperHeight) - lost.Top - lost.Bottom)};
    const TSize size{toUnits(printable.Width), toUnits(printable.Height)};

    const int columns = SheetCount(layout.PosterX);
    for (int sheet = 0; sheet < columns * SheetCount(layout.PosterY); ++sheet) {
        if (!Going() || !Check(StartPage(m_dc), m_calls.StartPage))
            return;
        const TPoint origin = margins.TopLeft() + TPoint{sheet % columns * size.Width, sheet / columns * size.Height};
        {
            const TSavedDC saved(m_dc);
            SetMapping(m_dc, {MM_ANISOTROPIC, origin, {size.Width + 1, size.Height + 1}, {}, printable});
            DrawSheet(page, TRect::At(origin, size), margins);
        }
        if (PrintAbortProc())
            Check(EndPage(m_dc), m_calls.EndPage);
    }
}

void TDocPrintManager::TJob::DrawSheet(const TPrintedPage& page, const TRect& tile, const TRect& margins)
{
    constexpr int NumberInset = 20;
    TPrnPort port(LogicalResolution);
    const TPortAttachment attached(port, m_dc);
    const TScopeExit restoreColor{[shown = CurrentPageColor] { CurrentPageColor = shown; }};
    CurrentPageColor = page.Background;
    if (page.Background != WhiteColor) {
        port.Pen.SetSolid(0, page.Background);
        port.Brush.SetSolid(page.Background);
        port.DrawRectangle({tile.Left - margins.Left, tile.Top - margins.Top, tile.Right + margins.Right,
                            tile.Bottom + margins.Bottom});
    }

    for (const TObjectColl* objects : {&page.Picture->Objects, &page.Picture->LinkedObjects}) {
        for (int index = 0; index < objects->Count() && PrintAbortProc(); ++index) {
            page.Picture->DrawObjectOnPrinter(port, *(*objects)[index]);
            m_abortDialog->StepProgress();
        }
    }

    port.Font.SetInfo({.Style = FontItalic});
    port.DrawTextInRect(tile.Inflated(-NumberInset, -NumberInset), page.NumberText, AlignRight | AlignBottom);
}

bool RunPrintDialog(TQorPrinter& printer, TPrintSettings& settings, int pageCount, bool noPageNumbers)
{
    constexpr std::array Kinds{TRangeKind::AllPages, TRangeKind::CurrentPage, TRangeKind::PageRange};
    TVardexPrintDialog dialog(nullptr, printer);
    dialog.HelpContext = TOPIC_PRINTING;
    dialog.AllowSelection = true;
    dialog.Range = TPrintRange::Selection;
    dialog.Collate = settings.Collate;
    dialog.MaxPage = noPageNumbers ? 0 : pageCount;
    dialog.ToPage = pageCount;
    try {
        if (!dialog.Execute())
            return false;
    } catch (const std::exception& error) {
        MessageDialog({}, error.what(), {}, {Box::OK, Box::Error});
        return false;
    }

    const std::string outputFile = dialog.PrintToFile ? AskForOutputFile() : std::string();
    if (dialog.PrintToFile && outputFile.empty())
        return false;
    settings = {.Range = Kinds[static_cast<int>(dialog.Range)],
                .FromPage = dialog.FromPage - 1,
                .ToPage = dialog.ToPage - 1,
                .Copies = dialog.Copies,
                .Collate = dialog.Collate,
                .OutputFile = outputFile};
    return true;
}

TDocPrintManager::TDocPrintManager(std::string title, TQorPrinter& printer)
    : m_title(std::move(title)), m_printer(printer)
{}

TDocPrintManager::~TDocPrintManager() = default;

bool TDocPrintManager::SetupDialog(int pageCount, bool noPageNumbers)
{
    return RunPrintDialog(m_printer, Settings, pageCount, noPageNumbers);
}

std::unique_ptr<TQorPrintingAbortDlg> TDocPrintManager::CreateAbortDialog(std::string_view name,
                                                                          std::int64_t totalSteps)
{
    return std::make_unique<TQorPrintingAbortDlg>(m_title, core::ExtractFileNameSafe(name), m_printer.DeviceName(),
                                                  m_printer.PortName(), totalSteps);
}

TPrintResult TDocPrintManager::PrintDocument(HWND owner, const TGraphDocument& document, const std::string& name)
{
    const bool numbered = Settings.PageNumbers && document.PageCount() > 1;
    std::vector<TPrintedPage> pages;
    for (auto [index, last] = ResolveRange(Settings, document); index <= last; ++index) {
        const TDocumentPage& page = *document.PageAt(index);
        const std::string number = std::to_string(index + 1) + " of " + std::to_string(document.PageCount());
        pages.push_back({&page.Picture(), &page.Layout, page.BackgroundColor, numbered ? number : ""});
    }

    const auto isColored = [](const TPrintedPage& page) { return page.Background != WhiteColor; };
    if (std::ranges::any_of(pages, isColored) && !AskForBackgrounds()) {
        for (TPrintedPage& page : pages)
            page.Background = WhiteColor;
    }
    return TJob(*this, DocumentCalls, name, std::move(pages)).Run(owner, true);
}

TPrintResult TDocPrintManager::PrintPicture(HWND owner, const TPicture& picture, const std::string& name,
                                            const TPageStruct& layout)
{
    return TJob(*this, PictureCalls, name, {{&picture, &layout}}).Run(owner, false);
}

} // namespace qor::shell
