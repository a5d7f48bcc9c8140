#include "editor/structure/modes/clicking/UpdateFromHandler.h"

namespace qor::editor {
namespace {

constexpr int UpdateFromButton = 61;

} // namespace

TUpdateFromHandler::TUpdateFromHandler(TMolLocalHandler& owner) : TToolHandler(owner)
{
    HitKind = THitKind::Nothing;
}

void TUpdateFromHandler::Activate()
{
    TToolHandler::Activate();
    Owner.SendInterfaceCommand(micPanelButton, UpdateFromButton, true);
}

void TUpdateFromHandler::Deactivate()
{
    Owner.SendInterfaceCommand(micPanelButton, UpdateFromButton, false);
    SetPicked(nullptr);
}

void TUpdateFromHandler::MouseMove(TPoint point, int /*keys*/)
{
    for (TGraphObject* object : Picture().Objects)
        if (object->HitTest(point, EditHandler().HitTolerance()))
            return SetPicked(object);
    SetPicked(nullptr);
}

void TUpdateFromHandler::LeftButtonDown(TPoint /*point*/, int /*keys*/)
{
    Owner.SwitchRequest = true;
    if (m_picked)
        Owner.SendInterfaceCommand(micPanelUpdateFrom, m_picked);
}

void TUpdateFromHandler::SetPicked(TGraphObject* object)
{
    if (object == m_picked)
        return;
    EraseMarks();
    m_picked = object;
    m_bounds = object ? object->GetBounds() : TRect{};
    DrawMarks();
}

void TUpdateFromHandler::DrawMarks()
{
    if (m_picked)
        EditHandler().DrawSelectionFrame(m_bounds, EditHandler().HitTolerance());
}

void TUpdateFromHandler::DropHotObject(bool erase)
{
    if (erase)
        EraseMarks();
    m_picked = nullptr;
}

} // namespace qor::editor
