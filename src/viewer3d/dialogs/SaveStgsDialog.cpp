#include "viewer3d/dialogs/SaveStgsDialog.h"

#include "lib/window/controls/Buttons.h"
#include "viewer3d/res/Viewer.rh"

namespace qor::viewer3d {

using namespace window;

TSaveStgsDialog::TSaveStgsDialog(gui::TComponent* owner, TSettingsGroups& groups)
    : TGrayBaseDialog(owner, IDD_SAVE_SETTINGS), m_groups(groups)
{
    HelpContext = TOPIC_SAVE_SETTINGS;
}

void TSaveStgsDialog::TransferData(TTransfer direction)
{
    const auto transfer = [&](int id, bool& included) {
        auto& box = dynamic_cast<TOWLCheckBox&>(*ChildById(id));
        if (direction == TTransfer::ToControls)
            box.SetChecked(included);
        else
            included = box.GetChecked();
    };
    transfer(IDC_SAVE_VIEW, m_groups.View);
    transfer(IDC_SAVE_COLORS, m_groups.Colours);
    transfer(IDC_SAVE_RADII, m_groups.Radii);
}

} // namespace qor::viewer3d
