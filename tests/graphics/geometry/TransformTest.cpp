#include "graphics/geometry/Transform.h"

#include "Near.h"
#include "graphics/geometry/Angles.h"
#include "graphics/geometry/Rects.h"
#include "graphics/geometry/Space.h"

namespace qor::graphics {
namespace {

TEST(Bounds, StartUnsetAndGrow)
{
    TRect bounds = EmptyBounds;
    EXPECT_FALSE(PointIsDefined(BoundsCentre(bounds)));
    ExtendBounds(bounds, {-3, 4});
    ExtendBounds(bounds, {0, 8});
    UnionBounds(bounds, EmptyBounds);
    EXPECT_EQ(BoundsCentre(bounds), (TPoint{-1, 6}));

    TRRect real = EmptyRealBounds;
    EXPECT_FALSE(RealPointIsDefined(RealBoundsCentre(real)));
    EXPECT_EQ(RealRectToRect(real), EmptyBounds);
    ExtendRealBoundsByRect(real, EmptyBounds);
    EXPECT_FALSE(RealBoundsSet(real));
    ExtendRealBounds(real, {1, 2});
    ExtendRealBoundsByRect(real, bounds);
    EXPECT_EQ(real, TRRect(-3, 2, 1, 8));
}

TEST(RealRects, EmptyOnesHoldAndAddNothing)
{
    const TRRect rect{1, 2, 3, 4}, empty{50, 50, 40, 60};
    EXPECT_EQ(UnionRealRect(empty, empty), EmptyRealRect);
    EXPECT_EQ(UnionRealRect(empty, rect), rect);
    EXPECT_EQ(UnionRealRect(rect, empty), rect);
    EXPECT_EQ(UnionRealRect(rect, {9, 0, 9, 0}), TRRect(1, 0, 9, 4));
    EXPECT_TRUE(PointInRealRect(rect, {3, 4}));
    EXPECT_FALSE(PointInRealRect(empty, {45, 55}));
}

TEST(Transform, ComposingEqualsApplyingInTurn)
{
    const TRTransform first{2, 3, 5, 7, 11, 13}, then{-1, 4, 6, -8, 9, 10};
    TRPoint stepwise{3, -2}, atOnce = stepwise;
    ApplyTransform(stepwise, first);
    EXPECT_EQ(stepwise, TRPoint(7, 28));
    ApplyTransform(stepwise, then);
    ApplyTransform(atOnce, ComposeTransform(first, then));
    EXPECT_EQ(atOnce, stepwise);
}

TEST(Mapping, TakesOneRectangleOntoAnother)
{
    TRect rect{10, 20, 40, 30};
    const TRect target{700, 0, 100, 55};
    TransformRectPoints(rect, RectMapping(rect, target));
    EXPECT_EQ(rect, target);
    EXPECT_EQ(RealRectMapping({5, 5, 5, 5}, {0, 0, 2, 3}), (TRMapping{{2, 3}, {-10, -15}}));
}

TEST(Mapping, FitsKeepProportions)
{
    const TRRect square{0, 0, 10, 10}, tall{0, 0, 20, 40};
    EXPECT_EQ(FitRealRect(square, tall), (TRMapping{{2, 2}, {0, 10}}));
    EXPECT_EQ(FitRealRect({3, 0, 3, 10}, tall), (TRMapping{{0, 4}, {10, 0}}));
    EXPECT_EQ(FitRealRectInto(square, tall, false), TRMapping{});
    EXPECT_EQ(FitRealRectInto({1, 2, 11, 12}, tall, true), (TRMapping{{2, 2}, {-2, -4}}));
    EXPECT_EQ(FitAboutPivot(square, tall, {2, 5}, {8, 20}), (TRMapping{{1.5, 1.5}, {5, 12.5}}));
    EXPECT_EQ(FitAboutPivot(square, tall, {0, 5}, {8, 20}), TRMapping{});
}

TEST(Space, PointsTurnAboutAnyAxis)
{
    // A third of a turn about the diagonal of a cube exchanges its edges.
    TRPoint3D point{2, 1, 1};
    RotateAboutAxis({1, 1, 1}, {4, 4, 4}, point, static_cast<float>(2 * Pi / 3));
    EXPECT_LT(Distance3D(point, {1, 1, 2}), 1e-5);
    HalfTurnAboutAxis({0, 0, 0}, {0, 0, 1}, point);
    EXPECT_LT(Distance3D(point, {-1, -1, 2}), 1e-5);

    const TRPoint3D before = point;
    HalfTurnAboutAxis({5, 5, 5}, {5, 5, 5}, point);
    EXPECT_EQ(point, before);
}

TEST(Space, MeasuresAnglesAndBoxes)
{
    EXPECT_FLOAT_EQ(CosAtVertex3D({1, 1, 1}, {}, {1, -1, -1}), -1.0F / 3);
    EXPECT_EQ(CosAtVertex3D({1, 1, 1}, {}, {}), NoCosine);

    TRBox3D box;
    EXPECT_EQ(Bounds3DCentre(box), UndefinedPoint3D);
    ExtendBounds3D(box, {1, -2, 3});
    ExtendBounds3D(box, {-3, -4, 9});
    EXPECT_EQ(Bounds3DCentre(box), (TRPoint3D{-1, -3, 6}));
}

} // namespace
} // namespace qor::graphics
