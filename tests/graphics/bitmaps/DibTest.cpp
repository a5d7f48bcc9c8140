#include "graphics/bitmaps/Dib.h"

#include "lib/core/MemStream.h"
#include "platform/system/File.h"
#include "support/Picture.h"
#include "support/ScratchFolder.h"

#include <gtest/gtest.h>

#include <functional>
#include <random>

using namespace qor;
using namespace qor::graphics;
using namespace qor::tests;
using core::TMemStream;

namespace {

/// Random colours and pixels, with a flat band for the run coders.
TDib Noise(int width, int height, int colorCount)
{
    std::mt19937 random(width);
    std::vector<gui::COLORREF> palette(256);
    std::ranges::generate(palette, [&] { return random() & White; });
    TDib dib = TDib::CreateSized(width, height, colorCount, palette);
    std::ranges::generate(dib.Bits(), random);
    std::ranges::fill(dib.Bits().first(dib.Bits().size() / 5), 0xEE);
    return dib;
}

std::string RgbOf(const TDib& dib)
{
    std::string rgb;
    for (int y = 0; y < dib.Height(); ++y) {
        for (const std::uint8_t index : dib.RowIndexes(y))
            rgb += {char(dib.Colors()[index].Red), char(dib.Colors()[index].Green), char(dib.Colors()[index].Blue)};
    }
    return rgb;
}

std::string BmpOf(const TDib& dib)
{
    TMemStream stream;
    dib.WriteBmp(stream);
    return stream.Bytes();
}

std::string Patched(std::string file, std::size_t offset, std::int32_t value)
{
    return file.replace(offset, sizeof value, reinterpret_cast<const char*>(&value), sizeof value);
}

constexpr std::size_t RowOffsetAt = 10;
constexpr std::size_t WidthAt = 18;
constexpr std::size_t HeightAt = 22;
constexpr std::size_t CompressionAt = 30;
constexpr std::size_t ImageSizeAt = 34;

} // namespace

TEST(Dib, EveryFormatDecodesToTheSamePixelsInImageMagick)
{
    const std::pair<std::string, std::function<void(const TDib&, TMemStream&)>> formats[] = {
        {"bmp", &TDib::WriteBmp}, {"pcx", &TDib::WritePcx}, {"tif", &TDib::WriteTiff}, {"gif", &TDib::WriteGif}};
    const TScratchFolder folder;
    for (const int colorCount : {2, 16, 256, TDib::TrueColor}) {
        for (const TSize size : {TSize{1, 1}, {5, 3}, {203, 97}}) {
            const TDib dib = Noise(size.Width, size.Height, colorCount);
            for (const auto& [extension, write] : formats) {
                TMemStream stream;
                write(dib, stream);
                const std::string path = folder / ("picture." + extension);
                ASSERT_TRUE(system::WriteWholeFile(path, stream.Bytes()));
                EXPECT_TRUE(OutputOf("convert " + path + " -depth 8 rgb:-") == RgbOf(dib))
                    << extension << ", " << colorCount << " colours, width " << size.Width;
            }
        }
    }
}

TEST(Dib, ReadsWhatItWroteWhateverSizeTheFileClaims)
{
    for (const int colorCount : {2, 16, 256}) {
        const TDib original = Noise(13, 7, colorCount);
        for (const int claimed : {original.BitsSize(), 0, 0x7FFFFFFF}) {
            TMemStream stream(Patched(BmpOf(original), ImageSizeAt, claimed));
            TDib dib;
            ASSERT_EQ(dib.ReadBmp(stream), 0);
            EXPECT_EQ(dib.Checksum(), original.Checksum());
        }
    }
}

TEST(Dib, ReducesTrueColourToTheStandardPalette)
{
    TMemStream stream(OutputOf(
        "convert xc:red xc:blue 'xc:rgb(128,128,128)' +append -size 3x1 xc:black -append -type truecolor bmp3:-"));
    TDib dib;
    ASSERT_EQ(dib.ReadBmp(stream), 0);
    EXPECT_EQ(dib.RowIndexes(0), (std::vector<std::uint8_t>{5, 180, 235}));
    EXPECT_EQ(BmpOf(dib).size(), 54u + 2 * 12);

    TMemStream topDown(Patched(stream.Bytes(), HeightAt, -2));
    ASSERT_EQ(dib.ReadBmp(topDown), 0);
    EXPECT_EQ(dib.RowIndexes(1), (std::vector<std::uint8_t>{5, 180, 235}));
}

TEST(Dib, StaysEmptyAfterABadFile)
{
    const std::string good = BmpOf(Noise(13, 7, 256));
    for (const std::string& bad :
         {std::string("GIF87a"), good.substr(0, 30), good.substr(0, good.size() - 1), Patched(good, CompressionAt, 1),
          Patched(good, WidthAt, 0x7FFFFFFF), Patched(good, WidthAt, -5), Patched(good, HeightAt, INT32_MIN),
          Patched(good, RowOffsetAt, -1)}) {
        TDib dib = Noise(2, 2, 2);
        TMemStream stream(bad);
        EXPECT_LT(dib.ReadBmp(stream), 0);
        EXPECT_FALSE(dib.IsValid());
    }
}

TEST(Dib, RefusesWhatItCannotHoldOrWrite)
{
    EXPECT_THROW(TDib::CreateSized(4, 4, 3), core::EFail);
    EXPECT_THROW(TDib::CreateSized(0, 4, 2), core::EFail);
    TMemStream stream;
    TDib::CreateSized(70000, 1, 256).WriteGif(stream);
    EXPECT_FALSE(stream.IsOk());
}
