#include "lib/window/dialogs/Dialog.h"

#include "lib/window/Errors.h"
#include "lib/window/controls/Buttons.h"
#include "lib/window/controls/GroupBox.h"
#include "lib/window/controls/OWLControl.h"
#include "lib/window/controls/TextControls.h"
#include "lib/window/dialogs/Tabs.h"

#include <gmock/gmock.h>

namespace qor::window {
namespace {

using namespace gui;
using testing::ElementsAre;
using testing::ThrowsMessage;

constexpr int IdLabel = 10, IdEdit = 20, IdOuter = 30, IdInner = 31, IdOne = 40, IdTwo = 41, IdThree = 42;

struct Dialogs : testing::Test
{
    std::vector<int> TabStops()
    {
        std::vector<TControl*> list;
        Dialog.GetTabOrderList(list);
        std::vector<int> ids;
        for (const TControl* control : list)
            if (control->TabStop && control->CanFocus())
                ids.push_back(control->WindowId());
        return ids;
    }

    TDialog Dialog{nullptr, "Options"};
};

TEST_F(Dialogs, TakesItsLookFromTheTemplateAndLinksItsLabels)
{
    const TDialogResourceReader reader{"Options"};
    EXPECT_FALSE(Dialog.Visible());
    EXPECT_EQ(Dialog.ClientRect().Size(), reader.ItemBounds(reader.Bounds).Size());
    EXPECT_EQ(Dialog.DlgItem<TOWLEdit>(IdEdit).BoundsRect(), reader.ItemBounds({50, 6, 110, 18}));

    EXPECT_EQ(Dialog.DlgItem<TOWLStatic>(IdLabel).FocusControl(), &Dialog.DlgItem(IdEdit));
    EXPECT_EQ(Dialog.DlgItem<TOWLGroupBox>(IdOuter).LinkedControl(), &Dialog.DlgItem(IdOne));
    EXPECT_EQ(Dialog.DlgItem<TOWLStatic>(13).FocusControl(), nullptr) << "a push button follows";
    EXPECT_THAT([&] { Dialog.DlgItem(12); }, ThrowsMessage<ECreateDialog>("12: is invalid Dialog ID"));
}

TEST_F(Dialogs, ArrangesGroupsImagesAndButtons)
{
    CreateWindowObject(&Dialog, false);
    EXPECT_EQ(Dialog.DlgItem<TOWLRadioButton>(IdTwo).Group, &Dialog.DlgItem(IdInner));
    EXPECT_EQ(Dialog.Controls()[0]->WindowId(), IdOuter);
    EXPECT_EQ(Dialog.Controls()[1]->WindowId(), IdInner);
    EXPECT_THAT(Dialog.DlgItem(IdOuter).Controls(),
                ElementsAre(testing::WhenDynamicCastTo<TOWLImage*>(testing::NotNull())));

    EXPECT_EQ(Dialog.Perform(DM_GETDEFID), 0x534B0000 + IDOK) << "OK outranks an earlier Yes";
    Dialog.Perform(DM_SETDEFID, IDYES);
    EXPECT_EQ(Dialog.Perform(DM_GETDEFID), 0x534B0000 + IDYES);
    EXPECT_TRUE(Dialog.DlgItem<TOWLButton>(IDCANCEL).Cancel);
    EXPECT_FALSE(Dialog.EscapeCloses);
}

TEST_F(Dialogs, ShowsHelpOnlyWithAContext)
{
    TDialog withHelp{nullptr, "Options"};
    withHelp.DefaultHelpContext = 77;
    CreateWindowObject(&Dialog, false);
    CreateWindowObject(&withHelp, false);
    EXPECT_FALSE(Dialog.DlgItem(IDHELP).Visible());
    EXPECT_TRUE(withHelp.DlgItem(IDHELP).Visible());
    EXPECT_EQ(withHelp.HelpContextId(), 77);
}

TEST_F(Dialogs, TabStopsOnceInARadioGroup)
{
    CreateWindowObject(&Dialog, false);
    EXPECT_THAT(TabStops(), ElementsAre(IdEdit, IdOne, IDYES, IDOK, IDCANCEL));
    Dialog.CheckDlgButton(IdThree, true);
    Dialog.CheckDlgButton(IdTwo, true);
    EXPECT_FALSE(Dialog.IsDlgButtonChecked(IdThree));
    EXPECT_THAT(TabStops(), ElementsAre(IdEdit, IdTwo, IDYES, IDOK, IDCANCEL));
    Dialog.CheckDlgButton(IdTwo, false);
    Dialog.EnableDlgItem(IdOne, false);
    EXPECT_THAT(TabStops(), ElementsAre(IdEdit, IdTwo, IDYES, IDOK, IDCANCEL));
}

TEST_F(Dialogs, KeepsTheItemsBeforeOneThatItCannotMake)
{
    TDialog dialog{nullptr, "Missing"};
    EXPECT_TRUE(dialog.Controls().empty());
    EXPECT_FALSE(dialog.LoadFromTemplate(TDialogResourceReader{"Broken"}));
    ASSERT_EQ(dialog.Controls().size(), 1u);
    EXPECT_EQ(dialog.GetDlgItemText(10), "Before");
}

TEST_F(Dialogs, APageShowsItsTabOnceItIsBuilt)
{
    auto& pages = Make<TOWLPageControl>(&Dialog);
    auto& page = Make<TOWLTabSheet>(CreateFromResource, &Dialog, "Page");
    page.SetPageControl(&pages);
    EXPECT_EQ(page.GetStyle() & WS_CAPTION, 0u);
    EXPECT_EQ(ChildIndexOf(&Dialog, &page), 0);
    EXPECT_EQ(ChildIndexOf(&pages, &page), 1);
    EXPECT_FALSE(page.TabVisible());

    CreateWindowObject(&Dialog, true);
    EXPECT_TRUE(page.TabVisible());
    EXPECT_TRUE(page.DlgItem(10).Showing());
    EXPECT_THROW(TOWLTabSheet{nullptr}, EOWLError);
}

} // namespace
} // namespace qor::window
