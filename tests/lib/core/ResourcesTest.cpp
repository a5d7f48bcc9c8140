#include "lib/core/Crc32.h"
#include "lib/core/ErrorBox.h"
#include "lib/core/ResourceStream.h"
#include "lib/core/ResourceStrings.h"

#include <gmock/gmock.h>

using namespace qor::core;

namespace {

constexpr int Text = 65001;
constexpr int Caption = 65002;
constexpr int LongText = 65003;
constexpr int Data = 65001;
constexpr int Missing = 65004;

} // namespace

TEST(ResourceStream, ReadsWithinTheResourceOnly)
{
    TResStream stream(qor::system::RT_RCDATA, Data);
    EXPECT_EQ(stream.GetSize(), 5);
    EXPECT_EQ(stream.ReadWord(), 0x1234);
    EXPECT_EQ(stream.ReadLongInt(), 0);
    EXPECT_EQ(stream.Status, StreamError::Read);
    stream.SetErrorCode(StreamError::None);
    stream.WriteByte(1);
    EXPECT_EQ(stream.Status, StreamError::Write);
    stream.SetErrorCode(StreamError::None);
    stream.SeekTo(-2);
    EXPECT_EQ(stream.Status, StreamError::Access);
    EXPECT_EQ(stream.ReadByte(), 0);

    EXPECT_EQ(TResStream(qor::system::RT_RCDATA, Missing).Status, StreamError::Access);
}

TEST(ResourceStrings, EachLoaderHasItsLimitAndPlaceholder)
{
    char buffer[256] = "keep";
    EXPECT_EQ(LoadStringRes(Missing), "");
    EXPECT_EQ(LoadStringResNew(Missing), "  ");
    EXPECT_STREQ(LoadStringResShared(Missing), " ");
    EXPECT_EQ(LoadStringNew(Missing), " ");
    EXPECT_STREQ(LoadStringResBuf(Missing, buffer), "");
    EXPECT_STREQ(buffer, "keep");

    const std::string whole = LoadStringNew(LongText);
    EXPECT_EQ(whole.size(), 300U);
    EXPECT_EQ(LoadStringRes(LongText), whole.substr(0, 254));
    EXPECT_EQ(LoadStringResShared(LongText), whole.substr(0, 254));
}

TEST(ResourceStrings, MessageBoxesTakeIdsOrTexts)
{
    testing::MockFunction<TMessageBoxProc> box;
    const TMessageBoxProc former = std::exchange(MessageBoxProc, box.AsStdFunction());
    EXPECT_CALL(box, Call(7, testing::Eq("Save it?"), testing::Eq("Question"), 4))
        .Times(2)
        .WillRepeatedly(testing::Return(6));
    EXPECT_EQ(MessageBoxByIds(7, Text, Caption, 0x10004), 6);
    EXPECT_EQ(MessageBoxByIdOrText(7, "Save it?", Caption, 4), 6);
    EXPECT_EQ(MessageBoxByIdOrText(7, Text, nullptr, 4), 2);
    MessageBoxProc = former;
}

TEST(ResourceStrings, ReplacingAlwaysEnds)
{
    EXPECT_EQ(ReplaceSubstring("a%sb%sc", "%s", "X"), "aXbXc");
    EXPECT_EQ(ReplaceSubstring("a%sb%sc", "%s", "(%s)"), "a(%s)b%sc");
    EXPECT_EQ(ReplaceSubstring("a     b", "  ", " "), "a b");
    EXPECT_EQ(ReplaceSubstring("aabb", "ab", "bbaa"), "abbaab");
    EXPECT_EQ(ReplaceSubstring("abc", "", "X"), "abc");
    EXPECT_EQ(ReplaceSubstring("%s" + std::string(300, 'x'), "%s", "X").size(), 301U);
}

TEST(Crc32, GivesTheStandardCheckValue)
{
    EXPECT_EQ(~Crc32Update("abc", 0xFFFFFFFF), 0x352441C2U);
}
