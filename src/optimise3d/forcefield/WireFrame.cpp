#include "optimise3d/forcefield/WireFrame.h"

#include "optimise3d/forcefield/AtomTyping.h"
#include "optimise3d/forcefield/Stereo.h"

namespace qor::optimise3d {
namespace {

using enum TAtomType;

constexpr TTypeSet TrigonalCarbons{C2, CR};

TErrorCode CheckLimit(std::size_t count, std::size_t limit, TErrorCode excess)
{
    return count > limit ? excess : TErrorCode::None;
}

TErrorCode BuildBondTable(TWorkTables& tables)
{
    for (int atom = 0; atom < tables.AtomCount(); ++atom)
        for (const TRowNeighbour& neighbour : tables.NeighboursOf(atom))
            if (neighbour.Atom > atom)
                tables.BondTable.push_back({atom, neighbour.Atom, neighbour.Order});
    return CheckLimit(tables.BondTable.size(), MaxBonds, TErrorCode::TooManyBonds);
}

TErrorCode BuildAngleTable(TWorkTables& tables)
{
    for (int vertex = 0; vertex < tables.AtomCount(); ++vertex) {
        const auto& around = tables.NeighboursOf(vertex);
        for (std::size_t p = 0; p < around.size(); ++p)
            for (std::size_t q = p + 1; q < around.size(); ++q) {
                const auto [lower, higher] = std::minmax(around[p].Atom, around[q].Atom);
                tables.AngleTable.push_back({{lower, vertex, higher}});
            }
    }
    return CheckLimit(tables.AngleTable.size(), MaxAngles, TErrorCode::TooManyAngles);
}

double TorsionDivisor(const TWorkTables& tables, int b, int c)
{
    return (tables.AtomRows[b].Degree() - 1) * (tables.AtomRows[c].Degree() - 1);
}

void AddOrdinaryTorsions(TWorkTables& tables, int b, int c)
{
    constexpr TTypeSet LinearCarbons{C1, CC};
    if (LinearCarbons.Has(tables.TypeOf(b)) || LinearCarbons.Has(tables.TypeOf(c)))
        return;
    for (const TRowNeighbour& a : tables.NeighboursOf(b))
        for (const TRowNeighbour& d : tables.NeighboursOf(c))
            if (a.Atom != c && d.Atom != b && d.Atom != a.Atom)
                tables.TorsionTable.push_back(
                    {{a.Atom, b, c, d.Atom}, TTorsionKind::Ordinary, TorsionDivisor(tables, b, c)});
}

bool IsListedAcrossChain(const TWorkTables& tables, const std::array<int, 4>& atoms)
{
    const std::array reversed{atoms[3], atoms[2], atoms[1], atoms[0]};
    return std::ranges::any_of(tables.TorsionTable, [&](const TTorsionRecord& torsion) {
        return torsion.Kind != TTorsionKind::Ordinary && (torsion.Atoms == atoms || torsion.Atoms == reversed);
    });
}

void AddCumuleneTorsions(TWorkTables& tables, int b, int firstLink)
{
    if (tables.TypeOf(firstLink) != CC || !TrigonalCarbons.Has(tables.TypeOf(b)))
        return;
    const auto [length, lastLink, c] = FollowCumuleneChain(tables, b, firstLink);
    const TTorsionKind kind = length % 2 == 1 ? TTorsionKind::OddCumulene : TTorsionKind::EvenCumulene;
    for (const TRowNeighbour& a : tables.NeighboursOf(b))
        for (const TRowNeighbour& d : tables.NeighboursOf(c)) {
            if (a.Atom == firstLink || d.Atom == lastLink)
                continue;
            const std::array atoms{a.Atom, b, c, d.Atom};
            const bool excluded = a.Atom == c || d.Atom == b || IsListedAcrossChain(tables, atoms);
            tables.TorsionTable.push_back(
                {atoms, excluded ? TTorsionKind::Excluded : kind, TorsionDivisor(tables, b, c)});
        }
}

TErrorCode BuildTorsionTable(TWorkTables& tables)
{
    for (const TBondRecord& bond : tables.BondTable)
        AddOrdinaryTorsions(tables, bond.First, bond.Second);
    for (const TBondRecord& bond : tables.BondTable) {
        AddCumuleneTorsions(tables, bond.First, bond.Second);
        AddCumuleneTorsions(tables, bond.Second, bond.First);
    }
    return CheckLimit(tables.TorsionTable.size(), MaxTorsions, TErrorCode::TooManyTorsions);
}

void AddImpropers(TWorkTables& tables, int centre)
{
    const TAtomRow& row = tables.AtomRows[centre];
    const auto add = [&](std::initializer_list<std::array<int, 3>> triples) {
        for (const auto [p, q, r] : triples)
            tables.ImproperTable.push_back(
                {centre, row.Neighbours[p].Atom, row.Neighbours[q].Atom, row.Neighbours[r].Atom});
    };
    if (row.Degree() == 4 && row.Type != S44 && row.Type != S66)
        add({{0, 1, 2}, {0, 1, 3}, {3, 1, 2}, {3, 1, 0}, {3, 0, 2}, {3, 0, 1}});
    else if (row.Degree() == 3 && (TrigonalCarbons.Has(row.Type) || tables.ChiralitySigns[centre] != 0 ||
                                   (row.Type == C3 && tables.HasNeighbourOfType(centre, TrigonalCarbons))))
        add({{0, 1, 2}, {1, 2, 0}, {2, 0, 1}});
}

TErrorCode BuildImproperTable(TWorkTables& tables)
{
    for (int centre = 0; centre < tables.AtomCount(); ++centre) {
        tables.ChiralitySigns.push_back(WedgeChirality(tables, centre));
        AddImpropers(tables, centre);
    }
    return CheckLimit(tables.ImproperTable.size(), MaxImpropers, TErrorCode::TooManyImpropers);
}

TErrorCode BuildContactTable(TWorkTables& tables)
{
    const int count = tables.AtomCount();
    const auto exclude = [&](int lower, int higher) {
        tables.ContactCodes[count * lower - lower * (lower + 1) / 2 + higher - lower - 1] = NoContact;
    };
    tables.ContactCodes.assign(count * (count - 1) / 2, 1);
    for (const TAngleRecord& angle : tables.AngleTable)
        exclude(angle.Atoms.front(), angle.Atoms.back());
    for (const TBondRecord& bond : tables.BondTable)
        exclude(bond.First, bond.Second);
    return TErrorCode::None;
}

} // namespace

TCumuleneChain FollowCumuleneChain(const TWorkTables& tables, int previous, int start)
{
    TCumuleneChain chain{.LastLink = previous, .FarEnd = start};
    // A ring of cumulated carbons has no end.
    while (tables.TypeOf(chain.FarEnd) == CC && chain.Length < tables.AtomCount()) {
        const auto& links = tables.NeighboursOf(chain.FarEnd);
        chain = {chain.Length + 1, chain.FarEnd, links[links[0].Atom == chain.LastLink ? 1 : 0].Atom};
    }
    return chain;
}

TErrorCode SetUpWireFrame(TWorkTables& tables)
{
    for (const auto build :
         {BuildAtomTable, BuildBondTable, BuildAngleTable, BuildTorsionTable, BuildImproperTable, BuildContactTable})
        if (const TErrorCode code = build(tables); code != TErrorCode::None)
            return code;
    return TErrorCode::None;
}

} // namespace qor::optimise3d
