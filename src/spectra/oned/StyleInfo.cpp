#include "spectra/oned/StyleInfo.h"

#include "spectra/oned/GraphSpectrum.h"
#include "spectra/oned/StyleEdits.h"

#include <algorithm>

namespace qor::spectra {

using namespace graphics;

namespace {

using TInfo = TGraphSpectrumStyleInfo;

constexpr std::array PenRoles{std::pair(&TInfo::SpectrumPen, &TSpectrumData::SpectrumPen),
                              std::pair(&TInfo::LabelPen, &TSpectrumData::LabelPen),
                              std::pair(&TInfo::RulerPen, &TSpectrumData::RulerPen),
                              std::pair(&TInfo::IntegralPen, &TSpectrumData::IntegralPen),
                              std::pair(&TInfo::PenA, &TSpectrumData::PenA),
                              std::pair(&TInfo::PenB, &TSpectrumData::PenB),
                              std::pair(&TInfo::GridPen, &TSpectrumData::GridPen)};
constexpr std::array FontRoles{std::pair(&TInfo::LabelFont, &TSpectrumData::LabelFont),
                               std::pair(&TInfo::IntegralFont, &TSpectrumData::IntegralFont),
                               std::pair(&TInfo::RulerFont, &TSpectrumData::RulerFont)};
constexpr std::array RulerSwitches{std::pair(&TInfo::VerticalAxis, RulerFlag::VerticalAxis),
                                   std::pair(&TInfo::HorizontalAxis, RulerFlag::HorizontalAxis),
                                   std::pair(&TInfo::Grid, RulerFlag::Grid)};

/// A field of the label flags and its value for each choice.
template <std::size_t Count>
struct TChoiceField
{
    std::uint16_t Bits;
    std::array<std::uint16_t, Count> Values;

    template <class Choice>
    void Merge(Choice& choice, std::uint16_t flags) const
    {
        const auto found = std::ranges::find(Values, flags & Bits);
        if (found == Values.end())
            return;
        const auto own = static_cast<Choice>(found - Values.begin());
        choice = choice == Choice::Absent || choice == own ? own : Choice::Mixed;
    }

    std::uint16_t Apply(auto choice, std::uint16_t flags) const
    {
        const auto index = static_cast<std::size_t>(choice);
        return index < Count ? (flags & ~Bits) | Values[index] : flags;
    }
};

constexpr TChoiceField<2> ModeField{LabelFlag::ModeBits, {LabelFlag::Beside, LabelFlag::Vertical}};
constexpr TChoiceField<3> AnchorField{LabelFlag::AnchorBits,
                                      {LabelFlag::AbovePlot, LabelFlag::BelowPlot, LabelFlag::AtPeak}};

/// The switch is on while any of the bits is set; turning it on sets the lowest.
std::uint16_t ApplyFlag(TTriState state, std::uint16_t flags, std::uint16_t bits)
{
    const bool on = (flags & bits) != 0;
    if (ApplyTriState(state, on) == on)
        return flags;
    return on ? flags & ~bits : flags | (bits & -bits);
}

void MergePenRecord(TInfo::TPen& record, const TPenStyle* style)
{
    if (style && record)
        MergePenInfo(*record, style->Info);
    else if (style)
        record = style->Info;
}

void MergeFontRecord(TInfo::TFont& record, const TFontStyle* style)
{
    if (style && record)
        MergeFontInfo(*record, style->Info());
    else if (style)
        record = style->Info();
}

void ApplyStyles(const TInfo& info, TGraphSpectrum& spectrum)
{
    TStyleEdits edits(spectrum);
    for (const auto& [record, index] : PenRoles)
        if (info.*record)
            edits.ApplyPenRecord(spectrum.*index, *(info.*record));
    for (std::size_t curve = 0; curve < std::min(info.CurvePens.size(), spectrum.CurvePens.size()); ++curve)
        edits.ApplyPenRecord(spectrum.CurvePens[curve], info.CurvePens[curve]);
    for (const auto& [record, index] : FontRoles)
        if (info.*record)
            edits.ApplyFontRecord(spectrum.*index, *(info.*record));
    edits.Commit();
}

} // namespace

void TGraphSpectrumStyleInfo::CollectFrom(const TGraphSpectrum& spectrum)
{
    for (const auto& [state, flag] : RulerSwitches)
        CollectTriState(this->*state, spectrum.RulerFlags() & flag);
    if (spectrum.HasLabelsOrRegions()) {
        CollectTriState(LabelsShown, spectrum.LabelFlags() & ShownBits);
        ModeField.Merge(LabelMode, spectrum.LabelFlags());
        AnchorField.Merge(LabelAnchor, spectrum.LabelFlags());
    }
    if (spectrum.HasIntegrals())
        CollectTriState(IntegralsShown, spectrum.IntegralFlags() & IntegralFlag::Shown);
    if (spectrum.HasFWHH())
        CollectTriState(HalfHeightShown, spectrum.FWHHFlags() & ShownBits);

    for (const auto& [record, index] : PenRoles)
        MergePenRecord(this->*record, spectrum.PenStyleAt(spectrum.*index));
    for (const auto& [record, index] : FontRoles)
        MergeFontRecord(this->*record, spectrum.FontStyleAt(spectrum.*index));
    for (std::size_t curve = 0; curve < spectrum.CurvePens.size(); ++curve) {
        const TPenStyle* pen = spectrum.PenStyleAt(spectrum.CurvePens[curve]);
        if (curve == CurvePens.size())
            CurvePens.push_back(pen ? pen->Info : MixedPenInfo);
        else if (pen)
            MergePenInfo(CurvePens[curve], pen->Info);
    }
}

void TGraphSpectrumStyleInfo::ApplyTo(TGraphSpectrum& spectrum) const
{
    ApplyStyles(*this, spectrum);
    if (spectrum.HasLabelsOrRegions()) {
        const std::uint16_t flags = ApplyFlag(LabelsShown, spectrum.LabelFlags(), ShownBits);
        spectrum.SetLabelFlags(AnchorField.Apply(LabelAnchor, ModeField.Apply(LabelMode, flags)));
    }
    if (spectrum.HasIntegrals())
        spectrum.SetIntegralFlags(ApplyFlag(IntegralsShown, spectrum.IntegralFlags(), IntegralFlag::Shown));
    if (spectrum.HasFWHH())
        spectrum.SetFWHHFlags(ApplyFlag(HalfHeightShown, spectrum.FWHHFlags(), ShownBits));

    std::uint16_t ruler = spectrum.RulerFlags();
    for (const auto& [state, flag] : RulerSwitches)
        ruler = ApplyFlag(this->*state, ruler, flag);
    spectrum.SetRulerFlags(spectrum.RulerFlags(), ruler);
}

} // namespace qor::spectra
