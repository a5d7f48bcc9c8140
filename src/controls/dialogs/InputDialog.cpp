#include "controls/dialogs/InputDialog.h"

#include "platform/gui/TextControls.h"

namespace qor::controls {
namespace {

constexpr int InputDialogResource = 32514;

} // namespace

TInputDialog::TInputDialog(gui::TComponent* parent, std::string_view caption, std::string_view prompt,
                           std::string& buffer, int bufferSize)
    : TBaseDialog(parent, InputDialogResource), m_buffer(buffer), m_maxLength(std::max(bufferSize - 1, 0))
{
    SetText(caption);
    SetDlgItemText(IdPrompt, prompt);
    SetDlgItemText(IdInput, buffer);
    DlgItem<gui::TEdit>(IdInput).SetMaxLength(m_maxLength);
}

bool TInputDialog::CanClose()
{
    if (!TBaseDialog::CanClose())
        return false;
    m_buffer = GetDlgItemText(IdInput).substr(0, m_maxLength);
    return true;
}

} // namespace qor::controls
