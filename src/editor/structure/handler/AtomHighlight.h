#pragma once

#include "editor/canvas/EdScrPort.h"
#include "editor/canvas/ScreenSaver.h"
#include "editor/structure/StructureTypes.h"

namespace qor::editor {

class TBaseEditHandler;

/// The box around the atom under the mouse. It is drawn straight on the canvas, over a saved copy of the screen.
class TAtomHighlight
{
public:
    explicit TAtomHighlight(TBaseEditHandler& editHandler);

    /// Null for an edit handler without a canvas.
    static std::unique_ptr<TAtomHighlight> Create(TGrBaseHandler& editHandler);

    bool IsShown() const { return m_saver.IsSaved(); }
    /// Not while the canvas is painting.
    bool CanDraw() const;
    /// Takes the place of the one that is shown. `inverted` marks the end of a chain that is being drawn.
    void Draw(TEdAtom& atom, bool inverted = false);
    void Erase();

private:
    void SaveScreen(const TRect& area);
    void Paint(const TEdAtom& atom, const TRect& box, bool inverted);

    TBaseEditHandler& m_editHandler;
    TEdScrPort m_port;
    TScreenSaver m_saver;
};

/// The outline that highlights a bond.
std::array<TPoint, 4> BondHighlightOutline(const TEdBond& bond, int tolerance);

} // namespace qor::editor
