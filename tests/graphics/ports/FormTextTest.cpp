#include "graphics/ports/GraphInfoPort.h"
#include "graphics/ports/InterfaceFonts.h"

#include <gtest/gtest.h>

using namespace qor;
using namespace qor::graphics;

namespace {

/// Letters are 10 units wide, spaces 5, and a line is 20 high.
struct TFixedPort : TFormTextPort
{
    explicit TFixedPort(std::string_view text, std::uint8_t alignment = AlignLeft, int width = 0)
    {
        BeginFormText();
        WriteText(text);
        EndFormText();
        if (width > 0)
            LayoutFormText(alignment, width, "-");
    }

    void ApplyFont() override
    {
        Font.CharWidths.fill(10);
        Font.CharWidths[' '] = 5;
        Font.Metrics = {.Height = 20, .Ascent = 16, .Descent = 4};
        Font.Changed = false;
    }

    std::string Lines() const
    {
        std::string lines;
        for (int i = 0; i < FormText.LineCount(); ++i)
            lines += FormText.RunAt(i, 0)->Text + "|";
        return lines;
    }
};

} // namespace

TEST(FormText, WrapsAfterSpacesAndBreakCharacters)
{
    EXPECT_EQ(TFixedPort("aaaaa bbbbbb", AlignLeft, 100).Lines(), "aaaaa |bbbbbb|");
    EXPECT_EQ(TFixedPort("aaaaa bbbbbb", AlignLeft, 115).Lines(), "aaaaa bbbbbb|");
    EXPECT_EQ(TFixedPort("aa-bb-cc", AlignLeft, 65).Lines(), "aa-bb-|cc|");
    EXPECT_EQ(TFixedPort("aaaaaa   b", AlignLeft, 30).Lines(), "aaaaaa   |b|");
    EXPECT_EQ(TFixedPort(std::string(600, 'x')).FormText.LineCount(), 3);
}

TEST(FormText, AlignsWithoutTrailingSpaces)
{
    EXPECT_EQ(TFixedPort("ab  ", AlignRight, 100).FormText.LineRect(0).Left, 80);
    EXPECT_EQ(TFixedPort("ab  ", AlignCentre, 101).FormText.LineRect(0).Left, 40);

    const TFixedPort justified("a b c dddd e", AlignJustified, 61);
    EXPECT_EQ(justified.FormText.RunAt(0, 0)->Advances, (std::vector{10, 15, 10, 16, 10, 5}));
    EXPECT_EQ(justified.FormText.RunAt(1, 0)->Width, 55);
}

TEST(FormText, KeepsEmptyLinesAndRestoresTheFont)
{
    TFixedPort port("");
    EXPECT_EQ(port.GetFormTextRect(), (TRect{0, 0, -1, -1}));
    port.BeginFormText();
    port.WriteText("a");
    port.WriteText("b");
    port.Font.SetColor(255);
    port.WriteText("c");
    port.NewLine();
    port.NewLine();
    EXPECT_EQ(port.GetFormTextRect(), TRect{});
    port.EndFormText();
    EXPECT_EQ(port.GetFormTextRect(), (TRect{0, 0, 29, 41}));
    EXPECT_EQ(port.FormText.RunCount(0), 2);
    EXPECT_FALSE(port.FormText.RunAt(2, 0));
    EXPECT_EQ(port.Font.Info, DefaultFontInfo);
}

TEST(PortFont, HasTheWidthsOfTheStandardFaces)
{
    // Thousandths of an em, as the PostScript core fonts publish them.
    const std::tuple<const char*, char, int> cases[] = {
        {"Arial", 'W', 944},       {"Arial", '\xB1', 549}, {"Arial", '\xE9', 556}, {"Times New Roman", 'a', 444},
        {"Courier New", 'i', 600}, {"Symbol", 'a', 631},   {"Symbol", 'D', 612},   {"Symbol", '\xAE', 987},
    };
    TGraphInfoPort port(144, true);
    for (const auto& [face, character, width] : cases) {
        port.Font.Define(face, 1000, 0, 0);
        EXPECT_NEAR(port.TextWidth({&character, 1}), width, 1) << face << ' ' << character;
        EXPECT_GT(port.OutlineMetrics.value().FontBox.Top, 600) << face;
    }
}

TEST(PortFont, RaisesAndLowersScripts)
{
    TGraphInfoPort port(300);
    EXPECT_EQ(port.Font.ScaledHeight(), 42);
    port.Font.AddStyle(FontSubscript);
    EXPECT_EQ(port.Font.ScaledHeight(), 27);
    const int lowered = port.Font.Ascent();
    port.Font.AddStyle(FontSuperscript);
    EXPECT_EQ(port.Font.Info.Style, FontSuperscript);
    const int raised = port.Font.Ascent();
    EXPECT_LT(lowered, port.Font.Metrics.Ascent);
    EXPECT_GT(raised, port.Font.Metrics.Ascent);

    port.Font.SetInfo({20, FontSubscript, 255});
    EXPECT_FALSE(port.Font.Changed);
}

TEST(PortFont, KeepsTheInterfaceFaceOnlyWhenAllowed)
{
    TGraphInfoPort port(300);
    port.Font.SetFace("MS Sans Serif");
    port.Font.Height();
    EXPECT_EQ(port.Font.Info.Face, "Arial");
    EXPECT_EQ(gui::GetObject(InterfaceFont()).FaceName, "MS Sans Serif");
    EXPECT_EQ(InterfaceFontHeight(), 13);
}
