#include "controls/toolbars/GraphToolBar.h"

#include "controls/MainWindow.h"
#include "controls/bands/Docking.h"
#include "controls/toolbars/MultipleCheckButton.h"
#include "lib/window/WindowHelpers.h"
#include "platform/gui/MessageQueue.h"

namespace qor::controls {

using namespace gui;
using namespace window;

namespace {

constexpr int AlternativesPicture = 5;

} // namespace

TGraphToolBar::TGraphToolBar(TComponent* owner, TBarOrientation orientation, const system::TResourceId& resource)
    : THelpToolBar(owner, orientation, {})
{
    Hide();
    Margin = {5, 5};
    // A bar at the right has its hairline before the tools.
    if (orientation == TBarOrientation::Right)
        ++Origin.X;
    BuildTools(resource);
    TToolbar::ToolsChanged();
    SetSize(Extent());
}

std::unique_ptr<TTool> TGraphToolBar::CreateTool(const TToolEntry& entry)
{
    if (entry.Picture == AlternativesPicture)
        return std::make_unique<TMultipleCheckButton>(*this, entry.Value);
    return THelpToolBar::CreateTool(entry);
}

std::size_t TGraphToolBar::EntrySize(const TToolEntry& entry) const
{
    // Like a spacer, the entry for alternatives has no text.
    return THelpToolBar::EntrySize(entry.Picture == AlternativesPicture ? TToolEntry{} : entry);
}

void TGraphToolBar::LoadTools(const system::TResourceId& resource)
{
    THelpToolBar::LoadTools(resource);
    PostMessage(ControlHandle(ApplicationMainWindow()), WM_REDOCK);
}

void TGraphToolBar::ToolsChanged()
{
    THelpToolBar::ToolsChanged();
    const int wanted = Tools().empty() ? 0 : IsHorizontal() ? Extent().Height : Extent().Width;
    if (Visible() && wanted != (IsHorizontal() ? Height() : Width()))
        PostMessage(ControlHandle(ParentWindow()), WM_REDOCK);
}

TSize TGraphToolBar::NaturalSize() const
{
    TPoint end = Origin;
    for (const auto& tool : Tools())
        AdvanceLayout(end, *tool);
    return IsHorizontal() ? TSize{end.X + Margin.X, RowThickness() + Margin.Y}
                          : TSize{RowThickness() + Margin.X, end.Y + Margin.Y};
}

void TGraphToolBar::WMDock(TMessage& message)
{
    TRect& free = FreeRectOf(message);
    if (free.Top < free.Bottom) {
        LastDockRect = free;
        SetBoundsRect(TakeStrip(free, 0));
    }
    Squeezed = free.Top >= free.Bottom;
}

TDlgToolBar::TDlgToolBar(TControl* parent, const system::TResourceId& resource)
    : TGraphToolBar(parent, TBarOrientation::Top, resource)
{
    Origin = Margin = {};
    TDlgToolBar::ToolsChanged();
    Show();
}

void TDlgToolBar::ToolsChanged()
{
    TToolbar::ToolsChanged();
    SetBoundsRect(TRect::At({}, Extent()));
    if (IsCreated() && Parent())
        Parent()->SetClientSize(Extent());
}

void TDlgToolBar::InitWindow()
{
    TGraphToolBar::InitWindow();
    ToolsChanged();
}

bool TDlgToolBar::WantsToolHelp() const
{
    return IsMainWindowActive() || IsChild(GetActiveWindow(), ExistingHandle());
}

} // namespace qor::controls
