#include "drawmode/objectspanel/LineSpectrumStyle.h"

#include "drawmode/objectspanel/SpectrumTab.h"
#include "drawmode/res/Spectrum1D.rh"
#include "lib/core/ResourceStrings.h"

namespace qor::drawmode {

using namespace graphics;
using gui::TControl;
using spectra::TGrSpectrum;
using spectra::TTriState;

namespace {

using TSettings = TLineSpectrumSettings;
using TTab = TLineAndTextPage<TSettings>;

/// In the order of their boxes.
constexpr std::array Switches{&TSettings::Grid,       &TSettings::Labels,       &TSettings::Integral,
                              &TSettings::Multiplets, &TSettings::VerticalAxis, &TSettings::HorizontalAxis};

struct TGrSpectrumViewPage : TTab
{
    TGrSpectrumViewPage(TControl* panel, TControl* pages, const TSettings& settings)
        : TTab(panel, pages, IDD_LINES_VIEW_PAGE, settings)
    {
        for (int id = IDC_FIRST_SWITCH; const auto field : Switches)
            BindSwitch(field, id++);
    }

    void ShowValues() override
    {
        TTab::ShowValues();
        ShowDlgItem(IDC_CONFIDENCE_LIMITS, Info.Multiplets != TTriState::Absent);
    }
};

class TGrSpectrumSpecPage : public TTab
{
public:
    TGrSpectrumSpecPage(TControl* panel, TControl* pages, const TSettings& settings)
        : TTab(panel, pages, IDD_LINES_SPECTRUM_PAGE, settings)
    {
        BindLine(&TSettings::MainPen, IDC_FIRST_LINE);
        BindText(&TSettings::LabelFont, IDC_TEXT_FONT);
    }

    void ShowValues() override
    {
        m_solvent.Offered = m_overlapped.Offered = Info.HasExtraLines;
        for (const int id : {IDC_SOLVENT_LABEL, IDC_OVERLAPPED_LABEL})
            ShowDlgItem(id, Info.HasExtraLines);
        TTab::ShowValues();
    }

private:
    TLineControls& m_solvent = BindLine(&TSettings::Kind2Pen, IDC_SECOND_LINE);
    TLineControls& m_overlapped = BindLine(&TSettings::Kind3Pen, IDC_THIRD_LINE);
};

struct TGrSpectrumScalePage : TTab
{
    TGrSpectrumScalePage(TControl* panel, TControl* pages, const TSettings& settings)
        : TTab(panel, pages, IDD_LINES_SCALE_PAGE, settings)
    {
        BindLine(&TSettings::AxisPen, IDC_FIRST_LINE);
        BindText(&TSettings::AxisFont, IDC_TEXT_FONT);
    }
};

using TGrSpectrumPage = TSpectrumTabs<TSettings, TGrSpectrumViewPage, TGrSpectrumSpecPage, TGrSpectrumScalePage>;

void MergeSettings(TSettings& all, const TSettings& own)
{
    for (const auto pen :
         {&TSettings::MainPen, &TSettings::AxisPen, &TSettings::LabelPen, &TSettings::GridPen, &TSettings::IntegralPen})
        MergePenInfo(all.*pen, own.*pen);
    for (const auto font : {&TSettings::LabelFont, &TSettings::AxisFont})
        MergeFontInfo(all.*font, own.*font);
    for (const auto state : Switches)
        if (own.*state != TTriState::Absent)
            CollectTriState(all.*state, own.*state == TTriState::On);
    if (!own.HasExtraLines)
        return;
    for (const auto pen : {&TSettings::Kind2Pen, &TSettings::Kind3Pen}) {
        if (!all.HasExtraLines)
            all.*pen = own.*pen;
        MergePenInfo(all.*pen, own.*pen);
    }
    all.HasExtraLines = true;
}

} // namespace

TObjSpectrumStyle::TObjSpectrumStyle() : TGraphObjectStyle(TOPIC_LINE_SPECTRUM) {}

bool TObjSpectrumStyle::ServesTypeCode(TObjectType typeCode) const
{
    return typeCode == TObjectType::NMRSpectrum;
}

std::string TObjSpectrumStyle::PageCaption() const
{
    return core::LoadStringRes(IDS_LINE_SPECTRUM_PAGE);
}

void TObjSpectrumStyle::CollectFrom(const TGraphObject& object)
{
    const auto* spectrum = dynamic_cast<const TGrSpectrum*>(&object);
    if (!spectrum)
        return;
    TSettings own{spectrum->GetStyle(), true, spectrum->HasKind2};
    if (!spectrum->HasMultiplets)
        own.Multiplets = TTriState::Absent;
    if (m_settings.Collected)
        MergeSettings(m_settings, own);
    else
        m_settings = own;
}

void TObjSpectrumStyle::ApplyTo(TGraphObject& object) const
{
    auto* spectrum = dynamic_cast<TGrSpectrum*>(&object);
    if (!spectrum || !m_settings.Collected)
        return;
    spectra::TGrSpectrumStyle style = m_settings;
    if (!spectrum->HasKind2)
        style.Kind2Pen = style.Kind3Pen = MixedPenInfo;
    if (!spectrum->HasMultiplets)
        style.Multiplets = TTriState::Absent;
    spectrum->ApplyStyle(style);
}

void TObjSpectrumStyle::GetPen(std::optional<TGrPenInfo>& pen) const
{
    if (m_settings.Collected)
        MergeInto(pen, m_settings.MainPen);
}

void TObjSpectrumStyle::GetFont(std::optional<TGrFontInfo>& font) const
{
    if (m_settings.Collected)
        MergeInto(font, m_settings.LabelFont);
}

void TObjSpectrumStyle::SetPen(const TGrPenInfo& pen)
{
    ApplyPenInfo(m_settings.MainPen, pen);
}

void TObjSpectrumStyle::SetFont(const TGrFontInfo& font)
{
    ApplyFontInfo(m_settings.LabelFont, font);
}

controls::TGrSubDlgControl* TObjSpectrumStyle::CreatePage(TControl* panel, const TRect& bounds)
{
    return &gui::Make<TGrSpectrumPage>(panel, bounds, m_settings);
}

void TObjSpectrumStyle::ReadFromPage(TPageControl& page)
{
    static_cast<TGrSpectrumPage&>(page).ReadInto(m_settings);
}

void TObjSpectrumStyle::UpdatePage(TPageControl& page) const
{
    static_cast<TGrSpectrumPage&>(page).ShowSettings(m_settings);
}

void TObjSpectrumStyle::TakeGroup(const TDrStyleGroup& group)
{
    m_settings.MainPen = group.Pen.value_or(m_settings.MainPen);
    m_settings.LabelFont = group.Font.value_or(m_settings.LabelFont);
}

void TObjSpectrumStyle::StoreInto(TDrStyleGroup& group) const
{
    GetPen(group.Pen);
    GetFont(group.Font);
}

} // namespace qor::drawmode
