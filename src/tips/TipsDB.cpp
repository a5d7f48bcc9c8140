#include "tips/TipsDB.h"

#include "lib/core/MemStream.h"
#include "platform/system/File.h"

#include <algorithm>
#include <random>

namespace qor::tips {

namespace {

/// In the version byte of the file.
constexpr std::uint8_t HasCaptions = 1;

} // namespace

std::optional<TTipsDB> TTipsDB::CreateFromBytes(std::string_view bytes)
{
    core::TFixedMemStream stream(bytes);
    TTipsDB database;
    database.ReadFrom(stream);
    return stream.IsOk() ? std::optional(std::move(database)) : std::nullopt;
}

std::optional<TTipsDB> TTipsDB::CreateFromFile(const std::string& fileName)
{
    auto database = CreateFromBytes(system::ReadWholeFile(fileName).value_or(""));
    if (database)
        database->FileName = fileName;
    return database;
}

void TTipsDB::ReadFrom(core::TBaseStream& stream)
{
    const bool hasCaptions = (stream.BeginLoad() & HasCaptions) != 0;
    std::vector<TTip> tips;
    for (int left = stream.ReadInteger(); left > 0 && stream.IsOk(); --left) {
        stream.BeginLoadAnyVersion();
        TTip& tip = tips.emplace_back();
        tip.Rtf = stream.ReadBytes(std::max(stream.ReadInteger(), 0));
        tip.CaptionId = hasCaptions ? stream.ReadInteger() : NoCaption;
        stream.EndLoad();
    }
    if (hasCaptions)
        Captions = TDidYouKnowColl::CreateFromStream(stream);
    stream.EndLoad();
    if (!tips.empty())
        m_tips = std::move(tips);
}

void TTipsDB::WriteTo(core::TBaseStream& stream) const
{
    stream.BeginStore(HasCaptions);
    stream.WriteInteger(Count());
    for (const TTip& tip : m_tips) {
        stream.BeginStore(0);
        stream.WriteInteger(static_cast<int>(tip.Rtf.size()));
        stream.WriteBytes(tip.Rtf);
        stream.WriteInteger(tip.CaptionId);
        stream.EndStore();
    }
    Captions.WriteTo(stream);
    stream.EndStore();
}

bool TTipsDB::SaveAs(const std::string& fileName)
{
    PruneCaptions();
    core::TMemStream stream;
    WriteTo(stream);
    if (!stream.IsOk() || !system::WriteWholeFile(fileName, stream.Bytes()))
        return false;
    FileName = fileName;
    Modified = false;
    return true;
}

void TTipsDB::PruneCaptions()
{
    std::erase_if(Captions.Ids, [this](const auto& caption) {
        return std::ranges::find(m_tips, caption.second, &TTip::CaptionId) == m_tips.end();
    });
}

void TTipsDB::AddNewTip()
{
    m_tips.emplace(m_tips.begin() + ++CurrentIndex);
    Modified = true;
}

void TTipsDB::DeleteCurrentTip()
{
    m_tips.erase(m_tips.begin() + CurrentIndex);
    CurrentIndex = std::max(CurrentIndex - 1, 0);
    if (m_tips.empty())
        m_tips.emplace_back();
    Modified = true;
}

int TTipsDB::PickTipOfTheDay()
{
    static std::minstd_rand random(std::random_device{}());
    const int least = std::ranges::min_element(m_tips, {}, &TTip::ShownCount)->ShownCount;
    std::vector<int> candidates;
    for (int index = 0; index < Count(); ++index)
        if (m_tips[index].ShownCount == least)
            candidates.push_back(index);

    const int picked = candidates[random() % candidates.size()];
    ++m_tips[picked].ShownCount;
    return picked;
}

} // namespace qor::tips
