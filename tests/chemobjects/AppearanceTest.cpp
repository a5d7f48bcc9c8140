#include "Drawing.h"
#include "chemobjects/labels/Shorthand.h"
#include "chemobjects/model/BondCrossings.h"
#include "chemobjects/model/Monomer.h"
#include "chemobjects/panel/PanelActor.h"
#include "graphics/ports/DCPort.h"
#include "support/Picture.h"

namespace qor::chemobjects {
namespace {

using Appearance = TDrawingTest;
using enum TBondKind;

TRect InkOf(const std::function<void(graphics::TGraphPort&)>& draw, const TRect& within = {0, 0, 400, 400})
{
    const tests::TTestPicture image(within.Size());
    gui::SetWindowOrg(image.DC, within.TopLeft());
    graphics::TPrnPort port(300);
    const graphics::TPortAttachment attached(port, image.DC);
    draw(port);
    return image.Ink().Moved(image.Ink().IsEmpty() ? TPoint() : within.TopLeft());
}

TEST_F(Appearance, HydrogensLieAwayFromTheBonds)
{
    EXPECT_EQ(ShownLabelText(Atom("O", 0, 0)), "H2O");
    EXPECT_EQ(ShownLabelText(Atom("H", 0, 0)), "H2");
    TEdAtom& carbon = Atom("C", 200, 200);
    EXPECT_EQ(ShownLabelText(Grow(carbon, "N", 150)), "H2N");
    TEdAtom& nitrogen = Grow(carbon, "N", -30);
    EXPECT_EQ(ShownLabelText(nitrogen), "NH2");
    EXPECT_EQ(ShownLabelText(carbon), "");
    Grow(nitrogen, "C", 30);
    EXPECT_LT(nitrogen.PartRect(TLabelPart::Hydrogen).Bottom, nitrogen.PartRect(TLabelPart::Symbol).Top);
    carbon.SetIsotope(13);
    EXPECT_LE(carbon.PartRect(TLabelPart::Isotope).Right, carbon.PartRect(TLabelPart::Symbol).Left);
}

TEST_F(Appearance, LabelsReverseByGroups)
{
    const std::pair<const char*, const char*> cases[] = {
        {"COOH", "HOOC"},   {"CO2Et", "EtO2C"}, {"N(CH3)2", "(H3C)2N"}, {"NH3+", "+H3N"},
        {"Ot-Bu", "t-BuO"}, {"OR1", "R1O"},     {"[N,O]", "[N,O]"},     {"enzyme", "enzyme"}};
    for (const auto& [text, reversed] : cases) {
        EXPECT_EQ(ReverseLabel(text), reversed);
        EXPECT_EQ(ReverseLabel(reversed), text);
    }
}

TEST_F(Appearance, NoBondTouchesALabelAndAllStaysWithinTheBounds)
{
    for (const TBondKind kind : {Single, Double, Triple, Wedge, Hashed, Coordinating, Undefined})
        for (int degrees = 0; degrees < 360; degrees += 75) {
            Picture.Clear();
            TEdAtom& nitrogen = Grow(Atom("C", 200, 200), "N", degrees, kind);
            const TEdMol& structure = nitrogen.Structure();
            const auto drawBond = [&](auto& port) { structure.BondAt(0)->Draw(port); };
            EXPECT_FALSE(InkOf(drawBond, {140, 140, 260, 260}).IsEmpty());
            EXPECT_TRUE(InkOf(drawBond, nitrogen.PartRect(TLabelPart::Symbol)).IsEmpty())
                << int(kind) << ' ' << degrees;
            const TRect ink = InkOf([&](auto& port) { structure.Draw(port); });
            EXPECT_EQ(structure.GetBounds().Intersected(ink), ink);
        }
}

TEST_F(Appearance, RingDoubleBondsLieInsideEvenInAMirrorImage)
{
    TEdMol& ring = Benzene();
    ring.BondAt(2)->Reverse();
    for (const bool mirrored : {false, true}) {
        if (mirrored)
            ring.Transform({.Sx = -1, .Dx = 600});
        for (const int index : {0, 2, 4}) {
            const TEdBond& bond = *ring.BondAt(index);
            const TRPoint along = bond.Atom2().Point() - bond.Atom1().Point();
            const bool centreOnRight = Cross(along, *StructureCentroid(ring) - bond.Middle()) > 0;
            EXPECT_EQ(bond.DrawnPosition(), centreOnRight ? TDoubleBondPosition::Right : TDoubleBondPosition::Left);
        }
    }
}

TEST_F(Appearance, TheLowerOfTwoCrossingBondsHasTheGap)
{
    TEdBond& first = *Grow(Atom("C", 100, 200), "C", 0).Bonds()[0];
    TEdBond& second = *Grow(Atom("C", 150, 150), "C", 90).Bonds()[0];
    const auto covers = [](const TEdBond& bond) {
        return !InkOf([&](auto& port) { bond.Draw(port); }, {147, 197, 153, 203}).IsEmpty();
    };
    UpdateCrossings(Picture, Changed);
    EXPECT_TRUE(!covers(first) && covers(second));

    SetCrossingLevel(first, true);
    CollectCrossingBond(first);
    ASSERT_EQ(second.CrossingState, TCrossingState::Collected);
    ComputeCrossingGaps(first, Changed);
    ComputeCrossingGaps(second, Changed);
    EXPECT_TRUE(covers(first) && !covers(second));

    RemoveBondCrossings(first, Changed);
    EXPECT_TRUE(covers(second));
}

TEST_F(Appearance, WedgesDecideACrossingAndAGapSparesTheAtoms)
{
    TEdAtom& lifted = Grow(Atom("C", 0, 200), "C", 0, Wedge);
    const TEdBond& first = *Grow(lifted, "C", 0).Bonds()[0];
    const TEdBond& second = *Grow(Atom("C", 150, 105), "C", 90, Double).Bonds()[0];
    UpdateCrossings(Picture, Changed);
    EXPECT_TRUE(first.Gaps.empty());
    ASSERT_EQ(second.Gaps.size(), 1U);
    EXPECT_LT(second.Gaps[0].To, 1);

    lifted.Bonds()[0]->InvertWedge();
    UpdateCrossings(Picture, Changed);
    EXPECT_TRUE(first.Gaps.size() == 1 && second.Gaps.empty());
}

TEST_F(Appearance, ARepeatUnitsLabelKeepsClearOfTheNextAtom)
{
    for (int degrees = -60; degrees <= 60; degrees += 15) {
        Picture.Clear();
        TEdAtom& inside = Grow(Atom("C", 50, 200), "C", 0);
        const TEdAtom& next = Grow(inside, "Br", degrees);
        TMonomer unit(1, &Picture);
        unit.SetLabel("n");
        unit.AddAtom(inside);
        const TRect bromine = InkOf([&](auto& port) { next.DrawLabel(port); });
        const int right = unit.ComputeBrackets().at(0).Frame.Right;
        const TRect label = InkOf([&](auto& port) { unit.Draw(port); }, {right + 3, 0, 400, 400});
        EXPECT_FALSE(label.IsEmpty() || label.Intersects(bromine)) << degrees;
    }
}

TEST_F(Appearance, AnUnknownLabelIsNotSpelledOutAsElements)
{
    const std::string nested(60'000, '(');
    for (const auto& [text, leftwards] : std::initializer_list<std::pair<std::string, std::string>>{
             {"OTHP", "THPO"}, {"OTBS", "TBSO"}, {"TIPS", "TIPS"}, {"OTBDPS", "TBDPSO"}, {nested, nested}}) {
        EXPECT_FALSE(BuildShorthand(text, std::array{1})) << text;
        EXPECT_EQ(ReverseLabel(text), leftwards);
    }
}

TEST_F(Appearance, ThePanelAppliesOnlyWhatIsNotMixed)
{
    TEdAtom& carbon = Atom("C", 0, 0);
    TEdAtom& oxygen = Grow(carbon, "O", 0);
    SetAtomColor(oxygen, 0x0000FF, PartBit(TLabelPart::Symbol));
    oxygen.Scale = 2;

    TPanelActor actor(300, CurrentBondStyle, CurrentAtomStyle);
    bool first = true;
    actor.CollectAtom(carbon, first, true);
    actor.CollectAtom(oxygen, first, true);
    actor.ComputeAtomMasks();
    EXPECT_EQ(actor.Masks.FontColor, PartBit(TLabelPart::Symbol));
    EXPECT_EQ(actor.Masks.FontSize, AllLabelParts);
    EXPECT_FALSE(actor.SampleAtom().HasElement());

    actor.AtomStyle.SetFontAll("Times");
    actor.Flags.ShowHydrogens = TFlagState::Off;
    actor.ApplyAtomStyle(oxygen);
    actor.ApplyAtomProperties(oxygen);
    EXPECT_EQ(oxygen.Style().Font(TLabelPart::Symbol), (graphics::TGrFontInfo{40, 0, 0x0000FF, "Times"}));
    EXPECT_EQ(oxygen.Scale, 1);
    EXPECT_EQ(ShownLabelText(oxygen), "O");
}

} // namespace
} // namespace qor::chemobjects
