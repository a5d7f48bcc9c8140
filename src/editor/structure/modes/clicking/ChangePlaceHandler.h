#pragma once

#include "editor/structure/modes/ToolHandler.h"

namespace qor::editor {

/// "Change Position": a click moves an atom's hydrogens, turns its label text round or moves the second line of a
/// double bond. With Shift it changes where a label text is attached, or brings a bond over those that it crosses.
class TChangePlaceHandler final : public TToolHandler
{
public:
    using TToolHandler::TToolHandler;

    void MouseMove(TPoint /*point*/, int /*keys*/) override { TrackHotObject(); }
    void LeftButtonDown(TPoint point, int keys) override;
    void KeyDown(int key, std::uint32_t keyData) override;
    void KeyUp(int key, std::uint32_t keyData) override;
    void PickHotObject() override;
    void TrackHotObject() override;
    TModeCursorState CursorState() const override;

private:
    THit HitTestForPlace() const;
    void ChangePlace(TEdAtom& atom);
    void ChangePlace(TEdBond& bond);
};

} // namespace qor::editor
