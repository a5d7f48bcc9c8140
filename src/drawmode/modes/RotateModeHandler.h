#pragma once

#include "drawmode/modes/SelectModeHandler.h"

namespace qor::drawmode {

/// A select tool whose handles turn the selection about the centre of their object.
class TRotateModeHandler final : public TSelectModeHandler
{
public:
    using TSelectModeHandler::TSelectModeHandler;

private:
    TAlternateMode CreateAlternateMode() const override;
    /// The handles of an object that cannot turn count as its body.
    TObjectHandle HandleAt(const graphics::TGraphObject* object, TPoint point) const override;
    int HandleCursor(TObjectHandle handle, bool held) const override;
    void PrepareHandleDrag(const TRRect& frame, TPoint point) override;
    void BeginHandleDrag(TPoint point) override;
    void DragHandle(TPoint point, int keys) override;
    void DrawDragFeedback(graphics::TGraphPort& port) override;
    void ShowAngleHint(TPoint point) const;

    TRPoint m_centre;
    TRPoint m_start;
    TRPoint m_current;
    /// Counter-clockwise.
    int m_tenthsOfDegree = 0;
};

} // namespace qor::drawmode
