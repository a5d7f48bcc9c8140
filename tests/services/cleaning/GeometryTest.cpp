#include "services/cleaning/Geometry.h"

#include "lib/core/Exceptions.h"

#include <gtest/gtest.h>

namespace qor::cleaning {
namespace {

constexpr double Close = 1e-4;

TEST(CleaningGeometry, Angles)
{
    EXPECT_NEAR(DirectionAngle({}, {}), 3 * Pi / 2, Close);
    EXPECT_NEAR(DirectionAngle({}, {-1, 0}), Pi, Close);
    EXPECT_NEAR(DirectionAngle({}, {1, -1}), 7 * Pi / 4, Close);
    EXPECT_EQ(DirectionAngle({}, {1, -1e-12F}), 0);
    EXPECT_NEAR(VertexAngle({}, {1, 0}, {0, 1}), Pi / 2, Close);
    EXPECT_NEAR(VertexAngle({}, {1, 0}, {-1, 1e-6F}), Pi, Close);
    EXPECT_NEAR(SnapAngle(6.2, Pi / 4), 7 * Pi / 4, Close);
    EXPECT_EQ(TurnDirection({1, -1}, {1, 1}, {}), 1);
    EXPECT_EQ(TurnDirection({1, 1}, {1, -1}, {}), -1);
}

TEST(CleaningGeometry, Lines)
{
    const TLine upright({0, 0}, {0, 5});
    EXPECT_EQ(std::tuple(upright.A, upright.B, upright.C, upright.Length), std::tuple(1, 0, 0, 5));
    EXPECT_FALSE(upright.Intersect(TLine({1, 0}, {1, 2})));
    EXPECT_LT(Distance(*upright.Intersect(TLine::CreateBisector({0, 0}, {2, 4})), {0, 2.5}), Close);
    EXPECT_NEAR(TLine({3, 0}, {0, 4}).SignedDistance({}), -2.4, Close);
    EXPECT_THROW(TLine({1, 1}, {1, 1}), core::EFail);
}

TEST(CleaningGeometry, OfTwoPointsAtAnAngleTheHigherComesFirst)
{
    const auto beside = PointAtDistanceAndAngle({1, 1}, {-4, 1}, 2, Pi / 2).value();
    EXPECT_LT(Distance(beside[0], {1, 3}) + Distance(beside[1], {1, -1}), Close);
    const auto level = PointAtDistanceAndAngle({1, 1}, {1, 7}, 2, Pi / 2).value();
    EXPECT_LT(Distance(level[0], {3, 1}) + Distance(level[1], {-1, 1}), Close);
}

} // namespace
} // namespace qor::cleaning
