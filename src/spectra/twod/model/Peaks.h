#pragma once

#include "spectra/twod/model/Collections.h"
#include "spectra/twod/model/Units.h"

#include <optional>

namespace qor::spectra {

inline constexpr std::size_t MaxLabelLength = 250;

/// An outline in data coordinates. One built here is closed: its last point repeats its first.
class TD2RPointCollection : public TD2Collection<TRPoint>
{
public:
    static TD2RPointCollection CreateFromPoints(const TD2PointColl& points);

    void AddOutlinePoint(TRPoint point);
    /// The box around the points; all zero without any.
    TRRect Bounds() const;
};

/// One marked area.
struct TD2SubArea
{
    TD2RPointCollection Outline;

    /// The number of points, then the rounded points.
    std::pair<int, std::vector<std::pair<int, int>>> Key() const;
    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

class TD2Area : public TD2SortedCollection<TD2SubArea>
{
public:
    /// Only stored.
    std::uint8_t Flags = 0;

    void ReadItems(core::TBaseStream& stream) override;
    void WriteTo(core::TBaseStream& stream) const override;
};

struct TD2RealIntInfo
{
    float Value1 = 0;
    float Volume = 0;
    /// The region that was integrated.
    TD2RPointCollection Outline;
};

struct TD2RealPeakInfo
{
    /// Data coordinates.
    float X = 0;
    float Y = 0;
    /// In ppm.
    float F1Position = 0;
    float F2Position = 0;
    float Height = 0;
    std::optional<TD2RealIntInfo> Integral;
};

/// Ordered by X, then Y, both descending. Other tables name a peak by its position here.
class TD2RealPeaksList
{
public:
    /// Drops a peak at the place of another.
    void Add(TD2RealPeakInfo peak);
    const std::vector<TD2RealPeakInfo>& Items() const { return m_items; }

    /// Converts the peaks of the older form, which have integer coordinates.
    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

private:
    std::vector<TD2RealPeakInfo> m_items;
};

/// Which numbers a peak's label shows.
struct TPeakLabelFormat
{
    TSpectralUnit F1Units = TSpectralUnit::Ppm;
    TSpectralUnit F2Units = TSpectralUnit::Ppm;
    bool ShowF1Position = false;
    bool ShowF2Position = false;
    bool ShowHeight = false;
    bool ShowVolume = false;
    /// The two positions change places, and a peak's X runs across the page.
    bool SwapAxes = false;
    float HeightFactor = 1;
    /// From ppm to any other unit.
    float F1Factor = 1;
    float F2Factor = 1;
};

std::string PeakLabelText(const TD2RealPeakInfo& peak, const TPeakLabelFormat& format);

} // namespace qor::spectra
