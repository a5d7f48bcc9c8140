#include "controls/standard/QorEdit.h"

#include "platform/gui/Clipboard.h"
#include "platform/gui/CommonDialogs.h"
#include "platform/gui/Keyboard.h"
#include "platform/gui/drawing/Fonts.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;

namespace {

constexpr TSize DefaultSpinSize{20, 25};
constexpr int SpinWidthInEdit = 15;

void Fire(const std::function<void()>& event)
{
    if (event)
        event();
}

bool IsRange(const TQorValidator& validator)
{
    return dynamic_cast<const TQorRangeValidator*>(&validator) != nullptr;
}

/// These are judged only with the finished text.
bool PassesUntested(char key)
{
    return static_cast<unsigned char>(key) < ' ' || std::string_view("#$%'").find(key) != std::string_view::npos;
}

} // namespace

TQorSpinButton::TQorSpinButton(TComponent* owner) : TUpDown(owner)
{
    SetSize(DefaultSpinSize);
}

void TQorSpinButton::Dispatch(TMessage& message)
{
    if (message.Msg == WM_GETDLGCODE) {
        message.Result = DLGC_WANTARROWS;
        return;
    }
    if (message.Msg == WM_LBUTTONDOWN || message.Msg == WM_LBUTTONDBLCLK) {
        m_downMarked = PointFromParam(message.LParam).Y >= Height() / 2;
        if (FocusControl && FocusControl->CanFocus())
            FocusControl->SetFocus();
    }
    TUpDown::Dispatch(message);
}

void TQorSpinButton::KeyDown(int& key, TShiftState shift)
{
    if (key != VK_UP && key != VK_DOWN && key != VK_SPACE)
        return TUpDown::KeyDown(key, shift);
    if (key != VK_SPACE)
        m_downMarked = key == VK_DOWN;
    key = 0;
    Fire(m_downMarked ? OnDownClick : OnUpClick);
}

TQorCustomEdit::TQorCustomEdit(TComponent* owner) : TEdit(owner), m_validator(MakeValidator(vtSimple)) {}

void TQorCustomEdit::Dispatch(TMessage& message)
{
    const bool locked = UpDownOnly || ReadOnly();
    if (message.Msg == WM_VALIDATE) {
        message.Result = Validate() ? 0 : 1;
    } else if (message.Msg == WM_PASTE) {
        if (!locked)
            Paste();
    } else if (message.Msg != WM_CUT || !locked) {
        // The form asks this before it acts on a key, so its default button finds the text checked.
        if (message.Msg == WM_GETDLGCODE && message.WParam == VK_RETURN)
            Validate();
        TEdit::Dispatch(message);
    }
}

bool TQorCustomEdit::Passes(bool (TQorValidator::*test)(std::string&), std::string& text)
{
    if ((Validator().*test)(text))
        return true;
    if (OnValidatorCorrect) {
        OnValidatorCorrect(text);
        if ((Validator().*test)(text))
            return true;
    }
    Fire(OnValidatorError);
    return false;
}

bool TQorCustomEdit::ApplyText(std::string text)
{
    const bool valid = Passes(&TQorValidator::Validate, text);
    if (valid)
        TEdit::SetText(text);
    return valid;
}

void TQorCustomEdit::DoExit()
{
    Validate();
    TEdit::DoExit();
}

std::string TQorCustomEdit::WithSelectionReplaced(std::string_view inserted) const
{
    std::string text = Text();
    return text.replace(std::min<std::size_t>(SelStart(), text.size()), SelLength(), inserted);
}

void TQorCustomEdit::KeyPress(char& key)
{
    TEdit::KeyPress(key);
    if (PassesUntested(key))
        return;
    if (std::string text = WithSelectionReplaced({&key, 1}); !Passes(&TQorValidator::ValidateInput, text)) {
        key = 0;
        MessageBeep();
    }
}

void TQorCustomEdit::Paste()
{
    const std::string pasted = GetClipboardData(CF_TEXT).value_or("");
    const int caret = SelStart() + static_cast<int>(pasted.size());
    if (std::string text = WithSelectionReplaced(pasted); Passes(&TQorValidator::ValidateInput, text)) {
        TEdit::SetText(text);
        Select(caret, 0);
    }
}

void TQorCustomEdit::KeyDown(int& key, TShiftState shift)
{
    if (m_upDownEnabled && key == VK_UP)
        Up();
    else if (m_upDownEnabled && key == VK_DOWN)
        Down();
    TEdit::KeyDown(key, shift);
}

void TQorCustomEdit::StepText(bool (TQorRangeValidator::*step)(std::string&), const TNotifyEvent& event)
{
    auto* range = dynamic_cast<TQorRangeValidator*>(m_validator.get());
    if (ReadOnly() || !range)
        return MessageBeep();
    std::string text = Text();
    (range->*step)(text);
    TEdit::SetText(text);
    Fire(event);
}

void TQorCustomEdit::SetValidator(std::unique_ptr<TQorValidator> validator)
{
    if (!validator)
        return;
    m_validator = std::move(validator);
    if (!IsRange(*m_validator))
        SetUpDownEnabled(false);
}

void TQorCustomEdit::SetValidatorType(TQorValidatorType type)
{
    if (type == ValidatorType())
        return;
    auto validator = MakeValidator(type);
    validator->CanBeEmpty = m_validator->CanBeEmpty;
    validator->SuppressFill = m_validator->SuppressFill;
    SetValidator(std::move(validator));
}

void TQorCustomEdit::ReadValidator(std::string_view text)
{
    TValidatorLines lines(text);
    int type = 0;
    const bool known = lines.Read("ValidatorType", type) && type >= vtSimple && type <= vtRealRange;
    if (known)
        SetValidatorType(static_cast<TQorValidatorType>(type));
    if (!known || !m_validator->Transfer(false, lines))
        SetValidator(MakeValidator(vtSimple));
}

std::string TQorCustomEdit::WriteValidator() const
{
    TValidatorLines lines;
    lines.Add("ValidatorType", std::to_string(ValidatorType()));
    m_validator->Transfer(true, lines);
    return lines.Text();
}

void TQorCustomEdit::SetUpDownEnabled(bool enabled)
{
    if (std::exchange(m_upDownEnabled, enabled) == enabled)
        return;
    if (!enabled)
        SetUpDownVisible(false);
    else if (!IsRange(*m_validator))
        SetValidator(MakeValidator(vtLongRange));
}

void TQorCustomEdit::SetUpDownVisible(bool visible)
{
    if (visible == UpDownVisible())
        return;
    if (visible) {
        m_spinButton = &Make<TQorSpinButton>(this);
        m_spinButton->FocusControl = this;
        m_spinButton->OnUpClick = [this] { Up(); };
        m_spinButton->OnDownClick = [this] { Down(); };
        m_spinButton->SetParent(this);
        SetUpDownEnabled(true);
    } else {
        std::exchange(m_spinButton, nullptr)->Free();
    }
    PlaceSpinButton();
}

void TQorCustomEdit::SetBoundsRect(const TRect& bounds)
{
    constexpr int FrameHeight = 6;
    const int lowest = GetTextExtent(Font().Handle(), "0").Height + FrameHeight;
    TEdit::SetBoundsRect(TRect::At(bounds.TopLeft(), {bounds.Width(), std::max(bounds.Height(), lowest)}));
    PlaceSpinButton();
}

void TQorCustomEdit::PlaceSpinButton()
{
    SetRightMargin(m_spinButton ? SpinWidthInEdit : 0);
    if (m_spinButton)
        m_spinButton->SetBounds(Width() - SpinWidthInEdit - 1, 1, SpinWidthInEdit, Height() - 2);
}

} // namespace qor::controls
