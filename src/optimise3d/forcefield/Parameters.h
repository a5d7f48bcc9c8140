#pragma once

#include "optimise3d/forcefield/WorkTables.h"

// The constants of the force field, in ångström, kcal/mol and radians. Classes and codes count from 1.
namespace qor::optimise3d {

struct TBendParameters
{
    double ForceConstant = 0;
    double Angle = 0;
    /// In degrees. A wider angle has no term, which leaves room for ligands that stand opposite.
    double UpperLimit = 0;
};

struct TTorsionParameters
{
    double Barrier = 0;
    double Multiplier = 0;
    double Periodicity = 0;
    double Phase = 0;
};

struct TContactParameters
{
    double Radius = 0; ///< The energy is lowest at twice this distance, where the two atoms touch.
    double WellDepth = 0;
};

const TBendParameters& BendParameters(int bendClass);
const TTorsionParameters& TorsionParameters(int torsionClass);
const TContactParameters& ContactParameters(int contactCode);

void AssignStretchParameters(TWorkTables& tables);
void AssignBendClasses(TWorkTables& tables);
void AssignTorsionClasses(TWorkTables& tables);
void AssignContactParameters(TWorkTables& tables);

/// Gives every term of the wire frame its parameters.
inline void SetUpForceField(TWorkTables& tables)
{
    AssignStretchParameters(tables);
    AssignBendClasses(tables);
    AssignTorsionClasses(tables);
    AssignContactParameters(tables);
}

} // namespace qor::optimise3d
