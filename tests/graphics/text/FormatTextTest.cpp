#include "TextFixture.h"
#include "lib/core/MemStream.h"

using namespace qor::core;
using namespace qor::graphics;
using namespace std::string_literals;

using FormatText = TTextFixture;

TEST_F(FormatText, BreaksLinesAfterBlanksAndInsideWordsThatAreTooLong)
{
    const struct
    {
        const char* Chars;
        int Columns;
        const char* Lines;
    } cases[] = {
        {"aa bb cc", 5, "aa bb |cc"},
        {"aa bbb cc", 5, "aa |bbb |cc"},
        {"aaaa     b", 5, "aaaa     |b"},
        {"abcdefgh", 3, "abc|def|gh"},
        {"abc", 0, "a|b|c"},
        {"a\r\nb\n\nc\rd", 5, "a/b/c/d"},
    };
    for (const auto& [chars, columns, lines] : cases)
        EXPECT_EQ(Layout(Text(chars, columns)), lines);

    TFormatText text = Text("aa bb");
    text.SetWidth(5 * Cell);
    EXPECT_EQ(Layout(text), "aa |bb");
    text.NoWordWrap = true;
    text.SetWidth(4 * Cell);
    EXPECT_EQ(Layout(text), "aa b|b");
}

TEST_F(FormatText, TabsAdvanceToTheNextStop)
{
    const auto widthOf = [this](std::string_view chars, const TGrParInfo& info) {
        return Text(chars, 80, info).CurrentLine()->Measure();
    };
    EXPECT_EQ(widthOf("a\t", {.TabStep = 2 * Cell}), 2 * Cell);
    EXPECT_EQ(widthOf("aa\t", {.TabStep = 2 * Cell}), 4 * Cell);
    EXPECT_EQ(widthOf("\t", {.LeftIndent = 30, .FirstIndent = 10, .TabStep = 100}), 60);
    EXPECT_EQ(widthOf("\t", {.Alignment = TParAlignment::Plain, .LeftIndent = 30, .TabStep = 100}), 100);
    EXPECT_EQ(widthOf("\t", {.TabStep = 0}), Plain.CharWidth('\t'));
}

TEST_F(FormatText, AlignsAndSpacesItsLines)
{
    const int height = Plain.GetHeight();
    EXPECT_EQ(Text("ab", 10, {.Alignment = TParAlignment::Right, .RightIndent = 1}).CurrentLine()->Indent(), 8 * Cell);
    EXPECT_EQ(Text("ab", 10, {.Alignment = TParAlignment::Centred, .RightIndent = 1}).CurrentLine()->Indent(),
              4 * Cell);

    const std::pair<TSpacingRule, int> rules[] = {{TSpacingRule::OneAndAHalf, (3 * height + 1) / 2},
                                                  {TSpacingRule::Double, 2 * height},
                                                  {TSpacingRule::AtLeast, height},
                                                  {TSpacingRule::Exactly, 10},
                                                  {TSpacingRule::Percent, (height + 5) / 10}};
    for (const auto& [rule, spaced] : rules)
        EXPECT_EQ(Text("a", 9, {.SpaceAfter = 3, .SpacingRule = rule, .SpacingValue = 10}).Current()->Height(),
                  spaced + 3);
}

TEST_F(FormatText, JustifiesInnerSpacesOfAllButTheLastLine)
{
    const TFormatText text = Text("a b c dddd e", 9, {.Alignment = TParAlignment::Justified, .RightIndent = 1});
    ASSERT_EQ(Layout(text), "a b c |dddd e");
    EXPECT_EQ(text.Current()->At(0)->At(0)->GetGlyphs().Widths,
              (std::vector{Cell, 3 * Cell, Cell, 3 * Cell, Cell, Cell}));
    EXPECT_EQ(text.Current()->At(1)->At(0)->GetGlyphs().Width, 6 * Cell);
}

TEST_F(FormatText, WritesMarkupAndPlainText)
{
    TFormatText text = Text("");
    TMacroEditor editor(text);
    TMarkupFonts fonts;
    InsertMarkup(editor, "CH_{3}-", false, Plain, fonts);
    InsertMarkup(editor, "${a}^{2+}", true, Plain, fonts);
    text.InsertLines("\rcis", Italic);

    TMemStream stream;
    text.WriteMarkup(stream);
    text.WritePlain(stream);
    EXPECT_EQ(stream.Bytes(), "CH_{3}-${a}^{2+} %{cis}\0CH3-\r\na2+\r\ncis\0"s);
}

TEST_F(FormatText, HasItsStoredFormAndRefusesADamagedOne)
{
    const TParStyle style(TGrParInfo{});
    const TGraphStyle* const styles[] = {&Plain, &style};
    TFormatText text(style, Plain, 0x0203);
    text.InsertChars("hi", Plain);
    TMemStream stream;
    text.Store(stream, styles);
    const std::string bytes = "AFT\1\0\0\0\3\2\0\0"
                              "\1\0\1\0\0\0\1\0"
                              "\2\0\1\0\0\0\xFF\xFF\xFF\xFF\xFF\xFF"
                              "\3\0\2\0\0\0\0\0hi"s;
    ASSERT_EQ(stream.Bytes(), bytes);
    stream.SeekTo(0);
    EXPECT_EQ(Layout(TFormatText(stream, styles)), "hi");

    for (std::size_t length = 0; length < bytes.size(); ++length) {
        TMemStream cut(bytes.substr(0, length));
        EXPECT_THROW(TFormatText(cut, styles), EFail) << length;
    }
    const TGraphStyle* const swapped[] = {&style, &Plain};
    stream.SeekTo(0);
    EXPECT_THROW(TFormatText(stream, swapped), EFail);
}

TEST_F(FormatText, IteratorsVisitEveryCharacterOnceAndLeaveTheCaret)
{
    TFormatText text = Text("ab cd\r\n\r\ne", 3);
    text.InsertChars("f", Subscript);

    TCTextIterator chars(text);
    std::string seen;
    for (char character = chars.First(); character; character = chars.Next())
        seen += character;
    while (const char character = chars.Prev())
        seen += character;
    EXPECT_EQ(seen, "ab cdeffedc ba");
    EXPECT_EQ(text.CurrentRun()->Font, &Subscript);

    TTextIterator position(text);
    EXPECT_EQ(position.NextRun(), nullptr);
    EXPECT_EQ(position.CurrentRun(), text.CurrentRun());
    text.NewParagraph(text.CurrentParStyle(), Plain);
    EXPECT_FALSE(position.Apply());
    text.TrimTrailingEmptyParagraphs();
    EXPECT_EQ(Layout(text), "ab |cd//ef");
}
