// The library that gives a structure a fresh drawing in the plane.

#include "lib/core/Startup.h"
#include "platform/system/Exports.h"
#include "services/cleaning/CleanCoord.h"

using namespace qor;

QOR_EXPORT int GetVersion()
{
    return 1;
}

/// Takes a block with a `T3DCoordMolecule` and answers a new one with a `TCleanCoord`, or null.
/// Both blocks are the caller's to free.
QOR_EXPORT system::HGLOBAL OptimizeMolecule(system::HGLOBAL request)
{
    return system::GuardExport(system::HGLOBAL{}, [&] {
        core::QorSysStartup();
        return cleaning::CleanMoleculeBlock(request);
    });
}

QOR_EXPORT_ORDINALS({1, ::GetVersion}, {2, ::OptimizeMolecule})
