#include "drawmode/modes/Monomers.h"

#include "document/editing/GrBaseHandler.h"

namespace qor::drawmode {

void RefreshMonomers(document::TGrBaseHandler& editor)
{
    for (graphics::TGraphObject* monomer : editor.Picture->LinkedObjects) {
        const TRect before = monomer->GetBounds();
        monomer->Revalidate();
        editor.InvalidateRect(before.United(monomer->GetBounds()));
    }
}

} // namespace qor::drawmode
