#include "lib/window/messages/MessageDialog.h"

#include "lib/core/Numbers.h"
#include "lib/window/WindowHelpers.h"
#include "lib/window/messages/MessageText.h"
#include "platform/gui/Clipboard.h"
#include "platform/gui/Menus.h"
#include "platform/system/Time.h"

#include <algorithm>
#include <array>
#include <cstdio>

namespace qor::window {

using namespace gui;

namespace {

constexpr int OptionMask = 0xFF;
/// A button that has no standard id gets its code added to this.
constexpr int CodeIdBase = 100;

struct TButtonSpec
{
    int Code;
    int Id;
    const char* Title;
    const char* Glyph = nullptr;
};

constexpr std::array<TButtonSpec, 11> ButtonSpecs{{
    {Box::OK, IDOK, "OK"},
    {Box::Yes, IDYES, "&Yes"},
    {Box::No, IDNO, "&No"},
    {Box::Abort, IDABORT, "&Abort"},
    {Box::Retry, IDRETRY, "&Retry"},
    {Box::Ignore, IDIGNORE, "&Ignore"},
    {Box::YesToAll, CodeIdBase + Box::YesToAll, "Y&es All", "YesToAllBitmap"},
    {Box::NoToAll, CodeIdBase + Box::NoToAll, "N&o All", "NoToAllBitmap"},
    {Box::IgnoreAll, CodeIdBase + Box::IgnoreAll, "I&gnore All"},
    {Box::Cancel, IDCANCEL, "Cancel"},
    {Box::Help, IDHELP, "Help"},
}};

struct TIconSpec
{
    int Code;
    TSystemIcon Icon;
    const char* Title;
};

constexpr std::array<TIconSpec, 4> IconSpecs{{
    {Box::Warning, IDI_EXCLAMATION, "Warning"},
    {Box::Information, IDI_ASTERISK, "Information"},
    {Box::Error, IDI_HAND, "Error"},
    {Box::Question, IDI_QUESTION, "Question"},
}};

struct TButtonSet
{
    int Code;
    std::array<int, 3> Buttons;
};

constexpr std::array<TButtonSet, 5> ButtonSets{{
    {Box::OKCancel, {Box::OK | Box::Default, Box::Cancel | Box::Escape}},
    {Box::AbortRetryIgnore, {Box::Abort | Box::Escape, Box::Retry | Box::Default, Box::Ignore}},
    {Box::YesNoCancel, {Box::Yes | Box::Default, Box::No, Box::Cancel | Box::Escape}},
    {Box::YesNo, {Box::Yes | Box::Default, Box::No | Box::Escape}},
    {Box::RetryCancel, {Box::Retry | Box::Default, Box::Cancel | Box::Escape}},
}};

template <typename Table>
const typename Table::value_type* FindCode(const Table& table, int code)
{
    const auto found = std::ranges::find(table, code, &Table::value_type::Code);
    return found != table.end() ? &*found : nullptr;
}

constexpr int LongestCountDown = 3599;
constexpr WPARAM CountDownTimer = 1, BeepTimer = 2;
constexpr unsigned CountDownInterval = 500, BeepInterval = 1000;
constexpr unsigned TicksPerSecond = 1000;

bool IsUserInput(unsigned message)
{
    return (message >= WM_KEYFIRST && message <= WM_KEYLAST) || (message >= WM_MOUSEFIRST && message <= WM_MOUSELAST);
}

void CopyLines(std::string text)
{
    if (!text.ends_with("\r\n"))
        text += "\r\n";
    SetClipboardData({{CF_TEXT, std::move(text)}});
}

} // namespace

TMessageText::TMessageText(TControl* dialog, int id, std::string_view text)
    : TOWLMemo(dialog, id, text, 0, 0, 0, 0, static_cast<int>(text.size()))
{
    SetStyle(WS_CHILD | WS_VISIBLE | ES_MULTILINE | ES_READONLY);
    SetScrollBars(TScrollStyle::None);
    SetColor(dialog->Color());
}

void TMessageText::CreateParams(TCreateParams& params)
{
    TOWLMemo::CreateParams(params);
    params.Style &= ~WS_BORDER;
    params.ExStyle &= ~WS_EX_CLIENTEDGE;
}

TMessageDialog::TMessageDialog(HWND owner, std::string_view text, std::string_view caption)
    : TDialog(CreateEmpty, nullptr, NormalizeLineBreaks(caption, true))
{
    SetParentWindowHandle(owner);
    SetStyle(GetStyle() | WS_SYSMENU);
    SetBorderStyle(TBorderStyle::Dialog);
    SetColor(GetSysColor(COLOR_BTNFACE));
    KeyPreview = true;
    m_text = &Make<TMessageText>(this, IdText, NormalizeLineBreaks(text, false));
    m_icon = &Make<TImage>(this);
    m_icon->SetParent(this);
    ApplyOption(Box::Information);
}

const THandlerTable& TMessageDialog::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TDialog::Handlers(), {
        {WM_SYSCOMMAND, &TMessageDialog::WMSysCommand},
        {WM_TIMER, &TMessageDialog::WMTimer},
        {ForChild(IdTimeLeft), &TMessageDialog::idTimeLeft},
    }};
    // clang-format on
    return table;
}

int TMessageDialog::GetWinButtonID(int code)
{
    const TButtonSpec* spec = FindCode(ButtonSpecs, code);
    return spec ? spec->Id : 0;
}

int TMessageDialog::GetQorButtonID(int id)
{
    if (id >= CodeIdBase && id <= CodeIdBase + Box::Help)
        return id - CodeIdBase;
    const auto spec = std::ranges::find(ButtonSpecs, id, &TButtonSpec::Id);
    return spec != ButtonSpecs.end() ? spec->Code : 0;
}

void TMessageDialog::ApplyOptions(const TBoxOptions& options)
{
    for (std::size_t i = 0; i < options.size(); ++i) {
        ApplyOption(options[i]);
        if ((options[i] & OptionMask) == Box::CountDown && ++i < options.size())
            SetTimeout(options[i]);
    }
    if (Text().empty())
        SetText(m_defaultTitle);
}

void TMessageDialog::ApplyOption(int option)
{
    const int code = option & OptionMask;
    if (const TIconSpec* icon = FindCode(IconSpecs, code)) {
        SetIcon(LoadIcon(icon->Icon));
        m_defaultTitle = icon->Title;
    } else if (const TButtonSet* set = FindCode(ButtonSets, code)) {
        for (const int button : set->Buttons)
            AddButton(button);
    } else if (code == Box::CountDown) {
        m_pausable = !(option & Box::Unstoppable);
    } else if (code == Box::Beep) {
        m_beep = true;
        m_keepBeeping = option & Box::Unstoppable;
    } else {
        AddButton(option);
    }
    if (option & Box::Topmost)
        SetExStyle(GetExStyle() | WS_EX_TOPMOST);
}

void TMessageDialog::AddButton(int option)
{
    const TButtonSpec* spec = FindCode(ButtonSpecs, option & OptionMask);
    if (!spec)
        return;
    TOWLButton& button = MakeButton(spec->Id, spec->Title, option & Box::Default);
    button.Cancel = option & Box::Escape;
    if (spec->Glyph)
        button.AdoptGlyph(LoadButtonGlyph(spec->Glyph));
}

void TMessageDialog::AddHelpButton(int helpContext)
{
    MakeButton(IDHELP, core::IntToString(helpContext), false);
}

TOWLButton& TMessageDialog::MakeButton(int id, std::string_view title, bool isDefault)
{
    return *m_buttons.emplace_back(&Make<TOWLButton>(this, id, title, 0, 0, 0, 0, isDefault));
}

void TMessageDialog::SetTimeout(int seconds)
{
    m_countDown = std::min(seconds, LongestCountDown);
}

void TMessageDialog::SetIcon(HICON icon)
{
    m_icon->SetIcon(icon);
}

TOWLButton* TMessageDialog::FindButton(const TButtonTest& test) const
{
    const auto found = std::ranges::find_if(m_buttons, [&](const TOWLButton* button) { return test(*button); });
    return found != m_buttons.end() ? *found : nullptr;
}

TOWLButton* TMessageDialog::ButtonWithId(int id) const
{
    return FindButton([id](const TOWLButton& button) { return button.GetId() == id; });
}

TOWLButton* TMessageDialog::OnlyAnswerButton() const
{
    const std::size_t helpButtons = ButtonWithId(IDHELP) ? 1 : 0;
    if (m_buttons.size() != helpButtons + 1)
        return nullptr;
    return FindButton([](const TOWLButton& button) { return button.GetId() != IDHELP; });
}

int TMessageDialog::EscapeId() const
{
    const TOWLButton* button = FindButton(&TOWLButton::Cancel);
    return button && !ButtonWithId(IDCANCEL) ? button->GetId() : IDCANCEL;
}

void TMessageDialog::InitWindow()
{
    if (!FindButton([](const TOWLButton& button) { return button.GetId() != IDHELP; }))
        AddButton(Box::Cancel | Box::Default | Box::Escape);
    TDialog::InitWindow();

    TOWLButton* only = OnlyAnswerButton();
    if (only) {
        only->SetDefault(true);
        only->Cancel = true;
    }
    LayOut(only ? "Don't show me again" : "Don't ask me again");
    PreselectRememberedAnswer();
    SetUpSystemMenu();
    ChooseKeyButtons();
    StartTimers();
    CenterWindowByHandle(Handle());
}

void TMessageDialog::PreselectRememberedAnswer()
{
    if (m_answerKey.empty() || !ReadRememberedAnswer(m_answerKey, m_remembered) || !ButtonWithId(m_remembered.ButtonId))
        return;
    m_rememberBox->SetChecked(true);
    Perform(DM_SETDEFID, m_remembered.ButtonId);
}

void TMessageDialog::SetUpSystemMenu()
{
    TMenuItem& menu = SystemMenu();
    for (int position = menu.Count() - 1; position >= 0; --position) {
        const int command = menu.Item(position).Command;
        if (command != SC_MOVE && (command != SC_CLOSE || !ButtonWithId(IDCANCEL)))
            menu.Remove(position);
    }
    menu.Add("-");
    menu.Add("Copy whole message\tCtrl+A", CmCopyWholeMessage);
    menu.Add("Copy selected text\tCtrl+Ins", CmCopySelectedText);
}

void TMessageDialog::ChooseKeyButtons()
{
    TOWLButton* escape = FindButton(&TOWLButton::Cancel);
    for (const int id : {IDABORT, IDIGNORE})
        escape = escape ? escape : ButtonWithId(id);
    if (escape)
        escape->Cancel = true;

    TOWLButton* enter = FindButton(&TOWLButton::Default);
    if (!enter)
        enter = ButtonWithId(IDRETRY) ? ButtonWithId(IDRETRY) : m_buttons.front();
    enter->SetDefault(true);
    SetActiveControl(enter);
    TimeoutButton = enter->GetId();
}

int TMessageDialog::ShowModal()
{
    int id = m_remembered.ButtonId;
    if (WillShow() && HasDisplay()) {
        id = TDialog::ShowModal();
    } else if (WillShow()) {
        std::fputs(system::ToUtf8(Text() + ": " + m_text->Text() + '\n').c_str(), stderr);
        id = EscapeId();
    }
    return id < 0 ? id : GetQorButtonID(id);
}

void TMessageDialog::EndModalRun(int id)
{
    if (m_rememberBox && m_rememberBox->GetChecked())
        WriteRememberedAnswer(m_answerKey, id);
    else if (m_rememberBox)
        DeleteRememberedAnswer(m_answerKey);
    TDialog::EndModalRun(id);
}

void TMessageDialog::idCancel()
{
    // The window manager offers to close the window even when there is no Cancel button; the caller must not get an
    // answer that it has not offered.
    EndModalRun(EscapeId());
}

void TMessageDialog::DefaultChildNotify(TMessage& message)
{
    const int id = CommandId(message);
    if (message.Msg == WM_COMMAND && id != IDHELP && ButtonWithId(id))
        EndModalRun(id);
    else
        TDialog::DefaultChildNotify(message);
}

void TMessageDialog::StartTimers()
{
    if (m_timeLeft) {
        SetTimer(Handle(), CountDownTimer, CountDownInterval);
        m_startTick = system::GetTickCount();
    }
    if (m_beep && WillShow()) {
        m_beeping = true;
        SetTimer(Handle(), BeepTimer, BeepInterval);
        MessageBeep(MB_ICONASTERISK);
    }
}

int TMessageDialog::ElapsedSeconds() const
{
    return static_cast<int>((system::GetTickCount() - m_startTick) / TicksPerSecond);
}

void TMessageDialog::WMTimer(TMessage& message)
{
    if (message.WParam == BeepTimer && m_beeping)
        MessageBeep(MB_OK);
    else if (message.WParam == CountDownTimer && m_timeLeft && !m_paused)
        UpdateCountDown();
}

void TMessageDialog::UpdateCountDown()
{
    const int left = m_countDown - ElapsedSeconds();
    m_timeLeft->SetText(TimeLeftText(std::max(left, 0)));
    if (left < 0 && TimeoutButton != -1) {
        KillTimer(Handle(), CountDownTimer);
        SendMessage(Handle(), WM_COMMAND, TimeoutButton);
    }
}

void TMessageDialog::idTimeLeft()
{
    if (!m_pausable)
        return;
    m_paused = !m_paused;
    if (m_paused)
        m_countDown = std::max(m_countDown - ElapsedSeconds(), 0);
    else
        m_startTick = system::GetTickCount();
}

void TMessageDialog::WndProc(TMessage& message)
{
    if (IsUserInput(message.Msg))
        NoteUserInput();
    TDialog::WndProc(message);
}

void TMessageDialog::NoteUserInput()
{
    if (!m_keepBeeping && std::exchange(m_beeping, false))
        KillTimer(ExistingHandle(), BeepTimer);
}

void TMessageDialog::KeyDown(int& key, TShiftState shift)
{
    NoteUserInput(); // keys go to the focused button, and pass here only as a preview
    if (shift == TShiftState{.Ctrl = true} && (key == 'A' || key == VK_INSERT)) {
        SendMessage(Handle(), WM_SYSCOMMAND, key == 'A' ? CmCopyWholeMessage : CmCopySelectedText);
        key = 0;
    } else {
        TDialog::KeyDown(key, shift);
    }
}

void TMessageDialog::WMSysCommand(TMessage& message)
{
    if (message.WParam == CmCopyWholeMessage)
        cmCopyWholeMessage();
    else if (message.WParam == CmCopySelectedText)
        cmCopySelectedText();
    else
        DefaultMessage(message);
}

void TMessageDialog::cmCopyWholeMessage()
{
    CopyLines(m_text->Text());
}

void TMessageDialog::cmCopySelectedText()
{
    if (m_text->SelLength() > 0)
        CopyLines(m_text->SelText());
}

} // namespace qor::window
