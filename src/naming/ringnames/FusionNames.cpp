#include "naming/ringnames/FusionNames.h"

#include "naming/atoms/Composition.h"
#include "naming/fused/FusionDescriptor.h"
#include "naming/polycycles/KeepBest.h"
#include "naming/ringnames/ComponentFusionName.h"
#include "naming/ringnames/HydroData.h"
#include "naming/ringnames/Narrowing.h"
#include "naming/state/Preferences.h"
#include "naming/state/Progress.h"
#include "naming/tables/Replacements.h"
#include "naming/text/LocantLists.h"

#include <algorithm>
#include <set>

namespace qor::naming {

namespace {

/// Sets `ReferenceNumbering` until the end of the scope.
class TReferenceScope
{
public:
    explicit TReferenceScope(TAtomsInfo numbering) { ReferenceNumbering = std::move(numbering); }
    ~TReferenceScope() { ReferenceNumbering.clear(); }
    TReferenceScope(const TReferenceScope&) = delete;
    TReferenceScope& operator=(const TReferenceScope&) = delete;
};

void SetFusedKind(TPolyCycleMolecule& system, const TPosition& match, bool replacement)
{
    if (replacement)
        system.SetKind(PolycycleKind::ReplacementFused);
    else if (!match.Entry->OwnedCopy || !match.AttachedPositions.empty())
        system.SetKind(PolycycleKind::Fused);
    else
        system.SetKind(match.Entry->IsMonocycle ? PolycycleKind::MadeMonocycle : PolycycleKind::MadeComponent);
}

/// Whether the locants of a naphthyridine or phenanthroline take the form that the table does not have.
bool NeedsIsomerForm(const TMolecule& system, const TPosition& match)
{
    const TAromaTableMolecule& entry = *match.Entry;
    if (!IsNaphthyridineOrPhenanthroline(entry.ParentName))
        return false;
    if (!IsCASMode())
        return match.AttachedPositions.empty();
    return !ReferenceNumbering.empty() && std::ranges::none_of(entry.NumbVariants, [&](const TNumbVariant& variant) {
        return MatchesReferenceNumbering(system, match, variant);
    });
}

void NumberAsVariant(TIUPACItem& item, const TPosition& match, const TNumbVariant& variant)
{
    std::vector<TMarkedLocant> locants;
    for (int atom = 1; atom <= variant.AtomCount(); ++atom)
        locants.push_back({variant.Numbers[atom], variant.Letters[atom] ? variant.Letters[atom] : NoLocantLetter});
    item.LocantsFromRingNumbering(std::span(match.ComponentToStructure).subspan(1), locants);
}

/// Adds the names with the lowest fusion letters; false when the search was stopped.
bool FusionNamesOfMatch(const TMolecule& system, const TPosition& match, bool replacement, TIUPACItemCollection& result)
{
    const TNumbVariants& variants = match.Entry->NumbVariants;
    const bool isomer = NeedsIsomerForm(system, match);
    const bool numberedByTable = match.AttachedPositions.empty() && !match.Entry->OwnedCopy;
    const int count = static_cast<int>(variants.size());

    std::vector<std::pair<TFusionName, const TNumbVariant*>> names;
    for (int index = 0; index < count; ++index) {
        if (!NamingProgressCallback(Msg::CreatingFusedName, index, count - 1) || !WithinTimeLimit()) {
            NamingCancelFlag = true;
            return false;
        }
        std::optional<TFusionName> name = ComponentFusionName(system, match, variants[index], isomer, 0);
        if (!name)
            continue;
        if (!names.empty()) {
            const std::string& lowest = names.front().first.FusionLetters;
            if (IsLowerLocantSet(lowest, name->FusionLetters, IsFusionLetter))
                continue;
            if (IsLowerLocantSet(name->FusionLetters, lowest, IsFusionLetter))
                names.clear();
        }
        names.emplace_back(std::move(*name), &variants[index]);
    }

    for (const auto& [name, variant] : names) {
        TIUPACItem& item = *result.AddName(name.Text);
        item.Numbered = true;
        item.Replacement = replacement;
        if (numberedByTable)
            NumberAsVariant(item, match, *variant);
    }
    return true;
}

/// A parent of the table keeps its own numbering, which may be a traditional one.
bool HasTableNumbering(const TIUPACItem& item)
{
    return item.AtomLocants[1] != 0;
}

TIUPACItemCollection WithEachNumbering(const TIUPACItemCollection& names, const TNumerings& numberings)
{
    TIUPACItemCollection result;
    std::set<std::string_view> seen;
    for (const TIUPACItem& name : names) {
        if (!seen.insert(name.ComponentText).second)
            continue;
        for (const TAtomsInfo& numbering : numberings) {
            std::vector<TMarkedLocant> locants;
            for (const TAtomInfo& position : numbering)
                locants.push_back({position.Locant, position.Letter});
            TIUPACItem& item = result.Add(name);
            item.Markers = {};
            item.LocantsFromNumbering(locants);
        }
    }
    return result;
}

} // namespace

TIUPACItemCollection FusionNameCandidates(TPolyCycleMolecule& system)
{
    TNumerings numberings;
    if (IsCASMode() && HasNonCarbonAtom(system.Atoms())) {
        numberings = NumberFusedSystem(system);
        if (numberings.empty())
            return {};
    }
    const TReferenceScope reference(numberings.empty() ? TAtomsInfo() : numberings.front());

    const std::optional<TFusedComponents> found = FindFusedComponents(TRingCompareMolecule(system));
    if (!found)
        return {};
    const bool replacement = found->CarbonMode;
    SetFusedKind(system, found->Positions.front(), replacement);

    TIUPACItemCollection names;
    for (const TPosition& match : found->Positions)
        if (!FusionNamesOfMatch(system, match, replacement, names))
            return {};
    if (names.IsEmpty())
        return {};
    KeepBest(names, &TIUPACItem::ComponentText,
             [](const std::string& a, const std::string& b) { return CompareNameTexts(a, b, true) < 0; });

    if (std::ranges::all_of(names, HasTableNumbering)) {
        // The table numbers a skeleton without regard to the heteroatoms that replacement prefixes put into it.
        if (replacement)
            KeepLowestHeteroLocants(system, names);
        return names;
    }
    if (replacement)
        numberings = NumberFusedSystemHeteroFusionAsCarbon(system);
    else if (numberings.empty())
        numberings = NumberFusedSystem(system);
    return WithEachNumbering(names, numberings);
}

TIUPACItemCollection FusionNames(TPolyCycleMolecule& system)
{
    TIUPACItemCollection names = FusionNameCandidates(system);
    const bool saturated = AllBondsSingle(system);
    SearchProgressText = Msg::LowestIndicatedHydrogenLocants;
    HydroDetectionStep = 0;
    HydroDetectionStepCount = names.Count();
    for (TIUPACItem& item : names) {
        ++HydroDetectionStep;
        if (auto name = saturated ? ReplacementLookup(ReplKind::SaturatedRing, item.ComponentText) : std::nullopt)
            item.SetComponentText(std::move(*name));
        else if (!NamingCancelFlag)
            SetHydroData(system, item);
    }
    SearchProgressText = 0;
    if (NamingCancelFlag)
        names.Clear();
    return names;
}

} // namespace qor::naming
