#include "shell/printing/PageSetupDlg.h"

#include "controls/panels/Pages.h"
#include "controls/values/PanelValueEdits.h"
#include "document/editing/ViewPref.h"
#include "graphics/geometry/Numbers.h"
#include "graphics/page/PrinterSheet.h"
#include "lib/core/Numbers.h"
#include "lib/window/Application.h"
#include "lib/window/controls/Buttons.h"
#include "lib/window/controls/ListControls.h"
#include "lib/window/messages/MessageBoxes.h"
#include "lib/window/printing/QorPrinter.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Screen.h"
#include "shell/printing/PagePreview.h"
#include "shell/printing/PosterSheets.h"
#include "shell/res/Printing.rh"

#include <algorithm>
#include <cmath>

namespace qor::shell {

using namespace controls;
using namespace graphics;
using namespace gui;
using namespace window;

namespace {

constexpr int WholeDocumentEntry = 0, CurrentPageEntry = 1;

TUnit UserUnit()
{
    return document::ViewPref().Units;
}

float ToUserUnit(int length)
{
    return DeviceToUnits(UserUnit(), length, LogicalResolution);
}

TSize LogicalSizeOf(const TPaper& paper)
{
    const auto units = [](int tenths) { return MillimetresToDevice(LogicalResolution, IntToReal(tenths) / 10); };
    return {units(paper.Size.Width), units(paper.Size.Height)};
}

/// A page whose controls propose changes to the dialog's layout.
class TPageSetupPage : public TGrPanelSubDlg
{
protected:
    TPageSetupPage(TPageSetupDlg& dialog, TControl& pages, int templateId)
        : TGrPanelSubDlg(&dialog, &pages, templateId), m_dialog(dialog)
    {}

    void MakeLengthEdit(int id, int smallest, int largest, float step)
    {
        Make<TDrPnlValueEdit>(this, id, UserUnit(), ToUserUnit(smallest), ToUserUnit(largest), step);
    }

    void ShowLength(int id, int length) { DlgItem<TDrPnlValueEdit>(id).SetValue(ToUserUnit(length)); }
    int LengthIn(int id)
    {
        return UnitsToDevice(UserUnit(), LogicalResolution, DlgItem<TDrPnlValueEdit>(id).GetValue());
    }

    TPageSetupDlg& m_dialog;
};

class TOrientationIcon : public TPortControl
{
public:
    TOrientationIcon(TControl* page, const TPageStruct& layout)
        : TPortControl(page, IDC_ORIENTATION_ICON), m_layout(layout)
    {}

protected:
    void PaintContents(TDCPort& port) override
    {
        const int icon = m_layout.Orientation == LandscapeOrientation ? IDI_LANDSCAPE : IDI_PORTRAIT;
        port.DrawBitmapInRect(ClientRect(), LoadIcon({}, icon), AlignCentre | AlignMiddle);
    }

private:
    const TPageStruct& m_layout;
};

class TPageSizeAndOrient : public TPageSetupPage
{
public:
    TPageSizeAndOrient(TPageSetupDlg& dialog, TControl& pages)
        : TPageSetupPage(dialog, pages, IDD_PAGE_SIZE), m_paperNames(DlgItem<TOWLComboBox>(IDC_PAPER_NAME))
    {
        Make<TOrientationIcon>(this, dialog.Layout());
        for (const int id : {IDC_PAPER_WIDTH, IDC_PAPER_HEIGHT})
            MakeLengthEdit(id, SmallestPaperSide, LogicalSpaceSize, UnitEditStep(UserUnit()));
        for (const TPaper& paper : dialog.Papers())
            m_paperNames.AddString(paper.Name);
        m_paperNames.AddString(core::LoadStringRes(IDS_CUSTOM_SIZE));
    }

    void ShowValues() override
    {
        const TPageStruct& layout = m_dialog.Layout();
        const bool landscape = layout.Orientation == LandscapeOrientation;
        ShowLength(IDC_PAPER_WIDTH, layout.PaperWidth);
        ShowLength(IDC_PAPER_HEIGHT, layout.PaperHeight);
        CheckDlgButton(landscape ? IDC_LANDSCAPE : IDC_PORTRAIT, true);
        DlgItem(IDC_ORIENTATION_ICON).Invalidate();
        m_paperNames.SetItemIndex(MatchingPaper());
    }

    void ValueChanged(int id) override
    {
        TPageStruct layout = m_dialog.Layout();
        (id == IDC_PAPER_WIDTH ? layout.PaperWidth : layout.PaperHeight) = LengthIn(id);
        m_dialog.Propose(layout);
    }

    void SelectionChanged(int id) override
    {
        const int index = m_paperNames.ItemIndex();
        if (id == IDC_PAPER_NAME && index >= 0 && index < std::ssize(m_dialog.Papers()))
            ChoosePaper(m_dialog.Papers()[index]);
    }

    void ControlClicked(int id) override
    {
        TPageStruct layout = m_dialog.Layout();
        if (id == IDC_FROM_PRINTER) {
            const TPageStruct printed = TPageStruct::CreateForPrinter(m_dialog.Sheet());
            layout.SetOrientation(printed.Orientation);
            layout.PaperWidth = printed.PaperWidth;
            layout.PaperHeight = printed.PaperHeight;
        } else if (id == IDC_PORTRAIT || id == IDC_LANDSCAPE) {
            layout.SetOrientation(IsDlgButtonChecked(IDC_LANDSCAPE) ? LandscapeOrientation : PortraitOrientation);
        }
        if (layout != m_dialog.Layout())
            m_dialog.Propose(layout);
    }

private:
    /// The entry after the papers when none has the size to a hundredth of an inch.
    int MatchingPaper() const
    {
        const auto hundredths = [](TSize size) {
            return std::pair(std::lround(100.0 * size.Width / LogicalResolution),
                             std::lround(100.0 * size.Height / LogicalResolution));
        };
        TPageStruct upright = m_dialog.Layout();
        upright.SwapForOrientation();
        const auto found = std::ranges::find(m_dialog.Papers(), hundredths({upright.PaperWidth, upright.PaperHeight}),
                                             [&](const TPaper& paper) { return hundredths(LogicalSizeOf(paper)); });
        return static_cast<int>(found - m_dialog.Papers().begin());
    }

    void ChoosePaper(const TPaper& paper)
    {
        TPageStruct layout = m_dialog.Layout();
        layout.SwapForOrientation();
        layout.PaperWidth = LogicalSizeOf(paper).Width;
        layout.PaperHeight = LogicalSizeOf(paper).Height;
        layout.SwapForOrientation();
        if (!m_dialog.Propose(layout))
            ErrorMessageBox(m_dialog.Handle(), "Too large poster",
                            "Such a poster can not be fitted into the workspace.\r"
                            "Decrease the poster factor to use \"%s\" page format",
                            paper.Name);
    }

    TOWLComboBox& m_paperNames;
};

class TPageMargings : public TPageSetupPage
{
public:
    TPageMargings(TPageSetupDlg& dialog, TControl& pages) : TPageSetupPage(dialog, pages, IDD_PAGE_MARGINS)
    {
        for (int side = 0; side < std::ssize(Sides); ++side)
            MakeLengthEdit(IDC_LEFT_MARGIN + side, 0, LogicalSpaceSize / 2, UnitEditStep(UserUnit()) / 10);
    }

    void ShowValues() override
    {
        for (int id = IDC_LEFT_MARGIN; const auto side : Sides)
            ShowLength(id++, m_dialog.Layout().Margins.*side);
    }

    void ValueChanged(int id) override
    {
        TPageStruct layout = m_dialog.Layout();
        layout.Margins.*Sides.at(id - IDC_LEFT_MARGIN) = LengthIn(id);
        m_dialog.Propose(layout);
    }

private:
    static constexpr std::array Sides{&TRect::Left, &TRect::Top, &TRect::Right, &TRect::Bottom};
};

class TPagePoster : public TPageSetupPage
{
public:
    TPagePoster(TPageSetupDlg& dialog, TControl& pages) : TPageSetupPage(dialog, pages, IDD_PAGE_POSTER)
    {
        for (const int id : {IDC_POSTER_X, IDC_POSTER_Y})
            Make<TDrPnlValueEdit>(this, id, TUnit::None, 1.0F, MostSheets, 1.0F);
    }

    void ShowValues() override
    {
        const TPageStruct& layout = m_dialog.Layout();
        DlgItem<TDrPnlValueEdit>(IDC_POSTER_X).SetValue(layout.PosterX);
        DlgItem<TDrPnlValueEdit>(IDC_POSTER_Y).SetValue(layout.PosterY);
        SetDlgItemText(IDC_SHEET_WIDTH, LengthText(layout.PaperWidth));
        SetDlgItemText(IDC_SHEET_HEIGHT, LengthText(layout.PaperHeight));
        SetDlgItemText(IDC_POSTER_WIDTH, LengthText(layout.PageWidth));
        SetDlgItemText(IDC_POSTER_HEIGHT, LengthText(layout.PageHeight));
    }

    void ValueChanged(int id) override
    {
        TPageStruct layout = m_dialog.Layout();
        (id == IDC_POSTER_X ? layout.PosterX : layout.PosterY) = DlgItem<TDrPnlValueEdit>(id).GetValue();
        m_dialog.Propose(layout);
    }

private:
    static std::string LengthText(int length)
    {
        return core::FormatRealAuto(2, std::trunc(ToUserUnit(length) * 100) / 100) + ' ' +
               std::string(UnitName(UserUnit()));
    }
};

} // namespace

TPageSetupDlg::TPageSetupDlg(const TPageStruct& layout, TQorPrinter& printer, const TPageSetupOptions& options)
    : TGrModalDialog(nullptr, IDD_PAGE_SETUP), m_layout(layout), m_sheet(PrinterSheet(printer)),
      m_papers(printer.GetPaperList()), m_section(options.Section)
{
    SetParentWindowHandle(options.Owner ? options.Owner : MainWindowHandle());
    HelpContext = TOPIC_PRINTING;

    auto& pages = Make<TGrSubDlgControl>(this, IDC_SETUP_PAGES);
    m_pages = {&Make<TPageSizeAndOrient>(*this, pages), &Make<TPageMargings>(*this, pages),
               &Make<TPagePoster>(*this, pages)};
    for (TGrPanelSubDlg* page : m_pages)
        pages.AddPage(page);
    Make<TPagePreview>(this, IDC_SETUP_PREVIEW, m_layout, m_sheet);

    auto& applyTo = DlgItem<TOWLComboBox>(IDC_APPLY_TO);
    for (const int text : {IDS_WHOLE_DOCUMENT, IDS_CURRENT_PAGE})
        applyTo.AddString(core::LoadStringRes(text));
    applyTo.SetItemIndex(options.ApplyToLocked ? CurrentPageEntry : WholeDocumentEntry);
    for (const int id : {IDC_APPLY_TO, IDC_APPLY_TO_LABEL})
        EnableDlgItem(id, !options.ApplyToLocked);
    if (m_section.empty())
        HideDefaultButtons();
}

const THandlerTable& TPageSetupDlg::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TGrModalDialog::Handlers(), {
        {ForChild(IDC_SET_DEFAULT), &TPageSetupDlg::idSetDefault},
        {ForChild(IDC_RESTORE_DEFAULT), &TPageSetupDlg::idRestoreDefault},
    }};
    // clang-format on
    return table;
}

void TPageSetupDlg::HideDefaultButtons()
{
    const int freed = DlgItem(IDC_DEFAULT_GROUP).BoundsRect().Bottom - DlgItem(IDC_PREVIEW_GROUP).BoundsRect().Bottom;
    for (const int id : {IDC_DEFAULT_GROUP, IDC_SET_DEFAULT, IDC_RESTORE_DEFAULT})
        ShowDlgItem(id, false);
    for (const int id : {IDC_PREVIEW_GROUP, IDC_SETUP_PREVIEW}) {
        TRect bounds = DlgItem(id).BoundsRect();
        bounds.Bottom += freed;
        DlgItem(id).SetBoundsRect(bounds);
    }
}

bool TPageSetupDlg::WholeDocument() const
{
    return DlgItem<TOWLComboBox>(IDC_APPLY_TO).ItemIndex() == WholeDocumentEntry;
}

bool TPageSetupDlg::Propose(TPageStruct layout)
{
    const bool fits = FitPageToPrinter(m_sheet, layout);
    if (fits)
        m_layout = layout;
    for (TGrPanelSubDlg* page : m_pages)
        page->ShowValues();
    DlgItem(IDC_SETUP_PREVIEW).Invalidate();
    return fits;
}

void TPageSetupDlg::idOK()
{
    SendMessage(GetFocus(), WM_TAKETYPEDTEXT);
    TGrModalDialog::idOK();
}

void TPageSetupDlg::idSetDefault()
{
    SendMessage(GetFocus(), WM_TAKETYPEDTEXT);
    m_layout.SaveToIni(m_section);
    if (m_section == EditorLayoutSection)
        LoadDefaultPageLayout();
}

void TPageSetupDlg::idRestoreDefault()
{
    if (const std::optional<TPageStruct> stored = StoredPageLayout(m_section, m_sheet))
        Propose(*stored);
}

} // namespace qor::shell
