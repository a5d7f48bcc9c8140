#pragma once

#include "chemobjects/panel/PanelActor.h"
#include "controls/pickers/Previews.h"

namespace qor::panels {

/// Draws a sample in the actor's styles at its true size or, where that is of no use, scaled and with a red mark.
class TPreviewWindow : public controls::TPnlPreviewControl
{
public:
    TPreviewWindow(gui::TControl* page, int id, const chemobjects::TPanelActor& actor)
        : TPnlPreviewControl(page, id), m_actor(actor)
    {}

    /// The label parts or bond kinds to show.
    void SetParts(unsigned parts);

protected:
    void DrawReducedMark(graphics::TDCPort& port);

    const chemobjects::TPanelActor& m_actor;
    unsigned m_parts = 1;
};

/// A chosen part that the atoms do not show is drawn grey on silver.
class TAtomPreviewWindow : public TPreviewWindow
{
public:
    using TPreviewWindow::TPreviewWindow;

    /// Those that the sample shows of itself.
    unsigned VisibleParts() const;

protected:
    void PaintContents(graphics::TDCPort& port) override;
};

class TBondPreviewWindow : public TPreviewWindow
{
public:
    using TPreviewWindow::TPreviewWindow;

protected:
    void PaintContents(graphics::TDCPort& port) override;
};

} // namespace qor::panels
