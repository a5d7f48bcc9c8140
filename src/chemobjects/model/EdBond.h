#pragma once

#include "chemobjects/model/EdAtom.h"
#include "chemobjects/styles/BondStyle.h"

#include <optional>

namespace qor::chemobjects {

/// Values of `TEdBond::Variant` for stereo bonds; 1 looks like 0 and is the step at which clicks reverse the bond.
namespace BondVariant {
inline constexpr int Tapered = 0;
inline constexpr int Parallel = 2; ///< A bold line, or hashes of equal length.
inline constexpr int Dashed = 3;   ///< Hashed bonds only.
} // namespace BondVariant

/// Left and right are those of someone walking from the first atom to the second.
enum class TDoubleBondPosition : std::uint8_t
{
    Auto,
    Centred,
    Right,
    Left,
    Mixed
};

enum class TCrossingState : std::uint8_t
{
    Unmeasured,
    Measured,
    Collected,
    Done
};

inline constexpr int TopCrossingLevel = 2147483647;
inline constexpr int BottomCrossingLevel = -2147483647;

namespace BondQuery {
inline constexpr std::string_view Any = "Any";
inline constexpr std::string_view Aromatic = "Ar";
inline constexpr std::string_view SingleOrDouble = "S/D";
inline constexpr std::string_view Ring = "Rn";
inline constexpr std::string_view Chain = "Ch";
} // namespace BondQuery

/// A stretch that is left out where another bond passes over, in fractions of the way from the first atom.
struct TBondGap
{
    float From = 0;
    float To = 0;
    const void* Over = nullptr; ///< Identifies the other bond, which may be gone.

    friend bool operator==(const TBondGap&, const TBondGap&) = default;
};

/// What a bond is, apart from its atoms and its style.
struct TBondProperties
{
    TBondKind Kind = TBondKind::Single;
    int Variant = BondVariant::Tapered;
    TDoubleBondPosition Position = TDoubleBondPosition::Auto;
    /// A double bond that may be cis or trans; its lines are drawn crossed.
    bool UnknownGeometry = false;
    /// One of `BondQuery`, written on the bond; empty for an ordinary bond.
    std::string QueryText;
    /// Of two crossing bonds the lower has the gap; BondCrossings.h settles ties.
    int CrossingLevel = 0;

    friend bool operator==(const TBondProperties&, const TBondProperties&) = default;
};

/// A bond of a drawn structure. After writing to `Kind`, call `Refresh`.
class TEdBond : public TEdObject, public TBondProperties
{
public:
    /// A single bond between atoms of one structure, to be added with `TEdMol::AddBond`.
    TEdBond(TEdAtom& atom1, TEdAtom& atom2, float scale, const TBondStyle& style);

    /// Adds a copy between the two atoms to their structure.
    static TEdBond& CreateCopy(const TEdBond& source, TEdAtom& atom1, TEdAtom& atom2);
    /// Takes properties, style, state and tags, and the direction when the source's atoms have the same indexes.
    void Assign(const TEdBond& source);

    /// Set by `TEdMol::RecomputeLayout`; see `IsRingBond`.
    bool InRing = false;
    /// Set by `UpdateWidth`.
    float Width = 0;

    // See BondCrossings.h.
    TCrossingState CrossingState = TCrossingState::Unmeasured;
    bool Crosses = false; ///< Over or under another bond.
    std::vector<TBondGap> Gaps;

    TEdAtom& Atom1() const { return *m_atom1; }
    TEdAtom& Atom2() const { return *m_atom2; }
    TEdAtom& OtherAtom(const TEdAtom& atom) const { return &atom == m_atom1 ? *m_atom2 : *m_atom1; }
    bool Touches(const TEdAtom& atom) const { return &atom == m_atom1 || &atom == m_atom2; }
    /// Swaps the atoms; the second line of a double bond stays where it is.
    void Reverse();

    const TBondStyle& Style() const { return *m_style; }
    void SetStyle(const TBondStyle& style);
    void SetColor(graphics::COLORREF colour);
    /// As in the style, without the scale.
    const graphics::TGrPenInfo& KindPen() const { return Style().Pen(Kind); }

    /// What it takes of each atom's valence; 0 for a coordinating bond.
    int Order() const;
    bool IsWedge() const { return Kind == TBondKind::Wedge || Kind == TBondKind::Hashed; }
    bool IsQuery() const { return !QueryText.empty(); }
    /// Part of a ring with an aromatic circle, and so drawn as one line.
    bool InCircle() const { return m_circleCount > 0; }
    /// Solid becomes hashed, and hashed solid.
    void InvertWedge();
    /// After the atoms were mirrored: the second line stays on its side, and a wedge is inverted if asked.
    void Mirror(bool keepConfiguration);

    /// A click of a bond tool. A query text is set and nothing else. Otherwise `Single` cycles the order, skipping
    /// those that break a valence unless `forced`; the bond's own kind steps the variant and the direction; any other
    /// kind is set.
    void ChangeKind(std::string_view queryText, TBondKind request, bool forced, TRect* changed = nullptr);
    /// Sets the kind, drops query text and variant, and refreshes.
    void SetKind(TBondKind kind, TRect* changed = nullptr);
    /// Refreshes both atoms, the width and the place of the second line.
    void Refresh(TRect* changed = nullptr);

    float Length2D() const;
    float Length3D() const;
    TRPoint Middle() const;
    /// Across the bond.
    float DrawnWidth() const;
    void UpdateWidth() { Width = DrawnWidth(); }

    /// `Position`, with `Auto` as `PlaceSecondLine` last resolved it.
    TDoubleBondPosition DrawnPosition() const { return Position == TDoubleBondPosition::Auto ? m_placed : Position; }
    /// Inside the ring, else on the more substituted side; centred at a terminal atom. True when that changed.
    bool PlaceSecondLine();

    /// A preview is drawn without regard to neighbouring bonds.
    virtual bool IsPreview() const { return false; }

    TRect GetBounds() const override;
    bool HitTest(TPoint point, int tolerance) const;

    void Draw(graphics::TGraphPort& port) const { Draw(port, KindPen()); }
    /// The pen's width is scaled like that of the bond's own.
    void Draw(graphics::TGraphPort& port, const graphics::TGrPenInfo& pen) const;
    /// Lines only, with the port's pen, for feedback. An atom with a merge target is taken to lie there.
    void DrawOutline(graphics::TGraphPort& port, bool asSingle = false) const;

private:
    friend class TEdMol;

    TEdAtom* m_atom1;
    TEdAtom* m_atom2;
    graphics::TStyleRef<TBondStyle> m_style;
    TDoubleBondPosition m_placed = TDoubleBondPosition::Centred;
    int m_circleCount = 0;
};

/// While it is on, drawing places each double bond afresh, since previews move atoms without a new layout.
inline bool PreviewDrawing = false;

/// In either direction; null when there is none.
TEdBond* FindEdBond(const TEdAtom& a, const TEdAtom& b);

/// Whether a path leads from one end to the other without the bond.
bool IsRingBond(const TEdBond& bond);
/// The atoms of a smallest ring through the bond, from its first atom round to its second; empty when there is none
/// of at most `maxSize` atoms. With `via`, only rings that leave the first atom towards that neighbour count.
std::vector<TEdAtom*> SmallestRingOf(const TEdBond& bond, int maxSize, const TEdAtom* via = nullptr);

/// Whether `ChangeKind`, unforced, would change anything.
bool WouldChangeKind(const TEdBond& bond, std::string_view queryText, TBondKind request);

/// These two mark the bond as changed.
void SetDoubleBondPosition(TEdBond& bond, TDoubleBondPosition position);
void SetCrossingLevel(TEdBond& bond, bool onTop);

} // namespace qor::chemobjects
