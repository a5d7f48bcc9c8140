#include "platform/gui/TextControls.h"

#include "platform/gui/MessageQueue.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/gui/drawing/Fonts.h"
#include "platform/gui/toolkit/Input.h"
#include "platform/gui/toolkit/Peer.h"
#include "platform/gui/toolkit/TextWidgets.h"
#include "platform/gui/toolkit/Toolkit.h"

#include <QLineEdit>
#include <QPainter>
#include <QTextEdit>

namespace qor::gui {
namespace {

class TLabelWidget : public QWidget
{
public:
    QString Text;
    int Flags = 0;

protected:
    void paintEvent(QPaintEvent*) override
    {
        // A single line stays whole and in the middle of a label that is too low for it.
        const int line = fontMetrics().height();
        const int layout = 2 * height() >= 3 * line + 2 ? int{Qt::TextWordWrap}
                           : height() < line            ? int{Qt::AlignVCenter}
                                                        : 0;
        QPainter painter(this);
        painter.setPen(palette().color(QPalette::WindowText));
        painter.drawText(rect(), Flags | layout | Qt::TextExpandTabs, Text);
    }
};

QLineEdit* LineWidget(const TPeer* peer)
{
    return peer ? qobject_cast<QLineEdit*>(&peer->Widget()) : nullptr;
}

QTextEdit* MemoWidget(const TPeer* peer)
{
    return peer ? qobject_cast<QTextEdit*>(&peer->Widget()) : nullptr;
}

/// A line break is one position in the widget and two bytes in the text.
int WidgetPosition(std::string_view text, int index)
{
    return static_cast<int>(WithoutCr(text.substr(0, std::max(index, 0))).size());
}

int TextIndex(std::string_view text, int position)
{
    std::size_t index = 0;
    for (; position > 0 && index < text.size(); --position)
        index += text.substr(index).starts_with("\r\n") ? 2 : 1;
    return static_cast<int>(index);
}

void RunClipboardCommand(auto& widget, unsigned message)
{
    if (message == WM_COPY)
        widget.copy();
    else if (widget.isReadOnly())
        return;
    else if (message == WM_CUT)
        widget.cut();
    else
        widget.paste();
}

bool HasFrame(const TCreateParams& params)
{
    return (params.Style & WS_BORDER) || (params.ExStyle & WS_EX_CLIENTEDGE);
}

} // namespace

TStaticText::TStaticText(TComponent* owner) : TControl(owner)
{
    SetSize({65, 17});
}

void TStaticText::Dispatch(TMessage& message)
{
    if (message.Msg == CM_DIALOGCHAR && m_focusControl && m_showAccelChar && CanFocus() &&
        IsAccel(static_cast<int>(message.WParam), Text()) && m_focusControl->CanFocus()) {
        message.Result = 1;
        return m_focusControl->SetFocus();
    }
    if (message.Msg == CN_COMMAND)
        return Click();
    if (message.Msg == WM_LBUTTONDOWN || message.Msg == WM_LBUTTONDBLCLK)
        return NotifyCommand(STN_CLICKED);
    if (message.Msg == CM_TEXTCHANGED)
        FitText();
    TControl::Dispatch(message);
}

void TStaticText::SetAutoSize(bool autoSize)
{
    m_autoSize = autoSize;
    FitText();
}

void TStaticText::FitText()
{
    if (!m_autoSize)
        return;
    const TOwned dc{CreateCompatibleDC()};
    SelectObject(dc.Get(), Font().Handle());
    const TSize size = DrawText(dc.Get(), Text(), {}, DT_CALCRECT | (m_showAccelChar ? 0 : DT_NOPREFIX));
    SetSize({size.Width + 2, size.Height});
}

void TStaticText::SetFocusControl(TControl* control)
{
    m_focusControl = control;
    if (control)
        control->FreeNotification(*this);
}

void TStaticText::Notification(TComponent& removed)
{
    if (&removed == m_focusControl)
        m_focusControl = nullptr;
}

std::unique_ptr<TPeer> TStaticText::MakePeer(const TCreateParams&)
{
    return TPeer::Around<TLabelWidget>();
}

void TStaticText::UpdatePeer()
{
    constexpr int Alignments[] = {Qt::AlignLeft, Qt::AlignRight, Qt::AlignHCenter};
    auto& label = Peer()->As<TLabelWidget>();
    label.Text = QtText(WithoutCr(Text()));
    label.Flags = Alignments[static_cast<int>(m_alignment)] | (m_showAccelChar ? Qt::TextShowMnemonic : 0);
}

TCustomEdit::TCustomEdit(TComponent* owner) : TControl(owner)
{
    TabStop = true;
    SetColor(GetSysColor(COLOR_WINDOW));
    SetSize({121, 21});
}

void TCustomEdit::CreateParams(TCreateParams& params)
{
    TControl::CreateParams(params);
    params.ExStyle |= WS_EX_CLIENTEDGE;
}

void TCustomEdit::Dispatch(TMessage& message)
{
    switch (message.Msg) {
    case WM_GETDLGCODE:
        message.Result = DLGC_WANTARROWS | DLGC_WANTCHARS;
        return;
    case WM_SETFOCUS:
        return NotifyCommand(EN_SETFOCUS);
    case WM_KILLFOCUS:
        return NotifyCommand(EN_KILLFOCUS);
    case CM_TEXTCHANGED:
        Modified = false;
        return HandleAllocated() ? NotifyCommand(EN_CHANGE) : Change();
    case CN_COMMAND:
        if (HIWORD(message.WParam) == EN_CHANGE)
            Change();
        return;
    case WM_CUT:
    case WM_COPY:
    case WM_PASTE:
        if (QLineEdit* line = LineWidget(Peer()))
            RunClipboardCommand(*line, message.Msg);
        else if (QTextEdit* memo = MemoWidget(Peer()))
            RunClipboardCommand(*memo, message.Msg);
        return;
    default:
        TControl::Dispatch(message);
    }
}

void TCustomEdit::DefaultHandler(TMessage& message)
{
    if (!HandleClipboardKey(*this, message))
        TControl::DefaultHandler(message);
}

void TCustomEdit::Change()
{
    if (OnChange)
        OnChange();
}

void TCustomEdit::TextEdited(std::string text)
{
    StoreText(std::move(text));
    Modified = true;
    Peer()->Defer([this] { NotifyCommand(EN_CHANGE); });
}

std::string TCustomEdit::PathText() const
{
    const QLineEdit* line = LineWidget(Peer());
    return (line ? line->text() : QtText(Text())).toStdString();
}

int TCustomEdit::SelStart() const
{
    if (const QTextEdit* memo = MemoWidget(Peer()))
        return TextIndex(Text(), memo->textCursor().selectionStart());
    const QLineEdit* line = LineWidget(Peer());
    return line ? SelectionStart(*line) : 0;
}

int TCustomEdit::SelLength() const
{
    if (const QTextEdit* memo = MemoWidget(Peer()))
        return TextIndex(Text(), memo->textCursor().selectionEnd()) - SelStart();
    const QLineEdit* line = LineWidget(Peer());
    return line ? line->selectionLength() : 0;
}

std::string TCustomEdit::SelText() const
{
    return Text().substr(std::min<std::size_t>(SelStart(), Text().size()), SelLength());
}

void TCustomEdit::Select(int start, int length)
{
    Handle();
    const int size = static_cast<int>(Text().size());
    start = std::clamp(start, 0, size);
    length = length < 0 ? size - start : std::min(length, size - start);
    if (QLineEdit* line = LineWidget(Peer())) {
        line->setCursorPosition(start);
        line->setSelection(line->cursorPosition(), length);
    } else if (QTextEdit* memo = MemoWidget(Peer())) {
        const int last = memo->document()->characterCount() - 1;
        QTextCursor cursor = memo->textCursor();
        cursor.setPosition(std::min(WidgetPosition(Text(), start), last));
        cursor.setPosition(std::min(WidgetPosition(Text(), start + length), last), QTextCursor::KeepAnchor);
        memo->setTextCursor(cursor);
    }
}

void TCustomEdit::SelectAll()
{
    Select(0, static_cast<int>(Text().size()));
}

void TCustomEdit::SetSelText(std::string_view text)
{
    Handle();
    if (QLineEdit* line = LineWidget(Peer()))
        line->insert(QtText(text));
    else if (QTextEdit* memo = MemoWidget(Peer()))
        memo->insertPlainText(QtText(WithoutCr(text)));
}

TEdit::TEdit(TComponent* owner) : TCustomEdit(owner) {}

void TEdit::Dispatch(TMessage& message)
{
    if (message.Msg == WM_SETFOCUS && AutoSelect && GetKeyState(VK_LBUTTON) >= 0 && SelLength() == 0)
        SelectAll();
    TCustomEdit::Dispatch(message);
}

std::unique_ptr<TPeer> TEdit::MakePeer(const TCreateParams& params)
{
    auto peer = TPeer::Around<QLineEdit>();
    auto& line = peer->As<QLineEdit>();
    peer->TakesFocus = true;
    peer->BackgroundRole = QPalette::Base;
    line.setFrame(HasFrame(params));
    line.setAcceptDrops(false);
    peer->Connect(line, &QLineEdit::textEdited, [this, &line] { TextEdited(TakeTypedText(line, m_charCase)); });
    return peer;
}

void TEdit::UpdatePeer()
{
    auto& line = Peer()->As<QLineEdit>();
    line.setReadOnly(ReadOnly());
    line.setEchoMode(m_passwordChar ? QLineEdit::Password : QLineEdit::Normal);
    line.setTextMargins(0, 0, m_rightMargin, 0);
    ShowLineText(line, Text(), MaxLength());
}

TMemo::TMemo(TComponent* owner) : TCustomEdit(owner)
{
    SetSize({185, 89});
}

void TMemo::Dispatch(TMessage& message)
{
    const bool enter = message.WParam == VK_RETURN;
    const bool adds = message.Msg == WM_CHAR ? message.WParam >= ' ' : message.Msg == WM_KEYDOWN && enter;
    if (adds && MaxLength() > 0 && static_cast<int>(Text().size()) - SelLength() >= MaxLength())
        return;
    if (message.Msg == WM_KEYDOWN && enter && !WantReturns)
        return;
    TCustomEdit::Dispatch(message);
    if (message.Msg == WM_GETDLGCODE && enter && WantReturns && !ReadOnly())
        message.Result |= DLGC_WANTALLKEYS;
}

std::vector<std::string> TMemo::Lines() const
{
    std::vector<std::string> lines;
    const std::string text = WithoutCr(Text());
    for (std::size_t start = 0; start < text.size(); start += lines.back().size() + 1)
        lines.push_back(text.substr(start, text.find('\n', start) - start));
    return lines;
}

int TMemo::LineFromChar(int index) const
{
    return static_cast<int>(
        std::ranges::count(std::string_view(Text()).substr(0, index < 0 ? SelStart() : index), '\n'));
}

int TMemo::LineIndex(int line) const
{
    std::size_t index = 0;
    for (; line > 0; --line) {
        index = Text().find('\n', index);
        if (index++ == std::string::npos)
            return -1;
    }
    return static_cast<int>(index);
}

std::unique_ptr<TPeer> TMemo::MakePeer(const TCreateParams& params)
{
    auto peer = TPeer::Around<QTextEdit>();
    auto& memo = peer->As<QTextEdit>();
    peer->TakesFocus = true;
    peer->BackgroundRole = QPalette::Base;
    memo.setAcceptRichText(false);
    memo.setAcceptDrops(false);
    memo.setTabChangesFocus(true);
    memo.document()->setDocumentMargin(HasFrame(params) ? 2 : 0);
    if (!HasFrame(params))
        memo.setFrameShape(QFrame::NoFrame);
    peer->Connect(memo, &QTextEdit::textChanged,
                  [this, &memo] { TextEdited(WithCrLf(SuiteText(memo.toPlainText()))); });
    return peer;
}

void TMemo::UpdatePeer()
{
    auto& memo = Peer()->As<QTextEdit>();
    const auto policy = [this](TScrollStyle bar) {
        return m_scrollBars == bar || m_scrollBars == TScrollStyle::Both ? Qt::ScrollBarAsNeeded
                                                                         : Qt::ScrollBarAlwaysOff;
    };
    memo.setReadOnly(ReadOnly());
    memo.setLineWrapMode(m_wordWrap ? QTextEdit::WidgetWidth : QTextEdit::NoWrap);
    memo.setHorizontalScrollBarPolicy(policy(TScrollStyle::Horizontal));
    memo.setVerticalScrollBarPolicy(policy(TScrollStyle::Vertical));
    if (const std::string text = WithoutCr(Text()); !SameContents(memo.toPlainText(), text))
        memo.setPlainText(QtText(text));
}

} // namespace qor::gui
