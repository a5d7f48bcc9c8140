#include "panels/dialogs/StructureDialogs.h"

#include "controls/MainWindow.h"
#include "editor/structure/StructureHooks.h"
#include "panels/dialogs/AtomPropsDialog.h"
#include "panels/dialogs/EditLabelDialog.h"
#include "panels/dialogs/ManualNumDialog.h"
#include "panels/dialogs/ResultsDialog.h"
#include "panels/res/Dialogs.rh"

namespace qor::panels {

using namespace editor;

namespace {

template <class Dialog>
int Run(auto&... arguments)
{
    return Dialog(controls::ApplicationMainWindow(), arguments...).ExecuteModal();
}

} // namespace

void InstallStructureDialogs()
{
    TStructureHooks& hooks = StructureHooks();
    hooks.EditAtomProperties = [](chemobjects::TEdAtom& atom) {
        return static_cast<TAtomPropsResult>(Run<TAtomPropsDialog>(atom));
    };
    hooks.EditLabel = [](std::string& text, bool expandable) {
        return static_cast<TEditLabelResult>(Run<TEditLabelDlg>(expandable, text));
    };
    hooks.EditManualNumbering = [](TManualNumOptions& options) { return Run<TManualNumDialog>(options) == gui::IDOK; };
    hooks.ShowResults = [](std::vector<std::string>& lines) { return Run<TPropsDialog>(lines) == IDC_COPY_TO_EDITOR; };
}

} // namespace qor::panels
