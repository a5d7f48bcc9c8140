#include "naming/fused/Arranger.h"

#include "naming/state/ErrorInfo.h"
#include "naming/state/Progress.h"

#include <algorithm>

namespace qor::naming {

namespace {

/// Far more than any system of `RingLimit` rings has been seen to need; it keeps the worst case to seconds.
constexpr int MaxSearchSteps = 50000;

bool IsInUse(const TAromaTableMolecule& entry)
{
    return !entry.IsExtendedListEntry() || Preferences().AllowNewFusionComponents;
}

void Append(TComponentsCollection& components, TComponentsCollection more)
{
    std::ranges::move(more, std::back_inserter(components));
}

/// The test may change the component.
template <class Test>
void KeepIf(TComponentsCollection& components, Test test)
{
    for (TComponent& component : std::exchange(components, {}))
        if (test(component))
            components.push_back(std::move(component));
}

TRingSet Region(const TComponent& component)
{
    return component.CoveredRings | component.AdjacentRings;
}

} // namespace

TComponentsCollection TMyType::Run()
{
    TComponentsCollection mains = FindArrangement();
    if (mains.empty() && m_presentation.SeniorElement != "C" && Continues(Msg::CreatingReplacementName)) {
        m_carbonMode = true;
        mains = FindArrangement();
    }
    return m_stopped ? TComponentsCollection() : mains;
}

TComponentsCollection TMyType::FindArrangement()
{
    m_exhausted = false;
    m_nextTableIndex = m_table.LastTableIndexFor(SearchElement());
    while (!m_exhausted && Continues(Msg::SearchingMainComponent, 0, m_table.Count())) {
        TComponentsCollection mains = FindMainComponents();
        if (mains.empty())
            continue;
        if (m_mainRingCount == 0)
            m_mainRingCount = mains.front().Entry->Presentation.Count();
        for (TComponent& main : mains)
            main.IsMain = true;
        if (Preferences().AllowFusedMultiparentNames && HasMultiparent(mains)) {
            ErrorInfo.SetMessage(Msg::FusedMultiparent);
            m_stopped = true;
        } else if (ResolveAttachments(mains, TPlacedEntry(mains.front())) &&
                   (m_carbonMode || AcceptArrangement(mains))) {
            return mains;
        }
    }
    return {};
}

TComponentsCollection TMyType::FindMainComponents()
{
    for (; m_nextTableIndex >= 0; --m_nextTableIndex) {
        const TEntryRef& entry = m_table.ItemAt(m_nextTableIndex);
        const int ringCount = entry->Presentation.Count();
        const TElementCode element = entry->Presentation.SeniorElement;
        if (element == SearchElement() ? ringCount == 1 : !IsMoreSeniorElement(SearchElement(), element))
            break;
        if (!m_carbonMode && ringCount < m_mainRingCount - 1) {
            m_exhausted = true;
            return {};
        }
        if (!IsInUse(*entry) || (entry->IsWholeSystemEntry() && ringCount != m_presentation.Count()))
            continue;
        TComponentsCollection found = m_finder.FindComponent(entry, m_presentation.AllRings(), m_carbonMode);
        if (!found.empty()) {
            --m_nextTableIndex;
            return found;
        }
    }
    m_exhausted = true;
    return FindMainMonocycles();
}

TComponentsCollection TMyType::FindMainMonocycles() const
{
    const auto lessSenior = [this](int a, int b) { return RingIsLessSenior(m_presentation, a, b, m_carbonMode); };
    std::vector<int> order = m_presentation.RingOrder;
    if (m_carbonMode)
        std::ranges::stable_sort(order, [&](int a, int b) { return lessSenior(b, a); });

    TComponentsCollection mains = PlaceTableRing(order);
    if (mains.empty())
        for (const int ring : order)
            if (!lessSenior(ring, order.front()))
                Append(mains, m_finder.SingleRingComponent(ring, m_presentation.AllRings(), m_carbonMode));
    return mains;
}

TComponentsCollection TMyType::PlaceTableRing(const std::vector<int>& ringOrder) const
{
    TComponentsCollection mains;
    for (int index = m_table.LastTableIndexFor(SearchElement()); index >= 0 && mains.empty(); --index) {
        const TEntryRef& entry = m_table.ItemAt(index);
        if (IsMoreSeniorElement(entry->Presentation.SeniorElement, SearchElement()))
            break;
        if (entry->Presentation.Count() != 1)
            continue;
        for (const int ring : ringOrder) {
            TComponentsCollection found = m_finder.FindComponent(entry, OnlyRing(ring), m_carbonMode);
            if (found.empty())
                break;
            found.front().FreeRings = m_presentation.AllRings() & ~OnlyRing(ring);
            Append(mains, std::move(found));
        }
    }
    return mains;
}

TComponentsCollection TMyType::FindAttachedComponents(const TZone& zone)
{
    if (!Continues(Msg::SearchingAttachedComponents))
        return {};
    for (int index = m_table.LastTableIndexFor(SearchElement()); index >= 0; --index) {
        const TEntryRef& entry = m_table.ItemAt(index);
        if (!IsInUse(*entry) || entry->IsWholeSystemEntry())
            continue;
        TComponentsCollection found = m_finder.FindComponent(entry, zone.ZoneRings, m_carbonMode, zone.AttachRings);
        if (!found.empty())
            return found;
    }
    if (zone.AttachRings.count() != 1)
        return {};
    return m_finder.SingleRingComponent(RingIndexes(zone.AttachRings).front(), zone.ZoneRings, m_carbonMode);
}

TZones TMyType::AttachToZones(TComponent& component)
{
    TZones open;
    component.Attached.clear();
    for (const TZone& zone : BuildZones(m_presentation, component)) {
        if (TComponentsCollection found = FindAttachedComponents(zone); found.empty())
            open.push_back(zone);
        else
            component.Attached.push_back(std::move(found));
    }
    return open;
}

bool TMyType::ResolveAttachments(TComponentsCollection& components, const TPlacedEntry& main)
{
    if (!components.empty() && !components.front().IsMain && IsLessSenior(main, components.front())) {
        for (const TComponent& component : std::exchange(components, {}))
            KeepBenzoCandidate(component);
        return false;
    }
    TComponentsCollection replacements;
    KeepIf(components, [&](TComponent& component) {
        return ResolveComponent(component, component.IsMain ? component : main, replacements);
    });
    Append(components, std::move(replacements));
    return !components.empty();
}

bool TMyType::ResolveComponent(TComponent& component, const TPlacedEntry& main, TComponentsCollection& replacements)
{
    const TZones open = AttachToZones(component);
    const auto unpaired = std::ranges::count_if(
        open, [this](const TZone& zone) { return !m_presentation.IsBenzoHeteroPair(zone.AttachRings); });
    if (m_stopped || (m_carbonMode && !open.empty()) || unpaired > (component.CanJoinBenzoPair() ? 1 : 0))
        return false;
    if (!open.empty() && !ResolveOpenZones(component, open, main, replacements))
        return false;
    // The lists of the open zones come last, and are resolved already.
    return std::all_of(component.Attached.begin(), component.Attached.end() - std::ssize(open),
                       [&](TComponentsCollection& list) { return ResolveAttachments(list, main); });
}

bool TMyType::ResolveOpenZones(TComponent& component, const TZones& zones, const TPlacedEntry& main,
                               TComponentsCollection& replacements)
{
    TRingSet unpaired;
    TRingSet failed;
    TRingSet resolved;
    for (const TZone& zone : zones) {
        if (!m_presentation.IsBenzoHeteroPair(zone.AttachRings)) {
            unpaired = zone.AttachRings;
            continue;
        }
        TComponentsCollection list = m_finder.BuildBenzoComponent(zone.AttachRings, zone.ZoneRings);
        (ResolveAttachments(list, main) ? resolved : failed) |= zone.AttachRings;
        component.Attached.push_back(std::move(list));
    }

    const bool complete = unpaired.none() && failed.none();
    if (!component.CanJoinBenzoPair())
        return complete;
    TComponentsCollection pairs = PairWithNeighbour(component,
                                                    unpaired.any() ? unpaired
                                                    : failed.any() ? failed
                                                                   : resolved,
                                                    main);
    const bool replaced = !pairs.empty();
    Append(replacements, std::move(pairs));
    return complete && !replaced;
}

TComponentsCollection TMyType::PairWithNeighbour(const TComponent& component, TRingSet partners,
                                                 const TPlacedEntry& main)
{
    TComponentsCollection pairs;
    std::optional<int> firstPartner;
    for (const int ring : m_presentation.RingOrder) {
        const TRingSet rings = component.CoveredRings | OnlyRing(ring);
        if (!partners[ring] || !m_presentation.IsBenzoHeteroPair(rings))
            continue;
        if (firstPartner && RingIsLessSenior(m_presentation, ring, *firstPartner, false))
            break;
        TComponentsCollection list = m_finder.BuildBenzoComponent(rings, component.FreeRings);
        for (TComponent& pair : list)
            pair.IsMain = component.IsMain;
        if (ResolveAttachments(list, main)) {
            firstPartner = firstPartner.value_or(ring);
            Append(pairs, std::move(list));
        }
    }
    return pairs;
}

bool TMyType::AcceptArrangement(TComponentsCollection& mains)
{
    if (!Continues(Msg::SearchingBenzoheterocycles))
        return false;
    if (m_presentation.HasAtMostOneHeteroRing() || CombineBenzoHeterocycles(mains, TPlacedEntry(mains.front())))
        return true;
    if (std::exchange(m_benzoPassDone, true))
        return false;
    mains = TryBenzoCandidates();
    return !mains.empty() && AcceptArrangement(mains);
}

bool TMyType::CombineBenzoHeterocycles(TComponentsCollection& components, const TPlacedEntry& main)
{
    TComponentsCollection combined;
    KeepIf(components, [&](const TComponent& component) {
        std::optional<TComponentsCollection> pairs = CombineWithAttached(component);
        if (pairs)
            Append(combined, std::move(*pairs));
        return !pairs;
    });
    Append(components, std::move(combined));

    KeepIf(components, [&](TComponent& component) {
        const TPlacedEntry& ownMain = component.IsMain ? component : main;
        // No list is passed over, since each may yield a candidate for the main component.
        bool complete = true;
        for (TComponentsCollection& list : component.Attached)
            complete &= CombineBenzoHeterocycles(list, ownMain);
        if (!IsLessSenior(ownMain, component))
            return complete;
        KeepBenzoCandidate(component);
        return false;
    });
    return !components.empty();
}

std::optional<TComponentsCollection> TMyType::CombineWithAttached(const TComponent& component) const
{
    if (!component.CanJoinBenzoPair())
        return std::nullopt;
    std::optional<TComponentsCollection> pairs;
    for (const TComponentsCollection& list : component.Attached) {
        const TComponent& partner = list.front();
        const TRingSet rings = component.CoveredRings | partner.CoveredRings;
        const auto namesakes = std::ranges::count(component.Attached, partner.Entry->ParentName,
                                                  [](const auto& other) { return other.front().Entry->ParentName; });
        if (namesakes > 1 || !m_presentation.IsBenzoHeteroPair(rings))
            continue;
        if (!pairs)
            pairs.emplace();
        for (TComponent& pair : m_finder.BuildBenzoComponent(rings, component.FreeRings)) {
            pair.IsMain = component.IsMain;
            pair.Attached = partner.Attached;
            std::ranges::copy_if(component.Attached, std::back_inserter(pair.Attached),
                                 [&](const TComponentsCollection& other) { return &other != &list; });
            pairs->push_back(std::move(pair));
        }
    }
    return pairs;
}

void TMyType::KeepBenzoCandidate(const TComponent& component)
{
    if (m_benzoPassDone || !component.IsBenzoHeterocycle() ||
        std::ranges::count(m_benzoCandidates, component.CoveredRings, &TComponent::CoveredRings) > 0)
        return;
    const auto place = std::ranges::find_if_not(
        m_benzoCandidates, [&](const TComponent& other) { return IsLessSenior(other, component); });
    TComponent& candidate = *m_benzoCandidates.insert(place, component);
    candidate.IsMain = true;
    candidate.FreeRings = m_presentation.AllRings() & ~candidate.CoveredRings;
}

TComponentsCollection TMyType::TryBenzoCandidates()
{
    while (!m_benzoCandidates.empty()) {
        const TPlacedEntry senior = m_benzoCandidates.back();
        TComponentsCollection mains;
        while (!m_benzoCandidates.empty() && !IsLessSenior(m_benzoCandidates.back(), senior)) {
            mains.push_back(std::move(m_benzoCandidates.back()));
            m_benzoCandidates.pop_back();
        }
        if (ResolveAttachments(mains, senior))
            return mains;
    }
    return {};
}

bool TMyType::HasMultiparent(const TComponentsCollection& mains)
{
    const int count = static_cast<int>(mains.size());
    int done = 0;
    for (int a = 0; a < count; ++a)
        for (int b = a + 1; b < count; ++b)
            if (Continues(Msg::CheckingMultiparent, done++, count * (count - 1) / 2) &&
                AreTwinParents(mains[a], mains[b], Region(mains[a]), Region(mains[b])))
                return true;
    return false;
}

bool TMyType::AreTwinParents(TComponent a, TComponent b, TRingSet regionA, TRingSet regionB)
{
    if (a.Entry->ParentName != b.Entry->ParentName)
        return false;
    if (a.CoveredRings == b.CoveredRings)
        return true;
    // Twins are joined through their attached components; they neither touch nor overlap.
    if ((a.CoveredRings & regionB).any() || (b.CoveredRings & regionA).any())
        return false;
    a.FreeRings &= ~b.CoveredRings;
    b.FreeRings &= ~a.CoveredRings;
    if (!AttachForMultiparent(a) || !AttachForMultiparent(b))
        return false;
    for (const TComponentsCollection& listOfA : a.Attached)
        for (const TComponent& x : listOfA)
            for (const TComponentsCollection& listOfB : b.Attached)
                for (const TComponent& y : listOfB)
                    if (AreTwinParents(x, y, regionA | Region(x), regionB | Region(y)))
                        return true;
    return false;
}

bool TMyType::AttachForMultiparent(TComponent& component)
{
    bool mayPair = component.CanJoinBenzoPair();
    for (const TZone& zone : AttachToZones(component)) {
        if (m_carbonMode)
            return false;
        if (m_presentation.IsBenzoHeteroPair(zone.AttachRings)) {
            component.Attached.push_back(m_finder.BuildBenzoComponent(zone.AttachRings, zone.ZoneRings));
            continue;
        }
        const std::vector<int> rings = RingIndexes(zone.AttachRings);
        const auto partner = std::ranges::find_if(
            rings, [&](int ring) { return m_presentation.IsBenzoHeteroPair(component.CoveredRings | OnlyRing(ring)); });
        if (partner == rings.end() || !std::exchange(mayPair, false))
            return false;
        component.Attached.push_back(m_finder.SingleRingComponent(*partner, zone.ZoneRings, false));
    }
    return !m_stopped;
}

bool TMyType::IsLessSenior(const TPlacedEntry& a, const TPlacedEntry& b) const
{
    if (!a.Entry->OwnedCopy && !b.Entry->OwnedCopy)
        return a.Entry->OrderKey < b.Entry->OrderKey;
    return RingsAreLessSenior(m_presentation, a.CoveredRings, b.CoveredRings, m_carbonMode);
}

bool TMyType::Continues(int caption, int step, int stepCount)
{
    if (++m_steps > MaxSearchSteps)
        m_stopped = true;
    if (!m_stopped && !(NamingProgressCallback(caption, step, stepCount) && WithinTimeLimit()))
        m_stopped = NamingCancelFlag = true;
    return !m_stopped;
}

} // namespace qor::naming
