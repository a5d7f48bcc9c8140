#include "chemobjects/panel/PanelActor.h"

#include "document/model/Picture.h"
#include "graphics/objects/MixedFields.h"

namespace qor::chemobjects {

using namespace graphics;

namespace {

template <typename Record>
struct TFlagField
{
    TFlagState TDisplayFlags::*Flag;
    bool Record::*Field;
};

using TStyleFlag = TFlagField<TAtomDisplay>;

constexpr std::array<TStyleFlag, 2> CarbonFlags{
    {{&TDisplayFlags::ShowAllCarbons, &TAtomDisplay::ShowAllCarbons},
     {&TDisplayFlags::ShowTerminalCarbons, &TAtomDisplay::ShowTerminalCarbons}}};

constexpr std::array<TStyleFlag, 3> OtherStyleFlags{
    {{&TDisplayFlags::ValenceAfterH, &TAtomDisplay::ValenceAfterH},
     {&TDisplayFlags::ChargeAfterH, &TAtomDisplay::ChargeAfterH},
     {&TDisplayFlags::CrossOutInvalid, &TAtomDisplay::CrossOutInvalid}}};

/// Each atom has its own, and the style says what a new one starts with.
struct TAtomFlag
{
    TFlagState TDisplayFlags::*Flag;
    bool TAtomProperties::*OfAtom;
    bool TAtomDisplay::*OfStyle;
};

constexpr std::array<TAtomFlag, 5> AtomFlags{{
    {&TDisplayFlags::ShowHydrogens, &TAtomProperties::ShowHydrogens, &TAtomDisplay::ShowHydrogens},
    {&TDisplayFlags::ShowValence, &TAtomProperties::ShowValence, &TAtomDisplay::ShowValence},
    {&TDisplayFlags::ShowZeroCharge, &TAtomProperties::ShowZeroCharge, &TAtomDisplay::ShowZeroCharge},
    {&TDisplayFlags::ShowIsotope, &TAtomProperties::ShowMass, &TAtomDisplay::ShowIsotope},
    {&TDisplayFlags::ShowNumber, &TAtomProperties::ShowNumber, &TAtomDisplay::ShowNumbers},
}};

void Collect(TFlagState& flag, bool value, bool first)
{
    const TFlagState state = value ? TFlagState::On : TFlagState::Off;
    flag = first || flag == state ? state : TFlagState::Mixed;
}

void Apply(bool& target, TFlagState flag)
{
    if (flag != TFlagState::Mixed)
        target = flag == TFlagState::On;
}

void CollectFlags(TDisplayFlags& flags, std::span<const TStyleFlag> fields, const TAtomDisplay& display, bool first)
{
    for (const auto& [flag, field] : fields)
        Collect(flags.*flag, display.*field, first);
}

/// Bit n is set when item n holds the marker.
unsigned MaskOf(const auto& items, const auto& project, const auto& marker)
{
    unsigned mask = 0;
    for (unsigned bit = 0; const auto& item : items)
        mask |= unsigned{std::invoke(project, item) == marker} << bit++;
    return mask;
}

void MergeSample(TAtomProperties& sample, const TAtomProperties& atom)
{
    if (sample.Element != atom.Element || sample.LabelText != atom.LabelText) {
        sample.Element = &molecule::EmptyElement;
        sample.LabelText.clear();
    }
    if (sample.Radical != atom.Radical) {
        sample.Radical = TRadicalKind::None;
        sample.Charge = MixedAtomValue;
    }
    MergeField(sample.HCount, atom.HCount, MixedAtomValue);
    MergeField(sample.Charge, atom.Charge, MixedAtomValue);
    MergeField(sample.Valence, atom.Valence, MixedAtomValue);
    MergeField(sample.Isotope, atom.Isotope, MixedMarker);
    MergeField(sample.HydrogenPosition, atom.HydrogenPosition, THydrogenPosition::Mixed);
    MergeField(sample.NumberText, atom.NumberText, std::string(MixedNumberText));
}

void ApplySample(TEdAtom& atom, const TEdAtom& sample)
{
    if (sample.HasLabelText() && sample.LabelText != atom.LabelText)
        atom.SetLabelText(sample.LabelText);
    else if (sample.HasElement() && sample.Element != atom.Element)
        atom.ChangeElement(*sample.Element);
    if (sample.Valence != MixedAtomValue) {
        atom.Valence = sample.Valence;
        atom.ValenceExplicit = sample.ValenceExplicit;
    }
    if (sample.Charge != MixedAtomValue) {
        atom.Charge = sample.Charge;
        atom.ChargeExplicit = sample.ChargeExplicit;
        atom.Radical = sample.Radical;
    }
    ApplyField(atom.Isotope, sample.Isotope, MixedMarker);
    ApplyField(atom.HydrogenPosition, sample.HydrogenPosition, THydrogenPosition::Mixed);
}

TPanelAtom& AddPanelAtom(TEdMol& structure, const TAtomStyle& style)
{
    auto atom = std::make_unique<TPanelAtom>(molecule::TElementCollection::Carbon(), 1.0F, style, structure);
    atom->ComputeHydrogens();
    return static_cast<TPanelAtom&>(structure.AddAtom(std::move(atom)));
}

} // namespace

TPanelActor::TPanelActor(int resolution, const TBondStyle& bondStyle, const TAtomStyle& atomStyle)
    : BondLength(CurrentBondLength), m_picture(std::make_unique<document::TPicture>(nullptr, resolution)),
      m_structure(std::make_unique<TEdMol>(m_picture.get())), m_atom(&AddPanelAtom(*m_structure, atomStyle))
{
    TEdAtom& first = AddPanelAtom(*m_structure, atomStyle);
    m_bond =
        &m_structure->AddBond(std::make_unique<TEdBond>(first, AddPanelAtom(*m_structure, atomStyle), 1.0F, bondStyle));
    LoadAtomStyle(atomStyle);
    LoadBondStyle(bondStyle);
}

TPanelActor::~TPanelActor() = default;

void TPanelActor::SetSampleBond(const TEdBond* bond)
{
    if (const TEdBond* old = std::exchange(m_copiedBond, nullptr))
        m_structure->RemoveAtomsIf([old](const TEdAtom& atom) { return old->Touches(atom); });
    if (!bond)
        return;
    const auto copy = [&](const TEdAtom& source) -> TEdAtom& {
        TPanelAtom& atom = AddPanelAtom(*m_structure, source.Style());
        atom.TakeSample(source);
        atom.MoveTo(source.Point());
        return atom;
    };
    TEdAtom& first = copy(bond->Atom1());
    m_copiedBond = &TEdBond::CreateCopy(*bond, first, copy(bond->Atom2()));
}

void TPanelActor::CollectAtom(const TEdAtom& atom, bool& first, bool carbonOnly)
{
    const TAtomStyle style = atom.Style().Scaled(atom.Scale);
    if (first) {
        AtomStyle = style;
        m_atom->TakeSample(atom);
        m_carbonFlagsSet = false;
        m_sampleCollected = true;
    }
    MergeSample(*m_atom, atom);
    for (int i = 0; i < LabelPartCount; ++i)
        MergeLabelFont(AtomStyle.Fonts[i], style.Fonts[i]);
    for (int i = 0; i < LabelOffset::Count; ++i)
        MergeField(AtomStyle.Offsets[i], style.Offsets[i], MixedMarker);

    if (!carbonOnly || atom.IsCarbon())
        CollectFlags(Flags, CarbonFlags, style.Display, !std::exchange(m_carbonFlagsSet, true));
    CollectFlags(Flags, OtherStyleFlags, style.Display, first);
    for (const TAtomFlag& entry : AtomFlags)
        Collect(Flags.*entry.Flag, atom.*entry.OfAtom, first);
    Collect(Flags.ShowSymbol, atom.IsLabelShown(), first);
    Collect(Flags.SoftCharge, !atom.ChargeExplicit, first);
    first = false;
}

void TPanelActor::CollectBond(const TEdBond& bond, bool& first, const TEdBond** firstBond)
{
    const TBondStyle style = bond.Style().Scaled(bond.Scale);
    if (std::exchange(first, false)) {
        BondStyle = style;
        m_bond->Kind = bond.Kind;
        m_bond->Position = bond.Position;
        if (firstBond)
            *firstBond = &bond;
    }
    for (int i = 0; i < BondPenCount; ++i)
        MergePenInfo(BondStyle.Pens[i], style.Pens[i]);
    for (int i = 0; i < BondValue::Count; ++i)
        MergeField(BondStyle.Values[i], style.Values[i], MixedMarker);
    MergeField(m_bond->Position, bond.Position, TDoubleBondPosition::Mixed);
}

void TPanelActor::ComputeAtomMasks()
{
    Masks.FontFace = MaskOf(AtomStyle.Fonts, &TGrFontInfo::Face, std::string());
    Masks.FontSize = MaskOf(AtomStyle.Fonts, &TGrFontInfo::Size, MixedMarker);
    Masks.FontStyle = MaskOf(AtomStyle.Fonts, &TGrFontInfo::Style, KeepAtomFontStyle);
    Masks.FontColor = MaskOf(AtomStyle.Fonts, &TGrFontInfo::Color, MixedColor);
    Masks.Offsets = MaskOf(AtomStyle.Offsets, std::identity(), MixedMarker);
}

void TPanelActor::ComputeBondMasks()
{
    Masks.PenWidth = MaskOf(BondStyle.Pens, &TGrPenInfo::Width, MixedMarker);
    Masks.PenColor = MaskOf(BondStyle.Pens, &TGrPenInfo::Color, MixedColor);
    Masks.BondValues = MaskOf(BondStyle.Values, std::identity(), MixedMarker);
}

void TPanelActor::LoadAtomStyle(const TAtomStyle& style)
{
    AtomStyle = style;
    CollectFlags(Flags, CarbonFlags, style.Display, true);
    CollectFlags(Flags, OtherStyleFlags, style.Display, true);
    for (const TAtomFlag& entry : AtomFlags)
        Collect(Flags.*entry.Flag, style.Display.*entry.OfStyle, true);
    ComputeAtomMasks();
}

void TPanelActor::LoadBondStyle(const TBondStyle& style)
{
    BondStyle = style;
    ComputeBondMasks();
}

void TPanelActor::StoreAtomStyle(TAtomStyle& style, float scale) const
{
    const TAtomStyle own = AtomStyle.Scaled(1.0 / scale);
    for (int i = 0; i < LabelPartCount; ++i)
        ApplyLabelFont(style.Fonts[i], own.Fonts[i]);
    for (int i = 0; i < LabelOffset::Count; ++i)
        ApplyField(style.Offsets[i], own.Offsets[i], MixedMarker);
    for (const std::span<const TStyleFlag> fields : {std::span<const TStyleFlag>(CarbonFlags), {OtherStyleFlags}})
        for (const auto& [flag, field] : fields)
            Apply(style.Display.*field, Flags.*flag);
    for (const TAtomFlag& entry : AtomFlags)
        Apply(style.Display.*entry.OfStyle, Flags.*entry.Flag);
}

void TPanelActor::StoreBondStyle(TBondStyle& style, float scale) const
{
    const TBondStyle own = BondStyle.Scaled(1.0 / scale);
    for (int i = 0; i < BondPenCount; ++i)
        ApplyPenInfo(style.Pens[i], own.Pens[i]);
    for (int i = 0; i < BondValue::Count; ++i)
        ApplyField(style.Values[i], own.Values[i], MixedMarker);
}

void TPanelActor::ApplyAtomStyle(TEdAtom& atom) const
{
    const TAtomStyle before = atom.Style().Scaled(atom.Scale);
    TAtomStyle style = before;
    StoreAtomStyle(style);
    if (style.SameAs(before))
        return;
    atom.Scale = 1;
    atom.SetStyle(style);
}

void TPanelActor::ApplyBondStyle(TEdBond& bond) const
{
    const TBondStyle before = bond.Style().Scaled(bond.Scale);
    TBondStyle style = before;
    StoreBondStyle(style);
    if (style.SameAs(before))
        return;
    bond.Scale = 1;
    bond.SetStyle(style);
}

void TPanelActor::ApplyAtomProperties(TEdAtom& atom, bool needsSingleAtom, TRect* changed) const
{
    atom.Refresh(changed);
    const bool withChemistry = m_sampleCollected && (OneAtomSelected || !needsSingleAtom);
    if (withChemistry)
        ApplySample(atom, *m_atom);
    if (withChemistry && Flags.SoftCharge != TFlagState::Mixed && atom.Radical == TRadicalKind::None)
        atom.ChargeExplicit = Flags.SoftCharge == TFlagState::Off || (atom.ChargeExplicit && atom.Charge != 0);
    for (const TAtomFlag& entry : AtomFlags)
        Apply(atom.*entry.OfAtom, Flags.*entry.Flag);
    // A style that hides isotopes must not make a labelled atom look like an ordinary one.
    atom.ShowMass = atom.ShowMass || (!withChemistry && atom.Isotope != NoIsotope);
    if (m_sampleCollected)
        ApplyField(atom.NumberText, m_atom->NumberText, std::string(MixedNumberText));
    atom.ComputeHydrogens();

    if (const bool show = Flags.ShowSymbol == TFlagState::On; Flags.ShowSymbol != TFlagState::Mixed)
        atom.LabelMode = show == atom.IsLabelVisible() ? TLabelMode::Automatic
                         : show                        ? TLabelMode::Shown
                                                       : TLabelMode::Hidden;
    atom.Refresh(changed);
}

void TPanelActor::ApplyBondPosition(TEdBond& bond) const
{
    if (m_bond->Position != TDoubleBondPosition::Mixed)
        SetDoubleBondPosition(bond, m_bond->Position);
}

void MarkDifferingFontFields(TGrFontInfo& merged, const TGrFontInfo& font)
{
    MergeField(merged.Face, font.Face, std::string(DifferingFace));
    MergeField(merged.Size, font.Size, DifferingNumber);
    MergeField(merged.Style, font.Style, std::uint16_t{DifferingNumber});
    MergeField(merged.Color, font.Color, DifferingColor);
}

void MarkDifferingPenFields(TGrPenInfo& merged, const TGrPenInfo& pen)
{
    MergeField(merged.Width, pen.Width, DifferingNumber);
    MergeField(merged.Color, pen.Color, DifferingColor);
}

} // namespace qor::chemobjects
