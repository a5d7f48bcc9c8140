#include "controls/pickers/PanelCombos.h"

#include "controls/panels/PanelMessages.h"

namespace qor::controls {

using namespace gui;
using namespace window;

void TPnlComboBox::SetText(std::string_view text)
{
    TOWLComboBox::SetText(text);
    Select(0, 0);
}

void TPnlComboBox::ShowingChanged()
{
    TOWLComboBox::ShowingChanged();
    if (!Focused())
        Select(0, 0);
}

const THandlerTable& TPnlExtComboBox::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TPnlComboBox::Handlers(), {
        {WM_KILLFOCUS, &TPnlExtComboBox::WMKillFocus},
        {WM_TAKETYPEDTEXT, &TPnlExtComboBox::TakeOverIfModified},
    }};
    // clang-format on
    return table;
}

void TPnlExtComboBox::SetText(std::string_view text)
{
    TPnlComboBox::SetText(std::string(text));
    m_lastGoodText = Text();
}

void TPnlExtComboBox::Change()
{
    m_modified = true;
    TPnlComboBox::Change();
}

void TPnlExtComboBox::WMKillFocus(TMessage& message)
{
    TakeOverIfModified();
    DefaultMessage(message);
}

void TPnlExtComboBox::TakeOverIfModified()
{
    if (m_modified)
        AcceptTypedText();
}

void TPnlExtComboBox::AcceptTypedText()
{
    const std::string typed = GetText();
    const std::string text = AcceptText(typed) ? FormatText(typed) : m_lastGoodText.value_or("");
    const bool changed = text != m_lastGoodText.value_or("");
    SetText(text);
    if (changed)
        NotifyIfModified();
    m_modified = false;
}

void TPnlExtComboBox::NotifyIfModified()
{
    if (std::exchange(m_modified, false))
        SendNotification(*this, NotifySelected);
}

} // namespace qor::controls
