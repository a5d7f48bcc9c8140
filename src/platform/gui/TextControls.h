#pragma once

#include "platform/gui/Control.h"

namespace qor::gui {

/// A label. It wraps its words when it is high enough for two lines, and reports a click as STN_CLICKED.
class TStaticText : public TControl
{
public:
    explicit TStaticText(TComponent* owner = nullptr);
    void Dispatch(TMessage& message) override;

    TAlignment Alignment() const { return m_alignment; }
    void SetAlignment(TAlignment alignment) { SetProperty(m_alignment, alignment); }
    bool ShowAccelChar() const { return m_showAccelChar; }
    void SetShowAccelChar(bool show) { SetProperty(m_showAccelChar, show); }

    /// Off at first; when on, the label takes the size of its text.
    void SetAutoSize(bool autoSize);

    /// The control that the mnemonic focuses.
    TControl* FocusControl() const { return m_focusControl; }
    void SetFocusControl(TControl* control);

protected:
    std::unique_ptr<TPeer> MakePeer(const TCreateParams& params) override;
    void UpdatePeer() override;
    void Notification(TComponent& removed) override;

private:
    void FitText();

    TControl* m_focusControl = nullptr;
    TAlignment m_alignment = TAlignment::Left;
    bool m_showAccelChar = true;
    bool m_autoSize = false;
};

enum class TCharCase
{
    Normal,
    Upper,
    Lower
};
enum class TScrollStyle
{
    None,
    Horizontal,
    Vertical,
    Both
};

/// What edits and memos share. Positions count the bytes of Text, in which a line ends with CR LF. Each change sends
/// the parent EN_CHANGE. Leave WS_BORDER and WS_EX_CLIENTEDGE out of the creation parameters for no frame.
class TCustomEdit : public TControl
{
public:
    explicit TCustomEdit(TComponent* owner = nullptr);
    void Dispatch(TMessage& message) override;
    void DefaultHandler(TMessage& message) override;

    /// The text as UTF-8, for a field that holds a path.
    std::string PathText() const;

    bool ReadOnly() const { return m_readOnly; }
    void SetReadOnly(bool readOnly) { SetProperty(m_readOnly, readOnly); }

    /// Limits what the user can type; 0 is no limit.
    int MaxLength() const { return m_maxLength; }
    void SetMaxLength(int length) { SetProperty(m_maxLength, length); }

    int SelStart() const;
    int SelLength() const;
    std::string SelText() const;
    void Select(int start, int length);
    void SelectAll();
    void SetSelText(std::string_view text);

    bool Modified = false;
    bool HideSelection = true;
    bool OEMConvert = false;
    TNotifyEvent OnChange;

protected:
    void CreateParams(TCreateParams& params) override;
    virtual void Change();

    /// The user has changed the text.
    void TextEdited(std::string text);

private:
    int m_maxLength = 0;
    bool m_readOnly = false;
};

class TEdit : public TCustomEdit
{
public:
    explicit TEdit(TComponent* owner = nullptr);
    void Dispatch(TMessage& message) override;

    char PasswordChar() const { return m_passwordChar; }
    void SetPasswordChar(char character) { SetProperty(m_passwordChar, character); }
    TCharCase CharCase() const { return m_charCase; }
    void SetCharCase(TCharCase charCase) { SetProperty(m_charCase, charCase); }

    /// Keeps the text clear of child controls at the right edge.
    void SetRightMargin(int pixels) { SetProperty(m_rightMargin, pixels); }

    bool AutoSelect = true; ///< the focus, unless the mouse brings it, selects all

protected:
    std::unique_ptr<TPeer> MakePeer(const TCreateParams& params) override;
    void UpdatePeer() override;

private:
    TCharCase m_charCase = TCharCase::Normal;
    int m_rightMargin = 0;
    char m_passwordChar = 0;
};

class TMemo : public TCustomEdit
{
public:
    explicit TMemo(TComponent* owner = nullptr);
    void Dispatch(TMessage& message) override;

    bool WordWrap() const { return m_wordWrap; }
    void SetWordWrap(bool wrap) { SetProperty(m_wordWrap, wrap); }
    TScrollStyle ScrollBars() const { return m_scrollBars; }
    void SetScrollBars(TScrollStyle bars) { SetProperty(m_scrollBars, bars); }

    /// Lines end at line breaks, not where the words wrap.
    std::vector<std::string> Lines() const;
    int LineFromChar(int index) const;

    /// -1 past the last line.
    int LineIndex(int line) const;

    bool WantReturns = true;

protected:
    std::unique_ptr<TPeer> MakePeer(const TCreateParams& params) override;
    void UpdatePeer() override;

private:
    TScrollStyle m_scrollBars = TScrollStyle::None;
    bool m_wordWrap = true;
};

} // namespace qor::gui
