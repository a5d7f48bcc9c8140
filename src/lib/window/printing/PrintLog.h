#pragma once

#include "lib/core/Paths.h"
#include "platform/system/Folders.h"

namespace qor::window {

/// The file that tells which calls of the last failed print job went wrong.
inline std::string PrintLogName()
{
    return core::AddBackslash(system::StateFolder()) + "QorPrn.Err";
}

} // namespace qor::window
