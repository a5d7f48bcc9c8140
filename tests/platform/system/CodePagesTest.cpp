#include "platform/system/CodePages.h"

#include <gtest/gtest.h>

using namespace qor::system;

TEST(CodePages, EveryAnsiByteComesBack)
{
    std::string bytes;
    for (int code = 0; code < 256; ++code)
        bytes += static_cast<char>(code);
    EXPECT_EQ(FromUtf8(ToUtf8(bytes)), bytes);
    EXPECT_EQ(ToUtf8("\x80\x89\x96\x9F\xC5"), "€‰–ŸÅ");
}

TEST(CodePages, SymbolHasGreekLettersAndArrows)
{
    EXPECT_EQ(ToUtf8("abgDWjp\xAE\xAB\xB1\xD7\xDE\xF2", TCodePage::Symbol), "αβγΔΩϕπ→↔±⋅⇒∫");
    EXPECT_EQ(FromUtf8("λ−1-µq", TCodePage::Symbol), "l-1-m?");
}

TEST(CodePages, MissingAndMalformedCharactersDoNoHarm)
{
    EXPECT_EQ(FromUtf8("−5 α 🧪"), "-5 ? ?");
    EXPECT_EQ(Utf16ToUtf8(Utf8ToUtf16("🧪 /Å/ \xC5 \xE2")), "🧪 /Å/ Å â");
    EXPECT_EQ(Utf16ToUtf8(std::u16string{0xD800, 'a'}), "\uFFFDa");
    for (const char* text : {"\x80", "\xC0\x80", "\xE2\x82", "\xED\xA0\x80", "\xF4\x90\x80\x80"})
        EXPECT_FALSE(IsValidUtf8(text));
}

TEST(CodePages, CaseCoversAccentedLetters)
{
    EXPECT_EQ(ToUtf8(AnsiUpperCase(FromUtf8("aåšÿ÷ß1"))), "AÅŠŸ÷ß1");
    EXPECT_EQ(ToUtf8(AnsiLowerCase(FromUtf8("AÅŠŸ×ß1"))), "aåšÿ×ß1");
}
