#pragma once

namespace qor::editor {

class TToolTable;

/// Adds a row for every mode of structure mode, and the picker of the template window.
void AddModes(TToolTable& table);

} // namespace qor::editor
