#include "controls/dialogs/BaseDialogs.h"

#include "lib/window/WindowHelpers.h"

namespace qor::controls {

void TBaseDialog::InitWindow()
{
    TDialog::InitWindow();
    if (!Parent())
        window::CenterWindowByHandle(Handle());
}

TGrayBaseDialog::TGrayBaseDialog(gui::TComponent* owner, const system::TResourceId& name) : TBaseDialog(owner, name)
{
    SetColor(gui::GetSysColor(gui::COLOR_BTNFACE));
}

TDLLDialog::TDLLDialog(gui::HWND parent, const system::TResourceId& name) : TBaseDialog(nullptr, name)
{
    SetParentWindowHandle(parent);
}

} // namespace qor::controls
