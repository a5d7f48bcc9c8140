#include "tips/DidYouKnowColl.h"

#include "lib/core/Stream.h"

#include <algorithm>
#include <climits>

namespace qor::tips {

TDidYouKnowColl TDidYouKnowColl::CreateFromStream(core::TBaseStream& stream)
{
    TDidYouKnowColl captions;
    stream.BeginLoadAnyVersion();
    for (int left = stream.ReadInteger(); left > 0 && stream.IsOk(); --left) {
        stream.BeginLoadAnyVersion();
        std::string caption = stream.ReadString();
        const int id = stream.ReadInteger();
        captions.Ids.emplace(std::move(caption), id);
        captions.m_lastId = std::max(captions.m_lastId, std::min(id, INT_MAX / 2));
        stream.EndLoad();
    }
    stream.EndLoad();
    return captions;
}

void TDidYouKnowColl::WriteTo(core::TBaseStream& stream) const
{
    stream.BeginStore(0);
    stream.WriteInteger(static_cast<int>(Ids.size()));
    for (const auto& [caption, id] : Ids) {
        stream.BeginStore(0);
        stream.WriteString(caption);
        stream.WriteInteger(id);
        stream.EndStore();
    }
    stream.EndStore();
}

int TDidYouKnowColl::AddOrFind(const std::string& caption)
{
    const auto [entry, isNew] = Ids.try_emplace(caption);
    if (isNew)
        entry->second = ++m_lastId;
    return entry->second;
}

std::string TDidYouKnowColl::CaptionOf(int id) const
{
    const auto entry = std::ranges::find_if(Ids, [id](const auto& other) { return other.second == id; });
    return entry != Ids.end() ? entry->first : std::string();
}

} // namespace qor::tips
