#pragma once

#include "drawmode/DrawHandler.h"
#include "editor/CanvasRig.h"
#include "platform/gui/Messages.h"

#include <gtest/gtest.h>

namespace qor::drawmode {

/// Drawing mode on a canvas, used through its commands. Points are logical units, about three to the pixel.
class ToolRig : public testing::Test, protected tests::TCanvasRig
{
protected:
    void Command(int command) { EXPECT_TRUE(Editor.HandleCommand(command)) << command; }

    void Press(TPoint point)
    {
        Editor.MouseMove(point, 0);
        Editor.LeftButtonDown(point, gui::MK_LBUTTON);
    }

    void Drag(TPoint from, TPoint to, int keys = 0)
    {
        Press(from);
        Editor.MouseMove({(from.X + to.X) / 2, (from.Y + to.Y) / 2}, keys | gui::MK_LBUTTON);
        Editor.MouseMove(to, keys | gui::MK_LBUTTON);
        Editor.LeftButtonUp(to, keys);
    }

    void Click(TPoint point) { Drag(point, point); }

    void Undo()
    {
        Editor.ExternalNotice(History.NextUndo());
        History.Undo();
    }

    void Redo()
    {
        Editor.ExternalNotice(History.NextRedo());
        History.Redo();
    }

    document::TPicture& Picture() const { return *Editor.Picture; }

    template <typename Object = graphics::TBaseDrawObject>
    Object& Top() const
    {
        return dynamic_cast<Object&>(*Picture().ObjectAt(Picture().Count() - 1));
    }

    TDrawHandler& Handler = Use<TDrawHandler>();
};

} // namespace qor::drawmode
