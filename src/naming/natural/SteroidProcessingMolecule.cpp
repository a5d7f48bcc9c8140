#include "naming/natural/SteroidProcessingMolecule.h"

#include "naming/atoms/Valence.h"
#include "naming/natural/SteroidsTable.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Progress.h"
#include "naming/stereo/Stereocentres.h"

namespace qor::naming {

using namespace molecule;

namespace {

/// From better to worse.
enum class TFit
{
    Fits,
    Misfit,
    Unsupported
};

bool IsChainCarbon(const TMolecule& molecule, int atom)
{
    return molecule.AtomSymbol(atom) == "C" && !molecule.IsRingAtom(atom);
}

/// In bonds; nothing when all ways lead into rings or to heteroatoms.
std::optional<int> DistanceToChainEnd(const TMolecule& table, int atom, int from = 0)
{
    if (!IsChainCarbon(table, atom))
        return std::nullopt;
    if (table.NeighbourCount(atom) == 1)
        return 0;
    std::optional<int> least;
    for (const TNeighbourEntry& bond : table.Atom(atom).Bonds())
        if (const auto distance = bond.Atom == from ? std::nullopt : DistanceToChainEnd(table, bond.Atom, atom))
            least = std::min(*distance + 1, least.value_or(*distance + 1));
    return least;
}

/// In atoms, the first one included.
int LongestFreeCarbonChain(const TMolecule& structure, const TSteroidPosition& position, int atom, int from = 0)
{
    int longest = 0;
    for (const TNeighbourEntry& bond : structure.Atom(atom).Bonds())
        if (bond.Atom != from && !position.Maps(bond.Atom) && IsChainCarbon(structure, bond.Atom))
            longest = std::max(longest, LongestFreeCarbonChain(structure, position, bond.Atom, atom));
    return longest + 1;
}

/// Whether the structure goes on where a chain of the parent ends, or has a branch that rivals the chain.
bool ExtendsSideChain(const TMolecule& structure, const TSteroidPosition& position, int atom)
{
    const TMolecule& table = *position.Entry;
    const int tableAtom = position.Map[atom];
    if (table.IsRingAtom(tableAtom) || structure.NeighbourCount(atom) == table.NeighbourCount(tableAtom))
        return false;
    if (table.AtomSymbol(tableAtom) != "C" || table.NeighbourCount(tableAtom) == 1)
        return std::ranges::any_of(structure.Atom(atom).Bonds(), [&](const TNeighbourEntry& bond) {
            return !position.Maps(bond.Atom) && !structure.IsRingAtom(bond.Atom) &&
                   structure.AtomSymbol(bond.Atom) == structure.AtomSymbol(atom);
        });
    const std::optional<int> distance = DistanceToChainEnd(table, tableAtom);
    const int branch = LongestFreeCarbonChain(structure, position, atom) - 1;
    return distance && (*distance < branch || (*distance == branch && IsPotentialStereocentre(structure, atom)));
}

TFit SideChainsFit(const TMolecule& structure, const TSteroidPosition& position)
{
    TFit fit = TFit::Fits;
    for (const int atom : position.Atoms()) {
        if (!ExtendsSideChain(structure, position, atom))
            continue;
        const bool hydrazide = !position.Owns(atom) && structure.AtomSymbol(atom) == "N";
        fit = std::max(fit, hydrazide || !IsAminoAcidEntry(*position.Entry) ? TFit::Unsupported : TFit::Misfit);
    }
    return fit;
}

/// A further ring, whether fused, bridging or spiro, shows in a ring bond that the table does not have.
bool NoExtraRingPaths(const TMolecule& structure, const TSteroidPosition& position)
{
    for (const int atom : position.Atoms())
        for (const TNeighbourEntry& bond : structure.Atom(atom).Bonds())
            if (position.Owns(atom) && IsRingBondKind(bond.Bond) &&
                (!position.Maps(bond.Atom) || !position.Entry->IsBonded(position.Map[atom], position.Map[bond.Atom])))
                return false;
    return true;
}

/// The occurrence that has the entry's first atom on `start`.
std::optional<TSteroidPosition> FindParentPosition(const TMolecule& structure, const TSteroidTableMolecule& entry,
                                                   int start)
{
    TSteroidPosition position{.Entry = &entry, .Map = structure.NewAtomMap()};
    TAtomMap images(entry.Count() + 1);
    if (!structure.MatchPattern(entry, position.Map, 1, start, images) || std::ranges::count(images, 0) > 1)
        return std::nullopt;
    return position;
}

} // namespace

bool TSteroidProcessingMolecule::DetectNaturalProducts()
{
    if (!Preferences().NameSteroids)
        return true;
    const TSteroidsTable* table = LoadSteroidTable();
    if (!table)
        return false;
    if (Count() < table->MinParentAtoms)
        return true;

    ClearAtomMarks(TakenMark);
    const std::string composition = BuildCompositionText(*this);
    const int count = static_cast<int>(table->Entries.size());
    bool steroidsWanted = !HasCoordinationCentre();
    for (int index = table->AminoAcidCount; index < count && MayTryEntry(index, count); ++index) {
        const TSteroidTableMolecule& entry = table->Entries[index];
        if (IsSteroidClassEntry(entry) && !steroidsWanted)
            continue;
        if (!FindParentPositions(entry, composition, NaturalProductPositions))
            return Refuse(Msg::NaturalProductModification);
        if (IsSteroidClassEntry(entry) && NaturalProductPositions.size() > 1)
            return Refuse(Msg::NaturalProductDerivative);
        steroidsWanted = steroidsWanted && NaturalProductPositions.empty();
    }
    RecomputeParentFreeFlags();
    return true;
}

bool TSteroidProcessingMolecule::MayTryEntry(int index, int count)
{
    return (NamingProgressCallback(Msg::DetectingNaturalProduct, index, count - 1) && WithinTimeLimit()) ||
           Refuse(Msg::TerminatedByUser);
}

bool TSteroidProcessingMolecule::FindParentPositions(const TSteroidTableMolecule& entry, std::string_view composition,
                                                     TSteroidPositions& positions, const TPositionTest& accept)
{
    if (Count() < entry.Count() || !CompositionMayContain(composition, entry.CompositionText))
        return true;
    const TOptionScope keepPairs(MappedPairShortcut, true);
    for (int start = 1; start <= Count(); ++start) {
        std::optional<TSteroidPosition> position = FindParentPosition(*this, entry, start);
        if (!position || (accept && !accept(*position)))
            continue;
        const TFit fit = SideChainsFit(*this, *position);
        if (fit == TFit::Unsupported)
            return false;
        if (fit == TFit::Fits && NoExtraRingPaths(*this, *position)) {
            MarkPositionAtoms(*position);
            positions.push_back(std::move(*position));
        }
    }
    return true;
}

void TSteroidProcessingMolecule::MarkPositionAtoms(const TSteroidPosition& position)
{
    for (const int atom : position.Atoms())
        if (position.Owns(atom))
            SetAtomMark(atom, TakenMark, 1);
}

void TSteroidProcessingMolecule::RecomputeParentFreeFlags()
{
    std::ranges::fill(ChainFlags, true);
    for (int atom = 1; atom <= Count(); ++atom)
        ChainFlags[atom] = !OwnerOf(NaturalProductPositions, atom) && !OwnerOf(AminoAcidPositions, atom) &&
                           std::ranges::none_of(CarbohydrateParents, [&](const auto& unit) { return unit.Has(atom); });
}

bool TSteroidProcessingMolecule::AtomsMatch(const TMolecule& pattern, const TAtom& targetAtom,
                                            const TAtom& patternAtom) const
{
    const auto* entry = dynamic_cast<const TSteroidTableMolecule*>(&pattern);
    if (!entry)
        return TChainDetectMolecule::AtomsMatch(pattern, targetAtom, patternAtom);
    const TElementCode element = targetAtom.Element;
    if (IsAminoAcidEntry(*entry) && patternAtom.Element.IsGeneric())
        return IsCASMode() ? element == "O" || element == "N" || IsHalogenAtom(element)
                           : element != "C" || RecordHasRingBond(targetAtom);
    return targetAtom.Marks[TakenMark - 1] == 0 && element == patternAtom.Element &&
           RecordHasRingBond(targetAtom) == RecordHasRingBond(patternAtom) &&
           ChargeCorrectedValence(targetAtom) == ChargeCorrectedValence(patternAtom) &&
           (!IsSteroidClassEntry(*entry) || targetAtom.Charge == patternAtom.Charge);
}

bool TSteroidProcessingMolecule::BondsMatch(const TMolecule& other, const TAtom& atom, const TAtom& otherAtom,
                                            const TNeighbourEntry& bond, const TNeighbourEntry& otherBond) const
{
    const auto* entry = dynamic_cast<const TSteroidTableMolecule*>(&other);
    if (!entry)
        return TChainDetectMolecule::BondsMatch(other, atom, otherAtom, bond, otherBond);
    if (IsRingBondKind(bond.Bond) != IsRingBondKind(otherBond.Bond))
        return false;
    if (BondKind(bond.Bond) == BondKind(otherBond.Bond))
        return true;
    if (IsAminoAcidEntry(*entry))
        return bond.Aromatic && otherBond.Aromatic;
    return IsRingBondKind(bond.Bond) || (atom.Element == "C" && AtomSymbol(bond.Atom) == "C");
}

TAttachmentSide TSteroidProcessingMolecule::AttachmentSide(const TSteroidPosition& position,
                                                           const TFunctionalGroup& group) const
{
    bool attached = false;
    bool ownCarbon = false;
    for (int atom = 1; atom <= group.Count(); ++atom) {
        if (!position.Maps(group.Target(atom)))
            continue;
        if (group.IsRAtom(atom) && !attached)
            attached = true;
        else if (group.IsCarbonNextToRAtom(atom) && !ownCarbon)
            ownCarbon = true;
        else
            return TAttachmentSide::None;
    }
    return !attached ? TAttachmentSide::None : ownCarbon ? TAttachmentSide::Carbon : TAttachmentSide::Attached;
}

void TSteroidProcessingMolecule::DropGroupsOnParents()
{
    for (const TSteroidPosition& position : NaturalProductPositions)
        RemoveGroups([&](const TFunctionalGroup& group) {
            return group.Kind == TGroupKind::CompulsoryPrefix &&
                   AttachmentSide(position, group) == TAttachmentSide::Carbon;
        });
}

void TSteroidProcessingMolecule::AttachSuffixGroups(TSteroidPosition& position, int code) const
{
    position.Side = TAttachmentSide::None;
    position.AttachedGroups.clear();
    for (const TAttachmentSide side : {TAttachmentSide::Attached, TAttachmentSide::Carbon}) {
        TGroupSet groups = PrincipalEntries(code);
        std::erase_if(groups, [&](const TFunctionalGroup* group) {
            return group->Kind != TGroupKind::Suffix || AttachmentSide(position, *group) != side;
        });
        if (groups.size() > position.AttachedGroups.size()) {
            position.Side = side;
            position.AttachedGroups = std::move(groups);
        }
    }
}

TGroupSet TSteroidProcessingMolecule::ParentPrefixGroups(const TSteroidPosition& position) const
{
    TGroupSet groups;
    for (const auto& group : DetectedGroups) {
        const auto isSame = [&](const TFunctionalGroup* suffix) { return SameFunctionalGroups(*group, *suffix); };
        if (group->Kind == TGroupKind::CompulsoryPrefix && std::ranges::none_of(position.AttachedGroups, isSame) &&
            std::ranges::none_of(position.Atoms(), [&](int atom) { return group->Covers(atom); }))
            groups.push_back(group.get());
    }
    groups.insert(groups.end(), position.AttachedGroups.begin(), position.AttachedGroups.end());
    return groups;
}

} // namespace qor::naming
