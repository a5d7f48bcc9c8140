#include "optimise3d/Stages.h"

#include "optimise3d/HydrogenPlacement.h"
#include "optimise3d/forcefield/Parameters.h"
#include "optimise3d/forcefield/Stereo.h"
#include "optimise3d/forcefield/WireFrame.h"

namespace qor::optimise3d {
namespace {

double FinalGradientLimit(int atomCount)
{
    constexpr std::pair<int, double> LimitUpToCount[] = {{8, 0.075}, {12, 0.15}, {19, 0.35}, {99, 1.0}};
    for (const auto& [count, limit] : LimitUpToCount)
        if (atomCount <= count)
            return limit;
    return 1.5;
}

double MeanBondLength(const TWorkTables& tables)
{
    double sum = 0;
    for (const TBondRecord& bond : tables.BondTable)
        sum += AtomDistance(tables.Coordinates[bond.First], tables.Coordinates[bond.Second]);
    return sum > Vanishing ? sum / static_cast<double>(tables.BondTable.size()) : 1;
}

/// Brings the drawing to the size of a molecule and out of its plane, the further the more attempts have failed.
void InitializeGeometry(TWorkTables& tables, TMinimiser& minimiser, int failures)
{
    constexpr double BondLength = 1.5;
    constexpr double ShakeAsAtGradient = 500;
    constexpr double LiftShare = 0.1;
    constexpr double MostLiftShare = 0.6;

    LiftWedgedAtoms(tables, std::min(LiftShare * (1 + 2 * failures), MostLiftShare));
    const double scale = BondLength / MeanBondLength(tables);
    for (TVector& position : tables.Coordinates)
        position = scale * position;
    minimiser.ShakeCoordinates(ShakeAsAtGradient * (1 + failures));
}

TMinimisation MinimizeInStages(TMinimiser& minimiser, int atomCount)
{
    const std::pair<TTermSwitches, double> stages[] = {
        // stretch, bend, improper, contacts, torsion; RMS gradient to reach
        {{true, true, false, false, false}, 1000},
        {{true, true, true, false, false}, 20},
        {{true, true, true, true, false}, 10},
        {{true, true, true, true, true}, FinalGradientLimit(atomCount)},
    };
    TMinimisation outcome = TMinimisation::Finished;
    for (const auto& [terms, limit] : stages)
        if (outcome != TMinimisation::Stopped)
            outcome = minimiser.MinimizeEnergy(terms, limit);
    return outcome;
}

/// An unlucky shake can end in a jam or in another isomer; the run then starts again from the drawing.
TErrorCode MinimizeDrawnIsomer(TWorkTables& tables, TMinimiser& minimiser)
{
    constexpr int MaxAttempts = 16;

    const TDrawnIsomer isomer(tables);
    const TVectors drawing = tables.Coordinates;
    TMinimisation outcome = TMinimisation::Finished;
    for (int attempt = 0; attempt < MaxAttempts; ++attempt) {
        tables.Coordinates = drawing;
        InitializeGeometry(tables, minimiser, attempt);
        outcome = MinimizeInStages(minimiser, tables.AtomCount());
        if (outcome == TMinimisation::Stopped || (outcome == TMinimisation::Finished && isomer.IsKeptBy(tables)))
            return TErrorCode::None;
    }
    tables.Coordinates = drawing;
    return outcome == TMinimisation::Stuck ? TErrorCode::MinimisationFailed : TErrorCode::IsomerNotReached;
}

TErrorCode PlaceAllHydrogens(TWorkTables& tables)
{
    constexpr int MaxAtomsWithHydrogens = 242;
    for (int atom = 0, count = tables.AtomCount(); atom < count; ++atom) {
        PlaceImplicitHydrogens(tables, atom);
        if (tables.AtomCount() > MaxAtomsWithHydrogens)
            return TErrorCode::TooManyHydrogens;
    }
    return TErrorCode::None;
}

} // namespace

TErrorCode SetUpModel(TWorkTables& tables)
{
    const TErrorCode code = SetUpWireFrame(tables);
    if (code == TErrorCode::None)
        SetUpForceField(tables);
    return code;
}

TErrorCode RunOptimiserStages(TWorkTables& tables, const TProgressCallback& progress, std::uint32_t seed)
{
    if (const TErrorCode code = SetUpModel(tables); code != TErrorCode::None)
        return code;
    TMinimiser minimiser(tables, progress, seed);
    if (const TErrorCode code = MinimizeDrawnIsomer(tables, minimiser); code != TErrorCode::None)
        return code;
    return PlaceAllHydrogens(tables);
}

} // namespace qor::optimise3d
