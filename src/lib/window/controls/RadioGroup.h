#pragma once

#include "lib/core/BaseObject.h"
#include "platform/gui/Types.h"

#include <vector>

namespace qor::gui {
class TControl;
}

namespace qor::window {

/// Radio buttons of a dialog as one choice, by position from 0. While the dialog has no window, nothing has an effect.
class TRadioGroup : public core::TBaseObject
{
public:
    explicit TRadioGroup(const gui::TControl* dialog) : m_dialog(dialog) {}
    TRadioGroup(const gui::TControl* dialog, std::vector<int> ids) : m_ids(std::move(ids)), m_dialog(dialog) {}

    /// A negative position appends.
    void AddButton(int position, int id);

    /// -1 when no button is checked.
    int GetSelection() const;
    void SetSelection(int position);
    /// False when the id is not of this group.
    bool SelectById(int id);
    void EnableButton(int position, bool enable);

private:
    int Count() const { return static_cast<int>(m_ids.size()); }
    gui::HWND ButtonAt(int position) const;

    std::vector<int> m_ids;
    const gui::TControl* m_dialog = nullptr;
};

} // namespace qor::window
