#include "chemobjects/Drawing.h"
#include "exchange/builders/ReactionObjects.h"
#include "exchange/builders/TextObjects.h"

namespace qor::exchange {
namespace {

using namespace graphics;
using chemobjects::ReactPref;
using Builders = chemobjects::TDrawingTest;

constexpr TRect Wide{100, 200, 2100, 300};

TEST_F(Builders, MarkupBecomesRuns)
{
    const struct
    {
        std::string_view Markup, Plain, Runs;
    } cases[] = {
        {"H_{2}O^{+}", "H2O+", "H_{2}O^{+}"}, {"%{tert}-$a", "tert-a", "%{tert}-${a}"},
        {"5% a_b^", "5% a_b^", "5% a_b^"},    {"x${ab", "xab", "x${ab}"},
        {"_{}a$$b$", "a$b$", "a$b$"},
    };
    for (const auto& each : cases) {
        const auto box = CreateTextObject(&Picture, each.Markup, Wide, true);
        EXPECT_EQ(box->Text().PlainText(), each.Plain);
        EXPECT_EQ(box->Text().Markup(), each.Runs);
    }
}

TEST_F(Builders, ATextBoxWrapsAtTheRectangleAndShrinksToItsText)
{
    const auto line = CreateTextObject(&Picture, "one_{two} three", Wide, false);
    EXPECT_EQ(line->Text().PlainText(), "one_{two} three");
    EXPECT_EQ(line->GetExtent().TopLeft(), TRPoint(100, 200));
    EXPECT_NEAR(line->GetExtent().Width(), line->MaxLineWidth() + 1, 0.01);

    EXPECT_EQ(CreateTextObject(&Picture, "one\r\ntwo", Wide, false)->TextHeight(), 2 * line->TextHeight());
    EXPECT_EQ(CreateTextObject(&Picture, "one three", {0, 0, 130, 10}, false)->TextHeight(), 2 * line->TextHeight());
    EXPECT_EQ(CreateTextObject(&Picture, "one", Wide, false, 40)->AverageFontSize(), 40);
    EXPECT_FALSE(CreateTextObject(nullptr, "one", Wide, false));
}

TEST_F(Builders, EachKindOfArrowHasItsHeadsAndBody)
{
    const std::array<std::uint8_t, 4> heads[] = {
        {2, 0, 0, 0}, {18, 0, 0, 0},  {4, 0, 0, 0}, {20, 0, 0, 0},  {2, 0, 2, 0}, {18, 0, 18, 0},
        {4, 0, 4, 0}, {20, 0, 20, 0}, {2, 0, 0, 2}, {18, 0, 0, 18}, {1, 0, 0, 3}, {17, 0, 0, 19},
    };
    for (int kind = 0; kind < std::ssize(heads); ++kind) {
        SCOPED_TRACE(kind);
        const auto arrow = CreateReactionArrow(Picture, {10, 20}, {}, static_cast<TReactionArrowKind>(kind));
        EXPECT_EQ(arrow->Arrow->Info.Heads, heads[kind]);
        EXPECT_EQ(arrow->Arrow->Info.BodyWidth == 0, kind < 2 || kind == 4 || kind == 5);
        EXPECT_EQ(arrow->End(), TRPoint(10 + ReactPref.ArrowLength, 20));
        EXPECT_TRUE(IsReactionArrow(arrow.get(), true));
        EXPECT_EQ(IsReactionArrow(arrow.get(), false), kind < 4);
    }
}

TEST_F(Builders, APlusSignIsCentredAndToldFromOtherObjects)
{
    const auto plus = CreatePlusSign(Picture, {500, 400});
    const TRRect frame = plus->GetFrame();
    EXPECT_NEAR(frame.Left + frame.Right, 1000, 0.01);
    EXPECT_NEAR(frame.Top + frame.Bottom, 800, 0.01);
    EXPECT_TRUE(IsPlusSign(plus.get()));
    EXPECT_FALSE(IsPlusSign(CreateTextObject(&Picture, "a+", Wide, false).get()));
    EXPECT_FALSE(IsReactionArrow(plus.get(), true));
    EXPECT_FALSE(IsReactionArrow(nullptr, true));
}

} // namespace
} // namespace qor::exchange
