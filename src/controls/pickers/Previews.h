#pragma once

#include "controls/panels/PortControl.h"

namespace qor::graphics {
struct TGrArrowInfo;
}

namespace qor::controls {

/// A white area for a sample. A subclass overrides `PaintContents`, or `DrawContents` to use a port of its own.
class TPnlPreviewControl : public TPortControl
{
public:
    /// `frameId` names the group box that the control fills; 0 leaves it in its item's place.
    TPnlPreviewControl(gui::TControl* parent, int id, int frameId = 0);

    void InitWindow() override;
    /// To be called again when the frame has moved.
    void PlaceInFrame();

private:
    int m_frameId = 0;
};

/// An arrowhead on a grid, sized by dragging. Each change reaches the parent's `SelectionChanged`.
class THeadsSizeControl : public TPnlPreviewControl
{
public:
    using TPnlPreviewControl::TPnlPreviewControl;

    void ShowStyle(const graphics::TGrArrowInfo& arrow);
    void StoreStyle(graphics::TGrArrowInfo& arrow) const;
    /// The head's width and height for a point of the client area.
    TSize PointToCell(TPoint point) const;

protected:
    void PaintContents(graphics::TDCPort& port) override;
    void MouseDown(gui::TMouseButton button, TPoint point) override;
    void MouseMove(TPoint point) override;
    void MouseUp(gui::TMouseButton button, TPoint point) override;

private:
    void SetHead(TSize head);

    TSize m_head;
    bool m_dragging = false;
};

/// Shows the name of a font in that font.
class TFontPreview : public TPnlPreviewControl
{
public:
    using TPnlPreviewControl::TPnlPreviewControl;

    /// Mixed fields are those of the default font.
    void SetFont(const graphics::TGrFontInfo& font);

protected:
    void PaintContents(graphics::TDCPort& port) override;

private:
    graphics::TGrFontInfo m_font;
};

} // namespace qor::controls
