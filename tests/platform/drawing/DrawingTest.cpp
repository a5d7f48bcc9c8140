#include "platform/gui/drawing/Fonts.h"
#include "platform/gui/drawing/Metafiles.h"
#include "platform/gui/drawing/Printing.h"
#include "platform/gui/drawing/Surface.h"
#include "platform/system/FileSystem.h"
#include "support/Picture.h"
#include "support/ScratchFolder.h"

#include <gmock/gmock.h>

using namespace qor;
using namespace qor::gui;
using namespace qor::tests;
using testing::ContainsRegex;

TEST(Drawing, LinesLeaveOutTheirLastPixelAndRectanglesTheirFarEdges)
{
    const std::pair<std::function<void(HDC)>, TRect> cases[] = {
        {[](HDC dc) {
             MoveTo(dc, {2, 5}), LineTo(dc, {9, 5});
         },
         {2, 5, 9, 6}},
        {[](HDC dc) {
             MoveTo(dc, {9, 9}), LineTo(dc, {9, 2});
         },
         {9, 3, 10, 10}},
        {[](HDC dc) {
             SetROP2(dc, R2_NOT), MoveTo(dc, {8, 8}), LineTo(dc, {2, 2});
         },
         {3, 3, 9, 9}},
        {[](HDC dc) {
             MoveTo(dc, {INT32_MIN, 4}), LineTo(dc, {INT32_MAX, 4});
         },
         {0, 4, 20, 5}},
        {[](HDC dc) {
             Rectangle(dc, {2, 3, 10, 12});
         },
         {2, 3, 10, 12}},
        {[](HDC dc) {
             Ellipse(dc, {2, 3, 10, 12});
         },
         {2, 3, 10, 12}},
        {[](HDC dc) {
             SelectObject(dc, NULL_PEN), SelectObject(dc, BLACK_BRUSH), Rectangle(dc, {2, 3, 10, 12});
         },
         {2, 3, 9, 11}},
    };
    for (const auto& [draw, ink] : cases) {
        const TTestPicture picture({20, 20});
        draw(picture.DC);
        EXPECT_EQ(picture.Ink(), ink) << "case with the ink at " << ink.Left << ',' << ink.Top;
    }
}

TEST(Drawing, APaintLeavesTheGapsOfItsRegionAlone)
{
    const auto surface = std::make_shared<TSurface>();
    surface->Cover({0, 0, 100, 50}, 1, Qt::white);
    for (const QRegion& region : {QRegion(0, 0, 5, 5), QRegion(0, 0, 20, 50) + QRect(80, 0, 20, 50)}) {
        const TOwned dc{CreateSurfaceDC(surface, region)};
        FillRect(dc.Get(), {0, 0, 100, 50}, Red);
        EXPECT_EQ(GetPixel(dc.Get(), {50, 20}), White);
    }
}

TEST(Drawing, ASurfaceKeepsWhatStaysVisibleOfAHugeWindow)
{
    for (const double ratio : {1.0, 1.5, 2.0}) {
        const auto surface = std::make_shared<TSurface>();
        surface->Cover({28000, 100, 100, 50}, ratio, Qt::white);
        const TOwned dc{CreateSurfaceDC(surface, QRegion(28000, 100, 80, 50))};
        EXPECT_EQ(GetClipBox(dc.Get()), (TRect{28000, 100, 28080, 150}));
        FillRect(dc.Get(), {28060, 0, 28200, 28200}, Red);
        EXPECT_EQ(surface->TakeChanged(), QRect(28060, 100, 20, 50));

        EXPECT_EQ(surface->Cover({28051, 100, 100, 50}, ratio, Qt::white), QRegion(28100, 100, 51, 50));
        EXPECT_EQ(surface->Image().height(), 50 * ratio);
        for (const auto& [x, colour] :
             {std::pair{28059, White}, {28060, Red}, {28079, Red}, {28080, White}, {28000, CLR_INVALID}})
            EXPECT_EQ(GetPixel(dc.Get(), {x, 120}), colour) << x << " at ratio " << ratio;
    }
}

TEST(Drawing, ContextsOnOneSurfaceKeepTheirOwnClips)
{
    const TTestPicture picture({20, 20});
    const TOwned other{CreateCompatibleDC()};
    SelectObject(other.Get(), picture.Bitmap.Get());
    IntersectClipRect(picture.DC, {0, 0, 5, 5});
    ExcludeClipRect(other.Get(), {0, 0, 20, 15});
    for (const HDC dc : {picture.DC, other.Get(), picture.DC})
        InvertRect(dc, {0, 0, 20, 20});
    EXPECT_EQ(picture.Ink(), (TRect{0, 15, 20, 20}));
}

TEST(Drawing, BlitsOverlapAndCombine)
{
    const TTestPicture picture({20, 20});
    FillRect(picture.DC, {0, 0, 4, 4}, Red);
    BitBlt(picture.DC, {2, 2, 20, 20}, picture.DC, {});
    EXPECT_EQ(picture.Ink(), (TRect{0, 0, 6, 6}));
    StretchBlt(picture.DC, {10, 10, 18, 18}, picture.DC, {0, 0, 2, 2}, SRCINVERT);
    EXPECT_EQ(picture.At(17, 17), White ^ Red);
}

TEST(Drawing, SvgKeepsItsTransparencyAndGreysOut)
{
    const TOwned icon{CreateImageBitmap(R"(<svg xmlns="http://www.w3.org/2000/svg" width="16" height="16">
        <rect x="4" y="4" width="8" height="8" fill="#f00"/></svg>)")};
    const TTestPicture picture({40, 20});
    DrawBitmap(picture.DC, TPoint{}, icon.Get());
    DrawBitmap(picture.DC, TPoint{20, 0}, icon.Get(), TBitmapLook::Disabled);
    EXPECT_EQ(picture.Ink(), (TRect{4, 4, 32, 12}));
    EXPECT_EQ(picture.At(8, 8), Red);
    EXPECT_EQ(GetRValue(picture.At(28, 8)), GetBValue(picture.At(28, 8)));
    EXPECT_FALSE(CreateSvgBitmap("<svg"));
}

TEST(Drawing, IndexedPixelsGoInAndComeOut)
{
    const RGBQUAD colors[] = {RGBQUAD::From(White), RGBQUAD::From(Red), RGBQUAD::From(Black)};
    const std::vector<std::uint8_t> rows{0x01, 0x20, 0, 0, 0x22, 0x10, 0, 0};
    const BITMAPINFOHEADER header{.Width = 3, .Height = 2, .BitCount = 4};
    const TTestPicture picture({3, 2});
    StretchDIBits(picture.DC, {0, 0, 3, 2}, {header, colors, rows});
    EXPECT_EQ(picture.Pixels(), (std::vector{Black, Black, Red, White, Red, Black}));

    std::vector<std::uint8_t> back(rows.size());
    ASSERT_TRUE(GetDIBits(picture.Bitmap.Get(), header, colors, back));
    EXPECT_EQ(back, rows);
    EXPECT_FALSE(CreateDIBitmap({header, colors, std::span(rows).first(7)}));
}

TEST(Drawing, TextWrapsWithinItsRectangle)
{
    const TTestPicture picture({200, 100});
    const TSize word = GetTextExtent(picture.DC, "benzene");
    const TRect rect = TRect::At({10, 10}, {word.Width + 5, 80});
    const TSize size = DrawText(picture.DC, "&benzene benzene\r\nbenzene", rect, DT_WORDBREAK | DT_NOCLIP);
    EXPECT_EQ(size, (TSize{word.Width, 3 * word.Height}));
    EXPECT_EQ(picture.Ink().Intersected(rect.Inflated(1, 1)), picture.Ink());
    EXPECT_GT(picture.Ink().Height(), 2 * word.Height);
}

TEST(Metafile, SurvivesBeingNestedAndBeingCutShort)
{
    const TTestPicture dot({4, 4});
    FillRect(dot.DC, {0, 0, 2, 2}, Red);
    HDC recorder = CreateMetaFile();
    SetWindowExt(recorder, {100, 100});
    DrawBitmap(recorder, TRect{0, 0, 100, 100}, dot.Bitmap.Get());
    const TOwned inner{CloseMetaFile(recorder)};

    recorder = CreateMetaFile();
    SetWindowExt(recorder, {1000, 1000});
    PlayMetaFile(recorder, inner.Get(), {500, 0, 1000, 500});
    const TOwned outer{CloseMetaFile(recorder)};
    const TTestPicture picture({40, 40});
    PlayMetaFile(picture.DC, outer.Get(), {0, 0, 40, 40});
    EXPECT_EQ(picture.Ink(), (TRect{20, 0, 30, 10}));

    const auto bytes = GetMetaFileBits(outer.Get());
    for (std::size_t size = 0; size < bytes.size(); ++size)
        PlayMetaFile(picture.DC, TOwned(SetMetaFileBits(std::span(bytes).first(size))).Get(), {0, 0, 40, 40});
    EXPECT_EQ(GetMapping(picture.DC), TMapping{});
}

TEST(Printing, EachPageHasItsOwnPaper)
{
    const TScratchFolder folder;
    TPrinter printer;
    ASSERT_TRUE(printer.SelectPrinter(PdfPrinterName));
    const HDC dc = printer.Handle();
    ASSERT_EQ(StartDoc(dc, "Two pages", folder / "job.pdf"), TJobStart::Started);
    for (const DEVMODE& mode : {DEVMODE{DMORIENT_LANDSCAPE, DMPAPER_LETTER}, DEVMODE{}})
        ASSERT_TRUE(ResetDC(dc, mode) && StartPage(dc) && EndPage(dc));
    ASSERT_TRUE(EndDoc(dc));
    EXPECT_EQ(GetDeviceCaps(dc, HORZSIZE), 210);
    EXPECT_THAT(OutputOf("pdfinfo -l 9 " + folder / "job.pdf"),
                ContainsRegex("1 size: +792 x 612.*2 size: +595 x 842"));

    const auto papers = GetPrinterPapers(PdfPrinterName);
    EXPECT_EQ(std::ranges::find(papers, DMPAPER_LETTER, &TPaper::Code)->Size, (TSize{2159, 2794}));
}

TEST(Printing, AFailedOrAbortedJobLeavesNoFile)
{
    const TScratchFolder folder;
    const TOwned dc{CreatePrinterDC(PdfPrinterName, {})};
    EXPECT_EQ(StartDoc(dc.Get(), "Nowhere", folder / "missing/job.pdf"), TJobStart::Failed);
    SetAbortProc(dc.Get(), [](HDC, int) { return false; });
    ASSERT_EQ(StartDoc(dc.Get(), "Aborted", folder / "job.pdf"), TJobStart::Started);
    ASSERT_TRUE(StartPage(dc.Get()));
    EXPECT_FALSE(EndPage(dc.Get()));
    EXPECT_FALSE(EndDoc(dc.Get()));
    EXPECT_TRUE(system::ListDirectory(folder / "").empty());
    EXPECT_FALSE(CreatePrinterDC("No such printer", {}));
}
