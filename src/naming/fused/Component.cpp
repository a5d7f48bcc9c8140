#include "naming/fused/Component.h"

#include <algorithm>

namespace qor::naming {

namespace {

bool IsCompatible(const TRingPresentation& own, const TRingPresentation& target, bool loose)
{
    return own.RingSize() == target.RingSize() && (loose || own.HasHetero == target.HasHetero) &&
           own.FusionPositionCount() <= target.FusionPositionCount();
}

/// One bond of an entry's ring laid on one of the structure's, which fixes how the two rings lie on each other.
struct TOverlay
{
    int EntryRing = 0;
    int EntryPosition = 0;
    int Ring = 0;
    int Position = 0;
    bool Forwards = true;
};

/// One attempt to lay an entry on the structure.
class TRingMapper
{
public:
    TRingMapper(const TAromaMoleculePresentation& structure, const TEntryRef& entry, int atomCount, TRingSet allowed,
                bool loose)
        : m_structure(structure), m_entry(entry->Presentation), m_allowed(allowed), m_loose(loose)
    {
        m_component.Entry = entry;
        m_component.ComponentToStructure.resize(atomCount + 1);
        m_component.StructureToComponent.resize(atomCount + 1);
    }

    /// Null when the entry does not fit that way.
    const TComponent* Place(const TOverlay& start)
    {
        m_component.CoveredRings = m_component.AdjacentRings = m_matchedEntryRings = {};
        std::ranges::fill(m_component.ComponentToStructure, 0);
        std::ranges::fill(m_component.StructureToComponent, 0);
        return MapRing(start) ? &m_component : nullptr;
    }

private:
    bool MapRing(const TOverlay& overlay)
    {
        if (m_matchedEntryRings[overlay.EntryRing] || m_component.CoveredRings[overlay.Ring])
            return m_matchedEntryRings[overlay.EntryRing] && m_component.CoveredRings[overlay.Ring];
        const TRingPresentation& own = m_entry.RingAt(overlay.EntryRing);
        const TRingPresentation& target = m_structure.RingAt(overlay.Ring);
        if (!m_allowed[overlay.Ring] || !IsCompatible(own, target, m_loose))
            return false;

        const int size = own.RingSize();
        const auto ownAt = [&](int step) -> const TBondInfo& {
            return own.Positions[(overlay.EntryPosition + step) % size];
        };
        const auto targetAt = [&](int step) -> const TBondInfo& {
            return target.Positions[(overlay.Position + (overlay.Forwards ? step : size - step)) % size];
        };
        // Walking backwards, a bond begins at the atom of the following position.
        for (int step = 0; step < size; ++step)
            if (!MapBond(ownAt(step), targetAt(step)) ||
                !MapAtom(ownAt(step), targetAt(overlay.Forwards ? step : step - 1)))
                return false;

        m_matchedEntryRings.set(overlay.EntryRing);
        m_component.CoveredRings.set(overlay.Ring);
        for (int step = 0; step < size; ++step) {
            const TBondInfo& ownBond = ownAt(step);
            const TBondInfo& bond = targetAt(step);
            if (ownBond.Fused &&
                !MapRing({ownBond.NeighbourRing, ownBond.BackPosition, bond.NeighbourRing, bond.BackPosition,
                          overlay.Forwards == (ownBond.Orientation == bond.Orientation)}))
                return false;
        }
        return true;
    }

    bool MapBond(const TBondInfo& own, const TBondInfo& target)
    {
        if (!target.Fused)
            return !own.Fused;
        const bool neighbourMatched = m_component.CoveredRings[target.NeighbourRing];
        if (own.Fused)
            return neighbourMatched == m_matchedEntryRings[own.NeighbourRing];
        m_component.AdjacentRings.set(target.NeighbourRing);
        return !neighbourMatched;
    }

    bool MapAtom(const TBondInfo& own, const TBondInfo& target)
    {
        if (!m_loose && own.Element != target.Element)
            return false;
        const int earlierOwn = std::exchange(m_component.StructureToComponent[target.Atom], own.Atom);
        const int earlierTarget = std::exchange(m_component.ComponentToStructure[own.Atom], target.Atom);
        return earlierOwn == 0 ? earlierTarget == 0 : earlierOwn == own.Atom;
    }

    const TAromaMoleculePresentation& m_structure;
    const TAromaMoleculePresentation& m_entry;
    TRingSet m_allowed;
    bool m_loose = false;
    TRingSet m_matchedEntryRings;
    TComponent m_component;
};

void Flood(const TAromaMoleculePresentation& structure, int ring, TRingSet free, TRingSet& reached)
{
    reached.set(ring);
    for (const TBondInfo& position : structure.RingAt(ring).Positions)
        if (position.Fused && free[position.NeighbourRing] && !reached[position.NeighbourRing])
            Flood(structure, position.NeighbourRing, free, reached);
}

} // namespace

TZones BuildZones(const TAromaMoleculePresentation& structure, const TComponent& component)
{
    TZones zones;
    TRingSet frontier = component.AdjacentRings & component.FreeRings;
    for (const int ring : RingIndexes(frontier)) {
        if (!frontier[ring])
            continue;
        TZone& zone = zones.emplace_back();
        Flood(structure, ring, component.FreeRings, zone.ZoneRings);
        zone.AttachRings = zone.ZoneRings & frontier;
        frontier &= ~zone.ZoneRings;
    }
    return zones;
}

TComponentsCollection TSubComponentFinder::FindComponent(const TEntryRef& entry, TRingSet allowed, bool loose,
                                                         TRingSet required) const
{
    const TAromaMoleculePresentation& own = entry->Presentation;
    if (own.Rings.size() > allowed.count() || own.Rings.size() < required.count() ||
        entry->Count() > m_molecule.Count() || IsMoreSeniorElement(m_structure.SeniorElement, own.SeniorElement))
        return {};

    TComponentsCollection components;
    const auto keep = [&](const TComponent* placed) {
        if (placed == nullptr || (required & ~placed->CoveredRings).any() ||
            std::ranges::count(components, placed->CoveredRings, &TComponent::CoveredRings) > 0)
            return;
        components.emplace_back(*placed).FreeRings = allowed & ~placed->CoveredRings;
    };
    TRingMapper mapper(m_structure, entry, m_molecule.Count(), allowed, loose);
    for (int ring = 0; ring < m_structure.Count(); ++ring)
        if (allowed[ring] && IsCompatible(own.RingAt(0), m_structure.RingAt(ring), loose))
            for (int position = 0; position < m_structure.RingAt(ring).RingSize(); ++position)
                for (const bool forwards : {false, true})
                    keep(mapper.Place({0, 0, ring, position, forwards}));
    return components;
}

TComponentsCollection TSubComponentFinder::SingleRingComponent(int ring, TRingSet allowed, bool loose) const
{
    return RunTimeComponent(OnlyRing(ring), allowed, loose, TRunTimeType::SingleRing);
}

TComponentsCollection TSubComponentFinder::BuildBenzoComponent(TRingSet pair, TRingSet allowed) const
{
    return RunTimeComponent(pair, allowed, false, TRunTimeType::BenzoHeterocycle);
}

TComponentsCollection TSubComponentFinder::RunTimeComponent(TRingSet rings, TRingSet allowed, bool loose,
                                                            TRunTimeType type) const
{
    TAtomMap kept = m_molecule.NewAtomMap();
    for (const int ring : RingIndexes(rings))
        for (const TBondInfo& position : m_structure.RingAt(ring).Positions)
            kept[position.Atom] = 1;
    const TEntryRef entry = TAromaTableMolecule::CreateFromMolecule(m_molecule, loose, type, kept);
    TComponentsCollection components = entry ? FindComponent(entry, rings, loose, rings) : TComponentsCollection();
    for (TComponent& component : components)
        component.FreeRings = allowed & ~rings;
    return components;
}

} // namespace qor::naming
