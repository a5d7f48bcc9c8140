#include "panels/properties/MolStylePage.h"

#include "controls/Messages.h"
#include "controls/panels/PanelMessages.h"
#include "document/editing/ViewPref.h"
#include "molecule/Options.h"
#include "panels/properties/StyleFields.h"
#include "panels/res/Properties.rh"

#include <bit>

namespace qor::panels {

using chemobjects::AllLabelParts;
using chemobjects::LabelPartCount;
using molecule::TOptionScope;

void TMolStylePage::ShowValues()
{
    const TOptionScope busy(m_busy, true);
    m_shown = true;
    for (TLengthField* length : Lengths())
        length->Edit.ChangeUnit(document::ViewPref().Units);
    Show();
}

void TMolStylePage::StoreValues()
{
    if (!m_shown || m_busy || IsDestroying() || OwnerDialog->IsDestroying())
        return;
    const TOptionScope busy(m_busy, true);
    Store();
}

void TMolStylePage::UnitsChanged()
{
    if (m_shown && Lengths().front()->Edit.Unit() != document::ViewPref().Units) {
        StoreValues();
        ShowValues();
    }
}

void TMolStylePage::SelectionChanged(int id)
{
    // A box reports a choice before its field shows it.
    if (auto* box = dynamic_cast<window::TOWLComboBox*>(ChildById(id)); box && box->ItemIndex() >= 0)
        box->SetItemIndex(box->ItemIndex());
    StoreValues();
}

void TMolStylePage::Dispatch(gui::TMessage& message)
{
    if (message.Msg == controls::WM_VALUEEDITED)
        StoreValues();
    else
        TGrPanelSubDlg::Dispatch(message);
}

void TMolStylePage::ShowItem(int id, bool shown)
{
    for (const int item : {id, id + LABEL_OFFSET})
        ShowDlgItem(item, shown);
}

TPartSelector::TPartSelector(TMolStylePage* page, int id, const system::TResourceId& toolBar)
    : TToolsControl(page, id, toolBar), m_page(*page)
{}

std::optional<int> TPartSelector::SinglePart() const
{
    return std::has_single_bit(m_parts) ? std::optional(std::countr_zero(m_parts)) : std::nullopt;
}

void TPartSelector::SetParts(unsigned parts)
{
    m_parts = parts != 0 ? parts : AllLabelParts;
    CheckTools();
    m_page.ShowValues();
}

void TPartSelector::InitWindow()
{
    TToolsControl::InitWindow();
    CheckTools();
}

void TPartSelector::ToolClicked(int command)
{
    const unsigned part = 1U << (command % controls::UncheckCommandOffset - CM_FIRST_PART);
    m_page.StoreValues();
    SetParts(gui::GetShiftState().Shift ? m_parts ^ part : part);
}

void TPartSelector::CheckTools()
{
    for (int part = 0; part < LabelPartCount; ++part)
        ToolBar.CheckTool(CM_FIRST_PART + part, (m_parts >> part & 1) != 0);
}

} // namespace qor::panels
