#pragma once

#include "controls/panels/GrDialog.h"
#include "graphics/units/Units.h"
#include "platform/gui/drawing/Printing.h"
#include "shell/printing/PageSetup.h"

namespace qor::controls {
class TGrPanelSubDlg;
}

namespace qor::shell {

inline constexpr int SmallestPaperSide = graphics::LogicalResolution;

/// Edits a copy of a layout. Widths and heights are those that the page has on the screen, however it is turned.
class TPageSetupDlg : public controls::TGrModalDialog
{
public:
    TPageSetupDlg(const graphics::TPageStruct& layout, window::TQorPrinter& printer, const TPageSetupOptions& options);

    const window::THandlerTable& Handlers() const override;

    const graphics::TPageStruct& Layout() const { return m_layout; }
    const graphics::TPrinterSheet& Sheet() const { return m_sheet; }
    const std::vector<gui::TPaper>& Papers() const { return m_papers; }
    bool WholeDocument() const;

    /// Takes the layout when it can be fitted to the printer. Either way the controls then show the one in force.
    bool Propose(graphics::TPageStruct layout);

    void idOK() override;

private:
    void HideDefaultButtons();
    void idSetDefault();
    void idRestoreDefault();

    graphics::TPageStruct m_layout;
    const graphics::TPrinterSheet m_sheet;
    const std::vector<gui::TPaper> m_papers;
    const std::string m_section;
    std::vector<controls::TGrPanelSubDlg*> m_pages;
};

} // namespace qor::shell
