#pragma once

#include "lib/window/controls/Buttons.h"
#include "lib/window/controls/TextControls.h"
#include "lib/window/dialogs/Dialog.h"
#include "lib/window/messages/MessageBoxes.h"
#include "lib/window/messages/RememberedAnswers.h"

namespace qor::window {

/// The text of a message dialog: a memo that looks like a label, so that it can scroll and be selected.
class TMessageText : public TOWLMemo
{
public:
    TMessageText(gui::TControl* dialog, int id, std::string_view text);

protected:
    void CreateParams(gui::TCreateParams& params) override;
};

/// The suite's message box; `QorMessageBox` is the short way to one. A run answers a `Box` code.
class TMessageDialog : public TDialog
{
public:
    static constexpr int IdText = 50, IdRemember = 51, IdTimeLeft = 52;
    static constexpr int CmCopyWholeMessage = 0x6001, CmCopySelectedText = 0x6002;

    TMessageDialog(gui::HWND owner, std::string_view text, std::string_view caption);

    /// Between the code of a button and its control id; 0 when there is none.
    static int GetWinButtonID(int code);
    static int GetQorButtonID(int id);

    void ApplyOptions(const TBoxOptions& options);
    /// A code, perhaps with `Box::Default` and `Box::Escape`.
    void AddButton(int option);
    void AddHelpButton(int helpContext);
    void SetAnswerKey(std::string_view key) { m_answerKey = key; }
    /// At most a second less than an hour.
    void SetTimeout(int seconds);
    void SetIcon(gui::HICON icon);

    const THandlerTable& Handlers() const override;
    void InitWindow() override;
    /// Shows nothing when the answer is remembered. Without a display the text goes to the error stream, and the
    /// answer is that of Escape.
    int ShowModal() override;
    void EndModalRun(int id) override;
    void idCancel() override;
    void DefaultChildNotify(gui::TMessage& message) override;
    void WndProc(gui::TMessage& message) override;

    int TimeoutButton = -1; ///< the id that the count-down presses

protected:
    void KeyDown(int& key, gui::TShiftState shift) override;

private:
    using TButtonTest = std::function<bool(const TOWLButton&)>;

    void ApplyOption(int option);
    TOWLButton& MakeButton(int id, std::string_view title, bool isDefault);
    TOWLButton* FindButton(const TButtonTest& test) const;
    TOWLButton* ButtonWithId(int id) const;
    TOWLButton* OnlyAnswerButton() const;
    int EscapeId() const;
    void PreselectRememberedAnswer();
    void ChooseKeyButtons();
    void SetUpSystemMenu();
    bool WillShow() const { return m_answerKey.empty() || m_remembered.Show; }

    void LayOut(std::string_view rememberTitle);
    int CaptionWidth();
    TSize PlaceText(int clientWidth);
    TSize PlaceBottomRow(TSize client, std::string_view rememberTitle);
    void PlaceButtons(int top);
    int ButtonRowWidth() const;

    void StartTimers();
    int ElapsedSeconds() const;
    void UpdateCountDown();
    void WMTimer(gui::TMessage& message);
    void idTimeLeft();
    void NoteUserInput();

    void WMSysCommand(gui::TMessage& message);
    void cmCopyWholeMessage();
    void cmCopySelectedText();

    std::vector<TOWLButton*> m_buttons;
    TMessageText* m_text = nullptr;
    gui::TImage* m_icon = nullptr;
    std::string m_defaultTitle;

    std::string m_answerKey;
    TOWLCheckBox* m_rememberBox = nullptr;
    TRememberedAnswer m_remembered;

    TOWLStatic* m_timeLeft = nullptr;
    int m_countDown = -1; ///< seconds, from the start tick
    std::uint32_t m_startTick = 0;
    bool m_pausable = true;
    bool m_paused = false;

    bool m_beep = false;
    bool m_beeping = false;
    bool m_keepBeeping = false;
};

} // namespace qor::window
