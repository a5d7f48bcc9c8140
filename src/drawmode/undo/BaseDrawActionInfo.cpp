#include "drawmode/undo/BaseDrawActionInfo.h"

#include "drawmode/undo/TextEditSite.h"
#include "lib/core/Exceptions.h"
#include "lib/core/ResourceStrings.h"
#include "lib/window/ScopeExit.h"

namespace qor::drawmode {

using namespace document;
using namespace editor;

std::string DrawActionCaption(TDrawAction action)
{
    constexpr int FirstCaption = 13000;
    const int code = static_cast<int>(action);
    return code == 0 ? std::string() : core::LoadStringRes(FirstCaption + code);
}

TIndexList StoreSelection(TDrawLocalHandler& handler)
{
    TObjectList objects;
    handler.HandOverSelection(objects);
    TIndexList indexes;
    for (const TGraphObject* object : objects)
        indexes.push_back(handler.EditHandler().Picture->IndexOf(object));
    return indexes;
}

TBaseDrawActionInfo::TBaseDrawActionInfo(const TDrawStep& step)
    : TBaseActionInfo(*step.Handler.Tracer().ActionList(), &step.Handler), ModeId(step.Handler.CurrentCommandId()),
      m_step(step)
{
    Caption = DrawActionCaption(step.Action);
}

TTextEditSite* TBaseDrawActionInfo::TextSite() const
{
    return dynamic_cast<TTextEditSite*>(DrawHandler().Mode());
}

std::unique_ptr<TBaseActionInfo> TBaseDrawActionInfo::Perform()
{
    // An edited text is out of its place and upright; it must not be kept like that.
    if (const TTextEditSite* site = TextSite(); site && site->EditedText())
        DrawHandler().PictureChanging();
    return MakeInverse();
}

bool TBaseDrawActionInfo::RestoreTool()
{
    if (!TBaseActionInfo::RestoreView())
        return false;
    if (DrawHandler().CurrentCommandId() != ModeId)
        DrawHandler().HandleCommand(ModeId);
    return true;
}

bool TBaseDrawActionInfo::RestoreView()
{
    if (!RestoreTool())
        return false;
    EditHandler().NotifyPictureChanging();
    EditHandler().BeginInvalidateBatch();
    const window::TScopeExit done([this] {
        EditHandler().EndInvalidateBatch();
        EditHandler().NotifyPictureChanged();
    });
    return Apply();
}

void TBaseDrawActionInfo::Keep(const TGraphObject* object)
{
    TPicture& snapshot = EnsureSnapshot();
    TGraphObject* copy = object ? snapshot.AddObject(object->Clone(&snapshot)) : nullptr;
    if (!copy)
        throw core::EFail::CreateForObject(this);
    copy->SetSelected(false);
}

std::unique_ptr<TGraphObject> TBaseDrawActionInfo::CopyOfKept(int kept) const
{
    const TGraphObject* object = Snapshot() ? Snapshot()->ObjectAt(kept) : nullptr;
    return object ? object->Clone(&Picture()) : nullptr;
}

bool TBaseDrawActionInfo::InsertKept(int kept, int index) const
{
    TGraphObject* object = Picture().InsertObjectAt(index, CopyOfKept(kept));
    if (!object)
        return false;
    object->Revalidate();
    EditHandler().InvalidateRect(object->GetBounds());
    return true;
}

bool TBaseDrawActionInfo::RemoveAt(int index) const
{
    TGraphObject* object = Picture().ObjectAt(index);
    if (!object)
        return false;
    EditHandler().InvalidateRect(object->GetBounds().United(Picture().LinkedObjects.GetBounds()));
    return Picture().DeleteObject(object);
}

void TBaseDrawActionInfo::SelectByIndexes(const TIndexList& indexes) const
{
    TObjectList objects;
    for (const int index : indexes)
        if (TGraphObject* object = Picture().ObjectAt(index))
            objects.push_back(object);
    DrawHandler().TakeOverSelection(objects);
}

} // namespace qor::drawmode
