#include "molecule/molfile/Descriptors.h"

#include "lib/core/Strings.h"
#include "molecule/molfile/MolLines.h"
#include "molecule/streams/ListStream.h"

#include <algorithm>

namespace qor::molecule {
namespace {

constexpr int DescriptorListDelta = 10;
constexpr std::size_t MaxTextLength = 255;

} // namespace

std::optional<OneDes> OneDes::ReadFromText(TLineReader& reader)
{
    std::optional<std::string_view> name;
    while (!name && !reader.AtEnd()) {
        const std::string_view line = reader.ReadLine();
        if (line.starts_with(SDRecordEnd))
            return std::nullopt;
        name = ParseDataHeader(line);
    }
    if (reader.AtEnd())
        return std::nullopt;

    OneDes item{std::string(name->substr(0, MaxTextLength))};
    // The end mark is left for the next call, which would otherwise go on into the next record.
    while (!reader.PeekLine().starts_with(SDRecordEnd)) {
        const std::string_view line = core::TrimView(reader.ReadLine());
        if (line.empty())
            break;
        item.Value += line;
    }
    return item;
}

OneDes OneDes::CreateFromStream(core::TBaseStream& stream)
{
    return {stream.ReadShortString(), stream.ReadShortString()};
}

void OneDes::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteShortString(Name.substr(0, MaxTextLength));
    stream.WriteShortString(Value.substr(0, MaxTextLength));
}

AllDes::AllDes(TLineReader& reader)
{
    while (std::optional<OneDes> item = OneDes::ReadFromText(reader))
        Add(std::move(*item));
    std::erase_if(m_items, [](const OneDes& item) { return item.Name.empty() || item.Value.empty(); });
}

AllDes AllDes::CreateFromStream(core::TBaseStream& stream)
{
    AllDes items;
    ReadSortedList(stream, [&] { items.Add(OneDes::CreateFromStream(stream)); });
    return items;
}

void AllDes::WriteTo(core::TBaseStream& stream) const
{
    WriteSortedList(stream, Count(), DescriptorListDelta, [&](int index) { m_items[index].WriteTo(stream); });
}

bool AllDes::Add(OneDes item)
{
    if (Find(item.Name))
        return false;
    const auto place = std::ranges::lower_bound(m_items, item.Name, {}, &OneDes::Name);
    m_items.insert(place, std::move(item));
    return true;
}

const OneDes* AllDes::Find(std::string_view name) const
{
    const auto place = std::ranges::partition_point(m_items, [name](const OneDes& item) { return item.Name < name; });
    return place != m_items.end() && place->Name == name ? &*place : nullptr;
}

} // namespace qor::molecule
