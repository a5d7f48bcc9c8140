#include "panels/radicals/TemplateToolBar.h"

#include "chemobjects/chemistry/ExternEdMol.h"
#include "controls/MainWindow.h"
#include "editor/structure/MolCommands.h"
#include "lib/core/AppSettings.h"
#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"
#include "lib/window/WindowHelpers.h"
#include "panels/Questions.h"
#include "panels/files/PrivateFiles.h"
#include "panels/radicals/RadicalImages.h"
#include "panels/radicals/Radicals.h"
#include "panels/res/Panels.rh"
#include "platform/gui/MessageQueue.h"

namespace qor::panels {

using namespace chemobjects;
using namespace controls;
using namespace gui;
using namespace window;
using editor::MolCommand::RadicalsTable;
using editor::MolCommand::TemplateButton;

namespace {

constexpr std::string_view RadicalsKey = "RADICALS";

} // namespace

TRadicalButton::TRadicalButton(TToolbar& owner, const TRadical& radical)
    : TCheckButton(owner, TemplateButton, RadicalToolImage(radical), radical.Name), Radical(radical)
{}

int TRadicalButton::RadicalId() const
{
    return Radical.Id;
}

void TRadicalButton::MouseUp(HWND target, TPoint point)
{
    if (!Tracking())
        return;
    const bool clicked = Enabled() && ContainsPoint(point);
    SetTracking(false);
    SetChecked(clicked != WasDown);
    if (clicked && Down()) {
        PostMessage(Owner.Handle(), WM_RADICALCLICKED, 0, RadicalId());
        PostMessage(target, WM_COMMAND, CommandId());
    }
}

void TRadicalButton::SetChecked(bool checked)
{
    TCheckButton::SetChecked(checked);
    if (!checked)
        return;
    for (const auto& tool : Owner.Tools())
        if (tool.get() != this && tool->CommandId() == CommandId())
            tool->SetChecked(false);
}

TTemplateToolBar::TTemplateToolBar(TComponent* owner, TBarOrientation orientation, const system::TResourceId& resource)
    : TGraphToolBar(owner, orientation, resource)
{
    // The bar has one width, with radicals or without.
    for (const auto& tool : Tools())
        if (auto* button = dynamic_cast<TToolButton*>(tool.get()))
            button->SetImageSize(RadicalToolImageSize);
    ToolsChanged();
}

const THandlerTable& TTemplateToolBar::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TGraphToolBar::Handlers(), {
        {WM_RADICALCLICKED, &TTemplateToolBar::OnRadicalClicked},
        {WM_LBUTTONDBLCLK, &TTemplateToolBar::OnDoubleClick},
    }};
    // clang-format on
    return table;
}

void TTemplateToolBar::FillWindowClass(WNDCLASS& windowClass)
{
    TGraphToolBar::FillWindowClass(windowClass);
    windowClass.Style |= CS_DBLCLKS;
}

TRadicalButton* TTemplateToolBar::ButtonOf(int id) const
{
    return m_buttons.FirstThat([id](const TRadicalButton& button) { return button.RadicalId() == id; });
}

TRadicalButton* TTemplateToolBar::PressedRadicalButton() const
{
    return m_buttons.FirstThat([](const TRadicalButton& button) { return button.Down(); });
}

void TTemplateToolBar::PressRadical(int id)
{
    if (TRadicalButton* button = ButtonOf(id))
        button->SetChecked(true);
}

void TTemplateToolBar::AddRadical(int id, bool press)
{
    if (const TRadical* radical = TakeRadical(id); radical && !ButtonOf(id) && FindTool(RadicalsTable)) {
        const int slot = m_buttons.NextSlot();
        RemoveToolObject(m_buttons.At(slot));
        auto button = std::make_unique<TRadicalButton>(*this, *radical);
        m_buttons.Put(slot, *button);
        InsertToolAfter(RadicalsTable, std::move(button));
        PostMessage(ControlHandle(ApplicationMainWindow()), WM_REDOCK);
    }
    if (press)
        PressRadical(id);
}

std::unique_ptr<TExternEdMol> TTemplateToolBar::TakeTemplate(graphics::TBasePicture* picture,
                                                             const TAtomStyle& atomStyle, const TBondStyle& bondStyle)
{
    const TRadicalButton* button = PressedRadicalButton();
    if (!button)
        return nullptr;
    m_buttons.MarkUsed(button);
    return TExternEdMol::CreateFromMolecule(button->Radical, bondStyle, atomStyle, picture, true);
}

void TTemplateToolBar::SaveRadicals() const
{
    // Backwards, since loading puts each button in front of the others.
    std::string ids;
    for (const auto& tool : Tools())
        if (const auto* button = dynamic_cast<const TRadicalButton*>(tool.get()))
            ids.insert(0, std::to_string(button->RadicalId()) + (ids.empty() ? "" : ","));
    core::WriteSettingString(StructureSettings, RadicalsKey, ids);
}

void TTemplateToolBar::LoadRadicalButtons()
{
    const std::string ids = core::ReadSettingString(StructureSettings, RadicalsKey, "");
    std::string word;
    for (int position = 1; core::NextWord(ids, position, " ,", word);)
        if (int id = 0; core::StrToIntChecked(word, id))
            AddRadical(id, false);
}

void TTemplateToolBar::OnRadicalClicked(TMessage& message)
{
    m_buttons.MarkUsed(ButtonOf(static_cast<int>(message.LParam)));
}

void TTemplateToolBar::OnDoubleClick()
{
    if (m_buttons.Count() == 0 || !IsWindowVisible(ControlHandle(ParentWindow())) ||
        !AskYesNo({}, IDS_RADICAL_BAR, IDS_REMOVE_RADICAL_BUTTONS, {}))
        return;
    for (TRadicalButton* button : std::exchange(m_buttons, {}).Items())
        RemoveToolObject(button);
    PostMessage(ControlHandle(ApplicationMainWindow()), WM_REDOCK);
    SaveRadicals();
}

} // namespace qor::panels
