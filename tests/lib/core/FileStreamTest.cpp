#include "lib/core/FileStream.h"
#include "CoreFixtures.h"
#include "lib/core/Compatibility.h"
#include "lib/core/Paths.h"

#include <cstdio>
#include <random>

namespace qor::core::test {
namespace {

/// Counts the transfers that get past the buffers.
struct TCountingStream : TMemStream
{
    int Transfers = 0;

    void ReadData(void* buffer, int count) override
    {
        ++Transfers;
        TMemStream::ReadData(buffer, count);
    }
    void WriteData(const void* buffer, int count) override
    {
        ++Transfers;
        TMemStream::WriteData(buffer, count);
    }
};

class FileStream : public testing::Test
{
protected:
    ~FileStream() override { std::remove(Path.c_str()); }

    std::string Content() const { return system::ReadWholeFile(Path).value_or("(missing)"); }

    const std::string Path = TempDirectory() + "stream.dat";
};

TEST_F(FileStream, ModesDecideWhatHappensToMissingAndExistingFiles)
{
    struct TCase
    {
        TFileMode Mode;
        const char* WhenMissing;
        const char* WhenPresent;
    };
    const TCase cases[] = {{TFileMode::Create, "x", "x"},          {TFileMode::Read, "(missing)", "old"},
                           {TFileMode::Write, "(missing)", "xld"}, {TFileMode::ReadWrite, "(missing)", "xld"},
                           {TFileMode::WriteOrCreate, "x", "xld"}, {TFileMode::ReadWriteOrCreate, "x", "xld"},
                           {TFileMode{7}, "(missing)", "old"}};
    for (const TCase& c : cases) {
        SCOPED_TRACE(static_cast<int>(c.Mode));
        std::remove(Path.c_str());
        TBufStream(Path, c.Mode).WriteChar('x');
        EXPECT_EQ(Content(), c.WhenMissing);
        ASSERT_TRUE(system::WriteWholeFile(Path, "old"));
        TBufStream(Path, c.Mode).WriteChar('x');
        EXPECT_EQ(Content(), c.WhenPresent);
    }
    EXPECT_EQ(TBufStream(Path + "x", TFileMode::Read).Status, StreamError::Init);
}

TEST_F(FileStream, AShortReadZeroesTheWholeDestination)
{
    ASSERT_TRUE(system::WriteWholeFile(Path, "abc"));
    TBufStream stream(Path, TFileMode::Read);
    EXPECT_EQ(stream.GetTimeStamp(), GetFileDate(Path));
    EXPECT_EQ(stream.ReadLongInt(), 0);
    EXPECT_EQ(stream.Status, StreamError::Read);
    stream.ClearError();
    EXPECT_EQ(stream.ReadBytes(3), "abc");
}

TEST_F(FileStream, AFailedSaveIsReportedAndKeepsTheOldFile)
{
    ASSERT_TRUE(SaveStreamToFile(Path, [](TBaseStream& stream) { stream.WriteBytes("old"); }));
    const auto failAfterWriting = [](TBaseStream& stream) {
        stream.WriteBytes(std::string(100000, 'x'));
        stream.SeekTo(-1);
    };
    const auto throwAfterWriting = [](TBaseStream& stream) {
        stream.WriteBytes("new");
        throw EAbort();
    };
    EXPECT_FALSE(SaveStreamToFile(Path, failAfterWriting));
    EXPECT_THROW((void)SaveStreamToFile(Path, throwAfterWriting), EAbort);
    EXPECT_EQ(Content(), "old");
    EXPECT_FALSE(SaveStreamToFile("/dev/full", [](TBaseStream& stream) { stream.WriteByte(1); }));
}

TEST_F(FileStream, AnyMixOfOperationsMatchesAMemoryStream)
{
    for (const int bufferSize : {0, 16, 100, 4096}) {
        SCOPED_TRACE(bufferSize);
        std::mt19937 random(static_cast<unsigned>(bufferSize));
        const auto below = [&](int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); };
        TMemStream model;
        TBufStream file(Path, TFileMode::Create, bufferSize);
        const auto both = [&](auto operation) {
            operation(model);
            operation(file);
        };
        for (int step = 0; step < 20000; ++step) {
            const int action = below(40);
            const int count = below(30);
            if (action < 15) {
                both([&](TBaseStream& s) { s.WriteBytes(std::string(count, static_cast<char>(step))); });
            } else if (action < 28) {
                const int readable = std::min(count, model.BytesLeft());
                ASSERT_EQ(file.ReadBytes(readable), model.ReadBytes(readable)) << step;
            } else if (action < 38) {
                both([position = below(300)](TBaseStream& s) { s.SeekTo(position); });
            } else if (action == 38) {
                both([](TBaseStream& s) { s.TruncateHere(); });
            } else {
                ASSERT_EQ(file.GetSize(), model.GetSize()) << step;
            }
        }
        file.Flush();
        EXPECT_EQ(Content(), model.Bytes());
    }
}

TEST(BufferedStream, CollectsSmallAndNearbyWrites)
{
    auto owned = std::make_unique<TCountingStream>();
    const TCountingStream& inner = *owned;
    TCustomBufStream stream(std::move(owned), 4096);
    stream.WriteBytes("0123456789");
    stream.SeekTo(5);
    EXPECT_EQ(stream.ReadBytes(5), "56789");
    stream.SeekTo(100);
    stream.WriteLongInt(1);
    EXPECT_EQ(stream.GetSize(), 104);
    EXPECT_EQ(inner.Transfers, 0);

    stream.Flush();
    stream.SeekTo(0);
    while (stream.BytesLeft() > 0)
        stream.ReadByte();
    EXPECT_EQ(inner.Transfers, 2);
}

} // namespace
} // namespace qor::core::test
