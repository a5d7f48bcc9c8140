#include "drawmode/panels/DrawPanel.h"

#include "controls/MainWindow.h"
#include "controls/Messages.h"
#include "controls/popups/FloatListBox.h"
#include "lib/core/ResourceStrings.h"

namespace qor::drawmode {

using namespace controls;
using namespace document;
using namespace gui;
using namespace window;

namespace {

/// Drops the names of the styles that concern its panel.
class TLoadStyleButton : public TPnlBtnWithList
{
public:
    explicit TLoadStyleButton(TBaseDefStylePanel& panel) : TPnlBtnWithList(&panel, PanelButton::Load), m_panel(panel) {}

    const THandlerTable& Handlers() const override
    {
        static const THandlerTable table{TPnlBtnWithList::Handlers(), {{WM_LISTPICK, &TLoadStyleButton::ItemChosen}}};
        return table;
    }

    void CreateList() override
    {
        constexpr int WidthInLetters = 16;
        if (m_panel.Interface)
            List = &Make<TFloatListBox>(this, WidthInLetters);
    }

    void FillList() override
    {
        m_panel.Request(ifcGetStyleNames, m_panel.StyleMask(), &m_names);
        List->Show(m_names);
    }

private:
    void ItemChosen(TMessage& message)
    {
        if (message.LParam >= 0 && message.LParam < std::ssize(m_names))
            m_panel.Request(ifcLoadStyle, m_panel.Kind, m_names[message.LParam].c_str());
    }

    TBaseDefStylePanel& m_panel;
    std::vector<std::string> m_names;
};

} // namespace

TBaseDrawPanel::TBaseDrawPanel(TComponent* owner, int dialog, TPanelKind kind, TGraphInterface* host)
    : TGrPanel(owner, dialog, PanelStyle::All), Kind(kind), Interface(host)
{}

const THandlerTable& TBaseDrawPanel::Handlers() const
{
    static const THandlerTable table{TGrPanel::Handlers(), {{WM_ACTIVATE, &TBaseDrawPanel::WMActivate}}};
    return table;
}

void TBaseDrawPanel::InitWindow()
{
    TGrPanel::InitWindow();
    m_closing = false;
}

bool TBaseDrawPanel::CanClose()
{
    StoreChanges();
    return TGrPanel::CanClose();
}

// Not in CanClose, which is also asked when the program is about to end and the user may still cancel that.
void TBaseDrawPanel::BeforeDestruction()
{
    m_closing = true;
    Request(ifcPanelClosed, Kind);
    TGrPanel::BeforeDestruction();
}

bool TBaseDrawPanel::Request(int code, TInterfaceArg first, TInterfaceArg second) const
{
    return Interface && Interface->HandleCommand(code, first, second);
}

void TBaseDrawPanel::StoreChanges()
{
    if (!m_closing && CollectChanges())
        Request(ifcStorePanelStyle, Kind);
}

void TBaseDrawPanel::WMActivate(TMessage& message)
{
    Inherited(TGrPanel::Handlers(), message);
    if (!Active())
        StoreChanges();
    else if (!m_closing)
        Activated();
}

void TBaseDrawPanel::ControlClicked(int id)
{
    if (id != PanelButton::Apply && id != PanelButton::UpdateFrom)
        return TGrPanel::ControlClicked(id);
    StoreChanges();
    Request(id == PanelButton::Apply ? ifcApplyPanelStyle : ifcUpdateFrom, Kind);
    FocusMainWindow();
}

void TBaseDrawPanel::FocusMainWindow()
{
    if (TControl* mainWindow = ApplicationMainWindow())
        gui::SetFocus(mainWindow->ExistingHandle());
}

void TBaseDrawPanel::SetCheck(int id, bool checked)
{
    if (ChildById(id))
        CheckDlgButton(id, checked);
}

void TBaseDrawPanel::EnableItem(int id, bool enabled)
{
    if (ChildById(id))
        EnableDlgItem(id, enabled);
}

TBaseDefStylePanel::TBaseDefStylePanel(TComponent* owner, int dialog, TPanelKind kind, TGraphInterface* host)
    : TBaseDrawPanel(owner, dialog, kind, host), m_loadButton(Make<TLoadStyleButton>(*this))
{}

void TBaseDefStylePanel::InitWindow()
{
    TBaseDrawPanel::InitWindow();
    UpdateLoadButton();
}

void TBaseDefStylePanel::UpdateLoadButton()
{
    EnableItem(PanelButton::Load, !Request(ifcHasNoStyles, StyleMask()));
}

void TBaseDefStylePanel::ControlClicked(int id)
{
    if (id != PanelButton::Load && id != PanelButton::Save)
        return TBaseDrawPanel::ControlClicked(id);
    StoreChanges();
    if (id == PanelButton::Load)
        m_loadButton.ToggleList();
    else
        Request(ifcSaveDefaultStyle, StyleMask());
}

TDefaultStylePanel::TDefaultStylePanel(TComponent* owner, const TSetup& setup, graphics::TStyleRecord record,
                                       TGraphInterface* host)
    : TBaseDefStylePanel(owner, setup.Dialog, setup.Kind, host), m_record(std::move(record)), m_mask(setup.Mask)
{
    SetText(core::LoadStringRes(setup.Caption));
    HelpContext = setup.Topic;
}

bool TDefaultStylePanel::CollectChanges()
{
    const graphics::TStyleRecord read = ReadRecord();
    return std::exchange(m_record, read) != read;
}

void TDefaultStylePanel::SetStyle(const graphics::TStyleRecord& record)
{
    m_record = record;
    ShowRecord();
}

} // namespace qor::drawmode
