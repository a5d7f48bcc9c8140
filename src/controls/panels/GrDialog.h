#pragma once

#include "controls/dialogs/BaseDialogs.h"
#include "controls/panels/OwnerDrawing.h"

namespace qor::controls {

/// A dialog for the pickers. Its constructor puts them in the place of their items, `gui::Make<TColorButton>(this,
/// id)`, and they report to the operations of `TControlHost`.
class TGrBaseDialog : public TControlHostOf<TBaseDialog>
{
public:
    TGrBaseDialog(gui::TComponent* owner, const system::TResourceId& name) : TControlHostOf(owner, name) {}

    gui::HFONT DialogFont; ///< shared; never to be deleted
};

class TGrModalDialog : public TGrBaseDialog
{
public:
    using TGrBaseDialog::TGrBaseDialog;

    void InitWindow() override;
};

} // namespace qor::controls
