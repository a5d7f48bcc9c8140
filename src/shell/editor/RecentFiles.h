#pragma once

#include <optional>
#include <string>
#include <vector>

namespace qor::shell {

/// The documents that were closed last, the latest first.
class TRecentFiles
{
public:
    static constexpr std::size_t MaxCount = 10;

    const std::vector<std::string>& Names() const { return m_names; }

    void Add(const std::string& fileName);
    void Remove(const std::string& fileName);
    /// Takes an entry out of the list.
    std::optional<std::string> Take(int index);

    void LoadFromSettings();
    void SaveToSettings() const;

private:
    std::vector<std::string> m_names;
};

} // namespace qor::shell
