#include "naming/atoms/HeterosInfo.h"

#include "naming/atoms/Seniority.h"
#include "naming/atoms/Valence.h"
#include "naming/state/Preferences.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"

#include <algorithm>

namespace qor::naming {

namespace {

constexpr int BenzoAtoms = 4;
constexpr int LargestHantzschWidmanRing = 10;

/// Neighbouring positions that share one prefix.
using TRun = std::span<const TAtomInfo>;

std::vector<TRun> SplitIntoRuns(const THeterosInfo& heteros, bool splitOnium)
{
    std::vector<TRun> runs;
    for (auto first = heteros.begin(); first != heteros.end();) {
        const auto last = std::find_if(first, heteros.end(), [&](const TAtomInfo& position) {
            return position.Element != first->Element || (splitOnium && position.Onium != first->Onium);
        });
        runs.emplace_back(first, last);
        first = last;
    }
    return runs;
}

int Length(TRun run)
{
    return static_cast<int>(run.size());
}

/// Whether a ring of nearly all heteroatoms can still be put together in several ways.
bool RunsNeedLocants(const std::vector<TRun>& runs, int ringSize)
{
    return runs.size() > 2 ||
           std::ranges::any_of(runs, [&](TRun run) { return Length(run) != 1 && Length(run) < ringSize - 1; });
}

bool NeedsLambda(const TAtomInfo& position)
{
    return position.Valence != NamingValence(position.Element);
}

std::string LambdaMark(const TAtomInfo& position)
{
    return NeedsLambda(position) ? "${l}^{" + std::to_string(position.Valence) + "}" : std::string();
}

std::string Locant(const TAtomInfo& position, int placeholder = NoPlaceholder)
{
    std::string text = std::to_string(position.Locant);
    if (position.Letter != NoLocantLetter)
        text += position.Letter;
    if (placeholder >= 0)
        text += NumberPlaceholder(placeholder);
    return text;
}

void AppendItem(std::string& list, const std::string& item)
{
    if (!list.empty())
        list += ',';
    list += item;
}

bool ElidesBefore(std::string_view stem, std::string_view prefix, int count, int heteroRingSize)
{
    const bool small = heteroRingSize <= LargestHantzschWidmanRing;
    if (count > 1)
        return small && stem.ends_with('a') && (prefix.starts_with('a') || prefix.starts_with('o'));
    return EndsWithVowel(stem) && StartsWithVowel(prefix) && (!IsCASMode() || small || stem == "benzo");
}

} // namespace

THeterosInfo::THeterosInfo(std::span<const TAtomInfo> positions, THeteroOrder order) : m_order(order)
{
    for (const TAtomInfo& position : positions)
        if (IsHeteroPosition(position))
            Add(position);
}

bool THeterosInfo::Precedes(const TAtomInfo& a, const TAtomInfo& b) const
{
    if (m_order == THeteroOrder::HeteroFirst)
        return IsHeteroPosition(a) && !IsHeteroPosition(b);
    if (m_order == THeteroOrder::ParentHydride)
        return PrecedesInPrefixList(a.Element, b.Element);
    if (a.Element != b.Element)
        return HeteroAtomSeniority(a.Element) < HeteroAtomSeniority(b.Element);
    if (m_order == THeteroOrder::Seniority || m_order == THeteroOrder::SeniorityOnly)
        return false;
    if (a.Onium != b.Onium)
        return m_order == THeteroOrder::OniumLast ? b.Onium : a.Onium;
    return m_order == THeteroOrder::OniumAndValence && (IsCASMode() ? a.Valence < b.Valence : a.Valence > b.Valence);
}

int THeterosInfo::Compare(const TAtomInfo& a, const TAtomInfo& b) const
{
    if (Precedes(a, b))
        return -1;
    if (Precedes(b, a))
        return 1;
    return m_order == THeteroOrder::SeniorityOnly ? 0 : TSortAtomsInfo::Compare(a, b);
}

std::string THeterosInfo::HantzschWidmanPrefixes(int ringSize, std::string& stem, bool withLambda) const
{
    const int heteroRingSize = stem == "benzo" ? ringSize - BenzoAtoms : ringSize;
    const std::vector<TRun> runs = SplitIntoRuns(*this, false);
    for (const TRun& run : runs) {
        const std::string prefix = HantzschWidmanPrefix(run.front().Element, ringSize, &run == &runs.back());
        stem += MultiplyingPrefix(Length(run));
        if (ElidesBefore(stem, prefix, Length(run), heteroRingSize))
            stem = ElideFinalLetter(stem);
        stem += prefix;
    }

    const bool lambda = withLambda && !IsCASMode() && std::any_of(begin(), end(), NeedsLambda);
    std::string locants;
    if (lambda || Count() < ringSize - 1 || RunsNeedLocants(runs, ringSize))
        for (const TAtomInfo& position : *this)
            AppendItem(locants, Locant(position) + (lambda ? LambdaMark(position) : ""));
    return locants;
}

void THeterosInfo::ReplacementPrefixes(std::string& name, int placeholder, bool mergeAll, int ringSize) const
{
    const std::vector<TRun> runs = SplitIntoRuns(*this, true);
    const bool selfEvident = Count() == ringSize || (mergeAll && (Count() == 1 || Count() == ringSize - 1));
    const bool withLocants =
        !selfEvident || RunsNeedLocants(runs, ringSize) || std::any_of(begin(), end(), NeedsLambda);
    for (const TRun run : runs) {
        if (withLocants) {
            std::string locants;
            for (const TAtomInfo& position : run) {
                const std::string primes(placeholder >= 0 ? 0 : position.Primes, '\'');
                AppendItem(locants, Locant(position, placeholder) + primes + LambdaMark(position));
            }
            name += (name.empty() ? "" : "-") + locants + "-";
        }
        name += MultiplyingPrefix(Length(run)) + ReplacementPrefix(run.front().Element, run.front().Onium);
    }
}

std::string THeterosInfo::ElementRuns() const
{
    std::string text;
    for (const TRun run : SplitIntoRuns(*this, false))
        text += run.front().Element.Text() + static_cast<char>(Length(run));
    return text;
}

std::string THeterosInfo::OniumLocants(int& count, int placeholder) const
{
    std::string locants;
    count = 0;
    for (const TAtomInfo& position : *this)
        if (position.Onium) {
            AppendItem(locants, Locant(position, placeholder));
            ++count;
        }
    return locants;
}

std::string THeterosInfo::LambdaLocants(int placeholder) const
{
    std::string locants;
    for (const TAtomInfo& position : *this)
        if (NeedsLambda(position))
            AppendItem(locants, Locant(position, placeholder) + LambdaMark(position));
    return locants;
}

} // namespace qor::naming
