#pragma once

#include "chemobjects/chemistry/Conversion.h"
#include "platform/gui/Types.h"

// The message boxes of structure operations.
namespace qor::chemobjects {

void ShowConversionFailure(gui::HWND owner, std::string_view caption, const EConversion& failure);
void ShowOperationFailed(gui::HWND owner);
void ShowExternCommandError(gui::HWND owner);

/// The user may have the answer remembered.
bool AskToRescaleImport();

} // namespace qor::chemobjects
