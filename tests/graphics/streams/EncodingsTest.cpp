#include "graphics/streams/Fields.h"
#include "graphics/streams/NumberColls.h"
#include "graphics/streams/Sections.h"
#include "lib/core/MemStream.h"

#include <gmock/gmock.h>

namespace qor::graphics {
namespace {

using namespace core;
using namespace std::string_literals;

TEST(Fields, HaveTheirExactBytes)
{
    TMemStream stream;
    WriteInt24(stream, 0xFF0203);
    for (const int length : {200, 256, 0})
        WritePayloadLength(stream, length);
    WriteRectBE(stream, {2, 1, -1, 0x304});
    EXPECT_EQ(stream.Bytes(), "\3\2\xFF\xC8\0\0\1\0\0\0\0\0\0\0\0\1\0\2\3\4\xFF\xFF"s);

    stream.SeekTo(0);
    EXPECT_EQ(ReadInt24(stream), 0xFF0203);
    for (const int length : {200, 256, 0})
        EXPECT_EQ(ReadPayloadLength(stream), length);
    EXPECT_EQ(ReadRectBE(stream), (TRect{2, 1, -1, 0x304}));
}

TEST(Sections, NestAndSkipWhatWasNotRead)
{
    TMemStream stream;
    const int outer = BeginLongSection(stream);
    const int inner = BeginWordSection(stream);
    stream.WriteBytes("abc");
    EndWordSection(stream, inner);
    stream.WriteBytes("de");
    EndLongSection(stream, outer);
    stream.WriteChar('f');
    EXPECT_EQ(stream.Bytes(), "\7\0\0\0\3\0abcdef"s);

    stream.SeekTo(0);
    const TSection outerSection = ReadLongSection(stream);
    const TSection innerSection = ReadWordSection(stream);
    EXPECT_EQ(stream.ReadChar(), 'a');
    SkipWordSection(stream, innerSection);
    EXPECT_EQ(stream.ReadChar(), 'd');
    SkipLongSection(stream, outerSection);
    EXPECT_EQ(stream.ReadChar(), 'f');
}

TEST(Sections, RefuseLengthsThatDoNotFit)
{
    for (const auto& [size, status] : {std::pair{65535, StreamError::None}, {65536, StreamError::Write}}) {
        TMemStream stream;
        const int start = BeginWordSection(stream);
        stream.WriteBytes(std::string(size, 'x'));
        EndWordSection(stream, start);
        EXPECT_EQ(stream.Status, status);
    }
    TMemStream damaged("\xFC\xFF\xFF\xFFxyz");
    SkipLongSection(damaged, ReadLongSection(damaged));
    EXPECT_EQ(damaged.Status, StreamError::Read);
}

template <class Coll>
std::unique_ptr<Coll> StoredAndLoaded(const Coll& collection)
{
    TMemStream stream;
    collection.WriteTo(stream);
    stream.SeekTo(0);
    auto loaded = LoadCollection<Coll>(stream);
    EXPECT_TRUE(stream.IsOk());
    return loaded;
}

TEST(NumberColls, KeepSixteenBitsOfWholeNumbers)
{
    TIntegerColl plain(1, 1);
    TSortedIntegerColl sorted(1, 1);
    for (const int value : {5, -1, 70000, 5}) {
        plain.Add(value);
        sorted.Add(value);
    }
    const auto values = [](const auto& collection) { return std::vector<int>(collection->begin(), collection->end()); };
    EXPECT_THAT(values(StoredAndLoaded(plain)), testing::ElementsAre(5, -1, 4464, 5));
    EXPECT_THAT(values(StoredAndLoaded(sorted)), testing::ElementsAre(-1, 5, 4464));
    EXPECT_THROW(plain.ValueAt(4), EColl);
}

TEST(NumberColls, KeepPointsInOrder)
{
    TPointCollection points(1, 1);
    points.Add(1, -2);
    points.Add(3, 4);
    EXPECT_THAT(StoredAndLoaded(points)->ToArray(), testing::ElementsAre(TPoint{1, -2}, TPoint{3, 4}));

    TRPointColl reals(1, 1);
    reals.Add(1.5F, 2);
    reals.InsertAt(0, 3, -4.25F);
    const auto loaded = StoredAndLoaded(reals);
    EXPECT_TRUE(*loaded->PointAt(0) == TRPoint(3, -4.25) && *loaded->PointAt(1) == TRPoint(1.5, 2));
}

} // namespace
} // namespace qor::graphics
