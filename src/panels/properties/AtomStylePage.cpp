#include "panels/properties/AtomStylePage.h"

#include "chemobjects/panel/PanelAtom.h"
#include "panels/res/Properties.rh"

namespace qor::panels {

using namespace chemobjects;
using namespace controls;
using graphics::MixedMarker;
using gui::Make;

namespace {

constexpr float LargestOffset = 300;
constexpr int ValueLength = 50;
constexpr int None = -1;

/// What the page offers for one label part.
struct TPartFields
{
    const char* Name;
    TFlagState TDisplayFlags::*Show = nullptr;
    int OffsetY = None;
    TFlagState TDisplayFlags::*AfterH = nullptr;
    int OffsetX = None;
};

const TPartFields& FieldsOf(std::optional<int> part)
{
    using Flags = TDisplayFlags;
    static constexpr TPartFields Combination{"Combination"};
    static constexpr TPartFields Parts[LabelPartCount] = {
        {"Atom Symbol", &Flags::ShowSymbol},
        {"Hydrogen", &Flags::ShowHydrogens},
        {"Index", nullptr, LabelOffset::HydrogenIndex},
        {"Valence", &Flags::ShowValence, LabelOffset::Valence, &Flags::ValenceAfterH},
        {"Charge", &Flags::SoftCharge, LabelOffset::Charge, &Flags::ChargeAfterH},
        {"Isotope", &Flags::ShowIsotope, LabelOffset::Isotope},
        {"Numbering", &Flags::ShowNumber, LabelOffset::NumberingY, nullptr, LabelOffset::NumberingX}};
    return part ? Parts[*part] : Combination;
}

} // namespace

TAtomStylePage::TAtomStylePage(TControl* panel, TControl* pages, TPanelActor& actor)
    : TMolStylePage(panel, pages, IDD_ATOM_PAGE, actor), m_selector(Make<TPartSelector>(this, IDC_PARTS, "AtomChars")),
      m_preview(Make<TAtomPreviewWindow>(this, IDC_PREVIEW, actor)),
      m_font(this, IDC_FACE, IDC_FONT_STYLE, IDC_COLOUR, IDC_FONT_SIZE),
      m_value(Make<TMixedComboBox>(this, IDC_VALUE, ValueLength)),
      m_x(this, IDC_FIRST_LENGTH, -LargestOffset, LargestOffset),
      m_y(this, IDC_SECOND_LENGTH, -LargestOffset, LargestOffset), m_show(Make<TMixedCheckBox>(this, IDC_SHOW)),
      m_afterH(Make<TMixedCheckBox>(this, IDC_AFTER_H))
{}

void TAtomStylePage::Show()
{
    const TPartFields& fields = FieldsOf(m_selector.SinglePart());
    SetDlgItemText(IDC_INFO, fields.Name);
    m_font.Show(m_actor.AtomStyle, m_selector.Parts());
    for (const auto& [length, offset] : {std::pair(&m_x, fields.OffsetX), {&m_y, fields.OffsetY}}) {
        ShowItem(length->Edit.GetId(), offset != None);
        if (offset != None)
            length->Show(m_actor.AtomStyle.Offsets[offset]);
    }
    if (fields.Show)
        ShowFlag(m_show, m_actor.Flags.*fields.Show);
    if (fields.AfterH)
        ShowFlag(m_afterH, m_actor.Flags.*fields.AfterH);
    m_afterH.SetVisible(fields.AfterH != nullptr);
    RefreshValueBox();
    m_preview.SetParts(m_selector.Parts());
}

void TAtomStylePage::Store()
{
    const TPartFields& fields = FieldsOf(m_selector.SinglePart());
    m_font.Store(m_actor.AtomStyle, m_selector.Parts());
    for (const auto& [length, offset] : {std::pair(&m_x, fields.OffsetX), {&m_y, fields.OffsetY}})
        if (const auto changed = length->TakeChange(); changed && offset != None)
            m_actor.AtomStyle.Offsets[offset] = *changed;
    if (fields.Show)
        m_actor.Flags.*fields.Show = FlagOf(m_show);
    if (fields.AfterH)
        m_actor.Flags.*fields.AfterH = FlagOf(m_afterH);
    if (ValueBoxApplies())
        StoreValue(static_cast<TLabelPart>(*m_selector.SinglePart()));
    m_preview.SetParts(m_selector.Parts());
}

bool TAtomStylePage::ValueBoxApplies() const
{
    const TEdAtom& atom = m_actor.SampleAtom();
    const auto is = [this](TLabelPart part) { return m_selector.Parts() == PartBit(part); };
    return m_actor.OneAtomSelected && m_selector.SinglePart() && !is(TLabelPart::HydrogenIndex) &&
           (is(TLabelPart::Symbol) || (atom.HasElement() && !atom.IsBendPoint())) &&
           (is(TLabelPart::Numbering) || !atom.HasLabelText());
}

void TAtomStylePage::RefreshValueBox()
{
    const TPartFields& fields = FieldsOf(m_selector.SinglePart());
    const bool isSoft = fields.Show == &TDisplayFlags::SoftCharge;
    m_show.SetText(isSoft ? "Soft" : "Show");
    m_show.SetVisible(isSoft ? m_actor.OneAtomSelected && !m_actor.SampleAtom().HasLabelText()
                             : fields.Show != nullptr);
    ShowItem(IDC_VALUE, ValueBoxApplies());
    if (ValueBoxApplies())
        ShowValue(static_cast<TLabelPart>(*m_selector.SinglePart()));
}

void TAtomStylePage::ShowValue(TLabelPart part)
{
    const TEdAtom& atom = m_actor.SampleAtom();
    switch (part) {
    case TLabelPart::Symbol:
        return m_value.ShowElement(atom.HasElement() ? atom.Element : nullptr, !atom.HasElement());
    case TLabelPart::Hydrogen:
        return m_value.ShowHPosition(atom.HydrogenPosition, atom.HydrogenPosition == THydrogenPosition::Mixed);
    case TLabelPart::Valence:
        return m_value.ShowValence(atom.Valence, atom.Element, atom.Valence == MixedAtomValue);
    case TLabelPart::Charge:
        return m_value.ShowCharge(atom.Charge, atom.Radical, atom.Charge == MixedAtomValue);
    case TLabelPart::Isotope:
        return m_value.ShowIsotope(atom.Isotope, atom.Element->StandardMassNumber(), atom.Isotope == MixedMarker);
    default:
        return m_value.ShowNumber(atom.NumberText, atom.NumberText == MixedNumberText);
    }
}

void TAtomStylePage::StoreValue(TLabelPart part)
{
    TEdAtom& atom = m_actor.SampleAtom();
    switch (part) {
    case TLabelPart::Symbol: {
        const TElement* element = atom.Element;
        if (m_value.StoreElement(element); element && element != atom.Element)
            atom.ChangeElement(*element);
        return;
    }
    case TLabelPart::Hydrogen:
        return m_value.StoreHPosition(atom.HydrogenPosition);
    case TLabelPart::Valence:
        return m_value.StoreValence(atom.Valence);
    case TLabelPart::Charge:
        return m_value.StoreCharge(atom.Charge, atom.Radical);
    case TLabelPart::Isotope:
        return m_value.StoreIsotope(atom.Isotope);
    default:
        return m_value.StoreNumber(atom.NumberText);
    }
}

} // namespace qor::panels
