#include "panels/preferences/PrefEditDlg.h"

#include "appbase/files/FileDialogs.h"
#include "controls/panels/DrawItems.h"
#include "controls/values/PanelValueEdits.h"
#include "document/editing/InterfaceCodes.h"
#include "document/editing/ViewPref.h"
#include "panels/res/Preferences.rh"

#include <algorithm>

namespace qor::panels {

using namespace controls;
using namespace document;
using namespace graphics;
using gui::Make;

namespace {

struct TUnitChoice
{
    TUnit Unit;
    const char* Name;
    float Step;

    // From one point to five inches.
    float Minimum() const { return ConvertUnitValue(TUnit::Point, Unit, 1); }
    float Maximum() const { return ConvertUnitValue(TUnit::Inch, Unit, 5); }
};

constexpr TUnitChoice Units[] = {{TUnit::Millimetre, "Millimeters", 1},
                                 {TUnit::Centimetre, "Centimeters", 0.1F},
                                 {TUnit::Inch, "Inches", 0.0625F},
                                 {TUnit::Point, "Points", 1}};

constexpr std::pair<int, TGridMode> GridModes[] = {{IDC_GRID_RECTANGULAR, TGridMode::Rectangular},
                                                   {IDC_GRID_COLUMNS, TGridMode::TriangularColumns},
                                                   {IDC_GRID_ROWS, TGridMode::TriangularRows}};

int IndexOfUnit(TUnit unit)
{
    return static_cast<int>((std::ranges::find(Units, unit, &TUnitChoice::Unit) - Units) % std::ssize(Units));
}

/// Shows how a highlight, which is drawn in XOR, looks on white paper.
struct THilightColorDI : TDlgDrawItem
{
    explicit THilightColorDI(COLORREF colour) : Color(colour) {}

    void DrawContents(TDCPort& port, const TRect& rect) override
    {
        const int middle = (rect.Top + rect.Bottom) / 2;
        port.Brush.SetSolid(WhiteColor);
        port.FillRect(rect.Inflated(-2, -2));
        port.Brush.SetSolid(Color ^ WhiteColor);
        port.FillRect({rect.Left + 4, middle - 1, rect.Right - 4, middle + 2});
    }

    const COLORREF Color;
};

} // namespace

class TGeneralPrefPage : public TFlagsPrefPage<TViewPref>
{
public:
    TGeneralPrefPage(TControl* dialog, TControl* pages, TGraphInterface& editor)
        : TFlagsPrefPage(dialog, pages, "GeneralPrefPage"), m_editor(editor)
    {
        for (const TUnitChoice& unit : Units)
            m_units.AddString(unit.Name);
        std::vector<COLORREF> colours{0xFFFFFF, 0x7F7F7F, 0x7F7FFF, 0x00FFFF, 0xFF00FF, 0xFFFF00, 0x00FF00};
        if (std::ranges::count(colours, ViewPref().HighlightColor) == 0)
            colours.push_back(ViewPref().HighlightColor);
        for (const COLORREF colour : colours)
            m_highlight.AddItem(std::make_unique<THilightColorDI>(colour));
    }

    const TUnitChoice& ChosenUnit() const { return Units[std::max(m_units.ItemIndex(), 0)]; }

    void ShowValues() override
    {
        const TViewPref& pref = ViewPref();
        ShowFlags(pref, Flags);
        CheckDlgButton(IDC_PRINTABLE_AREA, pref.BorderFlags & TViewPref::ShowSheets);
        CheckDlgButton(IDC_PAGE_MARGINS, pref.BorderFlags & TViewPref::ShowMargins);
        for (const auto& [id, mode] : GridModes)
            CheckDlgButton(id, pref.GridMode == mode);
        m_units.SetItemIndex(IndexOfUnit(pref.Units));
        for (int index = 0; index < m_highlight.Count(); ++index)
            if (m_highlight.ItemAt<THilightColorDI>(index)->Color == pref.HighlightColor)
                m_highlight.SetItemIndex(index);
        m_stepX.SetValue(pref.GridStep.X);
        m_stepY.SetValue(pref.GridStep.Y);
        SetDlgItemText(IDC_PRIVATE_FOLDER, pref.PrivateDir);
        SetDlgItemText(IDC_DEFAULT_FOLDER, pref.DefaultDir);
        EnableSteps();
    }

    void SelectionChanged(int id) override
    {
        if (const TUnitChoice& unit = ChosenUnit(); id == IDC_UNITS)
            for (TDrPnlValueEdit* step : {&m_stepX, &m_stepY})
                step->SetUnit(unit.Unit, unit.Minimum(), unit.Maximum(), unit.Step);
    }

    void ControlClicked(int id) override
    {
        if (id == IDC_BROWSE_PRIVATE)
            Browse(IDC_PRIVATE_FOLDER, "Select Private Directory");
        else if (id == IDC_BROWSE_DEFAULT)
            Browse(IDC_DEFAULT_FOLDER, "Select Default Directory");
        EnableSteps();
    }

    bool StoreValues() override
    {
        const TViewPref old = std::exchange(ViewPref(), Read());
        const TViewPref& now = ViewPref();
        if (now.RulerShown != old.RulerShown)
            m_editor.HandleCommand(ifcShowRuler, now.RulerShown, {});
        if (now.PaletteShown != old.PaletteShown)
            m_editor.HandleCommand(ifcShowPaletteLine, now.PaletteShown, {});
        const bool gridChanged = now.GridMode != old.GridMode || now.GridStep != old.GridStep || now.Units != old.Units;
        if (now.BorderFlags != old.BorderFlags || now.GridShown != old.GridShown || (now.GridShown && gridChanged) ||
            now.HighlightColor != old.HighlightColor)
            m_editor.HandleCommand(ifcInvalidateCanvas, {}, {});
        if (now.Units != old.Units)
            m_editor.HandleCommand(ifcInvalidateRulers, true, {});
        return true;
    }

private:
    static constexpr TFlag Flags[] = {
        {IDC_RULER, &TViewPref::RulerShown},         {IDC_PALETTE, &TViewPref::PaletteShown},
        {IDC_GRID_VISIBLE, &TViewPref::GridShown},   {IDC_GRID_SNAP, &TViewPref::SnapToGrid},
        {IDC_KEEP_TOOL, &TViewPref::KeepToolActive}, {IDC_INFO_CURSOR, &TViewPref::InfoCursor}};

    TDrPnlValueEdit& MakeStepEdit(int id)
    {
        const TUnitChoice& unit = Units[IndexOfUnit(ViewPref().Units)];
        return Make<TDrPnlValueEdit>(this, id, unit.Unit, unit.Minimum(), unit.Maximum(), unit.Step);
    }

    std::string FolderIn(int id) const { return DlgItem<gui::TCustomEdit>(id).PathText(); }

    TViewPref Read()
    {
        TViewPref pref = ViewPref();
        ReadFlags(pref, Flags);
        pref.BorderFlags = (IsDlgButtonChecked(IDC_PRINTABLE_AREA) ? TViewPref::ShowSheets : 0) |
                           (IsDlgButtonChecked(IDC_PAGE_MARGINS) ? TViewPref::ShowMargins : 0);
        for (const auto& [id, mode] : GridModes)
            if (IsDlgButtonChecked(id))
                pref.GridMode = mode;
        pref.Units = ChosenUnit().Unit;
        m_stepX.GetValueTo(pref.GridStep.X);
        m_stepY.GetValueTo(pref.GridStep.Y);
        if (const auto* highlight = m_highlight.ItemAt<THilightColorDI>(m_highlight.ItemIndex()))
            pref.HighlightColor = highlight->Color;
        pref.PrivateDir = FolderIn(IDC_PRIVATE_FOLDER);
        pref.DefaultDir = FolderIn(IDC_DEFAULT_FOLDER);
        return pref;
    }

    void Browse(int id, const char* title)
    {
        if (std::string folder = FolderIn(id); appbase::SelectFolder(OwnerDialog, folder, title))
            SetDlgItemText(id, folder);
    }

    void EnableSteps()
    {
        for (const int id : {IDC_STEP_X, IDC_STEP_X_LABEL})
            EnableDlgItem(id, !IsDlgButtonChecked(IDC_GRID_COLUMNS));
        for (const int id : {IDC_STEP_Y, IDC_STEP_Y_LABEL})
            EnableDlgItem(id, !IsDlgButtonChecked(IDC_GRID_ROWS));
    }

    TGraphInterface& m_editor;
    window::TOWLComboBox& m_units = *window::BindComboBox(this, IDC_UNITS);
    TPDComboBox& m_highlight = Make<TPDComboBox>(this, IDC_HIGHLIGHT);
    TDrPnlValueEdit& m_stepX = MakeStepEdit(IDC_STEP_X);
    TDrPnlValueEdit& m_stepY = MakeStepEdit(IDC_STEP_Y);
};

TPrefPageControl::TPrefPageControl(TControl* dialog, TGraphInterface& editor)
    : TGrSubDlgControl(dialog, IDC_PREF_PAGES), m_general(Make<TGeneralPrefPage>(dialog, this, editor))
{
    AddPage(&m_general);
    editor.HandleCommand(ifcBroadcast, {}, this);
}

TUnit TPrefPageControl::ChosenUnit() const
{
    return m_general.ChosenUnit().Unit;
}

bool TPrefPageControl::SnapChosen() const
{
    return m_general.IsDlgButtonChecked(IDC_GRID_SNAP);
}

bool TPrefPageControl::StoreAll()
{
    // A page gets its values when it is first selected.
    for (int index = 0; index < PageCount(); ++index) {
        SelectPage(index);
        if (!static_cast<TBasePrefPage*>(Pages()[index])->StoreValues())
            return false;
    }
    return true;
}

TPrefEditDlg::TPrefEditDlg(gui::TComponent* owner, TGraphInterface& editor)
    : TGrModalDialog(owner, "PrefDlg"), m_pages(Make<TPrefPageControl>(this, editor))
{
    HelpContext = TOPIC_PREFERENCES;
}

void TPrefEditDlg::idOK()
{
    if (m_pages.StoreAll())
        TGrModalDialog::idOK();
}

} // namespace qor::panels
