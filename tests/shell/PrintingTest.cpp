#include "RunningEditor.h"
#include "exchange/builders/TextObjects.h"
#include "lib/window/printing/QorPrinter.h"
#include "platform/system/File.h"
#include "shell/printing/DocPrintManager.h"
#include "shell/printing/PageSetup.h"
#include "shell/printing/PrintingAbortDlg.h"
#include "support/Picture.h"
#include "support/ScratchFolder.h"

namespace qor::shell {
namespace {

using namespace document;

/// Three pages that say "A", "B" and "C"; the second is current.
class Printing : public RunningEditor
{
protected:
    Printing()
    {
        window::SharedPrinter().SelectByNames({gui::PdfPrinterName});
        for (const char* text : {"A", "B", "C"})
            Write(*Document.AddPage(), text, 300);
        Document.GoToPage(1);
    }

    static void Write(TDocumentPage& page, const char* text, int x)
    {
        page.Picture().AddObject(exchange::CreateTextObject(&page.Picture(), text, {x, 300, x + 200, 400}, false));
    }

    /// The text of each sheet, followed by a bar.
    std::string Printed(TPrintSettings settings)
    {
        TDocPrintManager manager("Vardex", window::SharedPrinter());
        manager.Settings = std::move(settings);
        manager.Settings.OutputFile = File;
        EXPECT_EQ(manager.PrintDocument(MainWindow().Handle(), Document, "letters"), TPrintResult::Printed);
        return tests::OutputOf("pdftotext " + File + " - | tr -d ' \\n' | tr '\\f' '|'");
    }

    TGraphDocument Document{TDocumentKind::New, "letters"};
    tests::TScratchFolder Folder;
    const std::string File = Folder / "printed.pdf";
};

TEST_F(Printing, FollowsRangeCopiesAndPosterFactors)
{
    EXPECT_EQ(Printed({.Range = TRangeKind::CurrentPage, .PageNumbers = true}), "B2of3|");
    EXPECT_EQ(Printed({TRangeKind::PageRange, 4, 1}), "C|");
    EXPECT_EQ(Printed({TRangeKind::PageRange, 0, 1, 2}), "A|A|B|B|");
    EXPECT_EQ(Printed({.Copies = 2, .Collate = true}), "A|B|C|A|B|C|");

    Document.CurrentPageLayout()->PosterX = 1.2F;
    Write(*Document.CurrentPage(), "X", 2700);
    EXPECT_EQ(Printed({TRangeKind::CurrentPage}), "B|X|");
    EXPECT_TRUE(MainWindow().Enabled());
}

TEST_F(Printing, TellsAFailureFromCancelAndKeepsTheOldFile)
{
    struct TCancelling : TDocPrintManager
    {
        using TDocPrintManager::TDocPrintManager;

        std::unique_ptr<TQorPrintingAbortDlg> CreateAbortDialog(std::string_view name, std::int64_t steps) override
        {
            auto dialog = TDocPrintManager::CreateAbortDialog(name, steps);
            gui::PostCall([shown = dialog.get()] { shown->idCancel(); });
            return dialog;
        }
    } cancelling("Vardex", window::SharedPrinter());
    ASSERT_TRUE(system::WriteWholeFile(File, "old"));
    cancelling.Settings.OutputFile = File;
    EXPECT_EQ(cancelling.PrintDocument({}, Document, "letters"), TPrintResult::Cancelled);
    EXPECT_EQ(system::ReadWholeFile(File), "old");

    TDocPrintManager failing("Vardex", window::SharedPrinter());
    failing.Settings.OutputFile = File + "/below-a-file";
    EXPECT_EQ(failing.PrintPicture({}, *Document.CurrentPicture(), "B", *Document.CurrentPageLayout()),
              TPrintResult::Failed);
    EXPECT_EQ(system::ReadWholeFile(window::PrintLogName()), "Function 17, error 0\n");
}

TEST(PageSetup, LeavesAnInchOfPaperAndRoomBetweenTheMargins)
{
    graphics::TPageStruct layout({3000, 200}, {2000, 10, 2000, 10}, graphics::PortraitOrientation);
    SettleLayout(layout, {});
    EXPECT_EQ(layout.PaperHeight, 300);
    EXPECT_EQ(layout.Margins, (TRect{1000, 10, 1000, 10}));
}

} // namespace
} // namespace qor::shell
