#pragma once

#include "optimise3d/Errors.h"
#include "optimise3d/forcefield/WorkTables.h"

namespace qor::optimise3d {

/// Types the atoms and lists the bonds, angles, torsions and contacts. The coordinates are only read.
TErrorCode SetUpWireFrame(TWorkTables& tables);

struct TCumuleneChain
{
    int Length = 0;   ///< The number of cumulated carbons.
    int LastLink = 0; ///< The last of them.
    int FarEnd = 0;   ///< The atom behind it.
};

/// Walks from `previous` through the cumulated carbon `start` and those that follow it.
TCumuleneChain FollowCumuleneChain(const TWorkTables& tables, int previous, int start);

} // namespace qor::optimise3d
