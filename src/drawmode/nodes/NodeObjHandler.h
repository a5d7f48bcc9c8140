#pragma once

#include "document/editing/GrBaseHandler.h"
#include "document/editing/ListPort.h"
#include "graphics/objects/BaseDrawObject.h"

namespace qor::editor {
class TDrawLocalHandler;
}

namespace qor::drawmode {

enum class TNodePart : std::uint8_t
{
    None,
    Node,
    ControlPoint
};

/// Edits the geometry of one shape for the node tool. Marks, highlight and feedback are XOR: drawing erases them too.
class TNodeObjHandler : public core::TBaseObject
{
public:
    TNodeObjHandler(editor::TDrawLocalHandler& drawHandler, graphics::TBaseDrawObject& object)
        : m_drawHandler(drawHandler), m_object(&object)
    {}

    /// It changes when the handler replaces the shape by another kind, and is null once a command has deleted it.
    graphics::TBaseDrawObject* Object() const { return m_object; }

    // Either may replace the shape.
    virtual void BeginEdit() {}
    virtual void EndEdit() {}

    virtual TNodePart PartAt(TPoint point) const = 0;
    virtual void Hover(TPoint point) = 0;
    // These three act on what the mouse was last over.
    virtual void Click() {}
    virtual void ShiftClick() {}
    /// False when there is nothing to drag. Else it has recorded the feedback, but not drawn it.
    virtual bool BeginDrag() = 0;
    virtual void DragTo(TPoint point) = 0;
    virtual void EndDrag() { m_feedback.Clear(); }
    virtual void BeginBand(int /*keys*/) {}
    virtual void UpdateBand(const TRect& /*rect*/) {}
    virtual void EndBand(const TRect& /*rect*/) {}

    virtual void DrawMarks() const = 0;
    virtual void ToggleHighlight() const = 0;
    void DrawFeedback(graphics::TGraphPort& port) const { m_feedback.ReplayTo(port); }
    virtual bool KeepsMarksWhileDragging() const { return false; }

    virtual bool HandleCommand(int /*command*/) { return false; }
    virtual void StyleChanged() {}
    /// Called with all node commands disabled.
    virtual void UpdateCommands() const {}

protected:
    editor::TDrawLocalHandler& DrawHandler() const { return m_drawHandler; }
    document::TGrBaseHandler& EditHandler() const;
    document::TPicture& Picture() const { return *EditHandler().Picture; }
    graphics::TGeomShape& Chain() const { return m_object->Chain; }

    /// The new shape takes over the place, the shadow and the hyperlink of the edited one.
    void ReplaceObject(std::unique_ptr<graphics::TBaseDrawObject> replacement);
    void DeleteObject();

    static bool IsNear(TRPoint node, TPoint point, int tolerance);
    void DrawMark(TRPoint point, bool filled) const;
    void DrawMarkLine(TRPoint from, TRPoint to, gui::COLORREF colour = graphics::WhiteColor) const;
    void DrawNodeFrame(TRPoint point) const;
    /// Replaces all but the first `kept` figures of the feedback by what `draw` records, on the screen too.
    void RedrawFeedback(int kept, const std::function<void(graphics::TGraphPort&)>& draw);
    document::TListPort& Feedback() { return m_feedback; }

private:
    editor::TDrawLocalHandler& m_drawHandler;
    graphics::TBaseDrawObject* m_object;
    document::TListPort m_feedback;
};

} // namespace qor::drawmode
