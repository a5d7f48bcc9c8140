#include "naming/natural/ParentNames.h"

#include "naming/atoms/Valence.h"
#include "naming/natural/SteroidsTable.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"

namespace qor::naming {

using namespace molecule;

namespace {

constexpr int AnyMultipleBond = 0;
constexpr std::string_view SaturatedEnding = "an";

struct TTableUnsaturation
{
    bool InRings = false;
    bool InChains = false;
};

TTableUnsaturation TableUnsaturation(const TMolecule& table)
{
    TTableUnsaturation found;
    for (const TAtom& atom : table.Atoms())
        for (const TNeighbourEntry& bond : atom.Bonds()) {
            if (BondOrderOfCode(bond.Bond) == 1)
                continue;
            if (IsRingBondKind(bond.Bond))
                found.InRings = true;
            else if (atom.Element == "C" && table.AtomSymbol(bond.Atom) == "C")
                found.InChains = true;
        }
    return found;
}

struct TParentBond
{
    int First = 0;
    int Second = 0;
    int Order = 1;
    bool InRing = false;
};

std::vector<TParentBond> BondsOf(const TMolecule& structure, const TSteroidPosition& position)
{
    std::vector<TParentBond> bonds;
    for (const int atom : position.Atoms())
        for (const TNeighbourEntry& bond : structure.Atom(atom).Bonds())
            if (bond.Atom > atom && position.Maps(bond.Atom))
                bonds.push_back({atom, bond.Atom, BondOrderOfCode(bond.Bond), IsRingBondKind(bond.Bond)});
    return bonds;
}

TDoubleLocant LocantOfBond(const TMolecule& structure, const TSteroidPosition& position,
                           const TJustIUPACItem& numbering, const TParentBond& bond)
{
    TMarkedLocant low = numbering.MarkedLocantOfAtom(bond.First);
    TMarkedLocant high = numbering.MarkedLocantOfAtom(bond.Second);
    if (high.IsLower(low))
        std::swap(low, high);
    const bool ambiguous = high.Number - low.Number >= 2 &&
                           std::ranges::any_of(structure.Atom(low.Atom).Bonds(), [&](const TNeighbourEntry& other) {
                               return other.Atom != high.Atom && position.Maps(other.Atom) &&
                                      low.IsLower(numbering.MarkedLocantOfAtom(other.Atom));
                           });
    return {low, ambiguous ? std::optional(high) : std::nullopt};
}

/// Of the bonds that endings express.
TDoubleLocants ParentUnsaturationLocants(const TMolecule& structure, const TSteroidPosition& position,
                                         const TJustIUPACItem& numbering, int order)
{
    TDoubleLocants locants;
    const TTableUnsaturation table = TableUnsaturation(*position.Entry);
    if (table.InChains)
        return locants;
    for (const TParentBond& bond : BondsOf(structure, position)) {
        const bool expressed =
            bond.InRing ? !table.InRings
                        : structure.AtomSymbol(bond.First) == "C" && structure.AtomSymbol(bond.Second) == "C";
        if (expressed && bond.Order > 1 && (order == AnyMultipleBond || bond.Order == order))
            locants.Add(LocantOfBond(structure, position, numbering, bond));
    }
    return locants;
}

/// "4,6-di"
template <class Locants>
std::string LocantsAndMultiplier(const Locants& locants)
{
    return locants.BuildText() + '-' + MultiplyingPrefix(locants.Count());
}

void InsertParentUnsaturation(const TMolecule& structure, const TSteroidPosition& position, TJustIUPACItem& numbering)
{
    std::string& name = numbering.ComponentText;
    const std::size_t place = name.rfind(SaturatedEnding);
    const TDoubleLocants doubles = ParentUnsaturationLocants(structure, position, numbering, 2);
    const TDoubleLocants triples = ParentUnsaturationLocants(structure, position, numbering, 3);
    if (place == std::string::npos || (doubles.IsEmpty() && triples.IsEmpty()))
        return;
    std::string ending = (doubles.IsEmpty() ? triples : doubles).Count() > 1 ? "a" : "";
    if (!doubles.IsEmpty())
        ending += '-' + LocantsAndMultiplier(doubles) + (triples.Count() > 1 ? "ene" : "en");
    if (!triples.IsEmpty())
        ending += '-' + LocantsAndMultiplier(triples) + "yn";
    name.replace(place, SaturatedEnding.size(), ending);
}

struct THydroLocants
{
    TMarkedLocants Hydro;
    TMarkedLocants Dehydro;
};

/// What an atom gains in one bond and loses in another cancels out, so the Kekule form does not matter.
THydroLocants ParentHydroDehydro(const TMolecule& structure, const TSteroidPosition& position,
                                 const TJustIUPACItem& numbering)
{
    const TSteroidTableMolecule& entry = *position.Entry;
    const TTableUnsaturation table = TableUnsaturation(entry);
    const bool allBonds = table.InChains || entry.ParentName.find(SaturatedEnding) == std::string::npos;
    TAtomMap excess = structure.NewAtomMap();
    for (const TParentBond& bond : BondsOf(structure, position))
        if (allBonds || (table.InRings && bond.InRing))
            for (const int atom : {bond.First, bond.Second})
                excess[atom] += bond.Order - entry.BondOrder(position.Map[bond.First], position.Map[bond.Second]);

    THydroLocants locants;
    for (const int atom : position.Atoms())
        for (int count = std::abs(excess[atom]); count > 0; --count)
            (excess[atom] > 0 ? locants.Dehydro : locants.Hydro).Add(numbering.MarkedLocantOfAtom(atom));
    return locants;
}

void PrependCounted(std::string& name, const TMarkedLocants& locants, const std::string& word)
{
    if (!locants.IsEmpty())
        name.insert(0, LocantsAndMultiplier(locants) + word + (StartsWithLocantOrMark(name) ? "-" : ""));
}

void PrefixHydroDehydro(const TMolecule& structure, const TSteroidPosition& position, TJustIUPACItem& numbering)
{
    const THydroLocants locants = ParentHydroDehydro(structure, position, numbering);
    PrependCounted(numbering.ComponentText, locants.Hydro, "hydro");
    PrependCounted(numbering.ComponentText, locants.Dehydro, "dehydro");
}

void AddIumSuffix(const TMolecule& structure, const TSteroidPosition& position, TJustIUPACItem& numbering)
{
    TMarkedLocants locants;
    for (const int atom : position.Atoms())
        if (IsOniumAtom(structure.Atom(atom)) && !IsOniumAtom(position.Entry->Atom(position.Map[atom])))
            locants.Add(numbering.MarkedLocantOfAtom(atom));
    if (locants.IsEmpty())
        return;
    std::string& name = numbering.ComponentText;
    if (name.ends_with('e'))
        name.pop_back();
    name += '-' + LocantsAndMultiplier(locants) + "ium";
}

bool IsBenzeneRingOf(const TMolecule& structure, const TSteroidPosition& position, const TRing& ring)
{
    constexpr int BenzeneSize = 6;
    return ring.Size() == BenzeneSize && std::ranges::all_of(ring.Atoms, [&](int atom) {
               return position.Maps(atom) && structure.BondOrder(atom, ring.NextInCycle(atom)) +
                                                     structure.BondOrder(atom, ring.PreviousInCycle(atom)) ==
                                                 3;
           });
}

} // namespace

std::vector<TJustIUPACItem> ParentNameItems(const TSteroidPosition& position)
{
    std::vector<TJustIUPACItem> items;
    for (const TIUPACItem& numbering : position.Entry->Numberings) {
        TJustIUPACItem& item = items.emplace_back(position.Entry->ParentName);
        for (const int atom : position.Atoms()) {
            item.AtomLocants.at(atom) = std::max(numbering.AtomLocants[position.Map[atom]], 0);
            if (const TMarkerItem* marker = numbering.Markers.Find(position.Map[atom]))
                item.AddMarker(atom, marker->Text);
        }
    }
    return items;
}

void ArrangeParentBenzeneRings(TMolecule& structure, const TSteroidPosition& position)
{
    const auto locantOf = [&](int atom) { return position.Entry->LocantOf(position.Map[atom]); };
    for (const TRing* ring : structure.Rings) {
        if (!IsBenzeneRingOf(structure, position, *ring))
            continue;
        const int first = std::ranges::min(ring->Atoms, {}, locantOf);
        const int second = std::ranges::min(ring->NextInCycle(first), ring->PreviousInCycle(first), {}, locantOf);
        if (structure.BondOrder(first, second) == 2)
            continue;
        for (const int atom : ring->Atoms)
            for (TNeighbourEntry& bond : structure.Atom(atom).Bonds())
                if (ring->HasCycleBond(atom, bond.Atom))
                    bond.Bond = IsDoubleBondKind(bond.Bond) ? RingSingle : RingDouble;
    }
}

void FinishParentName(const TMolecule& structure, const TSteroidPosition& position, TJustIUPACItem& numbering)
{
    InsertParentUnsaturation(structure, position, numbering);
    if (!IsCASMode())
        PrefixHydroDehydro(structure, position, numbering);
    if (!IsSteroidClassEntry(*position.Entry))
        AddIumSuffix(structure, position, numbering);
}

void AddHydroDehydroItems(const TMolecule& structure, const TSteroidPosition& position, const TJustIUPACItem& numbering,
                          TCombineItem& parent)
{
    const THydroLocants found = ParentHydroDehydro(structure, position, numbering);
    for (const auto& [word, locants] : {std::pair("hydro", found.Hydro), std::pair("dehydro", found.Dehydro)}) {
        TCombineItem prefix(word);
        for (const TMarkedLocant& locant : locants)
            prefix.AddLocant(locant);
        if (prefix.Multiplicity > 0)
            parent.AddChild(std::move(prefix));
    }
}

int CompareParentNumberings(const TMolecule& structure, const TSteroidPosition& position, const TJustIUPACItem& a,
                            const TJustIUPACItem& b)
{
    for (const int order : {AnyMultipleBond, 2}) {
        const TDoubleLocants first = ParentUnsaturationLocants(structure, position, a, order);
        const TDoubleLocants second = ParentUnsaturationLocants(structure, position, b, order);
        if (const int result = second.IsLowerSet(first) - first.IsLowerSet(second))
            return result;
    }
    return 0;
}

} // namespace qor::naming
