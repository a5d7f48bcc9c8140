// A floating panel with every picker. It prints a line for everything that they report.

#include "controls/Messages.h"
#include "controls/mixed/MixedComboBox.h"
#include "controls/mixed/MixedFontControls.h"
#include "controls/mixed/PenWidthCombos.h"
#include "controls/panels/GrPanel.h"
#include "controls/panels/Pages.h"
#include "controls/pickers/CheckMarkList.h"
#include "controls/pickers/FillControls.h"
#include "controls/pickers/FontControls.h"
#include "controls/pickers/PenCombos.h"
#include "controls/pickers/Previews.h"
#include "controls/popups/FloatListBox.h"
#include "controls/standard/QorEdit.h"
#include "controls/standard/StdControls.h"
#include "controls/values/PanelValueEdits.h"
#include "controls/values/UnitValueEdits.h"
#include "graphics/objects/ArrowStyle.h"
#include "lib/window/Application.h"
#include "molecule/Elements.h"

#include <cstdio>
#include <sstream>

using namespace qor;
using namespace qor::controls;
using namespace qor::graphics;
using namespace qor::gui;
using namespace qor::window;

namespace {

void Say(const auto&... words)
{
    std::ostringstream line;
    ((line << ' ' << words), ...);
    std::puts(line.str().c_str() + 1);
    std::fflush(stdout);
}

class TOption : public TCheckMarkLBItem
{
public:
    TOption(std::string text, bool checked) : m_text(std::move(text)), m_checked(checked) {}

    std::string GetText() const override { return m_text; }
    bool IsChecked() const override { return m_checked; }

    bool ToggleCheck() override
    {
        m_checked = !m_checked;
        Say(m_text, m_checked);
        return true;
    }

private:
    std::string m_text;
    bool m_checked = false;
};

class TPenPage : public TGrPanelSubDlg
{
public:
    TPenPage(TControl* panel, TControl* pages) : TGrPanelSubDlg(panel, pages, "Pen")
    {
        Make<TColorButton>(this, 105).SetColor(MixedColor);
        auto& options = Make<TCheckMarkListBox>(this, 108);
        for (const char* name : {"Mass", "Formula", "Density"})
            options.AddItem(std::make_unique<TOption>(name, *name == 'M'));
        Make<TPanelSysButton>(this, 109, AddToolImageFromResource(2802)).Placement = AlignRight | AlignBottom;
    }

    void ShowValues() override
    {
        TGrArrowInfo arrow{.BodyWidth = 3, .HeadWidth = 10, .HeadHeight = 4};
        m_style.SetStyle(TLineStyle::DashDot);
        m_width.SetWidth(10);
        m_body.ShowStyle(arrow);
        m_head.ShowStyle(arrow);
        m_colour.SetColor(RGB(0, 128, 128));
    }

    void SelectionChanged(int id) override
    {
        TGrArrowInfo arrow;
        m_head.StoreStyle(arrow);
        if (int width = 0; id == m_width.GetId() && m_width.GetWidth(width))
            Say("width", width);
        else if (id == m_colour.GetId())
            Say("colour", m_colour.GetColor());
        else if (id == m_head.GetId())
            Say("head", arrow.HeadWidth, arrow.HeadHeight);
    }

private:
    TPenStyleCombo& m_style = Make<TPenStyleCombo>(this, 101, true);
    TPenWidthCombo& m_width = Make<TPenWidthCombo>(this, 102, true);
    TArrowBodyCombo& m_body = Make<TArrowBodyCombo>(this, 103, true, true);
    TColorButton& m_colour = Make<TColorButton>(this, 104);
    THeadsSizeControl& m_head = Make<THeadsSizeControl>(this, 107, 106);
};

class TFillPage : public TGrPanelSubDlg
{
public:
    TFillPage(TControl* panel, TControl* pages) : TGrPanelSubDlg(panel, pages, "Fill") {}

    void ShowValues() override
    {
        m_kind.SetKind(m_brush.Kind);
        m_colour.SetBrush(m_brush);
        m_pattern.SetBrush(m_brush);
        m_shade.SetBrush(m_brush);
        m_face.ShowFontInfo(m_font);
        m_size.ShowFontInfo(m_font);
        m_style.ShowFontInfo(m_font);
        m_preview.SetFont(m_font);
    }

    void ControlClicked(int id) override { SelectionChanged(id); }

    void SelectionChanged(int id) override
    {
        m_brush.Kind = m_kind.GetKind();
        m_colour.StoreBrush(m_brush);
        m_pattern.StoreBrush(m_brush);
        m_shade.StoreBrush(m_brush);
        m_face.StoreFontInfo(m_font);
        m_size.StoreFontInfo(m_font);
        m_style.StoreFontInfo(m_font);
        ShowValues();
        if (id < m_face.GetId())
            Say("fill", int(m_brush.Kind), int(m_brush.Hatch), int(m_brush.GradientDirection), m_brush.GradientAmount);
        else
            Say("font", m_font.Face, m_font.Size, m_font.Style);
    }

private:
    TGrBrushInfo m_brush{.Kind = TBrushKind::Gradient, .Color = RGB(0, 90, 200), .GradientAmount = 96};
    TGrFontInfo m_font{.Size = 36, .Face = "Times New Roman"};
    TFillStyleControl& m_kind = Make<TFillStyleControl>(this, 101, true);
    TFillPreviewBtn& m_colour = Make<TFillPreviewBtn>(this, 102, true);
    TFillStyleBtn& m_pattern = Make<TFillStyleBtn>(this, 103, true);
    TShadeLevelBtn& m_shade = Make<TShadeLevelBtn>(this, 104, true);
    TFontNameCombo& m_face = Make<TFontNameCombo>(this, 105, true);
    TFontSizeCombo& m_size = Make<TFontSizeCombo>(this, 106, true);
    TFontStyleControl& m_style = Make<TFontStyleControl>(this, 107);
    TFontPreview& m_preview = Make<TFontPreview>(this, 109, 108);
};

class TValuesPage : public TGrPanelSubDlg
{
public:
    TValuesPage(TControl* panel, TControl* pages) : TGrPanelSubDlg(panel, pages, "Values")
    {
        m_length.SetValue(2.5);
        Make<TPnlMixIntValueEdit>(this, 102, 0, 100, 5).SetMixed();
        Make<TIncrValueEdit>(this, 103, 0, 9, 1, true).SetValue(3);
        EnableDlgItem(103, false);
        Make<TDMMixValueEdit>(this, 104, TUnit::Point, 0, 10, true).SetLogicalValue(OwnMarker);
        auto& number = Make<TMultiSystemDigitalEdit>(this, 105, 1, 99, true);
        number.SetStyle(TNumberStyle::UpperRoman);
        number.SetValue(14);
        AddTimeOutGroup();
    }

    void ValueChanged(int id) override
    {
        if (id == m_length.GetId())
            Say("length", m_length.GetValue());
    }

private:
    void AddTimeOutGroup()
    {
        auto& group = Make<TQorPanel>(this);
        group.SetParent(this);
        group.SetPanelStyle(psGroupBox);
        group.SetText("Time-&out");
        group.SetBoundsRect(DlgItem(106).BoundsRect());
        ShowDlgItem(106, false);

        auto& edit = Make<TQorEdit>(&group);
        edit.SetParent(&group);
        edit.SetBounds(10, 20, 70, 21);
        edit.ReadValidator("ValidatorType=2\r\nSuppressFill=TRUE\r\nCanBeEmpty=FALSE\r\nDefType=1\r\n"
                           "MaxValue=300\r\nMinValue=30\r\nDefStep=0\r\nStep=5");
        edit.SetUpDownVisible(true);
        edit.SetText("55");
        edit.OnUpClick = edit.OnExit = [&edit] { Say("seconds", edit.Text()); };
        edit.OnValidatorError = [] { Say("refused"); };
    }

    TDrPnlValueEdit& m_length = Make<TDrPnlValueEdit>(this, 101, TUnit::Centimetre, 0, 20, 0.5f);
};

class TAtomPage : public TGrPanelSubDlg
{
public:
    TAtomPage(TControl* panel, TControl* pages) : TGrPanelSubDlg(panel, pages, "Atom")
    {
        Make<mixed::TFontNameCombo>(this, 101).SelectName("Arial");
        Make<mixed::TFontSizeCombo>(this, 102).ShowSize(20);
        auto& style = Make<mixed::TFontStyleControl>(this, 103);
        style.SetOwnButton(true);
        style.SetStyle(FontBold);
        Make<TMixedColorButton>(this, 104).SetColor(RGB(200, 0, 0));
        const auto* sulfur = molecule::TElementCollection::FindBySymbol("S");
        Make<TMixedComboBox>(this, 105, 8).ShowElement(sulfur, true);
        Make<TMixedComboBox>(this, 106, 8).ShowValence(4, sulfur, true);
        Make<TMixedComboBox>(this, 107, 8).ShowCharge(-1, {}, false);
        m_line.SetMixedItem(true);
        m_line.SetLogicalWidth(5);
        m_carbons.SetValue(MixedCode);
    }

    void Dispatch(TMessage& message) override
    {
        if (message.Msg == WM_VALUEEDITED && int(message.WParam) == m_line.GetId())
            Say("line", m_line.LogicalWidth());
        TGrPanelSubDlg::Dispatch(message);
    }

    void ControlClicked(int id) override
    {
        if (id == m_carbons.GetId())
            Say("carbons", int{m_carbons.GetValue()});
    }

private:
    TOwnPenWidthCombo& m_line = Make<TOwnPenWidthCombo>(this, 108, 300, 40);
    TMixedCheckBox& m_carbons = Make<TMixedCheckBox>(this, 109);
};

class TLoadButton : public TPnlBtnWithList
{
public:
    using TPnlBtnWithList::TPnlBtnWithList;

    void Click() override { ToggleList(); }
    void FillList() override { List->Show({"Normal", "Poster", "Journal"}); }

    void Dispatch(TMessage& message) override
    {
        if (message.Msg == WM_LISTPICK)
            Say("load", message.LParam);
        TPnlBtnWithList::Dispatch(message);
    }
};

class TStylesPanel : public TGrPanel
{
public:
    explicit TStylesPanel(TControl* owner) : TGrPanel(owner, "Panel", PanelStyle::All)
    {
        auto& pages = Make<TGrSubDlgControl>(this, 10);
        pages.AddPage(&Make<TPenPage>(this, &pages));
        pages.AddPage(&Make<TFillPage>(this, &pages));
        pages.AddPage(&Make<TValuesPage>(this, &pages));
        pages.AddPage(&Make<TAtomPage>(this, &pages));
        Make<TLoadButton>(this, 80);
    }

    void SetupControls() override { CheckDlgButton(61, true); }

    void ControlClicked(int id) override
    {
        Say("clicked", id);
        TGrPanel::ControlClicked(id);
    }
};

class TSampleApplication : public TOWLApplication
{
public:
    TSampleApplication() : TOWLApplication("Sample") {}

    void MakeMainWindow() override
    {
        auto& window = Make<TWindow>(nullptr, "Sample");
        window.SetBounds(20, 20, 200, 100);
        SetMainWindow(&window);
    }
};

} // namespace

int main()
{
    const auto application = CreateApplication<TSampleApplication>();
    CreateWindowObject(&Make<TStylesPanel>(application->GetMainWindow()), true);
    application->Run();
    return application->Status;
}
