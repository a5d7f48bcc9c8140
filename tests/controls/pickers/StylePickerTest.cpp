#include "PickerDialog.h"
#include "controls/Messages.h"
#include "controls/pickers/FillControls.h"
#include "controls/pickers/FillSelectors.h"
#include "controls/pickers/FontControls.h"
#include "controls/pickers/PenCombos.h"
#include "graphics/objects/ArrowStyle.h"

namespace qor::controls {
namespace {

using namespace graphics;

constexpr int IdCombo = TPickerDialog::IdCombo, IdPlace = TPickerDialog::IdPlace;

TEST(StylePickers, ChooseTheNearestPenWidth)
{
    TPickerDialog dialog;
    auto& combo = dialog.With<TPenWidthCombo>(IdCombo, true);
    for (const auto& [given, chosen, label] : {std::tuple{9, 8, "2 pt"},
                                               {11, 10, "2.5 pt"},
                                               {2, 2, "0.5 pt"},
                                               {-500, 0, "min"},
                                               {500, 32, "8 pt"},
                                               {MixedMarker, MixedMarker, ""}}) {
        int width = 0;
        combo.SetWidth(given);
        EXPECT_TRUE(combo.GetWidth(width));
        EXPECT_EQ(width, chosen);
        EXPECT_EQ(combo.ItemAt<TPenWidthDI>(combo.ItemIndex())->Label, label);
    }
}

TEST(StylePickers, LimitTheArrowBodyInTheRecord)
{
    TPickerDialog dialog;
    auto& combo = dialog.With<TArrowBodyCombo>(IdCombo, false, true);
    for (const auto& [given, limited] : {std::pair{12, 8}, {0, 1}, {MixedMarker, MixedMarker}}) {
        TGrArrowInfo shown{.BodyWidth = given}, stored;
        combo.ShowStyle(shown);
        combo.StoreStyle(stored);
        EXPECT_EQ(shown.BodyWidth, limited);
        EXPECT_EQ(stored.BodyWidth, limited);
    }
}

TEST(StylePickers, AFontSizeOutOfRangeBringsTheLastOneBack)
{
    TPickerDialog dialog;
    auto& combo = dialog.With<TFontSizeCombo>(IdCombo, true);
    TGrFontInfo font{.Size = 21};
    combo.ShowFontInfo(font);
    for (const auto& [typed, shown, size] : {std::tuple{"200", "11", 21}, {"", "11", 21}, {"100", "100", 200}}) {
        Type(combo, typed);
        combo.StoreFontInfo(font);
        EXPECT_EQ(combo.Text(), shown);
        EXPECT_EQ(font.Size, size);
    }
    EXPECT_EQ(dialog.Selections, 1);
}

TEST(StylePickers, AnEmptyFaceIsMixedAndKeepsTheList)
{
    TPickerDialog dialog;
    auto& combo = dialog.With<TFontNameCombo>(IdCombo, true);
    TGrFontInfo font;
    combo.ShowFontInfo(font);
    Type(combo, "");
    combo.StoreFontInfo(font);
    EXPECT_EQ(font.Face, "");
    EXPECT_GT(combo.IndexOf("Arial"), 0);
}

TEST(StylePickers, FontToolsChangeOneFieldEach)
{
    TPickerDialog dialog;
    auto& tools = dialog.With<TFontStyleControl>(IdPlace);
    for (const auto& [command, style] : {std::pair{201, 0x004}, {204, 0x104}, {205, 0x204}, {200, 0x205}, {10205, 5}}) {
        TGrFontInfo font;
        tools.Perform(gui::WM_COMMAND, command);
        tools.StoreFontInfo(font);
        EXPECT_EQ(font.Style, style) << command;
    }
    EXPECT_EQ(dialog.Clicks, 5);
}

TEST(StylePickers, ShadesAreTypedAndPickedInPerCent)
{
    TPickerDialog dialog;
    auto& button = dialog.With<TShadeLevelBtn>(IdPlace, false);
    button.SetBrush({.GradientAmount = 64});
    EXPECT_EQ(button.Edit.Text(), "50%");
    for (const auto& [typed, amount] : {std::pair{"150", 128}, {"33", 42}, {"abc", 42}, {"1.2.3", 42}, {"-50%", -64}}) {
        Type(button.Edit, typed);
        EXPECT_EQ(button.Edit.ReadAmount(), amount) << typed;
    }

    const TShadeLevelSelector selector(&button, true, MixedColor, 7);
    const TRect scale = selector.ScaleRect();
    EXPECT_EQ(selector.AmountAt(scale.Top + scale.Height() / 4), 64);
    EXPECT_EQ(selector.AmountAt(scale.Bottom + 5), -128);
    EXPECT_EQ(selector.AmountAt(2), MixedMarker);
    EXPECT_EQ(selector.AmountAt(selector.Height() - 2), 7);
}

TEST(StylePickers, ASolidFillHasNoPatternToChoose)
{
    TPickerDialog dialog;
    auto& button = dialog.With<TFillStyleBtn>(IdPlace, false);
    button.SetBrush({.Kind = TBrushKind::Solid});
    button.Perform(TCustomCombo::WM_OPENLIST);
    EXPECT_EQ(button.ListWindow(), nullptr);
}

} // namespace
} // namespace qor::controls
