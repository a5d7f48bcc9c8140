#include "chemobjects/labels/Shorthand.h"
#include "chemobjects/model/EdMol.h"
#include "chemobjects/model/Plane.h"
#include "chemobjects/styles/Preferences.h"
#include "graphics/geometry/Angles.h"

#include <algorithm>
#include <set>

// Turning a label text into atoms, and finding room for them.
namespace qor::chemobjects {

using graphics::Pi;

namespace {

constexpr int MaxRingSize = 8;

/// Grows a drawing outwards from one atom, with chains in zigzag and rings as regular polygons.
class TSprouter
{
public:
    TSprouter(std::set<TEdAtom*> unplaced, float bondLength) : m_unplaced(std::move(unplaced)), m_length(bondLength) {}

    void GrowFrom(TEdAtom& start)
    {
        m_queue = {&start};
        for (std::size_t i = 0; i < m_queue.size(); ++i) {
            TEdAtom& atom = *m_queue[i];
            for (const TEdBond* bond : atom.Bonds())
                if (!IsPlaced(bond->OtherAtom(atom)))
                    PlaceRing(SmallestRingOf(*bond, MaxRingSize));
            PlaceNeighbours(atom);
        }
    }

private:
    bool IsPlaced(TEdAtom& atom) const { return !m_unplaced.contains(&atom); }

    void Put(TEdAtom& atom, TRPoint point)
    {
        if (m_unplaced.erase(&atom) == 0)
            return;
        atom.MoveTo(point);
        m_queue.push_back(&atom);
    }

    std::vector<double> TakenAngles(const TEdAtom& atom) const
    {
        std::vector<double> angles;
        for (const TEdBond* bond : atom.Bonds())
            if (IsPlaced(bond->OtherAtom(atom)))
                angles.push_back(AngleOf(bond->OtherAtom(atom).Point() - atom.Point()));
        return angles;
    }

    /// Of two places, the one farther from what is drawn.
    TRPoint Roomier(const TEdMol& structure, TRPoint a, TRPoint b) const
    {
        const auto nearness = [](TRPoint offset) { return 1 / (Dot(offset, offset) + 1); };
        double balance = 0;
        for (const auto& atom : structure.Atoms())
            if (IsPlaced(*atom))
                balance += nearness(atom->Point() - a) - nearness(atom->Point() - b);
        return balance > 0 ? b : a;
    }

    void PlaceNeighbours(TEdAtom& atom)
    {
        const std::vector<double> taken = TakenAngles(atom);
        const TAngularGap gap = taken.empty() ? TAngularGap{Pi / 2, 2 * Pi} : WidestGap(taken);
        const auto at = [&](double turn) { return atom.Point() + DirectionAt(gap.Start + turn) * m_length; };
        const double shares = static_cast<double>(atom.Bonds().size() - taken.size() + (taken.empty() ? 0 : 1));
        const bool bent = taken.size() == 1 && atom.Bonds().size() == 2 && atom.BondCounts().OrderSum < 4;

        std::vector<TEdBond*> open;
        std::ranges::copy_if(atom.Bonds(), std::back_inserter(open),
                             [&](const TEdBond* bond) { return !IsPlaced(bond->OtherAtom(atom)); });
        // The chain goes straight on through the middle of three branches, as in a sulfone.
        if (open.size() == 3)
            std::swap(open[1], open[2]);
        for (int place = 1; TEdBond * bond : open)
            Put(bond->OtherAtom(atom),
                bent ? Roomier(atom.Structure(), at(2 * Pi / 3), at(4 * Pi / 3)) : at(gap.Width * place++ / shares));
    }

    void PlaceRing(std::vector<TEdAtom*> ring)
    {
        // A ring through atoms that were drawn before is none of the label's own.
        const auto placed = std::ranges::count_if(ring, [&](TEdAtom* atom) { return IsPlaced(*atom); });
        if (placed == 0 || placed > 2)
            return;
        // The ring is turned to start with its placed atom, or with the two of the bond that it is fused on.
        while (!IsPlaced(*ring.front()) || IsPlaced(*ring.back()))
            std::ranges::rotate(ring, ring.begin() + 1);
        const double step = 2 * Pi / static_cast<double>(ring.size());
        const double radius = m_length / 2 / std::sin(step / 2);
        const TRPoint first = ring[0]->Point();
        const TAngularGap gap = WidestGap(TakenAngles(*ring[0]));
        TRPoint centre = first + DirectionAt(gap.Start + gap.Width / 2) * radius;
        double turn = step;
        if (IsPlaced(*ring[1])) {
            const TRPoint second = ring[1]->Point();
            const TRPoint inwards =
                graphics::PerpendicularVector(graphics::UnitDirection(first, second)) * (radius * std::cos(step / 2));
            const TRPoint middle = graphics::MidPoint(first, second);
            centre = Roomier(ring[0]->Structure(), middle + inwards, middle - inwards);
            turn = std::copysign(step, Cross(first - centre, second - centre));
        }
        for (double angle = AngleOf(first - centre); TEdAtom * atom : ring) {
            Put(*atom, centre + DirectionAt(angle) * radius);
            angle += turn;
        }
    }

    std::set<TEdAtom*> m_unplaced;
    float m_length;
    std::vector<TEdAtom*> m_queue;
};

/// In the direction in which the label is written, so that the last is the one at its outer end.
std::vector<TEdBond*> BondsAlongText(const TEdAtom& atom)
{
    const float direction = atom.HydrogenSide() == THydrogenPosition::Left ? -1 : 1;
    std::vector bonds(atom.Bonds().begin(), atom.Bonds().end());
    std::ranges::stable_sort(bonds, {}, [&](const TEdBond* bond) { return bond->OtherAtom(atom).X * direction; });
    return bonds;
}

/// The fragment's atoms, the first of which is `head`, all lying where that does.
std::vector<TEdAtom*> AddFragment(TEdAtom& head, const TShorthandFragment& fragment)
{
    TEdMol& structure = head.Structure();
    const TEdBond* model = head.NextBond(nullptr);
    head.LabelMode = TLabelMode::Automatic;
    head.ChangeElement(*fragment.Atoms[0].Element);
    std::vector<TEdAtom*> atoms{&head};
    for (std::size_t i = 1; i < fragment.Atoms.size(); ++i) {
        TEdAtom& atom = *atoms.emplace_back(&TEdAtom::CreateCopy(head, structure));
        atom.Element = fragment.Atoms[i].Element;
        atom.SetNumberText("");
    }
    for (const auto& [first, second, order] : fragment.Bonds) {
        TEdBond& bond = structure.AddBond(std::make_unique<TEdBond>(*atoms[first], *atoms[second],
                                                                    model ? model->Scale : head.Scale,
                                                                    model ? model->Style() : CurrentBondStyle));
        bond.Kind = static_cast<TBondKind>(order);
        bond.SetStateBits(head.State & StateBit::Selected);
    }
    return atoms;
}

/// Moves what hangs on `atom`, apart from what lies across the bond.
void MoveBranch(TEdAtom& atom, const TEdBond& stem, TRPoint by)
{
    std::set<const TEdAtom*> seen{&atom, &stem.OtherAtom(atom)};
    for (std::vector open{&atom}; !open.empty();) {
        const TEdAtom* current = open.back();
        open.pop_back();
        for (const TEdBond* bond : current->Bonds())
            if (TEdAtom& next = bond->OtherAtom(*current); seen.insert(&next).second)
                open.emplace_back(&next)->MoveTo(next.Point() + by);
    }
}

/// `onward` is the bond that leaves a stretch of chain at its tail, or null.
void Arrange(const std::vector<TEdAtom*>& atoms, TEdAtom& tail, TEdBond* onward, float bondLength)
{
    TEdAtom& head = *atoms.front();
    std::set unplaced(atoms.begin() + 1, atoms.end());
    if (!onward || IsRingBond(*onward)) {
        TSprouter(std::move(unplaced), bondLength).GrowFrom(head);
        if (onward)
            head.Structure().MoveBondEnd(*onward, head, tail);
        return;
    }
    // What lay beyond the label makes way for the chain.
    TEdAtom& beyond = onward->OtherAtom(head);
    const TRPoint before = beyond.Point();
    head.Structure().MoveBondEnd(*onward, head, tail);
    unplaced.insert(&beyond);
    TSprouter(std::move(unplaced), bondLength).GrowFrom(head);
    MoveBranch(beyond, *onward, beyond.Point() - before);
}

} // namespace

std::optional<TShorthandFragment> TEdAtom::LabelFragment() const
{
    if (!HasLabelText())
        return std::nullopt;
    std::vector<int> orders;
    for (const TEdBond* bond : BondsAlongText(*this))
        orders.push_back(bond->Order());
    return BuildShorthand(LabelText, orders, AttachGroup);
}

bool TEdAtom::CanExpandLabel() const
{
    return LabelFragment().has_value();
}

bool TEdAtom::ParseLabel()
{
    const TElement* element = molecule::TElementCollection::FindBySymbol(LabelText);
    if (element && element->Symbol == LabelText) {
        ChangeElement(*element);
        return true;
    }
    const auto fragment = LabelFragment();
    if (!fragment)
        return false;
    LabelText = fragment->Text;
    ReleaseLayout();
    const TShorthandFragment::TAtom& only = fragment->Atoms.front();
    if (fragment->Atoms.size() > 1 || !LabelText.starts_with(only.Element->Symbol))
        return false;
    ChangeElement(*only.Element);
    Impose(only.Charge, only.HCount);
    if (!IsLabelVisible())
        LabelMode = TLabelMode::Shown;
    return true;
}

bool TEdAtom::ExpandLabel(bool selectedOnly, TRect* changed)
{
    const auto fragment = selectedOnly && !IsSelected() ? std::nullopt : LabelFragment();
    if (!fragment)
        return false;
    TEdMol& structure = Structure();
    if (changed)
        Widen(changed, structure.GetBounds());
    const TEdBond* typical = structure.TypicalBond();
    const float bondLength = typical && typical->Length2D() > 1 ? typical->Length2D() : DefaultBondLength(Scale);
    TEdBond* onward = fragment->Tail > 0 ? BondsAlongText(*this).back() : nullptr;

    const std::vector<TEdAtom*> atoms = AddFragment(*this, *fragment);
    Arrange(atoms, *atoms[fragment->Tail], onward, bondLength);
    for (std::size_t i = 0; i < atoms.size(); ++i) {
        atoms[i]->Impose(fragment->Atoms[i].Charge, fragment->Atoms[i].HCount);
        atoms[i]->MarkChanged();
    }
    structure.RecomputeLayout();
    if (changed)
        Widen(changed, structure.GetBounds());
    return true;
}

} // namespace qor::chemobjects
