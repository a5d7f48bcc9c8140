#include "drawmode/objectspanel/Spectrum2DPages.h"

#include "controls/mixed/PenWidthCombos.h"
#include "controls/values/PanelValueEdits.h"
#include "drawmode/objectspanel/BoundPage.h"
#include "graphics/units/Units.h"

#include <algorithm>

namespace qor::drawmode {

using namespace controls;
using namespace graphics;
using namespace gui;
using namespace spectra;
using TSettings = TD2NMRSpectrumPage::TSettings;

namespace {

template <typename Value>
struct TChoice
{
    int Command = 0;
    Value Code{};
};

template <typename Code>
bool Matches(Code choice, Code value)
{
    return choice == value;
}

/// The places of the scales are bits, and a stored value may hold more of them than a button does.
bool Matches(std::uint8_t choice, std::uint8_t places)
{
    return (places & choice) == choice;
}

/// A row of buttons of which one is down.
template <typename Value>
class TD2ToolsControl : public TToolsControl
{
public:
    TD2ToolsControl(TControl* page, int id, int toolBar, std::span<const TChoice<Value>> choices)
        : TToolsControl(page, id, toolBar), m_choices(choices)
    {}

    Value GetValue() const { return m_value; }

    void SetValue(Value value)
    {
        m_value = value;
        for (const auto& [command, code] : m_choices)
            ToolBar.CheckTool(command, Matches(code, value));
    }

    void ToolClicked(int command) override
    {
        if (const auto choice = std::ranges::find(m_choices, command, &TChoice<Value>::Command);
            choice != m_choices.end()) {
            SetValue(choice->Code);
            NotifyParent(NotifyClicked);
        }
    }

private:
    std::span<const TChoice<Value>> m_choices;
    Value m_value{};
};

constexpr std::array<TChoice<TSpectralUnit>, 3> UnitChoices{
    {{CM_UNIT_PPM, TSpectralUnit::Ppm}, {CM_UNIT_HERTZ, TSpectralUnit::Hertz}, {CM_UNIT_MIXED, TSpectralUnit::Mixed}}};

constexpr std::array<TChoice<TPlotStyle>, 4> PlotChoices{{{CM_PLOT_INTENSITY, TPlotStyle::Intensity},
                                                          {CM_PLOT_CONTOURS, TPlotStyle::Contours},
                                                          {CM_PLOT_GRADED, TPlotStyle::GradedContours},
                                                          {CM_PLOT_MIXED, TPlotStyle::Mixed}}};

constexpr std::array<TChoice<std::uint8_t>, 5> PlaceChoices{
    {{CM_SCALES_RIGHT_BOTTOM, ScalePlace::Right | ScalePlace::Bottom},
     {CM_SCALES_RIGHT_TOP, ScalePlace::Right | ScalePlace::Top},
     {CM_SCALES_LEFT_BOTTOM, ScalePlace::Left | ScalePlace::Bottom},
     {CM_SCALES_LEFT_TOP, ScalePlace::Left | ScalePlace::Top},
     {CM_SCALES_MIXED, ScalePlace::Mixed}}};

/// Peak positions can be given in ppm and in hertz only.
struct TD2UnitsControl : TD2ToolsControl<TSpectralUnit>
{
    TD2UnitsControl(TControl* page, int id) : TD2ToolsControl(page, id, IDT_SPECTRAL_UNITS, UnitChoices)
    {
        ToolBar.EnableTool(CM_UNIT_POINTS, false);
        ToolBar.EnableTool(CM_UNIT_SECONDS, false);
    }
};

} // namespace

class TD2Subpage : public TBoundPage<TSettings>
{
protected:
    using TBoundPage::TBoundPage;

    template <typename Value>
    void BindChoice(Value TSettings::*field, TD2ToolsControl<Value>& row)
    {
        Bind(
            field, [&row](Value value) { row.SetValue(value); }, [&row](Value& value) { value = row.GetValue(); });
    }

    void BindPen(TSettings::TPen TSettings::*field, int widthId, int colourId)
    {
        constexpr int WidestLine = 100;
        auto& width = Make<TOwnPenWidthCombo>(this, widthId, LogicalResolution, WidestLine);
        auto& colour = MakeColorButton(colourId);
        width.SetMixedItem(true);
        Bind(
            field,
            [&](const TSettings::TPen& pen) {
                width.SetLogicalWidth(pen.value_or(MixedPenInfo).Width);
                ShowColor(colour, pen);
            },
            [&](TSettings::TPen& pen) {
                if (pen)
                    width.GetLogicalWidth(pen->Width);
                ReadColor(colour, pen);
            });
    }
};

namespace {

class TD2NMRSpectrumSubpage : public TD2Subpage
{
public:
    TD2NMRSpectrumSubpage(TControl* panel, TControl* pages, const TSettings& settings)
        : TD2Subpage(panel, pages, IDD_2D_SPECTRUM_PAGE, settings)
    {
        Bind(
            &TSettings::LevelPens, [this](const auto&) { ShowFirstLevel(); }, [this](auto&) { ReadLevel(); });
        Bind(
            &TSettings::BackgroundPen, [this](const auto& pen) { ShowColor(m_background, pen); },
            [this](auto& pen) { ReadColor(m_background, pen); });
        BindChoice(&TSettings::PlotStyle,
                   Make<TD2ToolsControl<TPlotStyle>>(this, IdPlots, IDT_PLOT_STYLES, PlotChoices));
        Bind(
            &TSettings::Contours,
            [this](int count) {
                // A document may hold more contours than are offered here, and must not lose them to an Apply.
                m_contours.Maximum = std::max(MostContours, count);
                m_contours.SetIntValue(count <= TSettings::MixedContours ? MixedMarker : count);
            },
            [this](int& count) {
                const int typed = m_contours.GetIntValue();
                count = m_contours.IsMixed() ? TSettings::MixedContours : typed;
            });
        BindSwitch(&TSettings::ShowVertTrace, IdF1Trace);
        BindSwitch(&TSettings::ShowHorzTrace, IdF2Trace);
        BindPen(&TSettings::TracePen, IdTraceWidth, IdTraceColour);
    }

    void SelectionChanged(int id) override
    {
        if (id != IdLevel || m_levels.ItemIndex() < 0)
            return;
        ReadLevel();
        ShowLevel(m_levels.ItemIndex());
    }

private:
    static constexpr int IdLevel = 130, IdPositive = 101, IdNegative = 102, IdBackground = 103, IdPlots = 104,
                         IdContours = 105, IdF1Trace = 107, IdF2Trace = 120, IdTraceWidth = 108, IdTraceColour = 109;
    static constexpr int FewestContours = 2, MostContours = 100;

    void ShowFirstLevel()
    {
        m_levels.ClearItems();
        for (int number = 1; number <= ViewColorCount; ++number)
            m_levels.AddString(std::to_string(number));
        m_levels.SetItemIndex(0);
        ShowLevel(0);
    }

    void ShowLevel(int level)
    {
        m_level = level;
        ShowColor(m_positive, Info.LevelPens[level].Positive);
        ShowColor(m_negative, Info.LevelPens[level].Negative);
    }

    void ReadLevel()
    {
        ReadColor(m_positive, Info.LevelPens[m_level].Positive);
        ReadColor(m_negative, Info.LevelPens[m_level].Negative);
    }

    TPnlComboBox& m_levels = Make<TPnlComboBox>(this, IdLevel, 0);
    TColorButton& m_positive = MakeColorButton(IdPositive);
    TColorButton& m_negative = MakeColorButton(IdNegative);
    TColorButton& m_background = MakeColorButton(IdBackground);
    TPnlMixIntValueEdit& m_contours = Make<TPnlMixIntValueEdit>(this, IdContours, FewestContours, MostContours, 1);
    int m_level = 0;
};

class TD2NMRLabelsSubpage : public TD2Subpage
{
public:
    TD2NMRLabelsSubpage(TControl* panel, TControl* pages, const TSettings& settings)
        : TD2Subpage(panel, pages, IDD_2D_LABELS_PAGE, settings)
    {
        BindSwitch(&TSettings::ShowLabels, IdShow);
        for (int id = IdFirstContent;
             const auto field : {&TSettings::ShowF1Position, &TSettings::ShowF2Position, &TSettings::ShowHeight,
                                 &TSettings::ShowVolume, &TSettings::ShowAssignments, &TSettings::ShowAnnotations})
            BindSwitch(field, id++);
        BindChoice(&TSettings::F1LabelUnits, Make<TD2UnitsControl>(this, IdF1Units));
        BindChoice(&TSettings::F2LabelUnits, Make<TD2UnitsControl>(this, IdF2Units));
        BindFont(&TSettings::LabelFont, IdFace, IdSize, IdTextColour);
        BindPen(&TSettings::LabelPen, IdWidth, IdLineColour);
    }

private:
    static constexpr int IdShow = 115, IdFirstContent = 101, IdF1Units = 113, IdF2Units = 114, IdFace = 107,
                         IdSize = 108, IdTextColour = 109, IdWidth = 111, IdLineColour = 112;
};

class TD2NMRScalesSubpage : public TD2Subpage
{
public:
    TD2NMRScalesSubpage(TControl* panel, TControl* pages, const TSettings& settings)
        : TD2Subpage(panel, pages, IDD_2D_SCALES_PAGE, settings)
    {
        BindSwitch(&TSettings::VerticalAxis, IdF1Scale);
        BindSwitch(&TSettings::HorizontalAxis, IdF2Scale);
        BindSwitch(&TSettings::Grid, IdGrid);
        BindChoice(&TSettings::ScalePosition,
                   Make<TD2ToolsControl<std::uint8_t>>(this, IdPlace, IDT_SCALE_PLACES, PlaceChoices));
        BindFont(&TSettings::RulerFont, IdFace, IdSize, IdTextColour);
        BindPen(&TSettings::RulerPen, IdWidth, IdLineColour);
    }

private:
    static constexpr int IdF1Scale = 101, IdF2Scale = 102, IdGrid = 103, IdPlace = 114, IdFace = 104, IdSize = 105,
                         IdTextColour = 106, IdWidth = 108, IdLineColour = 109;
};

} // namespace

TD2NMRSpectrumPage::TD2NMRSpectrumPage(TControl* panel, const TRect& bounds, const TSettings& settings)
    : TObjPageControl(panel, bounds), m_tabs{&AddTab<TD2NMRSpectrumSubpage>(settings),
                                             &AddTab<TD2NMRLabelsSubpage>(settings),
                                             &AddTab<TD2NMRScalesSubpage>(settings)}
{}

void TD2NMRSpectrumPage::ShowSettings(const TSettings& settings)
{
    for (TD2Subpage* tab : m_tabs)
        tab->SetStyle(settings);
}

void TD2NMRSpectrumPage::ReadInto(TSettings& settings)
{
    for (TD2Subpage* tab : m_tabs)
        tab->ReadInto(settings);
}

} // namespace qor::drawmode
