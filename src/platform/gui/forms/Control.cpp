#include "platform/gui/Control.h"

#include "platform/gui/MessageQueue.h"
#include "platform/gui/drawing/Fonts.h"
#include "platform/gui/toolkit/CanvasPeer.h"
#include "platform/gui/toolkit/ControlAccess.h"
#include "platform/gui/toolkit/Toolkit.h"
#include "platform/gui/toolkit/TopLevel.h"

#include <algorithm>

// A control's place in its tree, its window and its properties.
namespace qor::gui {
namespace {

struct TFontCache : std::vector<std::pair<LOGFONT, HFONT>>
{};

void MoveTo(std::vector<TControl*>& list, TControl* control, int index)
{
    std::erase(list, control);
    list.insert(list.begin() + std::clamp(index, 0, static_cast<int>(list.size())), control);
}

} // namespace

HFONT TFont::Handle() const
{
    constexpr int PixelsPerInch = 96, PointsPerInch = 72;
    const LOGFONT wanted{.Height = -(Size * PixelsPerInch + PointsPerInch / 2) / PointsPerInch,
                         .Weight = Bold ? FW_BOLD : FW_NORMAL,
                         .Italic = Italic,
                         .Underline = Underline,
                         .FaceName = Name};
    auto& cache = Immortal<TFontCache>();
    for (const auto& [font, handle] : cache)
        if (font == wanted)
            return handle;
    return cache.emplace_back(wanted, CreateFontIndirect(wanted)).second;
}

TControl::TControl(TComponent* owner) : TComponent(owner) {}

TControl::~TControl()
{
    FreeComponents();
    while (!m_controls.empty()) {
        TControl& child = *m_controls.back();
        child.Detach();
        if (!child.Owner())
            child.Free();
    }
    Detach();
}

/// The window itself stays until the destructors have run, since they may still want it.
void TControl::BeforeDestruction()
{
    SendMessage(m_handle, WM_DESTROY);
}

HWND TControl::Handle()
{
    if (!m_handle && m_parent)
        m_parent->Handle();
    if (!m_handle)
        CreateHandle();
    return m_handle;
}

void TControl::CreateHandle()
{
    if (m_handle)
        return;
    TCreateParams params;
    CreateParams(params);
    if (m_handle)
        return;
    CreateWindowHandle(params);
    if (const TPeer* above = m_parent ? PeerOf(m_parent->PrecedingWindow(*this)) : nullptr)
        m_peer->Widget().stackUnder(&above->Widget());
    SendMessage(m_handle, WM_CREATE);
    if (m_parent)
        SendMessage(m_handle, WM_SIZE, SIZE_RESTORED, MAKELPARAM(ClientWidth(), ClientHeight()));
}

void TControl::CreateParams(TCreateParams& params)
{
    params.Style = (m_parent ? WS_CHILD : WS_POPUP) | (TabStop ? WS_TABSTOP : 0);
    params.WndParent = m_parent ? m_parent->Handle() : m_parentWindow;
}

void TControl::CreateWindowHandle(const TCreateParams& params)
{
    EnsureToolkit();
    const TSize expected = ClientRect().Size();
    m_handle = RegisterWindow(*this);
    m_peer = MakePeer(params);
    m_peer->Attach(m_handle, params, m_parent ? m_parent->Peer() : nullptr);
    m_peer->Widget().setEnabled(m_enabled || m_peer->AsCanvas());
    m_peer->SetAppearance(Font(), m_color);
    m_peer->Place(m_bounds);
    m_peer->Arrange(m_bounds.Size());
    MoveAnchoredControls({ClientWidth() - expected.Width, ClientHeight() - expected.Height});
    PropertyChanged();
    Realign();
}

std::unique_ptr<TPeer> TControl::MakePeer(const TCreateParams&)
{
    return std::make_unique<TCanvasPeer>();
}

void TControl::DestroyHandle()
{
    if (!m_handle)
        return;
    if (!IsDestroying())
        SendMessage(m_handle, WM_DESTROY);
    for (std::size_t i = 0; i < m_controls.size(); ++i)
        m_controls[i]->DestroyHandle();
    DestroyWindowHandle();
}

void TControl::DestroyWindowHandle()
{
    WithdrawInput(m_handle);
    ForgetQueuedWork(m_handle);
    UnregisterWindow(std::exchange(m_handle, {}));
    m_showing = false;
    m_peer.reset();
}

void TControl::RecreateWnd()
{
    if (m_handle)
        Perform(CM_RECREATEWND);
}

HWND TControl::PrecedingWindow(const TControl& control) const
{
    const auto next = std::find_if(std::ranges::find(m_controls, &control), m_controls.end(),
                                   [&](const TControl* other) { return other != &control && other->m_handle; });
    return next == m_controls.end() ? HWND{} : (*next)->m_handle;
}

void TControl::UpdateShowing()
{
    const auto wanted = [this] { return m_visible && (!m_parent || m_parent->m_showing); };
    if (wanted())
        Handle();
    if (!m_handle || wanted() == m_showing)
        return;

    const HWND window = m_handle;
    const bool show = m_showing = !m_showing;
    if (show && !m_parent)
        SendMessage(window, WM_SIZE, SIZE_RESTORED, MAKELPARAM(ClientWidth(), ClientHeight()));
    if (!show && !m_parent)
        HideTopLevel(*this);
    for (std::size_t i = 0; i < m_controls.size(); ++i)
        m_controls[i]->UpdateShowing();
    ShowingChanged();
    if (!FindControl(window) || m_showing != show)
        return;

    SendMessage(window, WM_SHOWWINDOW, show);
    if (TCanvasPeer* canvas = m_peer->AsCanvas())
        canvas->CoverVisibleArea(show, Color());
    if (!show)
        WithdrawInput(window);
    if (m_parent)
        m_peer->Widget().setVisible(show);
    else if (show)
        ShowTopLevel(*this);
}

void TControl::Detach()
{
    if (TForm* form = ParentForm(); form && form != this && ContainsControl(form->ActiveControl()))
        form->SetActiveControl(nullptr);
    DestroyHandle();
    if (TControl* parent = std::exchange(m_parent, nullptr)) {
        std::erase(parent->m_controls, this);
        std::erase(parent->m_tabList, this);
    }
}

void TControl::SetParent(TControl* parent)
{
    if (parent == m_parent)
        return;
    if (ContainsControl(parent))
        throw EInvalidOperation("A control cannot lie within itself");
    TControl* old = m_parent;
    Detach();
    if (old && m_align != TAlign::None)
        old->Realign();
    if (!parent)
        return;
    m_parent = parent;
    parent->m_controls.push_back(this);
    parent->m_tabList.push_back(this);
    if (m_align != TAlign::None)
        parent->Realign();
    UpdateShowing();
}

bool TControl::ContainsControl(const TControl* control) const
{
    while (control && control != this)
        control = control->m_parent;
    return control != nullptr;
}

TForm* TControl::ParentForm()
{
    return m_parent ? m_parent->ParentForm() : dynamic_cast<TForm*>(this);
}

void TControl::BringToFront()
{
    if (m_parent)
        MoveTo(m_parent->m_controls, this, static_cast<int>(m_parent->m_controls.size()));
    if (m_peer)
        m_peer->Widget().raise();
}

void TControl::SendToBack()
{
    if (m_parent)
        MoveTo(m_parent->m_controls, this, 0);
    if (m_peer)
        m_peer->Widget().lower();
}

void TControl::PropertyChanged()
{
    if (!m_peer)
        return;
    const bool outer = std::exchange(m_peer->Updating, true);
    UpdatePeer();
    m_peer->Updating = outer;
    if (m_parent)
        Invalidate();
}

void TControl::SetText(std::string_view text)
{
    if (text == m_text)
        return;
    m_text = text;
    PropertyChanged();
    Perform(CM_TEXTCHANGED);
}

void TControl::SetVisible(bool visible)
{
    if (visible == m_visible)
        return;
    m_visible = visible;
    if (m_parent && m_align != TAlign::None)
        m_parent->Realign();
    Perform(CM_VISIBLECHANGED);
}

void TControl::SetEnabled(bool enabled)
{
    if (enabled == m_enabled)
        return;
    m_enabled = enabled;
    if (!enabled && ContainsControl(FindControl(GetCapture())))
        SendMessage(GetCapture(), WM_CANCELMODE);
    if (m_peer && !m_peer->AsCanvas())
        m_peer->Widget().setEnabled(enabled);
    Perform(CM_ENABLEDCHANGED);
    SendMessage(m_handle, WM_ENABLE, enabled);
}

COLORREF TControl::Color() const
{
    return m_color ? *m_color : m_parent ? m_parent->Color() : GetSysColor(COLOR_BTNFACE);
}

void TControl::SetColor(COLORREF color)
{
    if (std::exchange(m_color, color) != color)
        AppearanceChanged();
}

TFont TControl::Font() const
{
    return m_font ? *m_font : m_parent ? m_parent->Font() : TFont{};
}

void TControl::SetFont(const TFont& font)
{
    if (std::exchange(m_font, font) != font)
        AppearanceChanged();
}

void TControl::AppearanceChanged()
{
    if (m_peer)
        m_peer->SetAppearance(Font(), m_color);
    for (TControl* child : m_controls)
        child->AppearanceChanged();
}

int TControl::TabOrder() const
{
    return m_parent ? static_cast<int>(std::ranges::find(m_parent->m_tabList, this) - m_parent->m_tabList.begin()) : -1;
}

void TControl::SetTabOrder(int order)
{
    if (m_parent && order >= 0)
        MoveTo(m_parent->m_tabList, this, order);
}

void TControl::GetTabOrderList(std::vector<TControl*>& list)
{
    for (TControl* control : m_tabList) {
        list.push_back(control);
        control->GetTabOrderList(list);
    }
}

bool TControl::CanFocus() const
{
    return !m_parent || (m_visible && m_enabled && m_parent->CanFocus());
}

bool TControl::Focused() const
{
    return m_handle && GetFocus() == m_handle;
}

void TControl::SetFocus()
{
    if (!CanFocus())
        return;
    if (m_showing)
        gui::SetFocus(m_handle);
    else
        TControlAccess::NoteFocus(*this);
}

void TControl::Invalidate()
{
    InvalidateRect(m_handle);
}

void TControl::Update()
{
    UpdateWindow(m_handle);
}

void TControl::Repaint()
{
    Invalidate();
    Update();
}

} // namespace qor::gui
