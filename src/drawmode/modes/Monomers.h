#pragma once

namespace qor::document {
class TGrBaseHandler;
}

namespace qor::drawmode {

/// Lets the brackets of monomers follow their structures, and repaints where they were and where they are.
void RefreshMonomers(document::TGrBaseHandler& editor);

} // namespace qor::drawmode
