#include "viewer3d/Models.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace qor::viewer3d::test {

using enum TDisplayStyle;

namespace {

TColour ColourAt(const TMolHolder& model, TPoint at)
{
    return static_cast<TColour>(model.Buffer.PixelAt(at.X, at.Y) / (BrightestShade + 1) + 1);
}

} // namespace

TEST(ZBuffer, IsASquareWithinItsLimits)
{
    TZ_Buffer buffer;
    EXPECT_EQ(buffer.FitSize({30, 500}), 40);
    EXPECT_EQ(buffer.FitSize({643, 700}), 640);
    EXPECT_EQ(buffer.FitSize({1200, 1100}), 1000);
}

TEST(ZBuffer, BallsOfEverySizeAreWholeKeepToTheirRampAndAreLitFromTheUpperLeft)
{
    TZ_Buffer buffer;
    buffer.FitSize({700, 700});
    const int base = RampBase(TColour::Red);
    for (const int radius : {1, 2, 3, 7, 50, 299, 300}) {
        buffer.Clear();
        buffer.DrawBall({350, 350, 16000, radius, RampBase(TColour::Red)});
        for (int dy = -radius; dy <= radius; ++dy) {
            for (int dx = -radius; dx <= radius; ++dx) {
                const int index = buffer.PixelAt(350 + dx, 350 + dy);
                if (index != 0 || dx * dx + dy * dy < (radius - 1) * (radius - 1)) {
                    ASSERT_TRUE(index > base && index <= base + BrightestShade) << radius << ": " << dx << ", " << dy;
                }
            }
        }
        const int half = radius / 2;
        EXPECT_TRUE(half == 0 || buffer.PixelAt(350 - half, 350 + half) > buffer.PixelAt(350 + half, 350 - half));
    }
}

TEST(Model, WhatIsNearerHidesAndIsPickedInEveryStyle)
{
    // An upright O-O in front of a level N-N.
    for (const TDisplayStyle style : {Wireframe, Sticks, BallsAndSticks, Spacefill, Disks}) {
        TMolHolder model = Model("O O N N", "1-2 3-4", {{0, 1, 2}, {0, -1, 2}, {-1, 0, -2}, {1, 0, -2}}, style);
        const TPoint crossing{CentreOf(model, 1).X, CentreOf(model, 3).Y};
        EXPECT_GT(CentreOf(model, 1).Y, crossing.Y);
        model.Render();
        EXPECT_EQ(ColourAt(model, crossing), TColour::Red) << static_cast<int>(style);
        EXPECT_EQ(model.AtomAt(CentreOf(model, 1)), 1);

        model.Rotate(TAxis::Vertical, 180);
        model.Render();
        EXPECT_EQ(ColourAt(model, {CentreOf(model, 1).X, crossing.Y}), TColour::Blue) << static_cast<int>(style);
    }
}

TEST(Model, DotsInsideABondedAtomAreLeftOut)
{
    const auto dotCount = [](const char* bonds) {
        TMolHolder model = Model("C C", bonds, {{0, 0, 0}, {1.5, 0, 0}}, DotsOnly);
        model.Render();
        return std::ranges::count_if(model.Buffer.Pixels(), [](int index) { return index != 0; });
    };
    EXPECT_GT(dotCount("1-2"), 1000);
    EXPECT_LT(dotCount("1-2"), dotCount("") * 0.85);
}

TEST(Model, ALoneAtomIsHeldToTheLargestBallAndCroppedToIt)
{
    TMolHolder model = Model("I", "", {{5, 5, 5}});
    model.Resize({1000, 1000});
    EXPECT_NEAR(model.CropToDrawing()->Size.Height, 2 * MaxBallRadius + 1, 2);
    EXPECT_FALSE(TMolHolder().CropToDrawing());
}

} // namespace qor::viewer3d::test
