#include "document/Samples.h"
#include "spectra/Samples.h"
#include "spectra/oned/Records.h"
#include "spectra/oned/StyleInfo.h"
#include "spectra/table/GraphTable.h"

namespace qor::spectra {
namespace {

using namespace graphics;
using document::TPicture;

/// Measures text, draws nothing, and keeps what was written.
class TTextRecorder : public TGraphPort
{
public:
    TRect GetClipRect() const override { return {-10000, -10000, 10000, 10000}; }
    int TextWidth(std::string_view text) override { return 20 * static_cast<int>(text.size()); }
    void DrawTextInRect(const TRect&, std::string_view text, std::uint8_t) override { Texts.emplace_back(text); }

    std::vector<std::string> Texts;
};

TGraphSpectrum& AddMarkedSpectrum(TPicture& picture)
{
    TGraphSpectrum& spectrum = AddSampleProtonSpectrum(picture, 5);
    spectrum.ShadedRanges = {{{40, 50}, {90, 140}}, 0xE0E0E0};
    spectrum.Triangles = {{{{30, 50}}}, 0x008000};
    spectrum.HalfHeightMarks = {{{1, 59, {58, 2, 60, 98}, 50}, {1, 20, {19, 60, 21, 98}, 80}}};
    spectrum.Labels->Items[1].StyleIndex = spectrum.IntegralFont;
    spectrum.Labels->Regions = {};
    spectrum.Labels->Regions.Items = {{"a", 10, 20, 50}, {"b", 30, 40, 50, false}};
    spectrum.Layout();
    return spectrum;
}

TGrSpectrum& AddCurveOfLines(TPicture& picture)
{
    TGrSpectrum& spectrum = AddSampleCarbonSpectrum(picture);
    spectrum.ShowCurve = spectrum.ShowIntegral = spectrum.ShowMultiplets = true;
    spectrum.Revalidate();
    return spectrum;
}

testing::AssertionResult Apart(const std::vector<TRect>& boxes)
{
    for (std::size_t a = 0; a < boxes.size(); ++a)
        for (std::size_t b = 0; b < a; ++b)
            if (boxes[a].Intersects(boxes[b]))
                return testing::AssertionFailure() << "boxes " << a << " and " << b << " overlap";
    return testing::AssertionSuccess();
}

TEST(Spectra1D, KeepTheirBytesWhenCopiedOrLoadedAndSurviveDamage)
{
    TPicture picture;
    AddMarkedSpectrum(picture);
    TGrSpectrum& lines = AddCurveOfLines(picture);
    lines.Rect.Right = 280;
    lines.Revalidate();
    TTextRecorder port;
    for (const TGraphObject* spectrum : picture.Objects) {
        const std::string bytes = StoredForm(*spectrum);
        const auto loaded = Loaded(bytes, picture);
        ASSERT_TRUE(loaded);
        EXPECT_TRUE(StoredForm(*loaded) == bytes);
        EXPECT_TRUE(StoredForm(*loaded->Clone(&picture)) == bytes);

        int refused = 0;
        for (std::size_t at = 0; at < bytes.size(); ++at) {
            std::string damaged = bytes;
            damaged[at] ^= '\x7E';
            if (const auto object = Loaded(damaged, picture))
                object->Draw(port);
            else
                ++refused;
        }
        EXPECT_GT(refused, 10);
    }
}

TEST(Spectrum1D, ALongCurveHasItsOwnTypeCode)
{
    TPicture picture;
    EXPECT_EQ(AddSampleProtonSpectrum(picture, 8189).TypeCode(), TObjectType::Spectrum);
    const auto loaded = Loaded(StoredForm(AddSampleProtonSpectrum(picture, 8190)), picture);
    EXPECT_EQ(loaded->TypeCode(), TObjectType::SpectrumVariant);
    EXPECT_NEAR(dynamic_cast<TGraphSpectrum&>(*loaded).Curves[0].Nodes->back().Y, SampleBaseline, 0.01);
}

TEST(Spectrum1D, LinesAreCutAtTheFrame)
{
    TBaseSpCurve curve;
    curve.Kind = TCurveKind::Line;
    curve.Nodes = {{-50, 100}, {20, 100}, {40, -100}, {50, -100}, {70, 100}, {150, 20}, {150, 0}};
    curve.SetFrame({0, 0, 100, 100});
    EXPECT_EQ(curve.Pieces(),
              (std::vector<TSpVisPointsColl>{{{0, 100}, {20, 100}, {30, 0}}, {{60, 0}, {70, 100}, {100, 70}}}));
}

TEST(Spectrum1D, LabelsStayApartAndInsideAtAnySize)
{
    using namespace LabelFlag;
    TPicture picture;
    TGraphSpectrum& spectrum = AddSampleProtonSpectrum(picture, 5);
    for (const int mode : {Vertical, Beside, Centred})
        for (const int place : {AbovePlot, BelowPlot, AtPeak})
            for (const int width : {400, 900, 6000}) {
                SCOPED_TRACE(testing::Message() << std::hex << (mode | place) << std::dec << " at " << width);
                spectrum.Rect = {0, 0, width, 1000};
                spectrum.SetLabelFlags(Shown | WithText | mode | place);
                std::vector<TRect> boxes;
                for (const TGraphLabel& label : spectrum.Labels->Items)
                    if (label.Placed) {
                        boxes.push_back(label.Box);
                        EXPECT_EQ(label.Box.Intersected({0, 0, width, 1000}), label.Box);
                    }
                EXPECT_TRUE(Apart(boxes));
                EXPECT_GE(boxes.size(), width == 6000 && mode == Vertical ? 8U : 2U);
            }
    spectrum.Rect.Bottom = 330;
    spectrum.SetLabelFlags(Shown | WithText | Vertical | AbovePlot);
    EXPECT_FALSE(spectrum.Labels->Fitted);
}

TEST(Spectrum1D, TheLargerOfTwoCrowdedIntegralsIsPrinted)
{
    TGrSpIntegral integrals;
    integrals.Area = integrals.Frame = {0, 0, 1000, 500};
    for (const auto& [value, from] : {std::pair(1.0F, 10.0F), {3, 12}, {2.5F, 60}, {9, 200}})
        integrals.Curves.push_back({{}, value, from, from + 2});
    TTextRecorder port;
    port.Font.Metrics.Height = 30;
    integrals.Draw(port);
    EXPECT_EQ(port.Texts, (std::vector<std::string>{"3.00", "2.50"}));
}

TEST(Spectrum1D, RestylingChangesOnlyWhatWasEdited)
{
    TPicture picture;
    TGraphSpectrum &plain = AddSampleProtonSpectrum(picture, 5), &other = AddMarkedSpectrum(picture);
    plain.SetIntegralFlags(IntegralFlag::Shown | IntegralFlag::NoBrackets);
    plain.Labels->Items[0].Anchor.X += 3;
    other.SetRulerFlags(0, RulerFlag::Grid);
    other.ReplacePenStyle({.Width = 2, .Color = 0x00FF00}, other.SpectrumPen);
    const std::string before = StoredForm(plain) + StoredForm(other);

    TGraphSpectrumStyleInfo both;
    both.CollectFrom(plain);
    both.CollectFrom(other);
    EXPECT_EQ(both.Grid, TTriState::Mixed);
    both.ApplyTo(plain);
    both.ApplyTo(other);
    EXPECT_TRUE(StoredForm(plain) + StoredForm(other) == before);

    both.SpectrumPen->Width = 7;
    both.LabelAnchor = TLabelAnchor::NearPeak;
    both.HorizontalAxis = both.IntegralsShown = TTriState::Off;
    both.ApplyTo(other);
    EXPECT_EQ(other.PenStyleAt(other.CurvePens[0])->Info, (TGrPenInfo{.Width = 7, .Color = 0x00FF00}));
    EXPECT_EQ(other.Labels->Items[0].Anchor, other.Labels->Items[0].Peak);
    EXPECT_EQ(other.RulerFlags(), RulerFlag::Grid);
    EXPECT_EQ(other.IntegralFlags(), 0);
}

TEST(LineSpectrum, LabelsEveryDistinctLineWithHighShiftsOnTheLeft)
{
    TPicture picture;
    TGrSpectrum& spectrum = AddSampleCarbonSpectrum(picture);
    spectrum.Lines.insert(spectrum.Lines.begin() + 3, {{60.55F, 1, 1, 0, 1, LineKind::Solute, "a longer text"},
                                                       {63, 1, 1, 0, 1, LineKind::Solute, "near"}});
    spectrum.Last = 1000;
    TTextRecorder port;
    spectrum.Draw(port);
    std::vector<TRect> boxes;
    for (const TSimVImpulse& line : spectrum.Lines) {
        EXPECT_EQ(line.LabelShown, line.Text != "a longer text") << line.Text;
        boxes.push_back(line.LabelBox);
    }
    EXPECT_TRUE(Apart(boxes));
    EXPECT_LT(spectrum.Lines.back().X, spectrum.Lines.front().X);
}

TEST(LineSpectrum, TheCurveAndItsIntegralHoldTheAreasOfTheLines)
{
    TPicture picture;
    TGrSpectrum& spectrum = AddCurveOfLines(picture);
    const std::vector<TCurvePoint>& points = spectrum.CurvePoints->Points;
    double area = 0;
    for (const TCurvePoint& point : points)
        area += point.Value * spectrum.X.Span() / static_cast<double>(points.size());
    EXPECT_NEAR(area, 3.45, 0.4);
    EXPECT_NEAR(spectrum.Integral->LastValue(), 3.45, 0.03);

    spectrum.Lines[0].LineWidth = 0;
    TTextRecorder port;
    for (const TValueRange range : {TValueRange{0, 0}, {190, 0}, {0, 1e-30F}}) {
        spectrum.Y = spectrum.XAxis = spectrum.YAxis = range;
        spectrum.Rect.Right += 10;
        spectrum.Draw(port);
        EXPECT_NEAR(spectrum.Integral->LastValue(), 3.45, 0.03);
    }
}

TEST(LineSpectrum, RestylingLeavesMixedFieldsAlone)
{
    TPicture picture;
    TGrSpectrum& spectrum = AddCurveOfLines(picture);
    TGrSpectrumStyle style;
    style.MainPen = {9, TLineStyle::Mixed, MixedColor};
    style.LabelFont.Color = 0x008000;
    style.Labels = TTriState::Mixed;
    spectrum.ApplyStyle(style);
    EXPECT_EQ(spectrum.GetStyle().MainPen, TGrPenInfo{.Width = 9});
    EXPECT_EQ(spectrum.GetStyle().LabelPen.Color, 0x008000U);
    EXPECT_TRUE(spectrum.ShowLabels && spectrum.ShowCurve && !spectrum.ShowIntegral);
}

/// Has the frame of a line spectrum and writes the payload of an older one.
struct TOlderSpectrum : TGrSpectrum
{
    using TGrSpectrum::TGrSpectrum;

    void WriteData(core::TBaseStream& stream) const override
    {
        TypeCode() == TObjectType::OldHNMRSpectrum ? WriteProtons(stream) : WriteCarbons(stream);
    }

    static void WriteProtons(core::TBaseStream& stream)
    {
        WriteInt16s(stream, {3, 4, 5, 6, 8});
        WriteSingles(stream, {0, 10, 0, 1, 0, 10, 0, 1});
        WriteInt16s(stream, {0, 99, 0x0120, 0, 0x0100, 1});
        WriteSingles(stream, {7, 1, 2, 0, 0.5F});
        stream.WritePChar("line");
        stream.WriteWord(0);
    }

    static void WriteCarbons(core::TBaseStream& stream)
    {
        const auto reals = [&stream](std::initializer_list<double> values) {
            for (const double value : values)
                stream.WriteReal48(value);
        };
        WriteInt16s(stream, {1, 2, 3, 4, 5, 6, 8});
        reals({0, 10, 0, 1, 0, 1});
        WriteInt16s(stream, {0, 0, 0x0060, 0x0100});
        reals({0, 0, 2});
        stream.WriteByte(0);
        WriteInt16s(stream, {0, 0, 1});
        reals({7, 1, std::numbers::pi / 2, 0});
        stream.WritePChar("line");
        stream.WriteByte(7);
    }
};

TEST(LineSpectrum, OlderFormsComeBackAsTheCurrentOne)
{
    TPicture picture;
    auto& older = picture.Emplace<TOlderSpectrum>();
    for (const TObjectType code : {TObjectType::OldHNMRSpectrum, TObjectType::OldCNMRSpectrum}) {
        older.SetTypeCode(code);
        const auto loaded = Loaded(StoredForm(older), picture);
        ASSERT_TRUE(loaded);
        EXPECT_EQ(loaded->TypeCode(), TObjectType::NMRSpectrum);
        const auto& spectrum = dynamic_cast<const TGrSpectrum&>(*loaded);
        EXPECT_TRUE(spectrum.ShowLabels && spectrum.ShowIntegral && spectrum.ShowHorzAxis && !spectrum.ShowVertAxis);
        EXPECT_EQ(std::tuple(spectrum.Last, spectrum.AxisPen, spectrum.XAxis.High), std::tuple(0, 3, 10.0F));
        const TSimVImpulse& line = spectrum.Lines.at(0);
        EXPECT_EQ(std::tuple(line.Text, line.Kind, line.LineWidth), std::tuple("line", LineKind::Solute, 0.5F));
        EXPECT_FLOAT_EQ(line.PeakHeight, 2);
    }

    auto& table = picture.Emplace<TGraphTable>();
    table.AddColumn("Shift", 8);
    table.SetTypeCode(TObjectType::OldHNMRSpectrum);
    const auto loaded = Loaded(StoredForm(table), picture);
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded->TypeCode(), TObjectType::Table);
}

/// Leaves out the end of its payload, inside a frame whose lengths are right.
template <class Spectrum>
struct TCutShort : Spectrum
{
    using Spectrum::Spectrum;

    std::string Payload() const
    {
        core::TMemStream stream;
        Spectrum::WriteData(stream);
        return stream.Bytes();
    }

    void WriteData(core::TBaseStream& stream) const override { stream.WriteBytes(Payload().substr(0, Kept)); }

    std::size_t Kept = 0;
};

template <class Spectrum>
void ExpectEveryCutRefused(TCutShort<Spectrum>& spectrum, TPicture& picture)
{
    SCOPED_TRACE(static_cast<int>(spectrum.TypeCode()));
    const std::size_t size = spectrum.Payload().size();
    for (spectrum.Kept = 0; spectrum.Kept <= size; ++spectrum.Kept) {
        const bool whole = spectrum.Kept == size;
        document::AllObjectsRead = true;
        ASSERT_EQ(Loaded(StoredForm(spectrum), picture) != nullptr, whole) << spectrum.Kept << " of " << size;
        ASSERT_EQ(document::AllObjectsRead, whole) << spectrum.Kept << " of " << size;
    }
}

TEST(Spectra1D, APayloadCutAnywhereIsRefusedAndReported)
{
    TPicture picture;
    TCutShort<TGraphSpectrum> curves(AddMarkedSpectrum(picture), &picture);
    curves.Kind = 0; // Without the trailing byte, which nobody reads and so nobody misses.
    ExpectEveryCutRefused(curves, picture);

    TCutShort<TGrSpectrum> lines(AddCurveOfLines(picture), &picture);
    lines.Rect.Right = 280;
    lines.Revalidate();
    ExpectEveryCutRefused(lines, picture);

    TCutShort<TOlderSpectrum> older(&picture);
    for (const TObjectType code : {TObjectType::OldHNMRSpectrum, TObjectType::OldCNMRSpectrum}) {
        older.SetTypeCode(code);
        ExpectEveryCutRefused(older, picture);
    }
}

TEST(LineSpectrum, DamagedOlderFormsAreRefusedOrCanBeSavedAndReadAgain)
{
    TPicture picture;
    TOlderSpectrum older(&picture);
    older.Rect = {0, 0, 400, 300};
    TTextRecorder port;
    for (const TObjectType code : {TObjectType::OldHNMRSpectrum, TObjectType::OldCNMRSpectrum}) {
        older.SetTypeCode(code);
        const std::string bytes = StoredForm(older);
        for (std::size_t at = 0; at < bytes.size(); ++at)
            for (const char value : {'\x00', '\x02', '\x7F', '\xFF'}) {
                std::string damaged = bytes;
                damaged[at] = value;
                if (const auto object = Loaded(damaged, picture)) {
                    object->Draw(port);
                    EXPECT_TRUE(Loaded(StoredForm(*object), picture)) << "byte " << at;
                }
            }
    }
}

} // namespace
} // namespace qor::spectra
