#pragma once

#include "editor/drawing/DrawActionTracer.h"

namespace qor::drawmode {

/// Puts a record on the editor's action list for each change in drawing mode. A creation or a paste may be reported
/// after it was made, everything else comes before the change.
class TDrawActTracer final : public editor::TBaseDrawActionTracer
{
public:
    using TBaseDrawActionTracer::TBaseDrawActionTracer;

    /// `Create` is for the last object of the picture. A kind without a record of its own keeps the whole picture.
    /// Throws `EFail` when the selection cannot be grouped or ungrouped.
    void RecordAction(editor::TDrawAction action, editor::TDrawRecordKind kind) override;
    /// `Create`: the number is the new object's index. `Delete`: the object. `Paste`: the number of objects.
    /// `ModifyText` takes neither, and asks the tool in use, which is a `TTextEditSite`. Other kinds record nothing.
    void RecordObjectAction(editor::TDrawAction action, editor::TDrawRecordKind kind, graphics::TGraphObject* object,
                            int number) override;
    /// The record was made in this document with the tool in use.
    bool OwnsRecord(const core::TBaseObject* record) const override;

private:
    template <typename Record, typename... Args>
    void Add(editor::TDrawAction action, const Args&... args);
    bool HasMonomers() const;
};

} // namespace qor::drawmode
