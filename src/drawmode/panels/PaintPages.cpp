#include "drawmode/panels/PaintPages.h"

#include "drawmode/styles/StyleGroup.h"
#include "lib/core/Numbers.h"

namespace qor::drawmode {

using namespace controls;
using namespace graphics;
using namespace gui;

namespace {

constexpr int IdPenStyle = 101, IdPenWidth = 102, IdPenColour = 103;
constexpr int IdFillPreview = 101, IdFillColour = 102;
constexpr int QuarterPointsPerInch = 288;

int ConvertWidth(int width, int fromResolution, int toResolution)
{
    return width == MixedMarker ? width : core::TrueRound(1.0 * width * toResolution / fromResolution);
}

} // namespace

TPenStylePage::TPenStylePage(TControl* panel, TControl* pages, const TRecord& pen, int resolution, bool mixed)
    : TStylePage(panel, pages, mixed ? IDD_MIXED_PEN_PAGE : IDD_PEN_PAGE, pen), m_resolution(resolution),
      m_style(Make<TPenStyleCombo>(this, IdPenStyle, mixed)), m_width(Make<TPenWidthCombo>(this, IdPenWidth, mixed)),
      m_colour(Make<TColorButton>(this, IdPenColour))
{
    m_colour.MixedAllowed = mixed;
}

void TPenStylePage::ShowValues()
{
    m_style.SetStyle(Info.Style);
    m_width.SetWidth(ConvertWidth(Info.Width, m_resolution, QuarterPointsPerInch));
    m_colour.SetColor(Info.Color);
    ShowWhatApplies();
}

void TPenStylePage::ReadValues()
{
    m_style.GetStyle(Info.Style);
    if (int width = 0; m_width.GetWidth(width))
        Info.Width = ConvertWidth(width, QuarterPointsPerInch, m_resolution);
    Info.Color = m_colour.GetColor();
}

void TPenStylePage::SelectionChanged(int id)
{
    if (id == IdPenStyle && m_style.GetStyle(Info.Style))
        ShowWhatApplies();
}

void TPenStylePage::ShowWhatApplies()
{
    for (const int id : {IdPenWidth, IdPenColour})
        ShowField(id, Info.Style != TLineStyle::None);
}

TPenStylePanel::TPenStylePanel(TComponent* owner, int resolution, const TRecord& pen, document::TGraphInterface* host)
    : TOnePagePanel(owner, {TPanelKind::Pen, IDD_STYLE_PANEL, IDS_PEN_PANEL, TOPIC_PEN_PANEL, StylePart::Pen}, pen,
                    host, resolution)
{}

TFillPage::TFillPage(TControl* panel, TControl* pages, const TRecord& brush, const TIds& ids, bool mixed)
    : TStylePage(panel, pages, mixed ? IDD_MIXED_FILL_PAGE : IDD_BRUSH_PAGE, brush), m_colourId(ids.Colour),
      m_kind(Make<TFillStyleControl>(this, ids.Kind, mixed)), m_pattern(Make<TFillStyleBtn>(this, ids.Pattern, mixed)),
      m_shade(Make<TShadeLevelBtn>(this, ids.Shade, mixed))
{}

void TFillPage::ShowValues()
{
    m_kind.SetKind(Info.Kind);
    ShowColour();
    m_pattern.SetBrush(Info);
    m_shade.SetBrush(Info);
    ShowField(m_colourId, Info.Kind != TBrushKind::None);
    ShowField(m_pattern.GetId(), Info.Kind == TBrushKind::Hatched || Info.Kind == TBrushKind::Gradient);
    ShowField(m_shade.GetId(), Info.Kind == TBrushKind::Gradient);
}

void TFillPage::ReadValues()
{
    // The buttons still show the former kind, so they are read first.
    ReadColour();
    m_pattern.StoreBrush(Info);
    m_shade.StoreBrush(Info);
    Info.Kind = m_kind.GetKind();
}

void TFillPage::SelectionChanged(int /*id*/)
{
    SetStyle(GetStyle());
}

TBrushStylePage::TBrushStylePage(TControl* panel, TControl* pages, const TRecord& brush)
    : TFillPage(panel, pages, brush, {.Kind = 104, .Colour = IdFillPreview, .Pattern = 102, .Shade = 103}, false),
      m_colour(Make<TFillPreviewBtn>(this, IdFillPreview, false))
{}

TFillMixStylePage::TFillMixStylePage(TControl* panel, TControl* pages, const TRecord& brush)
    : TFillPage(panel, pages, brush, {.Kind = 101, .Colour = IdFillColour, .Pattern = 103, .Shade = 104}, true),
      m_colour(Make<TColorButton>(this, IdFillColour))
{
    m_colour.AllowMixed();
}

TBrushStylePanel::TBrushStylePanel(TComponent* owner, const TRecord& brush, document::TGraphInterface* host)
    : TOnePagePanel(owner, {TPanelKind::Fill, IDD_STYLE_PANEL, IDS_FILL_PANEL, TOPIC_FILL_PANEL, StylePart::Brush},
                    brush, host)
{}

} // namespace qor::drawmode
