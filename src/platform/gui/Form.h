#pragma once

#include "platform/gui/Control.h"

namespace qor::gui {

class TMenuItem;

enum class TBorderStyle
{
    None,
    Single,
    Sizeable,
    Dialog,
    ToolWindow
};
enum class TWindowState
{
    Normal,
    Minimized,
    Maximized
};
enum class TCloseAction
{
    None,
    Hide,
    Free
};
enum class TFormPosition
{
    Designed,
    ScreenCenter,
    OwnerCenter
};

struct TBorderIcons
{
    bool SystemMenu = true;
    bool Minimize = true;
    bool Maximize = true;

    bool operator==(const TBorderIcons&) const = default;
};

/// One of a form's own scroll bars. Moving it moves the form's children.
class TControlScrollBar
{
public:
    TControlScrollBar(TForm& form, int bar) : m_form(form), m_bar(bar) {}

    /// The extent of the contents in pixels; the bar shows while that exceeds the client area.
    int Range() const { return m_range; }
    void SetRange(int range);
    int Position() const { return m_position; }
    void SetPosition(int position);
    bool Visible() const { return m_visible; }
    void SetVisible(bool visible);

    int Increment = 16;

private:
    friend class TForm;

    int PageSize() const;
    void Update();
    void Scroll(int code);

    TForm& m_form;
    int m_bar = 0;
    int m_range = 0;
    int m_position = 0;
    bool m_visible = true;
};

/// A top-level window, or a child window once it has a parent. It starts hidden.
class TForm : public TControl
{
public:
    explicit TForm(TComponent* owner = nullptr);
    ~TForm() override;

    void Dispatch(TMessage& message) override;

    TBorderStyle BorderStyle() const { return m_borderStyle; }
    void SetBorderStyle(TBorderStyle style);
    TBorderIcons BorderIcons() const { return m_borderIcons; }
    void SetBorderIcons(TBorderIcons icons);
    TWindowState WindowState() const { return m_windowState; }
    void SetWindowState(TWindowState state);
    void SetIcon(HICON icon);

    /// The root whose children make the menu bar. The form does not own it, and forgets it when it ends.
    TMenuItem* Menu() const;
    void SetMenu(TMenuItem* menu);

    /// Alt+Space shows it, and a choice arrives as WM_SYSCOMMAND. It starts as Restore, Move, Size, Minimize,
    /// Maximize, a separator and Close.
    TMenuItem& SystemMenu();

    /// The control that has the focus while the form is active.
    TControl* ActiveControl() const;
    void SetActiveControl(TControl* control);
    bool SelectNext(const TControl* from, bool forward);

    TControlScrollBar& HorzScrollBar() { return m_horzScrollBar; }
    TControlScrollBar& VertScrollBar() { return m_vertScrollBar; }
    virtual void UpdateScrollBars();

    /// Disables the other windows until ModalResult is set, and answers it.
    virtual int ShowModal();
    bool IsModal() const { return m_modal; }

    /// Asks CloseQuery and DoClose. It cancels a modal form, and ends the program for the main form.
    void Close();
    virtual bool CloseQuery();

    /// Frees the form once the messages before have been handled.
    void Release();

    int ModalResult = 0;
    bool KeyPreview = false; ///< the form's key operations see keys before the focused control
    TFormPosition Position = TFormPosition::Designed;
    std::string HelpFile;

    TNotifyEvent OnShow;
    TNotifyEvent OnHide;
    TNotifyEvent OnActivate;
    TNotifyEvent OnDeactivate;
    std::function<bool()> OnCloseQuery;
    std::function<void(TCloseAction&)> OnClose;

protected:
    void CreateParams(TCreateParams& params) override;
    void UpdatePeer() override;
    void ShowingChanged() override;
    void Resize() override;
    void Notification(TComponent& removed) override;
    virtual void DoClose(TCloseAction& action);

private:
    friend struct TControlAccess;

    void Activated(bool active);
    bool HandleDialogKey(int key);
    bool HandleMenuCommand(int command);
    void RunModalLoop();
    void Place();

    TControlScrollBar m_horzScrollBar;
    TControlScrollBar m_vertScrollBar;
    std::unique_ptr<TMenuItem> m_systemMenu;
    std::uint32_t m_menu = 0;
    TControl* m_activeControl = nullptr;
    HICON m_icon;
    TBorderStyle m_borderStyle = TBorderStyle::Sizeable;
    TBorderIcons m_borderIcons;
    TWindowState m_windowState = TWindowState::Normal;
    bool m_modal = false;
};

} // namespace qor::gui
