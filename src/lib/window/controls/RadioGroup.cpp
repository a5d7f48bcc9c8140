#include "lib/window/controls/RadioGroup.h"

#include "platform/gui/Control.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"

#include <algorithm>

namespace qor::window {

using namespace gui;

void TRadioGroup::AddButton(int position, int id)
{
    if (position < 0)
        position = Count();
    m_ids.resize(std::max(Count(), position + 1));
    m_ids[position] = id;
}

int TRadioGroup::GetSelection() const
{
    for (int position = 0; position < Count(); ++position) {
        if (SendMessage(ButtonAt(position), BM_GETCHECK) == BST_CHECKED)
            return position;
    }
    return -1;
}

void TRadioGroup::SetSelection(int position)
{
    if (position >= Count())
        return;
    for (int other = 0; other < Count(); ++other)
        SendMessage(ButtonAt(other), BM_SETCHECK, BST_UNCHECKED);
    SendMessage(ButtonAt(position), BM_SETCHECK, BST_CHECKED);
}

bool TRadioGroup::SelectById(int id)
{
    const auto found = std::ranges::find(m_ids, id);
    if (found == m_ids.end())
        return false;
    SetSelection(static_cast<int>(found - m_ids.begin()));
    return true;
}

void TRadioGroup::EnableButton(int position, bool enable)
{
    EnableWindow(ButtonAt(position), enable);
}

HWND TRadioGroup::ButtonAt(int position) const
{
    if (!m_dialog || position < 0 || position >= Count())
        return {};
    return GetDlgItem(m_dialog->ExistingHandle(), m_ids[position]);
}

} // namespace qor::window
