#pragma once

#include "platform/gui/Screen.h"

namespace qor::window {

/// Shows the wait cursor for a scope.
class TWaitCursor
{
public:
    TWaitCursor() = default;
    TWaitCursor(const TWaitCursor&) = delete;
    TWaitCursor& operator=(const TWaitCursor&) = delete;
    ~TWaitCursor() { gui::SetCursor(m_previous ? m_previous : gui::IDC_ARROW); }

private:
    gui::HCURSOR m_previous = gui::SetCursor(gui::IDC_WAIT);
};

} // namespace qor::window
