#include "ScriptedUser.h"
#include "lib/window/ProgramFiles.h"
#include "lib/window/commondialogs/CommonDialog.h"
#include "lib/window/controls/Buttons.h"
#include "lib/window/controls/ListControls.h"
#include "lib/window/printing/PrinterAbortDialog.h"
#include "lib/window/printing/QorPrinter.h"

#include <filesystem>

namespace qor::window {
namespace {

using namespace gui;

class Printer : public testing::Test
{
protected:
    Printer()
    {
        printer.SelectByNames({PdfPrinterName});
        SetPaperCode(printer, DMPAPER_A4);
    }

    TQorPrinter printer;
};

TEST_F(Printer, FollowsPaperAndOrientation)
{
    SetPrinterOrientation(printer, DMORIENT_LANDSCAPE);
    SetPrinterOrientation(printer, 7);
    EXPECT_EQ(printer.GetPaperSize(), (TSize{2970, 2100}));

    EXPECT_EQ(printer.FindPaperBySize(2550, 3300), DMPAPER_LETTER);
    EXPECT_EQ(printer.FindPaperBySize(123, 456), DMPAPER_A4);
    for (const int code : {DMPAPER_A4, DMPAPER_LETTER}) {
        SetPaperCode(printer, code);
        const double printable = printer.GetPageSizePixels().Width * 254.0 / printer.GetResolution();
        const TRect margins = printer.GetMargins();
        EXPECT_NEAR(margins.Left + printable + margins.Right, printer.GetPaperSize().Width, 1);
    }
}

TEST_F(Printer, HasFallbacksWhileItIsNotReady)
{
    printer.SelectByNames({"No such printer"});
    EXPECT_EQ(printer.State(), TPrinterState::NoHandle);
    EXPECT_EQ(printer.GetMargins(), TRect{});
    EXPECT_EQ(printer.GetPaperSize(), (TSize{2100, 2970}));
    EXPECT_EQ(printer.GetPageSizePixels(), (TSize{100, 100}));
}

TEST_F(Printer, TakesTheSetupOnlyOnOK)
{
    const auto choosesLetterLandscape = [](int button) {
        return [button](TDialog& dialog) {
            dialog.DlgItem<TOWLComboBox>(104).SelectString("Letter");
            dialog.CheckDlgButton(107, true);
            PostClick(dialog, button);
        };
    };
    TScriptedUser user{choosesLetterLandscape(IDCANCEL), choosesLetterLandscape(IDOK)};
    printer.Setup(nullptr);
    EXPECT_EQ(printer.GetPaperSize(), (TSize{2100, 2970}));
    printer.Setup(nullptr);
    EXPECT_EQ(printer.GetPaperSize(), (TSize{2794, 2159}));
}

TEST(PrinterAbortDialog, NamesTheJobAndHearsCancel)
{
    TPrinterAbortDlg dialog("Aspirin", "PDF", "");
    dialog.BuildWindow();
    EXPECT_EQ(dialog.GetDlgItemText(101), "Aspirin");
    EXPECT_EQ(dialog.GetDlgItemText(102), "on the PDF Printer");
    EXPECT_EQ(dialog.GetDlgItemText(103), "");
    dialog.Perform(WM_COMMAND, IDCANCEL);
    EXPECT_TRUE(dialog.Aborted());
}

TEST_F(Printer, LeavesNoFileWhenTheJobIsCancelled)
{
    const std::string file = UniqueTempFileName("job", "pdf");
    const HDC dc = printer.Handle();
    const auto dialog = printer.MakeAbortDialog("Aspirin");
    dialog->BuildWindow();
    StartDoc(dc, "Aspirin", file);
    ASSERT_TRUE(StartPage(dc));
    dialog->Perform(WM_COMMAND, IDCANCEL);
    EXPECT_FALSE(EndPage(dc));
    EXPECT_FALSE(EndDoc(dc));
    EXPECT_FALSE(std::filesystem::exists(file));
}

TEST(CommonDialog, LendsItsControlsToEachRun)
{
    constexpr int IdAromatic = 12;
    struct TSampleDialog : TOWLCommonDialog
    {
        bool Execute() override { return TaskModalDialog("ALLCONTROLS"); }
    } dialog;
    const TOWLCheckBox* box = BindCheckBox(&dialog, IdAromatic);
    for (const bool checked : {true, false}) {
        TScriptedUser user{Clicks(IdAromatic), Clicks(IDOK)};
        EXPECT_TRUE(dialog.Execute());
        EXPECT_EQ(box->GetChecked(), checked);
    }
}

} // namespace
} // namespace qor::window
