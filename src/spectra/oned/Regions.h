#pragma once

#include "spectra/oned/PlotUnits.h"

#include <string>
#include <vector>

namespace qor::core {
class TBaseStream;
}

namespace qor::graphics {
class TFontStyle;
class TGraphPort;
} // namespace qor::graphics

namespace qor::spectra {

struct TGraphLabelList;

/// A captioned bar over a range of the spectrum.
struct TMarkedRegion
{
    std::string Text;
    // In plot units.
    float From = 0;
    float To = 0;
    float Level = 0;
    bool Above = true;

    // Found by the layout.
    int FromDev = 0;
    int ToDev = 0;
    int LevelDev = 0;
    TRect Box{};
    bool Visible = false;
    /// The caption was brought next to its level.
    bool Moved = false;

    static TMarkedRegion CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
    /// The bar and a visible caption across, the caption's line down.
    TRect Span() const;
};

/// Rows of captions above and below the plot.
struct TCaptionRows
{
    int Top = 1;
    int Bottom = 1;

    friend bool operator==(TCaptionRows, TCaptionRows) = default;
};

class TGrRegionList
{
public:
    /// Narrowest first.
    std::vector<TMarkedRegion> Items;
    bool HasRoom = false;

    static TGrRegionList CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
    /// The sides of the captions are stored apart.
    void ReadSides(core::TBaseStream& stream);
    void WriteSides(core::TBaseStream& stream) const;

    bool AnyAbove() const;
    bool AnyBelow() const;

    // The label list calls these in this order.
    void ReserveStrips(TRRect& rect, const graphics::TFontStyle& font, TCaptionRows rows);
    void Layout(const TRRect& plot, const graphics::TFontStyle& font);
    /// Answers how many rows the captions need.
    TCaptionRows PlaceCaptions(const TGraphLabelList& labels, const graphics::TFontStyle& font);
    void Draw(const TRect& clip, graphics::TGraphPort& port) const;

private:
    void StackCaption(std::size_t index, int gap, TCaptionRows& rows);

    TRect m_area;
};

} // namespace qor::spectra
