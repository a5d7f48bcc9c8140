#include "graphics/ports/StyleRecords.h"

#include "lib/core/MemStream.h"

#include <gtest/gtest.h>

using namespace qor::graphics;
using namespace std::string_literals;
using qor::core::TMemStream;

TEST(StyleRecords, KeepTheirStoredForm)
{
    TMemStream stream;
    WritePenInfo(stream, {-2, TLineStyle::Dot, 0x030201});
    WriteBrushInfo(stream, {TBrushKind::None, 5});
    WriteBrushInfo(stream, {TBrushKind::Gradient, 7, THatchStyle::Cross, TGradientDirection::TopRight, -100});
    EXPECT_TRUE(WriteFontInfo(stream, {24, FontBold, 9, ""}));
    EXPECT_EQ(stream.Bytes(), "\xFE\xFF\3\1\2\3\0"
                              "\0"
                              "\3\7\0\0\0\5\x9C\xFF"
                              "\x18\0\1\0\x09\0\0\0\0"s);
    EXPECT_FALSE(WriteFontInfo(stream, {24, 0, 0, std::string(300, 'x')}));

    stream.SeekTo(0);
    EXPECT_EQ(ReadPenInfo(stream), (TGrPenInfo{-2, TLineStyle::Dot, 0x030201}));
    EXPECT_EQ(ReadBrushInfo(stream).Color, MixedColor);
    EXPECT_EQ(ReadBrushInfo(stream),
              (TGrBrushInfo{TBrushKind::Gradient, 7, THatchStyle::Mixed, TGradientDirection::TopRight, -100}));
    EXPECT_EQ(ReadFontInfo(stream), (TGrFontInfo{24, FontBold, 9, "Arial"}));
    EXPECT_EQ(ReadFontInfo(stream).Face.size(), 255u);
}

TEST(StyleRecords, CompareOnlyWhatShows)
{
    EXPECT_EQ(CompareBrushInfo({TBrushKind::None, 1}, {TBrushKind::None, 2}), 0);
    EXPECT_EQ(CompareBrushInfo({TBrushKind::Solid, 1, THatchStyle::Cross}, {TBrushKind::Solid, 1}), 0);
    EXPECT_EQ(CompareBrushInfo({TBrushKind::Hatched, 1, THatchStyle::Cross}, {TBrushKind::Hatched, 1}), 1);
    EXPECT_EQ(ComparePenInfo({-1}, {1}), -1);
    EXPECT_EQ(CompareFontInfo({20, 0, 0, "\xE9"}, {20, 0, 0, "z"}), 1);
    EXPECT_TRUE(SameFontSelection({20, FontSuperscript, 1}, {20, FontSubscript, 2}));
    EXPECT_FALSE(SameFontSelection({20, FontSuperscript}, {20, 0}));
}

TEST(StyleRecords, AMergedFontChangesOnlyWhatAllAgreedOn)
{
    TGrFontInfo merged{20, FontBold | FontItalic | FontSuperscript, 1, "Arial"};
    MergeFontInfo(merged, {24, FontItalic, 1, "Symbol"});
    EXPECT_EQ(merged, (TGrFontInfo{MixedMarker, 2 * FontBold | FontItalic | FontPosition, 1, ""}));

    TGrFontInfo target{30, FontBold | FontUnderline | FontSubscript, 5, "Courier New"};
    ApplyFontInfo(target, merged);
    EXPECT_EQ(target, (TGrFontInfo{30, FontBold | FontItalic | FontSubscript, 1, "Courier New"}));
}

TEST(StyleRecords, VisibleShowsOnlyWhatWasHidden)
{
    TGrPenInfo hidden{5, TLineStyle::None, 7};
    TGrPenInfo dashed{5, TLineStyle::Dash, 7};
    for (TGrPenInfo* pen : {&hidden, &dashed})
        ApplyPenInfo(*pen, {MixedMarker, TLineStyle::Visible, MixedColor});
    EXPECT_EQ(hidden, (TGrPenInfo{0, TLineStyle::Solid, 7}));
    EXPECT_EQ(dashed, (TGrPenInfo{5, TLineStyle::Dash, 7}));

    TGrBrushInfo empty{TBrushKind::None};
    TGrBrushInfo hatched{TBrushKind::Hatched};
    for (TGrBrushInfo* brush : {&empty, &hatched})
        ApplyBrushInfo(*brush, {TBrushKind::Visible});
    EXPECT_EQ(empty.Kind, TBrushKind::Solid);
    EXPECT_EQ(hatched.Kind, TBrushKind::Hatched);
}
