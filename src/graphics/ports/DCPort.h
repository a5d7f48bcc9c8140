#pragma once

#include "graphics/ports/FillRoutines.h"
#include "graphics/ports/FormTextPort.h"
#include "graphics/ports/LineRoutines.h"

#include <list>

namespace qor::graphics {

/// What tells one device font from another, and the font made for it.
struct TDCFontStyle
{
    explicit TDCFontStyle(const TPortFont& font);

    /// A superscript and a subscript share their font.
    bool operator==(const TDCFontStyle& other) const;

    gui::TOwned<gui::HFONT> Handle;
    std::string Face;
    std::uint16_t Style;
    int Height;
    int Width;
    int Escapement;
    bool ScalableOnly;
};

/// Draws on a device context, between `AttachDC` and `DetachDC`. Detached, it only measures.
class TDCPort : public TFormTextPort
{
public:
    TDCPort();
    ~TDCPort() override;

    TRect GetClipRect() const override { return ClipBox; }

    void DrawLine(TPoint from, TPoint to) override;
    void DrawPolyline(std::span<const TPoint> points) override;
    void DrawRectangle(const TRect& rect) override;
    void DrawRoundRect(const TRect& rect, int radiusX, int radiusY) override;
    void DrawPolygon(std::span<const TPoint> points) override;
    void DrawEllipse(const TRect& rect) override;
    void DrawArc(const TRect& rect, TPoint start, TPoint end) override;

    void DrawTextAt(TPoint at, std::string_view text) override;
    void DrawTextWidths(TPoint at, std::string_view text, std::span<const int> advances) override;
    void DrawTextInRect(const TRect& rect, std::string_view text, std::uint8_t alignment) override;
    void DrawFormText(TPoint at) override;
    void DrawFormTextInRect(const TRect& rect, std::uint8_t alignment) override;
    void WriteText(std::string_view text) override;
    void NewLine() override;
    void SetTextPos(TPoint position) override;
    TPoint GetTextPos() const override { return {TextX, TextY}; }

    void SelectDefaultPalette() override;
    bool IsDirectColor() const override { return !DefaultPalette && PaletteBits != 0; }
    void StretchDib(const TRect& rect, const TDib& dib, gui::HPALETTE palette) override;
    void DrawDibBits(gui::HPALETTE palette, TPoint at, std::span<const std::uint8_t> rows,
                     const gui::BITMAPINFOHEADER& header) override;
    int SetRop(int rop) override;

    void ApplyPen() override;
    void ApplyBrush() override;
    void ApplyFont() override;
    void ApplyTextColor() override;

    virtual void UpdateResolution();
    virtual void CreateInfoDC();
    virtual void FreeInfoDC();
    virtual void AttachDC(gui::HDC dc);
    virtual void DetachDC();
    /// The rectangle includes its edges; none removes the clip.
    virtual void SetClipRect(const std::optional<TRect>& rect);
    /// Fills with the brush, all four edges included.
    virtual void FillRect(const TRect& rect);
    virtual void PlotPixel(TPoint point);
    virtual int MeasureText(std::string_view text);
    /// All text goes out through here. `advances` may be empty.
    virtual void OutputText(gui::HDC dc, TPoint at, std::string_view text, std::span<const int> advances);

    /// Selects the cached device font for `Font`, making it when there is none.
    void SelectFont();
    /// Returns the palette that was selected before.
    gui::HPALETTE SelectPalette(gui::HPALETTE palette);
    /// Draws text so that a second call removes it. `rect` bounds the text, whose line starts at `at`.
    void XorText(const TRect& rect, TPoint at, gui::HFONT font, std::string_view text, COLORREF colour);
    void DrawBitmapInRect(const TRect& rect, gui::HBITMAP bitmap, std::uint8_t alignment);
    void AddChangedRect(const TRect& rect);

    gui::HDC DC;
    gui::TOwned<gui::HDC> InfoDC;
    /// In logical units. Whoever changes the context's mapping reads it again.
    TRect ClipBox;
    int TextX = 0;
    int TextY = 0;
    COLORREF TextColor = BlackColor;
    int BkMode = gui::TRANSPARENT;
    int Rop = gui::R2_COPYPEN;

    /// While this is on, `ChangedRect` gathers the device pixels that are drawn on.
    bool TrackChanges = false;
    TRect ChangedRect;

    TLineRoutine LineRoutine = NoLine;
    TFillRoutine FillRoutine = NoFill;
    /// Neither routine has work of its own, so the device can draw whole figures.
    bool PlainShapes = true;

    /// Oldest first.
    std::list<TDCFontStyle> FontCache;
    const TDCFontStyle* CurrentFontStyle = nullptr;
    gui::HFONT SelectedFontHandle;
    float EscapementSin = 0;
    float EscapementCos = 1;

    gui::HPALETTE SelectedPalette;
    gui::TOwned<gui::HPALETTE> DefaultPalette;
    int PaletteBits = 0;

protected:
    // The steps of `ApplyPen`, `ApplyBrush` and `ApplyFont`, for ports that vary them.
    void RealisePen(const gui::LOGPEN& pen);
    void RealiseBrush(const gui::LOGBRUSH& brush, TGradientFamily family);
    void UpdateEscapement();

    /// Gives another context the port's objects, colours and modes.
    void CopyStateTo(gui::HDC dc) const;

    gui::HPEN SavedPen;
    gui::HBRUSH SavedBrush;
    gui::HFONT SavedFontHandle;

private:
    void UpdatePlainShapes();
    void Release();
    /// False when nothing of the area can be seen; otherwise tracks what can.
    bool Touch(const TRect& area);
    bool BeginStroke(const TRect& bounds);
    bool BeginFigure(const TRect& bounds);
    void FillAndStroke(std::span<const TPoint> points);
    TRect WithFarEdges(const TRect& rect) const;
    TRect RotateRectBounds(const TRect& rect, TPoint pivot) const;
    void MakeTextTransparent();
    void DrawFormLine(const TParLine& line, TPoint origin);

    gui::TOwned<gui::HPEN> m_pen;
    gui::TOwned<gui::HBRUSH> m_brush;
};

/// Draws on a printer at a resolution that does not follow the device's.
class TPrnPort : public TDCPort
{
public:
    explicit TPrnPort(int resolution);

    void UpdateResolution() override {}
};

/// Keeps a port attached for a scope.
class TPortAttachment
{
public:
    TPortAttachment(TDCPort& port, gui::HDC dc) : m_port(port) { port.AttachDC(dc); }
    TPortAttachment(const TPortAttachment&) = delete;
    TPortAttachment& operator=(const TPortAttachment&) = delete;
    ~TPortAttachment() { m_port.DetachDC(); }

private:
    TDCPort& m_port;
};

} // namespace qor::graphics
