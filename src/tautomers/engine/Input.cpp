#include "tautomers/engine/Input.h"

#include "lib/core/Exceptions.h"
#include "molecule/Hydrogens.h"
#include "molecule/Kekule.h"
#include "molecule/molfile/VodaMolecule.h"
#include "platform/system/File.h"

#include <algorithm>

namespace qor::tautomers {

using namespace molecule;

namespace {

struct TKnownElement
{
    TElementCode Element;
    std::array<int, 3> Valences{}; ///< None at all allows any.

    bool Allows(int valence) const
    {
        return Valences[0] == 0 || (valence > 0 && std::ranges::count(Valences, valence));
    }
};

constexpr TKnownElement KnownElements[] = {
    {"B", {3}}, {"C", {4}},       {"Si", {4}},       {"N", {3, 4}},     {"P", {3, 5}}, {"As", {3, 5}},
    {"O", {}},  {"S", {2, 4, 6}}, {"Se", {2, 4, 6}}, {"Te", {2, 4, 6}}, {"H", {1}},    {"D", {1}},
    {"T", {1}}, {"F", {1}},       {"Cl", {1}},       {"Br", {1}},       {"I", {1}},
};

bool IsOxidePair(const TAtom& nitrogen, const TAtom& oxygen)
{
    return nitrogen.Element == "N" && nitrogen.Charge == 1 && oxygen.Element == "O" && oxygen.Charge == -1;
}

std::optional<TRefusal> CheckAtom(const TMolecule& structure, const TAtom& atom)
{
    const auto known = std::ranges::find(KnownElements, atom.Element, &TKnownElement::Element);
    if (known == std::end(KnownElements))
        return TRefusal::Organometallic;
    if (!known->Allows(AtomValence(atom) + atom.Charge))
        return TRefusal::UntypicalValence;
    const auto balances = [&](const TNeighbourEntry& bond) {
        return IsOxidePair(atom, structure.Atom(bond.Atom)) || IsOxidePair(structure.Atom(bond.Atom), atom);
    };
    if (atom.Charge != 0 && std::ranges::none_of(atom.Bonds(), balances))
        return TRefusal::Charged;
    return {};
}

} // namespace

std::optional<TMolecule> ReadStructureInput(const char* structure, bool isFileName)
{
    if (!structure)
        return {};
    const auto text = isFileName ? system::ReadWholeFile(structure) : std::optional<std::string>(structure);
    if (!text)
        return {};
    try {
        TLineReader reader(*text);
        TVodaMolecule input(reader);
        if (input.Count() == 0 || !ResolveAromaticBonds(input) ||
            !std::ranges::all_of(input.Atoms(), ComputeImplicitHydrogens) || input.HasUnknownAlias())
            return {};
        return TMolecule(std::move(input));
    } catch (const core::EFail&) {
        return {};
    }
}

std::optional<TRefusal> CheckTautomerInput(TMolecule& structure)
{
    if (structure.Count() == 0)
        return TRefusal::NoAtoms;
    for (const TAtom& atom : structure.Atoms())
        if (const auto refusal = CheckAtom(structure, atom))
            return refusal;
    if (!structure.RingsPerceived())
        structure.PerceiveStructure();
    if (structure.FragmentCount > 1)
        return TRefusal::SeveralStructures;
    return {};
}

} // namespace qor::tautomers
