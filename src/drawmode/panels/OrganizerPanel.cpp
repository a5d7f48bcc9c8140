#include "drawmode/panels/OrganizerPanel.h"

#include "controls/MainWindow.h"
#include "controls/Messages.h"
#include "controls/pickers/ToolsControl.h"
#include "drawmode/res/Styles.rh"
#include "drawmode/styles/StyleDialogs.h"
#include "lib/window/TitledBoxes.h"

namespace qor::drawmode {

using namespace controls;
using namespace graphics;
using namespace gui;

namespace {

constexpr int IdFilter = 101, IdList = 102;

/// The filter's commands and their parts, in the order of the marks in the list.
constexpr std::pair<int, int> FilterTools[] = {{212, StylePart::Pen},
                                               {213, StylePart::Arrow},
                                               {214, StylePart::Brush},
                                               {215, StylePart::Font},
                                               {217, StylePart::Paragraph}};

class TDrStyleNameDI : public TDlgDrawItem
{
public:
    explicit TDrStyleNameDI(const TDrStyleGroup& group)
        : Name(group.Name), m_contents(group.ContentFlags()), m_system(group.System)
    {}

    void DrawContents(TDCPort& port, const TRect& rect) override
    {
        constexpr int MarkWidth = 11, NameGap = 10;
        constexpr COLORREF SystemColor = 0x808080;
        TRect rest = rect;
        ++rest.Left;
        for (int bitmap = IDB_FIRST_STYLE_MARK; const auto& [command, part] : FilterTools) {
            const TRect place{rest.Left, rest.Top, rest.Left + MarkWidth, rest.Bottom};
            if (m_contents & part)
                AddToolImageFromResource(bitmap)->DrawCentered(port.DC, place, false, true);
            rest.Left = place.Right;
            ++bitmap;
        }
        rest.Left += NameGap;
        if (m_system && port.Font.Info.Color == GetSysColor(COLOR_WINDOWTEXT))
            port.Font.SetColor(SystemColor);
        DrawEntryText(port, rest, Name);
    }

    const std::string Name;

private:
    int m_contents = 0;
    bool m_system = false;
};

} // namespace

class TDrStyleListMask : public TToolsControl
{
public:
    explicit TDrStyleListMask(TControl* panel) : TToolsControl(panel, IdFilter, IDT_STYLE_FILTER)
    {
        for (const auto& [command, part] : FilterTools)
            ToolBar.CheckTool(command, true);
    }

    void ToolClicked(int command) override
    {
        for (const auto& [listed, part] : FilterTools)
            if (command % UncheckCommandOffset == listed)
                Mask = command == listed ? Mask | part : Mask & ~part;
        NotifyParent(NotifyClicked);
    }

    int Mask = StylePart::All;
};

class TDrStyleListBox : public TPDListBox
{
public:
    using TPDListBox::TPDListBox;

    /// The selected name stays selected.
    void Refill(TDrStyleCollection& styles, int mask)
    {
        const std::string selectedName = SelectedName();
        const TDlgDrawItem* selected = nullptr;
        RemoveAllItems();
        for (const std::string& name : styles.NamesWithAny(mask)) {
            const TDlgDrawItem& item = AddItem(std::make_unique<TDrStyleNameDI>(*styles.FindByName(name)));
            if (name == selectedName)
                selected = &item;
        }
        FillList();
        SetItemIndex(IndexOfItem(selected));
    }

    std::string SelectedName() const
    {
        const auto* item = ItemAt<TDrStyleNameDI>(ItemIndex());
        return item ? item->Name : "";
    }

protected:
    std::string EntryText(const TDlgDrawItem& item) const override
    {
        return static_cast<const TDrStyleNameDI&>(item).Name;
    }
};

TDrawStylePanel::TDrawStylePanel(TComponent* owner, TDrStyleCollection& styles, document::TGraphInterface* host)
    : TBaseDrawPanel(owner, IDD_ORGANIZER_PANEL, TPanelKind::Organizer, host), m_styles(styles),
      m_filter(Make<TDrStyleListMask>(this)), m_list(Make<TDrStyleListBox>(this, IdList))
{
    HelpContext = TOPIC_ORGANIZER_PANEL;
}

void TDrawStylePanel::Refresh()
{
    m_list.Refill(m_styles, m_filter.Mask);
    UpdateButtons();
}

TDrStyleGroup* TDrawStylePanel::SelectedGroup() const
{
    return m_styles.FindByName(m_list.SelectedName());
}

void TDrawStylePanel::UpdateButtons()
{
    const TDrStyleGroup* group = SelectedGroup();
    for (const int id : {PanelButton::Apply, PanelButton::SetDefault})
        EnableItem(id, group);
    for (const int id : {PanelButton::Rename, PanelButton::Delete})
        EnableItem(id, group && !group->System);
}

void TDrawStylePanel::ControlClicked(int id)
{
    switch (id) {
    case PanelButton::Apply:
        Request(ifcApplyNamedStyle, {}, m_list.SelectedName().c_str());
        return FocusMainWindow();
    case PanelButton::SetDefault:
        Request(ifcLoadStyle, Kind, m_list.SelectedName().c_str());
        return FocusMainWindow();
    case PanelButton::New:
        Request(ifcSaveDefaultStyle, m_filter.Mask);
        return FocusMainWindow();
    case PanelButton::Rename:
    case PanelButton::Delete:
        if (TDrStyleGroup* group = SelectedGroup();
            group && (id == PanelButton::Rename ? Rename(*group) : Delete(*group)))
            Request(ifcStylesChanged);
        return;
    case IdFilter:
        return Refresh();
    default:
        return TBaseDrawPanel::ControlClicked(id);
    }
}

bool TDrawStylePanel::Rename(TDrStyleGroup& group)
{
    return TRenameStyleDlg(ApplicationMainWindow(), group, m_styles).ExecuteModal() == IDOK;
}

bool TDrawStylePanel::Delete(const TDrStyleGroup& group)
{
    if (!window::YesNoBox(IDS_DELETE_STYLE, group.Name))
        return false;
    m_styles.Remove(&group);
    return true;
}

} // namespace qor::drawmode
