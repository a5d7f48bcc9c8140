#include "naming/ringnames/RingPrefixes.h"

#include "naming/assembly/ComponentNames.h"
#include "naming/atoms/Composition.h"
#include "naming/atoms/Valence.h"
#include "naming/chains/ChainName.h"
#include "naming/ringnames/HydroData.h"
#include "naming/stereo/Descriptors.h"
#include "naming/text/LocantLists.h"

#include <algorithm>

namespace qor::naming {

using molecule::BondKind;

namespace {

void AddIfUsed(TCombineItem& node, TCombineItem prefix)
{
    if (!prefix.Locants.IsEmpty())
        node.AddChild(std::move(prefix));
}

TCombineItem PrefixAt(const char* name, std::string_view codedLocants, bool citeLocants)
{
    TCombineItem prefix(name);
    for (const std::string_view code : CodedLocants(codedLocants))
        prefix.AddLocant(citeLocants ? TMarkedLocant::CreateFromToken(code) : TMarkedLocant());
    return prefix;
}

int AtomAtLocant(const TMolecule& system, const TIUPACItem& item, int number, int primes)
{
    for (int atom = 1; atom <= system.Count(); ++atom)
        if (item.MarkedLocantOfAtom(atom).Equals({.Number = number, .Primes = primes}))
            return atom;
    return 0;
}

/// Sets the `Code` of the bonds of an unsaturation text to `order`.
void SetImpliedOrders(const TMolecule& system, const TIUPACItem& item, std::string_view text, int order, TBonds& bonds)
{
    while (!text.empty()) {
        const std::string_view token = text.substr(0, text.find(TIUPACItem::PairSeparator));
        text.remove_prefix(std::min(text.size(), token.size() + 1));
        const auto code = [&](std::size_t at) { return at < token.size() ? static_cast<unsigned char>(token[at]) : 0; };
        const auto atomAt = [&](int number) { return AtomAtLocant(system, item, number, code(2)); };

        TBond* bond = bonds.Find(atomAt(code(0)), atomAt(code(1) != 0 ? code(1) : code(0) + 1));
        // The bond that closes the main ring goes by the ring's last locant.
        if (!bond)
            bond = bonds.Find(atomAt(code(0)), atomAt(1));
        if (bond)
            bond->Code = order;
    }
}

bool HasOnlyBondsOfKind(const TAtom& atom, int kind)
{
    return std::ranges::all_of(atom.Bonds(), [&](const TNeighbourEntry& bond) { return BondKind(bond.Bond) == kind; });
}

/// The double bond between two rings of an assembly is cited once, by its lower locant.
bool CitesDoubleBond(const TPolyCycleMolecule& system, const TIUPACItem& item, const TAtom& atom)
{
    if (HasOnlyBondsOfKind(atom, molecule::RingSingle))
        return true;
    if (system.IsAssemblyOfKindTwoOrThree())
        for (const TNeighbourEntry& bond : atom.Bonds())
            if (BondKind(bond.Bond) == molecule::ChainDouble)
                return item.MarkedLocantOfAtom(atom.Number).IsLower(item.MarkedLocantOfAtom(bond.Atom));
    return false;
}

} // namespace

void AddHydroCombineItems(const TPolyCycleMolecule& system, TCombineItem& node, const TIUPACItem& item)
{
    if (!system.TakesHydroPrefixes())
        return;
    const bool hasHydro = std::ranges::count(node.Children, "hydro", &TCombineItem::Name) > 0;
    AddIfUsed(node, PrefixAt("hydro", item.ThirdList, hasHydro || !AllBondsSingle(system)));
    if (HasDehydroSites(system))
        AddIfUsed(node, PrefixAt("dehydro", DehydroLocantsOf(system, item), true));
}

void AddAddedHydrogenItems(const TPolyCycleMolecule& system, TCombineItem& node, const TIUPACItem& item)
{
    TCombineItem hydro("hydro");
    for (const TAtom& atom : system.Atoms())
        for (int count = ExocyclicValenceExcess(atom); count > 0; --count)
            hydro.AddLocant(item.MarkedLocantOfAtom(atom.Number));
    AddIfUsed(node, std::move(hydro));
}

void AddSpiroHydroItems(const TPolyCycleMolecule& system, TCombineItem& node, const TIUPACItem& item)
{
    if (system.Kind != PolycycleKind::SpiroOfNonFused || system.SubSystems.empty() ||
        item.ComponentText.find("spiro[") != std::string::npos || AllBondsSingle(system))
        return;
    TBonds bonds = AllBonds(system);
    SetImpliedOrders(system, item, item.LocantPairs1, 2, bonds);
    SetImpliedOrders(system, item, item.LocantPairs2, 3, bonds);

    TCombineItem hydro("hydro");
    TCombineItem dehydro("dehydro");
    for (const TBond& bond : bonds) {
        const int surplus = bond.Code - system.BondOrder(bond.Low, bond.High);
        for (int count = std::abs(surplus); count > 0; --count)
            for (const int atom : {bond.Low, bond.High})
                (surplus > 0 ? hydro : dehydro).AddLocant(item.MarkedLocantOfAtom(atom));
    }
    AddIfUsed(node, std::move(hydro));
    AddIfUsed(node, std::move(dehydro));
}

void AddRingStereoDescriptors(const TPolyCycleMolecule& system, TIUPACItem& item, int attachmentAtom, bool citeAll)
{
    TMarkedLocants locants;
    for (const TAtom& atom : system.Atoms()) {
        const int code = system.AtomMark(atom.Number, DescriptorMark);
        if (IsChiralityDescriptor(code) ||
            (IsDoubleBondDescriptor(code) && (citeAll || atom.Number != attachmentAtom) &&
             CitesDoubleBond(system, item, atom)))
            locants.Add(item.MarkedLocantOfAtom(atom.Number));
    }

    std::string text;
    for (const TMarkedLocant& locant : locants)
        text += (text.empty() ? "" : ",") + locant.Text(false) +
                DescriptorText(system.AtomMark(locant.Atom, DescriptorMark));
    if (!text.empty())
        item.ComponentText.insert(0, "<(" + text + ")>");
}

void AddRingStereoComponents(const TMolecule& system, TComponentNames& components, const TIUPACItem& item)
{
    for (int atom = 1; atom <= system.Count(); ++atom) {
        const int code = system.AtomMark(atom, DescriptorMark);
        if (IsChiralityDescriptor(code) || IsDoubleBondDescriptor(code))
            components.Add(DescriptorWord(code), item.MarkedLocantOfAtom(atom));
    }
}

bool IsBenzeneRing(const TMolecule& system)
{
    constexpr int BenzeneAtoms = 6;
    return system.Count() == BenzeneAtoms && system.Rings.Count() == 1 &&
           std::ranges::all_of(system.Atoms(), [&](const TAtom& atom) {
               return atom.Element == "C" && system.NeighbourCount(atom.Number) == 2 &&
                      system.BondCountByOrder(atom.Number, 1) == 1 && system.BondCountByOrder(atom.Number, 2) == 1;
           });
}

bool IsSaturatedCarbocycle(const TMolecule& system)
{
    return system.Rings.Count() == 1 && std::ranges::all_of(system.Atoms(), [](const TAtom& atom) {
               return atom.Element == "C" && HasOnlyBondsOfKind(atom, molecule::RingSingle);
           });
}

bool HasAtomMarkOne(const TMolecule& system)
{
    return std::ranges::any_of(system.Atoms(), [&](const TAtom& atom) { return system.AtomMark(atom.Number, 1) == 1; });
}

} // namespace qor::naming
