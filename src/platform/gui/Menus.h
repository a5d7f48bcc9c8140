#pragma once

#include "platform/gui/Component.h"
#include "platform/gui/Keyboard.h"

#include <string>
#include <string_view>

namespace qor::gui {

inline constexpr unsigned MF_BYCOMMAND = 0, MF_STRING = 0, MF_ENABLED = 0, MF_UNCHECKED = 0, MF_GRAYED = 0x1,
                          MF_DISABLED = 0x2, MF_BITMAP = 0x4, MF_CHECKED = 0x8, MF_POPUP = 0x10, MF_MENUBARBREAK = 0x20,
                          MF_MENUBREAK = 0x40, MF_OWNERDRAW = 0x100, MF_BYPOSITION = 0x400, MF_SEPARATOR = 0x800,
                          MF_SYSMENU = 0x2000;

class TAction : public TComponent
{
public:
    using TComponent::TComponent;

    /// False when the action is disabled or has nothing to run.
    virtual bool Execute();

    std::string Caption;
    int ShortCutKey = 0;
    TShiftState ShortCutModifiers;
    bool Enabled = true;
    bool Checked = false;
    TNotifyEvent OnExecute;
};

/// Its actions are the components that it owns. The shortcuts of a list that a form owns work throughout that form.
class TActionList : public TComponent
{
public:
    using TComponent::TComponent;

    std::vector<TAction*> Actions() const;
    bool ExecuteShortCut(int key, TShiftState modifiers) const;
};

enum class TMenuBreak
{
    None,
    Break,
    BarBreak
};

/// An item of a menu, or with its children a whole menu. The fields are read each time that the menu opens.
class TMenuItem
{
public:
    /// The command of items that open a sub-menu.
    static constexpr int PopupCommand = 0xFFFF;

    explicit TMenuItem(std::string caption = {}, int command = 0);
    virtual ~TMenuItem();
    TMenuItem(const TMenuItem&) = delete;
    TMenuItem& operator=(const TMenuItem&) = delete;

    /// Unique in the process; FromHandle answers null once the item has ended.
    std::uint32_t Handle() const { return m_handle; }
    static TMenuItem* FromHandle(std::uint32_t handle);

    TMenuItem* Parent() const { return m_parent; }
    int Count() const { return static_cast<int>(m_items.size()); }
    TMenuItem& Item(int index) const { return *m_items.at(index); }
    const std::vector<std::unique_ptr<TMenuItem>>& Items() const { return m_items; }
    int IndexOf(const TMenuItem& item) const;

    TMenuItem& Add(std::unique_ptr<TMenuItem> item);
    TMenuItem& Add(std::string caption, int command = 0);
    TMenuItem& Insert(int index, std::unique_ptr<TMenuItem> item);

    /// Takes a child out; dropping the answer frees it.
    std::unique_ptr<TMenuItem> Remove(int index);
    void Clear() { m_items.clear(); }

    /// The first descendant with the command, depth first.
    TMenuItem* FindCommand(int command) const;

    bool IsSeparator() const { return Caption == "-"; }

    /// Runs OnClick, or else the action.
    void Click();

    std::string Caption; ///< "&" marks the mnemonic, and a tab starts the name of the shortcut
    int Command = 0;     ///< a choice posts it as WM_COMMAND; an item without one is clicked directly
    bool Enabled = true;
    bool Visible = true;
    bool Checked = false;
    bool Default = false; ///< shown in bold
    TMenuBreak Break = TMenuBreak::None;
    TAction* Action = nullptr;
    TNotifyEvent OnClick;

private:
    std::uint32_t m_handle = 0;
    TMenuItem* m_parent = nullptr;
    std::vector<std::unique_ptr<TMenuItem>> m_items;
};

/// A MENU resource as a tree; null when it is missing or damaged.
std::unique_ptr<TMenuItem> LoadMenu(system::HMODULE module, const system::TResourceId& name);

inline constexpr unsigned TPM_LEFTALIGN = 0, TPM_LEFTBUTTON = 0, TPM_RIGHTBUTTON = 0x2, TPM_CENTERALIGN = 0x4,
                          TPM_RIGHTALIGN = 0x8, TPM_BOTTOMALIGN = 0x20, TPM_RETURNCMD = 0x100;

/// Shows the item's children at a point of the screen until they close. The choice is posted to the window and the
/// answer is 1; with TPM_RETURNCMD nothing is posted and the answer is the command, or 0.
int TrackPopupMenu(TMenuItem& menu, unsigned flags, TPoint point, HWND window);

} // namespace qor::gui
