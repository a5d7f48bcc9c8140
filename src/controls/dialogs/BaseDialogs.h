#pragma once

#include "lib/window/dialogs/Dialog.h"

namespace qor::controls {

/// A dialog from a DIALOG resource that opens in the middle of the screen.
class TBaseDialog : public window::TDialog
{
public:
    TBaseDialog(gui::TComponent* owner, const system::TResourceId& name) : TDialog(owner, name) {}

    void InitWindow() override;
};

/// Light grey, whatever the colour of its parent.
class TGrayBaseDialog : public TBaseDialog
{
public:
    TGrayBaseDialog(gui::TComponent* owner, const system::TResourceId& name);
};

/// A dialog over a window that is known by its handle only, and may be another module's or another program's.
class TDLLDialog : public TBaseDialog
{
public:
    TDLLDialog(gui::HWND parent, const system::TResourceId& name);
};

} // namespace qor::controls
