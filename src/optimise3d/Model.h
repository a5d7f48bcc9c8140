#pragma once

#include "optimise3d/Errors.h"
#include "optimise3d/Minimiser.h"

#include <string>

namespace qor::core {
class TBaseStream;
}

namespace qor::molecule {
class T3DCoordMolecule;
}

namespace qor::optimise3d {

/// A bond as one of its atoms sees it.
struct TModelBond
{
    int Atom = 0; ///< The other one.
    TBondOrder Order = TBondOrder::Single;
    TStereoMark Mark = TStereoMark::None;
};

struct TAtom
{
    int FirstNeighbour() const { return Neighbours.empty() ? 0 : Neighbours.front().Atom; }

    std::string Symbol;    ///< "C", "Cl"
    int HydrogenCount = 0; ///< Those still to be placed.
    int Charge = 0;
    TVector Position = {};
    std::vector<TModelBond> Neighbours = {};
};

/// The structure that is optimised. Atoms are numbered from 1.
class T3dMolecule
{
public:
    int Count() const { return static_cast<int>(m_atoms.size()); }
    const TAtom& Atom(int number) const { return m_atoms.at(number - 1); }

    void AddAtom(TAtom atom) { m_atoms.push_back(std::move(atom)); }
    /// Sets or adds the bond; a wedge is narrow at a. False, changing nothing, unless a and b are two atoms.
    bool SetBondKind(int a, int b, TBondOrder order, TStereoMark wedge = TStereoMark::None);
    /// Makes an atom of one of the heavy atom's implicit hydrogens.
    void AddHydrogen(int heavy, TVector position);

    /// One run, which appends the hydrogens that it places. `progress` finds the atoms at their current positions.
    TErrorCode Optimize(const TProgressCallback& progress, std::uint32_t seed);
    TWorkTables LoadWorkTables() const;

    /// The geometry record: a chunk with the atom count and, for each atom, x, y, z and its first neighbour.
    void WriteCoordinates(core::TBaseStream& stream) const;

private:
    void CopyPositions(const TWorkTables& tables);
    void StoreCoordinates(const TWorkTables& tables);

    std::vector<TAtom> m_atoms;
};

class T3DFrom3DCoordMolecule : public T3dMolecule
{
public:
    /// Leaves query bonds out, and perceives the source's rings if need be. Throws `EFail` when it lacks coordinates.
    explicit T3DFrom3DCoordMolecule(molecule::T3DCoordMolecule& source);

    /// Gives the source the model's geometry and the hydrogens that were placed.
    void WriteBack(molecule::T3DCoordMolecule& source) const;
};

} // namespace qor::optimise3d
