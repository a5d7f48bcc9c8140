#include "controls/standard/QorEdit.h"
#include "platform/gui/Clipboard.h"
#include "platform/gui/Form.h"

#include <gtest/gtest.h>

namespace qor::controls {
namespace {

const std::string TimeOut = "ValidatorType=2\r\nSuppressFill=TRUE\r\nCanBeEmpty=FALSE\r\nDefType=1\r\n"
                            "MaxValue=300\r\nMinValue=30\r\nDefStep=0\r\nStep=5\r\n";

void ExpectSteps(TQorRangeValidator& validator, const std::string& from, std::string_view up, std::string_view down)
{
    std::string higher = from, lower = from;
    validator.Up(higher);
    validator.Down(lower);
    EXPECT_EQ(higher, up) << from;
    EXPECT_EQ(lower, down) << from;
}

TEST(Validator, StepsIntegersOnlyWithinTheRange)
{
    TQorLongRangeValidator validator;
    TValidatorLines lines(TimeOut);
    ASSERT_TRUE(validator.Transfer(false, lines));
    ExpectSteps(validator, "55", "60", "50");
    ExpectSteps(validator, "298", "298", "293");
    ExpectSteps(validator, "30", "35", "30");
    ExpectSteps(validator, "500", "300", "300");
    ExpectSteps(validator, "x", "30", "300");

    validator = {};
    ExpectSteps(validator, "2147483647", "2147483647", "2147483646");
    validator.SetDefStep(TStepKind::PowersOfTwo);
    ExpectSteps(validator, "5", "8", "4");
    ExpectSteps(validator, "8", "16", "4");
    ExpectSteps(validator, "1", "2", "0");
}

TEST(Validator, RewritesRealsInTheirFormat)
{
    TQorRealRangeValidator validator;
    validator.MaxValue = 2000;
    validator.FloatFormat = TFloatFormat::Exponent;
    validator.Precision = 2;
    for (auto [text, corrected] : {std::pair<std::string, std::string>{"1234.5", "1.23e+3"}, {"9e9", "2.00e+3"}}) {
        EXPECT_TRUE(validator.Validate(text));
        EXPECT_EQ(text, corrected);
    }
    for (std::string text : {"1.2.3", "1x"})
        EXPECT_FALSE(validator.Validate(text)) << text;
    ExpectSteps(validator, "1999.5", "2.00e+3", "2.00e+3");
}

TEST(QorEdit, AStoredValidatorComesBackWholeOrNotAtAll)
{
    TQorEdit edit;
    edit.ReadValidator(TimeOut);
    edit.SetUpDownVisible(true);
    EXPECT_EQ(edit.WriteValidator(), TimeOut);

    std::string damaged = TimeOut;
    edit.ReadValidator(damaged.replace(damaged.find("DefStep=0"), 9, "DefStep=7"));
    EXPECT_EQ(edit.ValidatorType(), vtSimple);
    EXPECT_FALSE(edit.UpDownEnabled() || edit.UpDownVisible());

    edit.SetValidatorType(vtRealRange);
    TQorEdit copy;
    copy.ReadValidator(edit.WriteValidator());
    EXPECT_EQ(copy.WriteValidator(), edit.WriteValidator());
}

TEST(QorEdit, PastesOnlyWhatTheFilterAccepts)
{
    gui::TForm form;
    TQorEdit edit;
    edit.SetParent(&form);
    edit.ReadValidator(TimeOut);
    edit.SetText("40");
    int errors = 0;
    edit.OnValidatorError = [&] { ++errors; };
    for (const char* pasted : {"1x", "12"}) {
        edit.Select(0, 1);
        gui::SetClipboardData({{gui::CF_TEXT, pasted}});
        edit.Perform(gui::WM_PASTE);
    }
    EXPECT_EQ(edit.Text(), "120");
    EXPECT_EQ(edit.SelStart(), 2);
    EXPECT_EQ(errors, 1);

    edit.OnValidatorCorrect = [](std::string& text) { text = "999"; };
    EXPECT_TRUE(edit.ApplyText(""));
    EXPECT_EQ(edit.Text(), "300");
}

} // namespace
} // namespace qor::controls
