#pragma once

#include "drawmode/modes/ObjectHilighter.h"

namespace qor::drawmode {

/// Waits for a click on the object whose style a panel is to take over.
class TUpdateFromMode final : public TObjectHilighter
{
public:
    explicit TUpdateFromMode(editor::TDrawLocalHandler& drawHandler) : TObjectHilighter(drawHandler) {}

    void MouseMove(TPoint point, int keys) override;
    void LeftButtonDown(TPoint point, int keys) override;
    int CursorId() override;
    void Deactivate() override;
};

} // namespace qor::drawmode
