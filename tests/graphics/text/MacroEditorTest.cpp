#include "TextFixture.h"

#include <random>

using namespace qor::graphics;

using MacroEditor = TTextFixture;

namespace {

class TNoticeLog : public TEditHandler
{
public:
    std::string Log;

    void ParagraphsChanged(const TTextPos& start, int moreLines) override
    {
        Log += "[" + start.Line->GetChars() + (moreLines > 0 ? "+]" : "]");
    }

    void RangeChanged(const TTextPos& start) override { Log += "[" + start.Line->GetChars() + "...]"; }
};

} // namespace

TEST_F(MacroEditor, MovesByCharactersWordsAndParagraphs)
{
    TFormatText text = Text("abc, d\xE9"
                            "f\r  gh");
    TMacroEditor editor(text);
    const auto stops = [&](int moves, const std::function<void()>& move) {
        std::vector<int> carets;
        while (std::ssize(carets) < moves) {
            move();
            carets.push_back(editor.Caret());
        }
        return carets;
    };
    EXPECT_EQ(stops(6, [&] { editor.WordLeft(); }), (std::vector{11, 9, 8, 5, 0, 0}));
    EXPECT_EQ(stops(6, [&] { editor.WordRight(); }), (std::vector{5, 8, 9, 11, 13, 13}));
    EXPECT_EQ(stops(2, [&] { editor.ParagraphUp(); }), (std::vector{9, 0}));
    EXPECT_EQ(stops(2, [&] { editor.ParagraphDown(true); }), (std::vector{9, 13}));
    EXPECT_EQ(editor.MoveLeft(20, true), 13);
    EXPECT_FALSE(editor.SetSelection(0, 70000));
}

TEST_F(MacroEditor, RemembersTheColumnAcrossAShortLine)
{
    TFormatText text = Text("abcdef gh ijklmno", 7);
    TMacroEditor editor(text);
    editor.MoveCaretTo(5);
    EXPECT_FALSE(editor.LineUp());
    editor.LineDown();
    EXPECT_EQ(editor.Caret(), 9);
    editor.LineDown(true);
    EXPECT_EQ(std::pair(editor.Anchor(), editor.Caret()), std::pair(9, 15));
    EXPECT_FALSE(editor.LineDown());
}

TEST_F(MacroEditor, TypingGoesOnInTheFontBeforeTheCaret)
{
    TFormatText text = Text("CH");
    TMacroEditor editor(text);
    editor.MoveLeft(1);
    editor.SetInsertStyle(&Subscript);
    editor.InsertText("1");
    editor.InsertText("2");
    EXPECT_EQ(text.Markup(), "C_{12}H");

    editor.SetInsertStyle(&Italic);
    editor.MoveRight(1);
    editor.InsertText("O");
    EXPECT_EQ(text.Markup(), "C_{12}HO");
}

TEST_F(MacroEditor, CopiesAndPastesAcrossParagraphs)
{
    TFormatText text = Text("ab\rc");
    text.InsertChars("12", Subscript);
    TMacroEditor editor(text);
    editor.SetSelection(5, 1);
    const auto copy = editor.CopySelection();
    EXPECT_EQ(copy->Markup(), "b c_{1}");

    editor.SetSelection(0, 1);
    editor.InsertFormattedText(*copy, true);
    EXPECT_EQ(Layout(text), "b/c1b/c12");
    EXPECT_EQ(std::pair(editor.Anchor(), editor.Caret()), std::pair(0, 4));
}

TEST_F(MacroEditor, TellsWhatToRepaint)
{
    TFormatText text = Text("one\rtwo");
    TNoticeLog notices;
    TMacroEditor editor(text, &notices);
    editor.InsertText("s");
    editor.MoveLeft(1);
    editor.DeleteChars(-1);
    editor.InsertLines("x\r\ny");
    EXPECT_EQ(notices.Log, "[twos][one+][twx...]");

    notices.Log.clear();
    editor.SetSelection(4, 10);
    editor.InsertText("z");
    EXPECT_EQ(notices.Log, "[one...]");
}

TEST_F(MacroEditor, BreaksAnImportedTextAtGivenPositionsOrAtReturns)
{
    const std::vector breaks{3, 8};
    for (const auto& [positions, layout] : {std::pair{&breaks, "abc/defg/hij"}, {nullptr, "abcde/fghij"}}) {
        TFormatText text = Text("");
        TMacroEditor editor(text);
        InsertTextWithBreaks(editor, "abcde\rfghij", 0, 99, positions);
        EXPECT_EQ(Layout(text), layout);
    }
}

// Wrapping only what an edit touches must give the lines that wrapping everything would.
TEST_F(MacroEditor, AnyEditsLeaveTheTextLaidOutAsIfTypedAfresh)
{
    constexpr int Columns = 9;
    std::mt19937 random(1);
    const auto below = [&random](std::size_t limit) { return static_cast<int>(random() % limit); };
    const char* const pieces[] = {"a", "bc", " ", "def ", " g h", "ijklmnopqrstu", "v w x y z z y x w v "};

    TFormatText text = Text("", Columns);
    TMacroEditor editor(text);
    std::string model;
    for (int step = 0; step < 5000; ++step) {
        const int from = below(model.size() + 1);
        const int length = below(4) == 0 ? below(std::min<std::size_t>(model.size() - from, 50) + 1) : 0;
        editor.SetSelection(from + length, from);
        std::string typed;
        if (const int action = below(10); action < 5) {
            editor.SetInsertStyle(action < 2 ? &Italic : &Plain);
            editor.InsertText(typed = pieces[below(std::size(pieces))]);
        } else if (action == 5) {
            typed = "/";
            editor.InsertParagraph();
        } else {
            model.erase(from, editor.DeleteChars(1));
        }
        model.replace(from, length, typed);

        TFormatText afresh = Text("", Columns);
        for (const char character : model) {
            if (character == '/')
                afresh.NewParagraph(afresh.CurrentParStyle(), Plain);
            else
                afresh.InsertChars({&character, 1}, Plain);
        }
        ASSERT_EQ(Layout(text), Layout(afresh)) << "step " << step;
        ASSERT_EQ(editor.Caret(), from + std::ssize(typed)) << "step " << step;
    }
}
