#include "appbase/associations/RegExtDlg.h"

#include "appbase/res/Associations.rh"
#include "lib/core/CommandLine.h"
#include "lib/core/ResourceStrings.h"
#include "lib/window/Help.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/gui/drawing/Fonts.h"
#include "platform/gui/drawing/Objects.h"

namespace qor::appbase {

using namespace gui;

namespace {

constexpr TSize ClientSize{409, 273};
constexpr int EntryHeight = 18;

} // namespace

TFileExtensionRegDlg::TFileExtensionRegDlg(TFileExtensionsProcessor& types, bool performCheck)
{
    SetText("File Associations (" + types.ProgramPath() + ')');
    HelpContext = TOPIC_FILE_ASSOCIATIONS;
    PlaceControls();
    m_performCheckBox.SetChecked(performCheck);
    m_infoStatic.SetAlignment(TAlignment::Center);
    m_exeNameStatic.SetShowAccelChar(false);
    m_extListBox.SetOwnerDraw(TOwnerDraw::Fixed);
    m_extListBox.SetItemHeight(EntryHeight);

    m_extListBox.OnDrawItem = [this](const DRAWITEMSTRUCT& entry) { DrawEntry(entry); };
    m_extListBox.OnClick = [this] { ExtListBoxClick(); };
    m_extListBox.OnClickCheck = [this] { ExtListBoxClickCheck(); };
    m_selectAllButton.OnClick = [this] { CheckAll(true); };
    m_unselectAllButton.OnClick = [this] { CheckAll(false); };
    m_helpButton.OnClick = [this] { window::ShowHelpTopic(this, HelpContext); };

    FillList(types);
    const std::size_t count = m_items.size();
    m_infoStatic.SetText(core::LoadStringRes(count == 0   ? IDS_ALL_ASSOCIATED
                                             : count == 1 ? IDS_TAKE_TYPE
                                                          : IDS_TAKE_TYPES));
    m_selectAllButton.SetVisible(count > 1);
    m_unselectAllButton.SetVisible(count > 1);
    if (count == 0) {
        ShrinkToMessage();
        return;
    }
    m_extListBox.SetItemIndex(0);
    SetActiveControl(&m_extListBox);
    ExtListBoxClick();
    ExtListBoxClickCheck();
}

void TFileExtensionRegDlg::PlaceControls()
{
    const auto place = [](TControl& control, TControl& parent, TPoint at, TSize size, std::string_view text = {}) {
        control.SetParent(&parent);
        control.SetBoundsRect(TRect::At(at, size));
        if (!text.empty())
            control.SetText(text);
    };
    SetClientSize(ClientSize);
    m_yesButton.SetKind(TButtonKind::Yes);
    m_noButton.SetKind(TButtonKind::No);
    m_helpButton.SetKind(TButtonKind::Help);

    // clang-format off
    place(m_infoPanel,          *this,       {8, 4},     {393, 58});
    place(m_infoStatic,         m_infoPanel, {6, 9},     {381, 45});
    place(m_mainPanel,          *this,       {8, 64},    {393, 150});
    place(m_availFormatsStatic, m_mainPanel, {8, 9},     {200, 16}, "Available Formats");
    place(m_extListBox,         m_mainPanel, {8, 27},    {279, 96});
    place(m_selectAllButton,    m_mainPanel, {295, 27},  {90, 25},  "&Select All");
    place(m_unselectAllButton,  m_mainPanel, {295, 58},  {90, 25},  "&Unselect All");
    place(m_assignedWithStatic, m_mainPanel, {8, 128},   {98, 16},  "Associated with:");
    place(m_exeNameStatic,      m_mainPanel, {108, 128}, {277, 16});
    place(m_performCheckBox,    *this,       {8, 218},   {393, 18}, "Always perform check when starting the program.");
    place(m_yesButton,          *this,       {164, 241}, {75, 25});
    place(m_noButton,           *this,       {245, 241}, {75, 25});
    place(m_helpButton,         *this,       {326, 241}, {75, 25});
    // clang-format on
}

void TFileExtensionRegDlg::FillList(TFileExtensionsProcessor& types)
{
    for (auto& [extension, item] : types.Items) {
        if (item.State != asOffered && item.State != asForeign)
            continue;
        m_items.push_back(&item);
        m_extListBox.SetChecked(m_extListBox.AddItem(item.Description + " (*." + extension + ')'),
                                item.State == asOffered);
    }
}

void TFileExtensionRegDlg::ShrinkToMessage()
{
    const int saved = m_mainPanel.BoundsRect().Height();
    m_mainPanel.Hide();
    m_noButton.Hide();
    m_yesButton.SetPosition(m_noButton.BoundsRect().TopLeft());
    m_yesButton.SetText("Ok");
    for (TControl* control : std::initializer_list<TControl*>{&m_performCheckBox, &m_yesButton, &m_helpButton})
        control->SetPosition(control->BoundsRect().TopLeft() - TPoint{0, saved});
    SetClientSize({ClientSize.Width, ClientSize.Height - saved});
    SetActiveControl(&m_yesButton);
}

int TFileExtensionRegDlg::ShowModal()
{
    const int answer = TQorDialog::ShowModal();
    for (int index = 0; answer == IDYES && index < m_extListBox.Count(); ++index)
        m_items[index]->State = m_extListBox.Checked(index) ? asFree : asForeign;
    return answer;
}

/// Bold for a type that the user has not been asked about before.
void TFileExtensionRegDlg::DrawEntry(const DRAWITEMSTRUCT& entry) const
{
    if (entry.ItemID < 0)
        return;
    LOGFONT look = GetObject(SYSTEM_FONT);
    look.Weight = m_items[entry.ItemID]->State == asOffered ? FW_BOLD : FW_NORMAL;
    const TOwned font{CreateFontIndirect(look)};
    const TSavedDC saved(entry.DC);
    SelectObject(entry.DC, font.Get());
    DrawText(entry.DC, m_extListBox.Item(entry.ItemID), entry.Rect.Inflated(-2, 0),
             DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
}

void TFileExtensionRegDlg::ExtListBoxClick()
{
    if (m_extListBox.ItemIndex() < 0)
        return;
    const std::string& program = m_items[m_extListBox.ItemIndex()]->AssociatedProgram;
    const int width = std::max(GetTextExtent(SYSTEM_FONT, program).Width, 1);
    const int room = static_cast<int>(program.size()) * m_exeNameStatic.BoundsRect().Width() / width;
    m_exeNameStatic.SetText(core::ShortenPath(program, room));
}

void TFileExtensionRegDlg::ExtListBoxClickCheck()
{
    int checked = 0;
    for (int index = 0; index < m_extListBox.Count(); ++index)
        checked += m_extListBox.Checked(index);
    m_yesButton.SetEnabled(checked > 0);
    m_unselectAllButton.SetEnabled(checked > 0);
    m_selectAllButton.SetEnabled(checked < m_extListBox.Count());
}

void TFileExtensionRegDlg::CheckAll(bool checked)
{
    for (int index = 0; index < m_extListBox.Count(); ++index)
        m_extListBox.SetChecked(index, checked);
    m_extListBox.SetFocus();
    ExtListBoxClickCheck();
}

} // namespace qor::appbase
