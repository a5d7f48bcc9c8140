#pragma once

#include "lib/core/BaseObject.h"
#include "lib/window/HandlerTable.h"
#include "platform/gui/Control.h"

#include <cstddef>
#include <span>

namespace qor::window {

namespace WindowFlag {
inline constexpr std::uint32_t ButtonCommands = 0x1;   ///< a menu command with a push button's id clicks that button
inline constexpr std::uint32_t BindToItem = 0x2;       ///< stands for the parent's existing window with the same id
inline constexpr std::uint32_t CreateWithParent = 0x4; ///< the parent's CreateChildren builds it
inline constexpr std::uint32_t WindowObject = 0x40;    ///< takes part in transfer, closing and command routing
inline constexpr std::uint32_t BorClass = 0x80;        ///< a control whose window has one of the Bor classes
inline constexpr std::uint32_t NoErase = 0x100;        ///< the background is never erased
} // namespace WindowFlag

enum class TTransfer
{
    FromControls = 1,
    ToControls = 2
};

/// Selects the constructor that takes the place of a dialog item: `Make<TPreview>(CreateForItem, this, IdPreview)`.
inline constexpr struct TCreateForItem
{
} CreateForItem;

/// Broadcast to a window's controls when one was replaced. WParam and LParam: the old and the new gui::TControl*.
inline constexpr unsigned WM_CONTROLREPLACED = 0xAF16;

/// What every window object has, whichever control it is built on: an id, style bits, child window objects and
/// numbered handlers. `TWindowObjectOf` joins it to a control.
///
/// A constructor only sets properties. The window comes with BuildWindow, which the parent runs for its children and
/// which ends in InitWindow; a child made later is built with CreateWindowObject.
class TWindowObject : public core::TBaseObject, public TMessageTarget
{
public:
    TWindowObject(const TWindowObject&) = delete;
    TWindowObject& operator=(const TWindowObject&) = delete;

    const THandlerTable& Handlers() const override;

    gui::TControl& AsControl() const { return m_control; }
    int GetId() const { return m_control.WindowId(); }

    /// The parent, or else the owner when that is a control.
    gui::TControl* ParentWindow() const;

    void SetFlagBits(std::uint32_t bits, bool on = true) { m_flags = on ? m_flags | bits : m_flags & ~bits; }
    bool HasFlagBits(std::uint32_t bits) const { return (m_flags & bits) == bits; }
    void SetButtonCommandFlag() { SetFlagBits(WindowFlag::ButtonCommands); }

    /// Until a style is set, that of the control's properties at the first call.
    std::uint32_t GetStyle() const;
    /// Sets the control's properties from the bits. WS_CHILD makes the owner the parent.
    void SetStyle(std::uint32_t style);
    std::uint32_t GetExStyle() const { return m_exStyle; }
    void SetExStyle(std::uint32_t style);

    // The ring of children, in the order of adding. Positions count from 1.

    /// Also becomes the child's owner. Anything but a window object is ignored.
    void AddChild(gui::TComponent* child);
    /// Also takes the control out of this window.
    void RemoveChild(gui::TControl* child);
    /// Counts round the ring, so 0 is the last child.
    gui::TControl* ChildAt(int position) const;
    /// 0 for a stranger.
    int IndexOfChild(const gui::TComponent* child) const;
    /// Looks in the ring, then among all controls of the window.
    gui::TControl* ChildById(int id) const;
    gui::TControl* NextSibling() const;
    gui::TControl* PrevSibling() const;

    /// The callback may remove and free children.
    gui::TControl* FirstChildThat(const std::function<bool(gui::TControl&)>& test) const;
    void ForEachChildWindow(const std::function<void(gui::TControl&)>& action) const;

    // Creation and closing.

    virtual bool BuildWindow();
    /// Runs once the window exists: builds the children and fills them.
    virtual void InitWindow();
    virtual void FillWindowClass(gui::WNDCLASS& windowClass);
    virtual std::string WindowClassName() const { return "unused"; }
    bool IsCreated() const { return m_created; }

    /// True only for the object's own window: every window has a control already.
    bool AttachToHandle(gui::HWND window) const { return window && window == m_control.ExistingHandle(); }

    virtual bool CanClose();
    virtual void CloseWindow() = 0;

    // Transfer.

    /// The fields of the children, in ring order and without padding. The bytes stay the caller's.
    void SetTransferRecord(std::span<std::byte> record) { m_transferRecord = record; }
    /// Moves the values between the children and the transfer record. Most dialogs override it instead.
    virtual void TransferData(TTransfer direction);
    /// `field` reaches to the end of the record, and may be too short. Answers the size that the field takes.
    virtual std::size_t TransferField(std::span<std::byte> /*field*/, TTransfer /*direction*/) { return 0; }

    // What a handler calls for the part of a message that it does not take itself.

    /// The control's own handling; at most once for a notification.
    virtual void DefaultMessage(gui::TMessage& message);
    /// Passes a command on towards the window that received it.
    virtual void DefaultCommand(gui::TMessage& message);
    virtual void DefaultChildNotify(gui::TMessage& message) { DefaultMessage(message); }
    /// Lets the parent's handler see a notification after the control's own.
    virtual void DefNotificationProc(gui::TMessage& message);
    /// A base class's handler for a window message, or else DefaultMessage: `Inherited(TWindow::Handlers(), message)`.
    void Inherited(const THandlerTable& baseHandlers, gui::TMessage& message);

    // Handlers that a subclass overrides without listing them again.

    virtual void WMCommand(gui::TMessage& message);
    virtual void WMHScroll(gui::TMessage& message) { DispatchScroll(message); }
    virtual void WMVScroll(gui::TMessage& message) { DispatchScroll(message); }
    virtual void WMSize(gui::TMessage& message) { DefaultMessage(message); }

protected:
    explicit TWindowObject(gui::TControl& control) : m_control(control) {}
    ~TWindowObject() override = default;

    void MarkCreated() { m_created = true; }
    bool CreateChildren();

    /// For the constructor of a control with bounds of its own. Throws EOWLError unless the parent is a window object.
    void CreateWithGeometry(gui::TComponent* parent, int id, const TRect& bounds);

    /// For a `CreateForItem` constructor. Takes the bounds, state, style, tab order and label of the parent's control
    /// with that id, lets `copy` take what else it wants, and frees that control.
    void TakeOverItem(gui::TControl* parent, int id, const std::function<void(gui::TControl&)>& copy = {});

private:
    template <std::derived_from<gui::TControl>>
    friend class TWindowObjectOf;
    friend bool ReplaceControl(gui::TControl* parent, gui::TControl* control, gui::TControl* old);

    /// The handling of the control that the object is built on.
    virtual void DispatchInControl(gui::TMessage& message) = 0;

    void DoDefaultMessage(gui::TMessage& message);
    void DispatchNotification(TWindowObject* control, int code, gui::TMessage& message, int id);
    void DispatchCommand(gui::TMessage& message);
    void DispatchScroll(gui::TMessage& message);
    void WMEraseBkgnd(gui::TMessage& message);
    void OnStateChanged(gui::TMessage& message);
    void OnRecreateWnd(gui::TMessage& message);

    void AdjustCreateParams(gui::TCreateParams& params);
    void AdjustCreateStyle(std::uint32_t& style) const;
    void CheckBoundItem() const;
    bool AwaitsBuilding() const;
    bool ShouldShow() const;
    std::optional<gui::HWND> PrecedingRingWindow(const gui::TControl& control) const;

    void JoinRing(TWindowObject& parent);
    void LeaveRing();
    void Dismantle();

    gui::TControl& m_control;
    TWindowObject* m_ringParent = nullptr;
    std::vector<TWindowObject*> m_children;
    std::span<std::byte> m_transferRecord;
    std::uint32_t m_flags = 0;
    mutable std::uint32_t m_style = 0; ///< 0 until it is set or asked for
    std::uint32_t m_exStyle = 0;
    bool m_created = false;
};

/// The control `Base` as a window object.
template <std::derived_from<gui::TControl> Base>
class TWindowObjectOf : public Base, public TWindowObject
{
public:
    ~TWindowObjectOf() override { Dismantle(); }

    void Dispatch(gui::TMessage& message) override
    {
        if (!CallDynamicHandler(this, message, message.Msg))
            Base::Dispatch(message);
    }

protected:
    explicit TWindowObjectOf(gui::TComponent* owner) : Base(owner), TWindowObject(static_cast<gui::TControl&>(*this)) {}

    void CreateParams(gui::TCreateParams& params) override
    {
        Base::CreateParams(params);
        AdjustCreateParams(params);
    }

    void CreateHandle() override
    {
        const bool existed = this->HandleAllocated();
        Base::CreateHandle();
        if (!existed && ShouldShow())
            UpdateShowing();
    }

    void CreateWindowHandle(const gui::TCreateParams& params) override
    {
        CheckBoundItem();
        Base::CreateWindowHandle(params);
    }

    void UpdateShowing() override
    {
        if (!AwaitsBuilding())
            Base::UpdateShowing();
    }

    gui::HWND PrecedingWindow(const gui::TControl& control) const override
    {
        const auto preceding = PrecedingRingWindow(control);
        return preceding ? *preceding : Base::PrecedingWindow(control);
    }

private:
    void DispatchInControl(gui::TMessage& message) final { Base::Dispatch(message); }
};

/// The window-object side of a component; null for a plain one.
TWindowObject* AsWindowObject(const gui::TComponent* component);

/// Whether the component's class is that of a window object.
bool ClassIsWindowObject(const gui::TComponent* component);
/// Whether it also has the flag `WindowObject`, which a dialog's items lack until they are bound.
bool IsWindowObject(const gui::TComponent* component);
/// Null unless the window's control passes IsWindowObject.
TWindowObject* WindowObjectOfHandle(gui::HWND window);

/// The window to which a message was sent or posted; none when it was handed to a control directly.
constexpr gui::HWND WindowOfMessage(const gui::TMessage& message)
{
    return message.Window;
}

/// The object's handler with that number, or else one of its default operations.
void DispatchOrDefault(TWindowObject& object, gui::TMessage& message, unsigned index,
                       void (TWindowObject::*fallback)(gui::TMessage&));

/// The control's parent, or else its owner when that is a control.
gui::TControl* ParentOrOwnerWindow(const gui::TControl* control);

// For any component: a plain one, or null, gives zero and stays as it is.

int WindowObjectId(const gui::TComponent* component);
std::uint32_t WindowObjectStyle(const gui::TComponent* component);
bool WindowObjectHasFlags(const gui::TComponent* component, std::uint32_t bits);
bool WindowObjectCanClose(gui::TComponent* component);
bool CreateWindowObject(gui::TComponent* component, bool show);
bool AttachWindowObject(gui::TComponent* component, gui::HWND window);
void CloseWindowObject(gui::TComponent* component);
void AddChildWindow(gui::TComponent* parent, gui::TComponent* child);
void RemoveChildWindow(gui::TComponent* parent, gui::TControl* child);
gui::TControl* FindChildById(const gui::TComponent* parent, int id);
int ChildIndexOf(const gui::TComponent* parent, const gui::TComponent* child);
gui::TControl* NextSiblingOf(const gui::TComponent* component);

} // namespace qor::window
