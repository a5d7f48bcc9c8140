#include "exchange/builders/ImportedObjects.h"
#include "exchange/rtf/RTFReader.h"
#include "exchange/rtf/RTFWriter.h"

#include <gmock/gmock.h>

namespace qor::exchange {
namespace {

using namespace graphics;

std::unique_ptr<TFormatText> Read(std::string rtf, int width = 0)
{
    core::TMemStream stream(std::move(rtf));
    return TRTFProcessor(0).Read(stream, 300, width);
}

TEST(RichText, TakesTheTextAndSkipsTheRest)
{
    using namespace std::string_literals;
    const std::pair<std::string, const char*> cases[]{
        {R"({\rtf1 caf\'e9 \{\\\}})", "caf\xE9 {\\}"}, {R"({\rtf1 a{\*\odd b}{\odd c}{\info{\title d}}e})", "ace"},
        {R"({\rtf1{\*\cf1 a}{\odd b}})", "ab"},        {R"({\rtf1 H\sub 2\nosupersub O{\i x\i0 y}})", "H_{2}O%{x}y"},
        {"{\\rtf1 a{\\pict\\bin3 }\0{}b}\0}"s, "ab"},
    };
    for (const auto& [rtf, markup] : cases) {
        const auto text = Read(rtf);
        EXPECT_EQ(text ? text->Markup() : "(refused)", markup) << rtf;
    }
}

TEST(RichText, RefusesMalformedInput)
{
    for (const std::string& rtf : std::initializer_list<std::string>{
             R"({\rtf1 a}})", R"({\rtf1 a)", R"({\rtf1 \'g1})", R"({}\)", R"({\bin99 a})",
             "{\\" + std::string(31, 'a') + "}", std::string(5000, '{') + std::string(5000, '}')})
        EXPECT_FALSE(Read(rtf)) << rtf.substr(0, 40);
}

TEST(RichText, ReadsFontsColoursParagraphsAndWidth)
{
    const auto text = Read(R"({\rtf1\deff1{\fonttbl{\f0 Symbol;}{\f1\froman Courier;}}{\colortbl;\red255\blue9;})"
                           R"(\li1440\fs31\b\cf1 one\par\pard\qc5\plain\f0\fs4000 two})");
    EXPECT_EQ(text->At(0)->At(0)->At(0)->Font->Info(), (TGrFontInfo{31, FontBold, gui::RGB(255, 0, 9), "Courier"}));
    EXPECT_EQ(text->At(1)->At(0)->At(0)->Font->Info(), TGrFontInfo{.Face = "Symbol"});
    EXPECT_EQ(text->At(0)->Info(), TGrParInfo{.LeftIndent = 300});
    EXPECT_EQ(text->At(1)->Info(), TGrParInfo{.Alignment = TParAlignment::Centred});

    for (const auto& [asked, width] : {std::pair(0, 600), {900, 600}, {400, 400}, {-900, 900}})
        EXPECT_EQ(Read(R"({\paperw2880\margl0\margr0 a})", asked)->Width(), width) << asked;
}

TEST(RichText, IsCutAtTheLimit)
{
    core::TMemStream stream(R"({ab\par cd})");
    TRTFProcessor reader(4);
    EXPECT_EQ(reader.Read(stream, 300, 0)->PlainText(), "ab\r\nc");
    EXPECT_TRUE(reader.LimitReached);
}

TEST(RichText, IsWrittenWithOneFontEntryForEachFace)
{
    TTextComposer composer({.Alignment = TParAlignment::Right, .LeftIndent = 150}, {}, 1500);
    composer.Append("{a}\t", {.Style = FontBold});
    composer.Append("b", {24, FontSubscript});
    core::TMemStream stream;
    const TRTFStreamWriter writer(composer.Text(), stream);
    EXPECT_EQ(stream.Bytes(), "{\\rtf96\\ansi\\deff0{\\fonttbl\r\n{\\f0\\fnil Arial;}}\r\n"
                              "{\\colortbl\\red0\\green0\\blue0;}\r\n\\paperw7200\\margl0\\margr0\r\n\\pard\\sl000\r\n"
                              R"({\pard\qr\li720{\plain\f0\fs20\b \{a\}\tab }{\plain\f0\fs24\sub b}\par})"
                              "\r\n}\r\n");
}

} // namespace
} // namespace qor::exchange
