#include "controls/toolbars/Toolbar.h"

#include "controls/EntryReader.h"
#include "controls/bands/Docking.h"
#include "controls/drawing/Look.h"
#include "controls/help/CommandHelp.h"
#include "lib/core/Exceptions.h"
#include "lib/window/Help.h"
#include "lib/window/WindowHelpers.h"

#include <limits>

namespace qor::controls {

using namespace gui;
using namespace window;

namespace {

constexpr int SpacerPicture = 0, SeparatorPicture = 1, FirstCheckPicture = 200, FirstGroupPicture = 901,
              EndPicture = 0xFFFF;
constexpr std::size_t EntryHeadSize = 4;

constexpr TRect Unlimited{0, 0, std::numeric_limits<int>::max(), std::numeric_limits<int>::max()};
constexpr TPoint Nowhere{-1, -1};

} // namespace

TToolbar::TToolbar(TComponent* owner, TBarOrientation orientation, const system::TResourceId& resource)
    : TBandWindow(owner, WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS), m_orientation(orientation)
{
    ShowHint = true;
    BuildTools(resource);
    TToolbar::ToolsChanged();
    SetSize(m_extent);
}

TToolbar::~TToolbar()
{
    m_pressedTool = m_hotTool = nullptr;
    for (const auto& tool : m_tools)
        tool->Detach();
}

const THandlerTable& TToolbar::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TBandWindow::Handlers(), {
        {WM_MOUSEMOVE, &TToolbar::WMMouseMove},
        {WM_LBUTTONUP, &TToolbar::WMLButtonUp},
        {WM_CAPTURECHANGED, &TToolbar::CancelPress},
        {CM_MOUSELEAVE, [](TToolbar& self) { self.SetHotTool(nullptr); }},
        {CM_HINTSHOW, &TToolbar::ShowHintOfTool},
        {WM_DOCK, &TToolbar::WMDock},
        {WM_DOCKDONE, [](TToolbar&) {}},
        {WM_GROUPCHANGED, &TToolbar::OnGroupChanged},
    }};
    // clang-format on
    return table;
}

std::unique_ptr<TTool> TToolbar::CreateTool(const TToolEntry& entry)
{
    if (entry.Picture == SpacerPicture)
        return std::make_unique<TToolSpacer>(*this, entry.Value);
    if (entry.Picture == SeparatorPicture)
        return std::make_unique<TToolSeparator>(*this, entry.Value);
    if (entry.Picture < FirstCheckPicture)
        return std::make_unique<TToolButton>(*this, entry.Value, entry.Picture, entry.Text);
    if (entry.Picture < FirstGroupPicture)
        return std::make_unique<TCheckButton>(*this, entry.Value, entry.Picture, entry.Text);
    return std::make_unique<TGroupButton>(*this, entry.Value, entry.Picture, entry.Text);
}

std::size_t TToolbar::EntrySize(const TToolEntry& entry) const
{
    return EntryHeadSize + (entry.Picture > SeparatorPicture ? entry.Text.size() + 1 : 0);
}

void TToolbar::BuildTools(const system::TResourceId& resource)
{
    TEntryReader reader(system::FindResource(system::ThisModule(), resource, ToolBarResourceType).value_or(""));
    while (reader.Rest().size() >= EntryHeadSize) {
        TEntryReader ahead = reader;
        const TToolEntry entry{ahead.Word(), ahead.Word(), ahead.Text()};
        if (entry.Picture == EndPicture)
            break;
        reader.Skip(EntrySize(entry));
        try {
            if (auto tool = CreateTool(entry))
                m_tools.push_back(std::move(tool));
        } catch (const core::EFail&) {
            // The bar does without this tool.
        }
    }
}

TTool* TToolbar::FindTool(int commandId) const
{
    const auto found = std::ranges::find_if(m_tools, [=](const auto& tool) { return tool->AnswersTo(commandId); });
    return found != m_tools.end() ? found->get() : nullptr;
}

TTool* TToolbar::ToolAt(TPoint point) const
{
    const auto found = std::ranges::find_if(m_tools, [=](const auto& tool) { return tool->ContainsPoint(point); });
    return found != m_tools.end() ? found->get() : nullptr;
}

void TToolbar::EnableTool(int commandId, bool enabled)
{
    if (TTool* tool = FindTool(commandId))
        tool->SetEnabled(enabled);
}

void TToolbar::CheckTool(int commandId, bool checked)
{
    if (TTool* tool = FindTool(commandId))
        tool->SetChecked(checked);
}

void TToolbar::UncheckAll()
{
    for (const auto& tool : m_tools) {
        // A button with alternatives obeys only for the command that it was last asked about.
        tool->AnswersTo(tool->CommandId());
        tool->SetChecked(false);
    }
}

void TToolbar::LoadTools(const system::TResourceId& resource)
{
    CancelPress();
    m_hotTool = nullptr;
    for (const auto& tool : m_tools)
        tool->Detach();
    m_tools.clear();
    BuildTools(resource);
    ToolsChanged();
}

TTool& TToolbar::AddTool(std::unique_ptr<TTool> tool)
{
    TTool& added = *m_tools.emplace_back(std::move(tool));
    ToolsChanged();
    return added;
}

TTool* TToolbar::InsertToolAfter(int commandId, std::unique_ptr<TTool> tool)
{
    const auto before = std::ranges::find(m_tools, FindTool(commandId), &std::unique_ptr<TTool>::get);
    if (before == m_tools.end())
        return nullptr;
    TTool* inserted = m_tools.insert(before + 1, std::move(tool))->get();
    ToolsChanged();
    return inserted;
}

void TToolbar::RemoveTool(int commandId)
{
    RemoveToolObject(FindTool(commandId));
}

void TToolbar::RemoveToolObject(TTool* tool)
{
    const auto place = std::ranges::find(m_tools, tool, &std::unique_ptr<TTool>::get);
    if (place == m_tools.end())
        return;
    if (tool == m_pressedTool)
        CancelPress();
    SetHotTool(nullptr);
    tool->Detach();
    m_tools.erase(place);
    ToolsChanged();
}

void TToolbar::RemoveToolsIf(const std::function<bool(const TTool&)>& test)
{
    for (std::size_t i = m_tools.size(); i-- > 0;)
        if (i < m_tools.size() && test(*m_tools[i]))
            RemoveToolObject(m_tools[i].get());
}

void TToolbar::RemoveToolRange(int firstId, int count)
{
    RemoveToolsIf([=](const TTool& tool) { return tool.CommandId() >= firstId && tool.CommandId() < firstId + count; });
}

void TToolbar::RemoveAllTools()
{
    RemoveToolsIf([](const TTool&) { return true; });
}

void TToolbar::SetOrientation(TBarOrientation orientation)
{
    m_orientation = orientation;
    m_area.reset();
    ToolsChanged();
    SetSize(m_extent);
}

void TToolbar::ToolsChanged()
{
    FitToRect(m_area.value_or(Unlimited));
    Invalidate();
}

int TToolbar::RowThickness() const
{
    int thickness = 0;
    for (const auto& tool : m_tools)
        thickness = std::max(thickness, IsHorizontal() ? tool->Height() : tool->Width());
    return thickness;
}

void TToolbar::AdvanceLayout(TPoint& position, const TTool& tool) const
{
    position += IsHorizontal() ? TPoint{tool.Width(), 0} : TPoint{0, tool.Height()};
}

void TToolbar::FitToRect(const TRect& area)
{
    m_area = area;
    const auto along = IsHorizontal() ? &TPoint::X : &TPoint::Y;
    const auto across = IsHorizontal() ? &TPoint::Y : &TPoint::X;
    const int room = IsHorizontal() ? area.Width() : area.Height();
    const int thickness = RowThickness();

    TPoint position = Origin, reach;
    for (const auto& tool : m_tools) {
        const int length = IsHorizontal() ? tool->Width() : tool->Height();
        if (position.*along + length > room && position.*along != Origin.*along) {
            position.*along = Origin.*along;
            position.*across += thickness + Margin.*across;
        }
        const TRect old = tool->GetBounds();
        tool->SetPosition(position);
        if (tool->GetBounds() != old)
            Invalidate();
        AdvanceLayout(position, *tool);
        reach.*along = std::max(reach.*along, position.*along);
    }
    reach.*across = position.*across - Origin.*across + thickness;
    m_extent = {reach.X + Margin.X, reach.Y + Margin.Y};
}

TRect TToolbar::TakeStrip(TRect& free, int trim)
{
    if (m_tools.empty())
        return {};
    FitToRect(free);
    if (IsHorizontal())
        return TakeBand(free, TEdge::Top, m_extent.Height - trim);
    return TakeBand(free, m_orientation == TBarOrientation::Left ? TEdge::Left : TEdge::Right, m_extent.Width - trim);
}

void TToolbar::WMDock(TMessage& message)
{
    // The margin allows for a border on both sides, which the flat bar lacks.
    constexpr int Borders = 2;
    const TRect strip = TakeStrip(FreeRectOf(message), Borders);
    if (message.WParam != 0 || m_tools.empty())
        SetBoundsRect(strip);
}

HWND TToolbar::CommandWindow()
{
    return ControlHandle(ParentWindow());
}

void TToolbar::WMLButtonDown(TMessage& message)
{
    const TPoint point = PointFromParam(message.LParam);
    CancelPress();
    m_pressedTool = ToolAt(point);
    if (!m_pressedTool)
        return;
    SetCapture(Handle());
    m_pressedTool->MouseDown(point);
}

void TToolbar::WMMouseMove(TMessage& message)
{
    const TPoint point = PointFromParam(message.LParam);
    if (m_pressedTool)
        m_pressedTool->MouseMove(point);
    else
        SetHotTool(ToolAt(point));
}

void TToolbar::WMLButtonUp(TMessage& message)
{
    TTool* tool = std::exchange(m_pressedTool, nullptr);
    if (!tool)
        return;
    if (GetCapture() == ExistingHandle())
        ReleaseCapture();
    const TPoint point = PointFromParam(message.LParam);
    SetHotTool(ToolAt(point));
    tool->MouseUp(CommandWindow(), point);
}

void TToolbar::CancelPress()
{
    TMessage releaseOutside{WM_LBUTTONUP, 0, ToParam(Nowhere)};
    TToolbar::WMLButtonUp(releaseOutside);
}

void TToolbar::SetHotTool(TTool* tool)
{
    if (tool == m_hotTool)
        return;
    for (const TTool* changed : {std::exchange(m_hotTool, tool), tool})
        if (changed)
            InvalidatePart(changed->GetBounds());
}

void TToolbar::OnGroupChanged(TMessage& message)
{
    for (const auto& tool : m_tools)
        tool->GroupChanged(LOWORD(message.WParam), LOWORD(message.LParam));
}

std::string TToolbar::ToolBarHintText(TPoint point) const
{
    const TTool* tool = ToolAt(point);
    return tool ? tool->HelpText() : std::string();
}

void TToolbar::ShowHintOfTool(TMessage& message)
{
    THintInfo& hint = *PointerFromParam<THintInfo>(message.LParam);
    hint.Text = ToolBarHintText(hint.CursorPos);
    const TTool* tool = ToolAt(hint.CursorPos);
    hint.CursorRect = tool ? tool->GetBounds() : TRect::At(hint.CursorPos, {1, 1});
    message.Result = hint.Text.empty();
}

void TToolbar::PaintContents()
{
    TRect client = ClientRect();
    const TEdge inner = IsHorizontal()                           ? TEdge::Bottom
                        : m_orientation == TBarOrientation::Left ? TEdge::Right
                                                                 : TEdge::Left;
    FillRect(Port.DC, TakeBand(client, inner, 1), Look().Edge);
    PaintTools();
}

void TToolbar::PaintTools()
{
    for (const auto& tool : m_tools)
        if (const TRect bounds = tool->GetBounds(); bounds.IsEmpty() || bounds.Intersects(GetClipBox(Port.DC)))
            tool->Paint(Port.DC);
}

TTool* THelpToolBar::HoverTool() const
{
    return HotTool() && !HotTool()->HelpText().empty() ? HotTool() : nullptr;
}

void THelpToolBar::WMMouseMove(TMessage& message)
{
    TToolbar::WMMouseMove(message);
    if (WantsToolHelp())
        ShowToolHelp(HoverTool());
}

void THelpToolBar::ShowToolHelp(const TTool* tool)
{
    if (!tool && HelpContext != 0)
        SetHelpContext(HelpContext);
    else if (!tool || tool->CommandId() != 0)
        ReportCommandHelp(tool ? tool->CommandId() : 0);
}

bool THelpToolBar::WantsToolHelp() const
{
    return !PressedTool() && IsWindowVisible(ControlHandle(ParentWindow()));
}

} // namespace qor::controls
