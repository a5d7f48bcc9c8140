#include "platform/gui/Buttons.h"

#include "platform/gui/Form.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"
#include "platform/gui/drawing/Bitmaps.h"
#include "platform/gui/drawing/QtDrawing.h"
#include "platform/gui/toolkit/Input.h"
#include "platform/gui/toolkit/OwnerDraw.h"
#include "platform/gui/toolkit/Peer.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QPushButton>
#include <QRadioButton>
#include <QStyleOption>
#include <QStylePainter>
#include <QToolButton>

namespace qor::gui {
namespace {

constexpr int RepeatDelay = 400, RepeatInterval = 100;

class TPushWidget : public QPushButton
{
public:
    bool OwnerDraw = false;

protected:
    void paintEvent(QPaintEvent* event) override
    {
        if (!OwnerDraw)
            return QPushButton::paintEvent(event);
        QPainter painter(this);
        const int state = (isDown() ? ODS_SELECTED : 0) | (hasFocus() ? ODS_FOCUS : 0);
        PaintOwnerDrawn(WindowOfWidget(this), {.CtlType = ODT_BUTTON, .ItemState = state, .Rect = SuiteRect(rect())},
                        painter);
    }
};

/// Leaves its mark to the control.
template <typename Widget>
class TMarkWidget : public Widget
{
public:
    TMarkWidget() { this->setAutoExclusive(false); }

protected:
    void nextCheckState() override {}
};

class TArrowWidget : public QToolButton
{
public:
    explicit TArrowWidget(bool up) : m_up(up) { setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Ignored); }

protected:
    void paintEvent(QPaintEvent* event) override
    {
        constexpr double Half = 3, Rise = 1.75;
        QToolButton::paintEvent(event);
        const QPointF centre = QRectF(rect()).center();
        const double rise = m_up ? Rise : -Rise;
        const QPointF corners[] = {centre + QPointF(-Half, rise), centre + QPointF(Half, rise),
                                   centre - QPointF(0, rise)};
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(Qt::NoPen);
        painter.setBrush(palette().buttonText());
        painter.drawPolygon(corners, std::size(corners));
    }

private:
    bool m_up = true;
};

template <typename Widget>
std::unique_ptr<TPeer> MakeButtonPeer(std::function<void()> onClicked, bool takesFocus = true)
{
    auto peer = TPeer::Around<Widget>();
    peer->TakesFocus = takesFocus;
    peer->BackgroundRole = QPalette::Button;
    peer->Connect(peer->template As<Widget>(), &QAbstractButton::clicked,
                  [self = peer.get(), onClicked] { self->Defer(onClicked); });
    return peer;
}

void ShowCaption(QAbstractButton& button, std::string_view text, HBITMAP glyph = {})
{
    const TSize size = GetBitmapSize(glyph);
    button.setText(QtText(text));
    button.setShortcut({});
    button.setIcon(glyph ? QIcon(QPixmap::fromImage(ToQImage(glyph))) : QIcon());
    button.setIconSize({size.Width, size.Height});
}

void SetRepeating(QAbstractButton& button, bool repeat)
{
    button.setAutoRepeat(repeat);
    button.setAutoRepeatDelay(RepeatDelay);
    button.setAutoRepeatInterval(RepeatInterval);
}

/// Answers the message when it is the control's mnemonic.
bool TakesMnemonic(const TControl& control, TMessage& message)
{
    const bool takes =
        message.Msg == CM_DIALOGCHAR && IsAccel(static_cast<int>(message.WParam), control.Text()) && control.CanFocus();
    message.Result |= takes;
    return takes;
}

bool IsClick(const TMessage& message)
{
    return message.Msg == CN_COMMAND && HIWORD(message.WParam) == BN_CLICKED;
}

struct TKindInfo
{
    const char* Caption;
    int ModalResult;
};

constexpr TKindInfo Kinds[] = {
    {"", 0},       {"OK", IDOK},  {"Cancel", IDCANCEL}, {"&Help", 0},        {"&Yes", IDYES},
    {"&No", IDNO}, {"&Close", 0}, {"Abort", IDABORT},   {"&Retry", IDRETRY}, {"&Ignore", IDIGNORE}};

} // namespace

TButtonControl::TButtonControl(TComponent* owner) : TControl(owner)
{
    TabStop = true;
    SetSize({75, 25});
}

void TButtonControl::Dispatch(TMessage& message)
{
    if (message.Msg == WM_GETDLGCODE)
        message.Result = DLGC_BUTTON;
    else if (message.Msg == BM_SETSTATE && Peer())
        Peer()->As<QAbstractButton>().setDown(message.WParam != 0);
    else
        TControl::Dispatch(message);
}

TBitBtn::TBitBtn(TComponent* owner) : TButtonControl(owner) {}

void TBitBtn::Dispatch(TMessage& message)
{
    if (message.Msg == WM_GETDLGCODE) {
        message.Result = DLGC_BUTTON | (m_default ? DLGC_DEFPUSHBUTTON : DLGC_UNDEFPUSHBUTTON);
    } else if (message.Msg == CM_DIALOGKEY && TakesKey(static_cast<int>(message.WParam))) {
        message.Result = 1;
        Click();
    } else if (IsClick(message) || TakesMnemonic(*this, message)) {
        Click();
    } else {
        TButtonControl::Dispatch(message);
    }
}

bool TBitBtn::TakesKey(int key)
{
    const TForm* form = ParentForm();
    if (!form || GetShiftState().Any() || !CanFocus())
        return false;
    const auto* focused = dynamic_cast<const TBitBtn*>(form->ActiveControl());
    return (key == VK_RETURN && (focused && focused->CanFocus() ? focused == this : m_default)) ||
           (key == VK_ESCAPE && Cancel);
}

void TBitBtn::Click()
{
    TForm* form = ParentForm();
    if (form && m_kind == TButtonKind::Close)
        return form->Close();
    if (form && ModalResult != 0)
        form->ModalResult = ModalResult;
    TButtonControl::Click();
}

void TBitBtn::SetKind(TButtonKind kind)
{
    m_kind = kind;
    if (kind == TButtonKind::Custom)
        return;
    const TKindInfo& info = Kinds[static_cast<int>(kind)];
    SetText(info.Caption);
    SetDefault(kind == TButtonKind::OK || kind == TButtonKind::Yes);
    Cancel = kind == TButtonKind::Cancel || kind == TButtonKind::No;
    ModalResult = info.ModalResult;
}

std::unique_ptr<TPeer> TBitBtn::MakePeer(const TCreateParams&)
{
    return MakeButtonPeer<TPushWidget>([this] { NotifyCommand(BN_CLICKED); });
}

void TBitBtn::UpdatePeer()
{
    auto& button = Peer()->As<TPushWidget>();
    ShowCaption(button, Text(), m_glyph);
    button.setDefault(m_default);
    button.OwnerDraw = m_ownerDraw;
}

TCheckBox::TCheckBox(TComponent* owner) : TButtonControl(owner)
{
    SetSize({97, 17});
}

void TCheckBox::Dispatch(TMessage& message)
{
    if (message.Msg == BM_GETCHECK) {
        message.Result = static_cast<LRESULT>(m_state);
    } else if (message.Msg == BM_SETCHECK) {
        if (message.WParam <= BST_INDETERMINATE)
            SetProperty(m_state, static_cast<TCheckState>(message.WParam));
    } else if (IsClick(message)) {
        Toggle();
    } else if (TakesMnemonic(*this, message)) {
        SetFocus();
        NotifyCommand(BN_CLICKED);
    } else {
        TButtonControl::Dispatch(message);
    }
}

void TCheckBox::SetState(TCheckState state)
{
    if (state == m_state)
        return;
    SetProperty(m_state, state);
    if (!ClicksDisabled)
        Click();
}

void TCheckBox::Toggle()
{
    if (m_state == TCheckState::Unchecked && AllowGrayed)
        SetState(TCheckState::Grayed);
    else
        SetChecked(!GetChecked());
}

std::unique_ptr<TPeer> TCheckBox::MakePeer(const TCreateParams&)
{
    return MakeButtonPeer<TMarkWidget<QCheckBox>>([this] { NotifyCommand(BN_CLICKED); });
}

void TCheckBox::UpdatePeer()
{
    constexpr Qt::CheckState States[] = {Qt::Unchecked, Qt::Checked, Qt::PartiallyChecked};
    ShowCaption(Peer()->As<QCheckBox>(), Text());
    Peer()->As<QCheckBox>().setCheckState(States[static_cast<int>(m_state)]);
}

TRadioButton::TRadioButton(TComponent* owner) : TButtonControl(owner)
{
    SetSize({113, 17});
}

void TRadioButton::Dispatch(TMessage& message)
{
    const auto arrowHeld = [] {
        return KeyboardInUse() && std::ranges::any_of(std::array{VK_LEFT, VK_UP, VK_RIGHT, VK_DOWN},
                                                      [](int key) { return GetKeyState(key) < 0; });
    };
    if (message.Msg == BM_GETCHECK) {
        message.Result = m_marked;
    } else if (message.Msg == BM_SETCHECK) {
        SetProperty(m_marked, message.WParam != BST_UNCHECKED);
    } else if (IsClick(message)) {
        SetChecked(true);
    } else if (TakesMnemonic(*this, message)) {
        SetFocus();
        NotifyCommand(BN_CLICKED);
    } else if (message.Msg == WM_SETFOCUS && !GetChecked() && arrowHeld()) {
        NotifyCommand(BN_CLICKED);
    } else {
        TButtonControl::Dispatch(message);
    }
}

void TRadioButton::SetChecked(bool checked)
{
    if (checked == m_marked)
        return;
    SetProperty(m_marked, checked);
    TabStop = checked;
    if (!checked)
        return;
    if (Parent())
        for (TControl* sibling : Parent()->Controls())
            if (auto* other = dynamic_cast<TRadioButton*>(sibling); other && other != this)
                other->SetChecked(false);
    if (!ClicksDisabled)
        Click();
}

std::unique_ptr<TPeer> TRadioButton::MakePeer(const TCreateParams&)
{
    // A subclass may keep the state itself, and have set it before there was a window to mark.
    m_marked = GetChecked();
    return MakeButtonPeer<TMarkWidget<QRadioButton>>([this] { NotifyCommand(BN_CLICKED); });
}

void TRadioButton::UpdatePeer()
{
    ShowCaption(Peer()->As<QRadioButton>(), Text());
    Peer()->As<QRadioButton>().setChecked(m_marked);
}

TSpeedButton::TSpeedButton(TComponent* owner) : TButtonControl(owner)
{
    TabStop = false;
    SetSize({23, 22});
}

void TSpeedButton::Dispatch(TMessage& message)
{
    if (TakesMnemonic(*this, message))
        Click();
    else
        TButtonControl::Dispatch(message);
}

std::unique_ptr<TPeer> TSpeedButton::MakePeer(const TCreateParams&)
{
    return MakeButtonPeer<TMarkWidget<QToolButton>>([this] { Click(); }, false);
}

void TSpeedButton::UpdatePeer()
{
    auto& button = Peer()->As<QToolButton>();
    ShowCaption(button, Text(), m_glyph);
    button.setToolButtonStyle(!m_glyph         ? Qt::ToolButtonTextOnly
                              : Text().empty() ? Qt::ToolButtonIconOnly
                                               : Qt::ToolButtonTextBesideIcon);
    button.setAutoRaise(m_flat);
    button.setCheckable(true);
    button.setChecked(m_down);
    SetRepeating(button, m_autoRepeat);
}

TUpDown::TUpDown(TComponent* owner) : TControl(owner)
{
    SetSize({16, 22});
}

std::unique_ptr<TPeer> TUpDown::MakePeer(const TCreateParams&)
{
    auto peer = TPeer::Around<QWidget>();
    peer->Widget().setCursor(Qt::ArrowCursor);
    auto& column = AddWidget<QVBoxLayout>(&peer->Widget());
    column.setContentsMargins({});
    column.setSpacing(0);
    for (const TNotifyEvent* event : {&OnUpClick, &OnDownClick}) {
        auto& button = AddWidget<TArrowWidget>(event == &OnUpClick);
        button.setFocusPolicy(Qt::NoFocus);
        SetRepeating(button, true);
        column.addWidget(&button);
        peer->Connect(button, &QAbstractButton::clicked, [this, event] {
            if (*event)
                Peer()->Defer(*event);
        });
    }
    return peer;
}

} // namespace qor::gui
