#pragma once

#include "chemobjects/model/Plane.h"
#include "chemobjects/model/Structures.h"
#include "editor/structure/StructureTypes.h"

// Going through the atoms and bonds of several structures. The visitor must not add or remove any.
namespace qor::editor {

using TStructureList = std::vector<TEdMol*>;

inline constexpr std::uint8_t SelectedOrSaved = chemobjects::StateBit::Selected | chemobjects::StateBit::Saved;

void ForEachAtom(const TStructureList& structures, const std::invocable<TEdAtom&> auto& visit)
{
    for (const TEdMol* structure : structures)
        for (const auto& atom : structure->Atoms())
            visit(*atom);
}

void ForEachBond(const TStructureList& structures, const std::invocable<TEdBond&> auto& visit)
{
    for (const TEdMol* structure : structures)
        for (const auto& bond : structure->Bonds())
            visit(*bond);
}

void ForEachPart(const TStructureList& structures, const std::invocable<TEdObject&> auto& visit)
{
    ForEachAtom(structures, visit);
    ForEachBond(structures, visit);
}

void ForEachSelectedAtom(const TStructureList& structures, const std::invocable<TEdAtom&> auto& visit)
{
    ForEachAtom(structures, [&](TEdAtom& atom) {
        if (atom.IsSelected())
            visit(atom);
    });
}

void ForEachSelectedBond(const TStructureList& structures, const std::invocable<TEdBond&> auto& visit)
{
    ForEachBond(structures, [&](TEdBond& bond) {
        if (bond.IsSelected())
            visit(bond);
    });
}

inline std::array<TEdAtom*, 2> EndsOf(const TEdBond& bond)
{
    return {&bond.Atom1(), &bond.Atom2()};
}

inline bool HasSelectedEnd(const TEdBond& bond)
{
    return bond.Atom1().IsSelected() || bond.Atom2().IsSelected();
}

inline bool IsWhollySelected(const TEdMol& structure)
{
    return std::ranges::all_of(structure.Atoms(), &TEdAtom::IsSelectedOrSaved);
}

/// Edited since it was last painted, or since the background work last saw it.
inline bool IsChanged(const TEdObject& part)
{
    return part.Modified || part.HasState(chemobjects::StateBit::Changed);
}

inline bool HasChangedParts(const TEdMol& structure)
{
    const auto isChanged = [](const auto& part) { return IsChanged(*part); };
    return std::ranges::any_of(structure.Atoms(), isChanged) || std::ranges::any_of(structure.Bonds(), isChanged);
}

/// Chooses the side of each double bond's second line anew.
inline void PlaceSecondLines(const TEdMol& structure, TRect& changed)
{
    for (const auto& bond : structure.Bonds()) {
        if (bond->Kind != chemobjects::TBondKind::Double)
            continue;
        const TRect before = bond->GetBounds();
        if (bond->PlaceSecondLine()) {
            chemobjects::Widen(&changed, before.United(bond->GetBounds()));
            bond->CrossingState = chemobjects::TCrossingState::Unmeasured;
        }
    }
}

} // namespace qor::editor
