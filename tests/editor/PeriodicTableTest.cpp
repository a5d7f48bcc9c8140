#include "editor/periodic/AtomTable.h"
#include "editor/periodic/ButtonsWindow.h"
#include "molecule/Elements.h"

#include <gtest/gtest.h>

namespace qor::editor {

namespace {

using namespace gui;
using molecule::TElementCollection;

TEST(PeriodicTable, AClickWithoutAMovementPicksEachElement)
{
    TAtomTable dialog(nullptr);
    dialog.BuildWindow();
    TControl& buttons = dialog.DlgItem(101);
    const auto click = [&](TPoint point) {
        buttons.Perform(WM_LBUTTONDOWN, 0, ToParam(point));
        buttons.Perform(WM_LBUTTONUP, 0, ToParam(point));
    };

    click({200, 40});
    buttons.Perform(WM_LBUTTONUP, 0, ToParam(TPoint{18, 20}));
    EXPECT_EQ(dialog.Chosen(), std::nullopt) << "neither the panel nor a release without a press picks";

    for (const molecule::TElement& element : TElementCollection::All()) {
        const TPoint centre{30 * element.Group - 12, 30 * element.Row - 10};
        ASSERT_TRUE(buttons.ClientRect().Contains(centre));
        click(centre);
        EXPECT_EQ(dialog.Chosen(), TElementCollection::IndexOf(&element)) << element.Symbol;
    }
}

TEST(PeriodicTable, DescribesMetalsAndNonMetals)
{
    const TElementFacts carbon = DescribeElement(TElementCollection::Carbon());
    EXPECT_EQ(carbon.Mass, "Mass: 12.0107");
    EXPECT_EQ(carbon.Density, "Density: 2.26");
    EXPECT_EQ(carbon.Bonding, "Valence: 4");

    const TElementFacts nobelium = DescribeElement(*TElementCollection::FindBySymbol("No"));
    EXPECT_EQ(nobelium.Density, "Density: unknown");
    EXPECT_EQ(nobelium.Bonding, "Oxidation states: +2,+3");
}

} // namespace

} // namespace qor::editor
