#include "viewer3d/model/Measurement.h"

#include "viewer3d/Models.h"
#include "viewer3d/window/MouseInfo.h"

#include <gtest/gtest.h>

namespace qor::viewer3d::test {

namespace {

/// Seen from atom 2 towards atom 3, the bond to atom 1 turns clockwise by 60 degrees onto that to atom 4.
TMolHolder Chain(molecule::TPosition first = {0, 1.5, 0})
{
    return Model("Cl C C O", "1-2-3-4", {first, {0, 0, 0}, {1.54, 0, 0}, {1.54, 1, 1.7321}},
                 TDisplayStyle::BallsAndSticks);
}

std::string Measure(TMolHolder model, TMeasure mode, std::initializer_list<int> atoms)
{
    TMeasurement measurement(model);
    measurement.Start(mode);
    for (const int atom : atoms) {
        measurement.HoverPick(CentreOf(model, atom));
        measurement.ClickPick();
    }
    return measurement.Text();
}

} // namespace

TEST(Measurement, GivesTheValuesOfTheCoordinates)
{
    using enum TMeasure;
    EXPECT_EQ(Measure(Chain(), Distance, {2, 3}), "Distance (C 2, C 3) =   1.5400 A");
    EXPECT_EQ(Measure(Chain(), BondAngle, {1, 2}), "Bond Angle (Cl1, C 2,  * ) = ");
    EXPECT_EQ(Measure(Chain(), BondAngle, {1, 2, 3}), "Bond Angle (Cl1, C 2, C 3) = 90.000 Deg");
    EXPECT_EQ(Measure(Chain(), TorsionAngle, {1, 2, 3, 4}), "Torsion Angle (Cl1, C 2, C 3, O 4) = 60.001 Deg");
    EXPECT_EQ(Measure(Chain(), TorsionAngle, {4, 3, 2, 1}), "Torsion Angle (O 4, C 3, C 2, Cl1) = 60.001 Deg");
    EXPECT_EQ(Measure(Chain({-1.5, 0, 0}), TorsionAngle, {1, 2, 3, 4}),
              "Torsion Angle (Cl1, C 2, C 3, O 4) = undefined");
}

TEST(Measurement, OnlyAnglesFollowBondsAndAMissStartsAfresh)
{
    using enum TMeasure;
    EXPECT_TRUE(Measure(Chain(), Distance, {1, 4}).ends_with(" A"));
    EXPECT_EQ(Measure(Chain(), BondAngle, {1, 4}), "Bond Angle ( * ,  * ,  * ) = ");
    EXPECT_EQ(Measure(Chain(), Distance, {1, 1}), "Distance ( * ,  * ) = ");
}

TEST(Mouse, SmallMovesAreClicksAndAddUpInADrag)
{
    TMouseInfo mouse;
    mouse.SetArea({3600, 360});
    mouse.Press({100, 100});
    EXPECT_EQ(mouse.DragTo({102, 103}), TTurn{});
    EXPECT_TRUE(mouse.Release());

    mouse.Press({100, 100});
    EXPECT_EQ(mouse.DragTo({106, 100}), TTurn{});
    EXPECT_EQ(mouse.DragTo({110, 102}), (TTurn{1, -2}));
    EXPECT_FALSE(mouse.Release());
}

} // namespace qor::viewer3d::test
