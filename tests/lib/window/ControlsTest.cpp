#include "lib/window/Errors.h"
#include "lib/window/controls/Buttons.h"
#include "lib/window/controls/ListControls.h"
#include "lib/window/controls/RadioGroup.h"
#include "lib/window/controls/ScrollBar.h"
#include "lib/window/controls/TextControls.h"
#include "lib/window/dialogs/Dialog.h"

#include <gmock/gmock.h>

namespace qor::window {
namespace {

using namespace gui;
using testing::ElementsAre;

constexpr int IdLabel = 10, IdName = 11, IdAromatic = 12, IdCharge = 20, IdPlus = 21, IdNone = 22, IdMinus = 23,
              IdUp = 31, IdSingle = 40, IdMultiple = 41, IdCombo = 42, IdBar = 43, IdPicture = 44;

/// Notes the id of each child that notifies it.
class TControlsDialog : public TDialog
{
public:
    TControlsDialog() : TDialog(nullptr, "ALLCONTROLS") {}

    const THandlerTable& Handlers() const override
    {
        // clang-format off
        static const THandlerTable table{TDialog::Handlers(), {
            {ForChildren(IDOK, IdPicture), [](TControlsDialog& self, TMessage& message) {
                self.Heard.push_back(GetDlgCtrlID(SenderWindow(message)));
            }},
        }};
        // clang-format on
        return table;
    }

    void Press(int id) { Perform(WM_COMMAND, id, ToParam(DlgItem(id).Handle())); }

    std::vector<int> Heard;
};

class Controls : public testing::Test
{
protected:
    template <class Record>
    void Build(Record& record)
    {
        dialog.SetTransferRecord(std::as_writable_bytes(std::span{&record, 1}));
        dialog.BuildWindow();
    }

    TControlsDialog dialog;
};

TEST_F(Controls, TransferInTheOrderOfBindingAndWithinTheirFields)
{
    struct [[gnu::packed]]
    {
        std::uint16_t Aromatic = BST_CHECKED;
        char Name[5] = "ring";
        std::uint16_t Minus = 1;
    } record;
    BindCheckBox(&dialog, IdAromatic);
    BindRadioButton(&dialog, IdMinus);
    TOWLEdit* name = BindEdit(&dialog, IdName, sizeof record.Name);
    BindRadioButton(&dialog, IdMinus);
    Build(record);
    EXPECT_EQ(name->Text(), "ring");
    EXPECT_TRUE(dialog.IsDlgButtonChecked(IdAromatic));
    EXPECT_TRUE(dialog.IsDlgButtonChecked(IdMinus));

    record = {7, "", 2};
    dialog.TransferData(TTransfer::ToControls);
    name->SetText("benzene");
    dialog.TransferData(TTransfer::FromControls);
    EXPECT_EQ(+record.Aromatic, BST_CHECKED);
    EXPECT_STREQ(record.Name, "benz");
    EXPECT_EQ(+record.Minus, 0);
}

TEST_F(Controls, LeaveOutAFieldThatTheRecordHasNoRoomFor)
{
    char record[4] = "abc";
    BindEdit(&dialog, IdName, 30)->SetText("naphthalene");
    BindCheckBox(&dialog, IdAromatic);
    Build(record);
    dialog.TransferData(TTransfer::FromControls);
    EXPECT_STREQ(record, "abc");
}

TEST_F(Controls, TransferListsAndScrollBars)
{
    const TItemTexts items{"ethane", "ethanol", "propane"};
    std::vector<int> chosen{0, 2};
    struct [[gnu::packed]]
    {
        TListBoxField Single, Multiple;
        const TItemTexts* ComboItems;
        char ComboText[8];
        std::int32_t Bar[3];
    } record{{&items, 1}, {&items, -1, &chosen}, &items, "pro", {500, 100000, 70000}};
    auto* single = Bind<TOWLListBox>(&dialog, IdSingle);
    auto* multiple = Bind<TOWLListBox>(&dialog, IdMultiple);
    BindComboBox(&dialog, IdCombo, sizeof record.ComboText);
    auto* bar = Bind<TOWLScrollBar>(&dialog, IdBar);
    Build(record);
    EXPECT_EQ(single->ItemIndex(), 1);

    single->SetItemIndex(2);
    multiple->SetSelected(0, false);
    multiple->SetSelected(1, true);
    EXPECT_EQ(bar->DeltaPos(50000), 100000);
    dialog.TransferData(TTransfer::FromControls);
    EXPECT_EQ(+record.Single.Selection, 2);
    EXPECT_THAT(chosen, ElementsAre(1, 2));
    EXPECT_STREQ(record.ComboText, "propane");
    EXPECT_EQ(+record.Bar[2], 100000);
}

TEST_F(Controls, RefuseWrongItemsAndParents)
{
    TComponent component;
    TForm plainForm;
    EXPECT_THROW(BindEdit(&dialog, 999), ECreateDialog);
    EXPECT_THROW(BindEdit(&dialog, IdAromatic), std::bad_cast);
    EXPECT_EQ(BindEdit(&component, IdName), nullptr);
    EXPECT_THROW(Make<TOWLEdit>(&plainForm, 1, "", 0, 0, 10, 10), EOWLError);
    EXPECT_TRUE(plainForm.Components().empty());
}

TEST_F(Controls, TakeThePlaceOfAnItem)
{
    dialog.SetDlgItemText(IdName, "phenol");
    const TRect bounds = dialog.DlgItem(IdName).BoundsRect();
    auto& edit = Make<TOWLEdit>(CreateForItem, &dialog, IdName, 12);
    EXPECT_EQ(&dialog.DlgItem(IdName), &edit);
    EXPECT_EQ(edit.Text(), "phenol");
    EXPECT_EQ(edit.BoundsRect(), bounds);
    EXPECT_EQ(dialog.DlgItem<TOWLStatic>(IdLabel).FocusControl(), &edit);
}

TEST_F(Controls, PushButtonsGetTheirRoleFromTheirId)
{
    dialog.BuildWindow();
    EXPECT_EQ(dialog.GetDlgItemText(IDOK), "OK");
    EXPECT_EQ(dialog.GetDlgItemText(IDHELP), "Help");
    EXPECT_EQ(dialog.HelpContextId(), 77);
    EXPECT_EQ(dialog.DlgItem(IdPicture).BoundsRect().Size(), (TSize{65, 40}));
}

TEST_F(Controls, EnterReachesTheHandlerOnceAndEndsNothing)
{
    CreateWindowObject(&dialog, true);
    dialog.Perform(CM_DIALOGKEY, VK_RETURN);
    EXPECT_THAT(dialog.Heard, testing::Contains(IDOK).Times(1));
    EXPECT_EQ(dialog.ModalResult, 0);
}

TEST_F(Controls, RadioButtonsExcludeEachOtherWithinTheirBoxAndTellIt)
{
    BindRadioButton(&dialog, IdMinus);
    dialog.BuildWindow();
    dialog.CheckDlgButton(IdPlus, true);
    dialog.CheckDlgButton(IdUp, true);
    dialog.Heard.clear();

    dialog.Press(IdMinus);
    EXPECT_THAT(dialog.Heard, ElementsAre(IdCharge, IdMinus));
    EXPECT_TRUE(dialog.IsDlgButtonChecked(IdMinus));
    EXPECT_FALSE(dialog.IsDlgButtonChecked(IdPlus));
    EXPECT_TRUE(dialog.IsDlgButtonChecked(IdUp));
}

TEST_F(Controls, ArrowsAndMnemonicsMoveWithinARadioGroup)
{
    CreateWindowObject(&dialog, true);
    dialog.EnableDlgItem(IdMinus, false);
    dialog.DlgItem(IdPlus).Perform(WM_KEYDOWN, VK_LEFT);
    EXPECT_EQ(dialog.ActiveControl(), &dialog.DlgItem(IdNone));

    dialog.CheckDlgButton(IdNone, true);
    dialog.DlgItem(IdName).SetFocus();
    dialog.Perform(CM_DIALOGCHAR, 'c');
    EXPECT_EQ(dialog.ActiveControl(), &dialog.DlgItem(IdNone));
}

TEST_F(Controls, ARadioGroupIsOneChoice)
{
    TRadioGroup group(&dialog, {IdPlus, IdNone});
    group.AddButton(-1, IdMinus);
    group.SetSelection(0);
    EXPECT_FALSE(dialog.HandleAllocated());

    dialog.BuildWindow();
    EXPECT_EQ(group.GetSelection(), -1);
    EXPECT_TRUE(group.SelectById(IdMinus));
    EXPECT_FALSE(group.SelectById(IdUp));
    group.SetSelection(3);
    EXPECT_EQ(group.GetSelection(), 2);
}

TEST_F(Controls, AComboBoxSelectsByPrefixOrShowsTheText)
{
    TOWLComboBox* combo = BindComboBox(&dialog, IdCombo);
    dialog.BuildWindow();
    EXPECT_EQ(combo->InsertString("ethanol", 5), 0);
    EXPECT_EQ(combo->InsertString("ethane", 0), 0);
    combo->SetText("ETH");
    EXPECT_EQ(combo->Text(), "ethane");
    combo->SetText("water");
    EXPECT_EQ(combo->Text(), "water");
    EXPECT_EQ(combo->SelLength(), 5);
}

TEST_F(Controls, AScrollBarMovesOnceAndThenTellsItsParent)
{
    auto* bar = Bind<TOWLScrollBar>(&dialog, IdBar);
    dialog.BuildWindow();
    bar->LargeChange = 10;
    for (const auto& [code, position] : {std::pair{SB_PAGEDOWN, 10}, {SB_LINEUP, 9}, {SB_BOTTOM, 100}, {SB_TOP, 0}}) {
        dialog.Heard.clear();
        dialog.Perform(WM_HSCROLL, code, ToParam(bar->Handle()));
        EXPECT_EQ(bar->Position(), position);
        EXPECT_THAT(dialog.Heard, ElementsAre(IdBar));
    }
}

} // namespace
} // namespace qor::window
