#include "spectra/twod/view/SpectrumBitmap.h"

#include "graphics/ports/GraphPort.h"
#include "spectra/twod/model/Sections.h"
#include "spectra/twod/view/Rendering.h"

namespace qor::spectra {

using namespace core;
using namespace graphics;

namespace {

/// A zoomed spectrum can be tens of thousands of pixels wide; beyond this its picture is stretched.
constexpr int LongestSide = 3000;

TD2OneBmpView ReadView(TBaseStream& stream)
{
    TD2OneBmpView view{std::make_shared<TD2ShortIntMatrix>(stream), {}};
    view.Threshold.ReadFrom(stream);
    return view;
}

void WriteView(TBaseStream& stream, const TD2OneBmpView& view)
{
    view.Matrix->WriteTo(stream);
    view.Threshold.WriteTo(stream);
}

/// Moving a rectangle can change its size on the device by a pixel.
bool Serves(const TDib& picture, TSize size)
{
    return std::abs(picture.Width() - size.Width) <= 1 && std::abs(picture.Height() - size.Height) <= 1;
}

} // namespace

void TD2SpectrumBitmap::SetViews(std::vector<TD2OneBmpView> views)
{
    m_views = std::move(views);
    m_picture.reset();
}

void TD2SpectrumBitmap::SetPreferences(const TD2EnvParams& preferences)
{
    if (!preferences.SameAs(m_preferences))
        m_picture.reset();
    m_preferences = preferences;
}

void TD2SpectrumBitmap::ReadFrom(TBaseStream& stream)
{
    std::vector<TD2OneBmpView> views(1);
    SkipSectionHeader(stream);
    if (EnterSection(stream)) {
        SkipSection(stream);
        const int count = stream.ReadLongInt();
        if (count > TD2BmpPalette::MostGrades)
            stream.ReportError(StreamError::Read, count);
        while (std::ssize(views) < count && stream.IsOk())
            views.push_back(ReadView(stream));
    }
    views.front() = ReadView(stream);
    SetViews(std::move(views));
    m_preferences.ReadFrom(stream);
}

void TD2SpectrumBitmap::WriteTo(TBaseStream& stream) const
{
    TD2WriteMarker marker(stream);
    marker.BeginRecord(2);
    stream.WriteLongInt(static_cast<int>(m_views.size()));
    for (const TD2OneBmpView& view : std::span(m_views).subspan(1))
        WriteView(stream, view);
    marker.EndSection();
    WriteView(stream, m_views.front());
    m_preferences.WriteTo(stream);
    marker.EndSection();
}

void TD2SpectrumBitmap::Draw(TGraphPort& port)
{
    std::array corners{m_target.TopLeft(), m_target.BottomRight()};
    port.ToDevicePoints(corners);
    const TRect device{corners[0].X, corners[0].Y, corners[1].X, corners[1].Y};
    if (device.IsEmpty())
        return;
    const TSize size{std::min(device.Width(), LongestSide), std::min(device.Height(), LongestSide)};
    if (!m_picture || !Serves(*m_picture, size))
        m_picture = std::make_shared<TDib>(RenderViews(m_views, m_preferences, size));

    port.UseDeviceUnits();
    port.StretchDib(device, *m_picture, {});
    port.UseLogicalUnits();
}

} // namespace qor::spectra
