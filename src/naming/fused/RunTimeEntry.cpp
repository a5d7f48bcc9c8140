// Components that the table lacks: any single ring, and benzene fused to a hetero ring.

#include "naming/fused/ComponentTable.h"
#include "naming/fused/HantzschWidman.h"
#include "naming/fused/IndicatedHydrogen.h"
#include "naming/tables/Replacements.h"
#include "naming/text/NameText.h"

#include <algorithm>

namespace qor::naming {

using namespace molecule;

namespace {

constexpr int SmallestAnnulene = 7;

TMolecule CutOut(const TMolecule& molecule, const TAtomMap& kept, bool carbonOnly)
{
    const TOptionScope keepValences(BrokenBondsToHydrogens, true);
    TMolecule fragment = TMolecule::CreateFragment(molecule, 1, kept);
    if (carbonOnly)
        for (TAtom& atom : fragment.Atoms())
            atom.Element = "C";
    return fragment;
}

void NameCarbocycle(TAromaTableMolecule& entry)
{
    const int size = entry.Count();
    const bool annulene = !IsCASMode() && Preferences().AllowNewFusionComponents && size >= SmallestAnnulene;
    entry.ParentName = annulene ? "[" + std::to_string(size) + "]annulene"
                                : HantzschWidmanStem(size, NoHeteroCode, TRingNameForm::Name, false);
    entry.PrefixName = HantzschWidmanStem(size, NoHeteroCode, TRingNameForm::Prefix, false);
}

/// Whether the component's own locants hold for the whole system, so that they need no brackets.
bool TakesHyphenLocants(const TMolecule& molecule, TRunTimeType type, const TNumerings& numberings,
                        const TAtomMap& kept)
{
    const auto isSpiro = [&](const TAtom& atom) { return molecule.AtomMark(atom.Number, SpiroAtomMark) != 0; };
    const int ownRings = type == TRunTimeType::SingleRing ? 1 : 2;
    if (molecule.Rings.Count() == ownRings && std::ranges::none_of(molecule.Atoms(), isSpiro))
        return true;
    return IsCASMode() && !ReferenceNumbering.empty() && AnyNumberingMatches(ReferenceNumbering, numberings, kept);
}

/// The table's single ring with the same atoms in the same order, or null.
const TAromaTableMolecule* FindTableRing(const TRingPresentation& ring, std::string_view heteroCode)
{
    const TAromaMoleculesTable* table = LoadFusedComponentTable();
    for (int index = table != nullptr ? table->Count() - 1 : -1; index >= 0; --index) {
        const TAromaTableMolecule& entry = *table->ItemAt(index);
        if (IsSingleRingEntry(entry) && entry.Count() == ring.RingSize() && entry.HeteroCode == heteroCode &&
            RingHeteroLocantText(entry.Presentation.RingAt(0)) == RingHeteroLocantText(ring))
            return &entry;
    }
    return nullptr;
}

/// "1-benzofuran" and the like; false when the hetero ring has no name in the table.
bool NameBenzoOfTableRing(TAromaTableMolecule& entry, const TAtomsInfo& numbering, bool hyphenLocants)
{
    const auto hetero = std::ranges::find(entry.Presentation.Rings, true, &TRingPresentation::HasHetero);
    const TAromaTableMolecule* ring =
        hetero != entry.Presentation.Rings.end() ? FindTableRing(*hetero, entry.HeteroCode) : nullptr;
    if (ring == nullptr)
        return false;

    std::string locants;
    for (const TAtomInfo& position : THeterosInfo(numbering, THeteroOrder::OniumAndValence)) {
        locants += (locants.empty() ? "" : ",") + std::to_string(position.Locant);
        if (position.Letter != NoLocantLetter)
            locants += position.Letter;
    }
    const auto benzoName = [&](const std::string& ringName) {
        const std::string name = (StartsWithVowel(ring->ParentName) ? "benz" : "benzo") + ringName;
        const std::string hyphenated = locants + "-" + name;
        return ReplacementLookup(ReplKind::BenzoName, hyphenated)
            .value_or(hyphenLocants ? hyphenated : "[" + locants + "]" + name);
    };
    entry.ParentName = benzoName(ring->ParentName);
    entry.PrefixName = benzoName(ring->PrefixName);
    return true;
}

bool HasOnlySingleBonds(const TMolecule& molecule)
{
    return std::ranges::all_of(molecule.Atoms(), [](const TAtom& atom) {
        return std::ranges::all_of(atom.Bonds(), IsSingleBondKind, &TNeighbourEntry::Bond);
    });
}

} // namespace

TEntryRef TAromaTableMolecule::CreateFromMolecule(const TMolecule& molecule, bool carbonOnly, TRunTimeType type,
                                                  const TAtomMap& kept)
{
    const auto entry = std::make_shared<TAromaTableMolecule>(CutOut(molecule, kept, carbonOnly));
    std::optional<TAromaMoleculePresentation> presentation = TAromaMoleculePresentation::Create(*entry);
    if (!presentation)
        return nullptr;
    entry->Presentation = std::move(*presentation);
    entry->IsMonocycle = type == TRunTimeType::SingleRing;
    entry->OwnedCopy = true;
    entry->KindCode = Preferences().NewHantzschWidmanStems ? EntryKind::ExtendedList : EntryKind::Classic;

    if (entry->IsMonocycle && entry->HeteroCode == NoHeteroCode) {
        entry->NumbVariants = BuildMonocycleVariants(*entry);
        NameCarbocycle(*entry);
        return entry;
    }

    const TNumerings numberings = NumberFusedSystem(*entry);
    if (numberings.empty())
        return nullptr;
    entry->NumbVariants = BuildVariantsFromNumberings(*entry, numberings);
    const bool hyphenLocants = TakesHyphenLocants(molecule, type, numberings, kept);
    if (entry->IsMonocycle || !NameBenzoOfTableRing(*entry, numberings.front(), hyphenLocants)) {
        const bool saturated = entry->IsMonocycle && molecule.Rings.Count() == 1 && HasOnlySingleBonds(*entry);
        const auto name = [&](TRingNameForm form) {
            return HantzschWidmanName(numberings.front(), entry->HeteroCode, form, type, hyphenLocants, saturated);
        };
        entry->ParentName = name(TRingNameForm::Name);
        entry->PrefixName = name(TRingNameForm::Prefix);
    }
    return entry;
}

} // namespace qor::naming
