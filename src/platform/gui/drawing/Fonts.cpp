#include "platform/gui/drawing/Fonts.h"

#include "platform/gui/Screen.h"
#include "platform/gui/drawing/Context.h"
#include "platform/gui/drawing/ObjectTable.h"
#include "platform/gui/drawing/QtDrawing.h"
#include "platform/gui/drawing/Typeface.h"
#include "platform/system/CodePages.h"

#include <QFontDatabase>

#include <algorithm>

namespace qor::gui {
namespace {

/// Measuring waits until the font is first used, so that making one needs no font system.
struct TFontEntry
{
    LOGFONT Record;
    std::shared_ptr<const TDeviceFont> Font;
};

struct TFonts : TObjectTable<HFONT, TFontEntry>
{
    TFonts() : TObjectTable({TFontEntry{}}) {}
};

auto& Fonts()
{
    return Immortal<TFonts>();
}

TFontEntry& EntryOf(HFONT font)
{
    TFontEntry* entry = Fonts().Find(font);
    return entry ? *entry : *Fonts().Find(SYSTEM_FONT);
}

/// Ports make and delete the same few fonts all the time.
std::shared_ptr<const TDeviceFont> Realise(const LOGFONT& record)
{
    constexpr std::size_t RecentCount = 32;
    auto& recent = Immortal<std::vector<std::shared_ptr<const TDeviceFont>>>();
    const auto found = std::ranges::find_if(recent, [&](const auto& font) { return font->Record == record; });
    if (found != recent.end())
        return *found;
    if (recent.size() == RecentCount)
        recent.pop_back();
    return *recent.insert(recent.begin(), std::make_shared<TDeviceFont>(record));
}

} // namespace

std::shared_ptr<const TDeviceFont> FindFont(HFONT font)
{
    TFontEntry& entry = EntryOf(font);
    if (!entry.Font)
        entry.Font = Realise(entry.Record);
    return entry.Font;
}

HFONT CreateFontIndirect(const LOGFONT& font)
{
    TFontEntry entry{font};
    entry.Record.FaceName = font.FaceName.substr(0, MaxFaceLength);
    return Fonts().Add(std::move(entry));
}

LOGFONT GetObject(HFONT font)
{
    return EntryOf(font).Record;
}

void DeleteObject(HFONT font)
{
    Fonts().Remove(font);
}

QFont ToQFont(HFONT handle)
{
    const auto font = FindFont(handle);
    QFont result = font->Face.Request;
    result.setPixelSize(std::max(1, qRound(font->Em)));
    result.setUnderline(font->Record.Underline);
    result.setStrikeOut(font->Record.StrikeOut);
    return result;
}

std::vector<std::string> EnumFontFamilies()
{
    EnsureToolkit();
    std::vector<std::string> names{"Arial", "Courier New", "Symbol", "Times New Roman"};
    for (const QString& family : QFontDatabase::families(QFontDatabase::Latin)) {
        // Qt adds the foundry in brackets to a family that is installed twice.
        const std::string name = family.section(" [", 0, 0).toStdString();
        const std::string face = system::FromUtf8(name);
        if (face.size() <= MaxFaceLength && system::ToUtf8(face) == name && QFontDatabase::isSmoothlyScalable(family))
            names.push_back(face);
    }
    std::ranges::stable_sort(names, {}, system::FoldCase);
    names.erase(std::unique(names.begin(), names.end(), system::SameText), names.end());
    return names;
}

TEXTMETRIC GetTextMetrics(HDC dc)
{
    TContext* context = FindContext(dc);
    return context ? context->Font().Metrics : TEXTMETRIC{};
}

std::optional<OUTLINETEXTMETRIC> GetOutlineTextMetrics(HDC dc)
{
    TContext* context = FindContext(dc);
    if (!context || context->Font().Face.IsInterface)
        return {};
    const TDeviceFont& font = context->Font();
    const TTypeface& face = font.Face;
    const auto scaled = [&](double ems) { return ToCoordinate(ems * font.Em); };
    return OUTLINETEXTMETRIC{
        .TextMetrics = font.Metrics,
        .Ascent = font.Metrics.Ascent,
        .Descent = -font.Metrics.Descent,
        .CapHeight = scaled(face.CapHeight),
        .FontBox = {scaled(face.Box.left()), scaled(face.Box.bottom()), scaled(face.Box.right()),
                    scaled(face.Box.top())},
        .UnderscoreSize = scaled(face.LineThickness),
        .UnderscorePosition = -scaled(face.UnderlineDepth),
        .StrikeoutSize = scaled(face.LineThickness),
        .StrikeoutPosition = scaled(face.StrikeOutHeight),
    };
}

TCharWidths GetCharWidths(HDC dc)
{
    TContext* context = FindContext(dc);
    return context ? context->Font().Widths : TCharWidths{};
}

TSize GetTextExtent(HDC dc, std::string_view text)
{
    TContext* context = FindContext(dc);
    return context ? TSize{context->Font().TextWidth(text), context->Font().Metrics.Height} : TSize{};
}

TSize GetTextExtent(HFONT handle, std::string_view text)
{
    const auto font = FindFont(handle);
    return {font->TextWidth(text), font->Metrics.Height};
}

void TextOut(HDC dc, TPoint at, std::string_view text, std::span<const int> advances)
{
    TContext* context = FindContext(dc);
    if (context && !text.empty())
        context->Text(at, text, advances.size() >= text.size() ? advances.first(text.size()) : advances.first(0));
}

} // namespace qor::gui
