#include "editor/structure/StructureHooks.h"

namespace qor::editor {

TStructureHooks& StructureHooks()
{
    static TStructureHooks hooks;
    return hooks;
}

} // namespace qor::editor
