#include "panels/statusline/PropertyButtons.h"

#include "controls/bands/Docking.h"
#include "controls/drawing/Look.h"
#include "controls/drawing/SharedObjects.h"
#include "lib/core/AppSettings.h"
#include "lib/window/WindowHelpers.h"
#include "lib/window/menus/Menus.h"
#include "panels/files/PrivateFiles.h"
#include "platform/gui/MessageQueue.h"

namespace qor::panels {

using namespace controls;
using namespace gui;
using namespace window;

namespace {

constexpr std::string_view PropertyKey = "MolProperty";
constexpr std::size_t MaxCaptionLength = 30;
constexpr std::string_view ButtonWidthSample = "_________________";
constexpr int ArrowRoom = 16, ArrowHalfWidth = 3;

std::string CaptionOf(const TMenuItem& item)
{
    std::string caption = item.Caption.substr(0, MaxCaptionLength);
    std::erase(caption, '&');
    return caption;
}

void DrawUpArrow(HDC dc, TPoint centre, COLORREF colour)
{
    const TPoint corners[] = {centre + TPoint{-ArrowHalfWidth, 2}, centre + TPoint{ArrowHalfWidth, 2},
                              centre + TPoint{0, -2}};
    const TSavedDC saved(dc);
    SelectObject(dc, NULL_PEN);
    SelectObject(dc, SolidBrushFor(colour));
    Polygon(dc, corners);
}

} // namespace

TPropMenu::TPropMenu(std::unique_ptr<TMenuItem> libraryMenu) : m_menu(MenuCreatePopup())
{
    MenuAppendItem(m_menu.get(), MF_STRING, FirstPropertyCommand + FormulaWeightProperty, "Formula Weight");
    MenuAppendItem(m_menu.get(), MF_STRING, FirstPropertyCommand + CompositionProperty, "Composition");
    if (!libraryMenu || libraryMenu->Count() == 0)
        return;
    MenuAppendItem(m_menu.get(), MF_SEPARATOR, 0);
    while (libraryMenu->Count() > 0)
        m_menu->Add(libraryMenu->Remove(0));
}

TMenuItem* TPropMenu::ItemOf(int index) const
{
    const bool inRange = index >= 0 && index <= LastPropertyCommand - FirstPropertyCommand;
    return inRange ? m_menu->FindCommand(FirstPropertyCommand + index) : nullptr;
}

TSLPropButton::TSLPropButton(TComponent* owner, TStatusLine* line, int commandId,
                             std::unique_ptr<TMenuItem> libraryMenu)
    : TSLTextButton(owner, line, " ", commandId), m_menu(std::move(libraryMenu))
{
    // A choice that needs a missing library stays stored, for when that is back.
    if (const int stored = core::ReadSettingIntFrom(StructureSettings, PropertyKey, m_index); m_menu.ItemOf(stored))
        m_index = stored;
    SelectProperty(m_index);
}

void TSLPropButton::SelectProperty(int index)
{
    TMenuItem* item = m_menu.ItemOf(index);
    if (!item)
        return;
    if (index != m_index)
        core::WriteSettingIntTo(StructureSettings, PropertyKey, index);
    m_menu.ItemOf(std::exchange(m_index, index))->Checked = false;
    item->Checked = true;
    SetText(CaptionOf(*item));
}

void TSLPropButton::Execute()
{
    MenuTrackPopup(&m_menu.Menu(), TPM_RIGHTALIGN | TPM_BOTTOMALIGN, ClientToScreen({Width() - 1, 0}), Handle());
}

void TSLPropButton::WMCommand(TMessage& message)
{
    const int index = window::CommandId(message) - FirstPropertyCommand;
    if (!m_menu.ItemOf(index))
        return TSLTextButton::WMCommand(message);
    SelectProperty(index);
    PostCommand(CommandId);
}

int TSLPropButton::NeededWidth() const
{
    return std::max(Port.Font.TextWidth(ButtonWidthSample), TSLTextButton::NeededWidth()) + ArrowRoom;
}

void TSLPropButton::PaintContents()
{
    TSLButton::PaintContents();
    const COLORREF colour = EnabledState() ? Look().Text : Look().DisabledText;
    TRect textRect = ClientRect();
    DrawUpArrow(Port.DC, TakeBand(textRect, TEdge::Right, ArrowRoom).Centre(), colour);
    Port.Font.SetColor(colour);
    Port.DrawTextInRect(textRect, Text(), graphics::AlignRight | graphics::AlignMiddle);
}

} // namespace qor::panels
