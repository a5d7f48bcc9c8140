#pragma once

#include "graphics/page/PageStruct.h"
#include "platform/gui/Types.h"

#include <optional>

namespace qor::window {
class TQorPrinter;
}

namespace qor::shell {

/// The name under which the editor keeps the layout of new documents in the settings.
inline constexpr std::string_view EditorLayoutSection = "VARDEX";

enum class TPageSetupResult
{
    Cancelled,
    CurrentPage,
    WholeDocument
};

struct TPageSetupOptions
{
    /// None means the main window.
    gui::HWND Owner;
    /// Where the default layout is kept; without one the dialog has no buttons for it.
    std::string_view Section;
    /// Only the current page can be chosen.
    bool ApplyToLocked = false;
};

/// Runs the Page Setup dialog, and changes the layout unless the user cancels.
TPageSetupResult RunPageSetup(graphics::TPageStruct& layout, window::TQorPrinter& printer,
                              const TPageSetupOptions& options);

/// Makes the layout at least an inch each way, fits it to the printer and leaves room between its margins.
void SettleLayout(graphics::TPageStruct& layout, const graphics::TPrinterSheet& printer);

/// The layout of the settings, when there is one and it fits the printer.
std::optional<graphics::TPageStruct> StoredPageLayout(std::string_view section, const graphics::TPrinterSheet& printer);

/// Gives new documents the editor's stored layout, or else the shared printer's paper.
void LoadDefaultPageLayout();

} // namespace qor::shell
