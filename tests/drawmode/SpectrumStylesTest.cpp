#include "drawmode/ToolRig.h"
#include "drawmode/objectspanel/BoundPage.h"
#include "drawmode/objectspanel/ObjectsPanel.h"
#include "drawmode/res/Spectrum1D.rh"
#include "spectra/Samples.h"

namespace qor::drawmode {
namespace {

using namespace graphics;
using namespace spectra;

constexpr COLORREF Red = 0x0000FF, Green = 0x008000;
constexpr int IdPages = 103, SpectrumTab = 1;

class SpectrumStyles : public ToolRig
{
protected:
    /// Selects both, and expects that applying without an edit changes neither.
    static void Select(TGrObjectsPanel& panel, const document::TObjectList& both)
    {
        const auto stored = [&both] { return StoredForm(*both[0]) + StoredForm(*both[1]); };
        const std::string before = stored();
        window::CreateWindowObject(&panel, false);
        panel.SetSelection(both);
        panel.ApplyToObjects(both);
        EXPECT_TRUE(stored() == before);
    }

    static controls::TGrPanelSubDlg& OpenTab(TGrObjectsPanel& panel, int index)
    {
        auto& pages = panel.DlgItem<controls::TGrSubDlgControl>(IdPages);
        pages.SelectPage(index);
        return dynamic_cast<controls::TGrPanelSubDlg&>(*pages.ActivePage());
    }

    static controls::TColorButton& LineColour(TGrObjectsPanel& panel, int firstId)
    {
        return OpenTab(panel, SpectrumTab).DlgItem<controls::TColorButton>(firstId + 2);
    }
};

TEST_F(SpectrumStyles, CurvesKeepWhatDiffersBetweenThem)
{
    TGraphSpectrum &first = AddSampleProtonSpectrum(Picture(), 5), &second = AddSampleProtonSpectrum(Picture(), 5);
    first.Layout();
    second.ReplacePenStyle({7, TLineStyle::Dash, Green}, second.SpectrumPen);
    second.ReplaceFontStyle({21, FontItalic, Green, "Courier New"}, second.LabelFont);
    second.SetRulerFlags(0, RulerFlag::Grid);
    second.SetLabelFlags(LabelFlag::Shown | LabelFlag::WithText | LabelFlag::Beside | LabelFlag::AtPeak);

    TGrObjectsPanel panel(nullptr, nullptr);
    Select(panel, {&first, &second});
    LineColour(panel, IDC_FIRST_LINE).SetColor(Red);
    panel.ApplyToObjects({&first, &second});
    EXPECT_EQ(first.PenStyleAt(first.CurvePens[0])->Info, (TGrPenInfo{2, TLineStyle::Solid, Red}));
    EXPECT_EQ(second.PenStyleAt(second.CurvePens[0])->Info, (TGrPenInfo{7, TLineStyle::Dash, Red}));

    TDrStyleGroup group;
    group.Pen = {4, TLineStyle::Dot, Green};
    panel.LoadGroup(group);
    EXPECT_EQ(LineColour(panel, IDC_FIRST_LINE).GetColor(), Green);
    panel.ApplyToObjects({&first, &second});
    EXPECT_EQ(first.PenStyleAt(first.CurvePens[0])->Info, group.Pen);
    EXPECT_NE(first.RulerFlags(), second.RulerFlags());
}

TEST_F(SpectrumStyles, OnlyLineSpectraWithASolventShareItsPen)
{
    TGrSpectrum &dry = AddSampleCarbonSpectrum(Picture()), &solution = AddSampleCarbonSpectrum(Picture());
    dry.HasKind2 = dry.HasMultiplets = false;
    solution.ShowGrid = solution.ShowMultiplets = true;
    solution.ReplacePenStyle({7, TLineStyle::Dash, Green}, solution.Kind2Pen);
    solution.ReplacePenStyle({.Width = 9}, solution.PenIndex);
    solution.ReplaceFontStyle({21, FontItalic, Green, "Courier New"}, solution.AxisFont);

    TGrObjectsPanel panel(nullptr, nullptr);
    Select(panel, {&dry, &solution});
    EXPECT_EQ(LineColour(panel, IDC_SECOND_LINE).GetColor(), Green);
    LineColour(panel, IDC_SECOND_LINE).SetColor(Red);
    panel.ApplyToObjects({&dry, &solution});
    EXPECT_EQ(solution.GetStyle().Kind2Pen, (TGrPenInfo{7, TLineStyle::Dash, Red}));
    EXPECT_EQ(dry.GetStyle().Kind2Pen, TGrSpectrumStyle{}.Kind2Pen);
}

} // namespace
} // namespace qor::drawmode
