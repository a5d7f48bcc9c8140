#include "shell/editor/RecentFiles.h"

#include "lib/core/AppSettings.h"
#include "platform/system/Registry.h"

#include <algorithm>

namespace qor::shell {

namespace {

constexpr std::string_view CountKey = "DocCount";

std::string EntryKey(std::size_t index)
{
    return "LastDoc" + std::to_string(index);
}

} // namespace

void TRecentFiles::Add(const std::string& fileName)
{
    Remove(fileName);
    m_names.insert(m_names.begin(), fileName);
    if (m_names.size() > MaxCount)
        m_names.resize(MaxCount);
}

void TRecentFiles::Remove(const std::string& fileName)
{
    std::erase(m_names, fileName);
}

std::optional<std::string> TRecentFiles::Take(int index)
{
    if (index < 0 || index >= std::ssize(m_names))
        return std::nullopt;
    std::string name = std::move(m_names[index]);
    m_names.erase(m_names.begin() + index);
    return name;
}

void TRecentFiles::LoadFromSettings()
{
    m_names.clear();
    const int count = std::min<int>(core::ReadSettingInt(CountKey, 0), MaxCount);
    for (int index = 0; index < count; ++index) {
        std::string name = core::ReadSettingStringApp(EntryKey(index), {});
        if (!name.empty() && std::ranges::count(m_names, name) == 0)
            m_names.push_back(std::move(name));
    }
}

void TRecentFiles::SaveToSettings() const
{
    const system::TRegistryBatch batch;
    core::WriteSettingInt(CountKey, static_cast<int>(m_names.size()));
    for (std::size_t index = 0; index < m_names.size(); ++index)
        core::WriteSettingStringApp(EntryKey(index), m_names[index]);
}

} // namespace qor::shell
