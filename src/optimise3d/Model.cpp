#include "optimise3d/Model.h"

#include "lib/core/Exceptions.h"
#include "lib/core/Stream.h"
#include "molecule/CoordMolecule.h"
#include "optimise3d/Stages.h"
#include "optimise3d/forcefield/AtomTyping.h"

namespace qor::optimise3d {
namespace {

void SetNeighbour(TAtom& atom, const TModelBond& bond)
{
    const auto known = std::ranges::find(atom.Neighbours, bond.Atom, &TModelBond::Atom);
    if (known == atom.Neighbours.end())
        atom.Neighbours.push_back(bond);
    else
        *known = bond;
}

/// A lone atom has no bond to place hydrogens by, so up to three of them take part in the minimisation.
void SurroundLoneAtom(TWorkTables& tables)
{
    const TVector centre = tables.Coordinates.front();
    const int count = std::min(tables.AtomRows.front().Hydrogens, 3);
    for (int i = 1; i <= count; ++i)
        tables.AppendHydrogen(0, {centre.X + i, centre.Y + i, 0});
}

molecule::TPosition Narrowed(TVector position)
{
    return {static_cast<float>(position.X), static_cast<float>(position.Y), static_cast<float>(position.Z)};
}

void CopyBond(T3dMolecule& model, int atom, const molecule::TNeighbourEntry& bond)
{
    using namespace molecule;
    const int mark = StereoMarkOf(bond.Bond);
    const TStereoMark wedge = IsUpStereoMark(bond.Bond) ? TStereoMark::Up : TStereoMark::Down;
    if (bond.Aromatic || BondKind(bond.Bond) == AromaticBond)
        model.SetBondKind(atom, bond.Atom, TBondOrder::Aromatic);
    else if (mark == UpAtNarrowEnd || mark == DownAtNarrowEnd)
        model.SetBondKind(atom, bond.Atom, TBondOrder::Single, wedge);
    else if (mark == UpAtWideEnd || mark == DownAtWideEnd)
        model.SetBondKind(bond.Atom, atom, TBondOrder::Single, wedge);
    else
        model.SetBondKind(atom, bond.Atom, static_cast<TBondOrder>(BondOrderOfCode(bond.Bond)));
}

} // namespace

bool T3dMolecule::SetBondKind(int a, int b, TBondOrder order, TStereoMark wedge)
{
    if (a == b || std::min(a, b) < 1 || std::max(a, b) > Count())
        return false;
    SetNeighbour(m_atoms[a - 1], {b, order, wedge});
    SetNeighbour(m_atoms[b - 1], {a, order});
    return true;
}

void T3dMolecule::AddHydrogen(int heavy, TVector position)
{
    AddAtom({.Symbol = "H", .Position = position});
    if (SetBondKind(heavy, Count(), TBondOrder::Single) && Atom(heavy).HydrogenCount > 0)
        --m_atoms[heavy - 1].HydrogenCount;
}

TErrorCode T3dMolecule::Optimize(const TProgressCallback& progress, std::uint32_t seed)
{
    TWorkTables tables = LoadWorkTables();
    const auto report = [&](double rmsGradient) {
        CopyPositions(tables);
        return progress(rmsGradient);
    };
    const TErrorCode code = RunOptimiserStages(tables, report, seed);
    if (code == TErrorCode::None || code == TErrorCode::TooManyHydrogens)
        StoreCoordinates(tables);
    else
        CopyPositions(tables);
    return code;
}

TWorkTables T3dMolecule::LoadWorkTables() const
{
    TWorkTables tables;
    for (const TAtom& atom : m_atoms) {
        TAtomRow& row = tables.AtomRows.emplace_back();
        row.Element = AssignElementCode(atom.Symbol);
        row.Hydrogens = atom.HydrogenCount;
        row.Charge = atom.Charge;
        for (const TModelBond& bond : atom.Neighbours)
            row.Neighbours.push_back({bond.Atom - 1, bond.Order, bond.Mark});
        tables.Coordinates.push_back(atom.Position);
    }
    if (Count() == 1)
        SurroundLoneAtom(tables);
    return tables;
}

void T3dMolecule::CopyPositions(const TWorkTables& tables)
{
    for (int atom = 0; atom < Count(); ++atom)
        m_atoms[atom].Position = tables.Coordinates[atom];
}

void T3dMolecule::StoreCoordinates(const TWorkTables& tables)
{
    CopyPositions(tables);
    for (int added = Count(); added < tables.AtomCount(); ++added)
        AddHydrogen(tables.NeighboursOf(added).front().Atom + 1, tables.Coordinates[added]);
}

void T3dMolecule::WriteCoordinates(core::TBaseStream& stream) const
{
    stream.BeginStore(0);
    stream.WriteLongInt(Count());
    for (const TAtom& atom : m_atoms) {
        stream.WriteValue(Narrowed(atom.Position));
        stream.WriteLongInt(atom.FirstNeighbour());
    }
    stream.EndStore();
}

T3DFrom3DCoordMolecule::T3DFrom3DCoordMolecule(molecule::T3DCoordMolecule& source)
{
    if (source.Coordinates.empty() || std::ssize(source.Coordinates) < source.Count())
        throw core::EFail("The structure has no coordinates");
    if (!source.RingsPerceived())
        source.PerceiveStructure();

    for (const molecule::TAtom& atom : source.Atoms()) {
        const auto [x, y, z] = source.Position(atom.Number);
        AddAtom({atom.Element.Symbol(), atom.HCount, atom.FormalCharge(), {x, y, z}});
    }
    for (const molecule::TAtom& atom : source.Atoms())
        for (const molecule::TNeighbourEntry& bond : atom.Bonds())
            if (bond.Atom > atom.Number && bond.Bond > molecule::NoBond)
                CopyBond(*this, atom.Number, bond);
}

void T3DFrom3DCoordMolecule::WriteBack(molecule::T3DCoordMolecule& source) const
{
    for (int added = source.Count() + 1; added <= Count(); ++added) {
        const int heavy = Atom(added).FirstNeighbour();
        source.AddAtom({.Element = "H"});
        source.SetBond(heavy, added, molecule::ChainSingle);
        source.SetHydrogenCount(heavy, Atom(heavy).HydrogenCount);
    }
    source.ResizeCoordinates(Count());
    for (int atom = 1; atom <= Count(); ++atom)
        source.Position(atom) = Narrowed(Atom(atom).Position);
}

} // namespace qor::optimise3d
