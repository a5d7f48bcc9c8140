#pragma once

#include "editor/drawing/DrawLocalHandler.h"
#include "editor/undo/ActionList.h"

namespace qor::drawmode {

class TTextEditSite;

/// Places in the picture's list. Records keep no pointers, because other records free objects and make them anew.
using TIndexList = std::vector<int>;

/// Empty for an action without a name.
std::string DrawActionCaption(editor::TDrawAction action);
/// The places of what the tool in use counts as selected, in the order of selection.
TIndexList StoreSelection(editor::TDrawLocalHandler& handler);

/// What a record has in common with its inverse.
struct TDrawStep
{
    editor::TDrawLocalHandler& Handler;
    editor::TDrawAction Action;
};

/// Base of the undo records of drawing mode. A constructor throws `EFail` when an object to be kept is missing.
class TBaseDrawActionInfo : public editor::TBaseActionInfo
{
public:
    explicit TBaseDrawActionInfo(const TDrawStep& step);

    /// The command of the tool that comes back with the record.
    int ModeId;

    std::unique_ptr<TBaseActionInfo> Perform() override;
    bool RestoreView() override;

protected:
    virtual std::unique_ptr<TBaseActionInfo> MakeInverse() const = 0;
    /// Puts the kept state back, with nothing selected or edited. False ends the history.
    virtual bool Apply() = 0;

    template <typename Record, typename... Args>
    std::unique_ptr<TBaseActionInfo> Inverse(const Args&... args) const
    {
        return std::make_unique<Record>(m_step, args...);
    }

    editor::TDrawLocalHandler& DrawHandler() const { return m_step.Handler; }
    document::TPicture& Picture() const { return *EditHandler().Picture; }
    /// The tool in use when it is the one that edits texts, else null.
    TTextEditSite* TextSite() const;
    /// The view and the tool alone.
    bool RestoreTool();

    /// Appends a copy to the snapshot.
    void Keep(const graphics::TGraphObject* object);
    /// A copy of an object of the snapshot, for the picture; null when there is none.
    std::unique_ptr<graphics::TGraphObject> CopyOfKept(int kept) const;
    // These two repaint.
    bool InsertKept(int kept, int index) const;
    bool RemoveAt(int index) const;
    /// Skips the places that hold nothing.
    void SelectByIndexes(const TIndexList& indexes) const;

private:
    TDrawStep m_step;
};

} // namespace qor::drawmode
