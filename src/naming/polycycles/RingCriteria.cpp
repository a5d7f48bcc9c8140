#include "naming/polycycles/RingCriteria.h"

#include "naming/atoms/Seniority.h"
#include "naming/polycycles/AssemblyParent.h"
#include "naming/ringnames/HydroData.h"
#include "naming/state/Preferences.h"
#include "naming/tables/Replacements.h"
#include "naming/text/VonBaeyerDescriptors.h"

#include <limits>

namespace qor::naming {

namespace {

/// A hetero code has, for each element, its two characters and its count.
constexpr std::size_t HeteroEntryLength = 3;

TElementCode ElementAt(std::string_view code, std::size_t place)
{
    return TElementCode(code.substr(place, 2));
}

int PerUnit(const TPolyCycleMolecule& part, int value)
{
    return IsCASMode() && part.AssemblyParent ? value / part.AssemblyParent->UnitCount() : value;
}

} // namespace

int RingCountByDegrees(const TPolyCycleMolecule& part)
{
    return PerUnit(part, part.RingCount());
}

int RingAtomCount(const TPolyCycleMolecule& part)
{
    return PerUnit(part, part.Count());
}

int FusionAtomCountCriterion(const TPolyCycleMolecule& part)
{
    return PerUnit(part, FusionAtomCount(part));
}

int FusionAtomCount(const TMolecule& system)
{
    TAtomMap ringsOfAtom = system.NewAtomMap();
    int count = 0;
    for (const molecule::TRing* ring : system.Rings)
        for (const int atom : ring->Atoms)
            count += ++ringsOfAtom[atom] == 2;
    return count;
}

int HeteroAtomCount(const TMolecule& system)
{
    const auto isHetero = [](const TAtom& atom) { return atom.Element != "C"; };
    return static_cast<int>(std::ranges::count_if(system.Atoms(), isHetero));
}

std::vector<int> RingSizes(const TPolyCycleMolecule& part)
{
    std::vector<int> sizes;
    if (part.IsVonBaeyerKind() && part.Rings.Count() > 1)
        return sizes;
    for (int index = part.Rings.Count() - 1; index >= 0; --index)
        sizes.push_back(part.Rings[index].Size());
    return sizes;
}

int KindRank(const TPolyCycleMolecule& part)
{
    if (part.IsMonocyclicSpiro() || part.IsPolycyclicSpiro())
        return 5;
    if (part.IsFusedKind())
        return IsCASMode() ? 2 : 4;
    if (part.IsBridgedFusedKind())
        return IsCASMode() ? 4 : 3;
    if (part.IsVonBaeyerKind())
        return IsCASMode() ? 3 : 2;
    return part.IsRingAssemblyKind() ? 1 : 0;
}

int MultipleBondCount(const TPolyCycleMolecule& part, bool doubleOnly, bool bridgedReadingSelection)
{
    const bool inThisMode =
        IsCASMode() ? bridgedReadingSelection : part.IsFusedKind() || part.IsAssemblyOfKindOneOrFour();
    if (!inThisMode && !part.IsMonocyclicSpiro() && !part.IsVonBaeyerKind())
        return 0;
    int ends = 0;
    for (int atom = 1; atom <= part.Count(); ++atom)
        ends += part.BondCountByOrder(atom, 2) + (doubleOnly ? 0 : part.BondCountByOrder(atom, 3));
    return ends / 2;
}

bool IsNamedSaturated(const TPolyCycleMolecule& part, std::string_view name)
{
    return AllBondsSingle(part) && (NameImpliesSaturation(part) || IsReplacementTarget(ReplKind::SaturatedRing, name));
}

bool IsNamedSaturated(const TPolyCycleMolecule& part)
{
    if (part.AssemblyParent)
        return part.AssemblyParent->AssemblyKind == TAssemblyKind::SaturatedFused;
    return !part.Names.IsEmpty() && IsNamedSaturated(part, part.Names[0].ComponentText);
}

bool HasNitrogenCode(const TPolyCycleMolecule& part)
{
    return part.ComponentName.find("N ") != std::string::npos;
}

int HeteroCodeLength(const TPolyCycleMolecule& part)
{
    return static_cast<int>(part.ComponentName.size());
}

int FirstHeteroSeniority(const TPolyCycleMolecule& part)
{
    return part.ComponentName.empty() ? std::numeric_limits<int>::max()
                                      : HeteroAtomSeniority(ElementAt(part.ComponentName, 0));
}

bool HeteroCodeSenior(std::string_view a, std::string_view b)
{
    for (std::size_t place = 0; place + HeteroEntryLength <= std::min(a.size(), b.size()); place += HeteroEntryLength) {
        const auto rank = [&](std::string_view code) {
            return std::pair(HeteroAtomSeniority(ElementAt(code, place)), -std::uint8_t(code[place + 2]));
        };
        if (rank(a) != rank(b))
            return rank(a) < rank(b);
    }
    return a.size() > b.size();
}

std::vector<int> BridgeheadLocantKey(const TIUPACItem& name)
{
    const std::optional<int> firstSegment = NthBracketNumber(name.ComponentText, 1, true);
    if (!firstSegment)
        return {};
    std::vector<int> key{1, *firstSegment + 2};
    for (const TMarkedLocant& locant : SuperscriptLocants(name.ComponentText))
        key.push_back(locant.Number);
    std::ranges::sort(key);
    return key;
}

} // namespace qor::naming
