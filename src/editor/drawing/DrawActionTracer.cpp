#include "editor/drawing/DrawActionTracer.h"

#include "editor/drawing/DrawLocalHandler.h"
#include "editor/undo/ActionList.h"

namespace qor::editor {

TBaseDrawActionTracer::TBaseDrawActionTracer(TDrawLocalHandler& handler)
    : m_handler(handler), m_list(handler.EditHandler().ActionList())
{}

document::TGrBaseHandler& TBaseDrawActionTracer::EditHandler() const
{
    return m_handler.EditHandler();
}

bool TBaseDrawActionTracer::CanRecord() const
{
    return m_list && m_list->IsIdle();
}

} // namespace qor::editor
