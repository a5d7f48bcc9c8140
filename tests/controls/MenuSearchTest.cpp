#include "controls/menus/MenuSearch.h"

#include <gtest/gtest.h>

namespace qor::controls {
namespace {

TEST(MenuSearch, FindsWholeWordsAndWholeCaptions)
{
    gui::TMenuItem menu;
    AppendMenuSeparator(menu);
    for (const char* caption : {"Saved", "AutoSave", "&Save As", "E&xit\tAlt+X"})
        menu.Add(caption, 100 + menu.Count());
    AppendMenuSeparator(menu);
    AppendMenuSeparator(menu);

    EXPECT_EQ(menu.Count(), 5);
    EXPECT_EQ(FindMenuItemByCaption(menu, "Save"), 2);
    EXPECT_EQ(FindMenuItemByCaption(menu, "&Exit"), 3);
    EXPECT_EQ(FindMenuItemByCaption(menu, ""), window::MenuNotFound);
    EXPECT_EQ(FindMenuItemByText(menu, "Save &As"), 2);
    EXPECT_EQ(FindMenuItemByText(menu, "Save"), window::MenuNotFound);
    EXPECT_EQ(FindMenuItemById(menu, 101), 1);
}

} // namespace
} // namespace qor::controls
