#include "drawmode/objectspanel/Spectrum1DStyle.h"

#include "drawmode/objectspanel/SpectrumTab.h"
#include "drawmode/res/Spectrum1D.rh"
#include "lib/window/controls/RadioGroup.h"
#include "spectra/oned/GraphSpectrum.h"

#include <algorithm>
#include <numeric>

namespace qor::drawmode {

using namespace graphics;
using gui::TControl;
using spectra::TGraphSpectrum;

namespace {

using TSettings = spectra::TGraphSpectrumStyleInfo;
using TTab = TLineAndTextPage<TSettings>;

struct TNMRSpectrumViewPage : TTab
{
    TNMRSpectrumViewPage(TControl* panel, TControl* pages, const TSettings& settings)
        : TTab(panel, pages, IDD_1D_VIEW_PAGE, settings)
    {
        for (int id = IDC_FIRST_SWITCH;
             const auto field : {&TSettings::LabelsShown, &TSettings::IntegralsShown, &TSettings::Grid,
                                 &TSettings::VerticalAxis, &TSettings::HorizontalAxis})
            BindSwitch(field, id++);
    }
};

class TNMRSpectrumSpecPage : public TTab
{
public:
    TNMRSpectrumSpecPage(TControl* panel, TControl* pages, const TSettings& settings)
        : TTab(panel, pages, IDD_1D_SPECTRUM_PAGE, settings)
    {
        Bind(
            &TSettings::CurvePens, [this](const auto&) { ShowCurves(); }, [this](auto&) { ReadCurve(); });
        Bind(
            &TSettings::SpectrumPen, [](const auto&) {}, [this](auto&) { ReadCurve(); });
        BindText(&TSettings::RulerFont, IDC_TEXT_FONT);
        BindLine(&TSettings::RulerPen, IDC_SECOND_LINE);
    }

    void SelectionChanged(int id) override
    {
        if (id == IDC_LINE_NUMBER && m_numbers.ItemIndex() >= 0) {
            ReadCurve();
            m_shownCurve = m_numbers.ItemIndex();
            m_curve.Show(*ShownPen());
        }
        TTab::SelectionChanged(id);
    }

private:
    /// Null when the spectra have no pen at all.
    TGrPenInfo* ShownPen()
    {
        if (m_shownCurve < std::ssize(Info.CurvePens))
            return &Info.CurvePens[m_shownCurve];
        return Info.SpectrumPen ? &*Info.SpectrumPen : nullptr;
    }

    void ShowCurves()
    {
        m_numbers.ClearItems();
        for (std::size_t number = 1; number <= Info.CurvePens.size(); ++number)
            m_numbers.AddString(std::to_string(number));
        if (m_shownCurve >= std::ssize(Info.CurvePens))
            m_shownCurve = 0;
        m_numbers.SetItemIndex(m_shownCurve);
        m_curve.Show(ShownPen() ? *ShownPen() : MixedPenInfo);
    }

    void ReadCurve()
    {
        if (TGrPenInfo* pen = ShownPen())
            m_curve.Read(*pen);
    }

    controls::TPnlComboBox& m_numbers = gui::Make<controls::TPnlComboBox>(this, IDC_LINE_NUMBER, 0);
    TLineControls& m_curve = MakeLine(IDC_FIRST_LINE);
    int m_shownCurve = 0;
};

class TNMRSpectrumLabelsPage : public TTab
{
public:
    TNMRSpectrumLabelsPage(TControl* panel, TControl* pages, const TSettings& settings)
        : TTab(panel, pages, IDD_1D_LABELS_PAGE, settings)
    {
        BindText(&TSettings::LabelFont, IDC_LABELS_FONT);
        BindRadios(&TSettings::LabelAnchor, IDC_FIRST_POSITION, IDC_MIXED_POSITION);
        BindRadios(&TSettings::LabelMode, IDC_FIRST_ORIENTATION, IDC_MIXED_ORIENTATION);
    }

private:
    /// One button for each value, and a last one for "Mixed".
    template <typename Choice>
    void BindRadios(Choice TSettings::*field, int firstId, int mixedId)
    {
        const int mixed = mixedId - firstId;
        std::vector<int> ids(mixed + 1);
        std::iota(ids.begin(), ids.end(), firstId);
        const auto group = std::make_shared<window::TRadioGroup>(this, ids);
        Bind(
            field, [=](Choice choice) { group->SetSelection(std::min(static_cast<int>(choice), mixed)); },
            [=](Choice& choice) {
                const int chosen = group->GetSelection();
                choice = chosen >= 0 && chosen < mixed ? static_cast<Choice>(chosen) : Choice::Mixed;
            });
    }
};

struct TNMRSpectrumIntegralsPage : TTab
{
    TNMRSpectrumIntegralsPage(TControl* panel, TControl* pages, const TSettings& settings)
        : TTab(panel, pages, IDD_1D_INTEGRALS_PAGE, settings)
    {
        BindLine(&TSettings::IntegralPen, IDC_FIRST_LINE);
        BindText(&TSettings::IntegralFont, IDC_TEXT_FONT);
    }
};

using TNMRSpectrumPage = TSpectrumTabs<TSettings, TNMRSpectrumViewPage, TNMRSpectrumSpecPage, TNMRSpectrumLabelsPage,
                                       TNMRSpectrumIntegralsPage>;

} // namespace

TNMRSpectrumStyle::TNMRSpectrumStyle() : TGraphObjectStyle(TOPIC_1D_SPECTRUM) {}

bool TNMRSpectrumStyle::ServesTypeCode(TObjectType typeCode) const
{
    return typeCode == TObjectType::Spectrum || typeCode == TObjectType::SpectrumVariant;
}

void TNMRSpectrumStyle::CollectFrom(const TGraphObject& object)
{
    if (const auto* spectrum = dynamic_cast<const TGraphSpectrum*>(&object))
        m_settings.CollectFrom(*spectrum);
}

void TNMRSpectrumStyle::ApplyTo(TGraphObject& object) const
{
    if (auto* spectrum = dynamic_cast<TGraphSpectrum*>(&object))
        m_settings.ApplyTo(*spectrum);
}

void TNMRSpectrumStyle::GetPen(std::optional<TGrPenInfo>& pen) const
{
    if (m_settings.SpectrumPen && (pen || m_settings.CurvePens.empty()))
        MergeInto(pen, *m_settings.SpectrumPen);
    if (!m_settings.CurvePens.empty())
        MergeInto(pen, m_settings.CurvePens.front());
}

void TNMRSpectrumStyle::GetFont(std::optional<TGrFontInfo>& font) const
{
    if (m_settings.LabelFont)
        MergeInto(font, *m_settings.LabelFont);
}

void TNMRSpectrumStyle::SetPen(const TGrPenInfo& pen)
{
    if (m_settings.SpectrumPen)
        ApplyPenInfo(*m_settings.SpectrumPen, pen);
    if (!m_settings.CurvePens.empty())
        ApplyPenInfo(m_settings.CurvePens.front(), pen);
}

void TNMRSpectrumStyle::SetFont(const TGrFontInfo& font)
{
    if (m_settings.LabelFont)
        ApplyFontInfo(*m_settings.LabelFont, font);
}

controls::TGrSubDlgControl* TNMRSpectrumStyle::CreatePage(TControl* panel, const TRect& bounds)
{
    return &gui::Make<TNMRSpectrumPage>(panel, bounds, m_settings);
}

void TNMRSpectrumStyle::ReadFromPage(TPageControl& page)
{
    static_cast<TNMRSpectrumPage&>(page).ReadInto(m_settings);
}

void TNMRSpectrumStyle::UpdatePage(TPageControl& page) const
{
    static_cast<TNMRSpectrumPage&>(page).ShowSettings(m_settings);
}

void TNMRSpectrumStyle::TakeGroup(const TDrStyleGroup& group)
{
    if (group.Pen)
        SetPen(*group.Pen);
    if (group.Font && m_settings.LabelFont)
        m_settings.LabelFont = group.Font;
}

void TNMRSpectrumStyle::StoreInto(TDrStyleGroup& group) const
{
    GetPen(group.Pen);
    GetFont(group.Font);
}

} // namespace qor::drawmode
