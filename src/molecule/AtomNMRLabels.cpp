#include "molecule/AtomNMRLabels.h"

#include "molecule/streams/ListStream.h"

#include <algorithm>
#include <tuple>

namespace qor::molecule {
namespace {

constexpr int LabelListDelta = 10;

/// Without leading zeros, a longer run of digits is a larger number.
std::tuple<std::size_t, std::string_view, std::string_view> SortKeyOf(std::string_view label)
{
    label.remove_prefix(std::min(label.find_first_not_of('0'), label.size()));
    const std::size_t digits = std::min(label.find_first_not_of("0123456789"), label.size());
    return {digits, label.substr(0, digits), label.substr(digits)};
}

} // namespace

TAtomNMRLabels TAtomNMRLabels::CreateFromStream(core::TBaseStream& stream)
{
    TAtomNMRLabels labels;
    ReadSortedList(stream, [&] {
        const int atom = stream.ReadInt16();
        labels.Add(atom, stream.ReadShortString());
    });
    return labels;
}

void TAtomNMRLabels::WriteTo(core::TBaseStream& stream) const
{
    WriteSortedList(stream, Count(), LabelListDelta, [&](int index) {
        stream.WriteInt16(m_labels[index].Atom);
        stream.WriteShortString(m_labels[index].Text);
    });
}

bool TAtomNMRLabels::Add(int atom, std::string text)
{
    if (Find(atom))
        return false;
    m_labels.insert(std::ranges::lower_bound(m_labels, atom, {}, &TAtomNMRLabel::Atom), {atom, std::move(text)});
    return true;
}

const TAtomNMRLabel* TAtomNMRLabels::Find(int atom) const
{
    const auto place = std::ranges::lower_bound(m_labels, atom, {}, &TAtomNMRLabel::Atom);
    return place != m_labels.end() && place->Atom == atom ? &*place : nullptr;
}

int CompareAtomLabels(std::string_view a, std::string_view b)
{
    const auto order = SortKeyOf(a) <=> SortKeyOf(b);
    return order < 0 ? -1 : order > 0 ? 1 : 0;
}

} // namespace qor::molecule
