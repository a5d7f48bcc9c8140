#include "shell/printing/PageSetup.h"

#include "document/model/DocumentPage.h"
#include "graphics/page/PrinterSheet.h"
#include "lib/core/Exceptions.h"
#include "lib/window/printing/QorPrinter.h"
#include "shell/printing/PageSetupDlg.h"

namespace qor::shell {

using namespace graphics;

TPageSetupResult RunPageSetup(TPageStruct& layout, window::TQorPrinter& printer, const TPageSetupOptions& options)
{
    TPageSetupDlg dialog(layout, printer, options);
    if (dialog.ExecuteModal() != gui::IDOK)
        return TPageSetupResult::Cancelled;
    layout.Assign(dialog.Layout());
    SettleLayout(layout, dialog.Sheet());
    return dialog.WholeDocument() ? TPageSetupResult::WholeDocument : TPageSetupResult::CurrentPage;
}

void SettleLayout(TPageStruct& layout, const TPrinterSheet& printer)
{
    for (int* side : {&layout.PageWidth, &layout.PageHeight, &layout.PaperWidth, &layout.PaperHeight})
        *side = std::max(*side, SmallestPaperSide);
    FitPageToPrinter(printer, layout);

    TRect& margins = layout.Margins;
    if (margins.Top + margins.Bottom >= layout.PageHeight)
        margins.Top = margins.Bottom = layout.PageHeight / 3;
    if (margins.Left + margins.Right >= layout.PageWidth)
        margins.Left = margins.Right = layout.PageWidth / 3;
}

std::optional<TPageStruct> StoredPageLayout(std::string_view section, const TPrinterSheet& printer)
{
    try {
        TPageStruct layout = TPageStruct::CreateFromIni(section);
        return FitPageToPrinter(printer, layout) ? std::optional(layout) : std::nullopt;
    } catch (const core::EFail&) {
        return std::nullopt;
    }
}

void LoadDefaultPageLayout()
{
    const TPrinterSheet sheet = PrinterSheet(window::SharedPrinter());
    document::DefaultPageLayout() =
        StoredPageLayout(EditorLayoutSection, sheet).value_or(TPageStruct::CreateForPrinter(sheet));
}

} // namespace qor::shell
