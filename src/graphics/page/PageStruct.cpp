#include "graphics/page/PageStruct.h"

#include "graphics/geometry/Numbers.h"
#include "graphics/units/Units.h"
#include "lib/core/IniLists.h"
#include "lib/core/Stream.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <tuple>

namespace qor::graphics {

using namespace core;

namespace {

constexpr std::string_view SettingsSection = "PrnPageInfo";
constexpr float DefaultMarginInches = 0.5F;

/// Stands twice where the older stream form has its page size.
constexpr int NewFormMarker = -1;

int FromTenthsOfMillimetre(int length)
{
    return MillimetresToDevice(LogicalResolution, IntToReal(length) / 10);
}

TRect Transposed(const TRect& margins)
{
    return {margins.Top, margins.Left, margins.Bottom, margins.Right};
}

TSize ReadSize(TBaseStream& stream)
{
    return {stream.ReadInt16(), stream.ReadInt16()};
}

void WriteInt16s(TBaseStream& stream, std::initializer_list<int> values)
{
    for (const int value : values)
        stream.WriteInt16(value);
}

int RoundHalfToEven(float x)
{
    return RealToIntClamped(std::nearbyint(x));
}

/// The page's extent on one axis, when it is usable.
std::optional<int> PosterExtent(int paper, float sheets, int seamLoss, std::int64_t margins)
{
    float extent = IntToReal(paper) * sheets;
    if (sheets > 1)
        extent -= (std::trunc(sheets) - 1) * IntToReal(seamLoss);
    if (extent <= LogicalSpaceSize && RealToIntClamped(extent) > margins)
        return RealToIntClamped(extent);
    return std::nullopt;
}

} // namespace

TPageStruct::TPageStruct(TSize sheet, const TRect& margins, int orientation, float posterX, float posterY)
    : PageWidth(sheet.Width), PageHeight(sheet.Height), Margins(margins), PaperWidth(sheet.Width),
      PaperHeight(sheet.Height), PosterX(posterX), PosterY(posterY)
{
    SetOrientation(orientation);
}

TPageStruct TPageStruct::CreateForPrinter(const TPrinterSheet& printer)
{
    const TSize sheet{FromTenthsOfMillimetre(printer.PaperSize.Width),
                      FromTenthsOfMillimetre(printer.PaperSize.Height)};
    const int margin = InchesToDevice(LogicalResolution, DefaultMarginInches);
    TPageStruct layout(sheet, {margin, margin, margin, margin}, PortraitOrientation);
    // The printer has already turned its paper.
    layout.Orientation = printer.Orientation;
    return layout;
}

TPageStruct TPageStruct::CreateFromIni(std::string_view key)
{
    constexpr int Unread = -MaxCoordinate;
    std::array<int, 9> values{};
    values.fill(Unread);
    ReadIniIntList(SettingsSection, key, values);
    if (std::ranges::count(values, Unread) > 0)
        TPageStruct().Fail();
    const auto [width, height, left, top, right, bottom, orientation, across, down] = values;
    return {{width, height}, {left, top, right, bottom}, orientation, IntToReal(across), IntToReal(down)};
}

void TPageStruct::SaveToIni(std::string_view key) const
{
    TPageStruct portrait = *this;
    portrait.SwapForOrientation();
    const auto [left, top, right, bottom] = portrait.Margins;
    const int across = RoundHalfToEven(portrait.PosterX);
    const int down = RoundHalfToEven(portrait.PosterY);
    const int values[] = {
        portrait.PaperWidth, portrait.PaperHeight, left, top, right, bottom, Orientation, across, down};
    WriteIniIntList(SettingsSection, key, values);
}

TPageStruct TPageStruct::Load(TBaseStream& stream)
{
    TPageStruct layout;
    TSize page = ReadSize(stream);
    TSize paper = page;
    if (page == TSize{NewFormMarker, NewFormMarker}) {
        page = ReadSize(stream);
        paper = ReadSize(stream);
        layout.PosterX = stream.ReadSingle();
        layout.PosterY = stream.ReadSingle();
    }
    layout.PageWidth = page.Width;
    layout.PageHeight = page.Height;
    layout.PaperWidth = paper.Width;
    layout.PaperHeight = paper.Height;
    layout.Margins = {stream.ReadInt16(), stream.ReadInt16(), stream.ReadInt16(), stream.ReadInt16()};
    layout.Orientation = stream.ReadInt16();
    return layout;
}

void TPageStruct::Store(TBaseStream& stream) const
{
    WriteInt16s(stream, {NewFormMarker, NewFormMarker, PageWidth, PageHeight, PaperWidth, PaperHeight});
    stream.WriteSingle(PosterX);
    stream.WriteSingle(PosterY);
    WriteInt16s(stream, {Margins.Left, Margins.Top, Margins.Right, Margins.Bottom, Orientation});
}

std::unique_ptr<TPageStruct> TPageStruct::Clone() const
{
    return std::make_unique<TPageStruct>(*this);
}

bool TPageStruct::operator==(const TPageStruct& other) const
{
    const auto fields = [](const TPageStruct& p) {
        return std::tie(p.PageWidth, p.PageHeight, p.Margins, p.Orientation, p.PaperWidth, p.PaperHeight, p.PosterX,
                        p.PosterY);
    };
    return fields(*this) == fields(other);
}

void TPageStruct::SetOrientation(int orientation)
{
    if (orientation != PortraitOrientation && orientation != LandscapeOrientation)
        return;
    SwapForOrientation();
    Orientation = orientation;
    SwapForOrientation();
}

void TPageStruct::SwapForOrientation()
{
    if (Orientation != LandscapeOrientation)
        return;
    std::swap(PageWidth, PageHeight);
    std::swap(PaperWidth, PaperHeight);
    std::swap(PosterX, PosterY);
    Margins = Transposed(Margins);
}

bool FitPageToPrinter(const TPrinterSheet& printer, TPageStruct& layout)
{
    const TRect lost = printer.Orientation == layout.Orientation ? printer.Margins : Transposed(printer.Margins);
    const auto seam = [](int a, int b) { return FromTenthsOfMillimetre(a) + FromTenthsOfMillimetre(b); };
    const TRect& margins = layout.Margins;
    const auto width = PosterExtent(layout.PaperWidth, layout.PosterX, seam(lost.Left, lost.Right),
                                    std::int64_t{margins.Left} + margins.Right);
    const auto height = PosterExtent(layout.PaperHeight, layout.PosterY, seam(lost.Top, lost.Bottom),
                                     std::int64_t{margins.Top} + margins.Bottom);
    if (!width || !height)
        return false;
    layout.PageWidth = *width;
    layout.PageHeight = *height;
    return true;
}

} // namespace qor::graphics
