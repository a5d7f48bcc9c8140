#include "spectra/twod/GraphSpectrum.h"

#include "graphics/geometry/Numbers.h"
#include "graphics/ports/GraphPort.h"
#include "spectra/Geometry.h"
#include "spectra/twod/view/MarkedAreas.h"

namespace qor::spectra {

using namespace core;
using namespace graphics;

namespace {

// Fields that are no longer used.
using TReservedSingles = std::array<float, 16>;
constexpr std::array<std::uint8_t, 7> ReservedBytes{1, 0, 0, 0, 0, 0, 1};
constexpr float ReservedSingle = 0.1F;

constexpr std::uint16_t FlagIf(bool condition, std::uint16_t flag)
{
    return condition ? flag : 0;
}

} // namespace

TD2GraphSpectrum::TD2GraphSpectrum(TBasePicture* picture)
    : TExternGraphObject(TObjectType::Spectrum2D, picture), TD2SpectrumData(Resolution())
{
    LevelPens = {AddPenStyle({.Color = Preferences.ViewColors[0].Negative}),
                 AddPenStyle({.Color = Preferences.ViewColors[0].Positive})};
    BackgroundPen = AddPenStyle({.Color = Preferences.BackgroundColor});
    LabelPen = AddPenStyle(Preferences.LabelLinePen);
    RulerPen = PenIndex = AddPenStyle(Preferences.ScaleLinePen);
    TracePen = AddPenStyle(Preferences.CurveLinePen);
    LabelFont = AddFontStyle(Preferences.LabelFont);
    RulerFont = FontIndex = AddFontStyle(Preferences.ScaleFont);
    UpdateRulerFlags();
}

TD2GraphSpectrum::TD2GraphSpectrum(const TD2GraphSpectrum& source, TBasePicture* picture)
    : TExternGraphObject(source, picture), TD2SpectrumData(source)
{}

TD2GraphSpectrum::TD2GraphSpectrum(TBaseStream& stream, TBasePicture* picture)
    : TExternGraphObject(TObjectType::Spectrum2D, stream, picture), TD2SpectrumData(Resolution())
{}

std::unique_ptr<TGraphObject> TD2GraphSpectrum::Clone(TBasePicture* picture) const
{
    return std::make_unique<TD2GraphSpectrum>(*this, picture);
}

void TD2GraphSpectrum::SetResolution(int resolution)
{
    const double factor = static_cast<double>(resolution) / Resolution();
    for (int index = 0; index < StyleCount(); ++index)
        if (const TPenStyle* pen = PenStyleAt(index))
            ReplacePenStyle({RoundToUnits(pen->Info.Width * factor), pen->Info.Style, pen->Info.Color}, index);
}

// Settings

void TD2GraphSpectrum::ApplyShowSettings()
{
    using enum TSharedShow;
    Handler.SetOptions({.ShowLabels = SharedShow.Shows(Labels),
                        .ShowAssignments = SharedShow.Shows(Assignments),
                        .ShowAnnotations = SharedShow.Shows(Annotations),
                        .Format = {.F1Units = Preferences.F1LabelUnits,
                                   .F2Units = Preferences.F2LabelUnits,
                                   .ShowF1Position = SharedShow.Shows(F1Position),
                                   .ShowF2Position = SharedShow.Shows(F2Position),
                                   .ShowHeight = SharedShow.Shows(Height),
                                   .ShowVolume = SharedShow.Shows(Volume),
                                   .SwapAxes = SwapAxes,
                                   .HeightFactor = HeightFactor,
                                   .F1Factor = F1Factor,
                                   .F2Factor = F2Factor}});
}

void TD2GraphSpectrum::UpdateRulerFlags()
{
    using namespace RulerFlag;
    constexpr std::uint16_t AllButStripSizes = 0xF0FF;
    Ruler.SetFlags(AllButStripSizes, FlagIf(SharedShow.Shows(TSharedShow::Grid), Grid) |
                                         FlagIf(IndividualShow.Shows(TScale::Vertical), VerticalAxis) |
                                         FlagIf(IndividualShow.Shows(TScale::Horizontal), HorizontalAxis) |
                                         FlagIf(IndividualShow.ScalesAt(ScalePlace::Right), AxisAtRight) |
                                         FlagIf(IndividualShow.ScalesAt(ScalePlace::Top), AxisAtTop) |
                                         (HorzTimeDomain ? GrowsRight : GrowsLeft) |
                                         FlagIf(!VertTimeDomain, GrowsDown));
}

void TD2GraphSpectrum::TakeUserSettings()
{
    SharedShow = TD2SharedShowParams::Create();
    // What is done to this one spectrum is not to become the user's preference.
    Preferences.LoadAll();
    Preferences.Detach();
    IndividualShow.LoadAll();
    IndividualShow.Detach();
}

void TD2GraphSpectrum::NameRulerUnits()
{
    const TD2IndividualShowParams& show = IndividualShow;
    const bool calculated = SpectrumKind == CalculatedKind;
    const TSpectralUnit across = calculated ? show.HorzCalcSpectrumUnits : show.HorzSpectrumUnits;
    const TSpectralUnit down = calculated ? show.VertCalcSpectrumUnits : show.VertSpectrumUnits;
    SpectralUnitName(HorzTimeDomain ? show.HorzFIDUnits : across, Ruler.XCaption);
    SpectralUnitName(VertTimeDomain ? show.VertFIDUnits : down, Ruler.YCaption);
}

// Drawing

void TD2GraphSpectrum::Layout() const
{
    TRRect rest = Rect;
    Ruler.Layout(rest, FontStyleAt(RulerFont));

    const double side = std::min(rest.Width(), rest.Height());
    const auto stripSize = [side](bool shown, double share) {
        return shown ? RoundToUnits(side * std::clamp(share, 0.0, 1.0)) : 0;
    };
    const TRect whole = RoundRealRect(rest);
    rest.Left += IntToReal(stripSize(VertTraceShown(), Preferences.VertCurveWidth) - 1);
    rest.Top += IntToReal(stripSize(HorzTraceShown(), Preferences.HorzCurveWidth) - 1);
    const TRect raster = RoundRealRect(rest);
    HorzTrace.SetFrame({raster.Left, whole.Top, raster.Right, raster.Top});
    VertTrace.SetFrame({whole.Left, raster.Top, raster.Left, raster.Bottom});
    Raster.SetTarget(raster);
    Handler.Layout(raster);

    // An axis does not run along a trace, unless the other axis lies beyond that.
    const bool across = IndividualShow.Shows(TScale::Horizontal), down = IndividualShow.Shows(TScale::Vertical);
    if (across && VertTraceShown() && (IndividualShow.ScalesAt(ScalePlace::Right) || !down))
        Ruler.Area.Left = IntToReal(raster.Left);
    if (down && HorzTraceShown() && (IndividualShow.ScalesAt(ScalePlace::Bottom) || !across))
        Ruler.Area.Top = IntToReal(raster.Top);
    Ruler.SetPlotRect(rest);
}

void TD2GraphSpectrum::Draw(TGraphPort& port) const
{
    Layout();
    Raster.Draw(port);

    SelectStyle(port, RulerPen);
    SelectStyle(port, RulerFont);
    Ruler.Draw(port);
    DrawRasterFrame(port);

    Handler.Draw(port);
    if (SharedShow.Shows(TSharedShow::Labels) && Handler.Annotations)
        DrawMarkedAreas(port, *Handler.Annotations, DataRect, Raster.RasterRect());

    SelectStyle(port, TracePen);
    if (HorzTraceShown())
        HorzTrace.Draw(port);
    if (VertTraceShown())
        VertTrace.Draw(port);
}

void TD2GraphSpectrum::DrawRasterFrame(TGraphPort& port) const
{
    const auto [left, top, right, bottom] = Raster.RasterRect();
    port.Pen.SetSolid(0, BlackColor);
    port.DrawLine({left - 1, top}, {right, top});
    port.DrawLine({left - 1, top}, {left - 1, bottom + 1});
    if (!IndividualShow.Shows(TScale::Vertical) || IndividualShow.ScalesAt(ScalePlace::Left))
        port.DrawLine({right - 1, top}, {right - 1, bottom + 1});
    if (!IndividualShow.Shows(TScale::Horizontal) || IndividualShow.ScalesAt(ScalePlace::Top))
        port.DrawLine({right - 1, bottom}, {left, bottom});
}

// The stored form

bool TD2GraphSpectrum::ReadSettings(TBaseStream& stream)
{
    const bool hasDataRect = EnterSection(stream);
    if (hasDataRect && EnterSection(stream)) {
        if (EnterSection(stream)) {
            SkipSection(stream);
            UnitCaptions = stream.ReadBoolean();
        }
        stream.ReadValue<TReservedSingles>();
        HorzTimeDomain = stream.ReadBoolean();
        VertTimeDomain = stream.ReadBoolean();
        IndividualShow.ReadFrom(stream);
        SharedShow.ReadFrom(stream);
        Preferences.ReadFrom(stream);
    } else {
        TakeUserSettings();
    }
    if (hasDataRect)
        DataRect = ReadDataRect(stream);
    return hasDataRect;
}

void TD2GraphSpectrum::WriteSettings(TBaseStream& stream) const
{
    TD2WriteMarker marker(stream);
    marker.BeginRecord(3);
    stream.WriteBoolean(UnitCaptions);
    marker.EndSection();

    stream.WriteValue(TReservedSingles{});
    stream.WriteBoolean(HorzTimeDomain);
    stream.WriteBoolean(VertTimeDomain);
    IndividualShow.WriteTo(stream);
    SharedShow.WriteTo(stream);
    Preferences.WriteTo(stream);
    marker.EndSection();

    WriteDataRect(stream, DataRect);
    marker.EndSection();
}

bool TD2GraphSpectrum::ReadData(TBaseStream& stream, int /*length*/)
{
    SkipSectionHeader(stream);
    const bool hasDataRect = ReadSettings(stream);
    SpectrumKind = stream.ReadWord();
    SwapAxes = stream.ReadBoolean();
    F1Factor = ReadFiniteSingle(stream);
    F2Factor = ReadFiniteSingle(stream);
    if (const TRRect legacy = ReadLegacyRect(stream); !hasDataRect)
        DataRect = legacy;
    HeightFactor = ReadFiniteSingle(stream);
    Raster.ReadFrom(stream);
    for (int* index : {&LevelPens.Negative, &LevelPens.Positive, &BackgroundPen, &LabelPen, &RulerPen, &TracePen,
                       &LabelFont, &RulerFont})
        *index = stream.ReadInt16();
    Ruler = TSpRuller(stream);
    Handler.ReadFrom(stream);
    stream.ReadBytes(sizeof ReservedBytes + sizeof ReservedSingle);
    ShowHorzTrace = stream.ReadBoolean();
    HorzTrace.ReadFrom(stream);
    ShowVertTrace = stream.ReadBoolean();
    VertTrace.ReadFrom(stream);

    if (UnitCaptions)
        NameRulerUnits();
    ApplyShowSettings();
    return false;
}

void TD2GraphSpectrum::WriteData(TBaseStream& stream) const
{
    TD2WriteMarker marker(stream);
    marker.BeginSection();
    WriteSettings(stream);
    stream.WriteWord(SpectrumKind);
    stream.WriteBoolean(SwapAxes);
    stream.WriteSingle(F1Factor);
    stream.WriteSingle(F2Factor);
    WriteLegacyRect(stream, DataRect);
    stream.WriteSingle(HeightFactor);
    Raster.WriteTo(stream);
    for (const int index :
         {LevelPens.Negative, LevelPens.Positive, BackgroundPen, LabelPen, RulerPen, TracePen, LabelFont, RulerFont})
        stream.WriteInt16(index);
    Ruler.WriteTo(stream);
    Handler.WriteTo(stream);
    stream.WriteValue(ReservedBytes);
    stream.WriteSingle(ReservedSingle);
    stream.WriteBoolean(ShowHorzTrace);
    HorzTrace.WriteTo(stream);
    stream.WriteBoolean(ShowVertTrace);
    VertTrace.WriteTo(stream);
    marker.EndSection();
}

bool IsColored2DSpectrum(const TGraphObject& object)
{
    const auto* spectrum = dynamic_cast<const TD2GraphSpectrum*>(&object);
    if (!spectrum)
        return false;
    const COLORREF colour = spectrum->Raster.Preferences().BackgroundColor;
    return gui::GetRValue(colour) != gui::GetGValue(colour) || gui::GetRValue(colour) != gui::GetBValue(colour);
}

} // namespace qor::spectra
