#include "graphics/geometry/Polygons.h"

#include "Near.h"
#include "graphics/geometry/Angles.h"
#include "graphics/geometry/Outlines.h"
#include "graphics/geometry/Rects.h"

namespace qor::graphics {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using TPolygon = std::vector<TRPoint>;

TPolygon Box(float left, float top, float right, float bottom)
{
    return {{left, top}, {right, top}, {right, bottom}, {left, bottom}};
}

TPolygon Reversed(const TPolygon& polygon)
{
    return {polygon.rbegin(), polygon.rend()};
}

TPolygon Offset(TPolygon polygon, float distance)
{
    OffsetPolygon(polygon, distance);
    return polygon;
}

double Area(const TPolygon& polygon)
{
    double twice = 0;
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        const TRPoint a = polygon[i], b = polygon[(i + 1) % polygon.size()];
        twice += double{a.X} * b.Y - double{a.Y} * b.X;
    }
    return std::abs(twice) / 2;
}

TEST(Outlines, OfEllipsesAreClosedAndLieOnTheCurve)
{
    EXPECT_EQ(EllipseToPolygon({0, 0, 10, 10}).size(), 40U);
    const std::vector outline = EllipseToPolygon({100, 200, 2100, 1200});
    ASSERT_EQ(outline.size(), 136U);
    EXPECT_EQ(outline.front(), (TPoint{1100, 200}));
    EXPECT_EQ(outline.back(), outline.front());
    EXPECT_GT(outline[1].X, outline[0].X);
    for (const TPoint point : outline)
        EXPECT_NEAR(std::hypot((point.X - 1100) / 1000.0, (point.Y - 700) / 500.0), 1, 2e-3);
}

TEST(Outlines, FillFlatAndInvertedRectangles)
{
    const auto boundsOf = [](const std::vector<TPoint>& outline) {
        TRect bounds;
        PointsBounds(outline, bounds);
        return bounds;
    };
    EXPECT_EQ(boundsOf(RoundRectToPolygon({10, 20, 310, 220}, 40, 30)), (TRect{10, 20, 310, 220}));
    EXPECT_EQ(boundsOf(RoundRectToPolygon({10, 20, 310, 220}, 0, 0)), (TRect{10, 20, 310, 220}));
    EXPECT_EQ(boundsOf(EllipseToPolygon({0, 5, 100, 5})), (TRect{0, 5, 100, 5}));
    EXPECT_EQ(boundsOf(EllipseToPolygon({100, 50, 0, 0})), (TRect{0, 0, 100, 50}));
}

TEST(Outlines, KeepTheirSizeWhenTilted)
{
    TRectOutline outline = RectOutline(105, 52, 135, 68);
    InflateRectOutline(outline, 5, 2);
    TiltRectOutline(outline, 900);
    EXPECT_EQ(outline, (TRectOutline{{{110, 80}, {110, 40}, {130, 40}, {130, 80}, {110, 80}}}));
}

TEST(PolygonOffset, GoesOutwardEitherWayRound)
{
    const TPolygon square = Box(0, 0, 10, 10);
    EXPECT_THAT(Offset(square, 1), AreAt(Box(-1, -1, 11, 11)));
    EXPECT_THAT(Offset(Reversed(square), 1), AreAt(Reversed(Box(-1, -1, 11, 11))));
    EXPECT_THAT(Offset(square, -1), AreAt(Box(1, 1, 9, 9)));
    EXPECT_THAT(Offset({{0, 0}, {10, 0}, {0, 10}}, 1), AreAt({{-1, -1}, {12.414, -1}, {-1, 12.414}}));
    EXPECT_THAT(Offset({{2000, 0}, {4000, 2000}, {2000, 4000}, {0, 2000}}, 10)[0], IsAt(2000, -14.142));
}

TEST(PolygonOffset, HandlesStraightAndRepeatedCorners)
{
    EXPECT_THAT(OffsetCorner({0, 0}, {5, 0}, {9, 0}, 1), IsAt(5, -1));
    EXPECT_THAT(OffsetCorner({5, 0}, {5, 0}, {9, 0}, 1), IsAt(4, -1));
    EXPECT_THAT(OffsetCorner({0, 0}, {5, 0}, {5, 0}, 1), IsAt(6, -1));
    EXPECT_THAT(OffsetCorner({5, 0}, {5, 0}, {5, 0}, 1), IsAt(5, 0));
}

TEST(PolygonOffset, BevelsOnlyVerySharpCorners)
{
    TPolygon square = Reversed(Box(0, 0, 100, 100));
    EXPECT_THAT(RoundedOffsetPolygon(square, 10),
                ElementsAre(TPoint{-10, 110}, TPoint{-10, -10}, TPoint{110, -10}, TPoint{110, 110}));

    TPolygon wedge{{0, 0}, {1000, -10}, {1000, 10}};
    EXPECT_THAT(RoundedOffsetPolygon(wedge, 10),
                ElementsAre(TPoint{1010, 20}, TPoint{-10, 10}, TPoint{-10, -10}, TPoint{1010, -20}));
}

TEST(PolygonBuffers, EndAtTheFirstUndefinedPoint)
{
    const TPoint points[] = {{0, 0}, {0, 0}, {5, 0}, {5, 5}, {0, 0}};
    TPolygon buffer(6);
    EXPECT_EQ(ToRealPolygon(points, buffer, true, true), 3);
    EXPECT_EQ(CountDefinedPoints(buffer), 3);
    EXPECT_EQ(buffer[0], TRPoint(5, 5));
    EXPECT_EQ(ToRealPolygon(points, std::span(buffer).first(2), false, false), 2);

    TPolygon notched{{0, 0}, {5, 4}, {10, 0}, {10, 10}, {0, 10}};
    EXPECT_EQ(KeepHullEdgeVertices(notched), 4);
    EXPECT_EQ(notched, (TPolygon{{10, 0}, {10, 10}, {0, 10}, {0, 0}, UndefinedRealPoint}));
}

TEST(BondClipping, StopsAtTheOutlinesOfBothLabels)
{
    const auto first = PolylineSegments(RectOutline(-10, -10, 10, 10));
    const auto second = PolylineSegments(RectOutline(80, 30, 120, 70));
    TRRect bond{0, 0, 100, 50};
    ClipSegmentBetweenOutlines(first, {}, bond);
    EXPECT_EQ(bond, TRRect(10, 5, 100, 50));
    ClipSegmentBetweenOutlines({}, second, bond);
    EXPECT_EQ(bond, TRRect(10, 5, 80, 40));
}

TEST(PolygonIntersection, CoversOverlapContainmentAndDistance)
{
    const TPolygon square = Box(0, 0, 10, 10), inner = Box(2, 2, 4, 4);
    EXPECT_THAT(PolygonIntersection(square, Box(5, 5, 15, 15)), AreAt({{10, 10}, {5, 10}, {5, 5}, {10, 5}}));
    EXPECT_EQ(PolygonIntersection(square, inner), inner);
    EXPECT_EQ(PolygonIntersection(inner, square), inner);
    EXPECT_THAT(PolygonIntersection(square, Box(20, 0, 30, 10)), IsEmpty());
    EXPECT_THAT(PolygonIntersection(square, TPolygon{{5, 5}, {20, 5}}), IsEmpty());
}

TEST(PolygonIntersection, OfCrossingBondsIsARhombus)
{
    const TPolygon bond = Box(4900, 2995, 5100, 3005);
    for (int degrees = 20; degrees < 360; degrees += 45) {
        const double angle = degrees * RadiansPerDegree;
        TPolygon other = bond;
        RotatePointsAbout(other, {5000, 3000}, std::cos(angle), std::sin(angle));
        const double area = 100 / std::abs(std::sin(angle));
        EXPECT_NEAR(Area(PolygonIntersection(bond, other)), area, 0.1) << degrees;
        EXPECT_NEAR(Area(PolygonIntersection(Reversed(other), Reversed(bond))), area, 0.1) << degrees;
    }
}

} // namespace
} // namespace qor::graphics
