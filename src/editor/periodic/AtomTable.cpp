#include "editor/periodic/AtomTable.h"

#include "editor/periodic/ButtonsWindow.h"
#include "molecule/Elements.h"

namespace qor::editor {

using namespace gui;

namespace {

constexpr int PeriodicTableDialog = 1122, IdElements = 101;
constexpr int PeriodicTableHelp = 194;

} // namespace

TAtomTable::TAtomTable(TComponent* owner) : TBaseDialog(owner, PeriodicTableDialog)
{
    HelpContext = PeriodicTableHelp;
    auto& elements = Make<TButtonsWindow>(this, IdElements, [this](const molecule::TElement& element) {
        m_chosen = molecule::TElementCollection::IndexOf(&element);
        EndModalRun(IDOK);
    });

    const TSize needed = TButtonsWindow::NeededSize();
    const TPoint growth{needed.Width - elements.Width(), needed.Height - elements.Height()};
    elements.SetSize(needed);
    for (const int id : {IDCANCEL, IDHELP})
        DlgItem(id).SetBoundsRect(DlgItem(id).BoundsRect().Moved(growth));
    SetSize({Width() + growth.X, Height() + growth.Y});
}

std::optional<int> RunPeriodicTable(TComponent* owner)
{
    TAtomTable dialog(owner);
    dialog.ExecuteModal();
    return dialog.Chosen();
}

} // namespace qor::editor
