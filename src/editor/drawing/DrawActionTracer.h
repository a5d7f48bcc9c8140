#pragma once

#include "document/editing/GrBaseHandler.h"
#include "editor/drawing/DrawCommands.h"

namespace qor::editor {

class TDrawLocalHandler;

/// Is told of each change in drawing mode before it is made. The base records nothing.
class TBaseDrawActionTracer : public core::TBaseObject
{
public:
    explicit TBaseDrawActionTracer(TDrawLocalHandler& handler);

    TDrawLocalHandler& DrawHandler() const { return m_handler; }
    document::TGrBaseHandler& EditHandler() const;
    /// Null in an editor without undo.
    TGraphActionList* ActionList() const { return m_list; }
    /// There is an action list, and it is neither undoing nor redoing.
    bool CanRecord() const;

    virtual void RecordAction(TDrawAction /*action*/, TDrawRecordKind /*kind*/) {}
    virtual void RecordObjectAction(TDrawAction /*action*/, TDrawRecordKind /*kind*/,
                                    graphics::TGraphObject* /*object*/, int /*count*/)
    {}
    virtual bool OwnsRecord(const core::TBaseObject* /*record*/) const { return false; }

private:
    TDrawLocalHandler& m_handler;
    TGraphActionList* m_list;
};

} // namespace qor::editor
