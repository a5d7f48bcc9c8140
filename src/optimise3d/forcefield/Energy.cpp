#include "optimise3d/forcefield/Energy.h"

#include "optimise3d/forcefield/Parameters.h"

namespace qor::optimise3d {
namespace {

/// The energy of one term and its derivative by the term's distance or angle.
struct TTerm
{
    double Energy = 0;
    double Slope = 0;
};

TTerm Harmonic(double forceConstant, double deviation)
{
    return {forceConstant * deviation * deviation, 2 * forceConstant * deviation};
}

TTerm StretchEnergy(double distance, const TStretchParameters& stretch)
{
    return Harmonic(stretch.ForceConstant, distance - stretch.Length);
}

/// The 12-6 form. For atoms that all but coincide the energy is capped, while they still repel each other.
TTerm NonbondedPairEnergy(double distance, const TContactParameters& contact)
{
    constexpr double Cap = 100000;
    constexpr double ClosestRatio = 3.16;
    const double inverse = 1 / distance;
    const double rho = 2 * contact.Radius * inverse;
    const double rho3 = rho * rho * rho;
    const double rho6 = rho3 * rho3;
    if (rho > ClosestRatio)
        return {Cap, -6 * inverse * Cap * (1 / (1 - 2 / rho6) + 1)};
    const double scaled = contact.WellDepth * rho6;
    return {std::min(scaled * (rho6 - 2), Cap), -12 * inverse * scaled * (rho6 - 1)};
}

TTerm HarmonicBendEnergy(double angle, const TBendParameters& bend)
{
    return Harmonic(bend.ForceConstant, angle - bend.Angle);
}

TTerm OctahedralBendEnergy(double angle)
{
    constexpr double ForceConstant = 50;
    constexpr double HalfRightAngle = 0.7853985;
    const TTerm term = Harmonic(ForceConstant, std::sin(angle / 2) - std::sin(HalfRightAngle));
    return {term.Energy, term.Slope * std::cos(angle / 2) / 2};
}

TTerm TorsionEnergy(double angle, const TTorsionParameters& torsion, double divisor)
{
    const double barrier = torsion.Barrier * torsion.Multiplier / divisor;
    const double turn = (angle + torsion.Phase) * torsion.Periodicity;
    return {barrier * (1 + std::cos(turn)), -torsion.Periodicity * barrier * std::sin(turn)};
}

TTerm ImproperEnergy(double angle, double forceConstant, double target)
{
    return Harmonic(forceConstant, angle - target);
}

/// Each sum answers the energy of its kind of term and adds to the gradient.
class TTermSums
{
public:
    TTermSums(const TWorkTables& tables, TVectors& gradient)
        : m_tables(tables), m_at(tables.Coordinates), m_gradient(gradient)
    {}

    double StretchSum()
    {
        double sum = 0;
        for (const TBondRecord& bond : m_tables.BondTable)
            sum += AddPair(bond.First, bond.Second, [&](double r) { return StretchEnergy(r, bond.Stretch); });
        return sum;
    }

    double ContactSum()
    {
        double sum = 0;
        auto code = m_tables.ContactCodes.begin();
        for (int i = 0, count = m_tables.AtomCount(); i < count; ++i)
            for (int j = i + 1; j < count; ++j, ++code)
                if (*code != NoContact)
                    sum += AddPair(i, j, [&](double r) { return NonbondedPairEnergy(r, ContactParameters(*code)); });
        return sum;
    }

    double BendSum()
    {
        double sum = 0;
        for (const TAngleRecord& record : m_tables.AngleTable) {
            const auto [a, vertex, c] = record.Atoms;
            const TBendParameters& bend = BendParameters(record.BendClass);
            const double degrees = BondAngle(m_at[a], m_at[vertex], m_at[c]);
            if (degrees > bend.UpperLimit)
                continue;
            const double angle = degrees * RadiansPerDegree;
            const TTerm term = m_tables.TypeOf(vertex) == TAtomType::S66 ? OctahedralBendEnergy(angle)
                                                                         : HarmonicBendEnergy(angle, bend);
            sum += Add(term, record.Atoms, BendGradient(m_at[a], m_at[vertex], m_at[c]));
        }
        return sum;
    }

    double TorsionSum()
    {
        double sum = 0;
        for (const TTorsionRecord& record : m_tables.TorsionTable)
            if (record.TorsionClass != 0)
                sum += AddDihedral(record.Atoms, [&](double angle) {
                    return TorsionEnergy(angle, TorsionParameters(record.TorsionClass), record.Divisor);
                });
        return sum;
    }

    double ImproperSum()
    {
        double sum = 0;
        for (std::span rest(m_tables.ImproperTable); !rest.empty();) {
            const int degree = m_tables.AtomRows[rest.front().front()].Degree();
            const int count = degree == 4 ? ImpropersOfFourNeighbours : ImpropersOfThreeNeighbours;
            sum += AddImpropersOfCentre(rest.first(count));
            rest = rest.subspan(count);
        }
        return sum;
    }

private:
    double AddImpropersOfCentre(std::span<const TImproperRecord> records)
    {
        constexpr double TetrahedralAngle = 0.615577891;
        constexpr int Senses[ImpropersOfFourNeighbours] = {1, -1, -1, 1, 1, -1};

        const int centre = records.front().front();
        const int drawn = m_tables.ChiralitySigns[centre];
        const bool fourNeighbours = records.size() == ImpropersOfFourNeighbours;
        const bool pyramidal = !fourNeighbours && (drawn != 0 || m_tables.TypeOf(centre) == TAtomType::C3);
        const double forceConstant = pyramidal ? 80 : 40;
        int sense = 0;
        if (fourNeighbours || pyramidal)
            sense = drawn != 0 ? drawn : m_tables.Dihedral(records.front()) >= 0 ? 1 : -1;

        double sum = 0;
        for (std::size_t i = 0; i < records.size(); ++i) {
            const double target = sense * (fourNeighbours ? Senses[i] : 1) * TetrahedralAngle;
            sum += AddDihedral(records[i], [&](double angle) { return ImproperEnergy(angle, forceConstant, target); });
        }
        return sum;
    }

    double AddPair(int i, int j, auto termAtDistance)
    {
        const TVector apart = m_at[j] - m_at[i];
        const double distance = std::max(Length(apart), Vanishing);
        const TTerm term = termAtDistance(distance);
        const TVector slope = term.Slope / distance * apart;
        m_gradient[i] -= slope;
        m_gradient[j] += slope;
        return term.Energy;
    }

    double AddDihedral(const std::array<int, 4>& atoms, auto termAtAngle)
    {
        const auto [a, b, c, d] = atoms;
        return Add(termAtAngle(m_tables.Dihedral(atoms) * RadiansPerDegree), atoms,
                   TorsionGradient(m_at[a], m_at[b], m_at[c], m_at[d]));
    }

    template <std::size_t Count>
    double Add(TTerm term, const std::array<int, Count>& atoms, const std::array<TVector, Count>& derivatives)
    {
        for (std::size_t i = 0; i < Count; ++i)
            m_gradient[atoms[i]] += term.Slope * derivatives[i];
        return term.Energy;
    }

    const TWorkTables& m_tables;
    const TVectors& m_at;
    TVectors& m_gradient;
};

} // namespace

void TotalEnergyAndGradient(const TWorkTables& tables, TTermSwitches terms, TEvaluation& result)
{
    result.Gradient.assign(tables.Coordinates.size(), {});
    TTermSums sums(tables, result.Gradient);
    result.Energy = terms.UseStretch ? sums.StretchSum() : 0;
    result.Energy += terms.UseContacts ? sums.ContactSum() : 0;
    result.Energy += terms.UseBend ? sums.BendSum() : 0;
    result.Energy += terms.UseTorsion ? sums.TorsionSum() : 0;
    result.Energy += terms.UseImproper ? sums.ImproperSum() : 0;

    result.GradientNorm = std::sqrt(DotProduct(result.Gradient, result.Gradient));
    result.RmsGradient = result.GradientNorm / std::sqrt(std::max(1, 3 * tables.AtomCount()));
}

double DotProduct(std::span<const TVector> u, std::span<const TVector> v)
{
    constexpr long double Saturation = 1e28;
    long double sum = 0;
    for (std::size_t i = 0; i < u.size(); ++i)
        sum += Dot(u[i], v[i]);
    return static_cast<double>(std::min(sum, Saturation));
}

} // namespace qor::optimise3d
