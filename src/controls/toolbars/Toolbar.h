#pragma once

#include "controls/bands/BandWindow.h"
#include "controls/toolbars/Tools.h"

namespace qor::controls {

inline constexpr int ToolBarResourceType = 501;

/// The edge at which a bar docks.
enum class TBarOrientation
{
    Top = 1,
    Left = 2,
    Right = 4
};

/// One entry of a tool-bar resource.
struct TToolEntry
{
    int Picture = 0; ///< the bitmap, whose number also gives the kind of tool
    int Value = 0;   ///< the command, or the size of a gap
    std::string_view Text;
};

/// A row or column of tools, whose commands go to the parent window as those of a menu do.
///
/// A subclass that overrides how tools are made gives its base no resource and calls `LoadTools` itself.
class TToolbar : public TBandWindow
{
public:
    using TTools = std::vector<std::unique_ptr<TTool>>;

    TToolbar(gui::TComponent* owner, TBarOrientation orientation, const system::TResourceId& resource);
    ~TToolbar() override;

    const window::THandlerTable& Handlers() const override;
    std::string WindowClassName() const override { return "QorToolbar"; }

    const TTools& Tools() const { return m_tools; }
    TTool* FindTool(int commandId) const;
    TTool* ToolAt(TPoint point) const;
    TTool* PressedTool() const { return m_pressedTool; }
    /// The tool under the mouse.
    TTool* HotTool() const { return m_hotTool; }

    virtual void EnableTool(int commandId, bool enabled);
    virtual void CheckTool(int commandId, bool checked);
    void UncheckAll();

    // Every change of the tools places them again and repaints the bar.

    virtual void LoadTools(const system::TResourceId& resource);
    TTool& AddTool(std::unique_ptr<TTool> tool);
    /// Null, and the tool is freed, when none answers to the command.
    TTool* InsertToolAfter(int commandId, std::unique_ptr<TTool> tool);
    void RemoveTool(int commandId);
    virtual void RemoveToolObject(TTool* tool);
    void RemoveToolRange(int firstId, int count);
    void RemoveAllTools();

    TBarOrientation Orientation() const { return m_orientation; }
    virtual void SetOrientation(TBarOrientation orientation);

    /// Places the tools in as many rows or columns as the area needs.
    void FitToRect(const TRect& area);
    /// The largest size of a tool across the bar.
    int RowThickness() const;
    /// What the last layout took, margins included.
    TSize Extent() const { return m_extent; }

    /// Empty where there is no tool.
    std::string ToolBarHintText(TPoint point) const;

    void WMLButtonDown(gui::TMessage& message) override;
    virtual void WMMouseMove(gui::TMessage& message);
    virtual void WMLButtonUp(gui::TMessage& message);
    virtual void WMDock(gui::TMessage& message);

    /// Ends a press without a click.
    void CancelPress();

    TPoint Origin{2, 2};
    TPoint Margin{7, 7}; ///< added to the extent, and between wrapped rows

protected:
    /// Null, or EFail, leaves the entry out.
    virtual std::unique_ptr<TTool> CreateTool(const TToolEntry& entry);
    /// The bytes that the entry takes in the resource.
    virtual std::size_t EntrySize(const TToolEntry& entry) const;
    /// Appends the tools of the resource.
    void BuildTools(const system::TResourceId& resource);
    void AdvanceLayout(TPoint& position, const TTool& tool) const;
    /// Runs after every change of the tools.
    virtual void ToolsChanged();

    virtual gui::HWND CommandWindow();
    void PaintContents() override;
    void PaintTools();

    /// Fits the tools to the free rectangle, takes the bar's strip out of it and answers that.
    TRect TakeStrip(TRect& free, int trim);
    bool IsHorizontal() const { return m_orientation == TBarOrientation::Top; }

private:
    void SetHotTool(TTool* tool);
    void RemoveToolsIf(const std::function<bool(const TTool&)>& test);
    void ShowHintOfTool(gui::TMessage& message);
    void OnGroupChanged(gui::TMessage& message);

    TTools m_tools;
    TTool* m_pressedTool = nullptr;
    TTool* m_hotTool = nullptr;
    TBarOrientation m_orientation;
    TSize m_extent;
    std::optional<TRect> m_area; ///< of the last wrapping layout
};

/// Makes the help topic of the tool under the mouse current; `HelpContext` is that of the bar itself.
class THelpToolBar : public TToolbar
{
public:
    using TToolbar::TToolbar;

    void WMMouseMove(gui::TMessage& message) override;
    virtual void ShowToolHelp(const TTool* tool);
    virtual bool WantsToolHelp() const;

    /// The tool under the mouse, when it has a help text.
    TTool* HoverTool() const;
};

} // namespace qor::controls
