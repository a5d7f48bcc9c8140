#include "panels/preferences/StructurePrefPages.h"

#include "chemobjects/model/Structures.h"
#include "controls/panels/PanelMessages.h"
#include "controls/pickers/DropDownButtons.h"
#include "controls/pickers/FontControls.h"
#include "controls/pickers/PenCombos.h"
#include "controls/pickers/Previews.h"
#include "document/editing/InterfaceCodes.h"
#include "editor/structure/MolInterfaceCodes.h"
#include "editor/structure/handler/MolHandler.h"
#include "lib/core/Numbers.h"
#include "panels/preferences/PrefEditDlg.h"
#include "panels/properties/StyleFields.h"
#include "panels/res/Preferences.rh"

namespace qor::panels {

using namespace chemobjects;
using namespace controls;
using namespace graphics;
using core::TrueRound;
using gui::Make;

namespace {

constexpr float LongestLength = 1000;

/// Brings the edit into another unit, and `length` up to date with it, without the rounding of the old unit.
void SyncLength(TLengthField& field, int& length, TUnit unit)
{
    length = field.TakeChange().value_or(length);
    field.Edit.ChangeUnit(unit);
    field.Show(length);
}

class TMolPrefPage : public TFlagsPrefPage<TMolPref>
{
public:
    TMolPrefPage(TPrefPageControl& pages, editor::TMolHandler& handler)
        : TFlagsPrefPage(pages.Parent(), &pages, IDD_STRUCTURE_PREFS), m_pages(pages), m_handler(handler)
    {}

    void ShowValues() override
    {
        ShowFlags(m_pref, Flags);
        CheckDlgButton(IDC_ACTION_CENTRE, !m_pref.HideActionCentre);
        m_length.Show(m_pref.BondLength);
        m_whiteSpace.Show(m_pref.CrossingWhiteSpace);
        m_delay.SetValue(static_cast<float>(m_pref.AnimateDelay) / Second);
        m_numberingColour.SetColor(m_pref.NumberingColor);
        m_shown = true;
        Activated();
    }

    void Activated() override
    {
        if (!m_shown)
            return;
        SyncLength(m_length, m_pref.BondLength, m_pages.ChosenUnit());
        SyncLength(m_whiteSpace, m_pref.CrossingWhiteSpace, m_pages.ChosenUnit());
        for (const int id : {IDC_FIXED_ANGLE, IDC_FIXED_LENGTH})
            EnableDlgItem(id, !m_pages.SnapChosen());
    }

    bool StoreValues() override
    {
        Activated();
        ReadFlags(m_pref, Flags);
        m_pref.HideActionCentre = !IsDlgButtonChecked(IDC_ACTION_CENTRE);
        m_delay.AcceptTypedText();
        m_pref.AnimateDelay = TrueRound(m_delay.GetValue() * Second);
        m_pref.NumberingColor = m_numberingColour.GetColor();

        const TMolPref old = std::exchange(MolPref, m_pref);
        if (MolPref.BondLength != old.BondLength)
            CurrentBondLength.Length = MolPref.BondLength;
        if (MolPref.CrossingsEnabled != old.CrossingsEnabled || MolPref.CrossingWhiteSpace != old.CrossingWhiteSpace)
            ApplyCrossings();
        if (MolPref != old)
            m_handler.EditHandler().SendInterfaceCommand(document::ifcInvalidateCanvas, {}, true);
        if (MolPref.SelectGraphics != old.SelectGraphics && m_handler.EditHandler().ActiveHandler() == &m_handler)
            m_handler.SendInterfaceCommand(editor::micUpdateCommandStates);
        return true;
    }

private:
    static constexpr float Second = 1000;
    static constexpr TFlag Flags[] = {
        {IDC_FIXED_ANGLE, &TMolPref::FixedBondAngle},        {IDC_FIXED_LENGTH, &TMolPref::FixedBondLength},
        {IDC_SWITCH_TO_3D, &TMolPref::SwitchTo3DRotation},   {IDC_ADD_HYDROGENS, &TMolPref::AddHydrogens},
        {IDC_TEMPLATE_SHADOW, &TMolPref::TemplateShadow},    {IDC_HIDDEN_ATOMS, &TMolPref::ShowHiddenAtoms},
        {IDC_CROSSINGS, &TMolPref::CrossingsEnabled},        {IDC_PROPORTIONAL, &TMolPref::ProportionalResize},
        {IDC_WIREFRAME, &TMolPref::WireframeRotation},       {IDC_SELECT_GRAPHICS, &TMolPref::SelectGraphics},
        {IDC_STEREO_ON_CLEAN, &TMolPref::KeepStereoOnClean}, {IDC_STEREO_ON_FLIPS, &TMolPref::KeepStereoOnFlips}};

    void ApplyCrossings() const
    {
        if (auto* style = static_cast<TIntersectStyle*>(m_handler.Picture().FindEqualStyle(TIntersectStyle()))) {
            style->Enabled = MolPref.CrossingsEnabled;
            style->WhiteSpace = MolPref.CrossingWhiteSpace;
        }
        for (TEdMol* structure : AllStructuresOf(m_handler.Picture()))
            structure->RecomputeLayout();
        editor::CrossingsDue = true;
    }

    TPrefPageControl& m_pages;
    editor::TMolHandler& m_handler;
    TMolPref m_pref = MolPref;
    TLengthField m_length{this, IDC_STANDARD_LENGTH, 1, LongestLength};
    TLengthField m_whiteSpace{Make<TDMAccurateValueEdit>(this, IDC_WHITE_SPACE, TUnit::Point, 0.5F, 20.0F, true)};
    TIncrValueEdit& m_delay = Make<TIncrValueEdit>(this, IDC_ANIMATE_DELAY, 1.0F, 30.0F, 1.0F, true);
    TColorButton& m_numberingColour = Make<TColorButton>(this, IDC_NUMBERING_COLOUR);
    bool m_shown = false;
};

class TReactPrefPage : public TBasePrefPage
{
public:
    explicit TReactPrefPage(TPrefPageControl& pages)
        : TBasePrefPage(pages.Parent(), &pages, IDD_REACTION_PREFS), m_pages(pages)
    {}

    void ShowValues() override
    {
        m_face.ShowFontInfo(m_pref.PlusFont);
        m_size.ShowFontInfo(m_pref.PlusFont);
        m_plusColour.SetColor(m_pref.PlusFont.Color);
        for (const auto& [id, bit] : StyleBits)
            CheckDlgButton(id, m_pref.PlusFont.Style & bit);
        m_penStyle.SetStyle(m_pref.Pen.Style);
        m_penWidth.SetWidth(TrueRound(m_pref.Pen.Width * QuarterPointsPerUnit));
        m_penColour.SetColor(m_pref.Pen.Color);
        m_body.ShowStyle(m_pref.Arrow);
        ShowHead();
        m_length.Show(m_pref.ArrowLength);
        m_shown = true;
        Activated();
    }

    void Activated() override
    {
        if (m_shown)
            SyncLength(m_length, m_pref.ArrowLength, m_pages.ChosenUnit());
    }

    void SelectionChanged(int id) override
    {
        if (int width = 0; id == IDC_ARROW_WIDTH && m_penWidth.GetWidth(width)) {
            m_pref.Pen.Width = TrueRound(width / QuarterPointsPerUnit);
        } else if (id == IDC_HEAD) {
            m_head.StoreStyle(m_pref.Arrow);
            ShowHead();
        }
    }

    void Dispatch(gui::TMessage& message) override
    {
        if (message.Msg == WM_VALUEEDITED && m_shown && !OwnerDialog->IsDestroying())
            ReadHeadEdits();
        else
            TBasePrefPage::Dispatch(message);
    }

    bool StoreValues() override
    {
        Activated();
        ReadHeadEdits();
        m_face.StoreFontInfo(m_pref.PlusFont);
        m_size.StoreFontInfo(m_pref.PlusFont);
        m_pref.PlusFont.Color = m_plusColour.GetColor();
        for (const auto& [id, bit] : StyleBits)
            m_pref.PlusFont.Style = (m_pref.PlusFont.Style & ~bit) | (IsDlgButtonChecked(id) ? bit : 0);
        m_penStyle.GetStyle(m_pref.Pen.Style);
        m_pref.Pen.Color = m_penColour.GetColor();
        m_body.StoreStyle(m_pref.Arrow);
        ReactPref = m_pref;
        return true;
    }

private:
    static constexpr double QuarterPointsPerUnit = 288.0 / LogicalResolution;
    static constexpr std::pair<int, std::uint16_t> StyleBits[] = {{IDC_PLUS_BOLD, FontBold},
                                                                  {IDC_PLUS_ITALIC, FontItalic}};

    TIncrValueEdit& MakeHeadEdit(int id) { return Make<TIncrValueEdit>(this, id, 1.0F, 99.0F, 1.0F, true); }

    void ShowHead()
    {
        m_head.ShowStyle(m_pref.Arrow);
        m_headWidth.SetValue(static_cast<float>(m_pref.Arrow.HeadWidth));
        m_headHeight.SetValue(static_cast<float>(m_pref.Arrow.HeadHeight));
    }

    void ReadHeadEdits()
    {
        m_headWidth.AcceptTypedText();
        m_headHeight.AcceptTypedText();
        m_pref.Arrow.HeadWidth = TrueRound(m_headWidth.GetValue());
        m_pref.Arrow.HeadHeight = TrueRound(m_headHeight.GetValue());
        m_head.ShowStyle(m_pref.Arrow);
    }

    TPrefPageControl& m_pages;
    TReactPref m_pref = ReactPref;
    TFontNameCombo& m_face = Make<TFontNameCombo>(this, IDC_PLUS_FACE, false);
    TFontSizeCombo& m_size = Make<TFontSizeCombo>(this, IDC_PLUS_SIZE, false);
    TColorButton& m_plusColour = Make<TColorButton>(this, IDC_PLUS_COLOUR);
    TPenStyleCombo& m_penStyle = Make<TPenStyleCombo>(this, IDC_ARROW_STYLE, false);
    TPenWidthCombo& m_penWidth = Make<TPenWidthCombo>(this, IDC_ARROW_WIDTH, false);
    TColorButton& m_penColour = Make<TColorButton>(this, IDC_ARROW_COLOUR);
    TArrowBodyCombo& m_body = Make<TArrowBodyCombo>(this, IDC_ARROW_BODY, false, false);
    THeadsSizeControl& m_head = Make<THeadsSizeControl>(this, IDC_HEAD, IDC_HEAD_FRAME);
    TIncrValueEdit& m_headWidth = MakeHeadEdit(IDC_HEAD_WIDTH);
    TIncrValueEdit& m_headHeight = MakeHeadEdit(IDC_HEAD_HEIGHT);
    TLengthField m_length{this, IDC_ARROW_LENGTH, 1, LongestLength};
    bool m_shown = false;
};

} // namespace

void AddStructurePrefPages(TPrefPageControl& pages, editor::TMolHandler& handler)
{
    pages.AddPage(&Make<TMolPrefPage>(pages, handler));
    pages.AddPage(&Make<TReactPrefPage>(pages));
}

} // namespace qor::panels
