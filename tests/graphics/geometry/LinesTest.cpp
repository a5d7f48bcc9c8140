#include "graphics/geometry/Lines.h"

#include "Near.h"
#include "graphics/geometry/HitTests.h"
#include "graphics/geometry/Points.h"

namespace qor::graphics {
namespace {

using testing::Optional;

TEST(Lines, MoveToTheirRightWhicheverWayTheyRun)
{
    const TRPoint start{7, 9};
    for (const TRPoint way : {TRPoint{5, 0}, {4, 3}, {0, 5}, {-3, 4}, {-5, 0}, {-4, -3}, {0, -5}, {3, -4}}) {
        const TRPoint onTheRight = start + PerpendicularVector(way);
        TLineEquation line = LineThroughPoints(start, start + way).value();
        OffsetLine(line, 5);
        EXPECT_NEAR(line.At(onTheRight.X, onTheRight.Y), 0, 1e-9) << way.X << ' ' << way.Y;
        EXPECT_FLOAT_EQ(SignedLineDistance(onTheRight, start, start + way), 5);
        EXPECT_FLOAT_EQ(SignedLineDistance(onTheRight, start + way, start), -5);
    }
    EXPECT_FALSE(LineThroughPoints(start, start));
    EXPECT_NEAR(LineCoefficients({1, 1}, {5, 4}).At(4, -3), 5, 1e-9);
}

TEST(Lines, AsLongAsThePageStillCrossAndReflect)
{
    EXPECT_THAT(SegmentIntersection({0, 0, 14000, 14000}, {0, 14000, 14000, 0}, true), Optional(IsAt(7000, 7000)));
    TRPoint point{100, 900};
    ReflectPointInLine(point, {0, 0}, {14000, 14000});
    EXPECT_THAT(point, IsAt(900, 100));
}

TEST(Segments, CrossOnlyWithinTheirEndsWhenAsked)
{
    EXPECT_THAT(SegmentIntersection({0, 0, 1, 1}, {5, 0, 5, 9}, false), Optional(IsAt(5, 5)));
    EXPECT_FALSE(SegmentIntersection({0, 0, 1, 1}, {5, 0, 5, 9}, true));
    EXPECT_FALSE(SegmentIntersection({0, 0, 3, 7}, {1, 0, 7, 14}, false));
    EXPECT_FALSE(SegmentIntersection({2, 2, 2, 2}, {0, 0, 5, 5}, false));
    // The box of an upright segment has no width to absorb rounding.
    for (float x = 9000.1F; x < 9010; x += 0.37F)
        EXPECT_TRUE(SegmentIntersection({8000.3, 17.7, 9999.9, 803.1}, {x, 0, x, 900}, true)) << x;
}

TEST(Segments, OfWholeNumbersIncludeTheirEnds)
{
    EXPECT_EQ(IntersectSegments({0, 0, 10, 10}, {0, 9, 9, 0}), (TPoint{5, 5}));
    EXPECT_EQ(IntersectSegments({0, 0, 10, 3}, {10, 3, 4, 20}), (TPoint{10, 3}));
    EXPECT_FALSE(IntersectSegments({0, 0, 10, 0}, {12, -5, 12, 5}));
    EXPECT_FALSE(IntersectSegments({0, 0, 3, 7}, {0, 0, 9, 21}));
}

TEST(Segments, AreHitOnlyAheadOfARay)
{
    const TRRect wall{10, -5, 10, 5};
    EXPECT_THAT(IntersectRaySegment(wall, {0, 0}, {5, 1}), Optional(IsAt(10, 2)));
    for (const TRPoint direction : {TRPoint{-5, 1}, {1, 1}, {0, 1}})
        EXPECT_FALSE(IntersectRaySegment(wall, {0, 0}, direction));
}

TEST(Segments, StopAtTheNearestSideOfARectangle)
{
    const TRect rect{20, 20, 10, 10};
    const std::tuple<TPoint, TPoint, TPoint> cases[] = {
        {{30, 15}, {0, 15}, {20, 15}}, {{15, 15}, {17, 25}, {16, 20}}, {{0, 0}, {5, 30}, {5, 30}}};
    for (auto [start, end, stop] : cases) {
        NearestRectCrossing(rect, start, end);
        EXPECT_EQ(end, stop);
    }
}

TEST(HitTests, TellTheOutlineOfAnEllipseFromItsInside)
{
    const TRect rect{200, 100, 0, 0};
    EXPECT_TRUE(PointInEllipse(rect, {200, 50}));
    EXPECT_FALSE(PointInEllipse(rect, {20, 10}));
    EXPECT_TRUE(PointInEllipse({5, 0, 5, 10}, {5, 5}));
    for (const auto& [x, hit] : {std::pair{100, false}, {195, false}, {197, true}, {205, true}, {207, false}})
        EXPECT_EQ(PointOnEllipseOutline(rect, {x, 50}, {5, 5}), hit) << x;
    EXPECT_TRUE(PointOnEllipseOutline({0, 0, 200, 4}, {100, 2}, {5, 5}));
}

TEST(HitTests, FindPointsNearAPolyline)
{
    const TPoint polyline[] = {{0, 0}, {100, 0}, {100, 100}};
    for (const TPoint point : {TPoint{50, 5}, {-2, 0}, {104, 60}})
        EXPECT_TRUE(PointNearPolyline(point, polyline, 3)) << point.X;
    for (const TPoint point : {TPoint{50, 6}, {-3, 0}, {50, 50}})
        EXPECT_FALSE(PointNearPolyline(point, polyline, 3)) << point.X;
    EXPECT_FALSE(PointNearSegment({1, 1}, {1, 1}, {1, 1}, 3));
}

TEST(HitTests, SeeTheNotchOfAConcavePolygonEitherWayRound)
{
    std::vector<TPoint> polygon{{0, 0}, {10, 10}, {20, 0}, {20, 20}, {0, 20}};
    for (int pass = 0; pass < 2; ++pass, std::reverse(polygon.begin(), polygon.end())) {
        std::vector<TRPoint> real;
        for (const TPoint vertex : polygon)
            real.push_back(PointToRealPoint(vertex));
        for (const auto& [point, inside] :
             {std::pair{TPoint{2, 5}, true}, {{10, 5}, false}, {{5, 10}, true}, {{-5, 10}, false}}) {
            EXPECT_EQ(PointInPolygon(point, polygon), inside) << point.X;
            EXPECT_EQ(PointInRealPolygon(PointToRealPoint(point), real), inside) << point.X;
        }
    }
}

} // namespace
} // namespace qor::graphics
