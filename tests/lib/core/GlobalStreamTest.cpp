#include "lib/core/GlobalStream.h"

#include <gtest/gtest.h>

using namespace qor::core;
using namespace qor::system;
using namespace std::string_literals;

TEST(GlobalStream, HandsItsBlockToAnotherStream)
{
    TGMStream sender(4096, 4096);
    sender.WriteBytes(std::string(5000, 'x'));
    EXPECT_EQ(TGlobalLock(sender.Handle).Bytes().substr(0, TGMStream::HeaderSize),
              "\x02\xF1\0\x10\0\0\0\x10\0\0\x88\x13\0\0\x88\x13\0\0\0\x20\0\0"s);

    TGMStream receiver(sender.Handle);
    EXPECT_EQ(receiver.ReadBytes(4998), std::string(4998, 'x'));
    char untouched[] = "keep";
    receiver.ReadData(untouched, 4);
    EXPECT_EQ(receiver.Status, StreamError::Read);
    EXPECT_STREQ(untouched, "keep");

    receiver.FreeHandle();
    EXPECT_EQ(GlobalLock(sender.Handle), nullptr);
    EXPECT_EQ(receiver.GetSize(), 0);
}

TEST(GlobalStream, FillsGapsWithZerosAndReportsWhatCannotGrow)
{
    TGMStream stream(8, 8);
    stream.SeekTo(100);
    stream.WriteChar('x');
    stream.SeekTo(0);
    EXPECT_EQ(stream.ReadBytes(stream.GetSize()), std::string(100, '\0') + 'x');
    stream.SeekTo(std::numeric_limits<int>::max());
    stream.WriteChar('x');
    EXPECT_EQ(stream.Status, StreamError::Write);
    EXPECT_EQ(stream.GetSize(), 101);
    stream.FreeHandle();

    TGMStream fixed(1, 0);
    fixed.WriteWord(1);
    EXPECT_EQ(fixed.Status, StreamError::Write);
    fixed.FreeHandle();
}

TEST(GlobalStream, RefusesAHeaderThatDoesNotFitItsBlock)
{
    TGMStream sound(16, 16);
    const std::string bytes(TGlobalLock(sound.Handle).Bytes());
    sound.FreeHandle();
    const auto changed = [&](std::size_t offset, char value) {
        return std::string(bytes).replace(offset, 1, 1, value);
    };

    EXPECT_THROW(TGMStream{nullptr}, EFail);
    for (const std::string& damaged :
         {changed(0, 3), changed(10, 17), changed(13, -1), changed(18, 17), bytes.substr(0, 21)}) {
        const HGLOBAL block = GlobalFromBytes(damaged);
        EXPECT_THROW(TGMStream{block}, EFail);
        GlobalFree(block);
    }
}
