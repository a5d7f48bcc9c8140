#include "optimise3d/Minimiser.h"

namespace qor::optimise3d {

double InitialStepLength(double rmsGradient)
{
    constexpr std::pair<double, double> LengthFromGradient[] = {{100, 3}, {50, 2},  {20, 1.2}, {10, 1},
                                                                {5, 0.8}, {1, 0.6}, {0.5, 0.4}};
    for (const auto& [gradient, length] : LengthFromGradient)
        if (rmsGradient >= gradient)
            return length;
    return rmsGradient * (rmsGradient >= 0.01 ? 0.4 : 0.2);
}

TMinimisation TMinimiser::MinimizeEnergy(TTermSwitches terms, double rmsGradientLimit)
{
    constexpr int MaxIterations = 500;
    constexpr int CheckInterval = 5;
    constexpr double StalledShare = 0.97;

    m_terms = terms;
    m_restartState = TRestartState::SteepestDescent;
    ShiftCoordinatesToOrigin();
    Evaluate();

    double referenceRms = m_current.RmsGradient;
    bool descending = true;
    bool stopped = false;
    for (int iteration = 1; std::isfinite(m_current.Energy); ++iteration) {
        stopped = !m_progress(m_current.RmsGradient);
        if (stopped || m_current.RmsGradient <= rmsGradientLimit || iteration > MaxIterations)
            break;
        if (iteration % CheckInterval == 0) {
            ShiftCoordinatesToOrigin();
            if (m_current.RmsGradient > StalledShare * referenceRms)
                ShakeAndRestart();
            referenceRms = m_current.RmsGradient;
        }
        descending = Descend();
    }
    ShiftCoordinatesToOrigin();

    if (stopped)
        return TMinimisation::Stopped;
    const bool sound = std::isfinite(m_current.Energy) && (descending || m_current.RmsGradient <= rmsGradientLimit);
    return sound ? TMinimisation::Finished : TMinimisation::Stuck;
}

/// One line search; false when it found no lower energy.
bool TMinimiser::Descend()
{
    constexpr double LeastGain = 1e-7;

    ChooseDirection();
    m_startCoordinates = m_tables.Coordinates;
    m_previous = m_current;
    const bool lowered = LineSearch();
    m_restartState = lowered                                      ? TRestartState::Conjugate
                     : m_restartState == TRestartState::Conjugate ? TRestartState::SteepestDescent
                                                                  : TRestartState::Shake;
    if (m_restartState == TRestartState::Shake || std::abs(m_current.Energy - m_previous.Energy) < LeastGain)
        ShakeAndRestart();
    return lowered;
}

void TMinimiser::ChooseDirection()
{
    const TVectors& gradient = m_current.Gradient;
    const int variableCount = 3 * m_tables.AtomCount();
    if (m_restartState == TRestartState::Conjugate && ++m_stepsSinceRestart >= variableCount)
        m_restartState = TRestartState::SteepestDescent;

    double beta = 0;
    if (m_restartState == TRestartState::Conjugate) {
        beta = (DotProduct(gradient, gradient) - DotProduct(m_previous.Gradient, gradient)) /
               (m_previous.GradientNorm * m_previous.GradientNorm);
    } else {
        m_searchDirection.assign(gradient.size(), {});
        m_stepsSinceRestart = 1;
    }
    for (std::size_t i = 0; i < gradient.size(); ++i)
        m_searchDirection[i] = beta * m_searchDirection[i] - gradient[i];

    if (DotProduct(gradient, m_searchDirection) > 0)
        for (TVector& component : m_searchDirection)
            component = -component;
}

/// Brackets a minimum and settles on the first interpolated point that lies below the start.
bool TMinimiser::LineSearch()
{
    constexpr int MaxExpansions = 6;
    constexpr double Expansion = 4;
    constexpr int MaxTrials = 8;
    constexpr double NarrowestBracket = 1e-10;

    const double startEnergy = m_current.Energy;
    const double directionLength = std::sqrt(DotProduct(m_searchDirection, m_searchDirection));
    if (directionLength < Vanishing)
        return false;

    TTrial a{0, startEnergy, DotProduct(m_current.Gradient, m_searchDirection)};
    TTrial b = StepCoordinates(InitialStepLength(m_current.RmsGradient) / directionLength);
    const double firstStep = b.Step;
    for (int expansions = 0; b.Energy <= startEnergy; ++expansions) {
        // Atoms that only drift apart never raise the energy; they go no further than the first step.
        if (expansions == MaxExpansions)
            return StepCoordinates(firstStep).Energy < startEnergy;
        b = StepCoordinates(Expansion * b.Step);
    }

    for (int trial = 0; trial < MaxTrials && std::abs(b.Step - a.Step) >= NarrowestBracket; ++trial) {
        const TTrial c = StepCoordinates(InterpolateMinimum(a, b));
        if (c.Energy < startEnergy)
            return true;
        (c.Energy <= a.Energy ? a : b) = c;
    }
    return false;
}

/// The minimum of the cubic through both points, or the middle when it has none between them.
double TMinimiser::InterpolateMinimum(const TTrial& a, const TTrial& b)
{
    const double width = b.Step - a.Step;
    const double z = 3 * (a.Energy - b.Energy) / width + a.Slope + b.Slope;
    const double discriminant = z * z - a.Slope * b.Slope;
    if (discriminant >= 0) {
        const double w = std::sqrt(discriminant);
        const double share = 1 - (b.Slope + w - z) / (b.Slope - a.Slope + 2 * w);
        if (share > 0 && share < 1)
            return a.Step + width * share;
    }
    return a.Step + width / 2;
}

TMinimiser::TTrial TMinimiser::StepCoordinates(double step)
{
    for (std::size_t i = 0; i < m_startCoordinates.size(); ++i)
        m_tables.Coordinates[i] = m_startCoordinates[i] + step * m_searchDirection[i];
    Evaluate();
    return {step, m_current.Energy, DotProduct(m_current.Gradient, m_searchDirection)};
}

void TMinimiser::ShakeAndRestart()
{
    ShakeCoordinates(m_current.RmsGradient);
    Evaluate();
    m_restartState = TRestartState::SteepestDescent;
}

void TMinimiser::ShakeCoordinates(double rmsGradient)
{
    constexpr double SteepestGradient = 10000;
    constexpr double WidthPerGradient = 0.0005;
    const double width = std::min(rmsGradient, SteepestGradient) * WidthPerGradient;
    for (TVector& position : m_tables.Coordinates)
        position += width * TVector{NextRandom() - 0.5, NextRandom() - 0.5, NextRandom() - 0.5};
}

void TMinimiser::ShiftCoordinatesToOrigin()
{
    TVector largest{-HUGE_VAL, -HUGE_VAL, -HUGE_VAL};
    for (const auto [x, y, z] : m_tables.Coordinates)
        largest = {std::max(largest.X, x), std::max(largest.Y, y), std::max(largest.Z, z)};
    for (TVector& position : m_tables.Coordinates)
        position -= largest;
}

double TMinimiser::NextRandom()
{
    return static_cast<double>(m_random()) / (std::mt19937::max() + 1.0);
}

} // namespace qor::optimise3d
