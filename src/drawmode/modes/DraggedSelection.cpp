#include "drawmode/modes/DraggedSelection.h"

#include "document/shapes/DrawGroup.h"
#include "document/shapes/Shapes.h"
#include "editor/drawing/DrawLocalHandler.h"
#include "graphics/ports/GraphInfoPort.h"
#include "platform/system/Time.h"

namespace qor::drawmode {

using namespace document;
using namespace graphics;

namespace {

constexpr std::uint32_t SlowOutlineMs = 150;
constexpr int MaxProxies = 16;

/// Rehearses one step of a drag, for no longer than it takes to know the answer.
template <typename Objects>
bool OutlinesTooSlowly(const Objects& objects, TGraphPort& port, std::uint32_t start)
{
    for (TGraphObject* object : objects) {
        if (const auto* group = dynamic_cast<const TDrawGroup*>(object)) {
            OutlinesTooSlowly(group->Members, port, start);
        } else {
            object->MoveBy(0, 0);
            object->DrawOutline(port);
        }
        if (system::GetTickCount() - start >= SlowOutlineMs)
            return true;
    }
    return false;
}

bool NeedsProxies(const TObjectList& objects)
{
    TGraphInfoPort port(LogicalResolution);
    return OutlinesTooSlowly(objects, port, system::GetTickCount());
}

} // namespace

TDraggedSelection::TDraggedSelection(editor::TDrawLocalHandler& handler, const TGraphObject* grabbed)
    : m_selection(handler.Selector()), m_dragged(handler), m_usesProxies(NeedsProxies(m_selection.Objects()))
{
    if (m_usesProxies)
        AddProxies(grabbed);
    else
        for (TGraphObject* object : m_selection.Objects())
            m_dragged.AddQuiet(object);
    if (!m_dragged.IsSingle() || m_dragged.IsSingleGroup())
        AddStandIn(std::make_unique<TTempBoundRect>(m_selection.Bounds()));
    m_dragged.RecomputeBounds();
}

void TDraggedSelection::AddProxies(const TGraphObject* grabbed)
{
    if (grabbed)
        AddProxy(grabbed->GetExtent());
    if (m_selection.Count() > MaxProxies)
        return AddProxy(m_selection.Bounds());
    for (const TGraphObject* object : m_selection.Objects())
        if (object != grabbed)
            AddProxy(object->GetExtent());
}

void TDraggedSelection::AddProxy(const TRRect& extent)
{
    if (extent.Width() == 0 || extent.Height() == 0)
        AddStandIn(std::make_unique<TTempDrawLine>(extent.TopLeft(), extent.BottomRight()));
    else
        AddStandIn(std::make_unique<TTempDrawRect>(extent));
}

void TDraggedSelection::AddStandIn(std::unique_ptr<TGraphObject> object)
{
    m_dragged.AddQuiet(m_standIns.emplace_back(std::move(object)).get());
}

void TDraggedSelection::AccumulateTransform()
{
    m_transform = ComposeTransform(m_transform, m_dragged.LastTransform());
}

void TDraggedSelection::Finish()
{
    if (m_usesProxies)
        m_selection.ApplyTransform(m_transform);
    m_selection.RecomputeBounds();
}

} // namespace qor::drawmode
