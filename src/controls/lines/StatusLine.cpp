#include "controls/lines/StatusLine.h"

#include "controls/bands/Docking.h"
#include "controls/drawing/Look.h"
#include "controls/help/CommandHelp.h"
#include "controls/lines/LineToolBar.h"
#include "graphics/ports/InterfaceFonts.h"
#include "lib/window/Help.h"
#include "lib/window/WindowHelpers.h"
#include "platform/gui/MessageQueue.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;
using namespace window;

namespace {

constexpr int TextPadding = 6;

} // namespace

TStatusLine::TStatusLine(TComponent* owner, TDockSide side)
    : TBandWindow(owner, WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS), DockSide(side)
{
    SetSize({8, 8});
    m_fillControl = m_defaultSpacer = &Make<TSLSpacer>(this, this);
    m_defaultSpacer->Show();
}

TStatusLine::~TStatusLine()
{
    // The controls take themselves out of the groups, so they must go while those exist.
    m_destroying = true;
    ForEachChildWindow([](TControl& child) { child.Free(); });
}

const THandlerTable& TStatusLine::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TBandWindow::Handlers(), {
        {WM_DOCK, &TStatusLine::WMDock},
        {WM_MOUSEMOVE, &TStatusLine::ShowOwnHelp},
    }};
    // clang-format on
    return table;
}

void TStatusLine::InitWindow()
{
    TBandWindow::InitWindow();
    Relayout();
}

bool TStatusLine::Holds(const TSLControl* control) const
{
    return control && control->Parent() == this;
}

std::vector<TSLControl*> TStatusLine::AllControls() const
{
    std::vector<TSLControl*> all = m_leftControls;
    all.insert(all.end(), m_rightControls.begin(), m_rightControls.end());
    all.push_back(m_fillControl);
    return all;
}

void TStatusLine::Insert(std::vector<TSLControl*>& group, int position, TSLControl* control)
{
    if (!Holds(control))
        return;
    EnsureControlWindow(control);
    if (std::ranges::find(group, control) == group.end()) {
        group.insert(position >= 0 && position < std::ssize(group) ? group.begin() + position : group.end(), control);
        Relayout();
    }
    control->Show();
}

void TStatusLine::SetFillControl(TSLControl* control)
{
    m_fillControl->Hide();
    m_fillControl = Holds(control) ? control : m_defaultSpacer;
    EnsureControlWindow(m_fillControl);
    Relayout();
    m_fillControl->Show();
}

void TStatusLine::RemoveControl(TSLControl* control)
{
    const bool wasInGroup = std::erase(m_leftControls, control) + std::erase(m_rightControls, control) != 0;
    if (m_destroying || IsDestroying())
        return;
    if (control == m_fillControl)
        SetFillControl(nullptr);
    else if (wasInGroup)
        Relayout();
}

void TStatusLine::HideControl(TSLControl* control)
{
    if (!Holds(control))
        return;
    control->Hide();
    RemoveControl(control);
}

void TStatusLine::DeleteControl(TSLControl* control)
{
    if (!Holds(control))
        return;
    HideControl(control);
    control->CloseWindow();
}

void TStatusLine::EnsureControlWindow(TSLControl* control)
{
    if (IsCreated() && Holds(control) && !control->IsCreated())
        control->BuildWindow();
}

TSLControl* TStatusLine::FindControl(int commandId) const
{
    for (TSLControl* control : AllControls())
        if (control->AnswersTo(commandId))
            return control;
    return nullptr;
}

bool TStatusLine::EnableCommand(int commandId, bool enabled)
{
    TSLControl* control = FindControl(commandId);
    if (control)
        control->SetEnabled(commandId, enabled);
    return control != nullptr;
}

bool TStatusLine::CheckCommand(int commandId, bool checked)
{
    TSLControl* control = FindControl(commandId);
    if (control)
        control->SetChecked(commandId, checked);
    return control != nullptr;
}

void TStatusLine::SetHelpContext(int context)
{
    m_defaultSpacer->HelpContext = context;
    for (TControl* control : Controls())
        if (auto* toolBar = dynamic_cast<TSLToolBarControl*>(control))
            toolBar->Bar.HelpContext = context;
}

void TStatusLine::ShowOwnHelp(TMessage& message)
{
    window::SetHelpContext(0);
    ReportCommandHelp(0);
    if (window::GetHelpContext() == 0)
        window::SetHelpContext(GetHelpContext());
    DefaultMessage(message);
}

void TStatusLine::PreparePort(graphics::TDCPort& port) const
{
    graphics::SelectListFont(port);
}

int TStatusLine::LineTextHeight() const
{
    PreparePort(Port);
    return Port.Font.Height() + TextPadding;
}

int TStatusLine::NeededHeight() const
{
    int height = 0;
    for (const TSLControl* control : AllControls())
        height = std::max(height, control->NeededHeight());
    return height;
}

void TStatusLine::Relayout()
{
    if (!HandleAllocated() || m_destroying || IsDestroying())
        return;
    TRect free = ClientRect().Inflated(-FrameWidth, -FrameWidth);
    if (free.Height() != NeededHeight()) {
        // Docking again would find no more room than the last time.
        if (!Squeezed)
            PostMessage(ControlHandle(ParentWindow()), WM_REDOCK);
        return;
    }
    for (TSLControl* control : m_leftControls)
        control->SetBoundsRect(TakeBand(free, TEdge::Left, control->NeededWidth()));
    // On a line too short for both groups, the right one runs off the end rather than over the left one.
    for (const TSLControl* control : m_rightControls)
        free.Right -= control->NeededWidth();
    free.Right = std::max(free.Right, free.Left);
    m_fillControl->SetBoundsRect(free);
    free.Left = free.Right;
    for (auto control = m_rightControls.rbegin(); control != m_rightControls.rend(); ++control)
        (*control)->SetBoundsRect(TakeBand(free, TEdge::Left, (*control)->NeededWidth()));
}

void TStatusLine::WMDock(TMessage& message)
{
    TRect& free = FreeRectOf(message);
    Squeezed = free.Top >= free.Bottom;
    if (Squeezed)
        return;
    const TEdge edge = DockSide == TDockSide::Top ? TEdge::Top : TEdge::Bottom;
    const TRect band = TakeBand(free, edge, NeededHeight() + 2 * FrameWidth);
    Squeezed = free.Top >= free.Bottom;
    if (message.WParam != 0) {
        SetBoundsRect(band);
        Relayout();
    }
}

void TStatusLine::PaintFrame()
{
    TRect client = ClientRect();
    FillRect(Port.DC, TakeBand(client, DockSide == TDockSide::Top ? TEdge::Bottom : TEdge::Top, 1), Look().Edge);
}

} // namespace qor::controls
