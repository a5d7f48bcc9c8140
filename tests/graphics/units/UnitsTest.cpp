#include "graphics/units/Units.h"

#include <gtest/gtest.h>

namespace qor::graphics {
namespace {

using enum TUnit;

TEST(Units, MeasureTheLogicalSpaceAlike)
{
    for (const auto& [unit, size] :
         {std::pair{Inch, 47.0F}, {Millimetre, 1193.8F}, {Centimetre, 119.38F}, {Point, 3384.0F}}) {
        SCOPED_TRACE(UnitName(unit));
        EXPECT_FLOAT_EQ(DeviceToUnits(unit, LogicalSpaceSize, LogicalResolution), size);
        EXPECT_EQ(UnitsToDevice(unit, LogicalResolution, size), LogicalSpaceSize);
        EXPECT_FLOAT_EQ(ConvertUnitValue(unit, Point, size), 3384);
        EXPECT_EQ(ParseUnitName(UnitName(unit)), unit);
    }
}

TEST(Units, OtherCodesAreNoLengths)
{
    for (const TUnit unit : {None, Degree, Percent, TUnit{200}}) {
        EXPECT_EQ(ConvertUnitValue(unit, Inch, 3), 3);
        EXPECT_EQ(ConvertUnitValue(Inch, unit, 3), 3);
        EXPECT_EQ(UnitsToDevice(unit, 300, 3), 0);
        EXPECT_EQ(DeviceToUnits(unit, 3, 300), 0);
        EXPECT_EQ(UnitEditStep(unit), 1);
        EXPECT_EQ(ParseUnitName(UnitName(unit)), None);
    }
}

TEST(Units, NamesAreReadWholeAndInEitherCase)
{
    EXPECT_EQ(ParseUnitName("In"), Inch);
    EXPECT_EQ(ParseUnitName("MM"), Millimetre);
    EXPECT_EQ(ParseUnitName("inch"), None);
}

TEST(LogicalSpace, CutsRectanglesAndMovesThemInside)
{
    const std::pair<TRect, TRect> cases[] = {
        {{100, 100, 200, 200}, {100, 100, 200, 200}},
        {{-100, 10, 200, 20}, {0, 10, 300, 20}},
        {{50, 14000, 20000, 14300}, {0, 13800, 14100, 14100}},
        {{-2000000000, 0, 2000000000, 5}, {0, 0, 14100, 5}},
    };
    for (const auto& [before, after] : cases) {
        TRect rect = before;
        EXPECT_EQ(ClampToLogicalSpace(rect), before == after);
        EXPECT_EQ(rect, after);
    }
}

} // namespace
} // namespace qor::graphics
