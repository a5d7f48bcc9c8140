#pragma once

#include "platform/gui/Menus.h"

#include <QMenu>
#include <QMenuBar>

namespace qor::gui {

using TMenuChoice = std::function<void(TMenuItem&)>;

/// Shows the children of an item. It is filled each time that it opens, after the window has had its say.
class TMenuWidget : public QMenu
{
public:
    TMenuWidget(HWND window, const TMenuItem& menu, TMenuChoice onChoice, QWidget* parent = nullptr);
    void Fill();

protected:
    void keyPressEvent(QKeyEvent* event) override;

private:
    HWND m_window;
    std::uint32_t m_menu = 0;
    TMenuChoice m_onChoice;
};

class TMenuBarWidget : public QMenuBar
{
public:
    TMenuBarWidget(HWND window, QWidget* parent);
    ~TMenuBarWidget() override;

    void SetMenu(std::uint32_t menu);

    /// Follows changes of the items that it shows.
    void Sync();

    /// Opens the menu with that mnemonic, or the first for 0.
    void Open(int character);

private:
    HWND m_window;
    std::uint32_t m_menu = 0;
    std::string m_shown;
};

void SyncMenuBars();
void OpenMenuBar(HWND window, int character);
void OpenSystemMenu(HWND window);

} // namespace qor::gui
