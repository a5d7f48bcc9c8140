#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace qor::controls {

/// A list of paths that all programs of the suite share, the newest first.
struct THistory
{
    std::string_view Name;
    std::size_t Limit = 0;
};

inline constexpr THistory FolderHistory{"Last Folders", 32}, FileHistory{"Last Files", 128};

std::vector<std::string> ReadHistoryList(std::string_view name);
void WriteHistoryList(std::string_view name, const std::vector<std::string>& entries);

/// Puts the entry first, or moves it there.
void AddToHistory(const THistory& history, const std::string& entry);

} // namespace qor::controls
