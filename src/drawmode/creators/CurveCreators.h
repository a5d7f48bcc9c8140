#pragma once

#include "drawmode/creators/ObjectCreator.h"
#include "graphics/objects/GeomShape.h"

#include <optional>

namespace qor::drawmode {

/// Builds a polyline point by point: a click adds a corner, and a drag a smooth vertex. Delete takes the last one back;
/// a double click, a right click or another tool completes the figure.
class TCurveCreator : public TObjectCreator
{
public:
    using TObjectCreator::TObjectCreator;

    void LeftButtonDown(TPoint point, int keys) override;
    void MouseMove(TPoint point, int keys) override;
    void LeftButtonUp(TPoint point, int keys) override;
    void DoubleClick(TPoint point, int keys) override;
    void RightButtonDown(TPoint point, int keys) override;
    bool HandleCommand(int command) override;
    void Deactivate() override { PlaceFigure(); }
    /// Abandons the figure.
    void ExternalNotice(core::TBaseObject* record) override;
    void DrawMarks() override;
    void EraseMarks() override { DrawMarks(); }
    int CursorId() override;

protected:
    /// The chain has two vertices or more.
    virtual TObject CreateObject(graphics::TGeomShape chain);
    /// The chain ends with the rubber band, when there is one.
    virtual void DrawChain(graphics::TGraphPort& port, graphics::TGeomShape chain) const;

private:
    /// Takes marks and feedback off the screen for the change, and shows the new ones.
    void Change(const std::function<void()>& change);
    void PullControls(TRPoint mouse);
    void Release();
    void DrawControls(const graphics::TVertex& vertex) const;
    graphics::TGeomShape TakeChain();
    bool PlaceFigure();
    void Finish() { EndUse(PlaceFigure()); }

    graphics::TGeomShape m_chain;
    /// The end of the rubber band; none while the button is held or the chain is empty.
    std::optional<TRPoint> m_tentative;
    bool m_buttonHeld = false;
};

class TPolygonCreator : public TCurveCreator
{
public:
    using TCurveCreator::TCurveCreator;

    int CursorId() override;

protected:
    TObject CreateObject(graphics::TGeomShape chain) override;
    void DrawChain(graphics::TGraphPort& port, graphics::TGeomShape chain) const override;
};

} // namespace qor::drawmode
