#include "services/smiles/SmilesWriter.h"

#include "lib/core/Strings.h"

#include <algorithm>
#include <bitset>
#include <utility>
#include <vector>

namespace qor::smiles {
namespace {

/// Each fragment is walked twice: once to order its atoms and find its ring closures, and once to write it.
class TSmilesWriter
{
public:
    explicit TSmilesWriter(const TSmilesMolecule& molecule) : m_molecule(molecule) {}

    std::string Write()
    {
        for (int start = 1; start <= m_molecule.AtomCount; ++start) {
            if (m_visitOrder[start] > 0 || Atom(start).Element == Element::None)
                continue;
            if (m_visited > 0)
                m_text += '.';
            m_ringCount = 0;
            m_doubleBonds.clear();
            NumberFragment(start, 0);
            AssignDoubleBondMarks();
            WriteFragment(start, 0);
        }
        return std::move(m_text);
    }

private:
    const TSmilesAtom& Atom(int number) const { return m_molecule.Atoms[number]; }
    bool ClosesRing(TNeighbour neighbour) const { return m_ringNumber[neighbour.Bond] > 0; }
    bool ComesAfter(int atom, int other) const { return m_visitOrder[atom] > m_visitOrder[other]; }

    void NumberFragment(int atom, int parent)
    {
        m_visitOrder[atom] = ++m_visited;
        for (const TNeighbour next : Atom(atom).Neighbours()) {
            if (next.Atom == parent || ClosesRing(next))
                continue;
            if (m_molecule.IsStereoDoubleBond(m_molecule.Bonds[next.Bond]))
                m_doubleBonds.emplace_back(atom, next.Atom);
            if (m_visitOrder[next.Atom] > 0)
                m_ringNumber[next.Bond] = ++m_ringCount;
            else
                NumberFragment(next.Atom, atom);
        }
    }

    /// A direction that a bond beside a double bond must have, or all of them the opposite.
    struct TMark
    {
        int Bond = 0;
        int Direction = 0;
    };

    /// One mark says it all, but a bond that leads to another double bond may get one from there and must agree.
    void CollectMarks(int end, int otherEnd, int sense, std::vector<TMark>& marks) const
    {
        bool first = true;
        for (int place = 0; place < Atom(end).Degree; ++place) {
            const TNeighbour next = Atom(end).List[place];
            if (next.Atom == otherEnd || !(std::exchange(first, false) || Atom(next.Atom).IsDoubleBondEnd()))
                continue;
            const int side = sense * SideOfNeighbour(Atom(end), otherEnd, place);
            marks.push_back({next.Bond, ComesAfter(next.Atom, end) ? -side : side});
        }
    }

    void AssignDoubleBondMarks()
    {
        std::vector<TMark> marks;
        for (const auto& [first, second] : m_doubleBonds) {
            marks.clear();
            CollectMarks(first, second, +1, marks);
            CollectMarks(second, first, -1, marks);
            const auto settled = std::ranges::find_if(marks, [this](TMark mark) { return m_direction[mark.Bond]; });
            const int sign = settled == marks.end() ? 1 : m_direction[settled->Bond] * settled->Direction;
            for (const TMark mark : marks) {
                // Around a conjugated ring the marks may not meet: better none than a wrong one.
                int& direction = m_direction[mark.Bond];
                direction = direction == -sign * mark.Direction ? 0 : sign * mark.Direction;
            }
        }
    }

    void WriteFragment(int atom, int parent)
    {
        WriteAtom(atom);
        int last = 0;
        for (const TNeighbour next : Atom(atom).Neighbours()) {
            if (ClosesRing(next))
                WriteRingClosure(atom, next);
            else if (next.Atom != parent)
                last = next.Atom;
        }
        for (const TNeighbour next : Atom(atom).Neighbours()) {
            if (ClosesRing(next) || next.Atom == parent)
                continue;
            if (next.Atom != last)
                m_text += '(';
            WriteBondSymbol(atom, next);
            WriteFragment(next.Atom, atom);
            if (next.Atom != last)
                m_text += ')';
        }
    }

    int LowestFreeRingNumber() const
    {
        for (int number = 1; number < RingNumberCount; ++number)
            if (!m_openRings[number])
                return number;
        throw ESmilesError("Too many rings");
    }

    void WriteRingClosure(int atom, TNeighbour partner)
    {
        int& number = m_ringNumber[partner.Bond];
        if (m_ringCount >= RingNumberCount && ComesAfter(partner.Atom, atom))
            number = LowestFreeRingNumber();
        m_openRings.flip(number);
        WriteBondSymbol(atom, partner);
        m_text += (number > 9 ? "%" : "") + std::to_string(number);
    }

    /// Directions are kept as seen from the earlier atom.
    void WriteBondSymbol(int from, TNeighbour to)
    {
        const TBondType type = m_molecule.Bonds[to.Bond].Type;
        const int direction = ComesAfter(to.Atom, from) ? m_direction[to.Bond] : -m_direction[to.Bond];
        if (type == TBondType::Double)
            m_text += '=';
        else if (type == TBondType::Triple)
            m_text += '#';
        else if (type == TBondType::Single && direction != 0)
            m_text += direction > 0 ? '\\' : '/';
        else if (type == TBondType::Aromatic &&
                 !(HasAromaticForm(Atom(from).Element) && HasAromaticForm(Atom(to.Atom).Element)))
            m_text += ':';
    }

    /// The text has the parent first, then the hydrogen, the ring closures and the branches.
    TAtomStereo OutputParity(int number) const
    {
        constexpr int Spacing = 10;
        const TSmilesAtom& atom = Atom(number);
        const int own = m_visitOrder[number] * Spacing;
        std::array keys{own, own, own, own};
        for (int place = 0; place < std::min<int>(atom.Degree, keys.size()); ++place) {
            const TNeighbour next = atom.List[place];
            keys[place] = ClosesRing(next) ? own + place + 1 : m_visitOrder[next.Atom] * Spacing;
        }
        return ParityInOrder(atom.Stereo, keys);
    }

    void WriteSymbol(const TSmilesAtom& atom)
    {
        const std::size_t start = m_text.size();
        m_text += ElementSymbol(atom.Element);
        if (HasAromaticForm(atom.Element) && m_molecule.IsAromatic(atom))
            m_text[start] = core::LowerCaseChar(m_text[start]);
    }

    void WriteCounted(char sign, int count)
    {
        if (count > 0)
            m_text += sign;
        if (count > 1)
            m_text += std::to_string(count);
    }

    void WriteAtom(int number)
    {
        const TSmilesAtom& atom = Atom(number);
        const int implicit = ImplicitHydrogens(m_molecule, atom);
        const int hydrogens = atom.Hydrogens == HydrogensNotGiven ? implicit : atom.Hydrogens;
        if (atom.Charge == 0 && atom.MassNumber == 0 && atom.Radical == TRadical::None && !atom.HasParity() &&
            hydrogens == implicit && IsOrganicSubset(atom.Element))
            return WriteSymbol(atom);

        m_text += '[';
        if (atom.MassNumber > 0)
            m_text += std::to_string(atom.MassNumber);
        WriteSymbol(atom);
        if (atom.HasParity())
            m_text += OutputParity(number) == TAtomStereo::Clockwise ? "@@" : "@";
        WriteCounted('H', hydrogens);
        WriteCounted(atom.Charge > 0 ? '+' : '-', std::abs(atom.Charge));
        m_text += ']';
    }

    const TSmilesMolecule& m_molecule;
    std::string m_text;
    TPerAtom<int> m_visitOrder{};
    int m_visited = 0;
    TPerBond<int> m_ringNumber{};
    int m_ringCount = 0;
    std::bitset<RingNumberCount> m_openRings;
    std::vector<std::pair<int, int>> m_doubleBonds;
    TPerBond<int> m_direction{};
};

} // namespace

std::string StructureToSmiles(const TSmilesMolecule& molecule)
{
    return TSmilesWriter(molecule).Write();
}

} // namespace qor::smiles
