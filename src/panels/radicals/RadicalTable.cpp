#include "panels/radicals/RadicalTable.h"

#include "panels/radicals/RadicalPanes.h"
#include "panels/radicals/Radicals.h"

namespace qor::panels {

using namespace gui;
using namespace window;

namespace {

constexpr int IdButtons = 105, IdPreview = 107;
constexpr int RadicalTableHelp = 247;
/// The columns and rows that no box takes.
constexpr TRect PreviewCells{14, 2, 29, 12};

} // namespace

TRadicalTable::TRadicalTable(HWND parent, const TRadicals& radicals)
    : TDLLDialog(parent, "RadicalTable"), m_buttons(Make<TButtons>(this, IdButtons, radicals)),
      m_preview(Make<TStrWindow>(this, IdPreview))
{
    HelpContext = RadicalTableHelp;
    FitToButtons();
}

const THandlerTable& TRadicalTable::Handlers() const
{
    static const THandlerTable table{TDLLDialog::Handlers(), {{WM_HOTRADICAL, &TRadicalTable::ShowHotRadical}}};
    return table;
}

void TRadicalTable::InitWindow()
{
    TDLLDialog::InitWindow();
    m_preview.BringToFront();
}

void TRadicalTable::FitToButtons()
{
    const TSize needed = m_buttons.NeededSize();
    const TPoint growth{needed.Width - m_buttons.Width(), needed.Height - m_buttons.Height()};
    m_buttons.SetSize(needed);
    m_preview.SetBoundsRect(BoxFrame(PreviewCells).Moved(m_buttons.BoundsRect().TopLeft()));
    for (const int id : {IDCANCEL, IDHELP})
        DlgItem(id).SetBoundsRect(DlgItem(id).BoundsRect().Moved(growth));
    SetSize({Width() + growth.X, Height() + growth.Y});
}

void TRadicalTable::ShowHotRadical()
{
    m_preview.ShowRadical(m_buttons.HotRadical());
}

void TRadicalTable::idOK()
{
    if (const TRadical* radical = m_buttons.HotRadical()) {
        m_chosen = radical->Id;
        EndModalRun(IDOK);
    }
}

std::optional<int> RunRadicalTable(HWND owner)
{
    const TRadicals* radicals = LoadRadicals();
    if (!radicals)
        return std::nullopt;
    TRadicalTable dialog(owner, *radicals);
    dialog.ExecuteModal();
    return dialog.Chosen();
}

} // namespace qor::panels
