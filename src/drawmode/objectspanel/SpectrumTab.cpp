#include "drawmode/objectspanel/SpectrumTab.h"

#include "controls/pickers/PenCombos.h"
#include "graphics/units/Units.h"
#include "lib/core/Numbers.h"

namespace qor::drawmode {

using namespace controls;
using namespace graphics;

namespace {

constexpr double QuarterPointsPerUnit = 4.0 * 72 / LogicalResolution;

int ScaledWidth(int width, double factor)
{
    return width == MixedMarker ? width : core::TrueRound(width * factor);
}

} // namespace

TLineControls::TLineControls(gui::TControl* page, int firstId)
    : m_style(gui::Make<TPenStyleCombo>(page, firstId, true)),
      m_width(gui::Make<TPenWidthCombo>(page, firstId + 1, true)), m_colour(gui::Make<TColorButton>(page, firstId + 2))
{
    m_colour.AllowMixed();
}

void TLineControls::Show(const TGrPenInfo& pen)
{
    m_style.SetStyle(pen.Style);
    m_width.SetWidth(ScaledWidth(pen.Width, QuarterPointsPerUnit));
    m_width.GetWidth(m_shownWidth);
    m_colour.SetColor(pen.Color);
    UpdateVisibility();
}

void TLineControls::Read(TGrPenInfo& pen)
{
    m_style.GetStyle(pen.Style);
    if (int width = 0; m_width.GetWidth(width) && std::exchange(m_shownWidth, width) != width)
        pen.Width = ScaledWidth(width, 1 / QuarterPointsPerUnit);
    pen.Color = m_colour.GetColor();
}

void TLineControls::UpdateVisibility()
{
    TLineStyle style = TLineStyle::Mixed;
    m_style.GetStyle(style);
    m_style.SetVisible(Offered);
    m_width.SetVisible(Offered && style != TLineStyle::None);
    m_colour.SetVisible(Offered && style != TLineStyle::None);
}

} // namespace qor::drawmode
