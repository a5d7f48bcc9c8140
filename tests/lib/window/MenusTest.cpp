#include "lib/window/menus/Menus.h"
#include "lib/window/menus/Actions.h"

#include <gtest/gtest.h>

namespace qor::window {
namespace {

using namespace gui;

/// One entry for each letter, which is also its command; "-" is a separator.
std::unique_ptr<TQorMenuItem> MenuOf(std::string_view letters)
{
    auto menu = MenuCreate();
    for (const char letter : letters)
        MenuAppendItem(menu.get(), letter == '-' ? MF_SEPARATOR : MF_STRING, letter == '-' ? 0 : letter, {&letter, 1});
    return menu;
}

std::string Outline(const TMenuItem& menu)
{
    std::string text;
    for (const auto& item : menu.Items())
        text += item->Caption + (item->Count() > 0 ? '(' + Outline(*item) + ')' : "");
    return text;
}

TEST(Menus, ComeFromResourcesWithTheirStates)
{
    const auto menu = LoadMenuResource(nullptr, "SAMPLEMENU");
    ASSERT_TRUE(menu);
    EXPECT_EQ(Outline(*menu), "&File(&Open-&Grid)&About");
    EXPECT_EQ(MenuItemState(menu.get(), 102), 0x0B);
    EXPECT_EQ(MenuItemState(menu.get(), 0, MF_BYPOSITION), 0x310);
    EXPECT_EQ(MenuItemCommand(menu.get(), 0), MenuNotFound);
    EXPECT_EQ(MenuItemCommand(MenuSubMenuAt(menu.get(), 0), 0), 101);
    EXPECT_EQ(MenuSubMenuAt(menu.get(), 1), nullptr);

    EXPECT_EQ(MenuEnableItem(menu.get(), 102, MF_ENABLED), 3);
    EXPECT_EQ(MenuCheckItem(menu.get(), 102, MF_UNCHECKED), 8);
    EXPECT_EQ(MenuItemState(menu.get(), 102), 0);
    EXPECT_EQ(MenuCheckItem(menu.get(), 999, MF_CHECKED), MenuNotFound);
    EXPECT_FALSE(LoadMenuResource(nullptr, "MISSING"));
}

TEST(Menus, AreEditedByPositionAndByCommand)
{
    const auto menu = MenuOf("AB");
    EXPECT_TRUE(MenuInsertItem(menu.get(), 2, MF_BYPOSITION | MF_POPUP, MenuOf("XY"), "P"));
    EXPECT_TRUE(MenuInsertItem(menu.get(), 'Y', MF_BYCOMMAND, 'Z', "Z"));
    EXPECT_TRUE(MenuModifyItem(menu.get(), 'A', MF_BYCOMMAND, 'A', "a"));
    EXPECT_TRUE(MenuDeleteItem(menu.get(), 'X'));
    EXPECT_FALSE(MenuInsertItem(menu.get(), 4, MF_BYPOSITION, 'C', "C"));
    EXPECT_FALSE(MenuAppendItem(menu.get(), MF_STRING, 'Y', "again"));
    EXPECT_FALSE(MenuDeleteItem(menu.get(), TMenuItem::PopupCommand));
    EXPECT_EQ(Outline(*menu), "aBP(ZY)");
}

TEST(Menus, AreTidiedAndMerged)
{
    const auto menu = MenuOf("-A--B-");
    TidySeparators(menu.get());
    EXPECT_EQ(Outline(*menu), "A-B");

    MergeSubMenu(menu.get(), "P", MenuOf("XY").get(), false);
    MergeSubMenu(menu.get(), "P", MenuOf("Y-Z-").get(), false);
    EXPECT_EQ(Outline(*menu), "A-BP(XY-Z)");
    MergeSubMenu(menu.get(), "P", MenuOf("Q").get(), true);
    EXPECT_EQ(Outline(*menu), "A-BP(Q)");
}

TEST(Menus, ShareOneActionForEachCommand)
{
    TActionList actions;
    const TQorMenuItem first("Open", &actions, MF_STRING, 101);
    const TQorMenuItem second("Open again", &actions, MF_STRING, 101);
    const TQorMenuItem separator("", &actions, MF_SEPARATOR, 0);
    EXPECT_EQ(actions.Actions().size(), 1u);
    EXPECT_EQ(first.Action, FindActionByCommand(actions, 101));
    EXPECT_EQ(CloneMenuItem(&second)->Action, first.Action);
}

} // namespace
} // namespace qor::window
