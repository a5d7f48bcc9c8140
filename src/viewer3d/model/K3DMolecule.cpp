#include "viewer3d/model/K3DMolecule.h"

#include "lib/core/Stream.h"
#include "molecule/Elements.h"
#include "molecule/molfile/LineReader.h"
#include "molecule/molfile/SDFMolecule.h"
#include "viewer3d/render/MolInfo3d.h"

#include <algorithm>
#include <cmath>

namespace qor::viewer3d {

using namespace molecule;

namespace {

/// Far beyond any molecule, and far below what would overflow while it is turned.
constexpr float LargestCoordinate = 1e9f;

bool HasSaneCoordinates(const T3DCoordMolecule& molecule)
{
    return std::ranges::all_of(molecule.Coordinates,
                               [](TPosition at) { return std::hypot(at.X, at.Y, at.Z) < LargestCoordinate; });
}

/// From the page, where y runs down and z towards the user.
TK3DMolecule FromPageAxes(T3DCoordMolecule molecule, float scale)
{
    for (TPosition& at : molecule.Coordinates)
        at = {scale * at.X, -scale * at.Y, -scale * at.Z};
    return TK3DMolecule(std::move(molecule));
}

std::optional<TSDFMolecule> ReadRecord(std::string_view text)
{
    try {
        TLineReader reader(text);
        return TSDFMolecule::CreateFromTextFile(reader);
    } catch (const core::EFail&) {
        return std::nullopt;
    }
}

bool IsDefinite(const TSDFMolecule& record)
{
    const auto isUnknown = [](const TMolFileAtom& atom) { return !TElementCollection::FindBySymbol(atom.Symbol); };
    const auto isVague = [](const TMolFileBond& bond) { return bond.IsQuery() || bond.Type == TMolBondType::Aromatic; };
    return std::ranges::none_of(record.MolFile.Atoms, isUnknown) &&
           std::ranges::none_of(record.MolFile.Bonds, isVague) && !record.HasAtomAliases();
}

/// 0 when there is no such bond.
double MeanBondLength(const T3DCoordMolecule& molecule, bool onlyBetweenCarbons)
{
    double sum = 0;
    int count = 0;
    for (int atom = 1; atom <= molecule.Count(); ++atom) {
        for (const TNeighbourEntry& bond : molecule.Atom(atom).Bonds()) {
            if (onlyBetweenCarbons && (molecule.AtomSymbol(atom) != "C" || molecule.AtomSymbol(bond.Atom) != "C"))
                continue;
            const TPosition a = molecule.Position(atom), b = molecule.Position(bond.Atom);
            sum += std::hypot(a.X - b.X, a.Y - b.Y, a.Z - b.Z);
            ++count;
        }
    }
    return count == 0 ? 0 : sum / count;
}

double AngstromsPerUnit(const T3DCoordMolecule& drawn)
{
    constexpr double BondLength = 1.4, LeastBondLength = 0.001;
    constexpr double SpreadOfLooseAtoms = 10, LeastExtent = 0.00001;

    for (const bool onlyBetweenCarbons : {true, false})
        if (const double mean = MeanBondLength(drawn, onlyBetweenCarbons); mean >= LeastBondLength)
            return BondLength / mean;
    const auto [low, high] = ComputeBounds(drawn);
    const double extent = std::max(high.X - low.X, high.Y - low.Y);
    return extent > LeastExtent ? SpreadOfLooseAtoms / extent : 0;
}

} // namespace

TK3DMolecule TK3DMolecule::CreateFromMolfile(std::string_view text, std::string_view fileName)
{
    if (const auto record = ReadRecord(text)) {
        if (!IsDefinite(*record))
            throw core::EFail("Imported structure contains unknown atom labels or bond types");
        if (auto molecule = FromPageAxes(CreateFromSDF(*record), 1); HasSaneCoordinates(molecule))
            return molecule;
    }
    throw core::EFail("Cannot import file " + std::string(fileName));
}

TK3DMolecule TK3DMolecule::CreateFromStream(core::TBaseStream& stream)
{
    TK3DMolecule molecule(T3DCoordMolecule::CreateFromStream(stream));
    // The format holds the coordinates twice.
    stream.ReadBytes(molecule.Count() * static_cast<int>(sizeof(TPosition)));
    if (!stream.IsOk() || !HasSaneCoordinates(molecule))
        molecule.Fail();
    return molecule;
}

TK3DMolecule TK3DMolecule::ScaleFrom2D(T3DCoordMolecule drawn)
{
    const auto scale = static_cast<float>(AngstromsPerUnit(drawn));
    return FromPageAxes(std::move(drawn), scale);
}

void TK3DMolecule::Write(const T3DCoordMolecule& molecule, core::TBaseStream& stream)
{
    molecule.WriteWithCoords(stream);
    molecule.WriteCoordinates(stream);
}

bool IsFlat(const T3DCoordMolecule& molecule)
{
    const auto [low, high] = ComputeBounds(molecule);
    return molecule.Count() > 0 && low.Z == high.Z;
}

} // namespace qor::viewer3d
