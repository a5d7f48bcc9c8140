#include "chemobjects/model/EdAtom.h"

#include "chemobjects/labels/LabelLayout.h"
#include "chemobjects/labels/Shorthand.h"
#include "chemobjects/model/EdMol.h"
#include "chemobjects/model/Plane.h"
#include "chemobjects/panel/PanelActor.h"
#include "graphics/strings/NumberText.h"

#include <algorithm>

namespace qor::chemobjects {

using molecule::TElementCollection;

namespace {

void DropChemistry(TAtomProperties& atom)
{
    atom.LabelText.clear();
    atom.AttachGroup = atom.Charge = atom.Valence = 0;
    atom.ChargeExplicit = atom.ValenceExplicit = atom.ShowMass = false;
    atom.Radical = TRadicalKind::None;
    atom.Isotope = NoIsotope;
}

/// The middle of C=C=C, which would not show as a corner.
bool IsCumulated(const TEdAtom& atom)
{
    return atom.Bonds().size() == 2 &&
           std::ranges::all_of(atom.Bonds(), [](const TEdBond* bond) { return bond->Kind == TBondKind::Double; });
}

} // namespace

TEdAtom::TEdAtom(const TElement& element, float scale, const TAtomStyle& style, TEdMol& structure)
    : TEdObject(structure, scale), m_style(structure.Picture(), style)
{
    Element = &element;
    ShowHydrogens = style.Display.ShowHydrogens;
    ShowValence = style.Display.ShowValence;
    ShowZeroCharge = style.Display.ShowZeroCharge;
    ShowMass = style.Display.ShowIsotope;
    ShowNumber = style.Display.ShowNumbers;
}

TEdAtom::~TEdAtom() = default;

TEdAtom& TEdAtom::CreateCopy(const TEdAtom& source, TEdMol& structure)
{
    TEdAtom& copy =
        structure.AddAtom(std::make_unique<TEdAtom>(*source.Element, source.Scale, source.Style(), structure));
    copy.Assign(source);
    return copy;
}

void TEdAtom::Assign(const TEdAtom& source)
{
    CopyStateFrom(source);
    TAtomProperties::operator=(source);
    MoveTo(source.Point());
    Z = source.Z;
    Monomers = source.Monomers;
    SetStyle(source.Style());
}

void TEdAtom::SetStyle(const TAtomStyle& style)
{
    if (!style.SameAs(*m_style))
        m_style = {Structure().Picture(), style};
    ReleaseLayout();
}

TEdBond* TEdAtom::NextBond(const TEdBond* previous) const
{
    auto next = previous ? std::ranges::find(m_bonds, previous) : m_bonds.begin();
    if (previous && next != m_bonds.end())
        ++next;
    return next == m_bonds.end() ? nullptr : *next;
}

TBondCounts TEdAtom::BondCounts() const
{
    TBondCounts counts{static_cast<int>(m_bonds.size())};
    for (const TEdBond* bond : m_bonds)
        counts.OrderSum += bond->Order();
    return counts;
}

void TEdAtom::SelectWithBonds(std::uint8_t bits)
{
    SetStateBits(bits);
    for (TEdBond* bond : m_bonds)
        if (bond->OtherAtom(*this).IsSelectedOrSaved())
            bond->SetStateBits(bits);
}

void TEdAtom::ClearWithBonds(std::uint8_t bits)
{
    ClearStateBits(bits);
    for (TEdBond* bond : m_bonds)
        bond->ClearStateBits(bits);
}

bool TEdAtom::HasUnexpandedLabel(bool exceptQueries, bool exceptRGroups) const
{
    return HasLabelText() && !(exceptQueries && IsQueryLabel(LabelText)) &&
           !(exceptRGroups && IsRGroupLabel(LabelText));
}

void TEdAtom::ChangeElement(const TElement& element, TRect* changed)
{
    if (changed)
        Widen(changed, GetBounds());
    if (HasLabelText())
        HydrogenPosition = THydrogenPosition::Auto;
    DropChemistry(*this);
    Element = &element;
    Refresh(changed);
}

void TEdAtom::SetLabelText(std::string_view text, bool reversed, TRect* changed)
{
    constexpr std::size_t MaxLength = 255;
    std::string label(text.substr(0, MaxLength));
    ChangeElement(label.empty() ? TElementCollection::Carbon() : molecule::UnknownElement, changed);
    LabelText = reversed ? ReverseLabel(label) : std::move(label);
    if (reversed)
        HydrogenPosition = THydrogenPosition::Left;
    if (const auto fragment = m_bonds.empty() ? std::nullopt : LabelFragment())
        LabelText = fragment->Text;
    ReleaseLayout();
    Refresh(changed);
}

void TEdAtom::SetNumberText(std::string_view text)
{
    NumberText = text;
    ShowNumber = !text.empty();
    ReleaseLayout();
}

void TEdAtom::SetCharge(int charge)
{
    Charge = charge;
    ChargeExplicit = true;
    Refresh();
}

void TEdAtom::SetRadical(TRadicalKind radical)
{
    Radical = radical;
    if (radical == TRadicalKind::None) {
        ChargeExplicit = ChargeExplicit && Charge != 0;
        Refresh();
    } else {
        SetCharge(radical == TRadicalKind::Doublet ? std::clamp(Charge, -1, 1) : 0);
    }
}

void TEdAtom::SetIsotope(int massNumber)
{
    Isotope = massNumber > 0 ? massNumber : NoIsotope;
    ShowMass = Isotope != NoIsotope;
    ReleaseLayout();
}

void TEdAtom::Refresh(TRect* changed)
{
    if (changed)
        Widen(changed, GetBounds());
    ComputeHydrogens();
    ReleaseLayout();
    if (!changed)
        return;
    Widen(changed, GetBounds());
    // Where a bond ends depends on the label.
    for (const TEdBond* bond : m_bonds)
        Widen(changed, bond->GetBounds());
}

std::string TEdAtom::SymbolText() const
{
    return HasLabelText() ? LabelText : std::string(Element->Symbol);
}

std::string TEdAtom::HydrogenCountText(bool oneMore) const
{
    return std::to_string(HCount + (oneMore ? 1 : 0));
}

std::string TEdAtom::ChargeText() const
{
    if (Charge == 0)
        return Radical == TRadicalKind::None ? "0" : "";
    return (std::abs(Charge) > 1 ? std::to_string(std::abs(Charge)) : "") + (Charge > 0 ? "+" : "-");
}

std::string TEdAtom::ValenceText() const
{
    return "(" + graphics::SmallRomanText(Valence) + ")";
}

std::string TEdAtom::MassText() const
{
    return std::to_string(Isotope == NoIsotope ? Element->StandardMassNumber() : Isotope);
}

bool TEdAtom::IsLabelVisible() const
{
    if (!IsCarbon())
        return !IsBendPoint();
    const TAtomDisplay& display = Style().Display;
    const int neighbours = BondCounts().Neighbours;
    return display.ShowAllCarbons || neighbours == 0 || (neighbours == 1 && display.ShowTerminalCarbons) ||
           Charge != 0 || Radical != TRadicalKind::None || ShowsMass() || ShowsValence() ||
           (!ValenceOk && display.CrossOutInvalid) || IsCumulated(*this);
}

bool TEdAtom::IsLabelShown() const
{
    return LabelMode == TLabelMode::Automatic ? IsLabelVisible() : LabelMode == TLabelMode::Shown;
}

bool TEdAtom::ShowsHydrogens() const
{
    return ShowHydrogens && HCount > 0;
}

bool TEdAtom::ShowsHydrogenCount(bool oneMore) const
{
    return HCount != (oneMore ? 0 : 1);
}

bool TEdAtom::ShowsCharge() const
{
    return Charge != 0 || Radical != TRadicalKind::None || (ShowZeroCharge && IsRealAtom());
}

bool TEdAtom::ShowsValence() const
{
    return ShowValence && IsRealAtom();
}

bool TEdAtom::ShowsMass() const
{
    return ShowMass && IsRealAtom();
}

bool TEdAtom::ShowsNumber() const
{
    return ShowNumber && !NumberText.empty();
}

void CopyAtomProperties(const TEdAtom& source, TEdAtom& target, TAtomCopyMode mode)
{
    TAtomProperties properties = source;
    if (mode == TAtomCopyMode::Chemistry) {
        properties.Element = target.Element;
        properties.LabelText = target.LabelText;
        properties.AttachGroup = target.AttachGroup;
        properties.LabelMode = target.LabelMode;
        properties.HydrogenPosition = target.HydrogenPosition;
        properties.ShowHydrogens = target.ShowHydrogens;
    }
    static_cast<TAtomProperties&>(target) = std::move(properties);
    target.Refresh();
}

void SetAtomColor(TEdAtom& atom, graphics::COLORREF colour, unsigned parts)
{
    if (colour == graphics::MixedColor || colour == DifferingColor)
        return;
    TAtomStyle style = atom.Style();
    for (int i = 0; i < LabelPartCount; ++i)
        if (parts & PartBit(static_cast<TLabelPart>(i)))
            style.Fonts[i].Color = colour;
    atom.SetStyle(style);
}

float InheritedAtomScale(const TEdAtom& atom)
{
    return atom.Style().SameAs(CurrentAtomStyle) ? atom.Scale : 1;
}

} // namespace qor::chemobjects
