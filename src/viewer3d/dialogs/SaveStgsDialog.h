#pragma once

#include "controls/dialogs/BaseDialogs.h"
#include "viewer3d/model/MolHolder.h"

namespace qor::viewer3d {

/// Asks what a settings file is to hold.
class TSaveStgsDialog : public controls::TGrayBaseDialog
{
public:
    TSaveStgsDialog(gui::TComponent* owner, TSettingsGroups& groups);

    void TransferData(window::TTransfer direction) override;

private:
    TSettingsGroups& m_groups;
};

} // namespace qor::viewer3d
