#pragma once

namespace qor::controls {

/// Reads `document::ViewPref()` from the settings. A program calls it once at its start.
void LoadViewPref();
void SaveViewPref();

} // namespace qor::controls
