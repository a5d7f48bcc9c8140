#include "naming/fused/InteriorNumbering.h"

#include "naming/atoms/Seniority.h"
#include "naming/fused/Numbering.h"

#include <algorithm>
#include <tuple>

namespace qor::naming {

namespace {

/// The closest peripheral position; the lower of two is the better.
struct TNearestLocant
{
    int Steps = 0;
    int Locant = 0;
    char Letter = NoLocantLetter;

    friend auto operator<=>(const TNearestLocant&, const TNearestLocant&) = default;
};

TNearestLocant NearestFlaggedLocant(const TMolecule& molecule, int atom, const TAtomsInfo& numbering)
{
    TAtomSet seen = molecule.NewAtomSet();
    std::vector<TNearestLocant> found;
    std::vector<int> frontier{atom};
    for (int steps = 1; found.empty() && !frontier.empty(); ++steps)
        for (const int from : std::exchange(frontier, {}))
            for (const TNeighbourEntry& bond : molecule.Atom(from).Bonds()) {
                if (std::exchange(seen[bond.Atom], 1))
                    continue;
                frontier.push_back(bond.Atom);
                if (const TAtomInfo& position = numbering[bond.Atom - 1]; position.Locant != 0 && position.Flag)
                    found.push_back({steps, position.Locant, position.Letter});
            }
    return found.empty() ? TNearestLocant() : std::ranges::min(found);
}

/// The atoms on the longest path from the atom that avoids the blocked ones. The limit on rings bounds the search.
int FreePathLength(const TMolecule& molecule, int atom, TAtomSet& blocked)
{
    if (blocked[atom])
        return 0;
    blocked[atom] = 1;
    int longest = 0;
    for (const TNeighbourEntry& bond : molecule.Atom(atom).Bonds())
        longest = std::max(longest, FreePathLength(molecule, bond.Atom, blocked));
    blocked[atom] = 0;
    return longest + 1;
}

class TInteriorNumberer
{
public:
    TInteriorNumberer(const TMolecule& molecule, TAtomsInfo& numbering)
        : m_molecule(molecule), m_numbering(numbering), m_numbered(molecule.NewAtomSet())
    {
        for (int atom = 1; atom <= molecule.Count(); ++atom) {
            m_numbered[atom] = Position(atom).Locant != 0;
            m_highest = std::max(m_highest, Position(atom).Locant);
        }
        m_lastPeripheral = m_highest;
    }

    /// They continue the numbers of the periphery, the most senior first.
    void NumberHeteroatoms()
    {
        const auto rank = [this](int atom) {
            return std::pair(HeteroAtomSeniority(m_molecule.AtomSymbol(atom)), m_molecule.AtomCharge(atom) == 0);
        };
        for (;;) {
            std::vector<int> candidates = Unnumbered([this](int atom) { return m_molecule.AtomSymbol(atom) != "C"; });
            if (candidates.empty())
                return;
            const auto best = rank(std::ranges::min(candidates, {}, rank));
            std::erase_if(candidates, [&](int atom) { return rank(atom) != best; });
            Assign(ChooseCandidate(candidates), ++m_highest, NoLocantLetter);
        }
    }

    /// Each continues the letters of the highest locant that it is bonded to.
    void NumberRest()
    {
        for (;;) {
            const std::vector<int> rest = Unnumbered([](int) { return true; });
            if (rest.empty())
                return;
            int locant = m_highest;
            while (locant > 0 && CandidatesAt(locant).empty())
                --locant;
            const int atom = ChooseCandidate(locant > 0 ? CandidatesAt(locant) : rest);
            if (locant == 0)
                locant = m_highest;
            Assign(atom, locant, static_cast<char>(Position(LastAtomAt(locant)).Letter + 1));
        }
    }

private:
    TAtomInfo& Position(int atom) const { return m_numbering[atom - 1]; }

    template <class Test>
    std::vector<int> Unnumbered(Test test) const
    {
        std::vector<int> atoms;
        for (int atom = 1; atom <= m_molecule.Count(); ++atom)
            if (!m_numbered[atom] && test(atom))
                atoms.push_back(atom);
        return atoms;
    }

    std::vector<int> UnnumberedNeighbours(int atom) const
    {
        return Unnumbered([&](int other) { return m_molecule.IsBonded(atom, other); });
    }

    int AtomAt(int locant, char letter) const
    {
        for (int atom = 1; atom <= m_molecule.Count(); ++atom)
            if (Position(atom).Locant == locant && Position(atom).Letter == letter)
                return atom;
        return 0;
    }

    int LastAtomAt(int locant) const
    {
        char letter = NoLocantLetter;
        for (const TAtomInfo& position : m_numbering)
            if (position.Locant == locant)
                letter = std::max(letter, position.Letter);
        return AtomAt(locant, letter);
    }

    std::vector<int> CandidatesAt(int locant) const
    {
        const std::vector<int> atoms = UnnumberedNeighbours(LastAtomAt(locant));
        const bool interiorHetero = locant > m_lastPeripheral;
        return atoms.empty() && interiorHetero ? UnnumberedNeighbours(AtomAt(locant, NoLocantLetter)) : atoms;
    }

    int ChooseCandidate(const std::vector<int>& candidates)
    {
        return std::ranges::min(candidates, {}, [this](int atom) {
            return std::pair(-FreePathLength(m_molecule, atom, m_numbered),
                             NearestFlaggedLocant(m_molecule, atom, m_numbering));
        });
    }

    void Assign(int atom, int locant, char letter)
    {
        Position(atom) = {.Locant = locant, .Letter = letter};
        FillAtomInfo(m_molecule, Position(atom), atom, false);
        m_numbered[atom] = 1;
    }

    const TMolecule& m_molecule;
    TAtomsInfo& m_numbering;
    TAtomSet m_numbered;
    int m_highest = 0;
    int m_lastPeripheral = 0;
};

} // namespace

void NumberInterior(const TMolecule& molecule, bool heteroFusionAsCarbon, TAtomsInfo& numbering)
{
    TInteriorNumberer numberer(molecule, numbering);
    if (!heteroFusionAsCarbon)
        numberer.NumberHeteroatoms();
    numberer.NumberRest();
}

TAtomsInfo InteriorHeteroPositions(const TMolecule& molecule, const TAtomsInfo& numbering)
{
    TAtomsInfo positions;
    for (int atom = 1; atom <= molecule.Count(); ++atom) {
        TAtomInfo position = numbering[atom - 1];
        if (position.Flag || !IsHeteroPosition(position))
            continue;
        const TNearestLocant nearest = NearestFlaggedLocant(molecule, atom, numbering);
        position.Locant = nearest.Locant;
        position.Letter = nearest.Letter;
        positions.push_back(position);
    }
    return positions;
}

} // namespace qor::naming
