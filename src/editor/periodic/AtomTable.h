#pragma once

#include "controls/dialogs/BaseDialogs.h"

#include <optional>

namespace qor::editor {

/// The periodic table: a click on an element ends the dialog.
class TAtomTable : public controls::TBaseDialog
{
public:
    explicit TAtomTable(gui::TComponent* owner);

    /// The index in the element table of the one that was clicked.
    std::optional<int> Chosen() const { return m_chosen; }

private:
    std::optional<int> m_chosen;
};

/// Nothing when the user cancels.
std::optional<int> RunPeriodicTable(gui::TComponent* owner);

} // namespace qor::editor
