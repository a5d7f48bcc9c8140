#include "naming/components/Candidates.h"

#include "naming/prefixes/Prefixes.h"
#include "naming/ringnames/RingPrefixes.h"
#include "naming/state/Preferences.h"
#include "naming/state/Progress.h"
#include "naming/text/RetainedNames.h"

namespace qor::naming {

namespace {

constexpr TComponentNames TCandidate::*ListsInOrder[] = {&TCandidate::Suffixes, &TCandidate::Prefixes,
                                                         &TCandidate::Inner, &TCandidate::Stereo};

bool PrincipalGroupsFullySubstituted(const TMolecule& molecule, const TGroupSet& groups, int code)
{
    for (const TFunctionalGroup* group : groups)
        for (int atom = 1; group->Code == code && atom <= group->Count(); ++atom)
            if (group->IsMarkedCentre(atom) && molecule.HydrogenCount(group->Target(atom)) > 0)
                return false;
    return true;
}

} // namespace

bool TCandidate::IsPreferredTo(const TCandidate& other) const
{
    for (const auto list : ListsInOrder) {
        const TComponentNames& own = this->*list;
        const TComponentNames& others = other.*list;
        // Where one list only continues the other, the longer wins, or the order of the atoms would decide.
        if (!own.SameNames(others))
            return own.IsPreferredTo(others) || (!others.IsPreferredTo(own) && own.Count() > others.Count());
    }
    return false;
}

bool TCandidate::SameNames(const TCandidate& other) const
{
    return std::ranges::all_of(ListsInOrder, [&](const auto list) { return (this->*list).SameNames(other.*list); });
}

bool TCandidate::DiffersInsideSuffixes(const TCandidate& other) const
{
    return Suffixes.SameNames(other.Suffixes) && Prefixes.SameNames(other.Prefixes) && !Inner.SameNames(other.Inner);
}

TCombineItem& TCandidate::MoveInto(TJustIUPACItem& item)
{
    item = std::move(Item);
    return item.Combination.emplace(std::move(Tree));
}

TSuffixUse::TSuffixUse(const TMolecule& molecule, const TGroupSet& groups, int code)
    : Code(code), FormThreeCount(CountFormThreeEntries(groups, code)),
      MultiSuffix(FormThreeCount > 1 && HasSingleNitrogenEntry(groups, code)), AmineLike(HasAmineEntry(groups, code)),
      FullySubstituted(PrincipalGroupsFullySubstituted(molecule, groups, code))
{}

void TSuffixUse::SettleModifierLocants(TCombineItem& parent, bool keepModifierLocants) const
{
    if (!keepModifierLocants)
        parent.ClearModifierLocants();
    if (MultiSuffix)
        parent.PrimeMultipliedParentLocants(keepModifierLocants);
}

TChainSuffixScope::TChainSuffixScope(TGroupDetectMolecule& molecule, int code, bool carbonInChain)
    : m_molecule(molecule), m_code(code)
{
    molecule.UseChainSuffixNames(code, carbonInChain);
}

bool MayTryCandidate(int caption, int index, int count)
{
    return !NamingCancelFlag && NamingProgressCallback(caption, index + 1, count) && WithinTimeLimit();
}

bool CallsForMultiplicativeName(int code)
{
    return code > GroupCode::FirstPrincipal || IsCASMode();
}

bool IsClassGroup(const TFunctionalGroup& group)
{
    using enum TGroupKind;
    return group.Kind == ClassName || group.Kind == ParentClassName || group.Kind == Anhydride;
}

void AddGroupAtoms(TCombineItem& item, const TFunctionalGroup& group)
{
    for (int atom = 1; atom <= group.Count(); ++atom)
        if (!group.IsGenericAtom(atom))
            item.AddAtom(group.Target(atom));
}

void AddDetachableHydroPrefixes(const TPolyCycleMolecule& ring, TCombineItem& item, const TIUPACItem& variant)
{
    if (!IsCASMode())
        return;
    if (ring.TakesHydroPrefixes()) {
        AddAddedHydrogenItems(ring, item, variant);
        AddHydroCombineItems(ring, item, variant);
    } else if (ring.IsMonocyclicSpiro() || ring.IsVonBaeyerKind()) {
        AddAddedHydrogenItems(ring, item, variant);
    } else if (ring.HasSpiroWithNonFusedParts()) {
        AddSpiroHydroItems(ring, item, variant);
    }
}

bool IsPlainRing(const TMolecule& ring)
{
    return IsBenzeneRing(ring) || IsSaturatedCarbocycle(ring);
}

std::string CitedParentName(std::string_view name)
{
    return Preferences().NoRetainedNames ? BenzeneForm(name) : ParentRetainedName(name);
}

std::string CitedPrefixName(std::string_view name)
{
    return Preferences().NoRetainedNames ? PhenylForm(name) : SubstituentRetainedName(name);
}

} // namespace qor::naming
