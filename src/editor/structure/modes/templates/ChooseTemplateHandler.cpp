#include "editor/structure/modes/templates/ChooseTemplateHandler.h"

namespace qor::editor {

void TChooseTemplateHandler::ApplyPick()
{
    if (!m_clicker.Picked || !Owner.HitTest(BandAnchor))
        return;
    Owner.GraphicSelector.Clear();
    CopySelectionTo(Picture(), true);
    const THit hit = Owner.HitTestBySelection(BandAnchor, true);
    Owner.AnchorAtom = hit ? hit.Atom : Owner.FirstSelectedAtom();
    Owner.AnchorObject = hit.Bond;
    // The copies leave the page again as soon as the placing mode starts.
    Owner.SuppressMarks = Owner.SwitchRequest = true;
}

void TChooseTemplateHandler::PickHotObject()
{
    if (!Owner.SwitchRequest)
        TClickPickHandler::PickHotObject();
}

} // namespace qor::editor
