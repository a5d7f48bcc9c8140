#include "naming/groups/AbstractGroup.h"

#include "naming/atoms/Valence.h"

#include <algorithm>

namespace qor::naming {

namespace {

/// The bonds of a pattern atom to its neighbours that are not generic.
struct TNitrogenNeighbourCounts
{
    int Nitrogens = 0;
    int NitrogenOrders = 0;
    int LastNitrogen = 0;
    int Others = 0;
    int OtherOrders = 0;

    bool HasOneSingleBondToNitrogen() const { return Nitrogens == 1 && NitrogenOrders == 1; }
    bool HasOneOther(int order) const { return Others == 1 && OtherOrders == order; }
};

TNitrogenNeighbourCounts NitrogenNeighbourCounts(const TAbstractGroup& group, int atom)
{
    TNitrogenNeighbourCounts counts;
    for (const TNeighbourEntry& bond : group.Atom(atom).Bonds()) {
        const int order = molecule::BondOrderOfCode(bond.Bond);
        if (group.AtomSymbol(bond.Atom) == "N") {
            ++counts.Nitrogens;
            counts.NitrogenOrders += order;
            counts.LastNitrogen = bond.Atom;
        } else if (!group.IsGenericAtom(bond.Atom)) {
            ++counts.Others;
            counts.OtherOrders += order;
        }
    }
    return counts;
}

} // namespace

int AttachmentRank(int attachmentCode)
{
    constexpr int PhosphorusDigit = 6;
    constexpr int ArsenicDigit = 7;
    constexpr int PhosphorusMark = 35;
    constexpr int ArsenicMark = 80;
    const int digit = attachmentCode % 10;
    if (digit == PhosphorusDigit)
        return PhosphorusMark;
    return digit == ArsenicDigit ? ArsenicMark : 10 * digit;
}

bool TAbstractGroup::IsMarkedCentreRecord(const TAtom& atom)
{
    const TElementCode element = atom.Element;
    return atom.Marks[AttachmentCodeMark - 1] != 0 &&
           (element == "N" || element == "P" || element == "As" || element == "B");
}

int TAbstractGroup::CountOf(TElementCode element) const
{
    return static_cast<int>(std::ranges::count(Atoms(), element, &TAtom::Element));
}

bool TAbstractGroup::IsCarbonNextToRAtom(int atom) const
{
    return AtomSymbol(atom) == "C" &&
           std::ranges::any_of(Atom(atom).Bonds(), [this](const TNeighbourEntry& bond) { return IsRAtom(bond.Atom); });
}

bool TAbstractGroup::HasMarkedCentre() const
{
    return std::ranges::any_of(Atoms(), IsMarkedCentreRecord);
}

bool TAbstractGroup::HasNonNitrogenHetero() const
{
    return Code >= GroupCode::FirstPrincipal && std::ranges::any_of(Atoms(), [](const TAtom& atom) {
               return !IsGenericRecord(atom) && atom.Element != "N";
           });
}

bool TAbstractGroup::HasMixedAttachmentRanks() const
{
    int seen = 0;
    for (int atom = 1; atom <= Count(); ++atom)
        if (const int rank = AttachmentRank(AtomMark(atom, AttachmentCodeMark))) {
            if (seen != 0 && seen != rank)
                return true;
            seen = rank;
        }
    return false;
}

int TAbstractGroup::FirstRAtom() const
{
    for (int atom = 1; atom <= Count(); ++atom)
        if (IsRAtom(atom))
            return atom;
    return 0;
}

int TAbstractGroup::AttachmentAtom(int atom) const
{
    const auto bonds = GetAtom(atom).Bonds();
    return IsGenericAtom(atom) && bonds.begin() != bonds.end() ? bonds.begin()->Atom : 0;
}

int TAbstractGroup::AttachmentValence(int atom) const
{
    return ChargeCorrectedValence(GetAtom(AttachmentAtom(atom)));
}

int TAbstractGroup::AttachedNitrogenRank(int atom) const
{
    return AttachmentElement(atom) == "N" ? AtomMark(AttachmentAtom(atom), NitrogenRankMark) : 0;
}

int TAbstractGroup::PatternWeight() const
{
    constexpr int LongestPseudohalogen = 3;
    return Count() - CountOf("R") - CountOf("X") + (LongestPseudohalogen - 1) * CountOf("LR");
}

int TAbstractGroup::AnchorAtom() const
{
    int other = 0;
    for (int atom = Count(); atom >= 1; --atom) {
        const TAtom& record = Atom(atom);
        if (record.Element == "N")
            return atom;
        if (other == 0 && record.Element != "C" && !IsGenericRecord(record) && !IsLRRecord(record))
            other = atom;
    }
    return other;
}

TNitrogenClass TAbstractGroup::NitrogenClass(int atom) const
{
    using enum TNitrogenClass;
    if (AtomSymbol(atom) != "N")
        return None;
    const TNitrogenNeighbourCounts own = NitrogenNeighbourCounts(*this, atom);
    if (own.Nitrogens == 0)
        return own.HasOneOther(1) ? Amide : own.HasOneOther(2) ? Imide : None;
    if (!own.HasOneSingleBondToNitrogen())
        return None;
    if (own.Others > 0)
        return own.HasOneOther(1) ? InnerHydrazide : None;

    const TNitrogenNeighbourCounts inner = NitrogenNeighbourCounts(*this, own.LastNitrogen);
    if (!inner.HasOneSingleBondToNitrogen())
        return None;
    return inner.HasOneOther(1) ? OuterHydrazide : inner.HasOneOther(2) ? OuterHydrazone : None;
}

int TAbstractGroup::GenericNeighbourCount(int atom) const
{
    return static_cast<int>(std::ranges::count_if(
        GetAtom(atom).Bonds(), [this](const TNeighbourEntry& bond) { return IsGenericAtom(bond.Atom); }));
}

std::vector<int> TAbstractGroup::ClassifiedNitrogens() const
{
    std::vector<int> nitrogens;
    for (int atom = 1; atom <= Count(); ++atom)
        if (NitrogenClass(atom) != TNitrogenClass::None)
            nitrogens.push_back(atom);
    return nitrogens;
}

std::vector<std::pair<int, int>> TAbstractGroup::TiedNitrogens() const
{
    std::vector<std::pair<int, int>> pairs;
    const std::vector<int> nitrogens = ClassifiedNitrogens();
    for (const int a : nitrogens)
        for (const int b : nitrogens)
            if (a < b && AtomMark(a, NitrogenRankMark) == AtomMark(b, NitrogenRankMark) &&
                GenericNeighbourCount(a) + GenericNeighbourCount(b) > 0)
                pairs.emplace_back(a, b);
    return pairs;
}

bool TAbstractGroup::NeedsNitrogenNumbering() const
{
    const std::vector<int> nitrogens = ClassifiedNitrogens();
    return nitrogens.size() > 1 &&
           std::ranges::any_of(nitrogens, [this](int atom) { return GenericNeighbourCount(atom) > 0; });
}

void TAbstractGroup::RankNitrogenClasses()
{
    ClearAtomMarks(NitrogenRankMark);
    const std::vector<int> nitrogens = ClassifiedNitrogens();
    for (const int atom : nitrogens)
        for (const int other : nitrogens)
            if (NitrogenClass(other) < NitrogenClass(atom))
                ++Atom(atom).Marks[NitrogenRankMark - 1];
}

void TAbstractGroup::RefineNitrogenRanks()
{
    const auto substitution = [this](int atom) { return std::min(GenericNeighbourCount(atom), 2); };
    const std::vector<int> nitrogens = ClassifiedNitrogens();
    for (const int atom : nitrogens)
        for (const int other : nitrogens)
            if (NitrogenClass(other) == NitrogenClass(atom) && substitution(other) > substitution(atom))
                ++Atom(atom).Marks[NitrogenRankMark - 1];
}

} // namespace qor::naming
