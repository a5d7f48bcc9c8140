#include "naming/sugars/SugarUnits.h"

#include "molecule/Molecule.h"
#include "naming/atoms/ElementList.h"
#include "naming/atoms/Valence.h"
#include "naming/state/Preferences.h"

#include <cctype>

namespace qor::naming {

using namespace molecule;
using enum TChainAtomKind;

namespace {

/// The heteroatoms on one carbon.
struct TLigandCounts
{
    int Hydroxy = 0;
    int Oxo = 0;
    int RingClosures = 0;
    int Amino = 0;
    int Halogen = 0;
};

std::optional<TChainAtomKind> KindOf(const TLigandCounts& counts)
{
    const auto [hydroxy, oxo, rings, amino, halogen] = counts;
    if (hydroxy + oxo + rings == 0)
        return Deoxy;
    const int others = amino + halogen;
    if (hydroxy > 1 || rings > 1 || (oxo > 0 && rings + others > 0) || (rings == 1 && hydroxy + others > 1))
        return std::nullopt;
    if (oxo > 0)
        return hydroxy > 0 ? Carboxyl : Carbonyl;
    if (rings == 0)
        return Hydroxy;
    return hydroxy > 0 ? Anomeric : amino > 0 ? GlycosylAmine : halogen > 0 ? GlycosylHalide : Anhydro;
}

/// The oxygen between an acyl end and a heteroatom; the two are cited together as one prefix.
bool LinksAcylToHeteroAtom(const TMolecule& structure, int carbon, const TNeighbourEntry& link)
{
    const auto isOxo = [&](const TNeighbourEntry& bond) {
        return BondKind(bond.Bond) == ChainDouble && IsSugarHeteroAtom(structure, bond.Atom);
    };
    const auto isChainHeteroAtom = [&](const TNeighbourEntry& bond) {
        return !IsAnyOf(structure.AtomSymbol(bond.Atom), {"C", "Si"}) && !structure.IsRingAtom(bond.Atom);
    };
    return BondKind(link.Bond) == ChainSingle && IsSugarHeteroAtom(structure, link.Atom) &&
           std::ranges::any_of(structure.Atom(carbon).Bonds(), isOxo) &&
           std::ranges::any_of(structure.Atom(link.Atom).Bonds(), isChainHeteroAtom);
}

int InnerMarkOf(TElementCode element)
{
    std::string code = element.Text();
    for (char& letter : code)
        letter = static_cast<char>(std::tolower(letter));
    return ElementLocantMark(code);
}

void TakeChalcogen(const TMolecule& structure, TSugarParentPresentation& unit, TChainAtomPresentation& carbon,
                   const TNeighbourEntry& bond, TLigandCounts& counts)
{
    unit.SugarMask[bond.Atom] = true;
    carbon.CountAnalogue(structure.AtomSymbol(bond.Atom), 1);
    if (IsDoubleBondKind(bond.Bond)) {
        ++counts.Oxo;
        return;
    }
    for (const TNeighbourEntry& onward : structure.Atom(bond.Atom).Bonds()) {
        if (onward.Atom == carbon.Atom)
            continue;
        if (const TChainAtomPresentation* partner = unit.FindChainAtom(onward.Atom)) {
            carbon.RingPartner = partner->Position;
            ++counts.RingClosures;
            return;
        }
        unit.Locants.Add(
            {.Number = carbon.Position, .Mark = InnerMarkOf(structure.AtomSymbol(bond.Atom)), .Atom = bond.Atom});
    }
    ++counts.Hydroxy;
}

/// The nitrogen or halogen belongs to the name only on the anomeric carbon; elsewhere it is a prefix.
bool TakeGlycosylLigand(const TMolecule& structure, TSugarParentPresentation& unit, int ligand)
{
    unit.SugarMask[ligand] = true;
    if (structure.NeighbourCount(ligand) > 1)
        unit.Locants.Add({.Mark = LocantMark::Nitrogen, .Atom = ligand});
    return !structure.IsRingAtom(ligand) &&
           ChargeCorrectedValence(structure.Atom(ligand)) == NamingValence(structure.AtomSymbol(ligand));
}

bool ClassifyChainAtom(const TMolecule& structure, TSugarParentPresentation& unit, TChainAtomPresentation& carbon)
{
    TLigandCounts counts;
    int otherLigand = 0;
    for (const TNeighbourEntry& bond : structure.Atom(carbon.Atom).Bonds()) {
        if (!IsSugarHeteroAtom(structure, bond.Atom, true) ||
            (carbon.Terminal && LinksAcylToHeteroAtom(structure, carbon.Atom, bond)))
            continue;
        if (IsSugarHeteroAtom(structure, bond.Atom)) {
            TakeChalcogen(structure, unit, carbon, bond, counts);
            continue;
        }
        if (!IsSingleBondKind(bond.Bond))
            return false;
        ++(structure.AtomSymbol(bond.Atom) == "N" ? counts.Amino : counts.Halogen);
        otherLigand = bond.Atom;
    }
    const std::optional<TChainAtomKind> kind = KindOf(counts);
    if (!kind)
        return false;
    carbon.Kind = *kind;

    TMarkedLocant locant = carbon.PlainLocant();
    if (counts.Hydroxy == 1 || (IsCASMode() && carbon.Is(Anhydro)))
        locant.SetMark(LocantMark::InnerCarbon);
    unit.Locants.Add(locant);
    return !carbon.IsGlycosyl() || TakeGlycosylLigand(structure, unit, otherLigand);
}

bool EndsCompatible(const TChainAtomPresentation& first, const TChainAtomPresentation& last)
{
    if (last.IsCarbonylType())
        return first.IsCarbonylType();
    return !last.Is(Carboxyl) || first.IsCarbonylType() || first.Is(Carboxyl);
}

bool AnomericCarbonsFit(const TSugarParentPresentation& unit)
{
    const TChainAtomPresentation* inner = nullptr;
    const TChainAtomPresentation* terminal = nullptr;
    for (const TChainAtomPresentation& carbon : unit.ChainAtoms)
        if (carbon.IsAnomeric() && std::exchange(carbon.Terminal ? terminal : inner, &carbon))
            return false;
    if (inner && terminal &&
        (inner->RingPartner == terminal->Position || (inner->IsGlycosyl() && terminal->IsGlycosyl())))
        return false;
    return !inner || !inner->IsGlycosyl() || unit.CountKind(Carboxyl) == 0;
}

/// Of the two carbons of a ring, one keeps the ring's heteroatom as its "hydroxy" group.
bool ResolveRingClosures(TSugarParentPresentation& unit)
{
    if (!AnomericCarbonsFit(unit))
        return false;
    for (TChainAtomPresentation& carbon : unit.ChainAtoms) {
        if (!carbon.Is(Anhydro))
            continue;
        TChainAtomPresentation& partner = unit.ChainAtoms[carbon.RingPartner - 1];
        (partner.IsAnomeric() ? carbon : partner).Kind = Hydroxy;
        for (std::size_t index = 0; index < OxygenAnalogues.size(); ++index)
            partner.AnalogueCounts[index] -= carbon.AnalogueCounts[index];
    }
    return true;
}

} // namespace

std::optional<TSugarParentPresentation> BuildSugarPresentation(const TMolecule& structure, const TChain& chain,
                                                               bool& refused)
{
    TSugarParentPresentation unit{.Chain = chain, .SugarMask = structure.NewAtomSet()};
    for (const int atom : chain.Atoms()) {
        unit.SugarMask[atom] = true;
        unit.ChainAtoms.push_back({.Atom = atom,
                                   .Position = static_cast<int>(unit.ChainAtoms.size()) + 1,
                                   .Terminal = atom == chain.FirstAtom() || atom == chain.LastAtom()});
    }
    const auto classify = [&](bool ends) {
        return std::ranges::all_of(unit.ChainAtoms, [&](TChainAtomPresentation& carbon) {
            return carbon.Terminal != ends || ClassifyChainAtom(structure, unit, carbon);
        });
    };
    refused = !classify(true);
    if (refused || !EndsCompatible(unit.First(), unit.Last()))
        return std::nullopt;
    refused = !classify(false) || !ResolveRingClosures(unit);
    return refused ? std::nullopt : std::optional(std::move(unit));
}

} // namespace qor::naming
