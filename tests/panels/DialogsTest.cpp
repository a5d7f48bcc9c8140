#include "panels/res/Dialogs.rh"
#include "../editor/structure/StructureRig.h"
#include "PrivateFolder.h"
#include "lib/core/AppSettings.h"
#include "panels/dialogs/AtomPropsDialog.h"
#include "panels/dialogs/EditLabelDialog.h"
#include "panels/dialogs/EditorDialogs.h"
#include "panels/dialogs/ManualNumDialog.h"
#include "panels/dialogs/ResultsDialog.h"

namespace qor::tests {
namespace {

using namespace panels;
using testing::ElementsAre;
using testing::HasSubstr;
using window::TDialog;

struct Dialogs : TStructureTest
{
    ~Dialogs() override { Answer = gui::IDOK; }

    static void Click(TDialog& dialog, int id)
    {
        dialog.Perform(gui::WM_COMMAND, id, gui::ToParam(dialog.DlgItem(id).Handle()));
    }

    static bool Confirm(TDialog& dialog)
    {
        const bool accepted = dialog.CanClose();
        if (accepted)
            dialog.TransferData(window::TTransfer::FromControls);
        return accepted;
    }

    static std::vector<std::string> Entries(TDialog& dialog, int id)
    {
        const auto& list = dialog.DlgItem<gui::TListControl>(id);
        std::vector<std::string> entries;
        for (int i = 0; i < list.Count(); ++i)
            entries.push_back(list.Item(i));
        return entries;
    }

    static bool EditAtom(TEdAtom& atom, int id, std::string_view text)
    {
        TAtomPropsDialog dialog(nullptr, atom);
        dialog.BuildWindow();
        dialog.SetDlgItemText(id, text);
        return Confirm(dialog);
    }

    /// Answers the label that the caller gets and the entries that are then listed.
    static std::pair<std::string, std::vector<std::string>> UseLabel(std::string_view typed, int button)
    {
        std::string text;
        TEditLabelDlg dialog(nullptr, true, text);
        dialog.BuildWindow();
        dialog.SetDlgItemText(IDC_LABEL, typed);
        Click(dialog, button);
        return {text, Entries(dialog, IDC_LABEL)};
    }

    TPrivateFolder Folder;
};

TEST_F(Dialogs, TheLastThreeLabelsAreRemembered)
{
    for (const char* label : {"Me", "Et", "Ph", "Et", "CO2H"})
        EXPECT_EQ(UseLabel(label, IDC_INSERT).first, label);
    EXPECT_EQ(UseLabel("  ", IDC_EXPAND).first, "");
    EXPECT_EQ(Folder.Read("LastLab.vx"), "\4CO2H\2Ph\2Et");
}

TEST_F(Dialogs, ALabelOfBothListsIsDeletedFromThoseThatAreShown)
{
    Answer = gui::IDYES;
    EXPECT_THAT(UseLabel("Boc", IDC_SAVE_LABEL).second, ElementsAre("Boc"));
    EXPECT_THAT(UseLabel("Alloc", IDC_SAVE_LABEL).second, ElementsAre("Alloc", "Boc"));
    EXPECT_THAT(Messages, ElementsAre(HasSubstr("already exists"), HasSubstr("Save user-defined")));

    core::WriteSettingString("MOLEDIT", "LabList", "7");
    EXPECT_EQ(std::ranges::count(UseLabel("", IDC_SAVE_LABEL).second, "Boc"), 1);
    Messages.clear();
    EXPECT_EQ(std::ranges::count(UseLabel("Boc", IDC_DELETE_LABEL).second, "Boc"), 0);
    EXPECT_THAT(Messages, ElementsAre(HasSubstr("user-defined"), HasSubstr("STANDARD")));
}

TEST_F(Dialogs, AtomValuesOutOfRangeAreRefused)
{
    TEdAtom& atom = Atom("N", 300, 300);
    for (const auto& [id, text, complaint] : {std::tuple{IDC_VALENCE, "9", "Valence must be in range <0..8>"},
                                              {IDC_CHARGE, "x", "Charge must be in range <-8..8>"},
                                              {IDC_CHARGE, "-9", "Charge must be in range <-8..8>"},
                                              {IDC_ISOTOPE, "0", "Isotope must be in range <1..999>"}}) {
        Messages.clear();
        EXPECT_FALSE(EditAtom(atom, id, text));
        EXPECT_THAT(Messages, ElementsAre(complaint));
    }
}

TEST_F(Dialogs, AtomValuesAreSetShownAndReleased)
{
    TEdAtom& atom = Atom("N", 300, 300);
    EXPECT_TRUE(EditAtom(atom, IDC_CHARGE, "+.") && EditAtom(atom, IDC_ISOTOPE, " 15 "));
    EXPECT_EQ(std::tuple(atom.Charge, atom.Radical, atom.Isotope, atom.ShowMass),
              std::tuple(1, TRadicalKind::Doublet, 15, true));
    EXPECT_TRUE(EditAtom(atom, IDC_CHARGE, "auto"));
    EXPECT_EQ(std::tuple(atom.ChargeExplicit, atom.Radical, atom.HCount), std::tuple(false, TRadicalKind::None, 3));
}

TEST_F(Dialogs, AnUntouchedChargeStays)
{
    TEdAtom& atom = Atom("Fe", 300, 300);
    for (const auto& [radical, charge] :
         {std::pair{TRadicalKind::Doublet, 2}, {TRadicalKind::Triplet, -1}, {TRadicalKind::None, 6}}) {
        atom.Radical = radical;
        atom.SetCharge(charge);
        EXPECT_TRUE(EditAtom(atom, IDC_NUMBERING, "7"));
        EXPECT_EQ(std::pair(atom.Radical, atom.Charge), std::pair(radical, charge));
    }
}

TEST_F(Dialogs, UnusualVisibilitiesStayOnlyOnRequest)
{
    TEdAtom& atom = Atom("S", 300, 300);
    atom.ShowValence = true;
    for (const bool keep : {true, false}) {
        TAtomPropsDialog dialog(nullptr, atom);
        dialog.BuildWindow();
        EXPECT_TRUE(dialog.DlgItem(IDC_KEEP_VISIBILITIES).Visible());
        dialog.CheckDlgButton(IDC_KEEP_VISIBILITIES, keep);
        Confirm(dialog);
        EXPECT_EQ(atom.ShowValence, keep);
    }
}

TEST_F(Dialogs, TheChosenResultsKeepTheirMarkup)
{
    std::vector<std::string> lines{"C_{2}H_{6}", "b", "cm^{3}"};
    TPropsDialog dialog(nullptr, lines);
    dialog.BuildWindow();
    EXPECT_THAT(Entries(dialog, IDC_RESULTS), ElementsAre("C2H6", "b", "cm3"));
    for (const int line : {0, 2})
        dialog.DlgItem<gui::TListBox>(IDC_RESULTS).SetSelected(line, true);
    Click(dialog, IDC_COPY_TO_EDITOR);
    EXPECT_THAT(lines, ElementsAre("C_{2}H_{6}", "cm^{3}"));
}

TEST_F(Dialogs, TheStartNumberIsShownAndReadInItsStyle)
{
    TManualNumOptions options{"C", "'", graphics::TNumberStyle::UpperRoman, 4};
    TManualNumDialog dialog(nullptr, options);
    dialog.BuildWindow();
    EXPECT_EQ(dialog.GetDlgItemText(IDC_START_AT), "IV");
    dialog.SetDlgItemText(IDC_START_AT, "12");
    Confirm(dialog);
    EXPECT_EQ(options.Text(), "CXII'");
}

TEST_F(Dialogs, AScriptMustExist)
{
    std::string program = Folder / "sort.bas";
    std::string parameters;
    TRunQuilletDlg dialog(program, parameters);
    dialog.BuildWindow();
    dialog.SetDlgItemText(IDC_PARAMETERS, "-r");
    EXPECT_FALSE(dialog.CanClose());
    EXPECT_THAT(Messages, ElementsAre("File " + program + " not found."));
    Folder.Write("sort.bas", "");
    EXPECT_TRUE(dialog.CanClose());
    EXPECT_EQ(parameters, "-r");
}

} // namespace
} // namespace qor::tests
