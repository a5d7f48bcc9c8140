#pragma once

// Internal to the platform layer.

#include "platform/gui/drawing/Fonts.h"

#include <QFont>
#include <QRawFont>

#include <map>
#include <memory>

namespace qor::gui {

/// One weight and slant of a family, with a glyph for each of the 256 characters. Measures are fractions of the em.
class TTypeface
{
public:
    /// Typefaces are loaded once and never freed.
    static const TTypeface& For(const LOGFONT& font);

    explicit TTypeface(const LOGFONT& font);

    const QRawFont& AtSize(double pixels) const;

    QFont Request;
    bool IsInterface = false;
    bool IsSymbol = false;
    std::array<quint32, 256> Glyphs{};
    std::array<double, 256> Advances{};
    double Ascent = 0;
    double Descent = 0;
    double Leading = 0;
    double CapHeight = 0;
    double AverageWidth = 0;
    double LineThickness = 0;
    double UnderlineDepth = 0;
    double StrikeOutHeight = 0;
    QRectF Box; ///< With y pointing up.

private:
    void LoadGlyphs();
    void LoadMetrics();

    QRawFont m_design;
    mutable std::map<int, QRawFont> m_sizes;
};

/// A typeface at a size in logical units.
struct TDeviceFont
{
    explicit TDeviceFont(LOGFONT record);

    int TextWidth(std::string_view text) const;

    LOGFONT Record;
    const TTypeface& Face;
    double Em = 0;
    double Stretch = 1;
    TCharWidths Widths{};
    TEXTMETRIC Metrics;
};

/// The interface font when the handle is unknown.
std::shared_ptr<const TDeviceFont> FindFont(HFONT font);

} // namespace qor::gui
