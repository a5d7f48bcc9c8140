#include "naming/codes/CodeMolecule.h"

#include "molecule/EnvironmentCode.h"
#include "naming/atoms/ElementList.h"

#include <tuple>

namespace qor::naming {

using namespace molecule;

namespace {

constexpr int MaxSpheres = 16;
constexpr int MaxStereoSpheres = 6;
/// Atoms and separators.
constexpr int MaxCodeEntries = 254;

struct TSubstItem
{
    int From = 0;
    TNeighbourEntry Bond;
    int Sphere = 0;
    /// It closes a ring, and leads no further.
    bool Terminal = false;
    int NeighbourCount = 0;
    /// The compiled bond symbol and letter, with and without the stereo mark.
    std::string Text;
    std::string PlainText;
};

using TSubstCollection = std::vector<TSubstItem>;

void TrimCodeEnd(std::string& text)
{
    text.erase(text.find_last_not_of("(),/") + 1);
}

/// The state of one code.
class TCodeBuilder
{
public:
    TCodeBuilder(const TCNMRCodeMolecule& molecule, std::span<const int> excluded, TCodeOrientation orientation)
        : m_molecule(molecule), m_orientation(orientation)
    {
        for (const int atom : excluded)
            m_excluded.at(atom) = true;
    }

    std::string Build(int centre)
    {
        ComputeDistances(centre);
        const int charge = m_molecule.Atom(centre).FormalCharge();
        m_text = charge < 0 ? "-" : charge > 0 ? "+" : "";
        TSubstCollection frontier{{.Bond = {.Atom = centre}}};
        for (int sphere = 1; sphere < MaxSpheres && !frontier.empty(); ++sphere)
            frontier = WriteSphere(frontier);
        TrimCodeEnd(m_text);
        return m_text + "//";
    }

private:
    void ComputeDistances(int centre)
    {
        m_distances[centre] = 1;
        std::vector<int> queue{centre};
        for (std::size_t next = 0; next < queue.size(); ++next)
            for (const TNeighbourEntry& bond : m_molecule.Atom(queue[next]).Bonds())
                if (m_distances[bond.Atom] == 0) {
                    m_distances[bond.Atom] = m_distances[queue[next]] + 1;
                    queue.push_back(bond.Atom);
                }
    }

    void Write(const std::string& entry)
    {
        if (++m_entries <= MaxCodeEntries)
            m_text += entry;
    }

    /// Answers the next frontier.
    TSubstCollection WriteSphere(const TSubstCollection& frontier)
    {
        TSubstCollection next;
        for (const TSubstItem& bearer : frontier) {
            m_cache.clear();
            for (const TSubstItem& item : SubstituentsOf(bearer)) {
                Write(NeighbourCode(item));
                m_reached[item.Bond.Atom] = true;
                if (!item.Terminal)
                    next.push_back(item);
            }
            Write(&bearer == &frontier.back() ? "/" : ",");
        }
        return next;
    }

    std::string NeighbourCode(const TSubstItem& item) const
    {
        return TCNMRCodeMolecule::BondSymbol(item.Bond,
                                             item.Sphere <= MaxStereoSpheres ? m_orientation : TCodeOrientation::None) +
               (item.Terminal ? "&" : m_molecule.AtomLetter(item.Bond.Atom));
    }

    bool Counts(int atom) const { return !m_excluded[atom] && m_molecule.AtomSymbol(atom) != "H"; }

    TSubstItem MakeItem(const TSubstItem& bearer, const TNeighbourEntry& bond) const
    {
        TSubstItem item{.From = bearer.Bond.Atom, .Bond = bond, .Sphere = bearer.Sphere + 1};
        item.Terminal = m_reached[bond.Atom] || m_distances[bond.Atom] <= m_distances[item.From];
        for (const TNeighbourEntry& onward : m_molecule.Atom(bond.Atom).Bonds())
            item.NeighbourCount += Counts(onward.Atom);
        item.Text = CompileEnvironmentCode(NeighbourCode(item));
        item.PlainText = StripCaretCodes(item.Text);
        return item;
    }

    /// In the order of the code. The list lasts until the cache is cleared.
    const TSubstCollection& SubstituentsOf(const TSubstItem& bearer)
    {
        const auto [place, isNew] = m_cache.try_emplace({bearer.From, bearer.Bond.Atom});
        TSubstCollection& items = place->second;
        if (!isNew || bearer.Terminal || bearer.Sphere >= MaxSpheres)
            return items;
        for (const TNeighbourEntry& bond : m_molecule.Atom(bearer.Bond.Atom).Bonds())
            if (bond.Atom != bearer.From && Counts(bond.Atom)) {
                const TSubstItem item = MakeItem(bearer, bond);
                items.insert(std::ranges::find_if(items, [&](const auto& own) { return Compare(item, own) < 0; }),
                             item);
            }
        return items;
    }

    std::strong_ordering Compare(const TSubstItem& x, const TSubstItem& y)
    {
        if (const auto order = std::tie(x.PlainText, y.NeighbourCount) <=> std::tie(y.PlainText, x.NeighbourCount);
            order != 0)
            return order;
        const TSubstCollection& these = SubstituentsOf(x);
        const TSubstCollection& those = SubstituentsOf(y);
        const std::size_t shared = std::min(these.size(), those.size());
        for (std::size_t index = 0; index < shared; ++index)
            if (const auto order = these[index].PlainText <=> those[index].PlainText; order != 0)
                return order;
        for (std::size_t index = 0; index < shared; ++index)
            if (const auto order = Compare(these[index], those[index]); order != 0)
                return order;
        return these.size() != those.size() ? those.size() <=> these.size() : x.Text <=> y.Text;
    }

    const TCNMRCodeMolecule& m_molecule;
    TCodeOrientation m_orientation = TCodeOrientation::None;
    TAtomMap m_distances = m_molecule.NewAtomMap();
    TAtomSet m_excluded = m_molecule.NewAtomSet();
    TAtomSet m_reached = m_molecule.NewAtomSet();
    std::map<std::pair<int, int>, TSubstCollection> m_cache;
    std::string m_text;
    int m_entries = 0;
};

} // namespace

TCNMRCodeMolecule::TCNMRCodeMolecule(TMolecule structure) : TStoreMoleculeWithXY(std::move(structure))
{
    NeutralizeChargedOxides();
    PerceiveStructure();
    MarkRingsSharingBonds();
    DrawnStereoBonds = TStereoBonds(*this);
    PerceiveCodeStereo();
    PerceiveProchirality();
}

std::string TCNMRCodeMolecule::EnvironmentCode(int centre, std::span<const int> excluded,
                                               TCodeOrientation orientation) const
{
    return TCodeBuilder(*this, excluded, orientation).Build(centre);
}

std::string TCNMRCodeMolecule::StereoEnvironmentCode(int centre) const
{
    return std::min(EnvironmentCode(centre, {}, TCodeOrientation::A), EnvironmentCode(centre, {}, TCodeOrientation::B));
}

std::string TCNMRCodeMolecule::CodeFrom(int atom, int from) const
{
    const TNeighbourEntry* bond = Atom(atom).FindBond(from);
    if (!bond)
        return EnvironmentCode(atom);
    return BondSymbol(*bond, TCodeOrientation::None) + AtomLetter(atom) + '/' + EnvironmentCode(atom, std::array{from});
}

std::string TCNMRCodeMolecule::AtomLetter(int atom) const
{
    static constexpr std::pair<TElementCode, const char*> Letters[] = {
        {"Cl", "X"}, {"Br", "Y"}, {"Si", "Q"}, {"Se", "G"}, {"Te", "E"}};
    const TElementCode element = AtomSymbol(atom);
    std::string text = element.Trimmed();
    if (!IsAnyOf(element, {"B", "C", "D", "F", "H", "I", "N", "O", "P", "S"}))
        text = '\'' + text + '\'';
    for (const auto& [own, letter] : Letters)
        if (own == element)
            text = letter;
    const int charge = Atom(atom).FormalCharge();
    return text + (charge < 0 ? "-" : charge > 0 ? "+" : "");
}

std::string TCNMRCodeMolecule::BondSymbol(const TNeighbourEntry& bond, TCodeOrientation orientation)
{
    std::string text;
    if (orientation != TCodeOrientation::None && HasStereoMark(bond.Bond))
        text = IsUpStereoMark(bond.Bond) == (orientation == TCodeOrientation::A) ? "^" : "<";
    return text + (bond.Aromatic                       ? "*"
                   : IsDoubleBondKind(bond.Bond)       ? "="
                   : IsTripleBondKind(bond.Bond)       ? "%"
                   : IsCoordinatingBondKind(bond.Bond) ? ">"
                                                       : "");
}

bool TCNMRCodeMolecule::IsAromaticRing(const TRing& ring) const
{
    constexpr int AromaticSize = 6;
    return ring.Size() == AromaticSize && TStoreMoleculeWithXY::IsAromaticRing(ring);
}

} // namespace qor::naming
