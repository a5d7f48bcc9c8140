#pragma once

#include "chemobjects/model/EdObject.h"
#include "chemobjects/styles/AtomStyle.h"
#include "graphics/geometry/Space.h"
#include "graphics/objects/BasePicture.h"
#include "lib/core/RealPoint.h"
#include "molecule/Elements.h"
#include "molecule/molfile/MolFile.h"

#include <span>

namespace qor::graphics {
class TGraphPort;
}

namespace qor::chemobjects {

class TEdBond;
struct TLabelLayout;
struct TMonomerIdentity;
struct TShorthandFragment;

using molecule::TElement;
using molecule::TRadicalKind;

inline constexpr int NoIsotope = 32766;
/// The numbering text that stands for differing texts in the panels.
inline constexpr std::string_view MixedNumberText = "\x01";
/// The numbering text of a query atom that must have no hydrogens.
inline constexpr std::string_view NoHydrogensText = "H0";

enum class TLabelMode : std::uint8_t
{
    Shown,
    Hidden,
    Automatic
};

/// Also the side to which a label text runs.
enum class THydrogenPosition : std::uint8_t
{
    Auto,
    Right,
    Left,
    Bottom,
    Top,
    Mixed
};

struct TBondCounts
{
    int Neighbours = 0;
    int OrderSum = 0;
};

/// What an atom is, apart from where it is and how it is styled.
struct TAtomProperties
{
    /// Never null: `UnknownElement` under a label text, `BendPointElement` for the corner of a bent bond.
    const TElement* Element = &molecule::TElementCollection::Carbon();
    /// An abbreviation, formula or query, read from the bond outwards; empty for an element's atom.
    std::string LabelText;
    /// The group of the label text that lies at the atom's position, counted from 0.
    int AttachGroup = 0;
    std::string NumberText;

    int Charge = 0; ///< Follows from the bonds unless it is explicit.
    bool ChargeExplicit = false;
    int Valence = 0; ///< Likewise: bonds and hydrogens together, or a metal's oxidation state.
    bool ValenceExplicit = false;
    TRadicalKind Radical = TRadicalKind::None;
    int Isotope = NoIsotope;

    // Set by `ComputeHydrogens`.
    int HCount = 0;
    bool ValenceOk = true;

    TLabelMode LabelMode = TLabelMode::Automatic;
    THydrogenPosition HydrogenPosition = THydrogenPosition::Auto;
    bool ShowHydrogens = true;
    bool ShowValence = false;
    bool ShowZeroCharge = false;
    bool ShowMass = false;
    bool ShowNumber = false;

    friend bool operator==(const TAtomProperties&, const TAtomProperties&) = default;
};

/// An atom of a drawn structure. After writing to its properties call `Refresh`; the setters do so themselves.
/// Where an operation takes `changed`, it widens those bounds by what must be repainted.
class TEdAtom : public TEdObject, public TAtomProperties
{
public:
    /// An atom for the structure, to be added with `TEdMol::AddAtom`.
    TEdAtom(const TElement& element, float scale, const TAtomStyle& style, TEdMol& structure);
    ~TEdAtom() override;

    /// Adds a copy without bonds to the structure.
    static TEdAtom& CreateCopy(const TEdAtom& source, TEdMol& structure);
    /// Takes properties, position, style, state and tags; keeps its own bonds.
    void Assign(const TEdAtom& source);

    float X = 0;
    float Y = 0;
    float Z = 0; ///< Towards the viewer.
    /// The atom that this one will merge with when it is dropped.
    TEdAtom* MergeTarget = nullptr;
    bool LostBond = false;
    int Fragment = 0; ///< Set by `TEdMol::NumberFragments`.
    /// The repeat units that the atom is part of.
    std::vector<std::shared_ptr<TMonomerIdentity>> Monomers;

    TRPoint Point() const { return {X, Y}; }
    graphics::TRPoint3D Point3D() const { return {X, Y, Z}; }
    void MoveTo(TRPoint point)
    {
        X = point.X;
        Y = point.Y;
    }

    const TAtomStyle& Style() const { return *m_style; }
    void SetStyle(const TAtomStyle& style);

    // Bonds. The structure keeps the list current.

    std::span<TEdBond* const> Bonds() const { return m_bonds; }
    /// The first bond for null; null after the last.
    TEdBond* NextBond(const TEdBond* previous) const;
    virtual TBondCounts BondCounts() const;
    /// Sets the bits here and on each bond whose other atom is selected.
    void SelectWithBonds(std::uint8_t bits);
    void ClearWithBonds(std::uint8_t bits);

    // Chemistry.

    bool IsCarbon() const { return Element->Number == 6; }
    /// H, not D or T.
    bool IsHydrogen() const { return Element == &molecule::TElementCollection::Hydrogen(); }
    bool IsBendPoint() const { return Element == &molecule::BendPointElement; }
    bool HasElement() const { return Element != &molecule::EmptyElement; }
    /// Of an element of the table.
    bool IsRealAtom() const { return Element->Number >= 1 && Element->Number <= molecule::TElementCollection::Count; }
    bool HasLabelText() const { return !LabelText.empty(); }
    bool HasUnexpandedLabel(bool exceptQueries = false, bool exceptRGroups = false) const;
    /// The label text stands for atoms that fit the bonds here.
    bool CanExpandLabel() const;
    /// Those atoms.
    std::optional<TShorthandFragment> LabelFragment() const;

    /// Drops label text, charge, valence, radical and isotope.
    void ChangeElement(const TElement& element, TRect* changed = nullptr);
    /// `reversed` says that the text is written towards the bond ("HOOC"). An empty text leaves a carbon.
    void SetLabelText(std::string_view text, bool reversed = false, TRect* changed = nullptr);
    /// The number is shown exactly when the text is not empty.
    void SetNumberText(std::string_view text);
    /// Makes the charge explicit.
    void SetCharge(int charge);
    /// A doublet limits the charge to one unit, and the other radicals clear it.
    void SetRadical(TRadicalKind radical);
    /// Shows the mass number, or hides it for 0 and `NoIsotope`.
    void SetIsotope(int massNumber);

    /// Gives the atom the charge and, if told, the hydrogens; each becomes explicit only if the bonds call for other.
    void Impose(int charge, std::optional<int> hydrogens = {});
    /// Sets `HCount`, `ValenceOk` and what is not explicit of charge and valence. Answers `ValenceOk`.
    bool ComputeHydrogens();
    /// `ComputeHydrogens` and a new layout.
    void Refresh(TRect* changed = nullptr);

    /// Turns a label text that is one element with its hydrogens and charge into that atom. True when it did.
    bool ParseLabel();
    /// Replaces the label text by the atoms that it stands for; this atom stays as the first of them.
    /// New atoms are selected when this one is. False when it cannot be expanded or, if asked, is not selected.
    bool ExpandLabel(bool selectedOnly = false, TRect* changed = nullptr);
    /// Writes the label text to the other side.
    void FlipLabel();
    /// Puts the next group of the label text at the atom's position, the first after the last.
    void NextAttachGroup();

    // What the label shows.

    virtual std::string SymbolText() const;
    virtual std::string HydrogenCountText(bool oneMore) const;
    /// With the dots of a radical left out.
    virtual std::string ChargeText() const;
    virtual std::string ValenceText() const;
    virtual std::string MassText() const;
    virtual bool IsLabelShown() const;
    virtual bool ShowsHydrogens() const;
    /// `oneMore` is for a hydrogen atom, whose symbol counts too.
    virtual bool ShowsHydrogenCount(bool oneMore) const;
    virtual bool ShowsCharge() const;
    virtual bool ShowsValence() const;
    virtual bool ShowsMass() const;
    virtual bool ShowsNumber() const;
    /// Whether the label is shown in `TLabelMode::Automatic`.
    bool IsLabelVisible() const;

    // Layout. It is made when first needed, and follows the atom when that moves.

    /// `HydrogenPosition`, with `Auto` resolved to the side away from the bonds.
    THydrogenPosition HydrogenSide() const;
    void LayoutLabel();
    void ReleaseLayout();
    /// After a move: lays the label out anew if its hydrogens now belong on another side. True when it did.
    bool ShiftLabelRects(TRect* changed = nullptr);
    const TLabelLayout& Layout() const;

    /// Without the number; 4 by 4 units when no label is shown.
    TRect LabelRect() const;
    /// Empty for a part that is not shown.
    TRect PartRect(TLabelPart part) const;
    /// The height of the symbol's font, whether or not the label is shown.
    float LabelHeight() const;
    TRect GetBounds() const override;
    bool HitTest(TPoint point) const;

    void DrawLabel(graphics::TGraphPort& port) const;
    void DrawLabel(graphics::TGraphPort& port, const TLabelFontColours& colours) const;

private:
    friend class TEdMol;

    graphics::TStyleRef<TAtomStyle> m_style;
    std::vector<TEdBond*> m_bonds;
    mutable std::unique_ptr<TLabelLayout> m_layout;
};

enum class TAtomCopyMode
{
    /// Valence, charge, radical, isotope and number, and whether they are shown.
    Chemistry,
    /// All of `TAtomProperties`.
    Everything
};

void CopyAtomProperties(const TEdAtom& source, TEdAtom& target, TAtomCopyMode mode = TAtomCopyMode::Chemistry);

/// Colours the parts whose `PartBit` is in the mask. The markers for mixed and differing colours change nothing.
void SetAtomColor(TEdAtom& atom, graphics::COLORREF colour, unsigned parts = AllLabelParts);

/// The scale of a new neighbour: the atom's own while it has the current style, else 1.
float InheritedAtomScale(const TEdAtom& atom);

/// The label as one line of text, such as "NH2", "H3C" or "EtO2C"; empty when none is shown.
std::string ShownLabelText(const TEdAtom& atom, bool* hydrogensLeft = nullptr);

/// Whether the charge tools step through the element's oxidation states rather than through charges.
bool UsesValenceStates(const TElement& element);
/// Give the atom, as its valence, the next of 0 and the element's oxidation states, wrapping round. What its bonds
/// do not use of that is its charge.
void StepValenceUp(TEdAtom& atom);
void StepValenceDown(TEdAtom& atom);

} // namespace qor::chemobjects
