#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/state/Progress.h"

#include <gtest/gtest.h>

namespace qor::naming {
namespace {

TEST(ErrorInfo, KeepsTheFirstRefusal)
{
    TIUErrorInfo error;
    error.SetMessage(Msg::ImportedWithoutNaming);
    error.SetMessage(Msg::UnsupportedFragment);
    error.SetMessage(AtomLimitMessage());
    EXPECT_EQ(error.MessageId(), 9507);
    error.Clear();
    error.SetMessage(RingLimitMessage());
    EXPECT_EQ(MessageText(error.MessageId()), "Polycyclic part contains more than 15 rings!");
}

TEST(Preferences, EachModeHasItsOwnSetAndAScopeRestoresIt)
{
    {
        const TPreferenceScope cas(TNamingMode::CAS);
        for (const TOptionName& option : OptionNames())
            Preferences().*option.Option = option.Name == "IgnoreStereo";
        {
            const TPreferenceScope iupac(TNamingMode::IUPAC);
            EXPECT_FALSE(Preferences().IgnoreStereo);
        }
        EXPECT_TRUE(Preferences().IgnoreStereo);
        EXPECT_FALSE(Preferences().NestEnclosingMarks);
    }
    EXPECT_FALSE(IsCASMode());
    const TPreferenceScope cas(TNamingMode::CAS);
    EXPECT_TRUE(Preferences() == TNamingOptions{});
}

TEST(Progress, TheUserOrTheTimeLimitEndsASearch)
{
    SetNamingProgressCallback([](const core::TTextOrId&, int step, int) { return step < 2; });
    EXPECT_TRUE(ContinueSearch(1, 3));
    EXPECT_FALSE(NamingCancelFlag);
    EXPECT_FALSE(ContinueSearch(2, 3));
    EXPECT_TRUE(std::exchange(NamingCancelFlag, false));

    SetNamingProgressCallback({});
    {
        const TTimeLimitScope spent(std::chrono::milliseconds(0));
        const TTimeLimitScope inner(std::chrono::hours(1));
        EXPECT_FALSE(WithinTimeLimit());
    }
    EXPECT_TRUE(ContinueSearch(2, 3));
}

} // namespace
} // namespace qor::naming
