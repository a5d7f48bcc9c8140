#include "exchange/ports/ExportPorts.h"

#include "graphics/bitmaps/Dib.h"
#include "graphics/geometry/Numbers.h"
#include "graphics/units/Units.h"

#include <algorithm>

namespace qor::exchange {

using namespace graphics;
using namespace gui;

void TExternPort::ApplyBrush()
{
    if (Brush.Changed)
        RealiseBrush(Brush.GetLogBrush(), TGradientFamily::Logical);
}

TBaseExportPort::TBaseExportPort(core::TBaseStream& stream)
    : TExternPort(LogicalResolution), m_stream(stream), m_context(CreateCompatibleDC())
{
    constexpr int Reach = 31767;
    TDCPort::AttachDC(m_context.Get());
    ClipBox = {0, 0, Reach, Reach};
}

TBaseExportPort::~TBaseExportPort()
{
    TDCPort::DetachDC();
}

TMetafilePort::TMetafilePort(int resolution) : TExternPort(resolution)
{
    Kind |= PortKindMetafile;
}

TMetafilePort::~TMetafilePort()
{
    TMetafilePort::DetachDC();
}

void TMetafilePort::Begin(TSize size)
{
    DetachDC();
    Metafile.Reset();
    m_size = size;
    const HDC recorder = CreateMetaFile();
    SetMapping(recorder, {.Mode = MM_ANISOTROPIC, .WindowExt = size});
    AttachDC(recorder);
    ClipBox = TRect::At({}, size);
}

void TMetafilePort::DetachDC()
{
    const HDC recorder = DC;
    TExternPort::DetachDC();
    if (recorder)
        Metafile.Reset(CloseMetaFile(recorder));
}

std::optional<METAFILEPICT> TMetafilePort::MakeMetafilePict() const
{
    constexpr float LongestSide = 300; // millimetres
    if (!Metafile)
        return std::nullopt;
    const auto millimetres = [this](int length) { return std::max(ToMillimetres(IntToReal(length)), 1.0F); };
    const float width = millimetres(m_size.Width);
    const float height = millimetres(m_size.Height);
    const float scale = 100 * std::min(LongestSide / std::max(width, height), 1.0F);
    return METAFILEPICT{MM_ANISOTROPIC, RoundReal(width * scale), RoundReal(height * scale), Metafile.Get()};
}

TBitPort::TBitPort(TDib& bitmap, const TRect& area, int pictureResolution)
    : TExternPort(pictureResolution), m_bitmap(bitmap), m_area(area),
      m_pixels(CreateBitmap({bitmap.Width(), bitmap.Height()})), m_context(CreateCompatibleDC()),
      m_palette(bitmap.CreatePalette())
{
    if (!m_pixels)
        Fail();
    SelectObject(m_context.Get(), m_pixels.Get());
}

TBitPort::~TBitPort()
{
    TDCPort::DetachDC();
}

void TBitPort::Prepare()
{
    AttachDC(m_context.Get());
    SetMapping(DC, {MM_ANISOTROPIC, m_area.TopLeft(), m_area.Size(), {}, {m_bitmap.Width(), m_bitmap.Height()}});
    ClipBox = m_area;
    SelectPalette(m_palette.Get());
    Pen.Changed = Brush.Changed = Font.Changed = true;
}

void TBitPort::DetachDC()
{
    const bool drewOnBitmap = DC == m_context.Get();
    TExternPort::DetachDC();
    if (drewOnBitmap)
        GetDIBits(m_pixels.Get(), m_bitmap.Header(), m_bitmap.Colors(), m_bitmap.Bits());
}

COLORREF TBitPort::Nearest(COLORREF colour) const
{
    return m_palette ? PALETTEINDEX(GetNearestPaletteIndex(m_palette.Get(), colour)) : colour;
}

void TBitPort::ApplyPen()
{
    if (!Pen.Changed)
        return;
    LOGPEN pen = Pen.GetLogPen();
    pen.Color = Nearest(pen.Color);
    RealisePen(pen);
}

void TBitPort::ApplyBrush()
{
    if (!Brush.Changed)
        return;
    LOGBRUSH brush = Brush.GetLogBrush();
    if (Brush.Info.Kind == TBrushKind::Solid)
        brush.Color = Nearest(brush.Color);
    RealiseBrush(brush, TGradientFamily::Logical);
}

void TBitPort::ApplyTextColor()
{
    if (DC && std::exchange(TextColor, Font.Info.Color) != Font.Info.Color)
        SetTextColor(DC, Nearest(TextColor));
}

} // namespace qor::exchange
