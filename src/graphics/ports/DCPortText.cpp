#include "graphics/geometry/Numbers.h"
#include "graphics/geometry/Rects.h"
#include "graphics/ports/DCPort.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>
#include <numeric>

namespace qor::graphics {

using namespace qor::gui;

namespace {

constexpr std::size_t CachedFonts = 4;
constexpr double TenthsOfDegreeInHalfTurn = 1800;

} // namespace

TDCFontStyle::TDCFontStyle(const TPortFont& font)
    : Face(font.Info.Face), Style(font.Info.Style), Height(font.ScaledHeight()), Width(font.Width),
      Escapement(font.Escapement), ScalableOnly(font.ScalableOnly)
{}

bool TDCFontStyle::operator==(const TDCFontStyle& other) const
{
    return (Style | FontPosition) == (other.Style | FontPosition) && Height == other.Height && Width == other.Width &&
           Escapement == other.Escapement && ScalableOnly == other.ScalableOnly && Face == other.Face;
}

void TDCPort::SelectFont()
{
    TDCFontStyle key(Font);
    auto entry = std::find(FontCache.begin(), FontCache.end(), key);
    if (entry == FontCache.end()) {
        key.Handle.Reset(CreateFontIndirect(Font.GetLogFont()));
        entry = FontCache.insert(FontCache.end(), std::move(key));
    }
    CurrentFontStyle = &*entry;
    if (std::exchange(SelectedFontHandle, entry->Handle.Get()) != entry->Handle.Get())
        SelectObject(DC, SelectedFontHandle);
    if (FontCache.size() > CachedFonts)
        FontCache.pop_front();
}

void TDCPort::UpdateEscapement()
{
    const double angle = Font.Escapement / TenthsOfDegreeInHalfTurn * std::numbers::pi;
    EscapementSin = static_cast<float>(std::sin(angle));
    EscapementCos = static_cast<float>(std::cos(angle));
}

void TDCPort::ApplyFont()
{
    if (!Font.Changed)
        return;
    UpdateEscapement();
    if (!DC) {
        CreateInfoDC();
        MeasureFont(InfoDC.Get());
        FreeInfoDC();
        return;
    }
    SelectFont();
    if (!Font.CheckScalable(DC)) {
        Font.SetFace(DefaultFontInfo.Face);
        SelectFont();
    }
    Font.LoadMetrics(DC);
    Font.Changed = false;
}

void TDCPort::ApplyTextColor()
{
    if (DC && std::exchange(TextColor, Font.Info.Color) != Font.Info.Color)
        SetTextColor(DC, TextColor);
}

void TDCPort::MakeTextTransparent()
{
    if (std::exchange(BkMode, TRANSPARENT) != TRANSPARENT)
        SetBkMode(DC, TRANSPARENT);
}

// The device has no kerning and no hinting, so the width table gives what it would measure.
int TDCPort::MeasureText(std::string_view text)
{
    const int width = Font.TextWidth(text);
    return width == std::numeric_limits<int>::max() ? 0 : width;
}

void TDCPort::OutputText(HDC dc, TPoint at, std::string_view text, std::span<const int> advances)
{
    TextOut(dc, at, text, advances);
}

TRect TDCPort::RotateRectBounds(const TRect& rect, TPoint pivot) const
{
    if (Font.Escapement == 0)
        return rect;
    TRect bounds = EmptyBounds;
    for (const TPoint corner : RectToPolygon(rect)) {
        const auto dx = static_cast<float>(corner.X - pivot.X);
        const auto dy = static_cast<float>(corner.Y - pivot.Y);
        ExtendBounds(bounds, pivot + TPoint{RoundReal(dx * EscapementCos + dy * EscapementSin),
                                            RoundReal(dy * EscapementCos - dx * EscapementSin)});
    }
    return bounds;
}

void TDCPort::DrawTextAt(TPoint at, std::string_view text)
{
    const TRect bounds = RotateRectBounds(TRect::At(at, {MeasureText(text), Font.Height()}), at);
    if (text.empty() || !Touch(bounds))
        return;
    MakeTextTransparent();
    if (Rop == R2_XORPEN && CurrentFontStyle)
        XorText(bounds, at, CurrentFontStyle->Handle.Get(), text, Font.Info.Color);
    else
        OutputText(DC, at, text, {});
}

void TDCPort::DrawTextWidths(TPoint at, std::string_view text, std::span<const int> advances)
{
    const TSize size{std::accumulate(advances.begin(), advances.end(), 0), Font.Height()};
    if (text.empty() || !Touch(RotateRectBounds(TRect::At(at, size), at)))
        return;
    MakeTextTransparent();
    OutputText(DC, at, text, advances);
}

void TDCPort::DrawTextInRect(const TRect& rect, std::string_view text, std::uint8_t alignment)
{
    TDCPort::DrawTextAt(AlignInRect(rect, {MeasureText(text), Font.Height()}, alignment), text);
}

void TDCPort::XorText(const TRect& rect, TPoint at, HFONT font, std::string_view text, COLORREF colour)
{
    const TRect pixels = LPtoDP(DC, rect).Inflated(1, 1).Intersected(GetDeviceClipBox(DC));
    const TOwned bitmap{CreateCompatibleBitmap(DC, pixels.Size())};
    if (!bitmap)
        return;
    const TOwned scratch{CreateCompatibleDC(DC)};
    TMapping mapping = GetDeviceKind(DC) == TDeviceKind::Metafile ? TMapping{} : GetMapping(DC);
    mapping.ViewportOrg -= pixels.TopLeft();
    SetMapping(scratch.Get(), mapping);
    SelectObject(scratch.Get(), bitmap.Get());
    SelectObject(scratch.Get(), font);
    SetTextColor(scratch.Get(), colour);
    SetBkMode(scratch.Get(), TRANSPARENT);
    OutputText(scratch.Get(), at, text, {});

    const TSavedDC saved(DC);
    SetMapping(DC, {});
    SetMapping(scratch.Get(), {});
    BitBlt(DC, pixels, scratch.Get(), {}, SRCINVERT);
}

void TDCPort::SetTextPos(TPoint position)
{
    TextX = position.X;
    TextY = position.Y;
}

void TDCPort::WriteText(std::string_view text)
{
    if (Collecting || !DC)
        return TFormTextPort::WriteText(text);
    std::vector<int> advances;
    const int width = Font.GetTextWidths(text, advances);
    TDCPort::DrawTextWidths({TextX, TextY - Font.Ascent()}, text, advances);
    TextX += width;
}

void TDCPort::NewLine()
{
    if (Collecting)
        return TFormTextPort::NewLine();
    TextX = 0;
    TextY += Font.Height();
}

void TDCPort::DrawFormLine(const TParLine& line, TPoint origin)
{
    TPoint baseline = origin + line.Bounds.TopLeft() + TPoint{0, line.Ascent};
    for (const TSubString& run : line.Runs()) {
        Font.SetInfo(run.Font);
        DrawTextWidths({baseline.X, baseline.Y - run.Ascent}, run.Text, run.Advances);
        baseline.X += run.Width;
    }
}

void TDCPort::DrawFormText(TPoint at)
{
    if (Collecting || !DC || FormText.Lines().empty())
        return;
    for (const TParLine* line : FormText.Lines())
        DrawFormLine(*line, at);
    Font.SetInfo(SavedFontInfo);
}

void TDCPort::DrawFormTextInRect(const TRect& rect, std::uint8_t alignment)
{
    const TRect target{rect.Left, rect.Top, rect.Right + 1, rect.Bottom + 1};
    if (Collecting || !DC || FormText.Lines().empty() || !target.Intersects(ClipBox))
        return;
    const TPoint origin = AlignInRect(target, {FormText.Width(), FormText.Height()}, alignment);
    {
        const TSavedDC saved(DC);
        IntersectClipRect(DC, target.Inflated(1, 1));
        for (const TParLine* line : FormText.Lines()) {
            if (line->Bounds.Moved(origin).Inflated(1, 1).Intersects(target))
                DrawFormLine(*line, origin);
        }
    }
    // Restoring the clip also took back the font and the colour, which the port believes to be selected.
    SelectObject(DC, SelectedFontHandle);
    SetTextColor(DC, TextColor);
    SetBkMode(DC, BkMode);
    Font.SetInfo(SavedFontInfo);
}

TPrnPort::TPrnPort(int resolution)
{
    Kind |= PortKindPrinter;
    ResolutionValue = resolution;
}

} // namespace qor::graphics
