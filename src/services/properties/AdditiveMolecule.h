#pragma once

#include "molecule/Molecule.h"
#include "services/properties/Models.h"

#include <optional>

namespace qor::properties {

/// Which letters a code set uses for an atom's own bonds; "S" when none applies.
namespace BondOption {
inline constexpr int AllAromatic = 0x01;  ///< O
inline constexpr int Aromatic = 0x02;     ///< A
inline constexpr int Triple = 0x04;       ///< T
inline constexpr int ThreeDoubles = 0x08; ///< Q
inline constexpr int Oxo = 0x10;          ///< X
inline constexpr int TwoDoubles = 0x20;   ///< W
inline constexpr int Double = 0x40;       ///< D
} // namespace BondOption

/// Which letters it uses for the atom's surroundings; "*" when none applies.
namespace EnvironmentOption {
inline constexpr int Aromatic = 0x01;       ///< A
inline constexpr int Junction = 0x02;       ///< S: a ring atom with a substituent
inline constexpr int Ring = 0x04;           ///< R
inline constexpr int Linker = 0x08;         ///< L: between two aromatic atoms
inline constexpr int NextToAromatic = 0x10; ///< N
inline constexpr int NextToRing = 0x20;     ///< M
inline constexpr int Chain = 0x40;          ///< C
} // namespace EnvironmentOption

struct TEstimate
{
    double Value = 0;
    double Error = 0; ///< Negative for an exact value.
};

/// A structure as the models see it: without hydrogen atoms, perceived, and with neutral nitro groups and oxides.
class TAdditiveMolecule : public molecule::TMolecule
{
public:
    explicit TAdditiveMolecule(const molecule::TMolecule& structure);

    /// Element, number of neighbours, bond letter and environment letter of each atom: "C_2OA".
    std::vector<std::string> ComputeAtomCodes(int environmentOptions, int bondOptions) const;
    /// How often each atom code occurs, and the codes of the whole molecule, which begin with "_".
    TCodes CollectCodes(int environmentOptions, int bondOptions) const;

private:
    void StripExplicitHydrogens() { FoldAllExplicitHydrogens(); }
};

/// From the first code set that knows all atoms. Nothing for ions and for a value outside the model's range.
std::optional<TEstimate> EvaluateModel(const TModel& model, const TAdditiveMolecule& molecule);

} // namespace qor::properties
