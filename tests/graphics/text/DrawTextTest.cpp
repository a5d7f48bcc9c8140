#include "../objects/SpyPort.h"
#include "../ports/Scene.h"
#include "TextFixture.h"
#include "lib/core/MemStream.h"
#include "platform/gui/drawing/Printing.h"
#include "support/Picture.h"
#include "support/ScratchFolder.h"

#include <numeric>

using namespace qor;
using namespace qor::core;
using namespace qor::graphics;
using namespace qor::tests;

namespace {

class DrawText : public TTextFixture
{
protected:
    static std::vector<TSpyPort::TRun> RunsOf(const TDrawText& box, const TRect& clip = {})
    {
        TSpyPort port;
        port.Clip = clip;
        box.Draw(port);
        return port.Runs;
    }

    static std::string BytesOf(const TDrawText& box)
    {
        TMemStream stream;
        box.WriteTo(stream);
        return stream.Bytes();
    }

    static void Paint(const TDrawText& box, gui::HDC dc, int pixelsPerInch)
    {
        const gui::TSavedDC saved(dc);
        MapScene(dc, pixelsPerInch);
        TPrnPort port(300);
        const TPortAttachment attached(port, dc);
        box.Draw(port);
    }

    static TGrFontInfo Sized(int size) { return {size, MixedFontStyle, MixedColor, ""}; }

    TBasePicture Picture{300};
    const TRRect Frame{100, 200, 100 + 10 * Cell + 1, 200};
    const int LineHeight = Plain.GetHeight();
};

} // namespace

TEST_F(DrawText, InStretchModeIsAsLargeAsItsTextAndStretchesItsLetters)
{
    const std::string strings[] = {"ab", "c de"};
    const auto box = TextObjectFromStrings(strings, Picture, {100, 200, 0, 0}, {}, Plain.Info());
    EXPECT_EQ(box->GetExtent(), TRRect(100, 200, 100 + 4 * Cell + 1, 200 + 2 * LineHeight));

    box->Resize(2 * box->GetFrameSize().X, box->GetFrameSize().Y);
    EXPECT_EQ(RunsOf(*box).at(1).Widths, std::vector(4, 2 * Cell));

    box->ScaleBy({{1, 3}});
    box->Revalidate();
    EXPECT_EQ(box->AverageFontSize(), 60);
    EXPECT_EQ(Layout(box->Text()), "ab/c de");
    const std::vector<int> widths = RunsOf(*box).at(1).Widths;
    EXPECT_NEAR(std::reduce(widths.begin(), widths.end()), box->GetFrameSize().X, 1);
}

TEST_F(DrawText, InWrapModeFollowsItsTextInHeight)
{
    TDrawText box(&Picture, Frame, Text("aaaa bbbb", 10), false);
    box.ScaleBy({{0.5, 9}});
    box.Revalidate();
    EXPECT_EQ(Layout(box.Text()), "aaaa |bbbb");
    EXPECT_EQ(box.GetFrameSize().Y, 2 * LineHeight);
}

TEST_F(DrawText, StaysAReadableRectangleUnderAnyTransformation)
{
    TDrawText box(&Picture, Frame, Text("abc", 10), false);
    const TRRect upright = box.GetExtent();
    const TRPoint centre = upright.Centre();

    box.RotateAbout(centre, 1, 0);
    EXPECT_EQ(box.GetTextInfo(), (TGrTextInfo{TTextStretch::Off, 900}));
    EXPECT_EQ(RunsOf(box).at(0).Angle, 900);
    EXPECT_TRUE(box.HitTest({static_cast<int>(centre.X), 150}, 0));
    EXPECT_FALSE(box.HitTest({110, 210}, 500));
    box.SetTextInfo({.Angle = 0});
    EXPECT_EQ(box.GetExtent(), upright);

    box.ScaleBy({{-1, 1}, {2 * centre.X, 0}});
    EXPECT_EQ(RunsOf(box).at(0).At, (TPoint{100, 200}));

    box.Transform({.Kx = 0.5F, .Dx = -centre.Y / 2});
    EXPECT_EQ(box.GetExtent().Centre(), centre);
    EXPECT_EQ(box.GetFrameSize(), TRPoint(box.GetExtent().Width(), box.GetExtent().Height()));
}

TEST_F(DrawText, DrawsOnlyWhatMeetsTheClipBoxOnACommonBaseline)
{
    TFormatText text = Text("a\rb\rc\rd");
    text.InsertChars("e", Styles.Add(TFontStyle({.Size = 60}, 300)));
    const TDrawText box(&Picture, Frame, text, false);

    const auto middle = RunsOf(box, {0, 205 + LineHeight, 999, 195 + 3 * LineHeight});
    ASSERT_EQ(middle.size(), 2U);
    EXPECT_EQ(middle[0].At, (TPoint{100, 200 + LineHeight}));

    const auto all = RunsOf(box);
    EXPECT_EQ(all.at(3).At.Y + Plain.GetAscent(), all.at(4).At.Y + text.CaretFont().GetAscent());
}

TEST_F(DrawText, AppliesOnlyTheFieldsGivenAndHoldsEachStyleOnce)
{
    {
        TDrawText box(&Picture, Frame, TParStyle(TGrParInfo{}), Plain, false);
        TMacroEditor editor(box.Text());
        auto pasted = std::make_unique<TFormatText>(Text("a"));
        pasted->InsertChars("b", Italic);
        InsertTextIntoObject(std::move(pasted), box, editor);

        box.SetStyleAttribute(TGrFontInfo{MixedMarker, MixedFontStyle, 0xFF, ""});
        EXPECT_EQ(box.GetExtent(), Frame);
        box.SetStyleAttribute(Sized(40));
        EXPECT_EQ(box.GetFrameSize().Y, box.TextHeight());

        bool first = true;
        TGrFontInfo font;
        box.CollectStyle(first, font);
        EXPECT_EQ(font, (TGrFontInfo{40, 2 * FontItalic, 0xFF, "Courier New"}));

        box.SetStyleAttribute(DefaultFontInfo);
        EXPECT_EQ(Picture.StyleCount(), 2);
        EXPECT_EQ(box.FontStyles().at(0)->UseCount(), 1);
    }
    EXPECT_EQ(Picture.StyleCount(), 0);
}

TEST_F(DrawText, DoesNotOutgrowThePage)
{
    TDrawText box(&Picture, Frame, Text("a\rb\rc\rd"), true);
    box.SetStyleAttribute(Sized(5000));
    EXPECT_NEAR(box.TextHeight(), 7050, 200);

    const TDrawText tall(&Picture, Frame, Text(std::string(200, 'a'), 1), false);
    EXPECT_EQ(tall.LimitFontSize(21), MixedMarker);
    EXPECT_EQ(tall.LimitFontSize(10), 10);
}

TEST_F(DrawText, LoadsAsItWasStoredAndGivesItsStylesBackWhenDamaged)
{
    for (const bool stretch : {false, true}) {
        TFormatText text = Text("wraps at ten\rH", 10);
        text.InsertChars("2", Subscript);
        TDrawText box(&Picture, Frame, text, stretch);
        box.SetTextInfo({.Angle = 333});
        box.Revalidate();
        const std::string bytes = BytesOf(box);
        {
            TMemStream stream(bytes);
            TDrawText loaded(stream, &Picture);
            loaded.Revalidate();
            EXPECT_EQ(BytesOf(loaded), bytes);
        }
        for (std::size_t length = 0; length < bytes.size(); ++length) {
            TMemStream cut(bytes.substr(0, length));
            EXPECT_THROW(TDrawText(cut, &Picture), EFail) << length;
        }
        EXPECT_EQ(box.FontStyles().at(0)->UseCount(), 1);
    }
}

TEST_F(DrawText, LooksTheSameInBothModesUntilItIsStretched)
{
    for (const int halfPoints : {12, 16, 20, 24}) {
        const TFontStyle font({halfPoints, 0, BlackColor, "Arial"}, 300);
        TFormatText text = Text("");
        text.InsertChars("Warm NaOH", font);
        const TTestPicture wrapped({400, 80});
        const TTestPicture stretched({400, 80});
        Paint(TDrawText(&Picture, {0, 0, 400, 0}, text, false), wrapped.DC, 300);
        Paint(TDrawText(&Picture, {0, 0, 400, 0}, text, true), stretched.DC, 300);
        EXPECT_NE(wrapped.Ink(), TRect{});
        EXPECT_EQ(LargestLocalDifference(wrapped, stretched, 1), 0) << halfPoints;
    }
}

TEST_F(DrawText, TypedSignsAndSubscriptsSurviveSavingAndPrintAsShownWhenTurned)
{
    TFormatText text = Text("");
    TMacroEditor editor(text, nullptr);
    TMarkupFonts fonts;
    InsertMarkup(editor, "${a}-C_{6}H_{12} \xB1 2\xB0 caf\xE9", false, Plain, fonts);
    TDrawText typed(&Picture, {50, 200, 0, 0}, text, true);
    typed.SetTextInfo({.Angle = 300});
    TMemStream stream(BytesOf(typed));
    const TDrawText loaded(stream, &Picture);
    EXPECT_EQ(loaded.Text().Markup(), "${a}-C_{6}H_{12} \xB1 2\xB0 caf\xE9");

    const TScratchFolder folder;
    const gui::TOwned printer{gui::CreatePrinterDC(gui::PdfPrinterName, {})};
    ASSERT_EQ(StartDoc(printer.Get(), "Text", folder / "text.pdf"), gui::TJobStart::Started);
    ASSERT_TRUE(StartPage(printer.Get()));
    Paint(loaded, printer.Get(), GetDeviceCaps(printer.Get(), gui::LOGPIXELSX));
    ASSERT_TRUE(EndPage(printer.Get()) && EndDoc(printer.Get()));

    const gui::TOwned page{
        gui::CreateImageBitmap(OutputOf("pdftoppm -png -r 300 -W 600 -H 450 " + folder / "text.pdf"))};
    const TTestPicture printed({600, 450});
    const TTestPicture shown({600, 450});
    DrawBitmap(printed.DC, TPoint{}, page.Get());
    Paint(typed, shown.DC, 300);
    EXPECT_GT(shown.Ink().Height(), 4 * LineHeight);
    EXPECT_LT(LargestLocalDifference(printed, shown), 30);
}
