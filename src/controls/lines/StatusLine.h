#pragma once

#include "controls/bands/BandWindow.h"
#include "lib/core/ResourceStrings.h"

namespace qor::controls {

class TStatusLine;

enum class TSLKind : std::uint8_t
{
    Plain,
    Spacer,
    Text,
    TextButton,
    BitmapButton,
    Combo,
    ToolBar
};

enum class TSLEvent
{
    MouseDown,
    MouseUp,
    EnabledChanged,
    MouseMoved
};

/// A control of a status line: `line.InsertLeft(-1, &gui::Make<TSLTextButton>(&line, &line, "Draw", CmDraw))`.
/// It is hidden until it is inserted. A `HelpContext` of 0 stands for the line's.
class TSLControl : public TBandWindow
{
public:
    TSLControl(gui::TComponent* owner, TStatusLine* line, TSLKind kind = TSLKind::Plain);
    ~TSLControl() override;

    const window::THandlerTable& Handlers() const override;
    std::string WindowClassName() const override { return "SLControl"; }
    void InitWindow() override;

    virtual void Notify(TSLEvent event);
    virtual void SetCommandTarget(gui::TControl* target) { CommandTarget = target; }

    virtual int NeededWidth() const { return 0; }
    /// The line gives all its controls the largest of their heights.
    virtual int NeededHeight() const { return 0; }

    virtual bool AnswersTo(int /*commandId*/) const { return false; }
    using TBandWindow::SetEnabled;
    virtual void SetEnabled(int /*commandId*/, bool /*enabled*/) {}
    virtual void SetChecked(int /*commandId*/, bool /*checked*/) {}

    void RemoveFromLine();
    void SetHintText(std::string_view text) { Hint = text; }
    void SetHintFromResource(int stringId);

    const TSLKind Kind;
    TStatusLine* const Line;                ///< null for a free control
    gui::TControl* CommandTarget = nullptr; ///< unless it is set, the line's parent or else the main window
    std::uint8_t Alignment = graphics::AlignCentre | graphics::AlignMiddle;

protected:
    /// To the line's parent.
    void PostCommand(int commandId) const;
    /// After a change of what the control shows: lays the line out again when the width is another.
    void ContentsChanged(int oldWidth);
    /// Does nothing for the text that it has.
    void ShowText(const std::string& text);
    int LineTextHeight() const;
};

/// A click on it posts its command to the line's parent.
class TSLCommandControl : public TSLControl
{
public:
    TSLCommandControl(gui::TComponent* owner, TStatusLine* line, int commandId, TSLKind kind = TSLKind::Plain);

    const window::THandlerTable& Handlers() const override;

    virtual void Execute();
    void Notify(TSLEvent event) override;
    bool AnswersTo(int commandId) const override;
    using TSLControl::SetEnabled;
    void SetEnabled(int commandId, bool enabled) override;

    /// Unlike a disabled window, a control whose command is disabled still gives hints and help.
    void SetEnabledState(bool enabled);
    bool EnabledState() const { return m_enabledState; }
    bool Tracking() const { return m_tracking; }

    void WMLButtonDown(gui::TMessage& message) override;
    virtual void WMLButtonUp(gui::TMessage& message);

    int CommandId = 0;

private:
    void EndTracking();

    bool m_enabledState = true;
    bool m_tracking = false;
};

class TSLSpacer : public TSLControl
{
public:
    TSLSpacer(gui::TComponent* owner, TStatusLine* line) : TSLControl(owner, line, TSLKind::Spacer) {}

    int NeededWidth() const override { return 8; }
};

enum class TDockSide
{
    Top = 1,
    Bottom = 2
};

/// A thin band with a left and a right group of controls, and one that fills the rest.
/// Its operations ignore null, and controls that are not its children.
class TStatusLine : public TBandWindow
{
public:
    static constexpr int FrameWidth = 2;

    TStatusLine(gui::TComponent* owner, TDockSide side);
    ~TStatusLine() override;

    const window::THandlerTable& Handlers() const override;
    std::string WindowClassName() const override { return "StatLine"; }
    void InitWindow() override;

    /// A position outside the group appends. The right group runs from the right edge inwards.
    void InsertLeft(int position, TSLControl* control) { Insert(m_leftControls, position, control); }
    void InsertRight(int position, TSLControl* control) { Insert(m_rightControls, position, control); }
    /// Null gives the place back to the default spacer.
    void SetFillControl(TSLControl* control);
    void RemoveControl(TSLControl* control);
    void HideControl(TSLControl* control);
    /// Also frees it, once the messages before have been handled.
    void DeleteControl(TSLControl* control);
    void EnsureControlWindow(TSLControl* control);

    const std::vector<TSLControl*>& LeftControls() const { return m_leftControls; }
    const std::vector<TSLControl*>& RightControls() const { return m_rightControls; }
    TSLControl* FillControl() const { return m_fillControl; }
    TSLSpacer* DefaultSpacer() const { return m_defaultSpacer; }

    TSLControl* FindControl(int commandId) const;
    /// Both answer whether a control has the command.
    bool EnableCommand(int commandId, bool enabled);
    bool CheckCommand(int commandId, bool checked);

    void SetHelpContext(int context);
    int GetHelpContext() const { return m_defaultSpacer->HelpContext; }

    /// Gives a port the line's font.
    virtual void PreparePort(graphics::TDCPort& port) const;
    int LineTextHeight() const;
    int NeededHeight() const;
    /// Places the controls, or posts WM_REDOCK to the parent when they need another height.
    void Relayout();

    virtual void WMDock(gui::TMessage& message);

    const TDockSide DockSide;
    bool Squeezed = false; ///< the last docking left no room

protected:
    virtual void PaintFrame();
    void PaintContents() override { PaintFrame(); }

private:
    bool Holds(const TSLControl* control) const;
    std::vector<TSLControl*> AllControls() const;
    void Insert(std::vector<TSLControl*>& group, int position, TSLControl* control);
    void ShowOwnHelp(gui::TMessage& message);

    std::vector<TSLControl*> m_leftControls;
    std::vector<TSLControl*> m_rightControls;
    TSLControl* m_fillControl = nullptr;
    TSLSpacer* m_defaultSpacer = nullptr;
    bool m_destroying = false;
};

/// The line of buttons and combo boxes at the top of an editor.
class TControlLine : public TStatusLine
{
public:
    explicit TControlLine(gui::TComponent* owner, TDockSide side = TDockSide::Top) : TStatusLine(owner, side) {}
};

} // namespace qor::controls
