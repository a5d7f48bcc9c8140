#include "naming/polycycles/RingLocants.h"

#include "naming/polycycles/AssemblyParent.h"
#include "naming/polycycles/KeepBest.h"
#include "naming/ringnames/RingPrefixes.h"
#include "naming/ringnames/Unsaturation.h"
#include "naming/state/Preferences.h"
#include "naming/state/Progress.h"

namespace qor::naming {

namespace {

template <class Set>
bool IsLowerOrLonger(const Set& a, const Set& b)
{
    if (a.IsEmpty() || b.IsEmpty())
        return !a.IsEmpty();
    return a.IsLowerSet(b) || (!b.IsLowerSet(a) && a.Count() > b.Count());
}

template <class Builder>
auto KeepLowestSet(TIUPACItemCollection& names, const Builder& builder)
{
    using Set = decltype(builder(names[0]));
    std::vector<Set> sets;
    for (const TIUPACItem& name : names) {
        if (SearchProgressText != 0 && !ContinueSearch(static_cast<int>(sets.size()) + 1, names.Count()))
            return Set();
        sets.push_back(builder(name));
    }
    if (sets.empty())
        return Set();
    const Set lowest = std::ranges::min(sets, TLowerLocantSet());
    KeepBest(
        names, [&, next = sets.begin()](const TIUPACItem&) mutable { return std::move(*next++); }, TLowerLocantSet());
    return lowest;
}

TDoubleLocant LocantOfPairToken(std::string_view token)
{
    const auto code = [&](std::size_t place) { return place < token.size() ? std::uint8_t(token[place]) : 0; };
    TDoubleLocant locant{TMarkedLocant{.Number = code(0), .Primes = code(2)}, std::nullopt};
    if (code(1) != 0)
        locant.Second = TMarkedLocant{.Number = code(1), .Primes = code(2)};
    return locant;
}

TAssemblyUnsaturation MultipleBondLocants(const TPolyCycleMolecule& part, const TIUPACItem& name)
{
    if (part.IsFusedKind() || part.IsAssemblyOfKindOneOrFour())
        return {};
    if (part.IsAssemblyOfKindTwoOrThree())
        return part.AssemblyParent->UnsaturationLocantSets(name);
    if (IsBenzeneRing(part))
        return {LocantsOfPairList("\1\xFF\3\xFF\5"), {}};
    if (part.Kind == PolycycleKind::SpiroOfNonFused && !IsCASMode())
        return {LocantsOfPairList(name.LocantPairs1), LocantsOfPairList(name.LocantPairs2)};
    const TUnsaturationTexts texts = UnsaturationLocants(part, name);
    return {LocantsOfPairList(texts.Doubles), LocantsOfPairList(texts.Triples)};
}

} // namespace

bool TLowerLocantSet::operator()(const TMarkedLocants& a, const TMarkedLocants& b) const
{
    return IsLowerOrLonger(a, b);
}

bool TLowerLocantSet::operator()(const TDoubleLocants& a, const TDoubleLocants& b) const
{
    if (a.Count() != b.Count() || a.IsLowerSet(b) || b.IsLowerSet(a))
        return IsLowerOrLonger(a, b);
    // 1(6),3 against 1,3(8).
    return !a.Equals(b) && a.BuildText() < b.BuildText();
}

TDoubleLocants LocantsOfPairList(std::string_view list)
{
    TDoubleLocants locants;
    while (!list.empty()) {
        const std::size_t end = std::min(list.find(TIUPACItem::PairSeparator, 1), list.size());
        locants.Add(LocantOfPairToken(list.substr(0, end)));
        list.remove_prefix(std::min(end + 1, list.size()));
    }
    return locants;
}

TDoubleLocants UnsaturationLocantSet(const TPolyCycleMolecule& part, const TIUPACItem& name)
{
    TAssemblyUnsaturation bonds = MultipleBondLocants(part, name);
    bonds.Double.AddAll(bonds.Triple);
    return std::move(bonds.Double);
}

TDoubleLocants DoubleBondOnlyLocantSet(const TPolyCycleMolecule& part, const TIUPACItem& name)
{
    return MultipleBondLocants(part, name).Double;
}

TDoubleLocants AssemblyJunctionLocants(const TPolyCycleMolecule& part, const TIUPACItem&)
{
    TDoubleLocants locants;
    if (part.AssemblyParent) {
        for (const TAnsBond& bond : *part.AssemblyParent) {
            locants.Add({bond.LeftLocant, std::nullopt});
            locants.Add({bond.RightLocant, std::nullopt});
        }
    }
    return locants;
}

TDoubleLocants HydroPrefixLocants(const TPolyCycleMolecule&, const TIUPACItem& name)
{
    TDoubleLocants locants;
    if (name.Numbered)
        for (const std::string_view token : SplitLocantTokens(name.ThirdList))
            locants.Add({TMarkedLocant::CreateFromToken(token), std::nullopt});
    return locants;
}

TDoubleLocants LowestLocantsOfNames(TNameLocantsBuilder builder, TIUPACItemCollection& names,
                                    const TPolyCycleMolecule& part)
{
    return KeepLowestSet(names, [&](const TIUPACItem& name) { return builder(part, name); });
}

TMarkedLocants KeepLowestLocants(TIUPACItemCollection& names,
                                 const std::function<TMarkedLocants(const TIUPACItem&)>& builder)
{
    return KeepLowestSet(names, builder);
}

std::pair<TMarkedLocant, TMarkedLocant> LowestLocantPair(const TIUPACItemCollection& names, int a, int b)
{
    std::optional<std::pair<TMarkedLocant, TMarkedLocant>> best;
    for (const TIUPACItem& name : names) {
        const TMarkedLocant first = name.MarkedLocantOfAtom(a);
        const TMarkedLocant second = name.MarkedLocantOfAtom(b);
        if (!best || first.IsLower(best->first) || (first.Equals(best->first) && second.IsLower(best->second)))
            best.emplace(first, second);
    }
    return best.value_or(std::pair<TMarkedLocant, TMarkedLocant>());
}

} // namespace qor::naming
