#pragma once

#include "editor/structure/modes/ToolHandler.h"

namespace qor::editor {

/// Turns the atom or bond that is clicked into one of a query for substructure search.
class TQueryHandler final : public TToolHandler
{
public:
    TQueryHandler(TMolLocalHandler& owner, int command);

    void MouseMove(TPoint /*point*/, int /*keys*/) override { Owner.TrackHotObjectAtPoint(); }
    void LeftButtonUp(TPoint point, int keys) override;

private:
    void MakeQueryAtom(TEdAtom& atom);
    /// Empty when the user cancels.
    std::string LabelFor(const TEdAtom& atom) const;
    void MakeQueryBond(TEdBond& bond);

    int m_command;
};

} // namespace qor::editor
