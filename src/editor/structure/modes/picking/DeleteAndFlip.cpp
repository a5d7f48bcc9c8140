#include "editor/structure/modes/picking/DeleteAndFlip.h"

namespace qor::editor {

void TDeleteHandler::ApplyPick()
{
    if (!m_clicker.Picked)
        return;
    Undo().RecordAllSelectable(MolAction::Delete);
    DeleteSelection();
    Owner.OverSelection = false;
    StructuresChanged();
}

TFlipHandler::TFlipHandler(TMolLocalHandler& owner, int command)
    : TClickPickHandler(owner), m_command(command), m_clicker(*this, command == MolCommand::FlipOnBond)
{}

int TFlipHandler::ActionCode() const
{
    if (m_command == MolCommand::FlipOnBond)
        return MolAction::FlipOnBond;
    return m_command == MolCommand::BondHorizontal ? MolAction::BondHorizontal : MolAction::BondVertical;
}

void TFlipHandler::ApplyPick()
{
    if (!m_clicker.Picked)
        return;
    TEdBond* bond = Owner.HitTest(BandAnchor).Bond;
    if (bond && Owner.HasSelection()) {
        Undo().RecordSelection(ActionCode());
        TRect before;
        Owner.ChangedBounds(before, true, false);
        Owner.FlipSelection(m_command, bond, true);
        // Finishing may merge the bond away.
        if (std::exchange(m_clicker.BondPickedAlone, false))
            bond->ClearStateBits(chemobjects::StateBit::Selected);
        FinishEdit(before);
        StructuresChanged();
    }
    if (std::exchange(DeselectOnFinish, false))
        Owner.ClearSelection();
    Owner.OverSelection = Owner.IsOverSelection(CurrentPoint);
}

} // namespace qor::editor
