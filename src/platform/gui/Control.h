#pragma once

#include "platform/gui/Component.h"
#include "platform/gui/Keyboard.h"
#include "platform/gui/Screen.h"
#include "platform/gui/Styles.h"

#include <optional>
#include <string>
#include <string_view>

namespace qor::gui {

class TForm;
class TPeer;

struct TFont
{
    std::string Name = "MS Sans Serif";
    int Size = 8; ///< points
    bool Bold = false;
    bool Italic = false;
    bool Underline = false;
    COLORREF Color = 0;

    /// Shared by equal fonts and never to be deleted.
    HFONT Handle() const;
    bool operator==(const TFont&) const = default;
};

struct WNDCLASS
{
    std::uint32_t Style = CS_DBLCLKS;
    HBRUSH Background; ///< none: the control's colour
    HCURSOR Cursor;
    HICON Icon;
    std::string ClassName;
};

struct TCreateParams
{
    std::uint32_t Style = 0;
    std::uint32_t ExStyle = 0;
    HWND WndParent; ///< the parent, or the owner of a top-level window
    WNDCLASS WindowClass;
};

enum class TAlign
{
    None,
    Top,
    Bottom,
    Left,
    Right,
    Client
};
enum class TAlignment
{
    Left,
    Right,
    Center
};
enum class TMouseButton
{
    Left,
    Right,
    Middle
};

/// The edges of the parent from which a control keeps its distance.
struct TAnchors
{
    bool Left = true;
    bool Top = true;
    bool Right = false;
    bool Bottom = false;
};

/// A window and its properties, which work before the window exists. This class paints itself; the standard controls
/// derive from it.
///
/// A message passes WndProc, then Dispatch, in which each class handles its own numbers and hands the rest to its
/// base, and last DefaultHandler.
class TControl : public TComponent
{
public:
    explicit TControl(TComponent* owner = nullptr);
    ~TControl() override;

    /// Creates the window, and those of its parents, when there is none.
    HWND Handle();
    HWND ExistingHandle() const { return m_handle; }
    bool HandleAllocated() const { return static_cast<bool>(m_handle); }
    void DestroyHandle();
    void RecreateWnd();

    /// Runs WndProc at once; exceptions pass.
    LRESULT Perform(unsigned message, WPARAM wParam = 0, LPARAM lParam = 0);

    /// Offers a message to the child controls until one sets a result.
    void Broadcast(TMessage& message);

    virtual void WndProc(TMessage& message);
    virtual void Dispatch(TMessage& message);
    virtual void DefaultHandler(TMessage& message);

    TControl* Parent() const { return m_parent; }
    void SetParent(TControl* parent);

    /// The children, from the back to the front.
    const std::vector<TControl*>& Controls() const { return m_controls; }
    bool ContainsControl(const TControl* control) const;

    /// The outermost control, when that is a form.
    TForm* ParentForm();

    /// The owner of a control without a parent; it may belong to another program.
    HWND ParentWindowHandle() const { return m_parentWindow; }
    void SetParentWindowHandle(HWND window) { m_parentWindow = window; }

    void BringToFront();
    void SendToBack();

    /// The id in notifications and for GetDlgItem.
    int WindowId() const { return m_id; }
    void SetWindowId(int id) { m_id = id; }

    /// In the parent's client area, or on the screen.
    const TRect& BoundsRect() const { return m_bounds; }
    virtual void SetBoundsRect(const TRect& bounds);
    void SetBounds(int left, int top, int width, int height);
    int Left() const { return m_bounds.Left; }
    int Top() const { return m_bounds.Top; }
    int Width() const { return m_bounds.Width(); }
    int Height() const { return m_bounds.Height(); }
    void SetPosition(TPoint topLeft) { SetBoundsRect(TRect::At(topLeft, m_bounds.Size())); }
    void SetSize(TSize size) { SetBoundsRect(TRect::At(m_bounds.TopLeft(), size)); }
    TRect ClientRect() const;
    int ClientWidth() const { return ClientRect().Right; }
    int ClientHeight() const { return ClientRect().Bottom; }
    void SetClientSize(TSize size);
    TPoint ClientToScreen(TPoint point) const;
    TPoint ScreenToClient(TPoint point) const;
    TAlign Align() const { return m_align; }
    void SetAlign(TAlign align);
    void Realign();

    const std::string& Text() const { return m_text; }
    void SetText(std::string_view text);
    bool Visible() const { return m_visible; }
    void SetVisible(bool visible);
    void Show() { SetVisible(true); }
    void Hide() { SetVisible(false); }

    /// Whether the window is really shown, with all its parents.
    bool Showing() const { return m_showing; }
    bool Enabled() const { return m_enabled; }
    void SetEnabled(bool enabled);

    /// The parent's, until one is set.
    COLORREF Color() const;
    void SetColor(COLORREF color);
    TFont Font() const;
    void SetFont(const TFont& font);
    HCURSOR Cursor() const { return m_cursor; }
    void SetCursor(HCURSOR cursor) { m_cursor = cursor; }

    int TabOrder() const;
    void SetTabOrder(int order);

    /// Appends all descendants in the order in which Tab visits them.
    virtual void GetTabOrderList(std::vector<TControl*>& list);
    bool CanFocus() const;
    bool Focused() const;

    /// In a form that is not showing yet, this names the control that will get the focus.
    void SetFocus();

    void Invalidate();
    void Update();
    void Repaint();

    virtual void Click();

    bool TabStop = false;
    bool CapturesMouse = true; ///< by default the left button captures, and its release inside is a click
    bool ShowHint = false;     ///< also holds for the children
    std::string Hint;
    int HelpContext = 0;
    TAnchors Anchors;
    std::intptr_t Tag = 0;

    TNotifyEvent OnClick;
    TNotifyEvent OnDblClick;
    TNotifyEvent OnEnter;
    TNotifyEvent OnExit;
    TNotifyEvent OnResize;
    std::function<void(HDC)> OnPaint;
    std::function<void(TMouseButton, TPoint)> OnMouseDown;
    std::function<void(TMouseButton, TPoint)> OnMouseUp;
    std::function<void(TPoint)> OnMouseMove;

    /// Setting the key to 0 consumes it.
    std::function<void(int& key, TShiftState)> OnKeyDown;
    std::function<void(int& key, TShiftState)> OnKeyUp;
    std::function<void(char& key)> OnKeyPress;

protected:
    void BeforeDestruction() override;

    virtual void CreateHandle();
    virtual void CreateParams(TCreateParams& params);
    virtual void CreateWindowHandle(const TCreateParams& params);
    virtual void DestroyWindowHandle();

    /// Shows or hides the window and its children as their properties say, creating what is to be shown.
    virtual void UpdateShowing();
    virtual void ShowingChanged() {}

    /// The sibling that a new child window lies directly below; none puts it on top.
    virtual HWND PrecedingWindow(const TControl& control) const;

    /// The part of the client area that aligned children share.
    virtual TRect AlignArea() const { return ClientRect(); }

    virtual void Paint(HDC dc);
    virtual void Resize();
    virtual void DoEnter();
    virtual void DoExit();
    virtual void MouseDown(TMouseButton button, TPoint point);
    virtual void MouseUp(TMouseButton button, TPoint point);
    virtual void MouseMove(TPoint point);
    virtual void KeyDown(int& key, TShiftState shift);
    virtual void KeyUp(int& key, TShiftState shift);
    virtual void KeyPress(char& key);

    /// Sends the parent WM_COMMAND; without a parent the control hears it itself, as CN_COMMAND.
    void NotifyCommand(int code);

    // For the standard controls: the toolkit's side of the window, and how it learns the properties.
    virtual std::unique_ptr<TPeer> MakePeer(const TCreateParams& params);
    virtual void UpdatePeer() {}
    TPeer* Peer() const { return m_peer.get(); }
    void PropertyChanged();
    void StoreText(std::string text) { m_text = std::move(text); }

    template <typename T>
    void SetProperty(T& field, const T& value)
    {
        if (field == value)
            return;
        field = value;
        PropertyChanged();
    }

private:
    friend struct TControlAccess;

    void DispatchMouse(TMessage& message);
    bool DispatchKey(TMessage& message);
    bool ReflectNotification(TMessage& message);
    void AppearanceChanged();
    void MoveAnchoredControls(TSize growth);
    void Detach();

    HWND m_handle;
    HWND m_parentWindow;
    std::unique_ptr<TPeer> m_peer;
    TControl* m_parent = nullptr;
    std::vector<TControl*> m_controls;
    std::vector<TControl*> m_tabList;
    TRect m_bounds;
    TAlign m_align = TAlign::None;
    std::string m_text;
    std::optional<COLORREF> m_color;
    std::optional<TFont> m_font;
    HCURSOR m_cursor;
    int m_id = 0;
    bool m_visible = true;
    bool m_showing = false;
    bool m_enabled = true;
    bool m_clicking = false;
    bool m_aligning = false;
};

/// Null for a dead window and for one of another program.
TControl* FindControl(HWND window);

template <std::derived_from<TControl> T>
T* FindControlAs(HWND window)
{
    return dynamic_cast<T*>(FindControl(window));
}

} // namespace qor::gui
