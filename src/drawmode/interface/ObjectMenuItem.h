#pragma once

namespace qor::graphics {
class TGraphObject;
}

namespace qor::gui {
class TMenuItem;
}

namespace qor::drawmode {

/// Replaces the last item of the Edit menu by the verbs of an embedded object; without one, by a grayed item.
void RebuildObjectItem(gui::TMenuItem& editMenu, const graphics::TGraphObject* object);

} // namespace qor::drawmode
