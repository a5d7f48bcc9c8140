#include "drawmode/styles/StyleDialogs.h"

#include "drawmode/res/Styles.rh"
#include "lib/core/ResourceStrings.h"
#include "lib/window/TitledBoxes.h"
#include "lib/window/controls/TextControls.h"

namespace qor::drawmode {

using namespace gui;
using namespace window;

namespace {

constexpr int IdName = 101, IdPartsBox = 108;
constexpr int LongestNewName = 28, LongestName = 254;
constexpr std::pair<int, int> PartBoxes[] = {{103, StylePart::Pen},
                                             {104, StylePart::Arrow},
                                             {105, StylePart::Brush},
                                             {106, StylePart::Font},
                                             {107, StylePart::Paragraph}};

/// Asks before it removes the group that has the name, if there is one. A system group never gives way.
bool FreeName(TDrStyleCollection& styles, const std::string& name)
{
    const TDrStyleGroup* holder = styles.FindByName(name);
    if (holder && holder->System) {
        ErrorBox(IDS_SYSTEM_STYLE, name);
        return false;
    }
    if (holder && !YesNoBox(IDS_STYLE_EXISTS, name))
        return false;
    styles.Remove(holder);
    return true;
}

} // namespace

TSaveUserStyleDlg::TSaveUserStyleDlg(TComponent* parent, TDrStyleCollection& styles, TDrStyleGroup group, int mask,
                                     bool defaults)
    : TGrBaseDialog(parent, IDD_SAVE_STYLE), m_styles(styles), m_group(std::move(group)), m_initialMask(mask)
{
    HelpContext = TOPIC_SAVE_STYLE;
    BindComboBox(this, IdName, LongestNewName);
    if (!defaults)
        SetDlgItemText(IdPartsBox, core::LoadStringRes(IDS_OBJECT_ATTRIBUTES));
}

void TSaveUserStyleDlg::InitWindow()
{
    TGrBaseDialog::InitWindow();
    FillControls();
}

void TSaveUserStyleDlg::FillControls()
{
    auto& names = DlgItem<TOWLComboBox>(IdName);
    for (const std::string& name : m_styles.NamesWithAny(StylePart::All))
        names.AddString(name);
    if (!m_group.Name.empty())
        names.SetText(m_group.Name);
    for (const auto& [id, bit] : PartBoxes) {
        CheckDlgButton(id, m_initialMask & bit);
        EnableDlgItem(id, m_group.ContentFlags() & bit);
    }
}

int TSaveUserStyleDlg::CheckedMask() const
{
    int mask = 0;
    for (const auto& [id, bit] : PartBoxes)
        mask |= IsDlgButtonChecked(id) ? bit : 0;
    return mask;
}

bool TSaveUserStyleDlg::MaySaveAs(const std::string& name, int mask)
{
    if (name.empty())
        ErrorBox(IDS_NO_STYLE_NAME);
    else if (mask == 0)
        ErrorBox(IDS_NO_STYLE_PARTS, name);
    else
        return FreeName(m_styles, name);
    return false;
}

void TSaveUserStyleDlg::idOK()
{
    const std::string name = GetDlgItemText(IdName).substr(0, LongestNewName);
    const int mask = CheckedMask();
    if (!MaySaveAs(name, mask))
        return;
    m_group.Name = name;
    m_group.KeepOnly(mask);
    m_styles.Groups.push_back(m_group);
    EndModalRun(IDOK);
}

TRenameStyleDlg::TRenameStyleDlg(TComponent* parent, TDrStyleGroup& group, TDrStyleCollection& styles)
    : TGrModalDialog(parent, IDD_RENAME_STYLE), m_group(group), m_styles(styles)
{
    HelpContext = TOPIC_RENAME_STYLE;
    BindEdit(this, IdName, LongestName)->SetText(group.Name);
}

void TRenameStyleDlg::idOK()
{
    const std::string name = GetDlgItemText(IdName);
    if (name.empty()) {
        ErrorBox(IDS_NO_STYLE_NAME);
    } else if (name == m_group.Name || FreeName(m_styles, name)) {
        m_group.Name = name;
        EndModalRun(IDOK);
    }
}

} // namespace qor::drawmode
