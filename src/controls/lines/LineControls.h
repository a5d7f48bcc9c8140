#pragma once

#include "controls/lines/StatusLine.h"
#include "controls/toolbars/ToolImage.h"

// Text fields and buttons of status lines. A null text shows as one blank.

namespace qor::controls {

class TFloatListBox;

class TCommentControl : public TSLCommandControl
{
public:
    TCommentControl(gui::TComponent* owner, TStatusLine* line, const core::TTextOrId& text, int commandId = 0);

    virtual void SetText(const core::TTextOrId& text);
    void SetTextColor(gui::COLORREF colour);
    int NeededWidth() const override;
    int NeededHeight() const override { return LineTextHeight(); }

    int MinChars = 0; ///< the least width, in average characters

protected:
    void PaintContents() override;
    /// The divider after the field. Answers the rectangle that is left for the text.
    TRect PaintStatusLineFrame();
    /// That of the text with a little room, but at least that of so many wide letters.
    int WidthForLetters(int count) const;
};

class TSLButton : public TSLCommandControl
{
public:
    const window::THandlerTable& Handlers() const override;
    void Notify(TSLEvent event) override;

    /// The checked state.
    bool Pressed() const { return m_pressed; }
    virtual void SetPressed(bool pressed);
    void SetChecked(int /*commandId*/, bool checked) override { SetPressed(checked); }

    int FixedWidth = 0; ///< 0 leaves the width to the contents

protected:
    TSLButton(gui::TComponent* owner, TStatusLine* line, int commandId, TSLKind kind);

    /// The plate for the button's state; subclasses draw over it.
    void PaintContents() override;
    /// Whether it is drawn as held down by the mouse.
    virtual bool LooksHeld() const { return Tracking() && m_hot; }

private:
    void SetHot(bool hot);
    void FollowMouse(gui::TMessage& message);

    bool m_pressed = false;
    bool m_hot = false;
};

class TSLTextButton : public TSLButton
{
public:
    TSLTextButton(gui::TComponent* owner, TStatusLine* line, const core::TTextOrId& text, int commandId);

    virtual void SetText(const core::TTextOrId& text);
    int NeededWidth() const override { return FixedWidth != 0 ? FixedWidth : BoldTextWidth(); }
    int NeededHeight() const override;

protected:
    void PaintContents() override;
    /// Room for the text when the button is checked.
    int BoldTextWidth() const;
};

class TSLBmpButton : public TSLButton
{
public:
    TSLBmpButton(gui::TComponent* owner, TStatusLine* line, const system::TResourceId& bitmap, int commandId);

    int NeededWidth() const override;
    int NeededHeight() const override;

    TToolImage Image; ///< null when the bitmap is missing

protected:
    void PaintContents() override;
};

/// With a hint from the string table and, unless `widthInChars` is 0, a fixed width.
class TSLTextHelpBtn : public TSLTextButton
{
public:
    TSLTextHelpBtn(gui::TComponent* owner, TStatusLine* line, const core::TTextOrId& text, int commandId, int hintId,
                   int widthInChars = 0);
};

class TSLBmpHelpBtn : public TSLBmpButton
{
public:
    TSLBmpHelpBtn(gui::TComponent* owner, TStatusLine* line, const system::TResourceId& bitmap, int commandId,
                  int hintId, int widthInChars = 0);
};

/// Drops a floating list, whose pick arrives as WM_LISTPICK.
class TSLButtonWithList : public TSLTextHelpBtn
{
public:
    TSLButtonWithList(gui::TComponent* owner, TStatusLine* line, const core::TTextOrId& text, int commandId,
                      int hintId);

    const window::THandlerTable& Handlers() const override;
    void Execute() override;

    TFloatListBox* ListBox = nullptr; ///< while it is open

protected:
    virtual void CreateList();
    virtual void ShowList();
    void CloseList();
    bool LooksHeld() const override { return ListBox || TSLTextHelpBtn::LooksHeld(); }

private:
    void OnSetFocus(gui::TMessage& message);
    void OnKillFocus(gui::TMessage& message);
    void OnListClosed();
};

} // namespace qor::controls
