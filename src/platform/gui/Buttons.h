#pragma once

#include "platform/gui/Control.h"

namespace qor::gui {

/// A press sends the parent BN_CLICKED; the parent's default handling hands that back, and only then the button acts.
class TButtonControl : public TControl
{
public:
    explicit TButtonControl(TComponent* owner = nullptr);
    void Dispatch(TMessage& message) override;

    /// While set, changing the state from code is no click.
    bool ClicksDisabled = false;
};

enum class TButtonKind
{
    Custom,
    OK,
    Cancel,
    Help,
    Yes,
    No,
    Close,
    Abort,
    Retry,
    Ignore
};

/// A push button with an optional picture.
class TBitBtn : public TButtonControl
{
public:
    explicit TBitBtn(TComponent* owner = nullptr);
    void Dispatch(TMessage& message) override;

    /// Hands ModalResult to the form, then runs OnClick.
    void Click() override;

    /// A kind brings its caption, modal result and default or cancel role.
    TButtonKind Kind() const { return m_kind; }
    void SetKind(TButtonKind kind);

    /// Enter clicks the focused push button, or else the default one.
    bool Default() const { return m_default; }
    void SetDefault(bool isDefault) { SetProperty(m_default, isDefault); }

    /// The bitmap stays the caller's, and must outlive the button.
    HBITMAP Glyph() const { return m_glyph; }
    void SetGlyph(HBITMAP glyph) { SetProperty(m_glyph, glyph); }

    /// The parent draws the button on WM_DRAWITEM.
    bool OwnerDraw() const { return m_ownerDraw; }
    void SetOwnerDraw(bool ownerDraw) { SetProperty(m_ownerDraw, ownerDraw); }

    bool Cancel = false; ///< Escape clicks it
    int ModalResult = 0;

protected:
    std::unique_ptr<TPeer> MakePeer(const TCreateParams& params) override;
    void UpdatePeer() override;

private:
    bool TakesKey(int key);

    TButtonKind m_kind = TButtonKind::Custom;
    HBITMAP m_glyph;
    bool m_default = false;
    bool m_ownerDraw = false;
};

enum class TCheckState
{
    Unchecked,
    Checked,
    Grayed
};

class TCheckBox : public TButtonControl
{
public:
    explicit TCheckBox(TComponent* owner = nullptr);
    void Dispatch(TMessage& message) override;

    TCheckState State() const { return m_state; }
    void SetState(TCheckState state);
    bool GetChecked() const { return m_state == TCheckState::Checked; }
    void SetChecked(bool checked) { SetState(checked ? TCheckState::Checked : TCheckState::Unchecked); }
    virtual void Toggle();

    bool AllowGrayed = false;

protected:
    std::unique_ptr<TPeer> MakePeer(const TCreateParams& params) override;
    void UpdatePeer() override;

private:
    TCheckState m_state = TCheckState::Unchecked;
};

/// BM_SETCHECK sets only the mark. An unmarked button that gets the focus by an arrow key reports a click.
class TRadioButton : public TButtonControl
{
public:
    explicit TRadioButton(TComponent* owner = nullptr);
    void Dispatch(TMessage& message) override;

    virtual bool GetChecked() const { return m_marked; }

    /// Checking unchecks the other radio buttons of the parent.
    virtual void SetChecked(bool checked);

protected:
    std::unique_ptr<TPeer> MakePeer(const TCreateParams& params) override;
    void UpdatePeer() override;

private:
    bool m_marked = false;
};

/// A tool button, which never takes the focus.
class TSpeedButton : public TButtonControl
{
public:
    explicit TSpeedButton(TComponent* owner = nullptr);
    void Dispatch(TMessage& message) override;

    /// The bitmap stays the caller's, and must outlive the button.
    void SetGlyph(HBITMAP glyph) { SetProperty(m_glyph, glyph); }
    void SetFlat(bool flat) { SetProperty(m_flat, flat); }
    bool Down() const { return m_down; }
    void SetDown(bool down) { SetProperty(m_down, down); }

    /// A held button clicks again after 400 ms and then every 100 ms.
    void SetAutoRepeat(bool repeat) { SetProperty(m_autoRepeat, repeat); }

protected:
    std::unique_ptr<TPeer> MakePeer(const TCreateParams& params) override;
    void UpdatePeer() override;

private:
    HBITMAP m_glyph;
    bool m_flat = false;
    bool m_down = false;
    bool m_autoRepeat = false;
};

/// An up arrow over a down arrow, both repeating while held.
class TUpDown : public TControl
{
public:
    explicit TUpDown(TComponent* owner = nullptr);

    TNotifyEvent OnUpClick;
    TNotifyEvent OnDownClick;

protected:
    std::unique_ptr<TPeer> MakePeer(const TCreateParams& params) override;
};

} // namespace qor::gui
