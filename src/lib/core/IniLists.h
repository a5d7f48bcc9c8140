#pragma once

#include <span>
#include <string_view>

// Lists of integers, separated by commas, in the suite's settings. An empty section or key names no list.
namespace qor::core {

/// Gives the number of items, at most as many as there are values. An item that is no number leaves its value as it
/// was, and a blank one all those from there on. Several commas in a row count as one.
int ReadIniIntList(std::string_view section, std::string_view key, std::span<int> values);

void WriteIniIntList(std::string_view section, std::string_view key, std::span<const int> values);

} // namespace qor::core
