#pragma once

#include "exchange/pdf/PDFFonts.h"

namespace qor::exchange {

/// Writes what is drawn on it as the content stream of one page. Every brush fills with its plain colour.
class TPDFGraphPort : public TBaseExportPort
{
public:
    TPDFGraphPort(core::TBaseStream& stream, const TPDFFontsColl& fonts, int pageHeight);

    void DrawLine(TPoint from, TPoint to) override;
    void DrawPolyline(std::span<const TPoint> points) override;
    void DrawRectangle(const TRect& rect) override;
    void DrawRoundRect(const TRect& rect, int radiusX, int radiusY) override;
    void DrawPolygon(std::span<const TPoint> points) override;
    void DrawEllipse(const TRect& rect) override;
    void DrawArc(const TRect& rect, TPoint start, TPoint end) override;
    void StretchDib(const TRect& rect, const graphics::TDib& dib, gui::HPALETTE palette) override;
    void DrawDibBits(gui::HPALETTE palette, TPoint at, std::span<const std::uint8_t> rows,
                     const gui::BITMAPINFOHEADER& header) override;
    void OutputText(gui::HDC dc, TPoint at, std::string_view text, std::span<const int> advances) override;

private:
    void Write(const std::string& line);
    /// Writes an operation that sets something, unless it is the one last written for it.
    void Set(std::string& last, std::string operation);
    std::string Point(double x, double y) const;
    void UsePen();
    void UseFill(gui::COLORREF colour);
    void WritePath(std::span<const TPoint> points);
    void WriteImage(const TRect& rect, const gui::TDibView& dib);

    double HorizontalScale(std::string_view text);
    void WriteWords(std::string_view text, std::span<const int> advances, double scale);
    void DrawTextLines(const TPDFFontItem& font, TPoint at, int width);
    /// The point that lies so far along the text's line and so far down from it.
    TPoint AlongText(TPoint at, double along, double down) const;

    const TPDFFontsColl& m_fonts;
    int m_pageHeight;
    // As a page starts.
    std::string m_fillColor = "0 0 0 rg";
    std::string m_strokeColor = "0 0 0 RG";
    std::string m_lineWidth;
    std::string m_dashes;
    std::string m_wordSpacing = "0 Tw";
};

/// In the form that the RunLengthDecode filter reads, with its end marker.
std::string EncodeRunLengths(std::string_view bytes);

} // namespace qor::exchange
