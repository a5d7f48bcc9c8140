#include "viewer3d/model/Measurement.h"

#include "lib/core/Numbers.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace qor::viewer3d {

using molecule::T3DCoordMolecule;

namespace {

struct TVector
{
    double X, Y, Z;
};

TVector AtomVector(const T3DCoordMolecule& molecule, int to, int from)
{
    const molecule::TPosition a = molecule.Position(to), b = molecule.Position(from);
    return {a.X - b.X, a.Y - b.Y, a.Z - b.Z};
}

double VectorLength(TVector v)
{
    return std::hypot(v.X, v.Y, v.Z);
}

double DotProduct(TVector v, TVector w)
{
    return v.X * w.X + v.Y * w.Y + v.Z * w.Z;
}

TVector CrossProduct(TVector v, TVector w)
{
    return {v.Y * w.Z - v.Z * w.Y, v.Z * w.X - v.X * w.Z, v.X * w.Y - v.Y * w.X};
}

double ArcCosSafe(double x)
{
    constexpr double AsGoodAsZero = 0.001;
    return std::acos(std::abs(x) < AsGoodAsZero ? 0 : std::clamp(x, -1.0, 1.0));
}

/// In degrees; nothing when a vector is too short to have a direction.
std::optional<double> AngleBetween(TVector v, TVector w)
{
    constexpr double Shortest = 0.001;
    if (VectorLength(v) < Shortest || VectorLength(w) < Shortest)
        return std::nullopt;
    return ArcCosSafe(DotProduct(v, w) / (VectorLength(v) * VectorLength(w))) * 180 / std::numbers::pi;
}

/// Of three bonds in a row. Positive when, seen along the middle one, the near bond turns clockwise onto the far one.
std::optional<double> TorsionAngle(TVector a, TVector b, TVector c)
{
    const auto angle = AngleBetween(CrossProduct(a, b), CrossProduct(b, c));
    // The viewer's axes are left-handed, so the triple product has the opposite of its usual sign.
    return angle && DotProduct(a, CrossProduct(b, c)) > 0 ? -*angle : angle;
}

std::string AngleText(std::optional<double> degrees)
{
    return degrees ? core::RealToStrFmt(6, 3, *degrees) + " Deg" : "undefined";
}

} // namespace

void TMeasurement::Start(TMeasure mode)
{
    m_mode = mode;
    m_picksToMake = static_cast<int>(mode);
    m_model.Picks = {};
}

bool TMeasurement::HoverPick(TPoint point)
{
    if (m_picksToMake == 0)
        return false;
    TPicks& picks = m_model.Picks;
    const bool followsBonds = m_mode != TMeasure::Distance && m_picksToMake < static_cast<int>(m_mode);
    const int atom = m_model.AtomAt(point, followsBonds ? picks[m_picksToMake].Atom : 0);
    if (atom != 0 && std::ranges::count(picks, atom, &TPick::Atom) > 0)
        return false;
    return std::exchange(picks[m_picksToMake - 1].Atom, atom) != atom;
}

void TMeasurement::ClickPick()
{
    if (m_picksToMake > 0 && m_model.Picks[m_picksToMake - 1].Atom != 0)
        m_model.Picks[--m_picksToMake].Confirmed = true;
    else
        Start(m_mode);
}

std::string TMeasurement::Prompt() const
{
    return m_mode == TMeasure::Distance    ? "Distance( * , * ) : Select 2 atoms"
           : m_mode == TMeasure::BondAngle ? "BondAngle( * , * , * ) : Select 3 atoms"
                                           : "TorsionAngle( * , * , * , * ) : Select 4 atoms";
}

std::string TMeasurement::Text() const
{
    if (m_mode == TMeasure::None)
        return {};
    std::string text = m_mode == TMeasure::Distance    ? "Distance ("
                       : m_mode == TMeasure::BondAngle ? "Bond Angle ("
                                                       : "Torsion Angle (";
    for (int slot = static_cast<int>(m_mode) - 1; slot >= 0; --slot) {
        if (const int atom = m_model.Picks[slot].Atom; atom == 0) {
            text += " * ";
        } else {
            std::string symbol = m_model.Molecule->AtomSymbol(atom).Symbol();
            symbol.resize(2, ' ');
            text += symbol + std::to_string(atom);
        }
        text += slot > 0 ? ", " : ") = ";
    }
    return m_model.Picks[0].Atom == 0 ? text : text + ValueText();
}

std::string TMeasurement::ValueText() const
{
    const auto between = [this](int to, int from) {
        return AtomVector(*m_model.Molecule, m_model.Picks[to].Atom, m_model.Picks[from].Atom);
    };
    if (m_mode == TMeasure::Distance)
        return core::RealToStrFmt(8, 4, VectorLength(between(1, 0))) + " A";
    if (m_mode == TMeasure::BondAngle)
        return AngleText(AngleBetween(between(2, 1), between(0, 1)));
    return AngleText(TorsionAngle(between(1, 0), between(2, 1), between(3, 2)));
}

} // namespace qor::viewer3d
