#include "drawmode/undo/DrawActTracer.h"

#include "drawmode/undo/DrawActions.h"
#include "drawmode/undo/ModifyTextAct.h"

namespace qor::drawmode {

using namespace editor;

template <typename Record, typename... Args>
void TDrawActTracer::Add(TDrawAction action, const Args&... args)
{
    ActionList()->AddAction(std::make_unique<Record>(TDrawStep{DrawHandler(), action}, args...));
}

/// Monomers go when their structure is replaced or deleted, and only a copy of the whole picture brings them back.
bool TDrawActTracer::HasMonomers() const
{
    return !EditHandler().Picture->LinkedObjects.IsEmpty();
}

void TDrawActTracer::RecordAction(TDrawAction action, TDrawRecordKind kind)
{
    if (!CanRecord())
        return;
    const TIndexList selection = StoreSelection(DrawHandler());
    switch (kind) {
    case TDrawRecordKind::Selection:
        return HasMonomers() ? Add<TDrawPictureModifyAct>(action) : Add<TDrawSelectionModifyAct>(action, selection);
    case TDrawRecordKind::Create:
        return Add<TDrawCreateObjectAct>(action, EditHandler().Picture->Count() - 1);
    case TDrawRecordKind::Duplicate:
        return Add<TDrawDuplicateAct>(action, selection);
    case TDrawRecordKind::Move:
        return Add<TDrawMoveAct>(action, selection);
    case TDrawRecordKind::Group:
        return Add<TDrawGroupAct>(action, selection);
    case TDrawRecordKind::Ungroup:
        return Add<TDrawUngroupAct>(action, MemberPlacesOf(*EditHandler().Picture, selection));
    default:
        return Add<TDrawPictureModifyAct>(action);
    }
}

void TDrawActTracer::RecordObjectAction(TDrawAction action, TDrawRecordKind kind, graphics::TGraphObject* object,
                                        int number)
{
    if (!CanRecord())
        return;
    switch (kind) {
    case TDrawRecordKind::Create:
        return Add<TDrawCreateObjectAct>(action, number);
    case TDrawRecordKind::Delete:
        if (HasMonomers())
            return Add<TDrawPictureModifyAct>(action);
        return Add<TDrawDeleteObjectAct>(action, EditHandler().Picture->IndexOf(object), StoreSelection(DrawHandler()));
    case TDrawRecordKind::ModifyText:
        return Add<TDrawModifyTextAct>(action);
    case TDrawRecordKind::Paste:
        return Add<TDrawPasteAct>(action, number, StoreSelection(DrawHandler()));
    default:
        return;
    }
}

bool TDrawActTracer::OwnsRecord(const core::TBaseObject* record) const
{
    const auto* step = dynamic_cast<const TBaseDrawActionInfo*>(record);
    return step && step->Document == EditHandler().Document && step->LocalHandler == &DrawHandler() &&
           step->ModeId == DrawHandler().CurrentCommandId();
}

} // namespace qor::drawmode
