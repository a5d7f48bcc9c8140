#include "controls/toolbars/MultipleCheckButton.h"

#include "controls/MainWindow.h"
#include "controls/drawing/Look.h"
#include "controls/drawing/SharedObjects.h"
#include "controls/popups/ListWindows.h"
#include "lib/core/Exceptions.h"
#include "lib/window/WindowHelpers.h"
#include "platform/gui/MessageQueue.h"

namespace qor::controls {

using namespace gui;
using namespace window;

namespace {

constexpr int ArrowArea = 10;
constexpr int ArrowSize = 5;
constexpr int PopUpPadding = 3;

bool StartsRow(const TTool& tool)
{
    return tool.Kind == TToolKind::Spacer && tool.Width() == 0;
}

} // namespace

TPopUpToolBar::TPopUpToolBar(TToolbar& holdingBar, TMultipleCheckButton& button, const system::TResourceId& resource)
    : THelpToolBar(&holdingBar, TBarOrientation::Top, resource), HoldingBar(holdingBar), Button(button)
{
    if (Tools().empty())
        throw core::EFail("The button has no alternatives");
    SetFlagBits(WindowFlag::CreateWithParent, false);
    SetStyle(WS_POPUP);
    SetExStyle(WS_EX_NOACTIVATE | WS_EX_TOPMOST);
    SetColor(Look().Paper);
    Origin = {PopUpPadding, PopUpPadding};
}

const THandlerTable& TPopUpToolBar::Handlers() const
{
    // clang-format off
    static const THandlerTable table{THelpToolBar::Handlers(), {
        {WM_KILLFOCUS, &TPopUpToolBar::Close},
        {WM_ACTIVATEAPP, &TPopUpToolBar::Close},
        {WM_CAPTURECHANGED, &TPopUpToolBar::Close},
        {WM_RBUTTONDOWN, &TPopUpToolBar::Close},
        {WM_CLOSE, &TPopUpToolBar::CloseProgram},
    }};
    // clang-format on
    return table;
}

TSize TPopUpToolBar::PlaceRows()
{
    const int thickness = RowThickness();
    TPoint position = Origin;
    int right = 0;
    for (const auto& tool : Tools()) {
        if (StartsRow(*tool))
            position = {Origin.X, position.Y + thickness};
        tool->SetPosition(position);
        AdvanceLayout(position, *tool);
        right = std::max(right, position.X);
    }
    return {right + PopUpPadding, position.Y + thickness + PopUpPadding};
}

void TPopUpToolBar::ToolsChanged()
{
    SetSize(PlaceRows());
    Invalidate();
}

TPoint TPopUpToolBar::OpeningCorner(TSize size) const
{
    const TRect button = Button.GetBounds().Moved(HoldingBar.ClientToScreen({}));
    if (HoldingBar.Orientation() == TBarOrientation::Top)
        return {button.Left - PopUpPadding, button.Bottom + 1};
    const bool atLeft = HoldingBar.Orientation() == TBarOrientation::Left;
    return {atLeft ? button.Right + 1 : button.Left - size.Width - 1, button.Top - PopUpPadding};
}

void TPopUpToolBar::Open()
{
    for (const auto& tool : Tools())
        tool->SetChecked(Button.Down() && tool->CommandId() == Button.CommandId());
    const TSize size = PlaceRows();
    SetBoundsRect(KeepOnScreen(TRect::At(OpeningCorner(size), size)));
    if (!IsCreated())
        BuildWindow();
    Show();
    // Without the focus, only the capture tells of a click elsewhere.
    SetCapture(Handle());
}

void TPopUpToolBar::Close()
{
    Hide();
    CancelPress();
    if (HandleAllocated() && GetCapture() == ExistingHandle())
        ReleaseCapture();
}

void TPopUpToolBar::CloseProgram()
{
    Close();
    PostMessage(ControlHandle(ApplicationMainWindow()), WM_CLOSE);
}

void TPopUpToolBar::WMLButtonDown(TMessage& message)
{
    if (ClientRect().Contains(PointFromParam(message.LParam)))
        THelpToolBar::WMLButtonDown(message);
    else
        Close();
}

void TPopUpToolBar::WMLButtonUp(TMessage& message)
{
    // The press that opened the bar ends here too: on a tool it chooses that, and elsewhere the bar stays open.
    if (!PressedTool())
        THelpToolBar::WMLButtonDown(message);
    if (!PressedTool())
        return;
    THelpToolBar::WMLButtonUp(message);
    Close();
}

void TPopUpToolBar::WMCommand(TMessage& message)
{
    if (TTool* tool = SenderWindow(message) ? nullptr : FindTool(window::CommandId(message))) {
        Close();
        Button.SelectAlternative(*tool, true);
    }
}

void TPopUpToolBar::RemoveToolObject(TTool* tool)
{
    if (tool && (tool->CommandId() != Button.CommandId() || SwitchAway(tool->CommandId())))
        THelpToolBar::RemoveToolObject(tool);
}

bool TPopUpToolBar::SwitchAway(int commandId)
{
    for (const auto& tool : Tools()) {
        if (tool->CommandId() != commandId && dynamic_cast<TCheckButton*>(tool.get())) {
            Button.SelectAlternative(*tool, Button.Down());
            return true;
        }
    }
    return false;
}

void TPopUpToolBar::PaintContents()
{
    FrameRect(Port.DC, ClientRect(), Look().StrongEdge);
    PaintTools();
}

TMultipleCheckButton::TMultipleCheckButton(TToolbar& owner, const system::TResourceId& alternatives)
    : TGroupButton(owner, 0, nullptr, "", 0), m_popUp(std::make_unique<TPopUpToolBar>(owner, *this, alternatives))
{
    TakeOver(*m_popUp->Tools().front());
    if (Image())
        SetImageSize(Image()->Size());
}

void TMultipleCheckButton::TakeOver(TTool& tool)
{
    RequestedId = tool.CommandId();
    SetCommandId(tool.CommandId());
    SetHelpText(tool.HelpText());
    InGroup = tool.InGroup;
    if (const auto* groupButton = dynamic_cast<TGroupButton*>(&tool))
        Group = groupButton->Group;
    if (const auto* button = dynamic_cast<TToolButton*>(&tool)) {
        Caption = button->Caption;
        SetImage(button->Image());
    }
}

void TMultipleCheckButton::SelectAlternative(TTool& tool, bool notify)
{
    const bool isNews = tool.CommandId() != CommandId() || !Down();
    TakeOver(tool);
    if (!notify)
        return;
    SetChecked(true);
    // Last, since the command may replace the tools of the bar.
    if (isNews)
        SendMessage(ControlHandle(Owner.ParentWindow()), WM_COMMAND, CommandId());
}

bool TMultipleCheckButton::AnswersTo(int commandId)
{
    const bool answers = m_popUp && (commandId == CommandId() || m_popUp->FindTool(commandId));
    if (answers)
        RequestedId = commandId;
    return answers;
}

void TMultipleCheckButton::SetChecked(bool checked)
{
    if (!m_popUp)
        return;
    if (TTool* requested = checked && RequestedId != CommandId() ? m_popUp->FindTool(RequestedId) : nullptr)
        TakeOver(*requested);
    if (RequestedId == CommandId())
        TGroupButton::SetChecked(checked);
}

void TMultipleCheckButton::GroupChanged(int group, int commandId)
{
    if (InGroup)
        TGroupButton::GroupChanged(group, commandId);
}

bool TMultipleCheckButton::InArrowArea(TPoint point) const
{
    const TRect square = TRect::At(GetBounds().BottomRight() - TPoint{ArrowArea, ArrowArea}, {ArrowArea, ArrowArea});
    return square.Contains(point) && !TRect::At(square.TopLeft(), {ArrowArea / 2, ArrowArea / 2}).Contains(point);
}

void TMultipleCheckButton::OpenPopUp()
{
    Owner.CancelPress();
    if (m_popUp)
        m_popUp->Open();
}

void TMultipleCheckButton::MouseDown(TPoint point)
{
    if (Enabled() && InArrowArea(point))
        OpenPopUp();
    else
        TGroupButton::MouseDown(point);
}

void TMultipleCheckButton::MouseMove(TPoint point)
{
    if (Enabled() && InArrowArea(point))
        OpenPopUp();
}

void TMultipleCheckButton::MouseUp(HWND target, TPoint point)
{
    if (InGroup)
        TGroupButton::MouseUp(target, point);
    else
        TCheckButton::MouseUp(target, point);
}

void TMultipleCheckButton::DrawFrame(HDC dc)
{
    TGroupButton::DrawFrame(dc);
    const TPoint tip = GetBounds().BottomRight() - TPoint{2, 2};
    const TPoint arrow[] = {tip, tip - TPoint{ArrowSize, 0}, tip - TPoint{0, ArrowSize}};
    const TSavedDC saved(dc);
    SelectObject(dc, NULL_PEN);
    SelectObject(dc, SolidBrushFor(Enabled() ? Look().QuietText : Look().StrongEdge));
    Polygon(dc, arrow);
}

} // namespace qor::controls
