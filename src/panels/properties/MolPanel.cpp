#include "panels/properties/MolPanel.h"

#include "controls/panels/Layout.h"
#include "lib/window/Application.h"
#include "lib/window/WindowHelpers.h"
#include "panels/properties/AtomStylePage.h"
#include "panels/properties/BondStylePage.h"
#include "panels/properties/CommonStylePage.h"
#include "panels/res/Properties.rh"
#include "panels/styles/PnlHandler.h"
#include "platform/gui/Window.h"

#include <map>

namespace qor::panels {

using namespace controls;
using gui::Make;

namespace {

constexpr int StyleNameLength = 49;

/// Only Enter loads the style that it names: when the focus leaves it, as on the way to Save, the user's changes stay.
class TStyleNameBox : public TBigComboBox
{
public:
    TStyleNameBox(TControl* panel, std::function<void()> onEnter)
        : TBigComboBox(panel, IDC_STYLE_NAME, StyleNameLength), m_onEnter(std::move(onEnter))
    {}

protected:
    void KeyPress(char& key) override
    {
        if (key == gui::VK_RETURN)
            m_onEnter();
        TBigComboBox::KeyPress(key);
    }

private:
    std::function<void()> m_onEnter;
};

} // namespace

TMolPanel::TMolPanel(gui::TComponent* owner, chemobjects::TPanelActor& actor, document::TGraphInterface& interface)
    : TGrPanel(owner, IDD_PROPERTIES, PanelStyle::All), m_interface(interface),
      m_styleBox(Make<TStyleNameBox>(this, [this] { SendStyleName(pncLoadStyle); })),
      m_pages(Make<TGrSubDlgControl>(this, IDC_PAGES)), m_common(Make<TCommonStylePage>(this, &m_pages, actor)),
      m_atom(Make<TAtomStylePage>(this, &m_pages, actor)), m_bond(Make<TBondStylePage>(this, &m_pages, actor))
{
    HelpContext = TOPIC_PROPERTIES;
    for (TMolStylePage* page : std::initializer_list<TMolStylePage*>{&m_common, &m_atom, &m_bond})
        m_pages.AddPage(page);
}

TMolStylePage& TMolPanel::ActivePage() const
{
    return m_pages.ActivePage() ? static_cast<TMolStylePage&>(*m_pages.ActivePage()) : m_common;
}

void TMolPanel::ShowPage()
{
    ActivePage().ShowValues();
}

void TMolPanel::StorePage()
{
    ActivePage().StoreValues();
}

void TMolPanel::ShowAtom()
{
    m_pages.SelectPage(m_atom.PageIndex());
    m_atom.SelectPartsFromPreview();
}

void TMolPanel::ShowBond(chemobjects::TBondKind kind)
{
    m_pages.SelectPage(m_bond.PageIndex());
    m_bond.SelectParts(KindBit(kind));
}

void TMolPanel::ShowCommon()
{
    m_pages.SelectPage(m_common.PageIndex());
    ShowPage();
}

void TMolPanel::RefreshValueBox()
{
    if (&ActivePage() == &m_atom)
        m_atom.RefreshValueBox();
}

std::string TMolPanel::StyleName() const
{
    return m_styleBox.GetEditText();
}

void TMolPanel::ShowStyleName(std::string_view name)
{
    m_styleBox.SetText(name);
}

void TMolPanel::SetupControls()
{
    FillStyleBox(false);
}

void TMolPanel::FillStyleBox(bool keepText)
{
    m_interface.HandleCommand(pncFillStyleNames, keepText, static_cast<window::TOWLComboBox*>(&m_styleBox));
}

void TMolPanel::SendStyleName(int code)
{
    m_styleBox.SetDroppedDown(false);
    if (m_interface.HandleCommand(code, {}, StyleName().c_str()))
        FillStyleBox(code != pncDeleteStyle);
}

void TMolPanel::ControlClicked(int id)
{
    static const std::map<int, int> codes{{IDC_APPLY, pncApply},
                                          {IDC_UPDATE_FROM, pncUpdateFrom},
                                          {IDC_SET_DEFAULT, pncSetDefault},
                                          {IDC_RESTORE_DEFAULT, pncRestoreDefault}};
    if (IsCaptionButtonId(id))
        return TGrPanel::ControlClicked(id);
    StorePage();
    if (const auto code = codes.find(id); code != codes.end()) {
        m_interface.HandleCommand(code->second, {}, {});
        gui::SetFocus(window::MainWindowHandle());
    } else if (id == IDC_SAVE_STYLE || id == IDC_DELETE_STYLE) {
        SendStyleName(id == IDC_SAVE_STYLE ? pncSaveStyle : pncDeleteStyle);
    }
}

void TMolPanel::SelectionChanged(int id)
{
    if (id == IDC_STYLE_NAME && m_styleBox.ItemIndex() >= 0) {
        m_styleBox.SetItemIndex(m_styleBox.ItemIndex());
        SendStyleName(pncLoadStyle);
    }
}

void TMolPanel::Dispatch(gui::TMessage& message)
{
    if (message.Msg == gui::WM_ACTIVATE && IsCreated() && !IsDestroying())
        ActivePage().UnitsChanged();
    TGrPanel::Dispatch(message);
}

void TMolPanel::BeforeDestruction()
{
    if (OnEnd)
        OnEnd();
    TGrPanel::BeforeDestruction();
}

} // namespace qor::panels
