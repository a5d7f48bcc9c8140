#include "panels/dialogs/EditLabelDialog.h"

#include "controls/files/FileHelpers.h"
#include "controls/mixed/MixedControls.h"
#include "lib/core/AppSettings.h"
#include "lib/core/Strings.h"
#include "lib/window/ProgramFiles.h"
#include "panels/Questions.h"
#include "panels/files/PrivateFiles.h"
#include "panels/res/Dialogs.rh"
#include "platform/system/FileSystem.h"

#include <map>

namespace qor::panels {

using namespace controls;
using namespace core;
using namespace window;

namespace {

constexpr std::string_view ListChoiceKey = "LabList";
constexpr int MaxLabelLength = 254;
constexpr int RecentLabelCount = 3;

/// Labels in order, each with its look.
using TStrNIntCollection = std::map<std::string, std::uint16_t>;

/// A label that is there already keeps its look.
void Collect(TStrNIntCollection& labels, const TStringDB* list, std::uint16_t look)
{
    if (list)
        list->ForEach([&](const std::string& text) { labels.emplace(text, look); });
}

/// The user may delete standard labels, and so works on a copy of them.
std::unique_ptr<TStringDB> OpenStandardLabels()
{
    const std::string name = LoadStringRes(IDS_STANDARD_LABELS_FILE);
    const std::string copy = PrivateFilePath(name);
    if (!system::FileExists(copy) && !CopyFileByStreams(ProgramDirectory() + name, copy))
        return nullptr;
    return TryCreate<TStringDB>(name, false, true);
}

} // namespace

class TEditLabelDlg::TLabelCombo : public TDrawItemBox<TOWLComboBox>
{
public:
    TLabelCombo(gui::TControl* dialog, int id) : TDrawItemBox(dialog, id, MaxLabelLength) {}

    void AddLabels(const TStrNIntCollection& labels)
    {
        for (const auto& [text, look] : labels)
            if (!text.empty())
                AddItem(std::make_unique<TEditLabelDI>(text, look));
    }

    /// Unlike `SetText`, does not complete "C" to the first label that begins with it.
    void ShowText(std::string_view text)
    {
        gui::TControl::SetText(text);
        SelectAll();
    }

protected:
    std::string EntryText(const TDlgDrawItem& item) const override
    {
        return static_cast<const TEditLabelDI&>(item).Text;
    }
};

TEditLabelDlg::TEditLabelDlg(gui::TComponent* owner, bool expandable, std::string& text)
    : TGrBaseDialog(owner, IDD_EDIT_LABEL), m_text(text), m_combo(gui::Make<TLabelCombo>(this, IDC_LABEL)),
      m_radioGroup(this, {IDC_STANDARD_LABELS, IDC_USER_LABELS, IDC_ALL_LABELS}),
      m_recent(TryCreate<TStringDB>(LoadStringRes(IDS_RECENT_LABELS_FILE), false, false)),
      m_user(TryCreate<TStringDB>(LoadStringRes(IDS_USER_LABELS_FILE), false, true)), m_standard(OpenStandardLabels())
{
    HelpContext = TOPIC_EDIT_LABEL;
    ShowDlgItem(IDC_EXPAND, expandable);
    const auto stored = static_cast<TListChoice>(ReadSettingNumberFrom(StructureSettings, ListChoiceKey, -1));
    if (stored == TListChoice::Standard || stored == TListChoice::User)
        m_choice = stored;
}

TEditLabelDlg::~TEditLabelDlg()
{
    WriteSettingNumberTo(StructureSettings, ListChoiceKey, static_cast<int>(m_choice));
}

const THandlerTable& TEditLabelDlg::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TGrBaseDialog::Handlers(), {
        {ForChild(IDC_INSERT), [](TEditLabelDlg& self) { self.Accept(IDC_INSERT); }},
        {ForChild(IDC_EXPAND), [](TEditLabelDlg& self) { self.Accept(IDC_EXPAND); }},
        {ForChild(IDC_SAVE_LABEL), &TEditLabelDlg::SaveLabel},
        {ForChild(IDC_DELETE_LABEL), &TEditLabelDlg::DeleteLabel},
        {ForChild(IDC_STANDARD_LABELS), [](TEditLabelDlg& self) { self.ChooseList(TListChoice::Standard); }},
        {ForChild(IDC_USER_LABELS), [](TEditLabelDlg& self) { self.ChooseList(TListChoice::User); }},
        {ForChild(IDC_ALL_LABELS), [](TEditLabelDlg& self) { self.ChooseList(TListChoice::All); }},
    }};
    // clang-format on
    return table;
}

void TEditLabelDlg::InitWindow()
{
    TGrBaseDialog::InitWindow();
    ChooseList(m_choice);
    m_combo.ShowText(m_text);
    m_combo.SetFocus();
}

std::string TEditLabelDlg::Label() const
{
    return TrimStr(m_combo.GetText(MaxLabelLength));
}

void TEditLabelDlg::ChooseList(TListChoice choice)
{
    m_choice = choice;
    m_radioGroup.SetSelection(static_cast<int>(choice));
    FillList();
}

void TEditLabelDlg::FillList()
{
    TStrNIntCollection recent;
    Collect(recent, m_recent.get(), LabelLook::Maroon);
    TStrNIntCollection listed;
    if (Shows(TListChoice::Standard))
        Collect(listed, m_standard.get(), LabelLook::Black);
    if (Shows(TListChoice::User))
        Collect(listed, m_user.get(), LabelLook::Navy);

    const std::string typed = m_combo.Text();
    m_combo.RemoveAllItems();
    m_combo.AddLabels(recent);
    m_combo.AddLabels(listed);
    m_combo.FillList();
    m_combo.ShowText(typed);
}

bool TEditLabelDlg::CanClose()
{
    if (Label().empty())
        gui::MessageBeep();
    return !Label().empty();
}

void TEditLabelDlg::idOK()
{
    Accept(IDC_INSERT);
}

void TEditLabelDlg::Accept(int button)
{
    if (!CanClose())
        return;
    RememberLabel();
    EndModalRun(button);
}

void TEditLabelDlg::RememberLabel()
{
    m_text = Label();
    if (m_recent && !m_recent->Find(m_text) && m_recent->InsertAtIndex(0, m_text))
        m_recent->DeleteAtIndex(RecentLabelCount);
}

void TEditLabelDlg::SaveLabel()
{
    if (!CanClose())
        return;
    const std::string label = Label();
    const bool isStandard = m_standard && m_standard->Find(label);
    if (!isStandard && (!m_user || m_user->Find(label)))
        return;
    if (!AskYesNo(Handle(), IDS_SAVE_LABEL, isStandard ? IDS_ASK_DUPLICATE_LABEL : IDS_ASK_SAVE_LABEL, label))
        return;

    if (m_user && m_user->Add(label))
        ChooseList(TListChoice::User);
    else
        ErrorMessageBox(Handle(), IDS_FILE_ERROR, IDS_CANNOT_SAVE_LABEL);
}

void TEditLabelDlg::DeleteLabel()
{
    if (!CanClose())
        return;
    if (Shows(TListChoice::User))
        DeleteFrom(m_user.get(), IDS_ASK_DELETE_USER_LABEL, IDS_CANNOT_DELETE_USER_LABEL);
    if (Shows(TListChoice::Standard))
        DeleteFrom(m_standard.get(), IDS_ASK_DELETE_STANDARD_LABEL, IDS_CANNOT_DELETE_STANDARD_LABEL);
}

void TEditLabelDlg::DeleteFrom(TStringDB* list, int questionId, int failureId)
{
    const std::string label = Label();
    if (!list || !list->Find(label) || !AskYesNo(Handle(), IDS_DELETE_LABEL, questionId, label))
        return;
    if (list->Delete(label))
        FillList();
    else
        ErrorMessageBox(Handle(), IDS_FILE_ERROR, failureId);
}

} // namespace qor::panels
