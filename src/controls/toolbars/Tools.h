#pragma once

#include "controls/toolbars/ToolImage.h"
#include "lib/core/ResourceStrings.h"

namespace qor::core {
class TBaseStream;
}

namespace qor::controls {

class TToolbar;

enum class TToolKind : std::uint8_t
{
    Plain,
    Spacer,
    Separator,
    PushButton,
    CheckButton,
    GroupButton
};

/// Something on a tool bar. The bar places it; points are in the bar's client area.
class TTool
{
public:
    explicit TTool(TToolbar& owner, TToolKind kind = TToolKind::Plain) : Owner(owner), Kind(kind) {}
    virtual ~TTool() = default;
    TTool(const TTool&) = delete;
    TTool& operator=(const TTool&) = delete;

    virtual int Width() const { return 0; }
    virtual int Height() const { return 0; }
    virtual std::string HelpText() const { return {}; }
    virtual int CommandId() const { return 0; }
    virtual void SetCommandId(int /*id*/) {}
    virtual TRect GetBounds() const { return {}; }
    virtual bool ContainsPoint(TPoint) const { return false; }
    virtual void SetPosition(TPoint) {}
    /// The bar's port is attached to the context.
    virtual void Paint(gui::HDC) {}

    virtual void MouseDown(TPoint) {}
    virtual void MouseMove(TPoint) {}
    /// A click posts its command to `target`.
    virtual void MouseUp(gui::HWND /*target*/, TPoint) {}

    virtual bool AnswersTo(int /*commandId*/) { return false; }
    virtual void SetEnabled(bool) {}
    virtual void SetChecked(bool) {}
    /// The button with that command went down in that group.
    virtual void GroupChanged(int /*group*/, int /*commandId*/) {}

    virtual void Load(core::TBaseStream&) {}
    virtual void Store(core::TBaseStream&) const {}
    /// Runs before the bar frees the tool.
    virtual void Detach() {}

    TToolbar& Owner;
    TToolKind Kind;
    bool InGroup = false;
};

class TToolSpacer : public TTool
{
public:
    TToolSpacer(TToolbar& owner, int size) : TTool(owner, TToolKind::Spacer), Size(size) {}

    int Width() const override { return Size; }
    int Height() const override { return Size; }

    int Size = 0;
};

/// A hairline across the bar.
class TToolSeparator : public TTool
{
public:
    TToolSeparator(TToolbar& owner, int size) : TTool(owner, TToolKind::Separator), Size(size / 2 * 2) {}

    int Width() const override { return Size; }
    int Height() const override { return Size; }
    void SetPosition(TPoint position) override { m_position = position; }
    void Paint(gui::HDC dc) override;

    int Size = 0;

private:
    TPoint m_position;
};

class TToolWithHelp : public TTool
{
public:
    TToolWithHelp(TToolbar& owner, TToolKind kind, const core::TTextOrId& helpText);

    std::string HelpText() const override { return m_helpText; }
    void SetHelpText(std::string text) { m_helpText = std::move(text); }

private:
    std::string m_helpText;
};

class TToolButton : public TToolWithHelp
{
public:
    /// A button is this much wider and higher than its image.
    static constexpr int Padding = 4;

    /// Without an image it is 8 pixels square until `SetImageSize` makes room for a `Caption`.
    TToolButton(TToolbar& owner, int commandId, TToolImage image, const core::TTextOrId& helpText);
    TToolButton(TToolbar& owner, int commandId, const system::TResourceId& bitmap, const core::TTextOrId& helpText);

    int Width() const override { return m_bounds.Width(); }
    int Height() const override { return m_bounds.Height(); }
    int CommandId() const override { return m_commandId; }
    void SetCommandId(int id) override { m_commandId = id; }
    TRect GetBounds() const override { return m_bounds; }
    bool ContainsPoint(TPoint point) const override { return m_bounds.Contains(point); }
    void SetPosition(TPoint position) override { m_bounds = TRect::At(position, m_bounds.Size()); }
    void Paint(gui::HDC dc) override { DrawFrame(dc); }

    void MouseDown(TPoint point) override;
    void MouseMove(TPoint point) override;
    void MouseUp(gui::HWND target, TPoint point) override;

    bool AnswersTo(int commandId) override { return commandId == m_commandId; }
    void SetEnabled(bool enabled) override;
    void Load(core::TBaseStream& stream) override;
    void Store(core::TBaseStream& stream) const override;

    /// Paints the whole button.
    virtual void DrawFrame(gui::HDC dc);

    bool Down() const { return m_down; }
    bool Enabled() const { return m_enabled; }
    bool Tracking() const { return m_tracking; }

    const TToolImage& Image() const { return m_image; }
    /// The button keeps its size.
    void SetImage(TToolImage image);
    void SetImageSize(TSize size);
    void Invalidate();

    /// Drawn in the font of the bar's port when there is no image.
    std::string Caption;

protected:
    void Press() { SetDown(true); }
    void Release() { SetDown(false); }
    void SetDown(bool down);
    void SetTracking(bool tracking);

private:
    TToolImage m_image;
    TRect m_bounds{0, 0, 8, 8};
    int m_commandId = 0;
    bool m_down = false;
    bool m_enabled = true;
    bool m_tracking = false;
};

/// Posts its command when it goes down, and the command plus `UncheckCommandOffset` when it goes up.
class TCheckButton : public TToolButton
{
public:
    TCheckButton(TToolbar& owner, int commandId, TToolImage image, const core::TTextOrId& helpText);
    TCheckButton(TToolbar& owner, int commandId, const system::TResourceId& bitmap, const core::TTextOrId& helpText);

    void MouseDown(TPoint point) override;
    void MouseMove(TPoint) override {}
    void MouseUp(gui::HWND target, TPoint point) override;
    void SetChecked(bool checked) override;

    bool WasDown = false; ///< before the mouse pressed it
};

/// At most one button of a bar's group is down.
class TGroupButton : public TCheckButton
{
public:
    TGroupButton(TToolbar& owner, int commandId, TToolImage image, const core::TTextOrId& helpText, int group);
    /// The group follows from the bitmap's number: 1 up to 1000, 2 up to 2000, and so on.
    TGroupButton(TToolbar& owner, int commandId, int bitmap, const core::TTextOrId& helpText);

    void MouseUp(gui::HWND target, TPoint point) override;
    void SetChecked(bool checked) override;
    void GroupChanged(int group, int commandId) override;
    void ReleaseOthers();

    int Group = 0;
};

} // namespace qor::controls
