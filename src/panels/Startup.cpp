#include "panels/Startup.h"

#include "controls/MainWindow.h"
#include "editor/periodic/AtomTable.h"
#include "editor/structure/StructureHooks.h"
#include "lib/window/WindowHelpers.h"
#include "panels/dialogs/StructureDialogs.h"
#include "panels/radicals/DescriptorMolecule.h"
#include "panels/radicals/RadicalTable.h"

namespace qor::panels {

using controls::ApplicationMainWindow;

void InstallPanels()
{
    RegisterDescriptorMolecules();
    InstallStructureDialogs();

    editor::TStructureHooks& hooks = editor::StructureHooks();
    hooks.ChooseElement = [] { return editor::RunPeriodicTable(ApplicationMainWindow()); };
    hooks.ChooseRadical = [] { return RunRadicalTable(window::ControlHandle(ApplicationMainWindow())); };
}

} // namespace qor::panels
