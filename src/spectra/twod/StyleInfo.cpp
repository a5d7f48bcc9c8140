#include "spectra/twod/StyleInfo.h"

#include "spectra/twod/GraphSpectrum.h"

namespace qor::spectra {

using namespace graphics;

namespace {

using TInfo = TD2GraphSpectrumStyleInfo;

constexpr std::array<std::pair<TTriState TInfo::*, TSharedShow>, 7> LabelSwitches{{
    {&TInfo::ShowLabels, TSharedShow::Labels},
    {&TInfo::ShowF1Position, TSharedShow::F1Position},
    {&TInfo::ShowF2Position, TSharedShow::F2Position},
    {&TInfo::ShowHeight, TSharedShow::Height},
    {&TInfo::ShowVolume, TSharedShow::Volume},
    {&TInfo::ShowAssignments, TSharedShow::Assignments},
    {&TInfo::ShowAnnotations, TSharedShow::Annotations},
}};

/// A code is 0 until something is collected.
template <typename Code>
void CollectCode(Code& collected, Code own, Code mixed)
{
    collected = collected == Code{} || collected == own ? own : mixed;
}

template <typename Code>
void ApplyCode(Code& target, Code collected, Code mixed)
{
    if (collected != Code{} && collected != mixed)
        target = collected;
}

void CollectPen(TInfo::TPen& collected, const TGrPenInfo& pen)
{
    if (!collected)
        collected = pen;
    MergePenInfo(*collected, pen);
}

void CollectPen(TInfo::TPen& collected, const TPenStyle* style)
{
    if (style)
        CollectPen(collected, style->Info);
}

void CollectFont(TInfo::TFont& collected, const TFontStyle* style)
{
    if (style && collected)
        MergeFontInfo(*collected, style->Info());
    else if (style)
        collected = style->Info();
}

void ApplyPen(TD2GraphSpectrum& spectrum, int index, const TInfo::TPen& pen)
{
    if (const TPenStyle* style = spectrum.PenStyleAt(index); style && pen) {
        TGrPenInfo info = style->Info;
        ApplyPenInfo(info, *pen);
        spectrum.ReplacePenStyle(info, index);
    }
}

void ApplyFont(TD2GraphSpectrum& spectrum, int index, const TInfo::TFont& font)
{
    if (const TFontStyle* style = spectrum.FontStyleAt(index); style && font) {
        TGrFontInfo info = style->Info();
        ApplyFontInfo(info, *font);
        spectrum.ReplaceFontStyle(info, index);
    }
}

void ApplyColor(COLORREF& colour, const TInfo::TPen& pen)
{
    if (pen && pen->Color != MixedColor)
        colour = pen->Color;
}

/// For a colour that is kept both in a pen of the spectrum and in its preferences.
void ApplyColorPen(TD2GraphSpectrum& spectrum, int index, const TInfo::TPen& pen, COLORREF& colour)
{
    ApplyPen(spectrum, index, pen);
    if (const TPenStyle* style = spectrum.PenStyleAt(index))
        colour = style->Info.Color;
}

void CollectPlot(TInfo& info, const TD2GraphSpectrum& spectrum)
{
    CollectPen(info.LevelPens[0].Negative, spectrum.PenStyleAt(spectrum.LevelPens.Negative));
    CollectPen(info.LevelPens[0].Positive, spectrum.PenStyleAt(spectrum.LevelPens.Positive));
    for (int view = 1; view < ViewColorCount; ++view) {
        CollectPen(info.LevelPens[view].Negative, {.Color = spectrum.Preferences.ViewColors[view].Negative});
        CollectPen(info.LevelPens[view].Positive, {.Color = spectrum.Preferences.ViewColors[view].Positive});
    }
    CollectPen(info.BackgroundPen, spectrum.PenStyleAt(spectrum.BackgroundPen));
    CollectCode(info.PlotStyle, spectrum.Raster.Preferences().PlotStyle, TPlotStyle::Mixed);
    CollectCode(info.Contours, spectrum.Raster.Preferences().Contours, TInfo::MixedContours);

    if (spectrum.VertTrace.HasNodes())
        CollectTriState(info.ShowVertTrace, spectrum.ShowVertTrace);
    if (spectrum.HorzTrace.HasNodes())
        CollectTriState(info.ShowHorzTrace, spectrum.ShowHorzTrace);
    CollectPen(info.TracePen, spectrum.PenStyleAt(spectrum.TracePen));
}

void ApplyPlot(const TInfo& info, TD2GraphSpectrum& spectrum)
{
    TD2EnvParams& preferences = spectrum.Preferences;
    ApplyColorPen(spectrum, spectrum.LevelPens.Negative, info.LevelPens[0].Negative,
                  preferences.ViewColors[0].Negative);
    ApplyColorPen(spectrum, spectrum.LevelPens.Positive, info.LevelPens[0].Positive,
                  preferences.ViewColors[0].Positive);
    for (int view = 1; view < ViewColorCount; ++view) {
        ApplyColor(preferences.ViewColors[view].Negative, info.LevelPens[view].Negative);
        ApplyColor(preferences.ViewColors[view].Positive, info.LevelPens[view].Positive);
    }
    ApplyColorPen(spectrum, spectrum.BackgroundPen, info.BackgroundPen, preferences.BackgroundColor);

    // A file may hold other values for the raster than for the object; those of the raster are the ones seen.
    preferences.PlotStyle = spectrum.Raster.Preferences().PlotStyle;
    preferences.Contours = spectrum.Raster.Preferences().Contours;
    ApplyCode(preferences.PlotStyle, info.PlotStyle, TPlotStyle::Mixed);
    if (info.Contours > TInfo::MixedContours)
        preferences.Contours = info.Contours;

    spectrum.ShowVertTrace = ApplyTriState(info.ShowVertTrace, spectrum.ShowVertTrace);
    spectrum.ShowHorzTrace = ApplyTriState(info.ShowHorzTrace, spectrum.ShowHorzTrace);
    ApplyPen(spectrum, spectrum.TracePen, info.TracePen);
}

void CollectScales(TInfo& info, const TD2GraphSpectrum& spectrum)
{
    CollectTriState(info.Grid, spectrum.Ruler.Has(RulerFlag::Grid));
    CollectTriState(info.VerticalAxis, spectrum.Ruler.Has(RulerFlag::VerticalAxis));
    CollectTriState(info.HorizontalAxis, spectrum.Ruler.Has(RulerFlag::HorizontalAxis));
    CollectCode(info.ScalePosition, spectrum.IndividualShow.ScalePosition, ScalePlace::Mixed);
    CollectPen(info.RulerPen, spectrum.PenStyleAt(spectrum.RulerPen));
    CollectFont(info.RulerFont, spectrum.FontStyleAt(spectrum.RulerFont));
}

void ApplyScales(const TInfo& info, TD2GraphSpectrum& spectrum)
{
    TD2IndividualShowParams& show = spectrum.IndividualShow;
    spectrum.SharedShow.Show(TSharedShow::Grid, ApplyTriState(info.Grid, spectrum.SharedShow.Shows(TSharedShow::Grid)));
    show.Show(TScale::Vertical, ApplyTriState(info.VerticalAxis, show.Shows(TScale::Vertical)));
    show.Show(TScale::Horizontal, ApplyTriState(info.HorizontalAxis, show.Shows(TScale::Horizontal)));
    ApplyCode(show.ScalePosition, info.ScalePosition, ScalePlace::Mixed);
    spectrum.UpdateRulerFlags();
    ApplyPen(spectrum, spectrum.RulerPen, info.RulerPen);
    ApplyFont(spectrum, spectrum.RulerFont, info.RulerFont);
}

void CollectLabels(TInfo& info, const TD2GraphSpectrum& spectrum)
{
    for (const auto& [state, bit] : LabelSwitches)
        CollectTriState(info.*state, spectrum.SharedShow.Shows(bit));
    CollectCode(info.F1LabelUnits, spectrum.Preferences.F1LabelUnits, TSpectralUnit::Mixed);
    CollectCode(info.F2LabelUnits, spectrum.Preferences.F2LabelUnits, TSpectralUnit::Mixed);
    CollectPen(info.LabelPen, spectrum.PenStyleAt(spectrum.LabelPen));
    CollectFont(info.LabelFont, spectrum.FontStyleAt(spectrum.LabelFont));
}

void ApplyLabels(const TInfo& info, TD2GraphSpectrum& spectrum)
{
    TD2EnvParams& preferences = spectrum.Preferences;
    for (const auto& [state, bit] : LabelSwitches)
        spectrum.SharedShow.Show(bit, ApplyTriState(info.*state, spectrum.SharedShow.Shows(bit)));
    ApplyPen(spectrum, spectrum.LabelPen, info.LabelPen);
    if (const TPenStyle* pen = spectrum.PenStyleAt(spectrum.LabelPen))
        preferences.LabelLinePen = pen->Info;
    ApplyFont(spectrum, spectrum.LabelFont, info.LabelFont);
    if (const TFontStyle* font = spectrum.FontStyleAt(spectrum.LabelFont))
        preferences.LabelFont = font->Info();
    ApplyCode(preferences.F1LabelUnits, info.F1LabelUnits, TSpectralUnit::Mixed);
    ApplyCode(preferences.F2LabelUnits, info.F2LabelUnits, TSpectralUnit::Mixed);
    spectrum.Handler.ApplyPreferences(preferences);
    spectrum.ApplyShowSettings();
}

} // namespace

void TD2GraphSpectrumStyleInfo::Collect(const TD2GraphSpectrum& spectrum)
{
    CollectPlot(*this, spectrum);
    CollectScales(*this, spectrum);
    CollectLabels(*this, spectrum);
}

void TD2GraphSpectrumStyleInfo::ApplyTo(TD2GraphSpectrum& spectrum) const
{
    ApplyPlot(*this, spectrum);
    ApplyScales(*this, spectrum);
    ApplyLabels(*this, spectrum);
    spectrum.Raster.SetPreferences(spectrum.Preferences);
}

} // namespace qor::spectra
