#include "panels/properties/CommonStylePage.h"

#include "chemobjects/panel/PanelAtom.h"
#include "lib/core/Numbers.h"
#include "panels/res/Properties.rh"

namespace qor::panels {

using namespace chemobjects;
using namespace controls;
using enum TFlagState;
using graphics::MixedMarker;
using gui::Make;

namespace {

constexpr float ShortestBond = 1, LongestBond = 1000;

TFlagState Inverted(TFlagState flag)
{
    return flag == Mixed ? Mixed : flag == On ? Off : On;
}

} // namespace

TCommonStylePage::TCommonStylePage(TControl* panel, TControl* pages, TPanelActor& actor)
    : TMolStylePage(panel, pages, IDD_COMMON_PAGE, actor), m_allCarbons(Make<TMixedCheckBox>(this, IDC_ALL_CARBONS)),
      m_terminalCarbons(Make<TMixedCheckBox>(this, IDC_TERMINAL_CARBONS)),
      m_hideZeroCharge(Make<TMixedCheckBox>(this, IDC_HIDE_ZERO_CHARGE)),
      m_crossOut(Make<TMixedCheckBox>(this, IDC_CROSS_OUT)),
      m_symbolSize(Make<mixed::TFontSizeCombo>(this, IDC_SYMBOL_SIZE)),
      m_bondLength(this, IDC_BOND_LENGTH, ShortestBond, LongestBond),
      m_font(this, IDC_ALL_FACES, IDC_ALL_FONT_STYLES, IDC_ALL_FONT_COLOURS),
      m_pen(this, IDC_ALL_WIDTHS, IDC_ALL_PEN_COLOURS)
{}

void TCommonStylePage::Show()
{
    ShowFlag(m_allCarbons, m_actor.Flags.ShowAllCarbons);
    ShowFlag(m_terminalCarbons, m_actor.Flags.ShowTerminalCarbons);
    ShowFlag(m_hideZeroCharge, Inverted(m_actor.Flags.ShowZeroCharge));
    ShowFlag(m_crossOut, m_actor.Flags.CrossOutInvalid);
    CarbonFlagsChanged();
    CheckDlgButton(IDC_AUTO_SIZE, m_actor.BondLength.AutoSize);
    m_font.Show(m_actor.AtomStyle, AllLabelParts);
    ShowSizes();
    m_reference = {m_actor.AtomStyle, m_actor.BondStyle, m_actor.BondLength.Length};
}

void TCommonStylePage::ShowSizes()
{
    const int size = m_actor.AtomStyle.Font(TLabelPart::Symbol).Size;
    m_symbolSize.SetMixedItem(size == MixedMarker);
    m_symbolSize.ShowSize(size);
    m_bondLength.Show(m_actor.BondLength.Length);
    m_pen.Show(m_actor.BondStyle, AllBondKinds);
}

void TCommonStylePage::Store()
{
    m_font.Store(m_actor.AtomStyle, AllLabelParts);
    const bool widthChanged = m_pen.Store(m_actor.BondStyle, AllBondKinds);
    m_actor.Flags.ShowAllCarbons = FlagOf(m_allCarbons);
    m_actor.Flags.ShowTerminalCarbons = FlagOf(m_terminalCarbons);
    m_actor.Flags.ShowZeroCharge = Inverted(FlagOf(m_hideZeroCharge));
    m_actor.Flags.CrossOutInvalid = FlagOf(m_crossOut);
    CarbonFlagsChanged();
    m_actor.BondLength.AutoSize = IsDlgButtonChecked(IDC_AUTO_SIZE);
    SizeCalculation(widthChanged);
}

void TCommonStylePage::CarbonFlagsChanged()
{
    TDisplayFlags& flags = m_actor.Flags;
    m_terminalCarbons.SetEnabled(flags.ShowAllCarbons != On);
    if (!m_actor.SampleAtom().HasElement())
        flags.ShowSymbol = Mixed;
    else if (m_actor.SampleAtom().IsCarbon() && flags.ShowAllCarbons != Mixed && flags.ShowTerminalCarbons != Mixed)
        flags.ShowSymbol = flags.ShowAllCarbons == On ? On : flags.ShowTerminalCarbons == On ? Mixed : Off;
}

void TCommonStylePage::SizeCalculation(bool widthChanged)
{
    const int oldSize = m_actor.AtomStyle.Font(TLabelPart::Symbol).Size;
    const int referenceSize = m_reference.Atom.Font(TLabelPart::Symbol).Size;
    int size = oldSize;
    m_symbolSize.GetSize(size);
    const bool sizeChanged = size != oldSize && size != MixedMarker;
    const std::optional<int> length = m_bondLength.TakeChange();
    if (!sizeChanged && !length && !widthChanged)
        return;

    if (m_actor.BondLength.AutoSize && referenceSize != MixedMarker && !widthChanged) {
        const double factor = length ? double(*length) / m_reference.BondLength : double(size) / referenceSize;
        ScaleAtomStyle(factor);
        ScaleBondStyle(factor);
        return ShowSizes();
    }
    if (sizeChanged && referenceSize != MixedMarker)
        ScaleAtomStyle(double(size) / referenceSize);
    else if (sizeChanged)
        m_actor.AtomStyle.Font(TLabelPart::Symbol).Size = size;
    m_actor.BondLength.Length = length.value_or(m_actor.BondLength.Length);
    Show();
}

void TCommonStylePage::ScaleAtomStyle(double factor)
{
    const TAtomStyle scaled = m_reference.Atom.Scaled(factor);
    m_actor.AtomStyle.Offsets = scaled.Offsets;
    for (int part = 0; part < LabelPartCount; ++part)
        m_actor.AtomStyle.Fonts[part].Size = scaled.Fonts[part].Size;
}

void TCommonStylePage::ScaleBondStyle(double factor)
{
    const TBondStyle scaled = m_reference.Bond.Scaled(factor);
    m_actor.BondStyle.Values = scaled.Values;
    for (int kind = 0; kind < BondPenCount; ++kind)
        m_actor.BondStyle.Pens[kind].Width = scaled.Pens[kind].Width;
    m_actor.BondLength.Length = std::max(core::TrueRound(m_reference.BondLength * factor), 1);
}

} // namespace qor::panels
