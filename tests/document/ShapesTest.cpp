#include "Samples.h"
#include "graphics/geometry/Rects.h"
#include "lib/core/FileStream.h"
#include "support/ScratchFolder.h"

namespace qor::document {
namespace {

using namespace graphics;

TEST(Shapes, DrawInsideTheirBoundsHoweverTheyAreTurned)
{
    constexpr int Size = 600;
    TPicture picture;
    AddEveryKind(picture);
    for (TGraphObject* object : picture.Objects) {
        const TRPoint middle(Size / 2, Size / 2);
        const TRPoint shift = middle - object->GetExtent().Centre();
        object->MoveBy(shift.X, shift.Y);
        object->RotateAbout(middle, 0.6, 0.8);
        object->Revalidate();

        TCanvas canvas({Size, Size});
        const auto blank = canvas.Pixels();
        object->Draw(canvas.Port);
        EXPECT_FALSE(canvas.Pixels() == blank) << picture.IndexOf(object);
        canvas.Port.Brush.SetSolid(WhiteColor);
        canvas.Port.FillRect(object->GetBounds().Inflated(1, 1));
        EXPECT_TRUE(canvas.Pixels() == blank) << picture.IndexOf(object);
    }
}

TEST(Shapes, LookTheSameAsCurves)
{
    const auto pixelsOf = [](const TGraphObject& object) {
        TCanvas canvas({1500, 1200});
        object.Draw(canvas.Port);
        return canvas.Pixels();
    };
    TPicture picture;
    AddEveryKind(picture);
    int converted = 0;
    for (const TGraphObject* object : picture.Objects) {
        const auto* shape = dynamic_cast<const TBaseDrawObject*>(object);
        if (const auto curve = shape ? shape->ConvertToCurve(&picture) : nullptr) {
            EXPECT_TRUE(pixelsOf(*curve) == pixelsOf(*object)) << picture.IndexOf(object);
            ++converted;
        }
    }
    EXPECT_EQ(converted, 10);
}

TEST(RoundRect, KeepsCircularCornersWhenStretched)
{
    TDrawRoundRect shape(nullptr, {0, 0, 100, 100}, 0.25F, nullptr, nullptr);
    shape.ScaleBy({{4, 2}, {}});
    EXPECT_TRUE(Near({shape.Chain.VertexAt(0)->Position, shape.Chain.VertexAt(2)->Position}, {50, 0, 400, 50}));
    shape.SetCornerRatio(3);
    EXPECT_EQ(shape.CornerRatio(), 0.5F);
    EXPECT_TRUE(Near(shape.GetExtent(), {0, 0, 400, 200}));
}

TEST(RoundRect, GoesToAndFromATurnedRectangle)
{
    TDrawRect rect(nullptr, {0, 0, 100, 50}, &BlackPen, nullptr);
    rect.RotateAbout({}, 0.6, 0.8);
    TDrawRoundRect rounded(rect);
    rounded.SetCornerRatio(0.4F);
    EXPECT_EQ(rounded.ConvertToRect()->Chain.Flatten(), rect.Chain.Flatten());
}

TEST(Arc, RunsClockwiseAndIsRecutOnItsTransformedEllipse)
{
    TDrawArc arc(nullptr, {-200, -100, 200, 100}, {-1, 0}, {1, 0}, nullptr, nullptr);
    EXPECT_TRUE(Near(arc.GetExtent(), {-200, -100, 200, 0}));

    arc.ScaleBy({{1, -1}, {1000, 0}});
    arc.Chain.Last()->Position = {1000, 500};
    arc.Recut();
    EXPECT_TRUE(Near(arc.GetExtent(), {800, 0, 1000, 100}));

    const TDrawArc whole(nullptr, {0, 0, 10, 10}, {9, 5}, {9, 5}, nullptr, nullptr);
    EXPECT_TRUE(Near(whole.GetExtent(), {0, 0, 10, 10}));
}

TEST(Frames, SurroundARectangleWithoutTouchingIt)
{
    const TRect inner{100, 100, 700, 500};
    for (int code = 1; code <= 6; ++code) {
        const auto kind = static_cast<TFrameKind>(code);
        TDrawBrackets brackets(nullptr, kind, &BlackPen, nullptr);
        TDrawCallout callout(nullptr, kind, &BlackPen, nullptr);
        TDrawFrame& frame = kind <= TFrameKind::Parentheses ? static_cast<TDrawFrame&>(brackets) : callout;
        frame.FitAround(RectToRealRect(inner));
        for (const TPoint corner : RectToPolygon(inner)) {
            EXPECT_FALSE(frame.HitTest(corner, 1)) << code;
            EXPECT_TRUE(PointInRealRect(frame.GetFrame(), PointToRealPoint(corner))) << code;
        }
    }
}

TEST(Frames, BracketsAreHitOnlyOnTheirStrokes)
{
    TDrawBrackets brackets(nullptr, TFrameKind::Brackets, &BlackPen, &WhiteBrush);
    brackets.SetShapeRect({0, 0, 400, 200});
    EXPECT_TRUE(brackets.HitTest({400, 100}, 3));
    EXPECT_FALSE(brackets.HitTest({200, 100}, 3));
    EXPECT_FALSE(brackets.HitTest({100, 0}, 3));

    brackets.LeftOnly = true;
    brackets.ArmLength = 100;
    brackets.RebuildPoints();
    EXPECT_TRUE(brackets.HitTest({100, 0}, 3));
    EXPECT_FALSE(brackets.HitTest({400, 100}, 3));
}

TEST(Frames, ThePointerLeavesTheSideThatFacesItsTip)
{
    TDrawCallout callout(nullptr, TFrameKind::SquareCallout, &BlackPen, &WhiteBrush);
    callout.SetShapeRect({0, 0, 300, 200});
    callout.Chain.VertexAt(TDrawCallout::TipVertex)->Position = {100, -300};
    callout.RebuildPoints();

    EXPECT_EQ(callout.GetFrame(), TRRect(0, 0, 300, 200));
    EXPECT_TRUE(Near(callout.GetExtent(), {0, -300, 300, 200}));
    EXPECT_TRUE(callout.HitTest({100, -20}, 0));
    EXPECT_TRUE(callout.HitTest({100, 180}, 0));
}

TEST(Bitmap, TakesItsNaturalSizeAfterAClick)
{
    const tests::TScratchFolder folder;
    const std::string file = folder / "sample.bmp";
    EXPECT_THROW(TDrawBitmap(nullptr, 5000, file, {}), core::EFail);
    ASSERT_TRUE(core::SaveStreamToFile(file, [](core::TBaseStream& stream) { SampleBitmap()->WriteBmp(stream); }));

    EXPECT_EQ(TDrawBitmap(nullptr, 5000, file, {10, 10, 10, 10}).Rect, TRRect(10, 10, 26, 18));
    EXPECT_EQ(TDrawBitmap(nullptr, 5000, file, {50, 50, 0, 0}).Rect, TRRect(0, 0, 50, 50));
}

} // namespace
} // namespace qor::document
