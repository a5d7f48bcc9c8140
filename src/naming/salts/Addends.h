#pragma once

#include "molecule/Molecule.h"
#include "naming/assembly/CombineItem.h"

#include <optional>

namespace qor::naming {

/// A component of one atom with its hydrogens.
struct TAddend
{
    /// Nothing unless it is one that is cited by a plain word in the current mode: water, hydrogen chloride, and in
    /// CAS mode also metals and simple ions.
    static std::optional<TAddend> Of(const TMolecule& component);

    bool IsAmmonia() const { return Element == "N" && Hydrogens == 3 && Charge == 0; }
    bool IsProton() const { return Element == "H" && Charge == 1; }
    /// "hydrate", "hydrochloride", "iron(3+)". It stands for the component's first atom.
    TCombineItem Name(bool ammoniaAsCation) const;

    TElementCode Element;
    int Charge = 0;
    int Hydrogens = 0;
};

} // namespace qor::naming
