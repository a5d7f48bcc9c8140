#include "controls/panels/GrDialog.h"

namespace qor::controls {

void TGrModalDialog::InitWindow()
{
    TGrBaseDialog::InitWindow();
    DialogFont = Font().Handle();
    PreparePort();
}

} // namespace qor::controls
