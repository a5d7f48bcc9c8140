#include "platform/gui/drawing/Context.h"
#include "platform/gui/drawing/Typeface.h"

#include <algorithm>

namespace qor::gui {
namespace {

constexpr std::size_t None = std::string::npos;
constexpr char Ellipsis = '\x85';

struct TLine
{
    std::string Text;
    std::size_t Mnemonic = None;
};

/// Cuts the text at its line breaks and takes out the "&" that marks a mnemonic.
std::vector<TLine> SplitLines(std::string_view text, unsigned format)
{
    std::vector<TLine> lines(1);
    for (std::size_t i = 0; i < text.size(); ++i) {
        if ((text[i] == '\r' || text[i] == '\n') && !(format & DT_SINGLELINE)) {
            i += text.substr(i, 2) == "\r\n" ? 1 : 0;
            lines.emplace_back();
            continue;
        }
        if (text[i] == '&' && !(format & DT_NOPREFIX) && i + 1 < text.size() && text[++i] != '&')
            lines.back().Mnemonic = lines.back().Text.size();
        lines.back().Text += text[i];
    }
    return lines;
}

std::size_t CharactersThatFit(const TDeviceFont& font, std::string_view text, int width)
{
    std::size_t count = 0;
    while (count < text.size() && (width -= font.Widths[static_cast<unsigned char>(text[count])]) >= 0)
        ++count;
    return count;
}

std::size_t BreakPosition(const TDeviceFont& font, std::string_view text, int width, unsigned format)
{
    const std::size_t fit = CharactersThatFit(font, text, width);
    if (fit == text.size())
        return fit;
    if (const std::size_t space = text.rfind(' ', fit); space != None && space > 0)
        return space;
    const std::size_t least = std::max<std::size_t>(fit, 1);
    return format & DT_EDITCONTROL ? least : std::min(text.find(' ', least), text.size());
}

std::vector<TLine> Wrap(const TDeviceFont& font, const std::vector<TLine>& lines, int width, unsigned format)
{
    std::vector<TLine> wrapped;
    for (const TLine& line : lines) {
        std::size_t start = 0;
        do {
            const std::size_t length = BreakPosition(font, std::string_view(line.Text).substr(start), width, format);
            const bool hasMnemonic = line.Mnemonic >= start && line.Mnemonic < start + length;
            wrapped.push_back({line.Text.substr(start, length), hasMnemonic ? line.Mnemonic - start : None});
            start = line.Text.find_first_not_of(' ', start + length);
        } while (start != None);
    }
    return wrapped;
}

void Shorten(const TDeviceFont& font, TLine& line, int width)
{
    if (font.TextWidth(line.Text) <= width)
        return;
    line.Text.resize(CharactersThatFit(font, line.Text, width - font.TextWidth({&Ellipsis, 1})));
    if (line.Mnemonic >= line.Text.size())
        line.Mnemonic = None;
    line.Text += Ellipsis;
}

int Offset(int room, bool centred, bool atEnd)
{
    return centred ? room / 2 : atEnd ? room : 0;
}

void DrawLine(HDC dc, const TDeviceFont& font, const TLine& line, TPoint at)
{
    TextOut(dc, at, line.Text);
    if (line.Mnemonic == None)
        return;
    const std::string_view text = line.Text;
    const TPoint start = at + TPoint{font.TextWidth(text.substr(0, line.Mnemonic)), font.Metrics.Ascent + 1};
    FillRect(dc, TRect::At(start, {font.TextWidth(text.substr(line.Mnemonic, 1)), 1}), GetTextColor(dc));
}

} // namespace

TSize DrawText(HDC dc, std::string_view text, const TRect& rect, unsigned format)
{
    TContext* context = FindContext(dc);
    if (!context)
        return {};
    const TDeviceFont& font = context->Font();
    std::vector<TLine> lines = SplitLines(text, format);
    if ((format & DT_WORDBREAK) && !(format & DT_SINGLELINE))
        lines = Wrap(font, lines, rect.Width(), format);

    TSize size{0, static_cast<int>(lines.size()) * font.Metrics.Height};
    for (TLine& line : lines) {
        if (format & DT_END_ELLIPSIS)
            Shorten(font, line, rect.Width());
        size.Width = std::max(size.Width, font.TextWidth(line.Text));
    }
    if (format & DT_CALCRECT)
        return size;

    const TSavedDC saved(dc);
    SetTextAlign(dc, TA_LEFT | TA_TOP);
    if (!(format & DT_NOCLIP))
        IntersectClipRect(dc, rect);
    int y = rect.Top + Offset(rect.Height() - size.Height, format & DT_VCENTER, format & DT_BOTTOM);
    for (const TLine& line : lines) {
        const int room = rect.Width() - font.TextWidth(line.Text);
        DrawLine(dc, font, line, {rect.Left + Offset(room, format & DT_CENTER, format & DT_RIGHT), y});
        y += font.Metrics.Height;
    }
    return size;
}

} // namespace qor::gui
