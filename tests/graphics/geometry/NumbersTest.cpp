#include "graphics/geometry/Numbers.h"

#include "lib/core/Exceptions.h"

#include <gmock/gmock.h>

#include <cmath>

namespace qor::graphics {
namespace {

TEST(Rounding, GoesAwayFromZeroAndEitherSaturatesOrThrows)
{
    const std::pair<float, int> cases[] = {
        {2.5F, 3}, {-2.5F, -3}, {0.49999997F, 0}, {3e9F, MaxCoordinate}, {-INFINITY, -MaxCoordinate}, {NAN, 0}};
    for (const auto& [x, rounded] : cases)
        EXPECT_EQ(RealToIntClamped(x), rounded) << x;
    EXPECT_EQ(RoundReal(-2.5F), -3);
    EXPECT_THROW(RoundReal(3e9F), core::EInvalidOp);
}

TEST(Rounding, HalvesCanGoTowardsZero)
{
    for (const auto& [x, rounded] : {std::pair{2.5F, 2}, {2.6F, 3}, {-2.5F, -2}, {-2.6F, -3}})
        EXPECT_EQ(RoundHalfToZero(x), rounded) << x;
}

TEST(Rounding, SnapsToStepsAndCountsDecimals)
{
    EXPECT_EQ(RoundToMultiple(5, 12.5F), 15);
    EXPECT_EQ(RoundToMultiple(5, -12.5F), -15);
    for (const auto& [x, decimals] : {std::pair{2.0F, 0}, {2.5F, 1}, {-2.25F, 2}, {2.125F, 3}})
        EXPECT_EQ(DecimalsNeeded(x), decimals) << x;
}

TEST(Magnitudes, AreLimitedWithoutLosingTheSign)
{
    for (auto [x, clamped] : {std::pair{0.0F, 2}, {-7.0F, -5}, {-1.0F, -2}, {3.0F, 3}}) {
        ClampMagnitude(x, 2, 5);
        EXPECT_EQ(x, clamped);
    }
    EXPECT_FLOAT_EQ(NonZeroReal(-1e-7F), 1e-6F);
    EXPECT_TRUE(SignsAgree(-1e-7F, 4));
    EXPECT_FALSE(SignsAgree(-1, 4));
}

TEST(Extremes, AreTheFirstOnesCountedFromOne)
{
    EXPECT_EQ(MinIntIndex(std::vector{4, 1, 7, 1}), 2);
    EXPECT_EQ(MaxRealIndex(std::vector{4.0F, 1.0F, 7.0F, 7.0F}), 3);
    EXPECT_EQ(MinIntIndex({}), 1);
}

} // namespace
} // namespace qor::graphics
