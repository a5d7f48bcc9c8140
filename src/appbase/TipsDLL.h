#pragma once

#include "platform/gui/Types.h"
#include "platform/system/Module.h"

namespace qor::appbase {

/// The library that shows the tip of the day.
class TTipsDLL
{
public:
    static bool Exists();

    /// Throws EFail when the library is missing.
    TTipsDLL();

    /// The user may change `showAtStartUp`. False when the tips could not be shown.
    bool ShowTipsFile(gui::HWND owner, const std::string& fileName, bool& showAtStartUp) const;

private:
    system::TLibrary m_library;
};

} // namespace qor::appbase
