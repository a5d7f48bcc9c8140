#include "editor/structure/ToolTable.h"
#include "editor/structure/commands/EditCommands.h"
#include "editor/structure/library/LibraryCommands.h"
#include "editor/structure/modes/ModeTable.h"

namespace qor::editor {

const TToolTable& StructureTools()
{
    static const TToolTable tools = [] {
        TToolTable table;
        AddModes(table);
        AddEditCommands(table);
        AddLibraryCommands(table);
        return table;
    }();
    return tools;
}

} // namespace qor::editor
