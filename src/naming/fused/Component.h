#pragma once

#include "naming/fused/TableMolecule.h"

#include <vector>

namespace qor::naming {

/// Free rings that hang together and touch a component.
struct TZone
{
    TRingSet AttachRings; ///< Those that share a bond with the component.
    TRingSet ZoneRings;
};

using TZones = std::vector<TZone>;

/// An entry and the rings that it stands for: all that seniority looks at.
struct TPlacedEntry
{
    TEntryRef Entry;
    TRingSet CoveredRings;
};

struct TComponent;
/// Alternatives for one role.
using TComponentsCollection = std::vector<TComponent>;

/// One placement of an entry on the structure, and what has been found around it.
struct TComponent : TPlacedEntry
{
    bool IsBenzoHeterocycle() const { return Entry->OwnedCopy && !Entry->IsMonocycle; }
    /// Benzene or a single hetero ring: one half of a benzo-heterocycle.
    bool CanJoinBenzoPair() const
    {
        return Entry->Presentation.Count() == 1 &&
               (Entry->Presentation.RingAt(0).HasHetero || Entry->ParentName == "benzene");
    }

    TRingSet AdjacentRings;
    TRingSet FreeRings; ///< Still to be named around this component.
    TAtomMap ComponentToStructure;
    TAtomMap StructureToComponent;
    std::vector<TComponentsCollection> Attached; ///< One list for each zone.
    bool IsMain = false;
};

TZones BuildZones(const TAromaMoleculePresentation& structure, const TComponent& component);

/// Places entries on a structure.
class TSubComponentFinder
{
public:
    /// Both must outlive the finder.
    TSubComponentFinder(const TMolecule& molecule, const TAromaMoleculePresentation& structure)
        : m_molecule(molecule), m_structure(structure)
    {}

    /// One placement for each set of allowed rings that fits the entry and holds the required ones.
    /// `loose` does not compare elements. The other allowed rings become its `FreeRings`.
    TComponentsCollection FindComponent(const TEntryRef& entry, TRingSet allowed, bool loose,
                                        TRingSet required = {}) const;

    // These make an entry for the purpose. The list has one component, or none when the entry cannot be made.

    TComponentsCollection SingleRingComponent(int ring, TRingSet allowed, bool loose) const;
    TComponentsCollection BuildBenzoComponent(TRingSet pair, TRingSet allowed) const;

private:
    TComponentsCollection RunTimeComponent(TRingSet rings, TRingSet allowed, bool loose, TRunTimeType type) const;

    const TMolecule& m_molecule;
    const TAromaMoleculePresentation& m_structure;
};

} // namespace qor::naming
