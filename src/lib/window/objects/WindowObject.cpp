#include "lib/window/objects/WindowObject.h"

#include "lib/window/Errors.h"
#include "lib/window/objects/Placeholders.h"
#include "lib/window/objects/WindowStyles.h"
#include "platform/gui/Window.h"

#include <algorithm>

namespace qor::window {

using namespace gui;

TControl* TWindowObject::ParentWindow() const
{
    return ParentOrOwnerWindow(&m_control);
}

std::uint32_t TWindowObject::GetStyle() const
{
    if (m_style == 0)
        m_style = ComputeWindowStyle(m_control);
    return m_style;
}

void TWindowObject::SetStyle(std::uint32_t style)
{
    if (style == m_style)
        return;
    m_style = style & WS_POPUP ? style & ~WS_CHILD : style;
    ApplyWindowStyle(m_control, m_style);
}

void TWindowObject::SetExStyle(std::uint32_t style)
{
    if (std::exchange(m_exStyle, style) != style && m_control.HandleAllocated())
        m_control.RecreateWnd();
}

void TWindowObject::CreateWithGeometry(TComponent* parent, int id, const TRect& bounds)
{
    m_control.SetWindowId(id);
    if (!ClassIsWindowObject(parent))
        throw EOWLError("AParent for " + ClassName() + " [ID: " + std::to_string(id) + "] is not an OWL-like window [" +
                        (parent ? ComponentClassName(*parent) : "nil") + "]");

    SetFlagBits(WindowFlag::CreateWithParent | WindowFlag::WindowObject);
    AddChildWindow(parent, &m_control);
    m_control.SetBoundsRect(bounds);
    SetStyle(GetStyle() | WS_CHILD);
}

void TWindowObject::TakeOverItem(TControl* parent, int id, const std::function<void(TControl&)>& copy)
{
    TControl* placeholder = FindChildById(parent, id);
    m_control.SetWindowId(id);
    SetFlagBits(WindowFlag::CreateWithParent | WindowFlag::WindowObject);
    if (!placeholder) {
        AddChildWindow(parent, &m_control);
        SetFlagBits(WindowFlag::BindToItem);
        SetStyle(WS_CHILD | WS_VISIBLE);
        return;
    }

    const std::uint32_t style = WindowObjectStyle(placeholder);
    CopyPlaceholderProperties(&m_control, placeholder);
    ReplaceControl(parent, &m_control, placeholder);
    SetStyle(style);
    // A window that has just become a child has lost its frame, which must not cost it its size.
    m_control.SetBoundsRect(placeholder->BoundsRect());
    if (copy)
        copy(*placeholder);
    placeholder->Free();
}

bool TWindowObject::BuildWindow()
{
    if (GetStyle() & WS_CHILD)
        EnsureParent(m_control);
    MarkCreated();
    const HWND window = m_control.Handle();
    InitWindow();
    return static_cast<bool>(window);
}

void TWindowObject::InitWindow()
{
    MarkCreated();
    if (CreateChildren())
        TransferData(TTransfer::ToControls);
}

bool TWindowObject::CreateChildren()
{
    // Building a control may reorder the others.
    const std::vector<TControl*> controls = m_control.Controls();
    for (TControl* control : controls) {
        if (IsWindowObject(control))
            continue;
        const bool built = ClassIsWindowObject(control) ? CreateWindowObject(control, false) : !!control->Handle();
        if (!built)
            return false;
    }
    return !FirstChildThat([](TControl& child) {
        return WindowObjectHasFlags(&child, WindowFlag::CreateWithParent) && !CreateWindowObject(&child, false);
    });
}

void TWindowObject::FillWindowClass(WNDCLASS& windowClass)
{
    windowClass.ClassName = WindowClassName();
}

void TWindowObject::AdjustCreateParams(TCreateParams& params)
{
    params.WindowClass.Style = (params.WindowClass.Style & ~CS_DBLCLKS) | CS_HREDRAW | CS_VREDRAW;
    FillWindowClass(params.WindowClass);
    AdjustCreateStyle(params.Style);
    params.ExStyle |= m_exStyle;

    if (m_control.Parent() || m_control.ParentWindowHandle())
        return;
    if (auto* owner = dynamic_cast<TControl*>(m_control.Owner()))
        params.WndParent = owner->Handle();
}

void TWindowObject::AdjustCreateStyle(std::uint32_t& style) const
{
    constexpr std::uint32_t FrameBits = WS_BORDER | WS_DLGFRAME | WS_THICKFRAME;
    const std::uint32_t kept = GetStyle();
    if (kept & WS_POPUP)
        style = (style & ~WS_CHILD) | WS_POPUP;
    style = (style & ~FrameBits) | (kept & FrameBits);
    if (!(kept & WS_SYSMENU))
        style &= ~WS_SYSMENU;
}

void TWindowObject::CheckBoundItem() const
{
    if (!HasFlagBits(WindowFlag::BindToItem))
        return;
    const TControl* parent = ParentWindow();
    if (!parent || !parent->HandleAllocated())
        throw ECreationError(ClassName() + " has no created parent");

    const std::string id = std::to_string(GetId());
    const HWND item = GetDlgItem(parent->ExistingHandle(), GetId());
    if (!item)
        throw ECreationError(ClassName() + " doesn't has child with ID = " + id);
    if (!AttachToHandle(item))
        throw ECreationError("Window (ID = " + id + ") is already attached to an object");
}

bool TWindowObject::AwaitsBuilding() const
{
    return HasFlagBits(WindowFlag::WindowObject) && !m_created && !m_control.HandleAllocated();
}

bool TWindowObject::ShouldShow() const
{
    return m_control.Visible() && (!m_control.Parent() || m_control.Parent()->Showing());
}

bool TWindowObject::CanClose()
{
    return !FirstChildThat([](TControl& child) { return !WindowObjectCanClose(&child); });
}

void TWindowObject::TransferData(TTransfer direction)
{
    if (m_transferRecord.empty())
        return;
    std::span<std::byte> rest = m_transferRecord;
    ForEachChildWindow([&](TControl& child) {
        const std::size_t size = AsWindowObject(&child)->TransferField(rest, direction);
        rest = rest.subspan(std::min(size, rest.size()));
    });
}

TWindowObject* AsWindowObject(const TComponent* component)
{
    return dynamic_cast<TWindowObject*>(const_cast<TComponent*>(component));
}

bool ClassIsWindowObject(const TComponent* component)
{
    return AsWindowObject(component) != nullptr;
}

bool IsWindowObject(const TComponent* component)
{
    return WindowObjectHasFlags(component, WindowFlag::WindowObject);
}

TWindowObject* WindowObjectOfHandle(HWND window)
{
    const TControl* control = FindControl(window);
    return IsWindowObject(control) ? AsWindowObject(control) : nullptr;
}

TControl* ParentOrOwnerWindow(const TControl* control)
{
    if (!control)
        return nullptr;
    return control->Parent() ? control->Parent() : dynamic_cast<TControl*>(control->Owner());
}

int WindowObjectId(const TComponent* component)
{
    const TWindowObject* object = AsWindowObject(component);
    return object ? object->GetId() : 0;
}

std::uint32_t WindowObjectStyle(const TComponent* component)
{
    const TWindowObject* object = AsWindowObject(component);
    return object ? object->GetStyle() : 0;
}

bool WindowObjectHasFlags(const TComponent* component, std::uint32_t bits)
{
    const TWindowObject* object = AsWindowObject(component);
    return object && object->HasFlagBits(bits);
}

bool WindowObjectCanClose(TComponent* component)
{
    TWindowObject* object = AsWindowObject(component);
    return object && object->CanClose();
}

bool CreateWindowObject(TComponent* component, bool show)
{
    TWindowObject* object = AsWindowObject(component);
    if (!object || !object->BuildWindow())
        return false;
    if (show) {
        object->AsControl().Show();
        object->AsControl().Update();
    }
    return true;
}

bool AttachWindowObject(TComponent* component, HWND window)
{
    const TWindowObject* object = AsWindowObject(component);
    return object && object->AttachToHandle(window);
}

void CloseWindowObject(TComponent* component)
{
    if (TWindowObject* object = AsWindowObject(component))
        object->CloseWindow();
}

} // namespace qor::window
