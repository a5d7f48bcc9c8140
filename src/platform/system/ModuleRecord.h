#pragma once

#include "platform/system/Exports.h"

#include <span>
#include <string>

namespace qor::system {

/// What stands behind an HMODULE; private to this library.
struct TModule
{
    std::string FileName;
    void* Library = nullptr; ///< set once LoadLibrary has opened it
    std::span<const TOrdinalExport> Ordinals;
    std::span<const TResourceTable* const> Resources;
};

} // namespace qor::system
