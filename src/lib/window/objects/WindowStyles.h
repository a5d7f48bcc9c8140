#pragma once

#include "platform/gui/Control.h"

// Templates and window objects speak in style bits, controls in properties.
namespace qor::window {

/// Sets the properties that the bits stand for in the control's class, and no others.
void ApplyWindowStyle(gui::TControl& control, std::uint32_t style);
std::uint32_t ComputeWindowStyle(const gui::TControl& control);

/// Makes a control without a parent the child of its owner. Throws EOWLError when that is no control.
void EnsureParent(gui::TControl& control);

/// The name of the component's class, for messages.
std::string ComponentClassName(const gui::TComponent& component);

} // namespace qor::window
