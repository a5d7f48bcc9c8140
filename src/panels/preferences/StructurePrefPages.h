#pragma once

namespace qor::editor {
class TMolHandler;
}

namespace qor::panels {

class TPrefPageControl;

/// The pages Structure and Reaction.
void AddStructurePrefPages(TPrefPageControl& pages, editor::TMolHandler& handler);

} // namespace qor::panels
