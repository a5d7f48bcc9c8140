#include "graphics/page/PageStruct.h"

#include "lib/core/IniLists.h"
#include "lib/core/MemStream.h"

#include <gmock/gmock.h>

namespace qor::graphics {
namespace {

using namespace core;

constexpr TSize A4{2480, 3508};
constexpr TRect UnevenMargins{100, 200, 300, 400};

/// Loses 75 logical units at the sides and 150 at the top and bottom.
constexpr TPrinterSheet A4Printer{{2100, 2970}, {64, 127, 63, 127}, PortraitOrientation};

TEST(PageLayout, StartsAsOneSheetOfThePrinter)
{
    const TRect halfInch{150, 150, 150, 150};
    EXPECT_EQ(TPageStruct::CreateForPrinter(A4Printer), TPageStruct(A4, halfInch, PortraitOrientation));
    EXPECT_EQ(TPageStruct::CreateForPrinter({{2970, 2100}, {}, LandscapeOrientation}),
              TPageStruct(A4, halfInch, LandscapeOrientation));
}

TEST(PageLayout, TurnsOnlyWhenTheOrientationChanges)
{
    TPageStruct layout(A4, UnevenMargins, 7, 2, 1);
    for (const int orientation : {LandscapeOrientation, LandscapeOrientation, 3}) {
        layout.SetOrientation(orientation);
        EXPECT_EQ(layout.PageWidth, A4.Height);
        EXPECT_EQ(layout.PaperHeight, A4.Width);
        EXPECT_EQ(layout.Margins, (TRect{200, 100, 400, 300}));
        EXPECT_EQ(layout.PosterY, 2);
    }
    layout.SetOrientation(PortraitOrientation);
    EXPECT_EQ(layout, TPageStruct(A4, UnevenMargins, PortraitOrientation, 2, 1));
}

TEST(PageLayout, PostersLoseThePrintersMarginsAtEachSeam)
{
    TPageStruct layout(A4, UnevenMargins, PortraitOrientation, 2, 3);
    ASSERT_TRUE(FitPageToPrinter(A4Printer, layout));
    EXPECT_EQ(layout.PageWidth, 2 * 2480 - 150);
    EXPECT_EQ(layout.PageHeight, 3 * 3508 - 2 * 300);

    layout.SetOrientation(LandscapeOrientation);
    const TPageStruct turned = layout;
    ASSERT_TRUE(FitPageToPrinter(A4Printer, layout));
    EXPECT_EQ(layout, turned);
}

TEST(PageLayout, StaysAsItIsWhenItCannotFit)
{
    for (const float sheetsDown : {5.0F, 0.1F}) {
        const TPageStruct before(A4, UnevenMargins, PortraitOrientation, 2, sheetsDown);
        TPageStruct layout = before;
        EXPECT_FALSE(FitPageToPrinter(A4Printer, layout));
        EXPECT_EQ(layout, before);
    }
}

TEST(PageLayout, IsLoadedFromBothStreamForms)
{
    TPageStruct layout(A4, UnevenMargins, LandscapeOrientation, 1.5F, 2);
    ASSERT_TRUE(FitPageToPrinter(A4Printer, layout));
    TMemStream stream;
    layout.Store(stream);
    EXPECT_EQ(stream.GetSize(), 30);
    for (const int value : {2480, 3508, 100, 200, 300, 400, 1})
        stream.WriteInt16(value);

    stream.SeekTo(0);
    EXPECT_EQ(TPageStruct::Load(stream), layout);
    EXPECT_EQ(TPageStruct::Load(stream), TPageStruct(A4, UnevenMargins, PortraitOrientation));
}

TEST(PageLayout, IsKeptInTheSettingsAsForPortrait)
{
    TPageStruct(A4, UnevenMargins, LandscapeOrientation, 2.5F, 3.5F).SaveToIni("Test");
    std::vector<int> values(9);
    ReadIniIntList("PrnPageInfo", "Test", values);
    EXPECT_THAT(values, testing::ElementsAre(2480, 3508, 100, 200, 300, 400, 2, 2, 4));
    EXPECT_EQ(TPageStruct::CreateFromIni("Test"), TPageStruct(A4, UnevenMargins, LandscapeOrientation, 2, 4));

    values.pop_back();
    WriteIniIntList("PrnPageInfo", "Test", values);
    EXPECT_THROW(TPageStruct::CreateFromIni("Test"), EFail);
    EXPECT_THROW(TPageStruct::CreateFromIni("Missing"), EFail);
}

} // namespace
} // namespace qor::graphics
