#pragma once

#include "optimise3d/forcefield/WorkTables.h"

#include <span>

namespace qor::optimise3d {

/// Which kinds of term count.
struct TTermSwitches
{
    bool UseStretch = false;
    bool UseBend = false;
    bool UseImproper = false;
    bool UseContacts = false;
    bool UseTorsion = false;
};

/// The energy in kcal/mol at one geometry, and its slope.
struct TEvaluation
{
    double Energy = 0;
    TVectors Gradient;
    double GradientNorm = 0;
    double RmsGradient = 0;
};

/// Overwrites `result`, whose storage is used again.
void TotalEnergyAndGradient(const TWorkTables& tables, TTermSwitches terms, TEvaluation& result);

/// Saturates at 1e28.
double DotProduct(std::span<const TVector> u, std::span<const TVector> v);

} // namespace qor::optimise3d
