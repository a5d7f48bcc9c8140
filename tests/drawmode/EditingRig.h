#pragma once

#include "drawmode/ToolRig.h"
#include "graphics/geometry/Rects.h"

namespace qor::drawmode {

/// Drawing mode with objects to be edited.
class EditingRig : public ToolRig
{
protected:
    void Select(const document::TObjectList& objects)
    {
        Repaint();
        Handler.SelectNone();
        Handler.TakeOverSelection(objects);
    }

    /// A press and a release with no movement between them.
    void Tap(TPoint point, int keys = 0)
    {
        Editor.MouseMove(point, keys);
        Editor.LeftButtonDown(point, keys);
        Editor.LeftButtonUp(point, keys);
    }

    /// Kind and whole-number extent of each object, the lowest first.
    std::string Contents() const
    {
        std::string text;
        for (const graphics::TGraphObject* object : Picture().Objects) {
            const TRect box = graphics::RealRectToRect(object->GetExtent());
            text += std::to_string(static_cast<int>(object->TypeCode())) + ":";
            for (const int side : {box.Left, box.Top, box.Right, box.Bottom})
                text += " " + std::to_string(side);
            text += ";";
        }
        return text;
    }

    /// The edit is one step of that name, which can be undone and redone, and none of the three leaves debris.
    void ExpectOneStep(const std::string& caption, const std::function<void()>& edit)
    {
        SCOPED_TRACE(caption);
        const std::string before = Contents();
        const int steps = History.UndoCount();
        edit();
        const std::string after = Contents();
        EXPECT_EQ(Debris(), 0);
        ASSERT_EQ(History.UndoCount(), steps + 1);
        EXPECT_EQ(History.UndoCaption(), caption);
        Undo();
        EXPECT_EQ(Contents(), before);
        EXPECT_EQ(Debris(), 0);
        Redo();
        EXPECT_EQ(Contents(), after);
        EXPECT_EQ(Debris(), 0);
    }
};

} // namespace qor::drawmode
