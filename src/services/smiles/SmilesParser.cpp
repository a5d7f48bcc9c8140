#include "services/smiles/SmilesParser.h"

#include "lib/core/Strings.h"

#include <optional>
#include <utility>
#include <vector>

namespace qor::smiles {
namespace {

constexpr std::size_t MaxOpenBranches = 256;
/// A molfile has three columns for each of these.
constexpr int MaxMassNumber = 999;
constexpr int MaxCount = 15;

/// What is written between two atoms.
struct TBondSymbol
{
    std::optional<TBondType> Type;
    int Direction = 0; ///< -1 for "/", +1 for "\".
};

/// An opening and a closing ring number may both have a symbol; the answer is as seen from the opening one.
TBondSymbol MergeRingSymbols(TBondSymbol opening, TBondSymbol closing)
{
    closing.Direction = -closing.Direction;
    if (!closing.Type)
        return opening;
    return opening.Direction != 0 && closing.Direction != opening.Direction ? TBondSymbol{TBondType::Single} : closing;
}

/// The valence that an atom without brackets is filled up to.
int OrganicValence(int element, int used, bool aromatic)
{
    if (!aromatic && element == Element::P && used > 3)
        return 5;
    if (!aromatic && element == Element::S && used > 2)
        return used > 4 ? 6 : 4;
    return NormalValence(element);
}

class TSmilesParser
{
public:
    TSmilesParser(std::string_view text, TSmilesMolecule& molecule) : m_rest(text), m_molecule(molecule) {}

    void Parse()
    {
        while (!m_rest.empty())
            ParseToken();
        if (!m_branches.empty())
            throw ESmilesError("Missing \")\" at end of SMILES.");
        for (const TRingSlot& slot : m_rings)
            if (slot.Atom != 0)
                throw ESmilesError("A ring is not closed.");
        FixInterRingBonds();
        CompleteHydrogens();
        SettleDoubleBonds();
        SettleParities();
    }

private:
    struct TRingSlot
    {
        int Atom = 0;
        TBondSymbol Symbol;
        int Place = 0;
    };

    char Peek() const { return m_rest.empty() ? '\0' : m_rest.front(); }
    bool AtDigit() const { return Peek() >= '0' && Peek() <= '9'; }

    char Take()
    {
        const char next = Peek();
        m_rest.remove_prefix(m_rest.empty() ? 0 : 1);
        return next;
    }

    bool Accept(char expected) { return Peek() == expected && Take(); }

    int TakeDigit()
    {
        if (!AtDigit())
            throw ESmilesError("A digit expected.");
        return Take() - '0';
    }

    int TakeNumber(int whenAbsent, int most)
    {
        int number = AtDigit() ? 0 : whenAbsent;
        while (AtDigit())
            if ((number = number * 10 + TakeDigit()) > most)
                throw ESmilesError("A number is too large.");
        return number;
    }

    TBondSymbol TakeBondSymbol()
    {
        using enum TBondType;
        static constexpr std::pair<char, TBondSymbol> Symbols[] = {{'-', {Single}},     {'=', {Double}},
                                                                   {'#', {Triple}},     {':', {Aromatic}},
                                                                   {'/', {Single, -1}}, {'\\', {Single, +1}}};
        for (const auto& [character, symbol] : Symbols)
            if (Accept(character))
                return symbol;
        return {};
    }

    void ParseToken()
    {
        if (Accept('(')) {
            if (m_branches.size() == MaxOpenBranches)
                throw ESmilesError("Memory exhausted processing pendant groups \"()\".");
            m_branches.push_back(m_current);
        } else if (Accept(')')) {
            if (m_branches.empty())
                throw ESmilesError("Unmatched \")\".");
            m_current = m_branches.back();
            m_branches.pop_back();
        } else if (Accept('.')) {
            m_current = 0;
        } else {
            ParseBondedToken(TakeBondSymbol());
        }
    }

    void ParseBondedToken(TBondSymbol bond)
    {
        if (Accept('%')) {
            const int tens = TakeDigit();
            RingClosure(tens * 10 + TakeDigit(), bond);
        } else if (AtDigit()) {
            RingClosure(TakeDigit(), bond);
        } else if (Accept('[')) {
            ParseBracketAtom(bond);
        } else {
            ParseBareAtom(bond);
        }
    }

    static bool IsLowerCase(char c) { return c >= 'a' && c <= 'z'; }

    /// `Element::None` for an unknown symbol, and for one in lower case that has no aromatic form.
    static int ElementOf(std::string symbol)
    {
        const bool aromatic = IsLowerCase(symbol[0]);
        symbol[0] = core::UpperCaseChar(symbol[0]);
        const int element = FindElement(symbol);
        return !aromatic || HasAromaticForm(element) ? element : Element::None;
    }

    void ParseBareAtom(TBondSymbol bond)
    {
        std::string symbol(1, Take());
        if ((symbol == "B" && Peek() == 'r') || (symbol == "C" && Peek() == 'l'))
            symbol += Take();
        const int element = ElementOf(symbol);
        if (!IsOrganicSubset(element))
            throw ESmilesError("No matching atomic symbol found (" + symbol + ").");
        AddSmilesAtom({.Element = element}, IsLowerCase(symbol[0]), bond);
    }

    void ParseBracketAtom(TBondSymbol bond)
    {
        TSmilesAtom atom{.MassNumber = TakeNumber(0, MaxMassNumber)};
        std::string symbol(1, Take());
        if (IsLowerCase(Peek()))
            symbol += Take();
        atom.Element = ElementOf(symbol);
        if (atom.Element == Element::None)
            throw ESmilesError("No matching atomic symbol found ([" + symbol + "]).");
        if (Accept('@'))
            atom.Stereo = Accept('@') ? TAtomStereo::Clockwise : TAtomStereo::Anticlockwise;
        atom.Hydrogens = Accept('H') ? TakeNumber(1, MaxCount) : 0;
        if (const int sign = Accept('+') ? 1 : Accept('-') ? -1 : 0)
            atom.Charge = sign * TakeNumber(1, MaxCount);
        if (!Accept(']'))
            throw ESmilesError("\"]\" expected.");

        // The hydrogen comes second in the text and last in the list, but first where no atom precedes.
        if (m_current == 0 && atom.Hydrogens == 1)
            atom.Stereo = Inverted(atom.Stereo);
        AddSmilesAtom(atom, IsLowerCase(symbol[0]), bond);
    }

    void AddSmilesAtom(const TSmilesAtom& atom, bool aromatic, TBondSymbol bond)
    {
        const int previous = std::exchange(m_current, m_molecule.AddAtom(atom));
        m_lowerCase[m_current] = aromatic;
        if (previous != 0)
            AddSmilesBond(previous, m_molecule.ReservePlace(previous), bond);
    }

    /// To the current atom.
    void AddSmilesBond(int from, int place, TBondSymbol symbol)
    {
        if (!m_molecule.CanJoin(from, m_current))
            throw ESmilesError("A ring has fewer than three atoms.");
        const TBondType implied = m_lowerCase[from] && m_lowerCase[m_current] ? TBondType::Aromatic : TBondType::Single;
        const TSmilesBond bond{.Type = symbol.Type.value_or(implied), .First = from, .Second = m_current};
        m_direction[m_molecule.AddBond(bond, place)] = symbol.Direction;
    }

    void RingClosure(int number, TBondSymbol symbol)
    {
        if (m_current == 0)
            throw ESmilesError("A ring number has no atom.");
        const TRingSlot opening = std::exchange(m_rings[number], {});
        if (opening.Atom == 0)
            m_rings[number] = {m_current, symbol, m_molecule.ReservePlace(m_current)};
        else
            AddSmilesBond(opening.Atom, opening.Place, MergeRingSymbols(opening.Symbol, symbol));
    }

    /// The bond of biphenyl is single even when the text does not say so.
    void FixInterRingBonds()
    {
        for (int number = 1; number <= m_molecule.BondCount; ++number) {
            TSmilesBond& bond = m_molecule.Bonds[number];
            if (bond.Type == TBondType::Aromatic && m_molecule.Atoms[bond.First].Degree == 3 &&
                m_molecule.Atoms[bond.Second].Degree == 3 &&
                m_molecule.CountBonds(m_molecule.Atoms[bond.First], TBondType::Aromatic) == 3 &&
                m_molecule.SmallestRing(number, true) == 0)
                bond.Type = TBondType::Single;
        }
    }

    void CompleteHydrogens()
    {
        for (TSmilesAtom& atom : m_molecule.AllAtoms()) {
            if (atom.Hydrogens != HydrogensNotGiven)
                continue;
            const int aromatic = m_molecule.CountBonds(atom, TBondType::Aromatic);
            const int used = m_molecule.BondOrderSum(atom) + aromatic / 2;
            atom.Hydrogens = std::max(OrganicValence(atom.Element, used, aromatic > 0) - used, HydrogensNotGiven);
        }
    }

    /// The side of the neighbour that follows `otherEnd` in the list; 0 when the text does not tell.
    int SideAfterBond(int end, int otherEnd) const
    {
        const TSmilesAtom& atom = m_molecule.Atoms[end];
        if (atom.Degree < 2 || atom.Degree > 3 || atom.Hydrogens > 1)
            return 0;
        const auto sideAt = [&](int steps) {
            const int bond = atom.List[(atom.PlaceOf(otherEnd) + steps) % 3].Bond;
            return m_molecule.Bonds[bond].First == end ? -m_direction[bond] : m_direction[bond];
        };
        return sideAt(1) - sideAt(2);
    }

    void SettleDoubleBonds()
    {
        using enum TAtomStereo;
        for (TSmilesBond& bond : m_molecule.AllBonds()) {
            if (bond.Type != TBondType::Double)
                continue;
            const int first = SideAfterBond(bond.First, bond.Second);
            const int second = SideAfterBond(bond.Second, bond.First);
            const bool known = first != 0 && second != 0;
            m_molecule.Atoms[bond.First].Stereo = !known ? None : first < 0 ? End : EndReversed;
            m_molecule.Atoms[bond.Second].Stereo = !known ? None : second < 0 ? EndReversed : End;
            if (!known)
                bond.Stereo = TBondStereo::Either;
        }
    }

    void SettleParities()
    {
        for (TSmilesAtom& atom : m_molecule.AllAtoms())
            if (atom.HasParity() && (atom.Hydrogens > 1 || atom.Degree + atom.Hydrogens != 4))
                atom.Stereo = TAtomStereo::None;
    }

    std::string_view m_rest;
    TSmilesMolecule& m_molecule;
    int m_current = 0; ///< The atom that the next one is bonded to.
    std::vector<int> m_branches;
    std::array<TRingSlot, RingNumberCount> m_rings{};
    TPerAtom<bool> m_lowerCase{};
    TPerBond<int> m_direction{}; ///< From the bond's first atom to its second.
};

} // namespace

TParseResult ParseSmiles(std::string_view text, TSmilesMolecule& molecule)
{
    const std::size_t blank = text.find(' ');
    try {
        TSmilesParser(text.substr(0, blank), molecule).Parse();
    } catch (const ESmilesError& failure) {
        return {.Reason = failure.what()};
    }
    return {.Succeeded = true, .Name = blank == std::string_view::npos ? "" : std::string(text.substr(blank + 1))};
}

} // namespace qor::smiles
