#include "services/labels/LabelCodeMolecule.h"

#include "molecule/Elements.h"
#include "molecule/EnvironmentCode.h"

#include <algorithm>

namespace qor::labels {

using namespace molecule;

namespace {

constexpr int LastSphere = 16;
constexpr int DeepestStereoStep = 3;
constexpr int DeepestNesting = 16;
constexpr std::size_t MaxPositions = 254;
constexpr char Separator = ',';
constexpr char SphereEnd = '/';

std::string ChargeSign(const TAtom& atom)
{
    return atom.FormalCharge() < 0 ? "-" : atom.FormalCharge() > 0 ? "+" : "";
}

std::string ElementLetter(TElementCode element)
{
    constexpr std::pair<TElementCode, char> Letters[] = {
        {"B", 'B'}, {"C", 'C'}, {"D", 'D'},  {"F", 'F'},  {"H", 'H'},  {"I", 'I'},  {"N", 'N'},  {"O", 'O'},
        {"P", 'P'}, {"S", 'S'}, {"Cl", 'X'}, {"Br", 'Y'}, {"Si", 'Q'}, {"Se", 'G'}, {"Te", 'E'},
    };
    for (const auto& [known, letter] : Letters)
        if (element == known)
            return {letter};
    return '\'' + element.Text() + '\'';
}

std::string TrimCodeEnd(std::string code)
{
    if (code.ends_with(SphereEnd))
        code.erase(code.find_last_not_of(",/") + 1);
    return code + "//";
}

} // namespace

TLabelCodeMolecule::TLabelCodeMolecule(TMolecule source) : TStoreMoleculeWithXY(std::move(source))
{
    for (TAtom& atom : Atoms()) {
        if (ElementNumberOfSymbol(atom.Element) == 0)
            atom.Element = "C";
        for (TNeighbourEntry& bond : atom.Bonds())
            if (IsQueryBondCode(bond.Bond))
                bond.Bond = ChainSingle;
    }
    ClassifyRingBonds();
    PerceiveStructure();
    PerceiveDoubleBondStereo();
}

bool TLabelCodeMolecule::IsAromaticRing(const TRing& ring) const
{
    return ring.Size() == 6 && TMolecule::IsAromaticRing(ring);
}

std::string TLabelCodeMolecule::AtomCodeSymbol(int atom) const
{
    return ElementLetter(AtomSymbol(atom)) + ChargeSign(GetAtom(atom));
}

int TLabelCodeMolecule::HeavyDegree(int atom) const
{
    const auto isHeavy = [this](const TNeighbourEntry& bond) { return AtomSymbol(bond.Atom) != "H"; };
    return static_cast<int>(std::ranges::count_if(GetAtom(atom).Bonds(), isHeavy));
}

std::string TLabelCodeMolecule::LabelCode(int atom)
{
    const std::string code = BuildCode(atom, TReading::Normal);
    return code.find_first_of("^<") == std::string::npos ? code : std::min(code, BuildCode(atom, TReading::Mirrored));
}

std::string TLabelCodeMolecule::BuildCode(int root, TReading reading)
{
    m_reading = reading;
    m_visited = NewAtomSet();
    NumberSpheres(root);
    std::vector<TCodePosition> positions = CollectPositions(root);

    m_visited = NewAtomSet();
    std::string code = ChargeSign(Atom(root)) + AtomSymbol(root).Text() + SphereEnd;
    for (auto& [step, punctuation] : positions) {
        if (punctuation != 0) {
            code += punctuation;
        } else {
            code += BondAndAtomText(step);
            m_visited[step.Atom] = true;
        }
    }
    return TrimCodeEnd(std::move(code));
}

void TLabelCodeMolecule::NumberSpheres(int root)
{
    m_spheres = NewAtomMap();
    m_spheres.at(root) = 1;
    TAtomPath queue{root};
    for (std::size_t i = 0; i < queue.size(); ++i)
        for (const TNeighbourEntry& bond : Atom(queue[i]).Bonds())
            if (m_spheres[bond.Atom] == 0) {
                m_spheres[bond.Atom] = m_spheres[queue[i]] + 1;
                queue.push_back(bond.Atom);
            }
}

std::vector<TLabelCodeMolecule::TCodePosition> TLabelCodeMolecule::CollectPositions(int root)
{
    std::vector<TCodePosition> positions;
    std::vector<TSubstItem> sphere(1);
    sphere.front().Atom = root;
    for (bool last = false; !last && !sphere.empty() && positions.size() < MaxPositions;) {
        std::vector<TSubstItem> next;
        for (const TSubstItem& from : sphere) {
            const TSubstCollection steps = SubstituentsCached(from.Parent, from.Atom, from.Depth);
            for (const TSubstItem& step : steps.Items()) {
                last = last || m_spheres[step.Atom] >= LastSphere;
                m_visited[step.Atom] = true;
                positions.push_back({step});
                if (!step.Closure)
                    next.push_back(step);
            }
            positions.push_back({{}, &from == &sphere.back() ? SphereEnd : Separator});
        }
        sphere = std::move(next);
    }
    positions.resize(std::min(positions.size(), MaxPositions));
    return positions;
}

TSubstCollection TLabelCodeMolecule::SubstituentsCached(int parent, int atom, int depth)
{
    // What was cached held for the atoms that were visited then.
    m_cache = {};
    return Substituents(parent, atom, depth);
}

TSubstCollection TLabelCodeMolecule::Substituents(int parent, int atom, int depth)
{
    if (std::optional<TSubstCollection> known = m_cache.Lookup(parent, atom, depth))
        return std::move(*known);
    TSubstCollection list(*this);
    if (m_nesting > DeepestNesting)
        return list;

    ++m_nesting;
    for (const TNeighbourEntry& bond : Atom(atom).Bonds()) {
        if (bond.Atom == parent || AtomSymbol(bond.Atom) == "H")
            continue;
        TSubstItem step{false, atom,     bond.Atom, NeighbourSlot(Atom(atom), bond.Atom), HeavyDegree(bond.Atom),
                        {},    depth + 1};
        step.Text = CompileEnvironmentCode(BondAndAtomText(step));
        list.Add(std::move(step));
    }
    --m_nesting;
    m_cache.Store(parent, atom, list, depth);
    return list;
}

std::string TLabelCodeMolecule::BondAndAtomText(TSubstItem& step) const
{
    step.Closure = m_spheres[step.Atom] <= m_spheres[step.Parent] || m_visited[step.Atom];
    return std::string(BondSymbol(Atom(step.Parent).Neighbours[step.Slot - 1], step.Depth)) +
           (step.Closure ? "&" : AtomCodeSymbol(step.Atom));
}

std::string_view TLabelCodeMolecule::BondSymbol(const TNeighbourEntry& bond, int depth) const
{
    if (bond.Aromatic)
        return "*";
    if (bond.Bond == RingDouble || bond.Bond == ChainDouble)
        return "=";
    if (bond.Bond == RingTriple || bond.Bond == ChainTriple)
        return "%";
    if (bond.Bond == RingCoordinating || bond.Bond == ChainCoordinating)
        return ">";
    if (!HasStereoMark(bond.Bond) || depth > DeepestStereoStep || m_reading == TReading::WithoutStereo)
        return "";
    return IsUpStereoMark(bond.Bond) == (m_reading == TReading::Normal) ? "^" : "<";
}

bool TLabelCodeMolecule::RingPositionsSymmetric(int a, int b) const
{
    const auto alike = [this](int x, int y) {
        return AtomSymbol(x) == AtomSymbol(y) && AtomCharge(x) == AtomCharge(y) &&
               TotalHydrogenCount(x) == TotalHydrogenCount(y);
    };
    return std::ranges::any_of(Rings, [&](const TRing* ring) {
        const auto branches = [&](int atom) {
            return std::ranges::any_of(Atom(atom).Bonds(),
                                       [&](const auto& bond) { return !ring->Contains(bond.Atom); });
        };
        const auto looksTheSame = [&](int atom) {
            return m_visited[atom] || !branches(atom) ||
                   std::ranges::equal(RingPathText(a, atom, 1), RingPathText(b, atom, 1), alike);
        };
        return ring->Contains(a) && ring->Contains(b) && !branches(a) && !branches(b) &&
               std::ranges::all_of(ring->Atoms, looksTheSame);
    });
}

} // namespace qor::labels
