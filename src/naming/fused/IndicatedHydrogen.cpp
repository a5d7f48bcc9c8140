#include "naming/fused/IndicatedHydrogen.h"

#include "molecule/Kekule.h"
#include "naming/assembly/NameItem.h"
#include "naming/atoms/Valence.h"
#include "naming/state/Preferences.h"
#include "naming/state/Progress.h"
#include "naming/text/LocantLists.h"

#include <algorithm>
#include <cmath>

namespace qor::naming {

using namespace molecule;

namespace {

constexpr int CarbonValence = 4;
constexpr int FullPercentage = 100;

using TAtoms = std::vector<int>;

bool Contains(std::span<const int> atoms, int atom)
{
    return std::ranges::find(atoms, atom) != atoms.end();
}

bool HasBondOfKind(const TAtom& atom, int kind)
{
    return std::ranges::any_of(atom.Bonds(), [&](const TNeighbourEntry& bond) { return BondKind(bond.Bond) == kind; });
}

bool HasNoValenceLeft(const TAtom& atom)
{
    return ChargeCorrectedValence(atom) == AtomRecordDegree(atom);
}

/// The mancude form of a ring system as a matching problem: who needs a double bond, and where one may lie.
class TMancudeForm
{
public:
    explicit TMancudeForm(const TMolecule& molecule) : m_needs(molecule.Count() + 1, TDoubleBondNeed::None)
    {
        for (const TAtom& atom : molecule.Atoms()) {
            m_needs[atom.Number] = NeedOf(molecule, atom);
            for (const TNeighbourEntry& bond : atom.Bonds())
                if (bond.Atom > atom.Number && (!PolycycleCheckSwitch || IsRingBondKind(bond.Bond)))
                    m_bonds.emplace_back(atom.Number, bond.Atom);
        }
    }

    void Saturate(std::span<const int> atoms)
    {
        for (const int atom : atoms)
            m_needs[atom] = TDoubleBondNeed::None;
    }

    /// Lets an atom do without its double bond, or takes that leave back. Other atoms stay as they are.
    void SetOptional(int atom, bool optional)
    {
        if (MayTakeDoubleBond(m_needs[atom]))
            m_needs[atom] = optional ? TDoubleBondNeed::Optional : TDoubleBondNeed::Required;
    }

    /// The atoms that get a double bond in one solution.
    std::optional<TAtomSet> Solve() const
    {
        std::vector<std::pair<int, int>> open = m_bonds;
        std::erase_if(open, [this](auto bond) {
            return !MayTakeDoubleBond(m_needs[bond.first]) || !MayTakeDoubleBond(m_needs[bond.second]);
        });
        const std::optional<std::vector<bool>> isDouble = ChooseDoubleBonds(m_needs, open);
        if (!isDouble)
            return std::nullopt;
        TAtomSet unsaturated(m_needs.size());
        for (std::size_t index = 0; index < open.size(); ++index)
            if ((*isDouble)[index])
                unsaturated[open[index].first] = unsaturated[open[index].second] = 1;
        return unsaturated;
    }

private:
    static TDoubleBondNeed NeedOf(const TMolecule& molecule, const TAtom& atom)
    {
        const int degree = AtomRecordDegree(atom);
        if (degree >= HydroValence(atom) || degree == CarbonValence || NeighboursSaturated(molecule, atom.Number) ||
            (PolycycleCheckSwitch && HasBondOfKind(atom, ChainDouble)))
            return TDoubleBondNeed::None;
        return degree > CarbonValence ? TDoubleBondNeed::Optional : TDoubleBondNeed::Required;
    }

    std::vector<TDoubleBondNeed> m_needs;
    std::vector<std::pair<int, int>> m_bonds;
};

bool ReportProgress(double fraction)
{
    const double done = (fraction + HydroDetectionStep - 1) / std::max(HydroDetectionStepCount, 1);
    return SearchProgressText == 0 ||
           ContinueSearch(static_cast<int>(std::lround(done * FullPercentage)), FullPercentage);
}

/// The smallest set, and of those the one with the lowest locants, that holds `given`, takes the rest from
/// `candidates`, which are in locant order, and leaves a mancude system. Nothing when there is none or on a stop.
///
/// The sets of atoms that double bonds can cover form a matroid. It is therefore enough to hand each candidate a
/// double bond, the highest locant first, whenever one is still to be had; no subsets need be tried.
std::optional<TAtoms> SearchIndicatedHydrogens(TMancudeForm form, const TAtoms& given, const TAtoms& candidates)
{
    form.Saturate(given);
    for (const int atom : candidates)
        form.SetOptional(atom, true);
    std::optional<TAtomSet> unsaturated = form.Solve();
    if (!unsaturated)
        return std::nullopt;

    TAtoms saturated = given;
    for (std::size_t done = 0; done < candidates.size(); ++done) {
        if (!ReportProgress(static_cast<double>(done) / static_cast<double>(candidates.size())))
            return std::nullopt;
        const int atom = candidates[candidates.size() - 1 - done];
        if (Contains(given, atom))
            continue;
        form.SetOptional(atom, false);
        if ((*unsaturated)[atom])
            continue;
        if (std::optional<TAtomSet> other = form.Solve(); other && (*other)[atom]) {
            unsaturated = std::move(other);
        } else {
            form.SetOptional(atom, true);
            saturated.push_back(atom);
        }
    }
    return saturated;
}

TAtoms AtomsInLocantOrder(const TMolecule& molecule, std::span<const TAtomInfo> numbering, bool lettersLast,
                          bool (*test)(const TMolecule&, int))
{
    TAtoms atoms;
    for (int atom = 1; atom <= std::min<int>(molecule.Count(), std::ssize(numbering)); ++atom)
        if (test(molecule, atom))
            atoms.push_back(atom);
    const TSortAtomsInfo order({}, lettersLast);
    std::ranges::stable_sort(atoms,
                             [&](int a, int b) { return order.Compare(numbering[a - 1], numbering[b - 1]) < 0; });
    return atoms;
}

int CountRequiredPositions(const TMolecule& molecule)
{
    return static_cast<int>(std::ranges::count(molecule.SaveAtomMarks(HydroMark), HydrogenRequired));
}

/// The three searches of `DetermineIndicatedHydrogen`.
class THydrogenSearch
{
public:
    THydrogenSearch(const TMolecule& molecule, const TAtomsInfo& numbering)
        : m_molecule(molecule), m_form(molecule), m_requiredCount(CountRequiredPositions(molecule)),
          m_candidates(
              AtomsInLocantOrder(molecule, numbering, IsCASMode() && m_requiredCount == 0, CanTakeIndicatedHydrogen))
    {
        std::ranges::copy_if(m_candidates, std::back_inserter(m_required),
                             [this](int atom) { return IsRequired(atom); });
    }

    THydroOutcome Run()
    {
        if (m_candidates.empty())
            return THydroOutcome::None;
        m_indicated = SearchIndicatedHydrogens(m_form, {}, m_candidates).value_or(m_candidates);
        THydroOutcome outcome = THydroOutcome::Found;
        if (m_requiredCount > 0 && MoveToRequiredPositions())
            outcome = THydroOutcome::FoundWithRequired;
        if (m_requiredCount > 0 && !AllRequiredIncluded() && FindAddedHydrogen())
            outcome = THydroOutcome::FoundWithAdded;
        return NamingCancelFlag ? THydroOutcome::None : outcome;
    }

    void WriteClasses(TAtomsInfo& numbering) const
    {
        for (const int atom : m_candidates) {
            if (Contains(m_indicated, atom))
                numbering[atom - 1].Class = AtomClass::IndicatedHydrogen;
            else if (!IsRequired(atom))
                numbering[atom - 1].Class = Contains(m_withAdded, atom) ? AtomClass::AddedHydrogen : AtomClass::Hydro;
        }
    }

private:
    bool IsRequired(int atom) const { return m_molecule.AtomMark(atom, HydroMark) == HydrogenRequired; }

    bool AllRequiredIncluded() const
    {
        return std::ranges::count_if(m_indicated, [this](int atom) { return IsRequired(atom); }) == m_requiredCount;
    }

    bool MoveToRequiredPositions()
    {
        if (AllRequiredIncluded() || (std::ssize(m_indicated) < m_requiredCount && !RequiredHydrogenMode))
            return true;
        const std::optional<TAtoms> found = RequiredHydrogenMode
                                                ? SearchIndicatedHydrogens(m_form, {}, m_required)
                                                : SearchIndicatedHydrogens(m_form, m_required, m_candidates);
        if (!found || (!RequiredHydrogenMode && found->size() != m_indicated.size()))
            return false;
        m_indicated = *found;
        return true;
    }

    bool FindAddedHydrogen()
    {
        TAtoms given = m_indicated;
        std::ranges::copy_if(m_required, std::back_inserter(given),
                             [this](int atom) { return !Contains(m_indicated, atom); });
        m_withAdded = SearchIndicatedHydrogens(m_form, given, m_candidates).value_or(m_candidates);
        return !NamingCancelFlag;
    }

    const TMolecule& m_molecule;
    TMancudeForm m_form;
    int m_requiredCount = 0;
    TAtoms m_candidates;
    TAtoms m_required;
    TAtoms m_indicated;
    TAtoms m_withAdded;
};

void ExcludeListedAtoms(TMolecule& molecule, const TIUPACItem& item, std::string_view list, bool comparePrimes)
{
    for (const std::string_view code : CodedLocants(list)) {
        const TMarkedLocant listed = TMarkedLocant::CreateFromToken(code);
        for (int atom = 1; atom <= molecule.Count(); ++atom) {
            const TMarkedLocant own = item.MarkedLocantOfAtom(atom);
            if (own.Number == listed.Number && (!comparePrimes || own.Primes == listed.Primes) &&
                (listed.HasLetter() ? own.Letter == listed.Letter : !own.HasLetter()))
                molecule.SetAtomMark(atom, HydroMark, HydrogenExcluded);
        }
    }
}

} // namespace

int HydroValence(const TAtom& atom)
{
    return LambdaValence(atom) + (atom.HCount > 0 ? 0 : atom.FormalCharge());
}

TBonds AllBonds(const TMolecule& molecule)
{
    TBonds bonds;
    for (const TAtom& atom : molecule.Atoms())
        for (const TNeighbourEntry& bond : atom.Bonds())
            bonds.Add({atom.Number, 1, bond.Atom});
    return bonds;
}

bool CanTakeIndicatedHydrogen(const TMolecule& molecule, int atom)
{
    const TAtom& record = molecule.GetAtom(atom);
    return std::ranges::all_of(record.Bonds(), IsSingleBondKind, &TNeighbourEntry::Bond) &&
           AtomRecordDegree(record) < HydroValence(record) && !NeighboursSaturated(molecule, atom);
}

bool HasOnlyRingTripleBond(const TMolecule& molecule, int atom)
{
    const auto countOfKind = [&](int kind) {
        return std::ranges::count(molecule.GetAtom(atom).Bonds(), kind,
                                  [](const TNeighbourEntry& bond) { return BondKind(bond.Bond); });
    };
    return molecule.AtomMark(atom, HydroMark) != HydrogenExcluded && countOfKind(RingTriple) == 1 &&
           countOfKind(RingSingle) == molecule.NeighbourCount(atom) - 1;
}

bool NeighboursSaturated(const TMolecule& molecule, int atom)
{
    if (molecule.AtomMark(atom, HydroMark) == HydrogenExcluded)
        return true;
    return std::ranges::all_of(molecule.GetAtom(atom).Bonds(), [&](const TNeighbourEntry& bond) {
        const TAtom& neighbour = molecule.Atom(bond.Atom);
        const int valence = HydroValence(neighbour);
        return AtomRecordDegree(neighbour) >= valence &&
               (!IsCASMode() || (IsChalcogenAtom(neighbour.Element) && valence == 2));
    });
}

bool CanKekulize(const TMolecule& molecule, std::span<const int> saturatedAtoms)
{
    TMancudeForm form(molecule);
    form.Saturate(saturatedAtoms);
    return form.Solve().has_value();
}

THydroOutcome DetermineIndicatedHydrogen(const TMolecule& molecule, TAtomsInfo& numbering)
{
    THydrogenSearch search(molecule, numbering);
    HydroDetectionState = search.Run();
    if (HydroDetectionState != THydroOutcome::None)
        search.WriteClasses(numbering);
    return HydroDetectionState;
}

std::string TripleBondLocants(const TMolecule& molecule, std::span<const TAtomInfo> numbering)
{
    TAtomsInfo positions;
    for (const int atom : AtomsInLocantOrder(molecule, numbering, false, HasOnlyRingTripleBond))
        positions.emplace_back(numbering[atom - 1]).Class = AtomClass::None;
    return TSortAtomsInfo(positions).CodedLocantsOfSet({AtomClass::None});
}

void MarkExcludedAtoms(TMolecule& molecule, const TIUPACItem& item, std::string_view hydrogenLocants)
{
    for (const TAtom& atom : molecule.Atoms())
        if (HasNoValenceLeft(atom) && HasBondOfKind(atom, ChainSingle))
            molecule.SetAtomMark(atom.Number, HydroMark, HydrogenExcluded);
    // The units of an assembly share their indicated hydrogen, which is cited without primes.
    const auto [indicated, added] = SplitHydrogenLocants(hydrogenLocants);
    ExcludeListedAtoms(molecule, item, indicated, false);
    ExcludeListedAtoms(molecule, item, added, true);
}

void MarkExcludedAtomsByNumbering(TMolecule& molecule, const TIUPACItem& item, std::string_view hydrogenLocants)
{
    for (const TAtom& atom : molecule.Atoms())
        if (HasNoValenceLeft(atom) && molecule.AtomMark(atom.Number, SpiroAtomMark) == 1)
            molecule.SetAtomMark(atom.Number, HydroMark, HydrogenExcluded);
    const auto [indicated, added] = SplitHydrogenLocants(hydrogenLocants);
    ExcludeListedAtoms(molecule, item, indicated, true);
    ExcludeListedAtoms(molecule, item, added, true);
}

TAtomMap SaveHydrogenCounts(const TMolecule& molecule)
{
    TAtomMap counts = molecule.NewAtomMap();
    for (const TAtom& atom : molecule.Atoms())
        counts[atom.Number] = atom.HCount;
    return counts;
}

bool NextCombination(std::span<int> chosen, int n)
{
    const int count = static_cast<int>(chosen.size());
    int place = count - 1;
    while (place >= 0 && chosen[place] >= n - count + place)
        --place;
    if (place < 0)
        return false;
    for (int value = chosen[place]; place < count; ++place)
        chosen[place] = ++value;
    return true;
}

} // namespace qor::naming
