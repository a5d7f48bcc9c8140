#include "exchange/clipboard/PasteSpecialDialog.h"

#include "controls/dialogs/BaseDialogs.h"
#include "exchange/res/Clipboard.rh"
#include "lib/core/ResourceStrings.h"
#include "lib/window/Application.h"
#include "lib/window/controls/ListControls.h"

namespace qor::exchange {

using namespace gui;
using namespace window;

namespace {

class TPasteSpecialDialog : public controls::TDLLDialog
{
public:
    explicit TPasteSpecialDialog(const std::vector<TPasteChoice>& choices)
        : TDLLDialog(MainWindowHandle(), IDD_PASTE_SPECIAL), m_choices(choices),
          m_list(DlgItem<TOWLListBox>(IDC_PASTE_FORMATS)), m_resultTemplate(GetDlgItemText(IDC_PASTE_RESULT))
    {
        for (const TPasteChoice& choice : choices)
            m_list.AddString(choice.Name);
        m_list.SetItemIndex(0);
        ShowResult();
    }

    const THandlerTable& Handlers() const override
    {
        static const THandlerTable table{TDLLDialog::Handlers(),
                                         {{ForChild(IDC_PASTE_FORMATS), &TPasteSpecialDialog::OnList}}};
        return table;
    }

    const TPasteChoice& Chosen() const { return m_choices[std::max(m_list.ItemIndex(), 0)]; }

private:
    void OnList(TMessage& message)
    {
        if (NotifyCode(message) == LBN_DBLCLK)
            idOK();
        else if (NotifyCode(message) == LBN_SELCHANGE)
            ShowResult();
    }

    void ShowResult()
    {
        SetDlgItemText(IDC_PASTE_RESULT, core::ReplaceSubstring(m_resultTemplate, "%s", Chosen().Name));
    }

    const std::vector<TPasteChoice>& m_choices;
    TOWLListBox& m_list;
    const std::string m_resultTemplate;
};

} // namespace

unsigned RunPasteSpecialDialog(const std::vector<TPasteChoice>& choices)
{
    TPasteSpecialDialog dialog(choices);
    return dialog.ExecuteModal() == IDOK ? dialog.Chosen().Bit : 0;
}

} // namespace qor::exchange
