#pragma once

namespace qor::controls {

/// Fills document::ViewPref() from the settings; a program calls it once, before it makes its windows.
void LoadViewPref();
void SaveViewPref();

} // namespace qor::controls
