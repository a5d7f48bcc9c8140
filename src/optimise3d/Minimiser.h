#pragma once

#include "optimise3d/forcefield/Energy.h"

#include <functional>
#include <random>

namespace qor::optimise3d {

/// Gets the RMS gradient once in each iteration. False stops the run.
using TProgressCallback = std::function<bool(double rmsGradient)>;

enum class TMinimisation
{
    Finished, ///< At the gradient limit, or still descending when the iterations ran out.
    Stuck,    ///< Above the limit, and the last line search failed.
    Stopped
};

/// The length of the first trial displacement of a line search.
double InitialStepLength(double rmsGradient);

/// Polak-Ribière conjugate gradients on the coordinates of the tables, with a random shake when progress stalls.
class TMinimiser
{
public:
    TMinimiser(TWorkTables& tables, TProgressCallback progress, std::uint32_t seed)
        : m_tables(tables), m_progress(std::move(progress)), m_random(seed)
    {}

    TMinimisation MinimizeEnergy(TTermSwitches terms, double rmsGradientLimit);
    /// Displaces every atom at random: the steeper the gradient, the further.
    void ShakeCoordinates(double rmsGradient);

private:
    enum class TRestartState
    {
        Conjugate,
        SteepestDescent,
        Shake
    };

    /// A point on the line of search.
    struct TTrial
    {
        double Step = 0;
        double Energy = 0;
        double Slope = 0;
    };

    static double InterpolateMinimum(const TTrial& a, const TTrial& b);

    void Evaluate() { TotalEnergyAndGradient(m_tables, m_terms, m_current); }
    bool Descend();
    void ChooseDirection();
    bool LineSearch();
    TTrial StepCoordinates(double step);
    void ShakeAndRestart();
    void ShiftCoordinatesToOrigin();
    double NextRandom();

    TWorkTables& m_tables;
    TProgressCallback m_progress;
    std::mt19937 m_random;

    TTermSwitches m_terms;
    TEvaluation m_current;
    TEvaluation m_previous; ///< At the start of the last line search.
    TVectors m_startCoordinates;
    TVectors m_searchDirection;
    TRestartState m_restartState = TRestartState::SteepestDescent;
    int m_stepsSinceRestart = 0;
};

} // namespace qor::optimise3d
