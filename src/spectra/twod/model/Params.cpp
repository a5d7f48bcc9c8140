#include "spectra/twod/model/Params.h"

#include "graphics/objects/GraphObject.h"
#include "lib/core/Numbers.h"
#include "lib/core/Settings.h"
#include "spectra/twod/model/Sections.h"

#include <algorithm>

namespace qor::spectra {

using namespace core;
using namespace graphics;

namespace {

constexpr const char* SettingsSection = "2D NMR";
constexpr const char* ShowMaskKey = "SHOWMASK";
constexpr int FaceWidth = 31;

template <typename Bit>
void SetBit(std::uint32_t& mask, Bit bit, bool on)
{
    const auto value = static_cast<std::uint32_t>(bit);
    mask = on ? mask | value : mask & ~value;
}

TGrFontInfo ReadFont(TBaseStream& stream)
{
    return {stream.ReadInt16(), stream.ReadWord(), stream.ReadCardinal(), stream.ReadFixedString(FaceWidth)};
}

void WriteFont(TBaseStream& stream, const TGrFontInfo& font)
{
    stream.WriteInt16(font.Size);
    stream.WriteWord(font.Style);
    stream.WriteCardinal(font.Color);
    stream.WriteFixedString(font.Face, FaceWidth);
}

TGrPenInfo ReadPen(TBaseStream& stream)
{
    return {stream.ReadInt16(), stream.ReadValue<TLineStyle>(), stream.ReadCardinal()};
}

void WritePen(TBaseStream& stream, const TGrPenInfo& pen)
{
    stream.WriteInt16(pen.Width);
    stream.WriteValue(pen.Style);
    stream.WriteCardinal(pen.Color);
}

float ClampedFraction(float fraction)
{
    constexpr float Smallest = 0.000009F;
    return fraction >= Smallest ? std::min(fraction, 1.0F) : 0;
}

} // namespace

TD2SharedShowParams TD2SharedShowParams::Create()
{
    return {static_cast<std::uint32_t>(ProfileGetInt(SettingsSection, ShowMaskKey, 0)), true};
}

void TD2SharedShowParams::Show(TSharedShow bit, bool on)
{
    SetBit(Mask, bit, on);
    if (AutoSave)
        ProfileWriteString(SettingsSection, ShowMaskKey, IntToString(static_cast<int>(Mask)));
}

void TD2SharedShowParams::ReadFrom(TBaseStream& stream)
{
    SkipSection(stream);
    *this = {stream.ReadCardinal(), false};
}

void TD2SharedShowParams::WriteTo(TBaseStream& stream) const
{
    WriteEmptySection(stream);
    stream.WriteCardinal(Mask);
}

void TD2IndividualShowParams::Show(TScale scale, bool on)
{
    SetBit(ShowMask, scale, on);
    SaveChanged();
}

void TD2IndividualShowParams::ReadFrom(TBaseStream& stream)
{
    SkipSection(stream);
    ShowMask = stream.ReadCardinal();
    for (TSpectralUnit* unit : {&HorzSpectrumUnits, &VertSpectrumUnits, &HorzFIDUnits, &VertFIDUnits,
                                &HorzCalcSpectrumUnits, &VertCalcSpectrumUnits})
        *unit = stream.ReadValue<TSpectralUnit>();
    ScalePosition = stream.ReadByte();
    StructurePosition = stream.ReadByte();
}

void TD2IndividualShowParams::WriteTo(TBaseStream& stream) const
{
    WriteEmptySection(stream);
    stream.WriteCardinal(ShowMask);
    for (const TSpectralUnit unit : {HorzSpectrumUnits, VertSpectrumUnits, HorzFIDUnits, VertFIDUnits,
                                     HorzCalcSpectrumUnits, VertCalcSpectrumUnits})
        stream.WriteValue(unit);
    stream.WriteByte(ScalePosition);
    stream.WriteByte(StructurePosition);
}

std::vector<TD2RegistryParam> TD2IndividualShowParams::RegisterParams()
{
    return {
        {"Show Mask", &ShowMask},
        {"Horz Spectrum Units", ByteOf(HorzSpectrumUnits)},
        {"Vert Spectrum Units", ByteOf(VertSpectrumUnits)},
        {"Horz FID Units", ByteOf(HorzFIDUnits)},
        {"Horz FID Units", ByteOf(VertFIDUnits)}, // Both time axes share one preference.
        {"Horz Calc Spectrum Units", ByteOf(HorzCalcSpectrumUnits)},
        {"Vert Calc Spectrum Units", ByteOf(VertCalcSpectrumUnits)},
        {"Scale Position", &ScalePosition},
        {"Structure Position", &StructurePosition},
    };
}

TD2EnvParams::TD2EnvParams()
{
    ViewColors.fill({.Negative = gui::RGB(255, 0, 0), .Positive = gui::RGB(0, 0, 255)});
}

int TD2EnvParams::LevelCount() const
{
    constexpr int IntensityLevels = 32, MostContours = 255;
    return PlotStyle == TPlotStyle::Intensity ? IntensityLevels : std::clamp(Contours, 1, MostContours);
}

bool TD2EnvParams::SameAs(const TD2EnvParams& other) const
{
    return BackgroundColor == other.BackgroundColor && PlotStyle == other.PlotStyle &&
           LevelCount() == other.LevelCount() && ViewColors == other.ViewColors;
}

void TD2EnvParams::ReadFrom(TBaseStream& stream)
{
    SkipSectionHeader(stream);
    if (EnterSection(stream)) {
        if (EnterSection(stream))
            ReadTracesAndViews(stream);
        for (TGrFontInfo* font : {&ScaleFont, &AtomFont, &NumberFont})
            *font = ReadFont(stream);
        for (TGrPenInfo* pen : {&LabelLinePen, &ScaleLinePen, &CurveLinePen, &BondPen})
            *pen = ReadPen(stream);
        F1LabelUnits = stream.ReadValue<TSpectralUnit>();
        F2LabelUnits = stream.ReadValue<TSpectralUnit>();
    }
    PlotStyle = stream.ReadValue<TPlotStyle>();
    ViewColors[0] = stream.ReadValue<TViewColors>();
    BackgroundColor = stream.ReadCardinal();
    LabelFont = ReadFont(stream);
    stream.ReadBoolean();
}

void TD2EnvParams::ReadTracesAndViews(TBaseStream& stream)
{
    if (EnterSection(stream)) {
        SkipSection(stream);
        Contours = stream.ReadLongInt();
    }
    for (float* share : {&VertCurveWidth, &HorzCurveWidth, &PhaseCurveWidth})
        *share = ReadFiniteSingle(stream);
    const int count = stream.ReadLongInt();
    for (int view = 1; view < count && stream.IsOk(); ++view)
        if (const auto colours = stream.ReadValue<TViewColors>(); view < ViewColorCount)
            ViewColors[view] = colours;
}

void TD2EnvParams::WriteTo(TBaseStream& stream) const
{
    TD2WriteMarker marker(stream);
    marker.BeginRecord(4);
    stream.WriteLongInt(Contours);
    marker.EndSection();

    for (const float share : {VertCurveWidth, HorzCurveWidth, PhaseCurveWidth})
        stream.WriteSingle(share);
    stream.WriteLongInt(ViewColorCount);
    for (int view = 1; view < ViewColorCount; ++view)
        stream.WriteValue(ViewColors[view]);
    marker.EndSection();

    for (const TGrFontInfo* font : {&ScaleFont, &AtomFont, &NumberFont})
        WriteFont(stream, *font);
    for (const TGrPenInfo& pen : {LabelLinePen, ScaleLinePen, CurveLinePen, BondPen})
        WritePen(stream, pen);
    stream.WriteValue(F1LabelUnits);
    stream.WriteValue(F2LabelUnits);
    marker.EndSection();

    stream.WriteValue(PlotStyle);
    stream.WriteValue(ViewColors[0]);
    stream.WriteCardinal(BackgroundColor);
    WriteFont(stream, LabelFont);
    stream.WriteBoolean(true);
    marker.EndSection();
}

std::vector<TD2RegistryParam> TD2EnvParams::RegisterParams()
{
    std::vector<TD2RegistryParam> params;
    for (int view = 0; view < ViewColorCount; ++view) {
        params.push_back({"Positive Color " + IntToString(view), &ViewColors[view].Positive});
        params.push_back({"Negative Color " + IntToString(view), &ViewColors[view].Negative});
    }
    const std::initializer_list<TD2RegistryParam> others{
        {"Background Color", &BackgroundColor},
        {"Plot Style", ByteOf(PlotStyle)},
        {"Label Font Name", &LabelFont.Face},
        {"Label Font Size", &LabelFont.Size},
        {"Label Color", &LabelFont.Color},
        {"Scale Font Name", &ScaleFont.Face},
        {"Scale Font Size", &ScaleFont.Size},
        {"Scale Color", &ScaleFont.Color},
        {"Atom Font Name", &AtomFont.Face},
        {"Atom Font Style", &AtomFont.Style},
        {"Atom Color", &AtomFont.Color},
        {"Number Font Name", &NumberFont.Face},
        {"Number Font Style", &NumberFont.Style},
        {"Number Color", &NumberFont.Color},
        {"Label Line Width", &LabelLinePen.Width},
        {"Label Line Color", &LabelLinePen.Color},
        {"Scale Line Width", &ScaleLinePen.Width},
        {"Scale Line Color", &ScaleLinePen.Color},
        {"Curve Line Width", &CurveLinePen.Width},
        {"Curve Line Color", &CurveLinePen.Color},
        {"Bond Color", &BondPen.Color},
        {"3D Light Positive", &Colors3D[0]},
        {"3D Dark Positive", &Colors3D[1]},
        {"3D Light Negative", &Colors3D[2]},
        {"3D Dark Negative", &Colors3D[3]},
        {"3D Light Zero", &Colors3D[4]},
        {"3D Dark Zero", &Colors3D[5]},
        {"3D Background", &Colors3D[6]},
        {"F1 Label Units", ByteOf(F1LabelUnits)},
        {"F2 Label Units", ByteOf(F2LabelUnits)},
        {"Vert Curve Width", &VertCurveWidth},
        {"Horz Curve Width", &HorzCurveWidth},
        {"Phase Curve Width", &PhaseCurveWidth},
        {"Contours", &Contours},
    };
    params.insert(params.end(), others);
    return params;
}

void TD2ThresholdParams::SetLowFraction(float fraction)
{
    m_low = ClampedFraction(fraction);
}

void TD2ThresholdParams::SetHighFraction(float fraction)
{
    m_high = ClampedFraction(fraction);
}

void TD2ThresholdParams::ReadFrom(TBaseStream& stream)
{
    SkipSection(stream);
    SetLowFraction(stream.ReadSingle());
    SetHighFraction(stream.ReadSingle());
    stream.ReadBoolean();
    stream.ReadInt16();
}

void TD2ThresholdParams::WriteTo(TBaseStream& stream) const
{
    constexpr int FormerContourCount = 6;
    WriteEmptySection(stream);
    stream.WriteSingle(m_low);
    stream.WriteSingle(m_high);
    stream.WriteBoolean(false);
    stream.WriteInt16(FormerContourCount);
}

} // namespace qor::spectra
