#pragma once

#include "naming/fused/Component.h"
#include "naming/fused/ComponentTable.h"

namespace qor::naming {

/// The search for the components of one fused system.
class TMyType
{
public:
    /// All three must outlive the search.
    TMyType(const TMolecule& molecule, const TAromaMoleculePresentation& presentation,
            const TAromaMoleculesTable& table)
        : m_presentation(presentation), m_table(table), m_finder(molecule, presentation)
    {}

    /// The main components, each with all that is attached to it; empty when there is no arrangement.
    TComponentsCollection Run();
    bool CarbonMode() const { return m_carbonMode; }

private:
    // The main component.
    TComponentsCollection FindArrangement();
    TComponentsCollection FindMainComponents();
    TComponentsCollection FindMainMonocycles() const;
    TComponentsCollection PlaceTableRing(const std::vector<int>& ringOrder) const;

    // Attached components. A list is narrowed to the alternatives that work; false when none is left.
    TComponentsCollection FindAttachedComponents(const TZone& zone);
    /// Answers the zones for which nothing was found.
    TZones AttachToZones(TComponent& component);
    bool ResolveAttachments(TComponentsCollection& components, const TPlacedEntry& main);
    bool ResolveComponent(TComponent& component, const TPlacedEntry& main, TComponentsCollection& replacements);

    // Benzo-heterocycles.
    bool ResolveOpenZones(TComponent& component, const TZones& zones, const TPlacedEntry& main,
                          TComponentsCollection& replacements);
    TComponentsCollection PairWithNeighbour(const TComponent& component, TRingSet partners, const TPlacedEntry& main);
    bool AcceptArrangement(TComponentsCollection& mains);
    bool CombineBenzoHeterocycles(TComponentsCollection& components, const TPlacedEntry& main);
    /// Nothing when the component has no partner; otherwise what takes its place.
    std::optional<TComponentsCollection> CombineWithAttached(const TComponent& component) const;
    void KeepBenzoCandidate(const TComponent& component);
    TComponentsCollection TryBenzoCandidates();

    // Multiparent systems.
    bool HasMultiparent(const TComponentsCollection& mains);
    bool AreTwinParents(TComponent a, TComponent b, TRingSet regionA, TRingSet regionB);
    bool AttachForMultiparent(TComponent& component);

    bool IsLessSenior(const TPlacedEntry& a, const TPlacedEntry& b) const;
    TElementCode SearchElement() const { return m_carbonMode ? "C" : m_presentation.SeniorElement; }
    /// Reports a step; false once the search has been stopped or has used up its steps.
    bool Continues(int caption, int step = 0, int stepCount = 1);

    const TAromaMoleculePresentation& m_presentation;
    const TAromaMoleculesTable& m_table;
    TSubComponentFinder m_finder;
    TComponentsCollection m_benzoCandidates; ///< The most senior last.
    int m_mainRingCount = 0;
    int m_nextTableIndex = 0;
    int m_steps = 0;
    bool m_carbonMode = false;
    bool m_exhausted = false;
    bool m_benzoPassDone = false;
    bool m_stopped = false;
};

} // namespace qor::naming
