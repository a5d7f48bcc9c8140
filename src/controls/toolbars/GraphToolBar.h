#pragma once

#include "controls/toolbars/Toolbar.h"

namespace qor::controls {

/// A tool bar of the editor, which may hold buttons with alternatives. It starts hidden.
class TGraphToolBar : public THelpToolBar
{
public:
    TGraphToolBar(gui::TComponent* owner, TBarOrientation orientation, const system::TResourceId& resource);

    std::string WindowClassName() const override { return "Qor/GRTB"; }
    void LoadTools(const system::TResourceId& resource) override;
    void WMDock(gui::TMessage& message) override;

    /// With all tools in one row or column.
    int NaturalWidth() const { return NaturalSize().Width; }
    int NaturalHeight() const { return NaturalSize().Height; }

    TRect LastDockRect;    ///< the free rectangle as the last docking received it
    bool Squeezed = false; ///< that docking left no room

protected:
    std::unique_ptr<TTool> CreateTool(const TToolEntry& entry) override;
    std::size_t EntrySize(const TToolEntry& entry) const override;
    void ToolsChanged() override;
    TSize NaturalSize() const;
};

/// A row of tools inside a control of a dialog or panel, which takes the row's size.
class TDlgToolBar : public TGraphToolBar
{
public:
    TDlgToolBar(gui::TControl* parent, const system::TResourceId& resource);

    void InitWindow() override;
    void WMDock(gui::TMessage&) override {}
    bool WantsToolHelp() const override;

protected:
    void ToolsChanged() override;
    void PaintContents() override { PaintTools(); }
};

} // namespace qor::controls
