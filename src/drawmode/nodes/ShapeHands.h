#pragma once

#include "drawmode/nodes/NodeObjHandler.h"

namespace qor::document {
class TDrawRoundRect;
}

// The node handlers of shapes that are no free chains: each handle changes one measure of the shape.
namespace qor::drawmode {

class TShapeHand : public TNodeObjHandler
{
public:
    using TNodeObjHandler::TNodeObjHandler;

    void BeginEdit() override { UpdateHandles(); }
    TNodePart PartAt(TPoint point) const override;
    void Hover(TPoint point) override;
    bool BeginDrag() override;
    void DragTo(TPoint point) override;
    void DrawMarks() const override;
    void ToggleHighlight() const override;
    void StyleChanged() override { UpdateHandles(); }

protected:
    /// Sets `m_handles`.
    virtual void UpdateHandles() = 0;
    virtual void MoveHandle(int handle, TRPoint point) = 0;
    virtual void DrawDragOutline(graphics::TGraphPort& port) const { Object()->DrawOutline(port); }
    TRPoint& Vertex(int index) const { return Chain().VertexAt(index)->Position; }

    std::vector<TRPoint> m_handles;

private:
    /// -1 for none, like `m_current`.
    int HandleIndexAt(TPoint point) const;

    int m_current = -1;
};

/// A handle at the centre of each corner's arc. A plain rectangle is a rounded one while it is edited.
class TRectHand final : public TShapeHand
{
public:
    using TShapeHand::TShapeHand;

    void BeginEdit() override;
    void EndEdit() override;
    void DragTo(TPoint point) override;
    void DrawMarks() const override;

private:
    document::TDrawRoundRect& Shape() const;
    void PrepareShape();
    void UpdateHandles() override;
    void MoveHandle(int handle, TRPoint point) override;
    void DrawDragOutline(graphics::TGraphPort& port) const override;
    void ForEachRadius(const std::function<void(TRPoint, TRPoint)>& visit) const;

    /// Unit vectors along the top and the left edge.
    TRPoint m_horizontal;
    TRPoint m_vertical;
    float m_shorterSide = 0;
};

/// A handle at each end.
class TArcHand final : public TShapeHand
{
public:
    using TShapeHand::TShapeHand;

private:
    void UpdateHandles() override;
    void MoveHandle(int handle, TRPoint point) override;
};

/// A handle at the end of each arm.
class TBracketsHand final : public TShapeHand
{
public:
    using TShapeHand::TShapeHand;

private:
    void UpdateHandles() override;
    void MoveHandle(int handle, TRPoint point) override;
};

/// Handles at the tip and the root of the pointer, and at the corners of the box.
class TCalloutHand final : public TShapeHand
{
public:
    using TShapeHand::TShapeHand;

private:
    void UpdateHandles() override;
    void MoveHandle(int handle, TRPoint point) override;
    void MoveCorner(int handle, TRPoint point);
    void UpdateAxes();
    TRPoint AlongAxes(TRPoint offset) const;
    TRPoint BoxSize() const;

    /// Unit vectors, from when the box last had both width and height.
    TRPoint m_horizontal{1, 0};
    TRPoint m_vertical{0, 1};
};

} // namespace qor::drawmode
