#include "controls/panels/GrPanel.h"

#include "controls/drawing/Look.h"
#include "graphics/ports/InterfaceFonts.h"
#include "lib/core/Numbers.h"
#include "lib/window/Application.h"
#include "lib/window/controls/TextControls.h"
#include "platform/gui/Menus.h"

namespace qor::controls {

using namespace gui;
using namespace window;

namespace {

constexpr int CloseBitmap = 2800, RollUpBitmap = 2801, UnrollBitmap = 2802, HelpBitmap = 2803;
constexpr int LastTextButtonId = 79;
constexpr int CaptionInset = 2;

COLORREF CaptionColor(bool active)
{
    return GetSysColor(active ? COLOR_ACTIVECAPTION : COLOR_INACTIVECAPTION);
}

/// A light plate on the caption band.
class TCaptionButton : public TPanelBmpBtn
{
public:
    TCaptionButton(TGrPanel& panel, int id, int bitmap)
        : TPanelBmpBtn(&panel, id, AddToolImageFromResource(bitmap), 0, 0, panel.ButtonSize(), panel.ButtonSize())
    {
        SetColor(CaptionColor(false));
    }

protected:
    void DrawUp(graphics::TDCPort& port) override { DrawOnBand(port, Hot() ? HotLightness : RestingLightness); }
    void DrawDown(graphics::TDCPort& port) override { DrawOnBand(port, PressedLightness); }

private:
    static constexpr int RestingLightness = 72, HotLightness = 100, PressedLightness = 50;

    void DrawOnBand(graphics::TDCPort& port, int lightness)
    {
        const COLORREF fill = BlendColors(Color(), Look().Paper, lightness);
        DrawPlate(port.DC, ClientRect().Inflated(-1, -1), fill, fill);
        DrawFace(port, ClientRect());
    }
};

bool IsSystemCommand(int id)
{
    return id == SC_CLOSE || id == SC_MOVE || id == SC_MAXIMIZE || id == SC_MINIMIZE;
}

} // namespace

TGrPanel::TGrPanel(TComponent* owner, const system::TResourceId& name, unsigned panelStyle)
    : TGrBaseDialog(owner, name), m_panelStyle(panelStyle)
{
    SetStyle((GetStyle() & ~WS_CAPTION) | WS_SYSMENU);
    SetBorderStyle(TBorderStyle::None);
    DialogFont = graphics::InterfaceFont();
    TControlHost::PreparePort();
    m_closeButton = MakeCaptionButton(PanelStyle::CloseButton, IdPanelClose, CloseBitmap, "Close");
    m_rollUpButton = MakeCaptionButton(PanelStyle::RollUpButton, IdPanelRollUp, RollUpBitmap, "Roll Up");
    m_helpButton = MakeCaptionButton(PanelStyle::HelpButton, IdPanelHelp, HelpBitmap, "Help");
}

TPanelBmpBtn* TGrPanel::MakeCaptionButton(unsigned styleBit, int id, int bitmap, std::string_view hint)
{
    if (!(m_panelStyle & styleBit))
        return nullptr;
    auto& button = Make<TCaptionButton>(*this, id, bitmap);
    button.Hint = hint;
    button.ShowHint = true;
    return &button;
}

const THandlerTable& TGrPanel::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TGrBaseDialog::Handlers(), {
        {WM_ACTIVATE, &TGrPanel::WMActivate},
        {WM_CHILDRESIZED, &TGrPanel::WMChildResized},
        {WM_SYSCOMMAND, &TGrPanel::WMSysCommand},
        {WM_NCHITTEST, [](TGrPanel&, TMessage& message) { message.Result = HTCAPTION; }},
        {WM_NCRBUTTONDOWN, &TGrPanel::WMNCRButtonDown},
        {WM_NCLBUTTONDBLCLK, &TGrPanel::WMNCLButtonDblClk},
    }};
    // clang-format on
    return table;
}

void TGrPanel::FillWindowClass(WNDCLASS& windowClass)
{
    TGrBaseDialog::FillWindowClass(windowClass);
    windowClass.Style |= CS_DBLCLKS | CS_SAVEBITS;
}

void TGrPanel::InitWindow()
{
    TGrBaseDialog::InitWindow();
    CreateTextButtons();
    Arrange();
    SetupControls();
    TrimSystemMenu();
}

bool TGrPanel::CreateControlWindow(TControl* control)
{
    return CreateWindowObject(control, false);
}

void TGrPanel::CreateTextButtons()
{
    for (int id = IdPanelClose; id <= LastTextButtonId; ++id)
        if (dynamic_cast<TOWLStatic*>(ChildById(id)))
            CreateControlWindow(&Make<TPanelTextBtn>(this, id));
}

void TGrPanel::TrimSystemMenu()
{
    TMenuItem& menu = SystemMenu();
    for (int index = menu.Count() - 1; index >= 0; --index) {
        const int command = menu.Item(index).Command;
        const bool rolls = command == SC_MINIMIZE || command == SC_MAXIMIZE;
        const bool wanted = menu.Item(index).IsSeparator() ? m_rollUpButton && m_closeButton
                                                           : command == SC_MOVE || (rolls && m_rollUpButton) ||
                                                                 (command == SC_CLOSE && m_closeButton);
        if (!wanted)
            menu.Remove(index);
    }
    UpdateSystemMenu();
}

void TGrPanel::UpdateSystemMenu()
{
    for (const int command : {SC_MINIMIZE, SC_MAXIMIZE})
        if (TMenuItem* item = SystemMenu().FindCommand(command))
            item->Enabled = m_rolledUp == (command == SC_MAXIMIZE);
}

int TGrPanel::CaptionHeight() const
{
    return m_panelStyle & PanelStyle::Caption ? GetSystemMetrics(SM_CYCAPTION) + 2 * CaptionInset : 0;
}

int TGrPanel::ButtonSize() const
{
    constexpr double ShareOfCaption = 0.75;
    return core::TrueRound(CaptionHeight() * ShareOfCaption);
}

TRect TGrPanel::GetCaptionRect() const
{
    return TRect{0, 0, ClientWidth(), CaptionHeight()}.Inflated(-CaptionInset, -CaptionInset);
}

void TGrPanel::Arrange()
{
    PreparePort();
    const TRect contents = GetChildrenBounds(*this, false);
    if (contents.IsEmpty())
        return;
    OffsetChildren(*this, TPoint{ContentMargin, CaptionHeight() + ContentMargin} - contents.TopLeft(), false);
    SetUnrolledSize({contents.Width() + 2 * ContentMargin, CaptionHeight() + contents.Height() + 2 * ContentMargin});
}

void TGrPanel::SetUnrolledSize(TSize size)
{
    m_unrolledSize = size;
    SetSize({size.Width, m_rolledUp ? CaptionHeight() : size.Height});
}

void TGrPanel::UpdateLayout()
{
    const TSize caption{ClientWidth(), CaptionHeight()};
    if (!IsCreated() || std::exchange(m_lastCaption, caption) == caption)
        return;

    const int side = ButtonSize(), inset = (caption.Height - side) / 2;
    int right = caption.Width - inset;
    if (m_closeButton)
        m_closeButton->SetBounds(inset, inset, side, side);
    for (TPanelBmpBtn* button : {m_rollUpButton, m_helpButton})
        if (button)
            button->SetBounds(right -= side, inset, side, side);
    Arrange();
}

void TGrPanel::WMSize(TMessage& message)
{
    TGrBaseDialog::WMSize(message);
    UpdateLayout();
}

void TGrPanel::WMChildResized(TMessage& message)
{
    if (const TControl* child = FindControl(WindowFromParam(message.LParam)); child && child->Parent() == this)
        CloseUpNeighbours(*child);
    if (const TRect contents = GetChildrenBounds(*this, false); !SizeLocked && !contents.IsEmpty())
        SetUnrolledSize({contents.Right + ContentMargin, contents.Bottom + ContentMargin});
}

void TGrPanel::Paint(HDC dc)
{
    UpdateLayout();
    FrameRect(dc, ClientRect(), Look().StrongEdge);
    if (CaptionHeight() == 0)
        return;

    TRect title = GetCaptionRect();
    FillRect(dc, title, CaptionColor(m_active));
    if (m_closeButton)
        title.Left = m_closeButton->BoundsRect().Right;
    if (const TPanelBmpBtn* first = m_helpButton ? m_helpButton : m_rollUpButton)
        title.Right = first->Left();
    DrawCaption(dc, title, Text(), m_active);
}

void TGrPanel::ToggleRollUp()
{
    if (!m_rolledUp)
        m_unrolledSize = BoundsRect().Size();
    m_rolledUp = !m_rolledUp;
    SetUnrolledSize(m_unrolledSize);
    if (m_rollUpButton) {
        m_rollUpButton->SetImage(AddToolImageFromResource(m_rolledUp ? UnrollBitmap : RollUpBitmap));
        m_rollUpButton->Hint = m_rolledUp ? "Unroll" : "Roll Up";
    }
    UpdateSystemMenu();
    Invalidate();
    if (const HWND main = MainWindowHandle(); m_active && main)
        PostMessage(main, WM_PANELROLLED);
}

void TGrPanel::ControlClicked(int id)
{
    if (id == IdPanelClose)
        PostMessage(Handle(), WM_CLOSE);
    else if (id == IdPanelHelp)
        Perform(WM_HELP);
    else if (id == IdPanelRollUp)
        ToggleRollUp();
}

bool TGrPanel::InCaption(const TMessage& message) const
{
    return ScreenToClient(PointFromParam(message.LParam)).Y < CaptionHeight();
}

void TGrPanel::WMNCRButtonDown(TMessage& message)
{
    if (InCaption(message))
        TrackPopupMenu(SystemMenu(), TPM_RIGHTBUTTON, PointFromParam(message.LParam), Handle());
    else
        DefaultMessage(message);
}

void TGrPanel::WMNCLButtonDblClk(TMessage& message)
{
    if (InCaption(message))
        ControlClicked(IdPanelRollUp);
}

void TGrPanel::WMSysCommand(TMessage& message)
{
    if (const int command = LOWORD(message.WParam); command == SC_MINIMIZE || command == SC_MAXIMIZE)
        ControlClicked(IdPanelRollUp);
    else
        DefaultMessage(message);
}

void TGrPanel::WMCommand(TMessage& message)
{
    const bool fromMenu = !SenderWindow(message) && NotifyCode(message) == 0;
    if (fromMenu && CommandId(message) == IDOK)
        PassEnterToFocus();
    else if (fromMenu && IsSystemCommand(CommandId(message)))
        SendMessage(Handle(), WM_SYSCOMMAND, CommandId(message));
    else
        TGrBaseDialog::WMCommand(message);
}

void TGrPanel::CMDialogKey(TMessage& message)
{
    if (message.WParam == VK_RETURN)
        PassEnterToFocus();
    TGrBaseDialog::CMDialogKey(message);
}

void TGrPanel::PassEnterToFocus()
{
    const HWND focus = GetFocus();
    const HWND target = WindowObjectOfHandle(focus) ? focus : GetParent(focus);
    if (IsChild(ExistingHandle(), target) && WindowObjectOfHandle(target))
        SendMessage(target, WM_TAKETYPEDTEXT);
}

void TGrPanel::WMActivate(TMessage& message)
{
    SetActive(LOWORD(message.WParam) != WA_INACTIVE);
    DefaultMessage(message);
}

void TGrPanel::SetActive(bool active)
{
    if (std::exchange(m_active, active) == active)
        return;
    if (active) {
        m_acceleratorPause.emplace();
        if (TOWLApplication* application = OWLApplication())
            application->SetActivePanel(this);
    } else {
        m_acceleratorPause.reset();
    }
    if (IsDestroying())
        return;
    for (TPanelBmpBtn* button : {m_closeButton, m_helpButton, m_rollUpButton})
        if (button)
            button->SetColor(CaptionColor(active));
    Invalidate();
}

} // namespace qor::controls
