#pragma once

#include "chemobjects/model/EdMol.h"
#include "chemobjects/panel/PanelAtom.h"
#include "chemobjects/styles/Preferences.h"

namespace qor::chemobjects {

enum class TFlagState : std::uint8_t
{
    Off = 0,
    On = 1,
    Mixed = 255
};

struct TDisplayFlags
{
    TFlagState ValenceAfterH = TFlagState::Mixed;
    TFlagState ChargeAfterH = TFlagState::Mixed;
    TFlagState ShowAllCarbons = TFlagState::Mixed;
    TFlagState ShowTerminalCarbons = TFlagState::Mixed;
    TFlagState ShowZeroCharge = TFlagState::Mixed;
    TFlagState CrossOutInvalid = TFlagState::Mixed;
    TFlagState ShowSymbol = TFlagState::Mixed;
    TFlagState ShowHydrogens = TFlagState::Mixed;
    TFlagState ShowValence = TFlagState::Mixed;
    TFlagState SoftCharge = TFlagState::Mixed; ///< The charge follows from the bonds.
    TFlagState ShowIsotope = TFlagState::Mixed;
    TFlagState ShowNumber = TFlagState::Mixed;
};

/// Which values are mixed: a `PartBit` or `KindBit` for fonts and pens, bit n for offset or value n.
struct TMixedMasks
{
    unsigned FontFace = 0;
    unsigned FontSize = 0;
    unsigned FontStyle = 0;
    unsigned FontColor = 0;
    unsigned Offsets = 0;
    unsigned PenWidth = 0;
    unsigned PenColor = 0;
    unsigned BondValues = 0;
};

// Markers for a value that differs between the chosen label parts or bond kinds.
inline constexpr std::string_view DifferingFace = "~";
inline constexpr int DifferingNumber = 0x7FFF;
inline constexpr graphics::COLORREF DifferingColor = 0x20000000;

/// The values that the Properties panel shows and edits. Where the collected atoms or bonds disagree, a field of
/// the styles holds its mixed marker (`KeepAtomFontStyle` for a style word), and is then not applied.
class TPanelActor
{
public:
    TPanelActor(int resolution, const TBondStyle& bondStyle, const TAtomStyle& atomStyle);
    ~TPanelActor();

    TAtomStyle AtomStyle; ///< Its `Display` is superseded by `Flags`.
    TBondStyle BondStyle;
    TBondLength BondLength;
    TDisplayFlags Flags;
    TMixedMasks Masks;
    bool OneAtomSelected = false;

    TPanelAtom& SampleAtom() const { return *m_atom; }
    /// Holds the kind and the double-bond position.
    TEdBond& SampleBond() const { return *m_bond; }
    /// What `SetSampleBond` copied, between two `TPanelAtom`s; null when there is none.
    const TEdBond* CopiedBond() const { return m_copiedBond; }
    void SetSampleBond(const TEdBond* bond);

    /// The first sets the values and clears `first`; later ones merge in. With `carbonOnly`, only carbon atoms have a
    /// say in the flags for showing carbons.
    void CollectAtom(const TEdAtom& atom, bool& first, bool carbonOnly);
    void CollectBond(const TEdBond& bond, bool& first, const TEdBond** firstBond = nullptr);
    void ComputeAtomMasks();
    void ComputeBondMasks();

    /// `ShowSymbol` and `SoftCharge` stay.
    void LoadAtomStyle(const TAtomStyle& style);
    void LoadBondStyle(const TBondStyle& style);
    /// Write what is not mixed, with sizes such that an object of that scale shows them as they are here.
    void StoreAtomStyle(TAtomStyle& style, float scale = 1) const;
    void StoreBondStyle(TBondStyle& style, float scale = 1) const;

    /// When that changes the look, the object gets the new style at scale 1.
    void ApplyAtomStyle(TEdAtom& atom) const;
    void ApplyBondStyle(TEdBond& bond) const;
    /// Applies flags and number; the sample's chemistry too, unless `needsSingleAtom` is set and several are selected.
    void ApplyAtomProperties(TEdAtom& atom, bool needsSingleAtom = true, TRect* changed = nullptr) const;
    void ApplyBondPosition(TEdBond& bond) const;

private:
    std::unique_ptr<document::TPicture> m_picture;
    std::unique_ptr<TEdMol> m_structure;
    TPanelAtom* m_atom = nullptr;
    TEdBond* m_bond = nullptr;
    TEdBond* m_copiedBond = nullptr;
    bool m_carbonFlagsSet = false;
    /// Until then the sample is a placeholder, which must not turn a selected atom into carbon.
    bool m_sampleCollected = false;
};

/// Give the fields of `merged` that differ from the other record the markers above.
void MarkDifferingFontFields(graphics::TGrFontInfo& merged, const graphics::TGrFontInfo& font);
void MarkDifferingPenFields(graphics::TGrPenInfo& merged, const graphics::TGrPenInfo& pen);

} // namespace qor::chemobjects
