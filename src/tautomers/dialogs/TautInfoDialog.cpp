#include "tautomers/dialogs/TautInfoDialog.h"

#include "controls/progress/PercentBar.h"
#include "tautomers/dialogs/res/Tautomers.rh"
#include "tautomers/engine/Search.h"

namespace qor::tautomers {

using controls::SetStaticTextIfChanged;

namespace {} // namespace

TTautInfoDialog::TTautInfoDialog(TClock::time_point start)
    : TInfoDialog(nullptr, "TautGenerating"), m_bar(gui::Make<controls::TPercentBar>(this, IDC_PERCENT_BAR)),
      m_start(start)
{}

bool TTautInfoDialog::Update(const TSearchProgress& progress)
{
    m_bar.SetProgress(progress.Total, progress.Done);
    SetStaticTextIfChanged(DlgItem(IDC_FORMS_GENERATED), std::to_string(progress.Forms));
    SetStaticTextIfChanged(DlgItem(IDC_TIME_ELAPSED), controls::ElapsedText(TClock::now() - m_start));
    SetStaticTextIfChanged(DlgItem(IDC_STEP), std::to_string(progress.Pass));
    return !CancelPressed();
}

} // namespace qor::tautomers
