#include "exchange/ole/InsertObjectDialog.h"

#include "appbase/files/FileDialogs.h"
#include "controls/dialogs/BaseDialogs.h"
#include "exchange/ole/EmbeddingClasses.h"
#include "exchange/res/Embedding.rh"
#include "lib/core/ResourceStrings.h"
#include "lib/window/Application.h"
#include "lib/window/controls/Buttons.h"
#include "lib/window/controls/ListControls.h"
#include "lib/window/controls/TextControls.h"
#include "platform/system/CodePages.h"
#include "platform/system/FileSystem.h"

namespace qor::exchange {

using namespace gui;
using namespace window;

namespace {

class TInsertObjectDialog : public controls::TDLLDialog
{
public:
    TInsertObjectDialog()
        : TDLLDialog(MainWindowHandle(), IDD_INSERT_OBJECT), m_classes(InsertableClasses()),
          m_fromFile(DlgItem<TOWLRadioButton>(IDC_INSERT_FROM_FILE)), m_list(DlgItem<TOWLListBox>(IDC_INSERT_CLASSES)),
          m_file(DlgItem<TOWLEdit>(IDC_INSERT_FILE))
    {
        HelpContext = TOPIC_EMBEDDING;
        std::erase_if(m_classes, [](const auto& known) { return system::SameText(known.Id, VardexClass.Id); });
        for (const TInsertableClass& known : m_classes)
            m_list.AddString(known.Name);
        m_list.SetItemIndex(0);
        ChooseSource(false);
    }

    const THandlerTable& Handlers() const override
    {
        using TSelf = TInsertObjectDialog;
        static const THandlerTable table{
            TDLLDialog::Handlers(),
            {{ForChild(IDC_INSERT_NEW), [](TSelf& self) { self.ChooseSource(false); }},
             {ForChild(IDC_INSERT_FROM_FILE), [](TSelf& self) { self.ChooseSource(true); }},
             {ForChild(IDC_INSERT_CLASSES), &TSelf::OnList},
             {ForChild(IDC_INSERT_FILE), &TSelf::OnChange},
             {ForChild(IDC_INSERT_BROWSE), &TSelf::Browse}}};
        return table;
    }

    /// Nothing while no class or file is chosen.
    std::optional<TCreateInfo> Choice() const
    {
        if (m_fromFile.GetChecked())
            return m_file.PathText().empty() ? std::nullopt : std::optional(TCreateInfo{{}, FileName()});
        return m_list.ItemIndex() < 0 ? std::nullopt : std::optional(TCreateInfo{m_classes[m_list.ItemIndex()].Id, {}});
    }

private:
    std::string FileName() const { return system::GetFullPathName(m_file.PathText()); }

    void ChooseSource(bool fromFile)
    {
        DlgItem<TOWLRadioButton>(IDC_INSERT_NEW).SetChecked(!fromFile);
        m_fromFile.SetChecked(fromFile);
        ShowChoice();
    }

    void OnChange(TMessage& message)
    {
        DefaultMessage(message);
        ShowChoice();
    }

    void OnList(TMessage& message)
    {
        if (NotifyCode(message) == LBN_DBLCLK && Choice())
            idOK();
        else
            OnChange(message);
    }

    void Browse()
    {
        std::string name = m_file.PathText();
        if (int type = 0; appbase::OpenFileDialog(this, name, type, {}, {.Title = "Browse"}))
            m_file.SetText(name);
        ShowChoice();
    }

    void ShowChoice()
    {
        const bool fromFile = m_fromFile.GetChecked();
        for (const int id : {IDC_INSERT_CLASSES_LABEL, IDC_INSERT_CLASSES})
            DlgItem<TControl>(id).SetVisible(!fromFile);
        for (const int id : {IDC_INSERT_FILE_LABEL, IDC_INSERT_FILE, IDC_INSERT_BROWSE})
            DlgItem<TControl>(id).SetVisible(fromFile);
        DlgItem<TControl>(IDOK).SetEnabled(Choice().has_value());

        const int result = fromFile ? IDS_INSERT_FILE : m_classes.empty() ? IDS_INSERT_NO_CLASS : IDS_INSERT_NEW;
        SetDlgItemText(IDC_INSERT_RESULT,
                       core::ReplaceSubstring(core::LoadStringRes(result), "%s", m_list.Item(m_list.ItemIndex())));
    }

    std::vector<TInsertableClass> m_classes;
    TOWLRadioButton& m_fromFile;
    TOWLListBox& m_list;
    TOWLEdit& m_file;
};

} // namespace

std::optional<TCreateInfo> RunInsertObjectDialog()
{
    TInsertObjectDialog dialog;
    return dialog.ExecuteModal() == IDOK ? dialog.Choice() : std::nullopt;
}

} // namespace qor::exchange
