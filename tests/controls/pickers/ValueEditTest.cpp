#include "PickerDialog.h"
#include "controls/values/PanelValueEdits.h"
#include "controls/values/UnitValueEdits.h"

namespace qor::controls {
namespace {

using graphics::MixedMarker;
using graphics::TUnit;

constexpr int IdEdit = TPickerDialog::IdEdit;

TEST(ValueEdit, ConvertsAndLimitsTypedText)
{
    TPickerDialog dialog;
    auto& edit = dialog.With<TDrPnlValueEdit>(IdEdit, TUnit::Centimetre, 0.5f, 20.f, 0.5f);
    for (const auto& [typed, shown] : {std::pair{"10 mm", "1 cm"},
                                       {"10 xyz", "10 cm"},
                                       {"1.2.3", "10 cm"},
                                       {"", "10 cm"},
                                       {"1\"", "2.54 cm"},
                                       {"1,5", "1.5 cm"},
                                       {"999", "20 cm"},
                                       {"-3", "0.5 cm"}}) {
        Type(edit, typed);
        edit.Perform(WM_TAKETYPEDTEXT);
        EXPECT_EQ(edit.Text(), shown) << typed;
    }
    EXPECT_EQ(dialog.Changes, 6);

    edit.SetUnit(TUnit::Millimetre, 5, 200, 1);
    EXPECT_EQ(edit.Text(), "5 mm");
    EXPECT_EQ(dialog.Changes, 6);
}

TEST(ValueEdit, StepsOnTheGridAndStopsOnTheLimits)
{
    TPickerDialog dialog;
    auto& edit = dialog.With<TDrPnlValueEdit>(IdEdit, TUnit::Point, 1.f, 9.9f, 0.5f);
    for (const auto& [from, direction, to] :
         {std::tuple{3.25f, 1, 3.5f}, {3.3f, 1, 4.f}, {9.5f, 1, 9.9f}, {9.3f, 1, 9.9f}, {1.2f, -1, 1.f}}) {
        edit.SetValue(from);
        edit.Perform(direction > 0 ? WM_STEPUP : WM_STEPDOWN, 1);
        float value = 0;
        edit.GetValueTo(value);
        EXPECT_FLOAT_EQ(value, to) << from;
    }
    Type(edit, "7");
    edit.StepUpBy(2);
    EXPECT_EQ(edit.Text(), "8 pt");
}

TEST(ValueEdit, AMixedIntegerStaysMixedUntilANumberIsGiven)
{
    TPickerDialog dialog;
    auto& edit = dialog.With<TPnlMixIntValueEdit>(IdEdit, 10, 100, 5);
    edit.SetIntValue(MixedMarker);
    Type(edit, "abc");
    EXPECT_EQ(edit.GetIntValue(), MixedMarker);
    EXPECT_EQ(edit.GetIntValue(), MixedMarker);
    edit.StepUpBy(1);
    EXPECT_EQ(edit.GetIntValue(), 15);
}

TEST(ValueEdit, AnAccurateEditKeepsItsFinerGrainInAnotherUnit)
{
    TPickerDialog dialog;
    auto& edit = dialog.With<TDMAccurateValueEdit>(IdEdit, TUnit::Point, 0.f, 72.f, true);
    Type(edit, "1 mm");
    EXPECT_FLOAT_EQ(edit.GetValue(), 2.83f);
    edit.ChangeUnit(TUnit::Millimetre);
    edit.DoStepUp();
    EXPECT_EQ(edit.Text(), "1.05 mm");
    Type(edit, "9999999999999 cm");
    EXPECT_FLOAT_EQ(edit.GetValue(), 25.4f);
}

TEST(ValueEdit, KeepsMixedAndOwnLengthsApart)
{
    TPickerDialog dialog;
    auto& edit = dialog.With<TDMMixValueEdit>(IdEdit, TUnit::Point, 0.f, 10.f, true);
    int length = 7;
    edit.SetLogicalValue(OwnMarker);
    edit.GetLogicalValue(length);
    EXPECT_EQ(edit.Text(), "Own");
    EXPECT_EQ(length, 7);

    edit.SetLogicalValue(MixedMarker);
    edit.GetLogicalValue(length);
    EXPECT_EQ(length, MixedMarker);
    edit.DoStepUp();
    EXPECT_EQ(edit.Text(), "5.2 pt");

    edit.ChangeUnit(TUnit::Millimetre);
    EXPECT_EQ(edit.Text(), "1.8 mm");
    Type(edit, "1 in");
    edit.GetLogicalValue(length);
    EXPECT_EQ(edit.Text(), "3.5 mm");
    EXPECT_EQ(length, 41);
}

TEST(ValueEdit, CountsInRomanNumeralsAndLetters)
{
    TPickerDialog dialog;
    auto& edit = dialog.With<TMultiSystemDigitalEdit>(IdEdit, 1, 50, true);
    edit.SetStyle(graphics::TNumberStyle::UpperRoman);
    Type(edit, "viii");
    edit.DoStepUp();
    EXPECT_EQ(edit.Text(), "IX");
    edit.SetStyle(graphics::TNumberStyle::LowerLetters);
    EXPECT_EQ(edit.Text(), "i");
    Type(edit, "zz");
    EXPECT_EQ(edit.GetValue(), 50);

    edit.SetEnabled(false);
    edit.SpinButton()->Perform(gui::WM_LBUTTONDOWN, 0, gui::ToParam(TPoint{3, 18}));
    edit.SpinButton()->Perform(gui::WM_LBUTTONUP);
    EXPECT_EQ(edit.GetValue(), 50);
}

} // namespace
} // namespace qor::controls
