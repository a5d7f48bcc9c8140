#pragma once

#include "molecule/Hydrogens.h"
#include "naming/groups/GroupDetectMolecule.h"
#include "naming/groups/PatternText.h"
#include "naming/state/ErrorInfo.h"

#include <set>

namespace qor::naming::test {

/// A structure in the notation of patterns, with hydrogens filled in. `ring` names two atoms that close a ring.
inline TMolecule Structure(std::string_view text, std::pair<int, int> ring = {})
{
    TMolecule structure = ParsePattern(text).Molecule;
    structure.SetBond(ring.first, ring.second, molecule::ChainSingle);
    for (TAtom& atom : structure.Atoms())
        if (atom.HCount == 0 && atom.Charge == 0)
            ComputeImplicitHydrogens(atom);
    return structure;
}

inline TTableGroup Group(std::string_view text, int code, TGroupWords words = {})
{
    TParsedPattern pattern = ParsePattern(text);
    words.AttachmentMarks = pattern.AttachmentMarks;
    return {std::move(pattern.Molecule), code, std::move(words)};
}

/// A structure after the steps that every naming run starts with.
struct TDetected : TGroupDetectMolecule
{
    explicit TDetected(TMolecule structure) : TGroupDetectMolecule(std::move(structure))
    {
        ErrorInfo.Clear();
        Accepted = PerceiveParts() && DetectFunctionalGroups();
        Message = std::exchange(ErrorInfo, {}).MessageId();
        CountRingOxides();
        DropHeteroAttachedGroups();
    }

    explicit TDetected(std::string_view text, std::pair<int, int> ring = {}) : TDetected(Structure(text, ring)) {}

    /// The sorted names of the groups, each with its modifier; prefixes end with a hyphen.
    std::string Names() const
    {
        std::multiset<std::string> names;
        for (const auto& group : DetectedGroups) {
            const std::string& modifier = group->TableGroup->Words.Modifier;
            const bool prefix = group->Kind == TGroupKind::Prefix || group->Kind == TGroupKind::CompulsoryPrefix;
            names.insert(group->Name + (prefix ? "-" : modifier.empty() ? "" : " " + modifier));
        }
        std::string text;
        for (const std::string& name : names)
            text += text.empty() ? name : "; " + name;
        return text;
    }

    std::string SeniorNames()
    {
        KeepSeniorGroup(SeniorGroup());
        return Names();
    }

    bool Accepted = false;
    int Message = 0;
};

} // namespace qor::naming::test
