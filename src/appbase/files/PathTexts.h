#pragma once

// Native paths in captions and labels.

#include "platform/gui/Types.h"

#include <string>
#include <string_view>

namespace qor::appbase {

/// Keeps the program's title, which ends at the first "-", and adds " - [name]" or " - Object in name". An empty name
/// leaves the title alone. False when there is no such window.
bool SetCaptionDocument(gui::HWND window, std::string_view documentName, bool asObject = false);

/// "..." replaces characters, those of the folders first, until the path fits the pixels in the context's font.
std::string ShortenPathToWidth(gui::HDC dc, std::string_view path, int width);
std::string ShortenPathForWindow(gui::HWND window, std::string_view path, int width);

/// A relative path is taken from the program's folder.
std::string NormalizeProgramPath(std::string_view path);

} // namespace qor::appbase
