#include "naming/fused/IndicatedHydrogen.h"
#include "naming/polycycles/KeepBest.h"
#include "naming/polycycles/SpiroComponents.h"
#include "naming/polycycles/SpiroIndexNames.h"
#include "naming/ringnames/Finishing.h"
#include "naming/ringnames/Narrowing.h"
#include "naming/ringnames/Unsaturation.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/state/Progress.h"
#include "naming/text/LocantLists.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"

namespace qor::naming {

namespace {

constexpr int PrincipalGroupCountMark = 2;
constexpr int MaxNumberings = 16000;

bool SortsBefore(const std::string& a, const std::string& b)
{
    const int order = a == b ? 0 : CompareNameTexts(a, b, false);
    return order != 0 ? order < 0 : a < b;
}

void KeepFirstText(TIUPACItemCollection& names)
{
    KeepBest(names, &TIUPACItem::ComponentText, SortsBefore);
}

template <class NewText>
void RewriteNames(TIUPACItemCollection& names, NewText newText)
{
    for (TIUPACItem& name : names)
        name.SetComponentText(newText(name));
}

void KeepLowestSpiroAtomLocants(const TMolecule& component, TIUPACItemCollection& names)
{
    KeepLowestLocants(names, [&](const TIUPACItem& name) { return SpiroAtomLocants(component, name); });
}

void KeepLowestSpiroAttachmentLocants(const TMolecule& system, const TMolecule& component, TIUPACItemCollection& names)
{
    KeepLowestLocants(names, [&](const TIUPACItem& name) {
        TMarkedLocants locants;
        for (int atom = 1; atom <= component.Count(); ++atom)
            for (int count = system.AtomMark(SystemAtomOf(component, atom), PrincipalGroupCountMark); count > 0;
                 --count)
                locants.Add(name.MarkedLocantOfAtom(atom));
        return locants;
    });
}

/// The heteroatoms of a component that its bare name does not tell.
void CiteHeteroAtoms(const TPolyCycleMolecule& component, TIUPACItemCollection& names)
{
    if (component.Kind == PolycycleKind::VonBaeyer)
        KeepLowestHeteroLocants(component, names);
    if (component.Kind == PolycycleKind::VonBaeyer || (component.IsFusedKind() && names[0].Replacement))
        RewriteNames(names, [&](const TIUPACItem& name) { return AddReplacementPrefixes(component, name); });
    else if (component.Kind == PolycycleKind::Fused)
        RewriteNames(names, [&](const TIUPACItem& name) { return AddNonstandardValences(component, name); });
}

void CiteUnsaturation(const TPolyCycleMolecule& component, TIUPACItemCollection& names)
{
    KeepLowestVonBaeyerUnsaturation(component, names);
    RewriteNames(names, [](const TIUPACItem& name) { return InsertUnsaturationEndings(name); });
}

/// Without fused components, heteroatoms and multiple bonds are left to the name of the whole union.
void PrepareIUPACNames(const TPolyCycleMolecule& system, const TPolyCycleMolecule& component,
                       TIUPACItemCollection& names)
{
    KeepLowestSpiroAtomLocants(component, names);
    if (system.HasSpiroWithFusedParts())
        CiteHeteroAtoms(component, names);
    KeepLowestSpiroAttachmentLocants(system, component, names);
    if (!system.HasSpiroWithFusedParts()) {
        for (TIUPACItem& name : names)
            SetVonBaeyerUnsaturation(component, name);
    } else if (component.IsVonBaeyerKind()) {
        CiteUnsaturation(component, names);
    }
}

void PrepareCASNames(const TPolyCycleMolecule& system, const TPolyCycleMolecule& component, TIUPACItemCollection& names)
{
    CiteHeteroAtoms(component, names);
    if (component.IsFusedKind()) {
        for (TIUPACItem& name : names)
            SpiroComponentHydroTexts(system, component, name, SpiroAtomLocants(component, name));
        KeepLowestHydroLocants(component, names, THydroCriterion::StoredIndicated);
        RewriteNames(names, [&](const TIUPACItem& name) { return AddHydroPrefix(component, name); });
    }
    KeepLowestSpiroAtomLocants(component, names);
    KeepLowestSpiroAttachmentLocants(system, component, names);
    if (component.IsFusedKind())
        KeepLowestHydroLocants(component, names, THydroCriterion::Added);
    else if (system.HasSpiroWithFusedParts())
        CiteUnsaturation(component, names);
    else
        KeepLowestVonBaeyerUnsaturation(component, names);
}

void PrepareComponentNames(const TPolyCycleMolecule& system, TPolySelectItem& item)
{
    (IsCASMode() ? PrepareCASNames : PrepareIUPACNames)(system, *item.Part, item.NameCopies);
    // One text stands for all numberings of the component, so it must be true of each.
    KeepFirstText(item.NameCopies);
    item.Part->ComponentName = item.NameCopies[0].ComponentText;
}

bool HasBranchedEqualTerminals(const TSpiroSystemsList& components)
{
    const auto spiroAtom = [](const auto& terminal) {
        return SystemAtomOf(*terminal, SpiroAtomsOf(*terminal).front());
    };
    for (auto a = components.begin(); components.size() > 3 && a != components.end(); ++a)
        for (auto b = a + 1; b != components.end(); ++b)
            if (IsTerminalComponent(**a) && IsTerminalComponent(**b) && (*a)->ComponentName == (*b)->ComponentName &&
                FindComponentWithAtoms(components, spiroAtom(*a), spiroAtom(*b)))
                return true;
    return false;
}

/// Builds the names of a union from its ends inwards. Until a name is complete, the placeholder of a component's
/// index stands for its primes.
class TSpiroUnionNamer
{
public:
    TSpiroUnionNamer(const TPolyCycleMolecule& system, const TSpiroSystemsList& components,
                     const TPolySelectItems& items)
        : m_system(system), m_components(components), m_items(items), m_sameNames(HaveSameComponentName(items)),
          m_junction(IsCASMode() && system.HasSpiroWithFusedParts() ? 1 : 0, JunctionMarker)
    {}

    bool SpiroNamesFromTerminal(const TPolySelectItem& terminal, TIUPACItemCollection& result) const
    {
        const TPolyCycleMolecule& component = *terminal.Part;
        const int spiroAtom = SpiroAtomsOf(component).front();
        std::vector<TIUPACItem> variants(1);
        if (!BuildSpiroBranch(component, spiroAtom, variants))
            return false;

        TIUPACItemCollection names = terminal.NameCopies;
        KeepLowestSpiroAtomLocants(component, names);
        if (!WithinLimit(result.Count() + variants.size() * names.Count()))
            return false;
        for (const TIUPACItem& name : names) {
            const std::string text =
                WholeText(component, names, name.MarkedLocantOfAtom(spiroAtom).Text(), variants[0].ComponentText);
            TIUPACItemCollection complete;
            for (TIUPACItem variant : variants) {
                variant.SetComponentText(text);
                TakeNumbering(variant, component, name, TIUPACItem::NoComponent);
                Complete(variant);
                complete.Add(std::move(variant));
            }
            result.MoveItemsFrom(complete);
        }
        return true;
    }

private:
    /// A spiro atom by which the name leaves a component, and the text of all that lies beyond.
    struct TExit
    {
        int Atom = 0;
        std::string Text;
    };

    static bool WithinLimit(std::size_t numberings)
    {
        if (numberings > MaxNumberings)
            return Refuse(Msg::TooManySpiroNumberings);
        return ContinueSearch(Msg::CreatingPolycyclicName, static_cast<int>(numberings), MaxNumberings);
    }

    /// Extends the variants by everything beyond a spiro atom of `from`, and leaves its text in them.
    bool BuildSpiroBranch(const TPolyCycleMolecule& from, int spiroAtom, std::vector<TIUPACItem>& variants) const
    {
        const int systemAtom = SystemAtomOf(from, spiroAtom);
        const auto item =
            std::ranges::find(m_items, ComponentBeyond(m_components, from, systemAtom), &TPolySelectItem::Part);
        if (item == m_items.end())
            return Refuse(Msg::UnsupportedFragment);

        const int entry = IndexOfOriginalAtom(*item->Part, systemAtom);
        std::vector<TExit> exits;
        for (const int atom : SpiroAtomsOf(*item->Part)) {
            if (atom == entry)
                continue;
            if (!BuildSpiroBranch(*item->Part, atom, variants))
                return false;
            exits.push_back({atom, variants[0].ComponentText});
        }
        return ChooseBranchNumbering(static_cast<int>(item - m_items.begin()), entry, exits, variants);
    }

    bool ChooseBranchNumbering(int index, int entry, const std::vector<TExit>& exits,
                               std::vector<TIUPACItem>& variants) const
    {
        const TPolyCycleMolecule& component = *m_items[index].Part;
        TIUPACItemCollection names = m_items[index].NameCopies;
        KeepLowestLocants(names, [&](const TIUPACItem& name) { return BranchLocantKey(name, entry, exits); });
        // Numberings that exchange two different branches need different texts.
        const auto textOf = [&](const TIUPACItem& name) { return BranchText(index, name, entry, exits); };
        KeepBest(names, textOf, SortsBefore);
        if (!WithinLimit(variants.size() * names.Count()))
            return false;

        const std::string text = textOf(names[0]);
        const std::vector<TIUPACItem> before = std::exchange(variants, {});
        for (TIUPACItem& name : names) {
            if (IsCASMode() && component.IsFusedKind())
                SpiroComponentHydroTexts(m_system, component, name, BranchLocantKey(name, entry, exits));
            for (TIUPACItem variant : before) {
                variant.SetComponentText(text);
                TakeNumbering(variant, component, name, index);
                variants.push_back(std::move(variant));
            }
        }
        return true;
    }

    /// The locant of the entry, then those of the exits in ascending order.
    static TMarkedLocants BranchLocantKey(const TIUPACItem& name, int entry, const std::vector<TExit>& exits)
    {
        TMarkedLocants ascending;
        for (const TExit& exit : exits)
            ascending.Add(name.MarkedLocantOfAtom(exit.Atom));
        TMarkedLocants key{name.MarkedLocantOfAtom(entry)};
        for (const TMarkedLocant& locant : ascending)
            key.PushLast(locant);
        return key;
    }

    std::string BranchText(int index, const TIUPACItem& name, int entry, const std::vector<TExit>& exits) const
    {
        const std::string primes = NumberPlaceholder(index);
        std::string text;
        for (const TMarkedLocant& locant : BranchLocantKey(name, entry, exits)) {
            if (locant.Atom != entry) {
                text += (m_sameNames ? ":" : "-") + m_junction + locant.Text() + primes + ',' +
                        std::ranges::find(exits, locant.Atom, &TExit::Atom)->Text;
                continue;
            }
            text = locant.Text() + primes;
            if (!m_sameNames)
                text += m_junction + '-' + BracketLocants(m_items[index].Part->ComponentName);
        }
        return text;
    }

    std::string WholeText(const TPolyCycleMolecule& terminal, const TIUPACItemCollection& names,
                          const std::string& locant, const std::string& branch) const
    {
        const std::string spiro = MultiplyingPrefix(m_system.CountSpiroAtoms()) + "spiro";
        if (!m_sameNames)
            return spiro + '[' + UnbracketLocants(terminal.ComponentName) + '-' + m_junction + locant + ',' + branch +
                   ']';
        return locant + ',' + branch + '-' + spiro + AssemblyPrefix(static_cast<int>(m_items.size())) +
               (names.AllFlagged() ? terminal.ComponentName : '[' + terminal.ComponentName + ']');
    }

    /// A spiro atom ends up with the locant that it has in the component cited first.
    void TakeNumbering(TIUPACItem& variant, const TPolyCycleMolecule& component, const TIUPACItem& name,
                       int index) const
    {
        const std::string primes = index == TIUPACItem::NoComponent ? "" : NumberPlaceholder(index);
        for (int atom = 1; atom <= component.Count(); ++atom) {
            const int systemAtom = SystemAtomOf(component, atom);
            variant.AtomLocants.at(systemAtom) = name.AtomLocants.at(atom);
            std::string text = name.MarkedLocantOfAtom(atom).Text() + primes;
            if (TMarkerItem* marker = variant.Markers.Find(systemAtom))
                marker->SetText(std::move(text));
            else
                variant.AddMarker(systemAtom, std::move(text));
        }
        if (IsCASMode() && component.IsFusedKind())
            variant.AppendStereoListsFrom(name, index);
        else if (!IsCASMode() && m_system.HasSpiroWithNonFusedParts())
            variant.AppendLocantPairsFrom(name, index);
    }

    void Complete(TIUPACItem& name) const
    {
        const TPrimeNumbering primes = NumberPrimePlaceholders(name.ComponentText);
        name.SetComponentText(ReplacePrimePlaceholders(name.ComponentText, primes));
        name.Markers.ReplacePrimePlaceholders(primes);
        name.RenameLocantPairComponents(primes);
        if (!IsCASMode())
            return;
        if (m_system.HasSpiroWithFusedParts()) {
            name.RenameComponents(primes);
            (m_sameNames ? CiteSpiroBiAddedHydrogen : CiteSpiroAddedHydrogen)(name);
        } else if (m_sameNames) {
            // The shared name implies its multiple bonds in every component.
            const TIUPACItem& shared = ChooseSharedUnsaturationComponent(m_items).NameCopies[0];
            for (int component = 0; component < std::ssize(m_items); ++component)
                name.AppendLocantPairsFrom(shared, component);
        }
    }

    const TPolyCycleMolecule& m_system;
    const TSpiroSystemsList& m_components;
    const TPolySelectItems& m_items;
    bool m_sameNames = false;
    std::string m_junction;
};

/// The cations, by system atom, that no "azonia" or the like in a component's name cites.
std::vector<int> UncitedCations(const TPolyCycleMolecule& system, const TSpiroSystemsList& components)
{
    std::vector<int> atoms;
    for (int atom = 1; atom <= system.Count(); ++atom) {
        const auto citesAtom = [&](const auto& component) {
            const bool cites = component->Kind == PolycycleKind::VonBaeyer || component->IsBridgedFusedKind() ||
                               component->Names[0].Replacement;
            return cites && IndexOfOriginalAtom(*component, atom) != 0;
        };
        if (HasChargedHeteroAtom({&system.Atom(atom), 1}) && std::ranges::none_of(components, citesAtom))
            atoms.push_back(atom);
    }
    return atoms;
}

/// spiro[indene-1,4'-piperidin]-1'-ium
void AddCationEnding(std::span<const int> cations, TIUPACItemCollection& names)
{
    if (cations.empty())
        return;
    const auto locantsOf = [&](const TIUPACItem& name) {
        TMarkedLocants locants;
        for (const int atom : cations)
            locants.Add(name.MarkedLocantOfAtom(atom));
        return locants;
    };
    const TMarkedLocants lowest = KeepLowestLocants(names, locantsOf);
    RewriteNames(names, [&](const TIUPACItem& name) {
        const bool elide = cations.size() == 1 && EndsWithVowel(name.ComponentText);
        return (elide ? ElideFinalLetter(name.ComponentText) : name.ComponentText) + '-' + lowest.BuildText() + '-' +
               MultiplyingPrefix(lowest.Count()) + "ium";
    });
}

/// Replacement prefixes in front of the whole union would repeat the atoms of a component such as cyclosilane.
bool CitesHeteroAtomsTwice(const TPolyCycleMolecule& system, const TSpiroSystemsList& components)
{
    return !IsCASMode() && !system.HasSpiroWithFusedParts() &&
           std::ranges::any_of(components, [](const auto& own) { return own->Kind != PolycycleKind::VonBaeyer; });
}

} // namespace

TIUPACItemCollection PolycyclicSpiroNames(const TPolyCycleMolecule& system, const TSpiroSystemsList& components)
{
    TPolySelectItems items;
    for (const auto& component : components)
        PrepareComponentNames(system, items.emplace_back(*component));
    if (IsCASMode() && !system.HasSpiroWithFusedParts())
        ApplySharedUnsaturationName(items);
    if (CitesHeteroAtomsTwice(system, components) ||
        (!HaveSameComponentName(items) && HasBranchedEqualTerminals(components))) {
        Refuse(Msg::UnsupportedFragment);
        return {};
    }

    std::vector<const TPolySelectItem*> starts;
    for (const TPolySelectItem& item : items)
        if (IsTerminalComponent(*item.Part))
            starts.push_back(&item);
    KeepBest(
        starts, [](const TPolySelectItem* item) { return item->Part->ComponentName; }, SortsBefore);

    const TSpiroUnionNamer namer(system, components, items);
    TIUPACItemCollection names;
    for (const TPolySelectItem* start : starts)
        if (!namer.SpiroNamesFromTerminal(*start, names))
            return {};
    KeepFirstText(names);
    AddCationEnding(UncitedCations(system, components), names);
    if (IsCASMode())
        for (TIUPACItem& name : names)
            name.DropBondTokens();
    return names;
}

} // namespace qor::naming
