#include "molecule/molfile/Conversion.h"

#include "lib/core/Numbers.h"
#include "molecule/Elements.h"
#include "molecule/Hydrogens.h"
#include "molecule/Kekule.h"
#include "molecule/molfile/MolLines.h"

#include <algorithm>
#include <cmath>

namespace qor::molecule {
namespace {

TElementCode ElementOf(const TMolFileAtom& line)
{
    if (line.Symbol == "R#")
        return "R";
    // Cut to two letters, "Ser" would be selenium.
    return line.Symbol.size() > 2 ? UnknownElement.Code() : TElementCode(line.Symbol);
}

/// A radical ion keeps its charge, as the record has room for only one of the two.
int ChargeFieldOf(const TMolFileAtom& line)
{
    return line.Charge == 0 && line.Radical != TRadicalKind::None ? RadicalCharge : line.Charge;
}

int BondCodeOf(const TMolFileBond& bond)
{
    const int mark = bond.Stereo == TMolBondStereo::Up     ? UpAtNarrowEnd
                     : bond.Stereo == TMolBondStereo::Down ? DownAtNarrowEnd
                                                           : NoStereoMark;
    switch (bond.Type) {
    case TMolBondType::Single:
        return MakeBondCode(mark, ChainSingle);
    case TMolBondType::Double:
        return ChainDouble;
    case TMolBondType::Triple:
        return ChainTriple;
    case TMolBondType::Aromatic:
        return AromaticBond;
    case TMolBondType::Coordinating:
        return ChainCoordinating;
    case TMolBondType::CoordinatingReversed:
        return ReverseBondCode(ChainCoordinating);
    case TMolBondType::SingleOrDouble:
        return QuerySingleOrDouble;
    case TMolBondType::SingleOrAromatic:
    case TMolBondType::DoubleOrAromatic:
        return QueryAromaticBond;
    case TMolBondType::Any:
        break;
    }
    return bond.Topology == TMolBondTopology::Ring    ? QueryRingBond
           : bond.Topology == TMolBondTopology::Chain ? QueryChainBond
                                                      : QueryAnyBond;
}

/// A lone point is kept where it is, magnified as far as it still fits 15 bits.
void PlacePoint(TMolecule& molecule, double x, double y)
{
    constexpr double Reach = 16383.5;
    double factor = 100;
    while (std::max(std::abs(x), std::abs(y)) * factor > Reach)
        factor /= 2;
    for (TAtom& atom : molecule.Atoms()) {
        atom.X = core::TrueRound(x * factor);
        atom.Y = core::TrueRound(y * factor);
    }
}

void PlaceAtoms(TMolecule& molecule, const std::vector<TMolFileAtom>& lines)
{
    constexpr double Span = 1000;
    if (lines.empty())
        return;
    const auto [left, right] = std::ranges::minmax_element(lines, {}, &TMolFileAtom::X);
    const auto [bottom, top] = std::ranges::minmax_element(lines, {}, &TMolFileAtom::Y);
    const double unit = std::max(right->X - left->X, top->Y - bottom->Y) / Span;
    if (!std::isnormal(unit))
        return PlacePoint(molecule, left->X, 1 - top->Y);
    for (TAtom& atom : molecule.Atoms()) {
        // Molfiles have y pointing up and the page has it pointing down; without the flip every R becomes an S.
        atom.X = core::TrueRound((lines[atom.Number - 1].X - left->X) / unit);
        atom.Y = core::TrueRound((top->Y - lines[atom.Number - 1].Y) / unit);
    }
}

/// Whether the atom has aromatic bonds of which none has been made double.
bool IsUnresolved(const TAtom& atom)
{
    bool aromatic = false;
    for (const TNeighbourEntry& bond : atom.Bonds()) {
        if (bond.Aromatic && IsDoubleBondKind(bond.Bond))
            return false;
        aromatic = aromatic || bond.Aromatic || BondKind(bond.Bond) == AromaticBond;
    }
    return aromatic;
}

/// In a perceived molecule the flagged bonds are single and double ones; otherwise they stand for aromatic bonds.
bool FlagsAreAromaticBonds(const TMolecule& molecule)
{
    return std::ranges::all_of(molecule.Atoms(),
                               [](const TAtom& atom) { return !RecordHasAromaticBond(atom) || IsUnresolved(atom); });
}

TMolFileBond QueryBondLine(int first, const TNeighbourEntry& bond)
{
    return {.First = first,
            .Second = bond.Atom,
            .Type = bond.Bond == QuerySingleOrDouble ? TMolBondType::SingleOrDouble
                    : bond.Bond == QueryAromaticBond ? TMolBondType::SingleOrAromatic
                                                     : TMolBondType::Any,
            .Topology = bond.Bond == QueryRingBond    ? TMolBondTopology::Ring
                        : bond.Bond == QueryChainBond ? TMolBondTopology::Chain
                                                      : TMolBondTopology::Either};
}

TMolFileBond BondLine(int first, const TNeighbourEntry& bond, bool aromatic)
{
    if (IsQueryBondCode(bond.Bond))
        return QueryBondLine(first, bond);
    TMolFileBond line{first, bond.Atom, static_cast<TMolBondType>(BondOrderOfCode(bond.Bond))};
    if (aromatic || BondKind(bond.Bond) == AromaticBond)
        line.Type = TMolBondType::Aromatic;
    else if (IsCoordinatingBondKind(bond.Bond))
        line.Type = TMolBondType::Coordinating;
    else if (line.Type == TMolBondType::Single && HasStereoMark(bond.Bond))
        line.Stereo = IsUpStereoMark(bond.Bond) ? TMolBondStereo::Up : TMolBondStereo::Down;

    const int mark = StereoMarkOf(bond.Bond);
    if (mark == UpAtWideEnd || mark == DownAtWideEnd || mark == CoordinatingSecondEnd)
        std::swap(line.First, line.Second);
    return line;
}

/// Readers disagree about the hydrogens of these: unless told, some take Na for NaH and SnCl2 for SnH2Cl2.
bool IsUnchargedMetal(const TAtom& atom)
{
    const TElement* element = TElementCollection::FindByCode(atom.Element);
    return element && atom.FormalCharge() == 0 && TreatAsMetal(*element, BondOrderSum(atom));
}

TMolFileAtom AtomLine(const TMolecule& molecule, const TAtom& atom, bool aromatic)
{
    TMolFileAtom line;
    line.Symbol = atom.Element.IsEmpty() || atom.Element == UnknownElement.Code() ? "R" : atom.Element.Symbol();
    line.Charge = atom.FormalCharge();
    line.Radical = atom.IsRadical() ? TRadicalKind::Doublet : TRadicalKind::None;
    line.Isotope = atom.Isotope;
    molecule.DescribeAtom(atom.Number, line);

    // Hydrogens that a reader would not guess are given through the valence.
    TAtom asWritten = atom;
    for (TNeighbourEntry& bond : asWritten.Bonds())
        bond.Aromatic = false;
    const int valence = BondOrderSum(atom) + atom.HCount;
    if (!aromatic && line.Label().empty() && valence < ZeroValenceCode &&
        (ImpliedHydrogens(asWritten, line) != atom.HCount || IsUnchargedMetal(atom)))
        line.Valence = valence;
    return line;
}

} // namespace

void BuildConnectionTable(TMolecule& molecule, const TMolFile& file)
{
    for (const TMolFileAtom& line : file.Atoms)
        molecule.AddAtom({.Charge = ChargeFieldOf(line), .Element = ElementOf(line), .Isotope = line.Isotope});
    PlaceAtoms(molecule, file.Atoms);
    for (const TMolFileBond& bond : file.Bonds)
        if (!molecule.SetBond(bond.First, bond.Second, BondCodeOf(bond)))
            molecule.Fail();
}

int ImpliedHydrogens(TAtom atom, const TMolFileAtom& line)
{
    const int bonds = BondOrderSum(atom);
    const int unpaired = RadicalValence(line.Radical);
    const bool awaitsDoubleBond =
        IsUnresolved(atom) && MayTakeDoubleBond(DoubleBondNeed(atom.Element, line.Charge, bonds + unpaired));
    const int reserved = awaitsDoubleBond ? 1 : 0;
    if (line.Valence)
        return std::max(0, *line.Valence - bonds - reserved);
    atom.Charge = line.Charge;
    AssignHydrogensKeepCharge(atom);
    return std::max(0, atom.HCount - unpaired - reserved);
}

TMolFile DescribeMolecule(const TMolecule& molecule)
{
    const bool flagsAreBonds = FlagsAreAromaticBonds(molecule);
    TMolFile file;
    for (const TAtom& atom : molecule.Atoms()) {
        file.Atoms.push_back(AtomLine(molecule, atom, flagsAreBonds && IsUnresolved(atom)));
        for (const TNeighbourEntry& bond : atom.Bonds())
            if (bond.Atom > atom.Number) {
                file.Bonds.push_back(BondLine(atom.Number, bond, flagsAreBonds && bond.Aromatic));
                file.Chiral = file.Chiral || HasStereoMark(bond.Bond);
            }
    }
    return file;
}

} // namespace qor::molecule
