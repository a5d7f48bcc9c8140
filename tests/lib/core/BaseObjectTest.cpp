#include "CoreFixtures.h"
#include "lib/core/Compatibility.h"
#include "lib/core/ErrorBox.h"
#include "lib/core/MemoryEstimate.h"

namespace qor::core::test {
namespace {

template <class T>
struct TUnbuildable : TBaseObject
{
    TUnbuildable() { Fail(); }
};

class ErrorBox : public testing::Test
{
protected:
    ErrorBox()
    {
        MessageBoxProc = [this](std::uint32_t, std::string_view text, std::string_view caption, unsigned style) {
            Shown.push_back(std::string(caption) + "|" + std::string(text) + "|" + std::to_string(style));
            return Answer;
        };
    }
    ~ErrorBox() override { MessageBoxProc = m_saved; }

    std::vector<std::string> Shown;
    int Answer = 6;

private:
    TMessageBoxProc m_saved = MessageBoxProc;
};

TEST(BaseObject, ErrorsNameTheClass)
{
    EXPECT_THAT([] { TUnbuildable<std::string>(); }, ThrowsText<EFail>("TUnbuildable: fail creating object"));
    EXPECT_STREQ(EFail::CreateForObject(nullptr).what(), "Unknown class: fail creating object");
    EXPECT_THAT(RaiseAbstractError, ThrowsText<EAbstract>("Unknown class: call abstract method UNKNOWN"));
    TMemStream stream;
    EXPECT_THAT([&] { TNumber(1).StoreXML(stream); }, ThrowsText<EAbstract>("TNumber: call abstract method StoreXML"));
    EXPECT_EQ(TryCreate<TUnbuildable<int>>(), nullptr);
}

TEST_F(ErrorBox, PromptAbortsOnlyOnNo)
{
    NotImplementedPrompt();
    EXPECT_THAT(Shown, testing::ElementsAre("Error|Function wasn't implemented yet. Continue?|20"));
    Answer = 7;
    EXPECT_THROW(NotImplementedPrompt(), EAbort);
}

TEST_F(ErrorBox, CheckedLoWordWarnsOfLostBits)
{
    EXPECT_EQ(CheckedLoWord(0xFFFF), 0xFFFF);
    EXPECT_EQ(CheckedLoWord(0x10005), 5);
    EXPECT_THAT(Shown, testing::ElementsAre("Error|U2W: HiWord <> 0|16"));
}

TEST(ErrorBoxThrottle, HoldsBackBoxesWithinTheIntervalEvenAcrossAWrap)
{
    for (const std::uint32_t start : {5U, 0xFFFFFF00U}) {
        TErrorBoxThrottle throttle{.Interval = 30000};
        EXPECT_TRUE(throttle.Allows(start));
        throttle.Shown(start);
        EXPECT_FALSE(throttle.Allows(start + 10000));
        EXPECT_TRUE(throttle.Allows(start + 30000));
    }
}

TEST(MemoryEstimate, NeitherWrapsNorFallsBelowTheReserve)
{
    constexpr std::uint64_t GB = 1ULL << 30;
    EXPECT_EQ(EstimateFreeMemory(16 * GB, 100 * GB, 95 * GB), 11 * GB);
    EXPECT_EQ(EstimateFreeMemory(16 * GB, 100 * GB, 101 * GB), 16 * GB);
    EXPECT_EQ(EstimateFreeMemory(16 * GB, 100 * GB, 84 * GB), 102400U);
    EXPECT_TRUE(FitsInMemory(10'000'000));
}

} // namespace
} // namespace qor::core::test
