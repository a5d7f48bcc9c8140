#include "DrawnSmiles.h"

#include "lib/core/Numbers.h"
#include "molecule/Hydrogens.h"

#include <cctype>
#include <cmath>
#include <map>
#include <numbers>
#include <stdexcept>
#include <utility>

namespace qor::tools {

using namespace molecule;

namespace {

void Require(bool condition, const char* complaint)
{
    if (!condition)
        throw std::runtime_error(complaint);
}

float Number(std::string_view text)
{
    float value = 0;
    Require(core::StrToSingleChecked(text, value), "a direction or length is no number");
    return value;
}

class TParser
{
public:
    TParser(std::string_view text, float bondLength) : m_rest(text), m_bondLength(bondLength) {}

    T2DCoordMolecule Parse()
    {
        while (!m_rest.empty())
            ReadItem();
        Require(m_branches.empty() && m_openRings.empty(), "a branch or a ring is left open");
        m_molecule.ClassifyRingBonds();
        for (TAtom& atom : m_molecule.Atoms())
            Require(atom.Element.IsGeneric() || AssignHydrogensKeepCharge(atom), "an atom has a wrong valence");
        return m_molecule;
    }

private:
    bool Accept(char c)
    {
        const bool found = m_rest.starts_with(c);
        m_rest.remove_prefix(found);
        return found;
    }

    std::string_view Take(std::size_t count)
    {
        Require(count <= m_rest.size(), "the structure is cut short");
        return std::exchange(m_rest, m_rest.substr(count)).substr(0, count);
    }

    void ReadItem()
    {
        if (Accept('=')) {
            m_nextBond = ChainDouble;
        } else if (Accept('#')) {
            m_nextBond = ChainTriple;
        } else if (Accept('(')) {
            m_branches.push_back(m_current);
        } else if (Accept(')')) {
            Require(!m_branches.empty(), "a branch ends that has not begun");
            m_current = m_branches.back();
            m_branches.pop_back();
        } else if (std::isdigit(m_rest[0])) {
            OpenOrCloseRing(Take(1)[0]);
        } else {
            ReadAtom();
        }
    }

    void BondCurrentTo(int atom)
    {
        Require(m_molecule.SetBond(m_current, atom, std::exchange(m_nextBond, ChainSingle)), "a bond is impossible");
    }

    void OpenOrCloseRing(char digit)
    {
        if (const auto open = m_openRings.extract(digit))
            BondCurrentTo(open.mapped());
        else
            m_openRings[digit] = m_current;
    }

    void ReadAtom()
    {
        const bool bracketed = Accept('[');
        Require(!m_rest.empty() && std::isupper(m_rest[0]), "an element symbol is expected");
        TAtom atom{.Element = Take(m_rest.size() > 1 && std::islower(m_rest[1]) ? 2 : 1)};
        if (bracketed) {
            atom.Charge = Accept('+') ? 1 : Accept('-') ? -1 : 0;
            Require(Accept(']'), "']' is expected");
        }
        const int number = m_molecule.AddAtom(atom).Number;
        m_molecule.Coordinates.push_back(m_current != 0 ? ReadPlace() : TPosition2D{});
        if (m_current != 0)
            BondCurrentTo(number);
        m_current = number;
    }

    TPosition2D ReadPlace()
    {
        Require(Accept('{'), "an atom lacks its direction");
        const std::string_view step = Take(m_rest.find('}'));
        Accept('}');
        const std::size_t comma = step.find(',');
        const float angle = Number(step.substr(0, comma)) * std::numbers::pi_v<float> / 180;
        const float length = m_bondLength * (comma == std::string_view::npos ? 1 : Number(step.substr(comma + 1)));
        const TPosition2D from = m_molecule.Position(m_current);
        // Molecules have y pointing down.
        return {from.X + length * std::cos(angle), from.Y - length * std::sin(angle)};
    }

    std::string_view m_rest;
    float m_bondLength = 1;
    T2DCoordMolecule m_molecule;
    int m_current = 0;
    int m_nextBond = ChainSingle;
    std::vector<int> m_branches;
    std::map<char, int> m_openRings;
};

} // namespace

T2DCoordMolecule ParseDrawnSmiles(std::string_view text, float bondLength)
{
    return TParser(text, bondLength).Parse();
}

} // namespace qor::tools
