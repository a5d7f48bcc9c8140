#include "naming/fused/ComponentSearch.h"

#include "naming/fused/Arranger.h"

#include <algorithm>

namespace qor::naming {

namespace {

/// More arrangements than this are not worth naming; the search then gives none rather than an arbitrary few.
constexpr std::size_t MaxPositions = 4096;

class TPositionBuilder
{
public:
    TPositionBuilder(const TMolecule& molecule, const TAromaMoleculePresentation& presentation)
        : m_molecule(molecule), m_presentation(presentation)
    {}

    /// One position for each way of choosing among the alternatives in the component's tree.
    TPositions Expand(const TComponent& component, TRingSet parentRings)
    {
        TPositions positions{Place(component, parentRings)};
        for (const TComponentsCollection& list : component.Attached) {
            const TPositions choices = ExpandAlternatives(list, component.CoveredRings);
            m_overflow |= positions.size() * choices.size() > MaxPositions;
            if (m_overflow)
                return {};
            for (const TPosition& position : std::exchange(positions, {}))
                for (const TPosition& choice : choices)
                    positions.emplace_back(position).AttachedPositions.push_back(choice);
        }
        return positions;
    }

    bool Overflow() const { return m_overflow; }

private:
    /// Of those that bear the most attached components.
    TPositions ExpandAlternatives(const TComponentsCollection& list, TRingSet parentRings)
    {
        std::size_t most = 0;
        for (const TComponent& alternative : list)
            most = std::max(most, alternative.Attached.size());
        TPositions positions;
        for (const TComponent& alternative : list)
            if (alternative.Attached.size() == most)
                std::ranges::move(Expand(alternative, parentRings), std::back_inserter(positions));
        return positions;
    }

    TBonds BondsOf(TRingSet rings) const
    {
        TBonds bonds;
        for (const int index : RingIndexes(rings)) {
            const molecule::TRing& ring = m_molecule.Rings[m_presentation.RingAt(index).RingIndex];
            for (const int atom : ring.Cycle)
                bonds.Add({atom, m_molecule.BondCode(atom, ring.NextInCycle(atom)), ring.NextInCycle(atom)});
        }
        return bonds;
    }

    TPosition Place(const TComponent& component, TRingSet parentRings) const
    {
        TPosition position;
        position.Entry = component.Entry;
        position.StructureToComponent = component.StructureToComponent;
        position.ComponentToStructure = component.ComponentToStructure;
        for (const int own : component.StructureToComponent)
            position.OutsideAtoms.push_back(own == 0 && !position.OutsideAtoms.empty());

        const TRingSet outside = m_presentation.AllRings() & ~component.CoveredRings;
        for (const int ring : RingIndexes(outside))
            position.OutsideRings.push_back(m_presentation.RingAt(ring).RingIndex);
        const TBonds ownBonds = BondsOf(component.CoveredRings);
        for (const TBond& bond : BondsOf(outside))
            if (ownBonds.Find(bond.Low, bond.High) == nullptr)
                position.OutsideBonds.Add(bond);
        for (const TBond& bond : BondsOf(parentRings))
            if (ownBonds.Find(bond.Low, bond.High) != nullptr)
                position.FusionBonds.Add(bond);
        return position;
    }

    const TMolecule& m_molecule;
    const TAromaMoleculePresentation& m_presentation;
    bool m_overflow = false;
};

bool ComesFirst(const TPosition& a, const TPosition& b)
{
    if (a.OutsideBonds.Count() != b.OutsideBonds.Count())
        return a.OutsideBonds.Count() < b.OutsideBonds.Count();
    return std::ranges::lexicographical_compare(a.OutsideBonds, b.OutsideBonds,
                                                [](const TBond& x, const TBond& y) { return CompareBonds(x, y) < 0; });
}

TPositions BuildPositions(TComponentsCollection mains, TPositionBuilder builder)
{
    if (!std::ranges::all_of(mains, &TComponent::IsBenzoHeterocycle))
        std::erase_if(mains, [](const TComponent& main) { return main.IsBenzoHeterocycle(); });
    TPositions positions;
    for (const TComponent& main : mains)
        std::ranges::move(builder.Expand(main, {}), std::back_inserter(positions));
    std::ranges::stable_sort(positions, ComesFirst);
    return builder.Overflow() ? TPositions() : positions;
}

} // namespace

std::optional<TFusedComponents> FindFusedComponents(const TRingCompareMolecule& molecule)
{
    const TAromaMoleculesTable* table = LoadFusedComponentTable();
    if (table == nullptr)
        return std::nullopt;
    const std::optional<TAromaMoleculePresentation> presentation = TAromaMoleculePresentation::Create(molecule, true);
    if (!presentation)
        return std::nullopt;

    TMyType search(molecule, *presentation, *table);
    TPositions positions = BuildPositions(search.Run(), {molecule, *presentation});
    if (positions.empty())
        return std::nullopt;
    return TFusedComponents{std::move(positions), search.CarbonMode()};
}

} // namespace qor::naming
