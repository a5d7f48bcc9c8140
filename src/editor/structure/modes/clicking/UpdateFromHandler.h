#pragma once

#include "editor/structure/modes/ToolHandler.h"

namespace qor::editor {

/// The temporary mode in which the properties panel takes the style of the object that is clicked.
class TUpdateFromHandler final : public TToolHandler
{
public:
    explicit TUpdateFromHandler(TMolLocalHandler& owner);

    void Activate() override;
    void Deactivate() override;
    void MouseMove(TPoint point, int keys) override;
    void LeftButtonDown(TPoint point, int keys) override;
    void DrawMarks() override;
    void PictureChanging() override { m_picked = nullptr; }
    void DropHotObject(bool erase) override;

private:
    void SetPicked(TGraphObject* object);

    TGraphObject* m_picked = nullptr;
    TRect m_bounds;
};

} // namespace qor::editor
