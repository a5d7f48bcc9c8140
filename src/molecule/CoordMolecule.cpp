#include "molecule/CoordMolecule.h"

#include "molecule/molfile/SDFMolecule.h"
#include "molecule/streams/ListStream.h"

#include <cmath>

namespace qor::molecule {

void T2DCoordMolecule::AtomsRenumbered(const TAtomMap& newNumbers)
{
    DropRemovedAtoms(Coordinates, newNumbers);
}

T3DCoordMolecule T3DCoordMolecule::CreateFromSDF(const TSDFMolecule& source)
{
    T3DCoordMolecule molecule(source);
    source.CopyCoordinatesTo(molecule);
    return molecule;
}

T3DCoordMolecule T3DCoordMolecule::CreateFragment(const T3DCoordMolecule& source, int fragment,
                                                  const TAtomMap& fragments)
{
    T3DCoordMolecule molecule(TMolecule::CreateFragment(source, fragment, fragments));
    for (int atom = 1, kept = 0; atom <= source.Count(); ++atom)
        if (fragments[atom] == fragment)
            molecule.Position(++kept) = source.Position(atom);
    return molecule;
}

T3DCoordMolecule T3DCoordMolecule::CreateFromStream(core::TBaseStream& stream)
{
    T3DCoordMolecule molecule(TMolecule::CreateFromStream(stream));
    molecule.ReadCoordinates(stream);
    return molecule;
}

void T3DCoordMolecule::WriteWithCoords(core::TBaseStream& stream, bool withAtomExtras) const
{
    WriteTo(stream);
    if (withAtomExtras)
        WriteAtomExtras(stream);
    WriteCoordinates(stream);
}

void T3DCoordMolecule::ReadCoordinates(core::TBaseStream& stream)
{
    Coordinates.resize(Count());
    for (TPosition& position : Coordinates) {
        position = stream.ReadValue<TPosition>();
        CheckRead(stream, std::isfinite(position.X) && std::isfinite(position.Y) && std::isfinite(position.Z));
    }
}

void T3DCoordMolecule::WriteCoordinates(core::TBaseStream& stream) const
{
    for (int i = 0; i < Count(); ++i)
        stream.WriteValue(i < std::ssize(Coordinates) ? Coordinates[i] : TPosition{});
}

void T3DCoordMolecule::ResizeCoordinates(int count)
{
    if (count >= 0 && count <= MaxCoordinates)
        Coordinates.resize(count);
}

void T3DCoordMolecule::ScaleDown(double bondLength)
{
    constexpr double NoLength = 1e-6;
    const double factor = StandardMolFileBond / (std::abs(bondLength) < NoLength ? 1 : bondLength);
    for (TPosition& position : Coordinates)
        for (float* value : {&position.X, &position.Y, &position.Z})
            *value = static_cast<float>(*value * factor);
}

void T3DCoordMolecule::AtomsRenumbered(const TAtomMap& newNumbers)
{
    DropRemovedAtoms(Coordinates, newNumbers);
}

} // namespace qor::molecule
