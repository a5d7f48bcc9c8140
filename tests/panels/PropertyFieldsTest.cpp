#include "panels/statusline/PropertyFields.h"

#include "BarFixture.h"
#include "panels/MarkupFont.h"
#include "panels/statusline/PropertyButtons.h"
#include "support/Picture.h"

namespace qor::panels {

namespace {

using namespace gui;

std::vector<COLORREF> Drawn(std::string_view text)
{
    const tests::TTestPicture picture({40, 30});
    TMarkupFont({.Height = -14, .FaceName = "Arial"}).Draw(picture.DC, {0, 0, 40, 30}, text);
    return picture.Pixels();
}

int TopRow(std::string_view text)
{
    const std::vector<COLORREF> pixels = Drawn(text);
    return (std::ranges::find_if(pixels, [](COLORREF pixel) { return pixel != tests::White; }) - pixels.begin()) / 40;
}

TEST(Markup, RaisesAndLowersAndIsNeverShown)
{
    EXPECT_LT(TopRow("^{3}"), TopRow("3"));
    EXPECT_GT(TopRow("_{3}"), TopRow("3"));
    EXPECT_EQ(Drawn("{a}^{}b"), Drawn("ab"));
    EXPECT_NE(Drawn("${a}"), Drawn("a"));
}

struct PropertyButton : TBarFixture
{
    controls::TStatusLine Line{&Frame, controls::TDockSide::Bottom};
};

TEST_F(PropertyButton, KeepsAStoredChoiceThatNeedsTheLibrary)
{
    SetSetting("MolProperty", "2");
    TSLPropButton without(&Line, &Line, 3301);
    without.SelectProperty(FormulaWeightProperty);
    EXPECT_EQ(without.Text(), "Formula Weight");

    auto library = std::make_unique<TMenuItem>();
    library->Add("&Density", 3312);
    EXPECT_EQ(TSLPropButton(&Line, &Line, 3301, std::move(library)).Text(), "Density");
}

TEST_F(PropertyButton, StoresAndAnnouncesAChoice)
{
    auto& button = Make<TSLPropButton>(&Line, &Line, 3301);
    Line.InsertRight(-1, &button);
    Frame.Open();
    SendMessage(button.Handle(), WM_COMMAND, 3311);
    EXPECT_EQ(button.Text(), "Composition");
    EXPECT_EQ(Setting("MolProperty"), "1");
    EXPECT_THAT(Frame.TakeCommands(), testing::ElementsAre(3301));
}

} // namespace

} // namespace qor::panels
