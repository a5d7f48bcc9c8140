#pragma once

#include "drawmode/XorFigure.h"
#include "editor/drawing/DrawLocalHandler.h"

namespace qor::drawmode {

/// Base of the tools that put a new object on the page.
class TObjectCreator : public editor::TDrawModeHandler
{
public:
    using TDrawModeHandler::TDrawModeHandler;

    void DrawFeedback(graphics::TGraphPort& port) override { Preview.Replay(port); }
    void EraseFeedback(graphics::TGraphPort& port) override { Preview.Replay(port); }

protected:
    using TObject = std::unique_ptr<graphics::TGraphObject>;

    document::TPicture& Picture() const { return *EditHandler().Picture; }
    bool DrawsArrows() const { return DrawHandler().CurrentArrow == &DrawHandler().HeadedArrow; }
    TRPoint Snapped(TPoint point) const;

    /// Adds the object, on top unless an index is given, as the only selected one and with an undo step.
    /// False for null.
    bool PlaceObject(TObject object, int index = -1);
    /// Returns to the select tool, unless an object was placed and the user wants tools to stay.
    void EndUse(bool placed);

    TXorFigure Preview{EditHandler()};
};

} // namespace qor::drawmode
