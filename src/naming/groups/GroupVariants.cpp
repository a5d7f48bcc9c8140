#include "naming/groups/GroupVariants.h"

#include "naming/groups/ReplacementWords.h"
#include "naming/state/Preferences.h"

#include <algorithm>

namespace qor::naming {

namespace {

bool ReplacementsConsistent(const TTableGroup& group, const TMolecule& structure, const TGroupAtomMap& map)
{
    for (int atom = 1; atom <= group.Count(); ++atom) {
        const int carrier = group.AttachmentAtom(atom);
        if (group.IsChalcogenPlaceholder(carrier) &&
            structure.AtomSymbol(map[carrier]) == structure.AtomSymbol(map[atom]))
            return false;
    }
    return true;
}

void RewriteNameWords(TGroupWords& words, const TReplacementCounts& counts)
{
    for (std::string* word : {&words.Suffix, &words.ChainSuffix, &words.ClassName, &words.Prefix, &words.Modifier}) {
        if (word->empty())
            continue;
        const bool asClassName = word == &words.ClassName;
        if (std::string replaced = ReplaceNameWord(*word, asClassName, counts); !replaced.empty())
            *word = std::move(replaced);
        if (!asClassName && words.Modifier.empty())
            words.Modifier = HalideClassWords(counts);
    }
}

/// Gives the ester words their element locants: "S-methyl".
void MarkChalcogenAttachments(TTableGroup& group, const TMolecule& structure, const TGroupAtomMap& map)
{
    constexpr int OxygenDigit = 4;
    const int base = 10 * (IsCASMode() ? AttachmentClass::Modifier : AttachmentClass::EsterWord);
    for (int atom = 1; atom <= group.Count(); ++atom) {
        const int carrier = group.AttachmentAtom(atom);
        if (group.AttachmentCode(atom) != 0 && group.IsChalcogenPlaceholder(carrier))
            group.SetAtomMark(atom, AttachmentCodeMark,
                              base + OxygenDigit - ChalcogenIndex(structure.AtomSymbol(map[carrier])));
    }
}

/// Adds the atom at the far end of a bond of the structure to the pattern, bonded to `carrier`.
int AddPatternAtom(TTableGroup& group, TGroupAtomMap& map, int carrier, const TNeighbourEntry& bond, TAtom record)
{
    const int added = group.AddAtom(record).Number;
    group.SetBond(carrier, added, bond.Bond);
    map.push_back(bond.Atom);
    return added;
}

void ExpandPseudohalogen(TTableGroup& group, const TMolecule& structure, TGroupAtomMap& map, int atom)
{
    int previous = map[group.Atom(atom).Bonds().begin()->Atom];
    while (const TNeighbourEntry* bond = OnwardBond(structure, map[atom], previous)) {
        previous = map[atom];
        atom =
            AddPatternAtom(group, map, atom, *bond,
                           {.Charge = structure.AtomCharge(bond->Atom), .Element = structure.AtomSymbol(bond->Atom)});
    }
}

void ResolvePlaceholders(TTableGroup& group, const TMolecule& structure, TGroupAtomMap& map)
{
    const int patternSize = group.Count();
    for (int atom = 1; atom <= patternSize; ++atom) {
        const bool isHalide = group.IsLRAtom(atom);
        if (isHalide || group.IsChalcogenPlaceholder(atom))
            group.Atom(atom).Element = structure.AtomSymbol(map[atom]);
        if (isHalide)
            ExpandPseudohalogen(group, structure, map, atom);
    }
}

bool ContinuesLikeChain(const TMolecule& structure, int centre, int substituent)
{
    return structure.AtomSymbol(substituent) == structure.AtomSymbol(centre) && !structure.IsRingAtom(substituent) &&
           !IsNitrosoLikeNitrogen(structure, substituent);
}

TTableGroupRef Share(std::optional<TTableGroup> group)
{
    return group ? std::make_shared<const TTableGroup>(std::move(*group)) : nullptr;
}

} // namespace

std::optional<TTableGroup> CreateReplacedVariant(const TTableGroup& group, const TMolecule& structure,
                                                 TGroupAtomMap& map)
{
    if (!group.HasReplaceableAtoms() || !ReplacementsConsistent(group, structure, map))
        return std::nullopt;
    const TReplacementCounts counts = CountReplacements(group, structure, map);
    TTableGroup variant = group;
    RewriteNameWords(variant.Words, counts);
    if (counts.HasMixedChalcogens())
        MarkChalcogenAttachments(variant, structure, map);
    ResolvePlaceholders(variant, structure, map);
    variant.VariantCode = VariantCode(variant, counts);
    variant.VariantText = VariantText(counts);
    return variant;
}

bool HasExtraSubstituents(const TTableGroup& group, const TMolecule& structure, const TGroupAtomMap& map)
{
    return std::ranges::any_of(group.Atoms(), [&](const TAtom& atom) {
        return TTableGroup::IsMarkedCentreRecord(atom) &&
               structure.NeighbourCount(map[atom.Number]) != AtomRecordDegree(atom);
    });
}

std::optional<TTableGroup> ExtendWithSubstituents(const TTableGroup& group, const TMolecule& structure,
                                                  TGroupAtomMap& map)
{
    TTableGroup extended = group;
    TGroupAtomMap extendedMap = map;
    for (int centre = 1; centre <= group.Count(); ++centre) {
        if (!group.IsMarkedCentre(centre))
            continue;
        for (const TNeighbourEntry& bond : structure.Atom(map[centre]).Bonds()) {
            if (IsMapped(extendedMap, bond.Atom))
                continue;
            if (ContinuesLikeChain(structure, map[centre], bond.Atom))
                return std::nullopt;
            const int added = AddPatternAtom(extended, extendedMap, centre, bond, {.Element = "X"});
            extended.SetAtomMark(added, AttachmentCodeMark, group.AtomMark(centre, AttachmentCodeMark));
        }
    }
    extended.NumberNitrogens();
    map = std::move(extendedMap);
    return extended;
}

TTableGroupRef FinishMatch(TTableGroupRef group, const TMolecule& structure, TGroupAtomMap& map)
{
    if (group->HasReplaceableAtoms())
        group = Share(CreateReplacedVariant(*group, structure, map));
    if (group && HasExtraSubstituents(*group, structure, map))
        group = Share(ExtendWithSubstituents(*group, structure, map));
    return group;
}

} // namespace qor::naming
