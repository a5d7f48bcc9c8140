// A cleaning library that answers the mirror image at a tenth of the size, and one point too few when there is a
// fluorine atom.

#include "lib/core/GlobalStream.h"
#include "molecule/CoordMolecule.h"
#include "platform/system/Exports.h"

using namespace qor;

QOR_EXPORT int GetVersion()
{
    return 1;
}

QOR_EXPORT system::HGLOBAL OptimizeMolecule(system::HGLOBAL handle)
{
    core::TGMStream request(handle);
    auto structure = molecule::T3DCoordMolecule::CreateFromStream(request);
    if (structure.AtomSymbol(1) == "F")
        structure.Coordinates.pop_back();
    core::TGMStream answer(4096, 4096);
    answer.WriteInteger(static_cast<int>(structure.Coordinates.size()));
    for (const molecule::TPosition& position : structure.Coordinates)
        answer.WriteValue(molecule::TPosition2D{-position.X / 10, position.Y / 10});
    return answer.Handle;
}

QOR_EXPORT_ORDINALS({1, ::GetVersion}, {2, ::OptimizeMolecule})
