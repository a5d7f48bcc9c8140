#include "graphics/objects/FontStyle.h"

#include "graphics/ports/GraphInfoPort.h"
#include "lib/core/Stream.h"

namespace qor::graphics {

TFontStyle::TFontStyle(TGrFontInfo info, int resolution)
    : TGraphStyle(TStyleKind::Font), m_info(std::move(info)), m_resolution(resolution)
{}

TFontStyle::TFontStyle(core::TBaseStream& stream)
    : TGraphStyle(TStyleKind::Font, stream), m_info(ReadFontInfo(stream)), m_resolution(stream.ReadInt16())
{}

const TFontStyle::TMetrics& TFontStyle::Measure() const
{
    TGraphInfoPort port(m_resolution);
    SelectInto(port);
    TPortFont& font = port.Font;
    m_metrics = std::make_shared<TMetrics>(
        TMetrics{font.Height(), font.Ascent(), font.Descent(), font.AverageCharWidth(), font.GetCharWidths()});
    return *m_metrics;
}

int TFontStyle::TextWidth(std::string_view text) const
{
    int width = 0;
    for (const char character : text)
        width += CharWidth(character);
    return width;
}

void TFontStyle::SelectInto(TGraphPort& port) const
{
    port.Font.SetInfo(m_info);
}

void TFontStyle::WriteTo(core::TBaseStream& stream) const
{
    TGraphStyle::WriteTo(stream);
    WriteFontInfo(stream, m_info);
    stream.WriteInt16(m_resolution);
}

std::unique_ptr<TGraphStyle> TFontStyle::Clone() const
{
    return std::make_unique<TFontStyle>(*this);
}

int TFontStyle::Compare(const TGraphStyle& other) const
{
    const int byKind = TGraphStyle::Compare(other);
    return byKind != 0 ? byKind : CompareFontInfo(m_info, static_cast<const TFontStyle&>(other).m_info);
}

void TFontStyle::SetResolution(int resolution)
{
    if (std::exchange(m_resolution, resolution) != resolution)
        m_metrics.reset();
}

} // namespace qor::graphics
