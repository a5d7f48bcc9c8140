#pragma once

#include "editor/structure/modes/ToolHandler.h"

namespace qor::editor {

/// Base of the tools for drawing objects: it highlights the object under the mouse and drags a band on the grid.
class TBaseGraphObjHandler : public TToolHandler
{
public:
    void MouseMove(TPoint point, int keys) override;
    void LeftButtonDown(TPoint point, int keys) override;
    /// Leaves the band as it was dragged.
    void LeftButtonUp(TPoint point, int keys) override;
    void MouseLeave() override { SetHotObject(nullptr); }
    void DrawMarks() override;
    void Deactivate() override;
    void PictureChanging() override { m_hotObject = nullptr; }
    void DropHotObject(bool erase) override;
    TModeCursorState CursorState() const override;

protected:
    explicit TBaseGraphObjHandler(TMolLocalHandler& owner);

    TGraphObject* m_hotObject = nullptr;

    virtual bool Accepts(const TGraphObject& /*object*/) const { return true; }

private:
    /// The topmost that is hit and lies under `below`; null starts at the top.
    TGraphObject* NextObjectAt(TPoint point, const TGraphObject* below) const;
    void SetHotObject(TGraphObject* object);
};

/// Places a plus sign or a reaction arrow, or removes the one that is clicked.
class TPlaceGraphObjHandler final : public TBaseGraphObjHandler
{
public:
    TPlaceGraphObjHandler(TMolLocalHandler& owner, int command) : TBaseGraphObjHandler(owner), m_command(command) {}

    void LeftButtonUp(TPoint point, int keys) override;
    void DrawFeedback(TGraphPort& port) override;

private:
    bool Accepts(const TGraphObject& object) const override;
    bool PlacesPlus() const { return m_command == MolCommand::ReactionPlus; }
    std::unique_ptr<TGraphObject> CreateAtPoint() const;
    std::unique_ptr<TGraphObject> CreateAlongDrag() const;
    void Place(std::unique_ptr<TGraphObject> object);
    void RemoveHotObject();

    int m_command;
};

} // namespace qor::editor
