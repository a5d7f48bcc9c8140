#include "naming/assembly/LocantSet.h"

#include "naming/assembly/TextBuffer.h"
#include "naming/tables/RecordStream.h"

namespace qor::naming {

namespace {

/// `onLocant` learns where in the text each locant went.
template <class Set, class OnLocant>
std::string JoinLocants(const Set& locants, bool withMarks, bool colonPairs, OnLocant onLocant)
{
    std::string text;
    for (int index = 0; index < locants.Count(); ++index) {
        const std::string own = locants[index].Text(withMarks);
        if (own.empty())
            continue;
        if (!text.empty())
            text += colonPairs && index % 2 == 0 ? ':' : ',';
        onLocant(locants[index], TNamePart{static_cast<int>(text.size()) + 1, static_cast<int>(own.size())});
        text += own;
    }
    return text;
}

template <class Set>
Set PlainSet()
{
    Set locants;
    locants.UseMarks = false;
    locants.Duplicates = false;
    return locants;
}

} // namespace

TMarkedLocants TMarkedLocants::CreateFromTokens(std::string_view text)
{
    auto locants = PlainSet<TMarkedLocants>();
    for (const std::string_view token : SplitLocantTokens(text))
        locants.Add(TMarkedLocant::CreateFromToken(token));
    return locants;
}

TMarkedLocants TMarkedLocants::CreateFromStream(core::TBaseStream& stream)
{
    TMarkedLocants locants;
    for (const TMarkedLocant& locant : ReadRecords<TMarkedLocant>(stream))
        locants.PushLast(locant);
    locants.Duplicates = stream.ReadBoolean();
    return locants;
}

void TMarkedLocants::WriteTo(core::TBaseStream& stream) const
{
    constexpr int growth = 2;
    WriteRecords(stream, std::vector(begin(), end()), growth);
    stream.WriteBoolean(Duplicates);
}

bool TMarkedLocants::IsHigherFromEnd(const TMarkedLocants& other) const
{
    if (Count() != other.Count())
        return false;
    for (int index = Count() - 1; index >= 0; --index) {
        if (!(*this)[index].Equals(other[index]))
            return other[index].IsLower((*this)[index]);
    }
    return false;
}

const TMarkedLocant* TMarkedLocants::LocantOfAtom(int atom) const
{
    const auto found = std::ranges::find(*this, atom, &TMarkedLocant::Atom);
    return found == end() ? nullptr : &*found;
}

std::string TMarkedLocants::BuildText(bool withMarks, bool colonPairs, int start, TProtocolItems* protocol) const
{
    return JoinLocants(*this, withMarks, colonPairs, [&](const TMarkedLocant& locant, TNamePart place) {
        if (!protocol || locant.Atom == 0)
            return;
        TProtocolItem& item = protocol->Add();
        item.AddAtom(locant.Atom);
        item.AddPart(start + place.Start, place.Length);
    });
}

void TMarkedLocants::BuildTextInto(TTextBuffer& buffer, bool withMarks, bool colonPairs) const
{
    buffer.AppendText(BuildText(withMarks, colonPairs, buffer.Length(), buffer.Protocol()));
}

TDoubleLocants TDoubleLocants::CreateFromTokens(std::string_view text)
{
    auto locants = PlainSet<TDoubleLocants>();
    for (const std::string_view token : SplitLocantTokens(text)) {
        if (const TDoubleLocant locant = TDoubleLocant::CreateFromText(token); locant.First)
            locants.Add(locant);
    }
    return locants;
}

int TDoubleLocants::PairCount() const
{
    return static_cast<int>(
        std::ranges::count_if(*this, [](const TDoubleLocant& own) { return own.Second.has_value(); }));
}

const TMarkedLocant* TDoubleLocants::FirstOfPairWithSecond(const TMarkedLocant& second) const
{
    for (const TDoubleLocant& own : *this) {
        if (own.First && own.Second && own.Second->Equals(second))
            return &*own.First;
    }
    return nullptr;
}

bool TDoubleLocants::IsLowerSet(const TDoubleLocants& other) const
{
    if (IsEmpty())
        return false;
    return PairCount() != other.PairCount() ? PairCount() < other.PairCount() : IsLowerAtFirstDifference(other);
}

std::string TDoubleLocants::BuildText(bool withMarks, bool colonPairs) const
{
    return JoinLocants(*this, withMarks, colonPairs, [](const TDoubleLocant&, TNamePart) {});
}

void TSuperLocants::Add(TMarkedLocants locants)
{
    const auto place =
        std::ranges::find_if(m_sets, [&](const TMarkedLocants& own) { return !own.IsLowerSet(locants); });
    m_sets.insert(place, std::move(locants));
}

} // namespace qor::naming
