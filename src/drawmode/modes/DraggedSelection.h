#pragma once

#include "editor/drawing/DrawSelector.h"

namespace qor::drawmode {

/// What the steps of a drag act on: the selected objects, or plain boxes in their place when outlining them would
/// make the drag lag. Several objects come with a frame round them all.
class TDraggedSelection
{
public:
    /// `grabbed` may be null.
    TDraggedSelection(editor::TDrawLocalHandler& handler, const graphics::TGraphObject* grabbed);

    bool UsesProxies() const { return m_usesProxies; }
    editor::TDrawSelector& Objects() { return m_dragged; }
    /// Follows each step made through `Objects`.
    void AccumulateTransform();
    /// Brings the real objects to where the drag has led.
    void Finish();

private:
    void AddProxies(const graphics::TGraphObject* grabbed);
    void AddProxy(const TRRect& extent);
    void AddStandIn(std::unique_ptr<graphics::TGraphObject> object);

    editor::TDrawSelector& m_selection;
    editor::TDrawSelector m_dragged;
    std::vector<std::unique_ptr<graphics::TGraphObject>> m_standIns;
    graphics::TRTransform m_transform;
    bool m_usesProxies;
};

} // namespace qor::drawmode
