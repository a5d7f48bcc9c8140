#include "ToolRig.h"
#include "drawmode/text/TextModeHandler.h"
#include "platform/gui/Keyboard.h"

namespace qor::drawmode {
namespace {

using namespace document;
using namespace graphics;
namespace DrawCommand = editor::DrawCommand;

class TextMode : public ToolRig
{
protected:
    static constexpr TPoint Corner{200, 300};

    void StartText(std::string_view text, int tool = ToolCommand::TextBox)
    {
        Command(tool);
        Click(Corner);
        Type(text);
    }

    void Type(std::string_view text)
    {
        for (const char character : text)
            Editor.KeyChar(character, 0);
        Handler.IdleUpdate();
    }

    TTextModeHandler& Mode() const { return dynamic_cast<TTextModeHandler&>(*Handler.Mode()); }
    TDrawText& Text() const { return Top<TDrawText>(); }
    std::string Typed() const { return Text().Text().PlainText(); }
    /// On the first line, after these characters.
    TPoint After(std::string_view text) const { return Corner + TPoint{Handler.Font.TextWidth(text) + 1, 40}; }
};

TEST_F(TextMode, RunsOfTypingAndDeletingAreOneStepEach)
{
    StartText("abc\b\b");
    EXPECT_EQ(Typed(), "a");
    EXPECT_EQ(History.UndoCount(), 3);
    Undo();
    EXPECT_EQ(Typed(), "abc");
    Undo();
    EXPECT_EQ(Typed(), "");
    Undo();
    EXPECT_TRUE(Picture().IsEmpty());
    EXPECT_EQ(Debris(), 0);

    for (int step = 0; step < 3; ++step)
        Redo();
    Type("");
    EXPECT_EQ(Typed(), "a");
    EXPECT_EQ(Debris(), 0);
}

TEST_F(TextMode, TypingAfterASaveModifiesTheDocumentAgain)
{
    StartText("a");
    Editor.Document->Modified = false;
    Type("b");
    EXPECT_TRUE(Editor.Document->Modified);
}

TEST_F(TextMode, KeysAreRepaintedTogetherAndLeaveNoDebris)
{
    struct TCounting : TDrawRect
    {
        using TDrawRect::TDrawRect;
        void Draw(TGraphPort&) const override { ++Paints; }
        mutable int Paints = 0;
    };
    const auto& under = AddShape<TCounting>({100, 100, 1200, 900});
    const auto& elsewhere = AddShape<TCounting>({100, 1000, 300, 1100});
    StartText("");
    Settle();
    under.Paints = elsewhere.Paints = 0;
    Type("a line that is long enough to wrap in its box\rand a paragraph");
    EXPECT_EQ(under.Paints, 1);
    EXPECT_EQ(elsewhere.Paints, 0);
    EXPECT_EQ(Debris(), 0);

    Drag(After("a line"), After("a") + TPoint{0, 160});
    EXPECT_EQ(Debris(), 0);
    Type("\b");
    EXPECT_EQ(Text().Text().Count(), 1);
    EXPECT_EQ(Debris(), 0);
}

TEST_F(TextMode, StylesGoToTheSelectionOrToWhatIsTypedNext)
{
    StartText("H2SO");
    Command(ToolCommand::Subscript);
    Type("4");
    Command(ToolCommand::Subscript + ToolCommand::Released);
    Type(" aq");
    Drag(After("H"), After("H2"));
    Command(ToolCommand::Subscript);
    EXPECT_EQ(Text().Text().Markup(), "H_{2}SO_{4} aq");

    Drag(After(""), After("H2S"));
    Command(ToolCommand::Bold);
    EXPECT_EQ(Mode().CaretFont().Style, FontBold | FontPosition);
    Type("");
    EXPECT_EQ(Debris(), 0);
    Undo();
    EXPECT_EQ(Mode().CaretFont().Style, FontPosition);

    Command(ToolCommand::CentreText);
    EXPECT_EQ(Mode().CaretParagraph().Alignment, TParAlignment::Centred);
    Command(ToolCommand::RestoreDefaultStyle);
    EXPECT_EQ(Mode().CaretParagraph(), Handler.Paragraph.Info);
}

TEST_F(TextMode, AWordIsCopiedAndPasted)
{
    StartText("one two three");
    Click(After("one "));
    Editor.DoubleClick(After("one "), 0);
    TPicture copied;
    Handler.CopySelection(copied);
    Editor.KeyDown(gui::VK_HOME, 0);
    EXPECT_TRUE(Handler.PasteFrom(copied));
    EXPECT_EQ(Typed(), "two one two three");

    copied.Emplace<TDrawRect>(TRRect{0, 0, 10, 10}, nullptr, nullptr);
    EXPECT_TRUE(Handler.PasteFrom(copied));
    EXPECT_EQ(Handler.CurrentCommandId(), DrawCommand::Paste);
}

TEST_F(TextMode, AnEmptiedTextIsRemoved)
{
    StartText("a\b");
    Drag({900, 900}, {910, 900});
    EXPECT_EQ(Handler.CurrentCommandId(), DrawCommand::Text);
    Click({900, 900});
    EXPECT_EQ(Handler.CurrentCommandId(), DrawCommand::Select);
    EXPECT_TRUE(Picture().IsEmpty());
    EXPECT_EQ(History.UndoCaption(), "Delete Empty Text");
    EXPECT_EQ(Debris(), 0);
    Undo();
    Undo();
    EXPECT_EQ(Typed(), "a");
}

TEST_F(TextMode, ARotatedTextIsEditedUprightAndOnTop)
{
    StartText("tilted");
    Command(DrawCommand::Select);
    Handler.SelectNone();
    Text().SetTextInfo({.Angle = 300});
    const TRPoint origin = Text().GetAxes().Origin;
    AddShape({100, 100, 1200, 900});
    Handler.SelectRange(0, 1);
    Repaint();

    Command(DrawCommand::Text);
    EXPECT_EQ(Text().GetTextInfo().Angle, 0);
    Type("\rtext");
    EXPECT_EQ(Debris(), 0);
    Command(DrawCommand::Select);

    const auto& text = dynamic_cast<TDrawText&>(*Picture().ObjectAt(0));
    EXPECT_EQ(text.GetTextInfo().Angle, 300);
    EXPECT_LT(RealPointDistance(text.GetAxes().Origin, origin), 0.1);
    EXPECT_TRUE(text.IsSelected());
    EXPECT_EQ(Debris(), 0);
}

TEST_F(TextMode, ATextThatIsUpsideDownStaysInItsFrame)
{
    StartText("inverted");
    Handler.EnterSelectMode();
    Command(DrawCommand::FlipTopToBottom);
    EXPECT_EQ(Debris(), 0);
}

TEST_F(TextMode, DraggingAnEdgeWrapsTheText)
{
    StartText("one two three");
    const TRRect before = Text().GetExtent();
    const TPoint grip = Corner + TPoint{-3 * Editor.HitTolerance() / 2, 40};
    Drag(grip, grip + TPoint{RealToIntClamped(before.Width()) - 200, 0});
    Type("");
    EXPECT_EQ(Text().GetExtent().Right, before.Right);
    EXPECT_EQ(Text().Text().FirstData()->Count(), 2);
    EXPECT_EQ(Debris(), 0);
    Undo();
    EXPECT_EQ(Text().GetExtent(), before);
}

TEST_F(TextMode, AnArtisticTextIsAsWideAsItsLetters)
{
    StartText("Art", ToolCommand::ArtisticText);
    Command(DrawCommand::Select);
    EXPECT_NEAR(Text().GetExtent().Width(), Handler.Font.TextWidth("Art"), 2);
    Command(DrawCommand::Text);
    Type("istic text");
    EXPECT_EQ(Typed(), "Artistic text");
    EXPECT_NEAR(Text().GetExtent().Width(), Handler.Font.TextWidth("Artistic text"), 2);
    EXPECT_EQ(Debris(), 0);
}

} // namespace
} // namespace qor::drawmode
