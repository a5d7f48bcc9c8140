#include "PickerDialog.h"
#include "chemobjects/model/EdBond.h"
#include "chemobjects/panel/PanelAtom.h"
#include "controls/mixed/MixedComboBox.h"
#include "controls/mixed/MixedFontControls.h"
#include "controls/mixed/PenWidthCombos.h"

namespace qor::controls {
namespace {

using namespace chemobjects;
using graphics::MixedMarker;

constexpr int IdCombo = TPickerDialog::IdCombo;

class MixedComboBox : public testing::Test
{
protected:
    TPickerDialog Dialog;
    TMixedComboBox& Combo = Dialog.With<TMixedComboBox>(IdCombo, 8);
};

TEST_F(MixedComboBox, ReadsChargesAndRadicals)
{
    using enum TRadicalKind;
    int charge = -6;
    TRadicalKind radical = None;
    Combo.ShowCharge(charge, radical, true);
    EXPECT_EQ(Combo.Item(Combo.ItemIndex() + 1), "-4");
    for (const auto& [typed, newCharge, newRadical, shown] : {std::tuple{"+.", 1, Doublet, "+."},
                                                              {"12", 1, Doublet, "+."},
                                                              {"-3", -3, None, "-3"},
                                                              {"..", 0, Triplet, ".."},
                                                              {"mixed", MixedAtomValue, Triplet, "Mixed"}}) {
        Type(Combo, typed);
        Combo.StoreCharge(charge, radical);
        EXPECT_EQ(charge, newCharge) << typed;
        EXPECT_EQ(radical, newRadical) << typed;
        EXPECT_EQ(Combo.Text(), shown);
    }
}

TEST_F(MixedComboBox, ListsTheMassesRoundTheShownOne)
{
    for (const auto& [mass, first, shown] :
         {std::tuple{3, "1", "3"}, {37, "32", "37"}, {NoIsotope, "31", "Auto"}, {MixedMarker, "1", ""}}) {
        Combo.ShowIsotope(mass, 35, false);
        EXPECT_EQ(Combo.Item(1), first);
        EXPECT_EQ(Combo.Count(), 12);
        EXPECT_EQ(Combo.Text(), shown);
    }
}

TEST_F(MixedComboBox, TakesValencesAndMassesOnlyWithinTheirRanges)
{
    int valence = 4, mass = 13;
    Combo.ShowValence(valence, nullptr, true);
    for (const auto& [typed, stored] : {std::pair{"9", 4}, {"0", 0}, {"Mixed", MixedAtomValue}}) {
        Type(Combo, typed);
        Combo.StoreValence(valence);
        EXPECT_EQ(valence, stored) << typed;
    }
    Combo.ShowIsotope(mass, 12, false);
    for (const auto& [typed, stored] :
         {std::pair{"1000", 13}, {"Mixed", 13}, {"235", 235}, {"auto", chemobjects::NoIsotope}}) {
        Type(Combo, typed);
        Combo.StoreIsotope(mass);
        EXPECT_EQ(mass, stored) << typed;
    }
}

TEST_F(MixedComboBox, KeepsTheElementForAnUnknownSymbol)
{
    const TElement* element = nullptr;
    Combo.ShowElement(element, false);
    for (const char* typed : {"fe", "Qq", "Mixed"}) {
        Type(Combo, typed);
        Combo.StoreElement(element);
        ASSERT_TRUE(element);
        EXPECT_EQ(element->Symbol, "Fe");
        EXPECT_EQ(Combo.Text(), "Fe");
    }
}

TEST_F(MixedComboBox, ANumberingTextIsNotTakenForTheStartOfAnEntry)
{
    for (const std::string given : {"M", "1a", "", "40", "\x01"}) {
        std::string number = "old";
        Combo.ShowNumber(given, true);
        Combo.StoreNumber(number);
        EXPECT_EQ(number, given);
    }
}

TEST_F(MixedComboBox, NamesTheDoubleBondPositions)
{
    using enum TDoubleBondPosition;
    for (const auto& [given, shown] :
         {std::pair{Auto, "Auto"}, {Centred, "Symm"}, {Right, "Asymm.1"}, {Left, "Asymm.2"}, {Mixed, "Mixed"}}) {
        TDoubleBondPosition stored{};
        Combo.ShowDoublePosition(given, true);
        Combo.StoreDoublePosition(stored);
        EXPECT_EQ(Combo.Text(), shown);
        EXPECT_EQ(stored, given);
    }
}

TEST(MixedFont, StoresOnlyADefiniteSize)
{
    TPickerDialog dialog;
    auto& combo = dialog.With<mixed::TFontSizeCombo>(IdCombo);
    int size = 21;
    Type(combo, "1001");
    EXPECT_TRUE(combo.GetSize(size));
    EXPECT_EQ(size, 21);
    EXPECT_EQ(combo.Text(), " 10");

    combo.SetOwnItem(true);
    combo.ShowSize(OwnMarker);
    EXPECT_FALSE(combo.GetSize(size));
    EXPECT_EQ(size, 21);
}

TEST(MixedFont, TheOwnFaceReplacesTheMixedOne)
{
    TPickerDialog dialog;
    auto& combo = dialog.With<mixed::TFontNameCombo>(IdCombo);
    const int faces = combo.Count();
    combo.SelectName("ARIAL ");
    combo.SetMixedItem(true);
    combo.SetOwnItem(true);
    combo.SetMixedItem(false);
    EXPECT_EQ(combo.Count(), faces + 1);

    std::string face;
    EXPECT_TRUE(combo.GetName(face));
    combo.SelectName(mixed::OwnFace);
    EXPECT_FALSE(combo.GetName(face));
    EXPECT_EQ(face, "Arial");
}

TEST(PenWidthCombo, ConvertsAndLimitsTypedWidths)
{
    TPickerDialog dialog;
    auto& combo = dialog.With<TOwnPenWidthCombo>(IdCombo, 300, 50);
    for (const auto& [typed, shown] : {std::pair{"3 mm", "8.4 pt"},
                                       {"0.5", "0.5 pt"},
                                       {"x", "0.5 pt"},
                                       {"MIN", "min"},
                                       {"9999999999", "12 pt"},
                                       {"", "min"}}) {
        Type(combo, typed);
        combo.GetWidth();
        EXPECT_EQ(combo.Text(), shown) << typed;
    }

    combo.SetLogicalWidth(5);
    combo.SetLogicalWidth(MixedMarker);
    EXPECT_EQ(combo.LogicalWidth(), 5);
    combo.SetOwnItem(true);
    combo.SetLogicalWidth(OwnMarker);
    int width = 3;
    combo.GetLogicalWidth(width);
    EXPECT_EQ(width, 3);
    EXPECT_EQ(combo.LogicalWidth(), OwnMarker);
}

} // namespace
} // namespace qor::controls
