#pragma once

#include "graphics/ports/StyleRecords.h"
#include "spectra/oned/PlotUnits.h"

#include <vector>

namespace qor::graphics {
class TGraphPort;
}

// Marks over and behind the curves of a spectrum. Their positions are in plot units.
namespace qor::spectra {

struct TFilledRegion
{
    float From = 0;
    float To = 0;
};

/// Shaded bands over ranges of the horizontal axis.
struct TFilledRegionList
{
    std::vector<TFilledRegion> Regions;
    gui::COLORREF Colour = graphics::WhiteColor;

    static TFilledRegionList CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
    void Draw(graphics::TGraphPort& port, const TRRect& plot) const;
};

/// Hangs below its tip.
struct TGrTriangle
{
    TRPoint Tip;

    static TGrTriangle CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

struct TGrTriangles
{
    std::vector<TGrTriangle> Marks;
    gui::COLORREF Colour = graphics::BlackColor;

    static TGrTriangles CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
    void Draw(graphics::TGraphPort& port, const TRRect& plot) const;
};

/// The full width of a peak at half its height.
struct TGraphFWHH
{
    std::uint16_t Flags = 1;
    float CentreX = 0;
    /// Its top is the peak's tip and its bottom the baseline.
    TRRect Span;
    float HalfY = 0;

    static TGraphFWHH CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
    void Draw(graphics::TGraphPort& port, const TRRect& plot) const;
};

struct TGraphFWHHList
{
    std::vector<TGraphFWHH> Marks;
    std::uint16_t Flags = 1;

    static TGraphFWHHList CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
    /// Sets those of the marks too.
    void SetFlags(std::uint16_t flags);
    /// Uses the port's pen.
    void Draw(graphics::TGraphPort& port, const TRRect& plot) const;
};

} // namespace qor::spectra
