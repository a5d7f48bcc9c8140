#include "tautomers/engine/KeptHydrogens.h"

#include <algorithm>
#include <cmath>

namespace qor::tautomers {

using namespace molecule;

namespace {

TElementCode IsotopeSymbol(const TAtom& hydrogen)
{
    return hydrogen.Isotope == 2 ? TElementCode("D") : hydrogen.Isotope == 3 ? TElementCode("T") : hydrogen.Element;
}

/// One bond length from the holder, in the direction that leaves most room.
void PlaceBeside(TAtom& hydrogen, const TMolecule& structure, const TAtom& holder)
{
    constexpr int Directions = 12;
    const TAtom& neighbour = structure.GetAtom(holder.Bonds().begin()->Atom);
    const double length = std::hypot(neighbour.X - holder.X, neighbour.Y - holder.Y);
    const double towardsNeighbour = std::atan2(neighbour.Y - holder.Y, neighbour.X - holder.X);
    double mostRoom = -1;
    for (int i = 0; i < Directions; ++i) {
        const double angle = towardsNeighbour + 2 * M_PI * i / Directions;
        const double x = holder.X + length * std::cos(angle);
        const double y = holder.Y + length * std::sin(angle);
        double room = HUGE_VAL;
        for (const TAtom& atom : structure.Atoms())
            if (atom.Number != holder.Number)
                room = std::min(room, std::hypot(atom.X - x, atom.Y - y));
        if (room > mostRoom) {
            mostRoom = room;
            hydrogen.X = static_cast<int>(std::lround(x));
            hydrogen.Y = static_cast<int>(std::lround(y));
        }
    }
}

void Attach(TMolecule& structure, const TAtom& hydrogen, int holder, int bond)
{
    structure.AddAtom(hydrogen);
    structure.SetBond(holder, structure.Count(), bond);
    --structure.Atom(holder).HCount;
}

} // namespace

TKeptHydrogens::TKeptHydrogens(TMolecule& structure)
{
    TAtomMap foldedNumbers = structure.NewAtomMap();
    int heavyAtoms = 0;
    for (const TAtom& atom : structure.Atoms())
        if (!atom.Element.IsHydrogenIsotope())
            foldedNumbers[atom.Number] = ++heavyAtoms;

    for (const TAtom& atom : structure.Atoms()) {
        if (!atom.Element.IsHydrogenIsotope())
            continue;
        const TAtom record{.X = atom.X, .Y = atom.Y, .Element = IsotopeSymbol(atom)};
        for (const TNeighbourEntry& bond : atom.Bonds())
            if (foldedNumbers[bond.Atom] > 0 && (record.Element != "H" || HasStereoMark(bond.Bond)))
                m_hydrogens.push_back({record, foldedNumbers[bond.Atom], ReverseBondCode(bond.Bond)});
    }
    structure.FoldAllExplicitHydrogens();
    for (int atom = 0; atom <= structure.Count(); ++atom)
        m_inputCounts.push_back(structure.HydrogenCount(atom));
}

void TKeptHydrogens::RestoreInto(TMolecule& tautomer) const
{
    std::vector<int> gained(m_inputCounts.size());
    for (int atom = 1; atom < std::ssize(gained); ++atom)
        gained[atom] = tautomer.HydrogenCount(atom) - m_inputCounts[atom];

    std::vector<TAtom> moved;
    for (const auto& [record, holder, bond] : m_hydrogens) {
        if (gained[holder] == 0)
            Attach(tautomer, record, holder, bond);
        else if (record.Element != "H" && tautomer.HydrogenCount(holder) > 0)
            Attach(tautomer, record, holder, ChainSingle);
        else if (record.Element != "H")
            moved.push_back(record);
    }
    for (TAtom& hydrogen : moved) {
        const auto taker = std::ranges::max_element(gained);
        const int holder = static_cast<int>(taker - gained.begin());
        --*taker;
        PlaceBeside(hydrogen, tautomer, tautomer.Atom(holder));
        Attach(tautomer, hydrogen, holder, ChainSingle);
    }
    if (!m_hydrogens.empty())
        tautomer.PerceiveStructure();
}

} // namespace qor::tautomers
