#include "naming/atoms/AtomInfo.h"

#include <algorithm>
#include <tuple>

namespace qor::naming {

namespace {

bool IsInSet(const TAtomInfo& position, TAtomClasses classes)
{
    return std::ranges::find(classes, position.Class) != classes.end();
}

std::string CodedLocant(const TAtomInfo& position)
{
    std::string code(1, static_cast<char>(position.Locant));
    if (position.Letter != NoLocantLetter || position.Primes > 0)
        code += position.Letter;
    if (position.Primes > 0)
        code += static_cast<char>(position.Primes);
    return code;
}

} // namespace

bool HasUnflaggedHetero(std::span<const TAtomInfo> positions)
{
    return std::ranges::any_of(positions,
                               [](const TAtomInfo& position) { return IsHeteroPosition(position) && !position.Flag; });
}

TSortAtomsInfo::TSortAtomsInfo(std::span<const TAtomInfo> positions, bool lettersLast) : m_lettersLast(lettersLast)
{
    m_positions.reserve(positions.size());
    for (const TAtomInfo& position : positions)
        Add(position);
}

void TSortAtomsInfo::Add(const TAtomInfo& position)
{
    const auto place =
        std::ranges::partition_point(m_positions, [&](const TAtomInfo& other) { return Compare(other, position) < 0; });
    m_positions.insert(place, position);
}

int TSortAtomsInfo::Compare(const TAtomInfo& a, const TAtomInfo& b) const
{
    const auto key = [this](const TAtomInfo& position) {
        return std::tuple(m_lettersLast && position.Letter != NoLocantLetter, position.Locant,
                          static_cast<unsigned char>(position.Letter), position.Primes);
    };
    const auto order = key(a) <=> key(b);
    return (order > 0) - (order < 0);
}

bool TSortAtomsInfo::IsLowerThan(const TSortAtomsInfo& other) const
{
    for (int index = 0; index < std::min(Count(), other.Count()); ++index)
        if (const int order = Compare(m_positions[index], other[index]); order != 0)
            return order < 0;
    return other.Count() < Count();
}

bool TSortAtomsInfo::IsEqualTo(const TSortAtomsInfo& other) const
{
    return std::ranges::equal(m_positions, other.m_positions,
                              [this](const TAtomInfo& a, const TAtomInfo& b) { return Compare(a, b) == 0; });
}

std::string TSortAtomsInfo::HeteroLocantCodes() const
{
    std::string codes;
    for (const TAtomInfo& position : m_positions)
        if (IsHeteroPosition(position))
            codes += static_cast<char>(position.Locant);
    return codes;
}

std::string TSortAtomsInfo::CodedLocantsOfSet(TAtomClasses classes) const
{
    std::string codes;
    for (const TAtomInfo& position : m_positions)
        if (IsInSet(position, classes))
            codes += (codes.empty() ? "" : ",") + CodedLocant(position);
    return codes;
}

bool TSortAtomsInfo::HasPositionInSet(TAtomClasses classes) const
{
    return std::ranges::any_of(m_positions, [&](const TAtomInfo& position) { return IsInSet(position, classes); });
}

} // namespace qor::naming
