#include "controls/MainWindow.h"
#include "controls/help/CommandHelp.h"
#include "controls/lines/StatusLine.h"
#include "lib/window/Help.h"
#include "lib/window/WindowHelpers.h"
#include "platform/gui/MessageQueue.h"

namespace qor::controls {

using namespace gui;
using namespace window;

TSLControl::TSLControl(TComponent* owner, TStatusLine* line, TSLKind kind)
    : TBandWindow(owner, WS_CHILD | WS_CLIPSIBLINGS), Kind(kind), Line(line)
{
    ShowHint = true;
    if (Line)
        Line->PreparePort(Port);
}

TSLControl::~TSLControl()
{
    if (Line)
        Line->RemoveControl(this);
}

const THandlerTable& TSLControl::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TBandWindow::Handlers(), {
        {WM_MOUSEMOVE, [](TSLControl& self, TMessage& message) {
            self.DefaultMessage(message);
            self.Notify(TSLEvent::MouseMoved);
        }},
    }};
    // clang-format on
    return table;
}

void TSLControl::InitWindow()
{
    TBandWindow::InitWindow();
    if (!CommandTarget)
        SetCommandTarget(Line ? Line->ParentWindow() : ApplicationMainWindow());
}

void TSLControl::Notify(TSLEvent event)
{
    if (event == TSLEvent::MouseMoved)
        SetHelpContext(HelpContext != 0 || !Line ? HelpContext : Line->GetHelpContext());
}

void TSLControl::RemoveFromLine()
{
    if (Line)
        Line->HideControl(this);
}

void TSLControl::SetHintFromResource(int stringId)
{
    Hint = core::LoadStringRes(stringId);
}

void TSLControl::PostCommand(int commandId) const
{
    if (commandId != 0)
        PostMessage(ControlHandle(Line ? Line->ParentWindow() : CommandTarget), WM_COMMAND, commandId);
}

void TSLControl::ContentsChanged(int oldWidth)
{
    if (Line && NeededWidth() != oldWidth)
        Line->Relayout();
    Invalidate();
}

void TSLControl::ShowText(const std::string& text)
{
    if (text == Text())
        return;
    const int oldWidth = NeededWidth();
    SetText(text);
    ContentsChanged(oldWidth);
}

int TSLControl::LineTextHeight() const
{
    return Line ? Line->LineTextHeight() : Port.Font.Height();
}

TSLCommandControl::TSLCommandControl(TComponent* owner, TStatusLine* line, int commandId, TSLKind kind)
    : TSLControl(owner, line, kind), CommandId(commandId)
{}

const THandlerTable& TSLCommandControl::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TSLControl::Handlers(), {
        {WM_LBUTTONUP, &TSLCommandControl::WMLButtonUp},
        {WM_CAPTURECHANGED, &TSLCommandControl::EndTracking},
    }};
    // clang-format on
    return table;
}

void TSLCommandControl::Execute()
{
    PostCommand(CommandId);
}

void TSLCommandControl::Notify(TSLEvent event)
{
    if (event == TSLEvent::MouseMoved) {
        if (!ApplicationMainWindow() || (CommandId != 0 && ReportCommandHelp(CommandId) && GetHelpContext() != 0))
            return;
    }
    TSLControl::Notify(event);
}

bool TSLCommandControl::AnswersTo(int commandId) const
{
    return LOWORD(commandId) == LOWORD(CommandId);
}

void TSLCommandControl::SetEnabled(int commandId, bool enabled)
{
    if (AnswersTo(commandId))
        SetEnabledState(enabled);
}

void TSLCommandControl::SetEnabledState(bool enabled)
{
    if (std::exchange(m_enabledState, enabled) != enabled)
        Invalidate();
    Notify(TSLEvent::EnabledChanged);
}

void TSLCommandControl::WMLButtonDown(TMessage&)
{
    if (m_tracking)
        return;
    SetCapture(Handle());
    m_tracking = true;
    Notify(TSLEvent::MouseDown);
}

void TSLCommandControl::WMLButtonUp(TMessage& message)
{
    if (!m_tracking)
        return;
    EndTracking();
    if (m_enabledState && ClientRect().Contains(PointFromParam(message.LParam)))
        Execute();
}

void TSLCommandControl::EndTracking()
{
    if (!std::exchange(m_tracking, false))
        return;
    if (GetCapture() == ExistingHandle())
        ReleaseCapture();
    Notify(TSLEvent::MouseUp);
}

} // namespace qor::controls
