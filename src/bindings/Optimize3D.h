#pragma once

#include "bindings/LibraryBinding.h"

#include <vector>

namespace qor::chemobjects {
class TEdMol;
}

namespace qor::molecule {
class T3DCoordMolecule;
class TMolecule;
} // namespace qor::molecule

namespace qor::bindings {

inline constexpr const char* CannotOptimizeCaption = "Cannot Apply 3D Optimization";

bool Optimize3DLibraryExists(std::string_view folder = {});

/// Why the optimiser cannot take the structure; empty when it can.
std::string_view ObstacleTo3D(const molecule::TMolecule& structure);
bool CheckStructureFor3D(const molecule::TMolecule& structure, bool showMessages);

/// Unlike the other bindings it can be made without its library; `Optimize` then fails and the error text says why.
class T3DOptimizeDLL : public TLibraryBinding
{
public:
    explicit T3DOptimizeDLL(std::string_view folder = {});

    std::string GetLastErrorText() const;
    /// The window receives the progress and the geometries as `LibraryAnswer`s.
    bool Optimize(const molecule::T3DCoordMolecule& structure, gui::HWND window) const;
};

struct T3DAtomInfo4Vardex
{
    float X = 0;
    float Y = 0;
    float Z = 0;
    /// For an added hydrogen: the atom that carries it, from 1.
    std::int32_t AttachedTo = 0;
};

/// A geometry block: the atoms of the structure in their order, then the hydrogens that the optimiser added.
struct T3DMolInfo4Vardex
{
    /// Throws `EFail` when the stream is cut short or holds a coordinate that is no number.
    explicit T3DMolInfo4Vardex(core::TBaseStream& stream);

    std::vector<T3DAtomInfo4Vardex> Atoms;
};

/// Gives the atoms the optimiser's coordinates, at its scale, and adds its hydrogens if the preferences say so.
/// False, changing nothing, when the block cannot be read or has too few atoms.
bool ApplyOptimized3DCoords(chemobjects::TEdMol& structure, core::TBaseStream& geometry);

} // namespace qor::bindings
