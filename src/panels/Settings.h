#pragma once

#include <string_view>

namespace qor::panels {

/// Where the bars and fields of structure mode keep their state.
inline constexpr std::string_view StructureSection = "MOLEDIT";

} // namespace qor::panels
