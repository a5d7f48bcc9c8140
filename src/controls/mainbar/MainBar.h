#pragma once

#include "hostlink/HostTypes.h"
#include "platform/gui/Buttons.h"
#include "platform/gui/Panels.h"

namespace qor::hostlink {
struct TMainBarButton;
}

namespace qor::controls {

/// To the main window: lay out the main bar and the tool windows again.
inline constexpr unsigned WM_ARRANGECLIENT = 0x5E4;

class TQorMainBar;

class TQorMainBarButton : public gui::TSpeedButton
{
public:
    TQorMainBarButton(TQorMainBar& bar, const hostlink::TMainBarButton& entry);

    void Dispatch(gui::TMessage& message) override;
    void Click() override;

    bool Shows(const hostlink::TMainBarButton& entry) const;

    const hostlink::TProgramId OwnerProgramId;
    const std::uint32_t Command;
    const int HelpTopic;

private:
    TQorMainBar& m_bar;
};

/// The strip along the bottom of a main window, with a button for each tool window that the host lists for it.
class TQorMainBar : public gui::TPanel
{
public:
    /// A click posts `message` to `target`, with the button's command and the id of the program that owns it.
    TQorMainBar(gui::TControl& mainWindow, gui::HWND target, unsigned message, bool hideSingleButton);

    void Dispatch(gui::TMessage& message) override;

    /// Without `force` the buttons are fetched only when the host says that they have changed. Never throws.
    void Rebuild(hostlink::IQorMainBarCom& source, bool force);
    /// From left to right.
    const std::vector<TQorMainBarButton*>& Buttons() const { return m_buttons; }

    void ButtonClicked(const TQorMainBarButton& button) const;
    /// Clicks the button whose mnemonic, typed with Ctrl, gives this character.
    bool HandleAccelerator(int character) const;

    /// Makes the topic current; 0 stands for that of the bar.
    void SelectHelpTopic(int topic) const;

    int DefaultHelpContext = 1128;
    int MasterHelpTopic = 0; ///< not 0 while the bar is that of a master program, in whose help file the topics are

protected:
    void Paint(gui::HDC dc) override;

private:
    void FetchButtons(hostlink::IQorMainBarCom& source);
    void ReplaceButtons(const std::vector<hostlink::TMainBarButton>& entries);
    void Highlight(std::uint32_t command);

    std::vector<TQorMainBarButton*> m_buttons;
    gui::HWND m_target;
    unsigned m_message = 0;
    bool m_hideSingleButton = false;
};

/// In the font of the main bar.
int TextWidthOnScreen(std::string_view text);
/// The character behind the first "&", in upper case; 0 when there is none.
char AccelCharOf(std::string_view text);
/// What follows the first "=".
std::string ValueAfterEquals(std::string_view text);

} // namespace qor::controls
