#include "graphics/objects/FontStyle.h"
#include "graphics/objects/GraphObject.h"
#include "graphics/objects/PaintStyles.h"
#include "lib/core/MemStream.h"

#include <gtest/gtest.h>

using namespace qor::core;
using namespace qor::graphics;
using namespace std::string_literals;

TEST(SharedStyles, LiveAsLongAsTheyAreUsed)
{
    TBasePicture picture(300);
    TBasePicture other(300);
    const TFontStyle font(DefaultFontInfo, 96);
    {
        const TStyleRef<TFontStyle> first(&picture, font);
        TStyleRef<TFontStyle> second(&picture, TFontStyle(DefaultFontInfo, 600));
        EXPECT_EQ(first.Get(), second.Get());
        EXPECT_EQ(first->Resolution(), 300);

        other.ReleaseStyle(first.Get());
        picture.ReleaseStyle(&font);
        EXPECT_EQ(first->UseCount(), 2);

        second = {&picture, TFontStyle({.Size = 40}, 300)};
        EXPECT_EQ(first->UseCount(), 1);
        EXPECT_EQ(picture.StyleCount(), 2);
    }
    EXPECT_EQ(picture.StyleCount(), 0);
}

TEST(SharedStyles, KeepTheirBytesAndIndexesThroughAStream)
{
    TBasePicture source(300);
    TMemStream unknown("\x63\x03xyz"s);
    source.ShareStyle(*ReadGraphStyle(unknown));
    source.ShareStyle(TPenStyle({3, TLineStyle::Dash, 0xFF}));
    source.ShareStyle(TBrushStyle({.Kind = TBrushKind::Hatched}));
    source.ShareStyle(TFontStyle(DefaultFontInfo, 300));
    source.ShareStyle(TArrowStyle({{18, 0, 2, 0}, 3, 8, 2}, 300));
    const TParStyle* paragraph = source.ShareStyle(TParStyle({.FirstIndent = 20}));
    TMemStream stored;
    source.WriteStyles(stored);
    const std::string bytes = stored.Bytes();
    source.WriteStyleRef(stored, paragraph);

    TBasePicture loaded(300);
    stored.SeekTo(0);
    loaded.ReadStyles(stored);
    TMemStream again;
    loaded.WriteStyles(again);
    EXPECT_EQ(again.Bytes(), bytes);

    const auto used = TStyleRef<TParStyle>::Read(loaded, stored);
    loaded.ReleaseLoadedStyles();
    ASSERT_EQ(loaded.StyleCount(), 1);
    EXPECT_TRUE(used->SameAs(*paragraph));

    for (std::size_t length = 0; length < bytes.size(); ++length) {
        TMemStream cut(bytes.substr(0, length));
        EXPECT_THROW(TBasePicture(300).ReadStyles(cut), EFail) << length;
    }
}

TEST(SharedStyles, ACollectionHoldsEachOnce)
{
    TGrStyleCollection styles;
    const TPenStyle& thin = styles.Add(TPenStyle({.Width = 1}));
    styles.Add(TParStyle(TGrParInfo{}));
    styles.Add(TPenStyle({.Width = 0}));
    EXPECT_EQ(&styles.Add(TPenStyle({.Width = 1})), &thin);
    EXPECT_EQ(styles.Count(), 3);
}

TEST(ParStyle, ClampsItsIndentsAndStoresSixteenBits)
{
    EXPECT_EQ(TParStyle({.LeftIndent = -5, .FirstIndent = -10}).Info, TGrParInfo{});

    TMemStream stream;
    TParStyle({.LeftIndent = 100, .FirstIndent = -150, .TabStep = 70000}).WriteTo(stream);
    EXPECT_EQ(stream.Bytes(), "\0\1\x64\0\0\0\x9C\xFF\0\0\0\0\1\0\0\x70\x11"s);
    stream.SeekTo(0);
    EXPECT_EQ(TParStyle(stream).Info, (TGrParInfo{.LeftIndent = 100, .FirstIndent = -100, .TabStep = 4464}));
}

TEST(ParStyle, MixedFieldsAreLeftAloneWhenApplied)
{
    TGrParInfo merged{.LeftIndent = 10};
    MergeParInfo(merged, {.LeftIndent = 10, .SpacingRule = TSpacingRule::Double});
    EXPECT_EQ(merged.SpacingRule, TSpacingRule::Mixed);

    TGrParInfo target{.RightIndent = 7, .SpacingRule = TSpacingRule::Exactly};
    ApplyParInfo(target, merged);
    EXPECT_EQ(target, (TGrParInfo{.LeftIndent = 10, .SpacingRule = TSpacingRule::Exactly}));
}
