#include "tautomers/dialogs/ChangeTautDialog.h"

#include "lib/core/ResourceStrings.h"
#include "tautomers/dialogs/DrawStructure.h"
#include "tautomers/dialogs/res/Tautomers.rh"
#include "tautomers/engine/ListFile.h"

namespace qor::tautomers {

using namespace window;

TChangeTautDialog::TChangeTautDialog(gui::HWND parent, bool showContinue, const TTautCollection& forms)
    : TDLLDialog(parent, "ChangeTautDlg"), m_forms(forms), m_structure(gui::Make<TDrawStructure>(this, IDC_STRUCTURE)),
      m_showContinue(showContinue)
{}

const THandlerTable& TChangeTautDialog::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TDLLDialog::Handlers(), {
        {ForChild(IDC_CONTINUE), [](TChangeTautDialog& self) { self.EndModalRun(Continue); }},
        {ForChild(IDC_REPLACE), [](TChangeTautDialog& self) { self.EndModalRun(Replace); }},
        {ForChild(IDC_PREVIOUS), [](TChangeTautDialog& self) { self.ShowForm(self.m_index - 1); }},
        {ForChild(IDC_NEXT), [](TChangeTautDialog& self) { self.ShowForm(self.m_index + 1); }},
    }};
    // clang-format on
    return table;
}

void TChangeTautDialog::InitWindow()
{
    TDLLDialog::InitWindow();
    ShowDlgItem(IDC_CONTINUE, m_showContinue);
    SetDlgItemText(IDC_FORM_COUNT, std::to_string(FormCount()));
    ShowForm(0);
}

int TChangeTautDialog::FormCount() const
{
    return static_cast<int>(m_forms.Items.size());
}

void TChangeTautDialog::ShowForm(int index)
{
    if (index < 0 || index >= FormCount())
        return;
    m_index = index;
    m_structure.SetStructure(m_forms.Items[index].Molecule, index + 1);
    UpdateControls();
}

void TChangeTautDialog::UpdateControls()
{
    const TTautItem& form = m_forms.Items[m_index];
    EnableDlgItem(IDC_PREVIOUS, m_index > 0);
    EnableDlgItem(IDC_REPLACE, !form.IsInput);
    EnableDlgItem(IDC_NEXT, m_index < FormCount() - 1);
    if (form.Stability >= TStability::Stable && form.Stability <= TStability::Unstable)
        SetDlgItemText(IDC_FORM_CLASS, core::LoadStringRes(IDS_MAJOR_FORM + static_cast<int>(form.Stability)));
}

} // namespace qor::tautomers
