#include "graphics/ports/WindowPort.h"

#include "platform/gui/Form.h"
#include "support/Picture.h"

#include <gtest/gtest.h>

#include <random>

using namespace qor;
using namespace qor::gui;
using namespace qor::graphics;
using namespace qor::tests;

namespace {

void DrawFigures(TDCPort& port)
{
    port.Brush.SetHatch(THatchStyle::DiagonalCross, Red);
    port.DrawEllipse({60, 40, 200, 150});
    port.DrawLine({20, 171}, {281, 22});
    port.DrawTextAt({150, 100}, "Text");
}

} // namespace

TEST(WindowPort, BufferingShowsOnFlushWhatDirectDrawingWould)
{
    const TTestPicture direct({100, 60});
    const TTestPicture buffered({100, 60});
    for (const TTestPicture* picture : {&direct, &buffered}) {
        IntersectClipRect(picture->DC, {13, 9, 90, 55});
        SetMapping(picture->DC, {MM_ANISOTROPIC, {}, {4, 4}, {}, {1, 1}});
    }
    TWindowPort port(nullptr);
    port.AttachDC(direct.DC);
    DrawFigures(port);
    port.DetachDC();

    port.AttachDC(buffered.DC);
    ASSERT_TRUE(port.BeginBuffering(true));
    EXPECT_EQ(GetBitmapSize(port.BufferBitmap.Get()), (TSize{82, 47}));
    DrawFigures(port);
    EXPECT_EQ(buffered.Ink(), TRect{});
    EXPECT_TRUE(port.GetChangedRect().Contains({280, 40}));
    port.FlushBuffer();
    EXPECT_EQ(port.GetChangedRect(), TRect{});

    port.Brush.SetSolid(Black);
    port.FillRect({0, 0, 400, 400});
    port.EndBuffering();
    EXPECT_LE(LargestLocalDifference(buffered, direct, 1), 4);

    port.FillRect({100, 100, 120, 120});
    EXPECT_EQ(buffered.At(27, 27), Black);
}

TEST(WindowPort, XorDrawnInABufferIsErasedOnTheWindow)
{
    std::mt19937 random(1);
    const auto point = [&] { return TPoint{int(random() % 700) - 50, int(random() % 700) - 50}; };
    const TTestPicture window({150, 150});
    SetMapping(window.DC, {MM_ANISOTROPIC, {}, {300, 300}, {}, {77, 77}});
    TWindowPort port(nullptr);
    for (int round = 0; round < 60; ++round) {
        const TPoint a = point();
        const TPoint b = point();
        const TPoint c = point();
        const auto drawMarks = [&] {
            port.SetRop(R2_XORPEN);
            port.Pen.Define(round % 2 ? TLineStyle::Dot : TLineStyle::Solid, round % 3 * 7, White);
            port.Brush.SetInfo({round % 5 ? TBrushKind::None : TBrushKind::Solid});
            port.Font.SetColor(White);
            port.DrawPolygon(std::vector{a, b, c, a});
            port.DrawEllipse({a.X, a.Y, b.X, b.Y});
            port.DrawRectangle({b.X, b.Y, c.X, c.Y});
            port.DrawTextAt(c, "Mark");
        };
        for (const TRect part : {TRect{0, 0, 150, 43}, {0, 43, 61, 150}, {61, 43, 150, 150}}) {
            SelectClipRect(window.DC, part);
            const TPortAttachment attached(port, window.DC);
            port.BeginBuffering(true);
            drawMarks();
            port.FlushBuffer();
        }
        SelectClipRect(window.DC, {});
        const TPortAttachment attached(port, window.DC);
        drawMarks();
        EXPECT_EQ(window.Ink(), TRect{}) << "round " << round;
        FillRect(window.DC, {0, 0, 700, 700}, White);
    }
}

TEST(WindowPort, KeepsToTheClientAreaOfItsControlWhateverTheMapping)
{
    TForm form;
    form.SetClientSize({120, 80});
    form.Handle();
    for (const bool clipped : {true, false}) {
        const TTestPicture picture({200, 100});
        SetMapping(picture.DC, {MM_ANISOTROPIC, {}, {4, 4}, {}, {1, 1}});
        TWindowPort port(&form);
        port.SetClipToClient(clipped);
        const TPortAttachment attached(port, picture.DC);
        port.Brush.SetSolid(Black);
        port.FillRect({0, 0, 1000, 1000});
        EXPECT_EQ(picture.Ink(), clipped ? (TRect{0, 0, 120, 80}) : (TRect{0, 0, 200, 100}));
    }
}
