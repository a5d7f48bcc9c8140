#include "exchange/filters/PictureFilters.h"

#include "document/shapes/DrawBitmap.h"
#include "document/shapes/DrawGroup.h"
#include "exchange/metafile/MetafilePictures.h"
#include "exchange/pdf/PDFGraphPort.h"
#include "graphics/bitmaps/Dib.h"
#include "lib/core/MemStream.h"
#include "platform/system/File.h"
#include "support/Picture.h"
#include "support/SampleShapes.h"
#include "support/ScratchFolder.h"

#include <gmock/gmock.h>

namespace qor::exchange {
namespace {

using namespace document;
using namespace graphics;
using testing::EndsWith;
using testing::HasSubstr;
using tests::OutputOf;

class PictureFilters : public testing::Test
{
protected:
    PictureFilters()
    {
        Handler.Initialize();
        tests::AddSampleShapes(*Handler.Picture);
    }

    template <typename Filter>
    std::string Export(const std::string& name)
    {
        const std::string file = Folder / name;
        EXPECT_TRUE(Filter(Handler).Export(file));
        EXPECT_FALSE(Filter(Handler).Export(file + "/below-a-file"));
        return file;
    }

    /// The colour at a logical point of a page, as poppler renders it.
    static std::string PdfColor(const std::string& file, int page, TPoint at)
    {
        return OutputOf("pdftoppm -r 300 -W 1 -H 1 -f " + std::to_string(page) + " -singlefile -x " +
                        std::to_string(at.X) + " -y " + std::to_string(at.Y) + ' ' + file +
                        " | convert - -depth 8 -format '%[hex:p{0,0}]' info:");
    }

    TGrBaseHandler Handler;
    tests::TScratchFolder Folder;
};

TEST_F(PictureFilters, APdfHoldsEveryPageWithItsOwnColoursTextsAndBitmaps)
{
    TDocumentPage& second = *Handler.Document->AddPage();
    tests::AddSampleShapes(second.Picture());
    second.BackgroundColor = gui::RGB(255, 255, 0);
    const gui::COLORREF cyan[] = {gui::RGB(0, 255, 255)};
    second.Picture().Emplace<TDrawBitmap>(std::make_shared<TDib>(TDib::CreateSized(3, 3, 16, cyan)),
                                          TRRect{300, 1200, 600, 1500});
    const std::string file = Export<TPDFFilter>("pages.pdf");

    EXPECT_THAT(OutputOf("qpdf --check " + file + " 2>&1; echo status $?"), EndsWith("status 0\n"));
    EXPECT_THAT(OutputOf("pdftotext -f 2 " + file + " -"), HasSubstr("pH 7 ± 0.5 (é)"));
    EXPECT_EQ(PdfColor(file, 1, {450, 450}), "FF0000");
    EXPECT_EQ(PdfColor(file, 1, {100, 100}), "FFFFFF");
    EXPECT_EQ(PdfColor(file, 2, {100, 100}), "FFFF00");
    EXPECT_EQ(PdfColor(file, 2, {450, 300}), "000000");
    EXPECT_EQ(PdfColor(file, 2, {450, 1350}), "00FFFF");
    EXPECT_THAT(*system::ReadWholeFile(file), HasSubstr("[2.16 1.44] 0 d"));
}

TEST(PdfRunLengths, SplitRunsAndLiteralsAt128Bytes)
{
    EXPECT_EQ(EncodeRunLengths(std::string(130, 'x')), "\x81x\x01xx\x80");
    EXPECT_EQ(EncodeRunLengths("xyyzzzz"), "\x02xyy\xFDz\x80");
}

TEST_F(PictureFilters, TheBitmapFormatsDecodeAlikeAtTheSizeOfTheScreen)
{
    const std::string bmp = Export<TWindBitmapFilter>("page.bmp");
    const long width = std::lround(Handler.Picture->GetBounds().Width() * 96.0 / 300);
    EXPECT_EQ(OutputOf("convert " + bmp + " -depth 8 -alpha off -format '%w %[hex:p{50,50}] %[hex:p{140,140}]' info:"),
              std::to_string(width) + " FF0000 FFFFFF");
    const auto pixels = [](const std::string& file) { return OutputOf("convert " + file + " -depth 8 rgb:-"); };
    for (const std::string& other :
         {Export<TPaintbrushFilter>("page.pcx"), Export<TTiffFilter>("page.tif"), Export<TGIFFilter>("page.gif")})
        EXPECT_TRUE(pixels(other) == pixels(bmp)) << other;
}

TEST_F(PictureFilters, AMetafileRendersElsewhereAndComesBackAsAGroupAtTheMargins)
{
    const std::string file = Export<TWindMetafileFilter>("page.wmf");
    EXPECT_THAT(OutputOf("wmf2svg " + file + " | tr -cd '\\40-\\176'"), HasSubstr("fill:red"));

    const auto picture = TWindMetafileFilter(Handler).ImportPicture(file);
    ASSERT_TRUE(picture && picture->Count() == 1);
    EXPECT_EQ(picture->GetBounds().TopLeft(), Handler.PageLayout->Margins.TopLeft());
    EXPECT_NEAR(picture->GetExtent().Width(), 900, 4);
    const TObjectColl& members = dynamic_cast<TDrawGroup&>(*picture->ObjectAt(0)).Members;
    ASSERT_EQ(members.Count(), 6) << "a filled shape is drawn as its area and its outline";
    EXPECT_EQ(dynamic_cast<TBaseDrawObject&>(*members[0]).Brush->Info.Color, tests::Red);
    EXPECT_EQ(dynamic_cast<TDrawLine&>(*members[4]).Pen->Info.Style, TLineStyle::Dash);
    EXPECT_EQ(dynamic_cast<TDrawText&>(*members[5]).Text().PlainText(), "pH 7 \xB1 0.5 (\xE9)");
    EXPECT_NEAR(members[5]->GetExtent().Width(), Handler.Picture->ObjectAt(3)->GetExtent().Width(), 4);

    const std::string bytes = *system::ReadWholeFile(file);
    for (std::size_t length = 0; length < bytes.size(); length += 7)
        EXPECT_FALSE(ReadMetafile(bytes.substr(0, length), {100, 100})) << length;
}

/// A plain metafile with two object slots, 3000 units square. A record is its function and its parameters.
std::unique_ptr<TPicture> ReadRecords(const std::vector<std::vector<int>>& records)
{
    std::vector<int> words{1, 9, 0x300, 0, 0, 2, 0, 0, 0};
    for (const std::vector<int>& record : records) {
        words.insert(words.end(), {static_cast<int>(record.size()) + 2, 0});
        words.insert(words.end(), record.begin(), record.end());
    }
    words.insert(words.end(), {3, 0, 0});
    words[3] = static_cast<int>(words.size());
    core::TMemStream file;
    for (const int word : words)
        file.WriteInt16(word);
    return ReadMetafile(file.Bytes(), {3000, 3000});
}

TEST(MetafileReader, FollowsTheMappingAndSurvivesSenselessRecords)
{
    const std::vector<int> save{0x001E}, restore{0x0127, -1}, halve{0x020C, 6000, 6000}, line{0x0213, 200, 100};
    const struct
    {
        const char* Name;
        std::vector<std::vector<int>> Records;
        TRPoint End;
    } cases[] = {
        {"no window", {line}, {100, 200}},
        {"window", {halve, {0x020B, 100, 20}, line}, {40, 50}},
        {"restored", {save, halve, restore, line}, {100, 200}},
        {"nothing to restore", {halve, restore, line}, {50, 100}},
        {"scaled viewport", {{0x0412, 1, 3, 1, 2}, line}, {200, 600}},
        {"zero denominators", {{0x0410, 0, 0, 1, 0}, {0x0412, 0, 1, 0, 1}, {0x020C, 0, 0}, line}, {100, 200}},
        {"points that are not there", {{0x0324, 9000, 1, 1}, {0x0538, 500, 7}, {0x012D, 99}, line}, {100, 200}},
    };
    for (const auto& [name, records, end] : cases) {
        const auto picture = ReadRecords(records);
        ASSERT_TRUE(picture && picture->Count() == 1) << name;
        EXPECT_EQ(dynamic_cast<TDrawLine&>(*picture->ObjectAt(0)).End(), end) << name;
    }
    EXPECT_FALSE(ReadRecords(std::vector(2000, save)));
}

TEST(MetafileReader, KeepsThePenWhenAPlaceholderIsSelected)
{
    const auto picture = ReadRecords({{0x00F7}, {0x02FA, 0, 0, 0, 255, 0}, {0x012D, 1}, {0x012D, 0}, {0x0213, 9, 9}});
    EXPECT_EQ(dynamic_cast<TDrawLine&>(*picture->ObjectAt(0)).Pen->Info.Color, tests::Red);
}

} // namespace
} // namespace qor::exchange
