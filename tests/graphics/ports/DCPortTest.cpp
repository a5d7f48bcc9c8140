#include "Scene.h"
#include "platform/gui/drawing/Metafiles.h"
#include "platform/gui/drawing/Printing.h"
#include "support/Picture.h"
#include "support/ScratchFolder.h"

#include <gmock/gmock.h>

using namespace qor;
using namespace qor::gui;
using namespace qor::graphics;
using namespace qor::tests;

namespace {

constexpr int SceneDpi = 150;
constexpr TSize ScenePixels{600, 450};

void DrawSceneOn(HDC dc, int pixelsPerInch)
{
    const TSavedDC saved(dc);
    MapScene(dc, pixelsPerInch);
    TPrnPort port(300);
    const TPortAttachment attached(port, dc);
    port.SetClipRect(TRect::At({}, SceneSize));
    DrawScene(port);
}

class DCPort : public testing::Test
{
protected:
    DCPort() { Port.AttachDC(Picture.DC); }

    TTestPicture Picture{{120, 60}};
    TDCPort Port;
};

} // namespace

TEST_F(DCPort, FiguresIncludeTheirFarEdges)
{
    Port.DrawRectangle({20, 30, 10, 5});
    EXPECT_EQ(Picture.Ink(), (TRect{10, 5, 21, 31}));
    Port.SetClipRect(TRect{0, 0, 9, 9});
    EXPECT_EQ(Port.GetClipRect(), (TRect{0, 0, 11, 11}));
}

TEST_F(DCPort, WideDashesRunOnAroundCorners)
{
    Port.Pen.Define(TLineStyle::Dash, 4, Black);
    Port.DrawPolyline(std::vector<TPoint>{{10, 10}, {44, 10}, {44, 55}});
    for (const TPoint dash : {TPoint{11, 10}, {20, 10}, {31, 10}, {40, 10}, {44, 16}, {44, 24}})
        EXPECT_EQ(Picture.At(dash.X, dash.Y), Black) << dash.X << ',' << dash.Y;
    for (const TPoint gap : {TPoint{25, 10}, {44, 10}, {44, 30}})
        EXPECT_EQ(Picture.At(gap.X, gap.Y), White) << gap.X << ',' << gap.Y;
}

TEST_F(DCPort, DrawsArcsWithWideDashesAndUnderAGradientBrush)
{
    Port.Pen.Define(TLineStyle::Dash, 3, Black);
    Port.DrawArc({10, 10, 50, 50}, {50, 30}, {30, 10});
    EXPECT_EQ(Picture.Ink().Intersected({28, 8, 53, 33}), Picture.Ink());
    EXPECT_EQ(Picture.At(50, 29), Black);

    Port.Pen.SetSolid(3, Black);
    Port.Brush.SetGradient(TGradientDirection::TopLeft, Red, 100);
    Port.DrawRectangle({0, 0, 5, 5});
    Port.DrawArc({60, 10, 100, 50}, {60, 30}, {100, 30});
    EXPECT_EQ(Picture.At(80, 49), Black);
    EXPECT_EQ(Picture.At(80, 11), White);
}

TEST_F(DCPort, GradientsStartFromTheSideThatNamesThem)
{
    const TPoint baseAt[] = {{11, 30}, {48, 30}, {30, 11}, {30, 48}, {11, 11}, {48, 11}, {11, 48}, {48, 48}};
    Port.Pen.SetInvisible();
    for (int direction = 0; direction < 8; ++direction) {
        Port.Brush.SetGradient(TGradientDirection(direction), Red, -128);
        Port.DrawRectangle({10, 10, 50, 50});
        const TPoint base = baseAt[direction];
        EXPECT_GT(GetRValue(Picture.At(base.X, base.Y)), 230) << direction;
        EXPECT_LT(GetRValue(Picture.At(59 - base.X, 59 - base.Y)), 25) << direction;
        EXPECT_EQ(Picture.Ink(), (TRect{10, 10, 50, 50}));
    }
}

TEST_F(DCPort, KeepsTheFourNewestFonts)
{
    for (const std::uint16_t style : {FontSuperscript, FontSubscript}) {
        Port.Font.SetStyle(style);
        Port.ApplyFont();
    }
    EXPECT_EQ(Port.FontCache.size(), 2u);
    for (const int size : {40, 50, 60}) {
        Port.Font.SetSize(size);
        Port.ApplyFont();
    }
    EXPECT_EQ(Port.FontCache.size(), 4u);
    EXPECT_EQ(Port.FontCache.front().Style, FontSuperscript);
}

TEST_F(DCPort, FormTextLeavesTheDeviceInStepWithThePort)
{
    Port.Font.Define("Arial", 40, 0, Red);
    Port.BeginFormText();
    Port.WriteText("x");
    Port.EndFormText();
    Port.Font.Define("Arial", 10, 0, Black);
    Port.ApplyFont();
    Port.DrawFormTextInRect({0, 0, 50, 50}, AlignLeft | AlignTop);
    EXPECT_EQ(GetTextColor(Picture.DC), Red);
    EXPECT_EQ(GetTextMetrics(Picture.DC).Height, Port.Font.Height());
}

TEST(PortScene, XorTwiceRestoresEveryPixel)
{
    const TTestPicture picture(ScenePixels);
    DrawSceneOn(picture.DC, SceneDpi);
    const auto before = picture.Pixels();

    MapScene(picture.DC, 137);
    TPrnPort port(300);
    const TPortAttachment attached(port, picture.DC);
    port.SetRop(R2_XORPEN);
    port.Font.SetColor(White);
    port.Font.SetEscapement(200);
    for (const bool erasing : {false, true}) {
        DrawStrokes(port);
        port.Pen.Define(TLineStyle::Dot, 0, White);
        port.DrawRectangle({100, 100, 900, 700});
        port.DrawLine({-90000, -70000}, {90000, 70000});
        port.FillRect({300, 300, 500, 400});
        port.DrawTextAt({200, 500}, "Feedback");
        EXPECT_EQ(picture.Pixels() == before, erasing);
    }
}

TEST(PortScene, RepaintingInPartsGivesThePixelsOfOnePaint)
{
    const TTestPicture whole(ScenePixels);
    DrawSceneOn(whole.DC, SceneDpi);

    const TTestPicture parts(ScenePixels);
    DrawSceneOn(parts.DC, SceneDpi);
    for (int left = 0; left < ScenePixels.Width; left += 61) {
        const TSavedDC saved(parts.DC);
        IntersectClipRect(parts.DC, {left, 0, left + 61, ScenePixels.Height});
        FillRect(parts.DC, GetClipBox(parts.DC), White);
        MapScene(parts.DC, SceneDpi);
        TPrnPort port(300);
        const TPortAttachment attached(port, parts.DC);
        DrawScene(port);
    }
    EXPECT_LE(LargestLocalDifference(parts, whole, 1), 1);
}

TEST(PortScene, LooksTheSameInAPrintedPdf)
{
    const TScratchFolder folder;
    const TOwned printer{CreatePrinterDC(PdfPrinterName, {})};
    ASSERT_EQ(StartDoc(printer.Get(), "Scene", folder / "scene.pdf"), TJobStart::Started);
    ASSERT_TRUE(StartPage(printer.Get()));
    DrawSceneOn(printer.Get(), GetDeviceCaps(printer.Get(), LOGPIXELSX));
    ASSERT_TRUE(EndPage(printer.Get()) && EndDoc(printer.Get()));

    const TOwned page{CreateImageBitmap(OutputOf("pdftoppm -png -r 150 -W 600 -H 450 " + folder / "scene.pdf"))};
    const TTestPicture printed(ScenePixels);
    DrawBitmap(printed.DC, TPoint{}, page.Get());
    const TTestPicture shown(ScenePixels);
    DrawSceneOn(shown.DC, SceneDpi);
    EXPECT_LT(LargestLocalDifference(printed, shown), 30);
    EXPECT_THAT(OutputOf("pdftotext " + folder / "scene.pdf -"), testing::HasSubstr("café"));
}

TEST(PortScene, LooksTheSameAfterRecordingAndPlaying)
{
    const HDC recorder = CreateMetaFile();
    SetMapping(recorder, {MM_ANISOTROPIC, {}, SceneSize});
    {
        TPrnPort port(300);
        const TPortAttachment attached(port, recorder);
        port.SetClipRect(TRect::At({}, SceneSize));
        DrawScene(port);
    }
    const TOwned metafile{CloseMetaFile(recorder)};
    const TTestPicture played(ScenePixels);
    PlayMetaFile(played.DC, metafile.Get(), TRect::At({}, ScenePixels));
    const TTestPicture shown(ScenePixels);
    DrawSceneOn(shown.DC, SceneDpi);
    EXPECT_LT(LargestLocalDifference(played, shown), 30);
}
