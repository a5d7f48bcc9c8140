#pragma once

#include "lib/window/Application.h"
#include "platform/gui/Window.h"

namespace qor::controls {

/// Null in a module without an application object, and until that has a main window.
inline window::TWindowsObject* ApplicationMainWindow()
{
    return window::OWLApplication() ? window::OWLApplication()->GetMainWindow() : nullptr;
}

inline bool IsMainWindowActive()
{
    const gui::TControl* mainWindow = ApplicationMainWindow();
    return mainWindow && mainWindow->HandleAllocated() && mainWindow->ExistingHandle() == gui::GetActiveWindow();
}

} // namespace qor::controls
