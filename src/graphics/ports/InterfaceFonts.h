#pragma once

#include "platform/gui/drawing/Handles.h"

#include <optional>
#include <string>

// The two small fonts and the short texts of self-drawn controls.
namespace qor::graphics {

class TDCPort;

// Made on first use and kept for the life of the program.
gui::HFONT InterfaceFont();
int InterfaceFontHeight();
gui::HFONT ListFont();

void SelectInterfaceFont(TDCPort& port);
void SelectListFont(TDCPort& port);

/// A string of the program's table, cut to 254 characters; nothing when it is missing or empty.
std::optional<std::string> LoadResPChar(std::uint16_t id);
std::string LoadResString(std::uint16_t id);

} // namespace qor::graphics
