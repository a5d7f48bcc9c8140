#include "panels/dialogs/ManualNumDialog.h"

#include "controls/values/UnitValueEdits.h"
#include "lib/core/Numbers.h"
#include "lib/core/ResourceStrings.h"
#include "lib/window/controls/TextControls.h"
#include "panels/res/Dialogs.rh"

namespace qor::panels {

using namespace controls;
using namespace window;
using editor::TManualNumOptions;
using graphics::TNumberStyle;

namespace {

constexpr int MaxTextLength = 50;
constexpr int FirstStyle = static_cast<int>(TNumberStyle::Decimal);

} // namespace

TManualNumDialog::TManualNumDialog(gui::TComponent* owner, TManualNumOptions& options)
    : TGrBaseDialog(owner, IDD_MANUAL_NUMBERING), m_options(options), m_style(*BindComboBox(this, IDC_NUMBER_STYLE)),
      m_start(gui::Make<TMultiSystemDigitalEdit>(this, IDC_START_AT, 1, TManualNumOptions::MaxNumber, true))
{
    HelpContext = TOPIC_MANUAL_NUMBERING;
    BindEdit(this, IDC_TEXT_BEFORE, MaxTextLength);
    BindEdit(this, IDC_TEXT_AFTER, MaxTextLength);
    for (int id = IDS_FIRST_NUMBER_STYLE; id <= IDS_LAST_NUMBER_STYLE; ++id)
        m_style.AddString(core::LoadStringRes(id));
}

const THandlerTable& TManualNumDialog::Handlers() const
{
    static const THandlerTable table{
        TGrBaseDialog::Handlers(), {{WM_VALUEEDITED, [](TManualNumDialog& self) { self.m_start.AcceptTypedText(); }}}};
    return table;
}

TNumberStyle TManualNumDialog::ChosenStyle() const
{
    return static_cast<TNumberStyle>(FirstStyle + std::max(m_style.ItemIndex(), 0));
}

void TManualNumDialog::SelectionChanged(int id)
{
    if (id == IDC_NUMBER_STYLE)
        m_start.SetStyle(ChosenStyle());
}

void TManualNumDialog::TransferData(TTransfer direction)
{
    if (direction == TTransfer::FromControls) {
        m_start.AcceptTypedText();
        m_options = {.TextBefore = GetDlgItemText(IDC_TEXT_BEFORE),
                     .TextAfter = GetDlgItemText(IDC_TEXT_AFTER),
                     .Style = ChosenStyle(),
                     .Number = core::TrueRound(m_start.GetValue())};
    } else if (direction == TTransfer::ToControls) {
        SetDlgItemText(IDC_TEXT_BEFORE, m_options.TextBefore);
        SetDlgItemText(IDC_TEXT_AFTER, m_options.TextAfter);
        m_style.SetItemIndex(static_cast<int>(m_options.Style) - FirstStyle);
        m_start.SetStyle(m_options.Style);
        m_start.SetValue(static_cast<float>(m_options.Number));
    }
}

} // namespace qor::panels
