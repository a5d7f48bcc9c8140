#include "lib/core/TextFile.h"

#include "lib/core/MemStream.h"
#include "lib/core/TextStream.h"

#include <gmock/gmock.h>

#include <cstdio>
#include <unistd.h>

namespace qor::core {
namespace {

using testing::ElementsAre;

std::vector<std::string> LinesOf(TTextFile& text)
{
    std::vector<std::string> lines;
    EXPECT_EQ(text.Open(TTextMode::Input), TIoResult::Ok);
    while (!text.Eof())
        lines.push_back(text.ReadLine());
    return lines;
}

std::vector<std::string> LinesOf(std::string bytes)
{
    TMemStream stream(std::move(bytes));
    TTextFile text;
    EXPECT_TRUE(AssignTextToStream(text, &stream));
    return LinesOf(text);
}

TEST(TextFile, TakesEveryKindOfLineEnd)
{
    EXPECT_THAT(LinesOf("a\nb\r\n\nc\r\rd"), ElementsAre("a", "b", "", "c", "", "d"));
    EXPECT_THAT(LinesOf("a\r\nb\x1Aunseen\r\n"), ElementsAre("a", "b"));
    EXPECT_THAT(LinesOf(""), ElementsAre());
    for (std::size_t length = 0; length < 300; ++length) {
        const std::string line(length, 'x');
        ASSERT_THAT(LinesOf(line + "\r\n" + line + "\r\n"), ElementsAre(line, line));
    }
}

TEST(TextFile, EndsAtAStreamErrorAndReportsIt)
{
    TFixedMemStream stream("text");
    TTextFile text;
    ASSERT_TRUE(AssignTextToStream(text, &stream));
    ASSERT_EQ(text.Open(TTextMode::Output), TIoResult::Ok);
    text.WriteLine("read-only");
    EXPECT_EQ(text.Close(), TIoResult::StreamFailed);
    EXPECT_THAT(LinesOf(text), ElementsAre());
    EXPECT_FALSE(AssignTextToStream(text, &stream));
}

class TextOnDisk : public testing::Test
{
protected:
    void TearDown() override { std::remove(Name.c_str()); }

    void Save(std::string_view bytes) const
    {
        ASSERT_TRUE(SaveStreamToFile(Name, [&](TBaseStream& stream) { stream.WriteBytes(bytes); }));
    }

    const std::string Name = testing::TempDir() + "lines-" + std::to_string(getpid()) + ".txt";
};

TEST_F(TextOnDisk, IsCreatedAppendedToAndRead)
{
    TTextFile text;
    AssignTextToFile(text, Name);
    EXPECT_EQ(text.Open(TTextMode::Input), TIoResult::CannotOpen);
    EXPECT_EQ(text.Flush(), TIoResult::NotOpen);
    for (const TTextMode mode : {TTextMode::Output, TTextMode::Append}) {
        ASSERT_EQ(text.Open(mode), TIoResult::Ok);
        text.WriteLine("caf\xE9\t1");
        EXPECT_EQ(text.Close(), TIoResult::Ok);
    }
    EXPECT_THAT(LinesOf(text), ElementsAre("caf\xE9\t1", "caf\xE9\t1"));
}

TEST_F(TextOnDisk, IsRefusedWhenBinary)
{
    Save("ab\1cd");
    TTextFile text;
    AssignTextToFile(text, Name);
    EXPECT_EQ(text.Open(TTextMode::Input), TIoResult::CannotOpen);
    EXPECT_EQ(text.Open(TTextMode::Append), TIoResult::CannotOpen);
}

TEST_F(TextOnDisk, ComesFromATextStreamInLinesOfLimitedLength)
{
    Save("a\r\nb\n\nc\r\n\r\n" + std::string(300, 'x'));
    TTextStream stream(Name, TFileMode::Read);
    std::vector<std::string> lines;
    for (std::string line; stream.ReadLine(line);)
        lines.push_back(line);
    EXPECT_THAT(lines, ElementsAre("a", "b", "c", "", std::string(255, 'x'), std::string(45, 'x')));

    stream.SeekTo(3);
    EXPECT_TRUE(stream.ReadLine(lines[0]));
    EXPECT_EQ(lines[0], "b");
    EXPECT_THROW(stream.ReadByte(), EAbstract);
}

} // namespace
} // namespace qor::core
