#include "graphics/geometry/Angles.h"

#include "Near.h"
#include "graphics/geometry/Points.h"

namespace qor::graphics {
namespace {

constexpr TRPoint Origin{0, 0}, Right{1, 0}, Up{0, -1}, Left{-1, 0}, Down{0, 1};
constexpr double Slack = 1e-5;

TEST(Angles, CountCounterClockwiseOnTheScreen)
{
    EXPECT_EQ(AngleBetweenVectors(Right, Up), 90);
    EXPECT_EQ(AngleBetweenVectors(Right, Left), 180);
    EXPECT_EQ(AngleBetweenVectors(Up, Down), -180);
    EXPECT_NEAR(AngleBetweenLines(0, 0, -5, -5, 1, 1, -2, 4), 90, 1e-3);

    for (const auto& [ray, angle] :
         {std::pair{Right, 0.0}, {Up, Pi / 2}, {Left, Pi}, {Down, 3 * Pi / 2}, {Origin, 0.0}})
        EXPECT_NEAR(AngleAtVertex(Right, Origin, ray), angle, Slack);
    EXPECT_EQ(AngleToDegrees(AngleAtVertex({3, 7}, Origin, {-6, -14})), 180);
}

TEST(Angles, AgreeWithTheTurnsOfPoints)
{
    const TRPoint vertex{300, 200}, reference{340, 230};
    for (int degrees = -170; degrees <= 170; degrees += 34) {
        const TRPoint point = RotatedPointTowards(reference, vertex, DegreesToAngle(IntToReal(degrees)), 80);
        EXPECT_NEAR(RealPointDistance(vertex, point), 80, 1e-3);
        EXPECT_NEAR(AngleToDegrees(AngleAtVertex(reference, vertex, point)), degrees, 1e-3);
        EXPECT_NEAR(AngleBetweenDirections(vertex, reference, vertex, point), degrees, 1e-2);
    }
    EXPECT_EQ(TurnedPointTowards(TTurn::CounterClockwise, {9, 0}, Origin, 1), Up);
    EXPECT_EQ(TurnedPointTowards(TTurn::Half, {9, 0}, Origin, 1), Left);
    EXPECT_EQ(TurnedPointTowards(TTurn::Clockwise, {9, 0}, Origin, 1), Down);
    EXPECT_EQ(PointTowards(vertex, vertex, 5), vertex);
}

TEST(Angles, OfVectorsStartStraightUp)
{
    for (const auto& [v, angle] :
         {std::pair{Up, -Pi / 2}, {Right, 0.0}, {Down, Pi / 2}, {Left, Pi}, {{-1, -1}, 5 * Pi / 4}})
        EXPECT_NEAR(VectorAngle(v.X, v.Y), angle, Slack);
}

TEST(Angles, InverseFunctionsHoldAtAndJustBeyondTheirLimits)
{
    EXPECT_NEAR(ArcSinReal(-1), -Pi / 2, Slack);
    EXPECT_NEAR(ArcCosReal(-1), Pi, Slack);
    EXPECT_NEAR(ArcCosReal(1.0000001F), 0, Slack);
}

TEST(Angles, AreNormalisedWhateverTheirSize)
{
    const auto normalised = [](auto normalise, float angle) {
        normalise(angle);
        return angle;
    };
    EXPECT_NEAR(normalised(NormalizeAngle2Pi, -1), 2 * Pi - 1, Slack);
    EXPECT_EQ(normalised(NormalizeAngle2Pi, -1e-9F), 0);
    EXPECT_NEAR(normalised(NormalizeAnglePi, 10), 10 - 4 * Pi, Slack);
    EXPECT_NEAR(normalised(NormalizeAnglePi, static_cast<float>(-Pi)), Pi, Slack);
    EXPECT_EQ(normalised(NormalizeDegrees, -630), -270);
    EXPECT_NEAR(normalised(NormalizeDegrees, 359.95F), -0.05, 1e-4);
    for (const auto normalise : {NormalizeAngle2Pi, NormalizeAnglePi, NormalizeDegrees}) {
        EXPECT_EQ(normalised(normalise, INFINITY), 0);
        EXPECT_LT(std::abs(normalised(normalise, -1e30F)), 360);
    }
}

} // namespace
} // namespace qor::graphics
