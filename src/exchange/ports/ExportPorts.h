#pragma once

#include "graphics/ports/DCPort.h"
#include "platform/gui/drawing/Metafiles.h"

namespace qor::core {
class TBaseStream;
}

// The ports on which a picture draws itself to leave the program.
namespace qor::exchange {

/// Keeps the resolution that it was given, whatever the device, and lays gradients out in those units.
class TExternPort : public graphics::TDCPort
{
public:
    explicit TExternPort(int resolution) { ResolutionValue = resolution; }

    void UpdateResolution() override {}
    void ApplyBrush() override;
};

/// Base of the ports that write a file format of their own. It measures text as the screen does, clips nothing and
/// shows nothing; a subclass overrides the figures and `OutputText`.
class TBaseExportPort : public TExternPort
{
public:
    explicit TBaseExportPort(core::TBaseStream& stream);
    ~TBaseExportPort() override;

    void SetClipRect(const std::optional<TRect>&) override {}

protected:
    core::TBaseStream& m_stream;

private:
    gui::TOwned<gui::HDC> m_context;
};

/// Records a metafile, from `Begin` to `DetachDC`.
class TMetafilePort : public TExternPort
{
public:
    explicit TMetafilePort(int resolution);
    ~TMetafilePort() override;

    /// The picture lies between (0, 0) and that size.
    void Begin(TSize size);
    void DetachDC() override;

    /// Its extents are hundredths of a millimetre, scaled down to fit 16 bits. The metafile stays the port's.
    std::optional<gui::METAFILEPICT> MakeMetafilePict() const;

    /// The finished recording.
    gui::TOwned<gui::HMETAFILE> Metafile;

private:
    TSize m_size;
};

/// Draws on a bitmap of up to 256 colours, which has its pixels after `DetachDC`.
class TBitPort : public TExternPort
{
public:
    /// `area` fills the bitmap. Throws `EFail` when the bitmap is too large to draw on.
    TBitPort(graphics::TDib& bitmap, const TRect& area, int pictureResolution);
    ~TBitPort() override;

    void Prepare();

    void DetachDC() override;
    void SelectDefaultPalette() override {}
    void ApplyPen() override;
    void ApplyBrush() override;
    void ApplyTextColor() override;

private:
    gui::COLORREF Nearest(gui::COLORREF colour) const;

    graphics::TDib& m_bitmap;
    TRect m_area;
    gui::TOwned<gui::HBITMAP> m_pixels;
    gui::TOwned<gui::HDC> m_context;
    gui::TOwned<gui::HPALETTE> m_palette;
};

} // namespace qor::exchange
