#include "shell/templates/TemplateOrganizer.h"

#include "controls/panels/GrDialog.h"
#include "controls/pickers/CheckMarkList.h"
#include "exchange/filters/FilterDialogs.h"
#include "hostlink/Manager.h"
#include "lib/core/CommandLine.h"
#include "lib/core/Paths.h"
#include "lib/core/Strings.h"
#include "lib/window/controls/TextControls.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/gui/CommonDialogs.h"
#include "platform/system/CodePages.h"
#include "platform/system/FileSystem.h"
#include "shell/editor/EditorStrings.h"
#include "shell/res/Editor.rh"
#include "shell/res/Templates.rh"

#include <algorithm>
#include <list>

namespace qor::shell {

using namespace controls;

namespace {

constexpr int NameLength = 21;
constexpr int ShownPathLength = 50;

class TTemplateDlg : public TGrModalDialog
{
public:
    TTemplateDlg(gui::TComponent* owner, TTemplateDlgMode mode, TTemplateName& names)
        : TGrModalDialog(owner, IDD_TEMPLATE), m_saving(mode == TTemplateDlgMode::Save), m_names(names)
    {
        static constexpr std::pair<const char*, int> Modes[] = {
            {"Create User Template", 4220}, {"Modify Template", 4225}, {"Save User Template", 4230}};
        SetText(Modes[static_cast<int>(mode)].first);
        HelpContext = Modes[static_cast<int>(mode)].second;
        m_name.SetText(names.Name);
        m_file.SetText(names.File);
    }

    void ControlClicked(int id) override
    {
        const auto browse = m_saving ? exchange::ShowSaveFileDialog : exchange::ShowOpenFileDialog;
        if (std::string file = m_file.PathText();
            id == IDC_TEMPLATE_BROWSE &&
            browse(Handle(), file, "Browse Document", HelpContext, IDS_DOCUMENT_TYPE, IDS_DOCUMENT_MASK))
            m_file.SetText(file);
    }

    void idOK() override
    {
        TTemplateName names{core::TrimStr(m_name.Text()), system::GetFullPathName(m_file.PathText())};
        if (names.Name.empty())
            names.Name = system::FromUtf8(core::RemoveExtension(core::ExtractFileNameSafe(names.File)))
                             .substr(0, NameLength - 1);
        const bool usable =
            m_saving ? system::DirectoryExists(core::ExtractDir(names.File)) && !system::DirectoryExists(names.File)
                     : core::FileCanBeOpenedQuiet(names.File);
        if (names.Name.empty() || !usable)
            return gui::MessageBeep();
        m_names = std::move(names);
        TGrModalDialog::idOK();
    }

private:
    bool m_saving = false;
    TTemplateName& m_names;
    window::TOWLEdit& m_name = *window::BindEdit(this, IDC_TEMPLATE_NAME, NameLength);
    window::TOWLEdit& m_file = *window::BindEdit(this, IDC_TEMPLATE_FILE);
};

/// An entry as the organizer has it, until the user confirms.
struct TPendingTemplate : TTemplateName
{
    TTemplateDocInfo* Entry = nullptr; ///< Null for a new one.
    bool Fixed = false;
    bool Deleted = false;

    bool IsStandard() const { return Entry && Entry->IsStandard; }
};

class TTemplateOrganizer : public TGrModalDialog
{
public:
    TTemplateOrganizer(gui::TComponent* owner, TTemplateDocBase& templates)
        : TGrModalDialog(owner, IDD_TEMPLATE_ORGANIZER), m_templates(templates)
    {
        HelpContext = TOPIC_TEMPLATE_ORGANIZER;
        for (const auto& entry : templates.Entries()) {
            m_pending.push_back({{entry->Name, entry->File}, entry.get(), entry->Kind == TPageKind::Fixed});
            if (entry.get() == templates.Current()) {
                m_preselected = &m_pending.back();
                m_filter = entry->IsStandard ? IDC_STANDARD_TEMPLATES : IDC_USER_TEMPLATES;
            }
        }
    }

    void InitWindow() override
    {
        TGrModalDialog::InitWindow();
        FillList(m_preselected);
    }

    void SelectionChanged(int /*id*/) override { ShowState(); }

    void ControlClicked(int id) override
    {
        if (id >= IDC_STANDARD_TEMPLATES && id <= IDC_ALL_TEMPLATES && std::exchange(m_filter, id) != id)
            FillList(Selected());
        else if (id == IDC_NEW_TEMPLATE)
            AddTemplate();
        else if (id == IDC_MODIFY_TEMPLATE && AskTemplateName(this, TTemplateDlgMode::Modify, *Selected()))
            FillList(Selected());
        else if (id == IDC_REMOVE_TEMPLATE)
            RemoveTemplate();
        else if (id == IDC_OPEN_TEMPLATE) {
            FileToOpen = Selected()->File;
            idOK();
        }
    }

    void CommitEdits()
    {
        for (TPendingTemplate& pending : m_pending) {
            if (pending.Deleted) {
                if (pending.Entry)
                    m_templates.Remove(*pending.Entry);
                continue;
            }
            TTemplateDocInfo& entry =
                pending.Entry ? *pending.Entry : m_templates.AddUserTemplate(pending.Name, pending.File);
            entry.Name = pending.Name;
            entry.File = pending.File;
            // A file that is added a second time keeps the tab it has.
            if ((pending.Entry || pending.Fixed) && pending.Fixed != (entry.Kind == TPageKind::Fixed))
                entry.SetKind(pending.Fixed ? TPageKind::Fixed : TPageKind::Unlisted);
        }
        m_templates.Tidy();
    }

    std::string FileToOpen;

private:
    struct TItem : TCheckMarkLBItem
    {
        TItem(TTemplateOrganizer& organizer, TPendingTemplate& pending) : Organizer(organizer), Pending(pending) {}

        std::string GetText() const override { return Pending.Name; }
        bool IsChecked() const override { return Pending.Fixed; }
        bool ToggleCheck() override { return Organizer.ToggleFixed(Pending); }

        TTemplateOrganizer& Organizer;
        TPendingTemplate& Pending;
    };

    TPendingTemplate* Selected() const
    {
        auto* item = static_cast<TItem*>(m_list.SelectedItem());
        return item ? &item->Pending : nullptr;
    }

    int AvailableTabs() const
    {
        const auto isFixed = [](const TPendingTemplate& pending) { return pending.Fixed && !pending.Deleted; };
        return TTemplateDocBase::MaxFixed - static_cast<int>(std::ranges::count_if(m_pending, isFixed));
    }

    bool ToggleFixed(TPendingTemplate& pending)
    {
        if (!pending.Fixed && AvailableTabs() == 0) {
            gui::MessageBeep();
            return false;
        }
        pending.Fixed = !pending.Fixed;
        ShowState();
        return true;
    }

    void FillList(const TPendingTemplate* selected)
    {
        m_list.RemoveAllItems();
        int selectedIndex = 0;
        for (TPendingTemplate& pending : m_pending)
            if (!pending.Deleted && m_filter != (pending.IsStandard() ? IDC_USER_TEMPLATES : IDC_STANDARD_TEMPLATES)) {
                if (&pending == selected)
                    selectedIndex = static_cast<int>(m_list.DrawItems.size());
                m_list.AddItem(std::make_unique<TItem>(*this, pending));
            }
        m_list.FillList();
        m_list.SetItemIndex(selectedIndex);
        for (const int id : {IDC_STANDARD_TEMPLATES, IDC_USER_TEMPLATES, IDC_ALL_TEMPLATES})
            CheckDlgButton(id, id == m_filter);
        ShowState();
    }

    void ShowState()
    {
        SetDlgItemText(IDC_TEMPLATE_FILE, Selected() ? core::ShortenPath(Selected()->File, ShownPathLength) : "");
        SetDlgItemText(IDC_FIXED_COUNT, std::to_string(m_list.CheckedCount()));
        SetDlgItemText(IDC_AVAILABLE_COUNT, std::to_string(AvailableTabs()));
        for (const int id : {IDC_MODIFY_TEMPLATE, IDC_REMOVE_TEMPLATE, IDC_OPEN_TEMPLATE})
            EnableDlgItem(id, Selected() != nullptr);
    }

    void AddTemplate()
    {
        if (TPendingTemplate added; AskTemplateName(this, TTemplateDlgMode::Create, added)) {
            if (m_filter == IDC_STANDARD_TEMPLATES)
                m_filter = IDC_USER_TEMPLATES;
            FillList(&m_pending.emplace_back(std::move(added)));
        }
    }

    void RemoveTemplate()
    {
        Selected()->Deleted =
            window::ShowMessageBox(Handle(), hostlink::QorManager()->GetFullTitle(),
                                   "Do you realy want to remove description of template \n\"%s\" ?",
                                   gui::MB_YESNO | gui::MB_ICONQUESTION, Selected()->Name) == gui::IDYES;
        FillList(Selected());
    }

    TTemplateDocBase& m_templates;
    std::list<TPendingTemplate> m_pending;
    const TPendingTemplate* m_preselected = nullptr;
    int m_filter = IDC_ALL_TEMPLATES;
    TCheckMarkListBox& m_list = gui::Make<TCheckMarkListBox>(this, IDC_TEMPLATE_LIST);
};

} // namespace

bool AskTemplateName(gui::TComponent* owner, TTemplateDlgMode mode, TTemplateName& names)
{
    return TTemplateDlg(owner, mode, names).ExecuteModal() == gui::IDOK;
}

std::optional<std::string> RunTemplateOrganizer(gui::TComponent* owner, TTemplateDocBase& templates)
{
    TTemplateOrganizer organizer(owner, templates);
    if (organizer.ExecuteModal() != gui::IDOK)
        return std::nullopt;
    organizer.CommitEdits();
    ReportConfigWritten(templates.WriteConfig(), templates);
    return organizer.FileToOpen;
}

void ReportConfigWritten(bool written, const TTemplateDocBase& templates)
{
    if (!written)
        window::SaveFileErrorBox(templates.ConfigFile());
}

} // namespace qor::shell
