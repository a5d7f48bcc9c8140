#pragma once

#include "platform/gui/Types.h"

#include <functional>
#include <string>

namespace qor::viewer3d {

class TMolHolder;

/// Prints one page on the program's printer. The owner is disabled meanwhile.
class T3DPrintManager
{
public:
    /// Gets the printable part of the page, at 300 units to the inch.
    using TPagePainter = std::function<void(gui::HDC dc, const TRect& page)>;

    T3DPrintManager(gui::HWND owner, std::string documentName) : m_owner(owner), m_documentName(std::move(documentName))
    {}

    /// False when a call failed, which is then in the file `window::PrintLogName()`. Cancelling is no failure.
    bool Print(const TPagePainter& paint) const;

private:
    gui::HWND m_owner;
    std::string m_documentName;
};

/// Draws the model at the finest size of its buffer, into the largest square at the top left of the page.
void PrintPicture(TMolHolder& model, gui::HDC dc, const TRect& page);

} // namespace qor::viewer3d
