#include "panels/properties/Previews.h"

#include "chemobjects/model/EdMol.h"
#include "chemobjects/panel/PanelAtom.h"
#include "document/model/Picture.h"

#include <bit>
#include <cmath>
#include <numbers>

namespace qor::panels {

using namespace chemobjects;
using namespace graphics;
using enum TLabelPart;
using document::TPicture;
using molecule::TElementCollection;

namespace {

constexpr COLORREF Silver = 0xC0C0C0, Grey = 0x808080, Red = 0x0000FF;
constexpr int SmallestTrueFont = 20;
constexpr int ShortestTrueBond = 80;
constexpr int Margin = 3;

/// Shows every chosen part, and a letter for a mixed value.
class TPreviewAtom : public TPanelAtom
{
public:
    using TPanelAtom::TPanelAtom;

    std::string SymbolText() const override { return HasElement() ? TPanelAtom::SymbolText() : "A"; }
    std::string ChargeText() const override { return Charge == MixedAtomValue ? "q" : TPanelAtom::ChargeText(); }
    std::string ValenceText() const override { return Valence == MixedAtomValue ? "V" : TPanelAtom::ValenceText(); }
    std::string MassText() const override
    {
        return Isotope == MixedMarker || !HasElement() ? "I" : TPanelAtom::MassText();
    }
    std::string HydrogenCountText(bool oneMore) const override
    {
        return HasElement() && HCount != MixedAtomValue ? std::to_string(HCount + oneMore) : "n";
    }

    bool IsLabelShown() const override { return true; }
    bool ShowsHydrogens() const override
    {
        return HCount != 0 && (ShowHydrogens || Has(Hydrogen) || Has(HydrogenIndex));
    }
    bool ShowsHydrogenCount(bool oneMore) const override { return HCount != (oneMore ? 0 : 1); }
    bool ShowsValence() const override { return TPanelAtom::ShowsValence() || Has(TLabelPart::Valence); }
    bool ShowsMass() const override { return TPanelAtom::ShowsMass() || Has(TLabelPart::Isotope); }
    bool ShowsNumber() const override { return TPanelAtom::ShowsNumber() || Has(Numbering); }
    bool ShowsCharge() const override
    {
        return TPanelAtom::ShowsCharge() || (Has(TLabelPart::Charge) && Radical == TRadicalKind::None);
    }

    unsigned Parts = 0;

private:
    bool Has(TLabelPart part) const { return (Parts & PartBit(part)) != 0; }
};

class TPreviewBond : public TEdBond
{
public:
    using TEdBond::TEdBond;
    bool IsPreview() const override { return true; }
};

/// A structure whose units are the pixels of the screen.
class TSample
{
public:
    TSample(const TPanelActor& actor, int resolution) : m_actor(actor), m_picture(nullptr, resolution)
    {
        actor.StoreAtomStyle(m_atomStyle);
        actor.StoreBondStyle(m_bondStyle);
        for (int& offset : m_atomStyle.Offsets)
            offset = RealToIntClamped(static_cast<float>(offset) * PixelsPerUnit());
        m_bondStyle = m_bondStyle.Scaled(PixelsPerUnit());
    }

    float PixelsPerUnit() const { return static_cast<float>(m_picture.Resolution()) / LogicalResolution; }
    int SymbolSize() const { return m_atomStyle.Font(Symbol).Size; }

    /// A lone carbon unless there is a source.
    TPreviewAtom& AddAtom(const TEdAtom* source)
    {
        auto atom = std::make_unique<TPreviewAtom>(TElementCollection::Carbon(), 1, m_atomStyle, Structure);
        atom->SetCounts({1, 1});
        if (source)
            atom->TakeSample(*source);
        else
            atom->ShowHydrogens = false;
        atom->SetStyle(m_atomStyle);
        return static_cast<TPreviewAtom&>(Structure.AddAtom(std::move(atom)));
    }

    TPreviewAtom& AddSampleAtom(unsigned parts)
    {
        TPreviewAtom& atom = AddAtom(&m_actor.SampleAtom());
        const TDisplayFlags& flags = m_actor.Flags;
        for (const auto& [shown, flag] : {std::pair(&atom.ShowHydrogens, flags.ShowHydrogens),
                                          {&atom.ShowValence, flags.ShowValence},
                                          {&atom.ShowZeroCharge, flags.ShowZeroCharge},
                                          {&atom.ShowMass, flags.ShowIsotope},
                                          {&atom.ShowNumber, flags.ShowNumber}})
            if (flag != TFlagState::Mixed)
                *shown = flag == TFlagState::On;
        if (atom.HydrogenPosition == THydrogenPosition::Mixed)
            atom.HydrogenPosition = THydrogenPosition::Right;
        if (atom.NumberText.empty() || atom.NumberText == MixedNumberText)
            atom.NumberText = parts & PartBit(Numbering) || !atom.NumberText.empty() ? "N" : "";
        atom.Parts = parts;
        return atom;
    }

    TEdBond& AddBond(TEdAtom& first, TEdAtom& second)
    {
        return Structure.AddBond(std::make_unique<TPreviewBond>(first, second, 1, m_bondStyle));
    }

    /// Scales it by the factor, or less where it would not fit, into the middle. Answers whether it is at true size.
    bool FitInto(const TRect& room, float factor)
    {
        Rescale(factor);
        const TRect size = Bounds();
        const float shrink =
            std::min({1.0F, float(room.Width()) / float(size.Width()), float(room.Height()) / float(size.Height())});
        Rescale(shrink);
        const TRect bounds = Bounds();
        for (const auto& atom : Structure.Atoms())
            atom->MoveTo(atom->Point() + TRPoint{float(room.Left + room.Right - bounds.Left - bounds.Right) / 2,
                                                 float(room.Top + room.Bottom - bounds.Top - bounds.Bottom) / 2});
        return factor == 1 && shrink == 1;
    }

private:
    void Rescale(float factor)
    {
        for (const auto& atom : Structure.Atoms()) {
            atom->Scale *= factor;
            atom->MoveTo(atom->Point() * factor);
            atom->LayoutLabel();
        }
        for (const auto& bond : Structure.Bonds()) {
            bond->Scale *= factor;
            bond->UpdateWidth();
        }
    }

    TRect Bounds() const { return Structure.GetBounds().Inflated(1, 1); }

    const TPanelActor& m_actor;
    TPicture m_picture;
    TAtomStyle m_atomStyle = CurrentAtomStyle;
    TBondStyle m_bondStyle = CurrentBondStyle;

public:
    TEdMol Structure{&m_picture};
};

unsigned ShownParts(const TPreviewAtom& atom)
{
    if (atom.HasLabelText())
        return PartBit(Symbol);
    const bool shown[LabelPartCount] = {true,
                                        atom.ShowsHydrogens(),
                                        atom.ShowsHydrogens() && atom.ShowsHydrogenCount(false),
                                        atom.ShowsValence(),
                                        atom.ShowsCharge() || atom.Radical != TRadicalKind::None,
                                        atom.ShowsMass(),
                                        atom.ShowsNumber()};
    unsigned parts = 0;
    for (int part = 0; part < LabelPartCount; ++part)
        parts |= shown[part] ? 1U << part : 0;
    return parts;
}

} // namespace

void TPreviewWindow::SetParts(unsigned parts)
{
    m_parts = parts;
    Invalidate();
}

void TPreviewWindow::DrawReducedMark(TDCPort& port)
{
    port.Pen.SetSolid(1, BlackColor);
    port.Brush.SetSolid(Red);
    port.DrawRectangle({2, ClientHeight() - 9, 9, ClientHeight() - 3});
}

unsigned TAtomPreviewWindow::VisibleParts() const
{
    TSample sample(m_actor, LogicalResolution);
    return ShownParts(sample.AddSampleAtom(0));
}

void TAtomPreviewWindow::PaintContents(TDCPort& port)
{
    TSample sample(m_actor, port.Resolution());
    TPreviewAtom& atom = sample.AddSampleAtom(m_parts);
    if (atom.IsBendPoint())
        return;
    const float factor = std::max(1.0F, float(SmallestTrueFont) / float(std::max(sample.SymbolSize(), 1)));
    const bool trueSize = sample.FitInto(ClientRect().Inflated(-Margin, -Margin), factor);

    constexpr unsigned SymbolWithHydrogens = PartBit(Symbol) | PartBit(Hydrogen) | PartBit(HydrogenIndex);
    const unsigned hidden = ~VisibleParts() | (m_actor.Flags.ShowSymbol == TFlagState::Off ? SymbolWithHydrogens : 0);
    TLabelFontColours colours = SaveLabelFontColours(atom.Style());
    port.Brush.SetSolid(Silver);
    for (int part = 0; part < LabelPartCount; ++part)
        if (const TRect rect = atom.PartRect(static_cast<TLabelPart>(part)); hidden >> part & 1 && !rect.IsEmpty()) {
            port.FillRect(rect.Inflated(1, 1));
            colours.Colors[part] = Grey;
        }
    atom.DrawLabel(port, colours);
    if (!trueSize)
        DrawReducedMark(port);
}

void TBondPreviewWindow::PaintContents(TDCPort& port)
{
    const auto kind = static_cast<TBondKind>(std::countr_zero(m_parts) + 1);
    const TEdBond* source = m_actor.CopiedBond();
    const TRPoint along = source ? source->Atom2().Point() - source->Atom1().Point() : TRPoint();
    const float angle = source ? std::atan2(along.Y, along.X) : -std::numbers::pi_v<float> / 6;
    const float length = static_cast<float>(std::max(m_actor.BondLength.Length, 1));
    if (source && source->Kind != kind)
        source = nullptr;

    TSample sample(m_actor, port.Resolution());
    TEdAtom& first = sample.AddAtom(source ? &source->Atom1() : nullptr);
    TEdAtom& second = sample.AddAtom(source ? &source->Atom2() : nullptr);
    for (TEdAtom* atom : {&first, &second})
        atom->ShowHydrogens = false;
    second.MoveTo(TRPoint{std::cos(angle), std::sin(angle)} * (length * sample.PixelsPerUnit()));
    TEdBond& bond = sample.AddBond(first, second);
    bond.Kind = kind;
    bond.Position = m_actor.SampleBond().Position;
    if (bond.Position == TDoubleBondPosition::Mixed)
        bond.Position = TDoubleBondPosition::Right;

    const bool trueSize =
        sample.FitInto(ClientRect().Inflated(-Margin, -Margin), std::max(1.0F, ShortestTrueBond / length));
    bond.Draw(port);
    first.DrawLabel(port);
    second.DrawLabel(port);
    if (!trueSize)
        DrawReducedMark(port);
}

} // namespace qor::panels
