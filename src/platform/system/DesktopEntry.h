#pragma once

#include <string>
#include <string_view>

namespace qor::system {

/// A path as one argument of a desktop entry's Exec line.
std::string QuoteForDesktopEntry(std::string_view path);

} // namespace qor::system
