#include "document/Samples.h"
#include "lib/core/Settings.h"
#include "spectra/Geometry.h"
#include "spectra/Samples.h"
#include "spectra/twod/StyleInfo.h"
#include "spectra/twod/view/Rendering.h"

namespace qor::spectra {
namespace {

using namespace graphics;
using document::BytesOf;
using document::TCanvas;
using document::TPicture;
using namespace std::string_literals;

TEST(Sections, CountTheirOwnLengthAndRefuseABadOne)
{
    core::TMemStream stream;
    TD2WriteMarker marker(stream);
    marker.BeginRecord();
    stream.WriteInt16(7);
    marker.EndSection();
    EXPECT_EQ(stream.Bytes(), "\12\0\0\0\4\0\0\0\7\0"s);

    for (const std::string& bytes : {"\0\0\0\0"s, "\5\0\0\0"s, "\377\377\377\377"s}) {
        core::TMemStream bad(bytes);
        SkipSection(bad);
        EXPECT_FALSE(bad.IsOk());
    }
}

TEST(SpectrumGeometry, ClipsSegments)
{
    const std::vector<std::pair<TRect, std::optional<TRect>>> cases{{{5, 5, 15, 5}, TRect{5, 5, 10, 5}},
                                                                    {{-5, 5, 15, 5}, TRect{0, 5, 10, 5}},
                                                                    {{-5, 12, 12, -5}, TRect{0, 7, 7, 0}},
                                                                    {{-5, 15, 15, -5}, TRect{0, 10, 10, 0}},
                                                                    {{12, 0, 20, 10}, std::nullopt}};
    for (const auto& [segment, inside] : cases) {
        TPoint p = segment.TopLeft(), q = segment.BottomRight();
        EXPECT_EQ(ClipSegmentToRect({0, 0, 10, 10}, p, q), inside.has_value());
        EXPECT_EQ((TRect{p.X, p.Y, q.X, q.Y}), inside.value_or(segment));
    }
}

TEST(PeakLabels, JoinPositionsHeightsAndMarks)
{
    const TD2RealPeakInfo peak{.F1Position = 7.25F, .F2Position = 0.1F, .Height = 3e9F};
    TPeakLabelFormat format{
        .F2Units = TSpectralUnit::Hertz, .ShowF1Position = true, .ShowF2Position = true, .F2Factor = 500};
    EXPECT_EQ(PeakLabelText(peak, format), "7.25, 50");
    EXPECT_EQ(PeakLabelText(peak, {.ShowHeight = true, .ShowVolume = true}), "3000000000");

    TD2AssignList assignments;
    TD2NPeak2Atoms atoms{3, {}};
    for (const auto& [atom, mark] : {std::pair(1, "10"), {2, "2"}}) {
        atoms.Atoms.Add(atom);
        assignments.Set2.Atom2Peaks.Add({atom, mark, {}});
    }
    assignments.Set2.Peak2Atoms.Add(atoms);
    TD2NPeak2NAtomNAtoms pairs{3, {}};
    pairs.AtomPairs.Add({1, 2});
    assignments.Peak2AtomPairs.Add(pairs);
    assignments.AtomPair2Peaks.Add({1, "C3", 2, "H3", {}});

    TD2AssignList stored;
    core::TMemStream stream(BytesOf(assignments));
    stored.ReadFrom(stream);
    EXPECT_EQ(AssignmentText(stored, 3), "(2, 10) (H3, C3)");
    EXPECT_EQ(AssignmentText(stored, 4), "");
}

TEST(PeakList, ConvertsTheOlderForm)
{
    core::TMemStream stream;
    for (const int field : {0, 4, 2}) // The record, no current peaks, two older ones.
        stream.WriteLongInt(field);
    for (const int x : {3, 9}) {
        stream.WriteBytes("\4\0\0\0\0\4\0\0\0"s);
        WriteItem(stream, TPoint{x, 5});
        stream.WriteValue(std::array{1.5F, 2.5F, 3.5F, 4.5F});
    }
    stream.SeekTo(0);
    TD2RealPeaksList peaks;
    peaks.ReadFrom(stream);
    ASSERT_EQ(peaks.Items().size(), 2U);
    EXPECT_EQ(peaks.Items()[0].X, 9);
    EXPECT_EQ(peaks.Items()[1].Height, 3.5F);
    EXPECT_TRUE(stream.IsOk() && stream.BytesLeft() == 0);
}

TEST(PeakLabels, KeepClearOfEachOtherUntilTimeIsUp)
{
    std::vector<TD2Label> crowd;
    for (int index = 0; index < 30; ++index)
        crowd.push_back({index, IntToReal(-index), {300 + index % 6 * 110, 300 + index / 6 * 130}, "7.25, 120.5", {}});
    const TFontStyle font({.Size = 16}, LogicalResolution);
    const auto placed = [](const TD2AllLabels& all) { return std::ranges::count_if(all.Items(), &TD2Label::IsPlaced); };

    TD2AllLabels labels;
    labels.Clock = [] { return std::chrono::steady_clock::time_point(); };
    labels.Rebuild({0, 0, 1200, 1200}, crowd, font);
    EXPECT_EQ(labels.Items().front().PeakIndex, 29);
    EXPECT_GT(placed(labels), 15);
    for (const TD2Label& a : labels.Items())
        for (const TD2Label& b : labels.Items())
            EXPECT_TRUE(&a == &b || (!a.Box.Intersects(b.Box) && !a.Box.Contains(b.Anchor)));

    labels.Clock = [now = std::chrono::steady_clock::time_point()]() mutable {
        return now += std::chrono::milliseconds(600);
    };
    labels.Rebuild({0, 0, 1200, 1200}, crowd, font);
    EXPECT_EQ(placed(labels), 2);
}

TEST(Raster, ShowsBothSignsWhateverTheNumberOfLevels)
{
    const std::vector views(3, SampleView(100));
    TD2EnvParams preferences;
    using enum TPlotStyle;
    for (const auto& [style, contours] :
         {std::pair(Intensity, 6), {Contours, 1}, {Contours, 0}, {GradedContours, 100}}) {
        preferences.PlotStyle = style;
        preferences.Contours = contours;
        const TDib picture = RenderViews(views, preferences, {400, 400});
        // How much bluer than red the picture is around a place in ppm.
        const auto tint = [&picture](TRPoint at) {
            const TPoint centre = RoundRealPoint({400 - 50 * at.X, 50 * at.Y});
            int sum = 0;
            for (int y = centre.Y - 20; y < centre.Y + 20; ++y)
                for (const std::uint8_t index : picture.Row(y).subspan(centre.X - 20, 40))
                    sum += picture.Colors()[index].Blue - picture.Colors()[index].Red;
            return sum;
        };
        EXPECT_GT(tint({4.1, 1.2}), 0) << contours;
        EXPECT_LT(tint({7.2, 2.3}), 0) << contours;
        EXPECT_EQ(tint({5.5, 6.5}), 0) << contours;
    }
}

TEST(Ruler, LabelsRunFromRightToLeftAndAnEmptyRangeHasNone)
{
    struct TLabelPort : TPrnPort
    {
        using TPrnPort::TPrnPort;
        void DrawTextAt(TPoint at, std::string_view text) override { Texts[at.X] = text; }
        std::map<int, std::string> Texts;
    };
    const auto labels = [](float low, float high) {
        TLabelPort port(LogicalResolution);
        const TFontStyle font(port.Font.Info, LogicalResolution);
        TSpRuller ruler;
        ruler.SetFlags(0, RulerFlag::HorizontalAxis);
        ruler.LowX = low;
        ruler.HighX = high;
        TRRect rect{0, 0, 1000, 600};
        ruler.Layout(rect, &font);
        ruler.SetPlotRect(rect);
        ruler.Draw(port);
        std::string line;
        for (const auto& [x, text] : port.Texts)
            line += text + ' ';
        return line;
    };
    EXPECT_EQ(labels(-1, 3), "3 2 1 0 -1 ");
    EXPECT_EQ(labels(-0.7F, -0.52F), "-0.55 -0.60 -0.65 -0.70 ");
    EXPECT_EQ(labels(2, 2), "");
    EXPECT_EQ(labels(5, 1), "");
}

TEST(Spectrum2D, IsStoredAgainAsItWasRead)
{
    TPicture picture;
    const std::string bytes = StoredForm(AddSampleSpectrum(picture, 8));
    const auto loaded = Loaded(bytes, picture);
    ASSERT_TRUE(loaded);
    EXPECT_TRUE(StoredForm(*loaded) == bytes);
    EXPECT_TRUE(StoredForm(*loaded->Clone(&picture)) == bytes);
    EXPECT_EQ(static_cast<TD2GraphSpectrum&>(*loaded).Ruler.XCaption, "ppm");
}

TEST(Spectrum2D, TheOldestFormTakesTheUsersSettingsAndLeavesThemAlone)
{
    struct TOpenSpectrum : TD2GraphSpectrum
    {
        using TD2GraphSpectrum::ReadData, TD2GraphSpectrum::TD2GraphSpectrum, TD2GraphSpectrum::WriteData;
    };
    const std::string key = core::ProfileKeyPath("2D NMR\\Preferences");
    TD2IndividualShowParams user;
    user.LoadAll();
    user.Show(TScale::Vertical, false);
    core::RegWriteInt(key, "F1 Label Units", 258);

    TPicture picture;
    TOpenSpectrum written(AddSampleSpectrum(picture, 4), &picture), read(&picture);
    written.DataRect = {7.6F, 0.4F, 1.2F, 8};
    core::TMemStream current;
    written.WriteData(current);
    current.SeekTo(4);
    SkipSection(current); // The settings, which the oldest form lacks.
    core::TMemStream oldest("\0\0\0\0\4\0\0\0"s + current.ReadBytes(current.BytesLeft()));
    read.ReadData(oldest, oldest.GetSize());

    EXPECT_TRUE(oldest.IsOk() && oldest.BytesLeft() == 0);
    EXPECT_EQ(read.DataRect, (TRRect{8, 0, 1, 8}));
    EXPECT_EQ(read.Preferences.F1LabelUnits, TSpectralUnit::Hertz);
    EXPECT_FALSE(read.IndividualShow.Shows(TScale::Vertical));
    read.IndividualShow.Show(TScale::Vertical, true);
    user.LoadAll();
    EXPECT_FALSE(user.Shows(TScale::Vertical));
    core::RegDeleteKey(key, true);
}

TEST(Spectrum2D, SurvivesEveryDamagedByte)
{
    TPicture picture;
    TD2GraphSpectrum& sample = AddSampleSpectrum(picture, 3);
    sample.Rect = {0, 0, 300, 300};
    const std::string bytes = StoredForm(sample);
    TGraphPort nowhere;
    int refused = 0;
    for (std::size_t at = 0; at < bytes.size(); ++at) {
        std::string damaged = bytes;
        damaged[at] ^= '\x7E';
        if (const auto object = Loaded(damaged, picture))
            object->Draw(nowhere);
        else
            ++refused;
    }
    EXPECT_GT(refused, 100);
}

TEST(Spectrum2D, StaysInItsFrameAndKeepsItsRasterWhenMoved)
{
    TPicture picture;
    TD2GraphSpectrum& spectrum = AddSampleSpectrum(picture);
    TCanvas canvas({1400, 1400});
    const auto blank = canvas.Pixels();
    spectrum.Draw(canvas.Port);
    EXPECT_FALSE(canvas.Pixels() == blank);
    canvas.Port.Brush.SetSolid(WhiteColor);
    canvas.Port.FillRect(spectrum.GetBounds().Inflated(1, 1));
    EXPECT_TRUE(canvas.Pixels() == blank);

    const auto raster = spectrum.Raster.Picture();
    spectrum.MoveBy(33.4F, 20.5F);
    spectrum.Draw(canvas.Port);
    EXPECT_EQ(spectrum.Raster.Picture(), raster);
    spectrum.Rect.Right -= 100;
    spectrum.Draw(canvas.Port);
    EXPECT_NE(spectrum.Raster.Picture(), raster);
}

TEST(Spectrum2D, RestylingLeavesMixedSettingsAndCopiesAlone)
{
    TPicture picture;
    TD2GraphSpectrum &plain = AddSampleSpectrum(picture, 4), &other = AddSampleSpectrum(picture, 4);
    TD2GraphSpectrumStyleInfo change;
    change.PlotStyle = TPlotStyle::Contours;
    change.Grid = TTriState::On;
    change.LevelPens[0].Positive = change.LevelPens[4].Negative = TGrPenInfo{.Color = 0x008000};
    change.ApplyTo(other);
    const auto undoCopy = other.Clone(&picture);

    TD2GraphSpectrumStyleInfo both;
    both.Collect(plain);
    both.Collect(other);
    EXPECT_EQ(both.PlotStyle, TPlotStyle::Mixed);
    both.BackgroundPen->Color = 0xC0FFFF;
    both.ApplyTo(plain);
    both.ApplyTo(other);

    EXPECT_TRUE(IsColored2DSpectrum(plain) && IsColored2DSpectrum(other) && !IsColored2DSpectrum(*undoCopy));
    EXPECT_EQ(plain.Raster.Preferences().PlotStyle, TPlotStyle::Intensity);
    EXPECT_EQ(other.Raster.Preferences().PlotStyle, TPlotStyle::Contours);
    EXPECT_EQ(plain.Raster.Preferences().ViewColors, TD2EnvParams().ViewColors);
    EXPECT_EQ(other.Raster.Preferences().ViewColors[0].Positive, 0x008000U);
    EXPECT_EQ(other.Raster.Preferences().ViewColors[4].Negative, 0x008000U);
    EXPECT_TRUE(other.Ruler.Has(RulerFlag::Grid) && !plain.Ruler.Has(RulerFlag::Grid));
}

} // namespace
} // namespace qor::spectra
