#include "platform/gui/drawing/PainterContext.h"
#include "platform/gui/drawing/Typeface.h"

#include <QGlyphRun>

#include <numeric>

namespace qor::gui {
namespace {

/// Larger letters are drawn by enlarging these.
constexpr double LargestGlyphPixels = 1024;
/// A stretch within this is not worth leaving the glyph cache for.
constexpr double UnnoticedStretch = 0.02;

/// Where each character starts, in logical units. Without advances the letters keep their designed proportions
/// within the measured width, which looks more even than the rounded widths would.
std::vector<double> CharacterStarts(const TDeviceFont& font, std::string_view text, std::span<const int> advances,
                                    double width)
{
    std::vector<double> starts(text.size());
    double x = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        starts[i] = x;
        x += advances.empty() ? font.Face.Advances[static_cast<unsigned char>(text[i])] : advances[i];
    }
    if (advances.empty() && x > 0) {
        for (double& start : starts)
            start *= width / x;
    }
    return starts;
}

/// From the point that `TextOut` is given to the start of the baseline.
QPointF BaselineOffset(int alignment, double width, const TEXTMETRIC& metrics)
{
    const int horizontal = alignment & TA_CENTER;
    const int vertical = alignment & TA_BASELINE;
    const double x = horizontal == TA_CENTER ? -width / 2 : horizontal == TA_RIGHT ? -width : 0;
    const int y = vertical == TA_BASELINE ? 0 : vertical == TA_BOTTOM ? -metrics.Descent : metrics.Ascent;
    return QPointF(x, y);
}

/// `scale` takes logical units to the painter's, whose origin is the start of the baseline.
void DrawGlyphs(QPainter& painter, const TDeviceFont& font, std::string_view text, std::span<const double> starts,
                QPointF scale)
{
    const double em = font.Em * scale.y();
    const double enlargement = std::max(1.0, em / LargestGlyphPixels);
    double stretch = font.Stretch * scale.x() / scale.y();
    if (std::abs(stretch - 1) < UnnoticedStretch)
        stretch = 1;
    painter.scale(stretch * enlargement, enlargement);

    QList<quint32> glyphs;
    QList<QPointF> positions;
    for (std::size_t i = 0; i < text.size(); ++i) {
        glyphs << font.Face.Glyphs[static_cast<unsigned char>(text[i])];
        positions << QPointF(starts[i] * scale.x() / (stretch * enlargement), 0);
    }
    QGlyphRun run;
    run.setRawFont(font.Face.AtSize(em / enlargement));
    run.setGlyphIndexes(glyphs);
    run.setPositions(positions);
    painter.drawGlyphRun({}, run);
}

void DrawRules(QPainter& painter, const TDeviceFont& font, double width, double em, const QColor& colour)
{
    const double thickness = std::max(1.0, std::round(font.Face.LineThickness * em));
    if (font.Record.Underline)
        painter.fillRect(QRectF(0, std::max(1.0, std::round(font.Face.UnderlineDepth * em)), width, thickness), colour);
    if (font.Record.StrikeOut)
        painter.fillRect(QRectF(0, -std::round(font.Face.StrikeOutHeight * em + thickness / 2), width, thickness),
                         colour);
}

} // namespace

void TPainterContext::Text(TPoint at, std::string_view text, std::span<const int> advances)
{
    const TDeviceFont& font = Font();
    const double width =
        advances.empty() ? font.TextWidth(text) : std::accumulate(advances.begin(), advances.end(), 0.0);
    const QPointF scale(std::abs(Scale().x()), std::abs(Scale().y()));
    const QPointF offset = BaselineOffset(State.TextAlign, width, font.Metrics);

    // Scaled lines run through pixel centres, and their labels must stay with them.
    const QPointF anchor = ToDevice(at) + (State.Mapping.Mode == MM_TEXT ? QPointF() : QPointF(0.5, 0.5));
    QTransform baseline = QTransform::fromTranslate(anchor.x(), anchor.y());
    baseline.rotate(-font.Record.Escapement / 10.0).translate(offset.x() * scale.x(), offset.y() * scale.y());

    const QRectF cell(0, -font.Metrics.Ascent * scale.y(), width * scale.x(), font.Metrics.Height * scale.y());
    const double overhang = cell.height() / 2 * std::max(1.0, font.Stretch);
    const QRectF ink = baseline.mapRect(cell.normalized().adjusted(-overhang, -overhang, overhang, overhang));
    // To Qt half a turn is a scaling, not a rotation.
    const bool turned = baseline.type() > QTransform::TxTranslate;
    QPainter* painter = Begin(ink, QPainter::CompositionMode_SourceOver, turned);
    if (!painter)
        return;

    // Glyphs are made at the size of the real pixels, and upright text stands on a whole row of them.
    const QTransform original = painter->transform();
    const double ratio = original.m11();
    QTransform pixels = (baseline * original).scale(1 / ratio, 1 / ratio);
    if (!turned)
        pixels = QTransform::fromTranslate(pixels.dx(), std::round(pixels.dy()));
    painter->setTransform(pixels);

    if (State.BkMode == OPAQUE)
        painter->fillRect(QRectF(cell.topLeft() * ratio, cell.size() * ratio), ToColor(State.BkColor));
    const QColor colour = ToColor(State.TextColor);
    DrawRules(*painter, font, cell.width() * ratio, font.Em * scale.y() * ratio, colour);
    painter->setPen(colour);
    DrawGlyphs(*painter, font, text, CharacterStarts(font, text, advances, width), scale * ratio);
    painter->setTransform(original);
}

} // namespace qor::gui
