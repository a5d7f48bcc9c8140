#include "panels/MarkupFont.h"

#include "platform/gui/drawing/DeviceContext.h"

namespace qor::panels {

using namespace gui;

namespace {

constexpr int SmallPercent = 85;
constexpr int SubscriptDrop = 2, SuperscriptRise = 3;

LOGFONT Smaller(LOGFONT font)
{
    font.Height = font.Height * SmallPercent / 100;
    return font;
}

LOGFONT InSymbolFace(LOGFONT font)
{
    font.FaceName = "Symbol";
    font.CharSet = SYMBOL_CHARSET;
    return font;
}

} // namespace

TMarkupFont::TMarkupFont(const LOGFONT& font)
    : m_normal(CreateFontIndirect(font)), m_small(CreateFontIndirect(Smaller(font))),
      m_symbol(CreateFontIndirect(InSymbolFace(font)))
{}

std::vector<TMarkupFont::TRun> TMarkupFont::Runs(std::string_view text) const
{
    std::vector<TRun> runs{{m_normal.Get()}};
    for (const char c : text) {
        if (c == '_')
            runs.push_back({m_small.Get(), SubscriptDrop});
        else if (c == '^')
            runs.push_back({m_small.Get(), -SuperscriptRise});
        else if (c == '$')
            runs.push_back({m_symbol.Get()});
        else if (c == '}')
            runs.push_back({m_normal.Get()});
        else if (c != '{')
            runs.back().Text += c;
    }
    return runs;
}

int TMarkupFont::Width(std::string_view text) const
{
    int width = 0;
    for (const TRun& run : Runs(text))
        width += GetTextExtent(run.Font, run.Text).Width;
    return width;
}

void TMarkupFont::Draw(HDC dc, const TRect& rect, std::string_view text) const
{
    const TSavedDC saved(dc);
    SetBkMode(dc, TRANSPARENT);
    SetTextAlign(dc, TA_BASELINE);
    SelectObject(dc, m_normal.Get());
    const TEXTMETRIC metrics = GetTextMetrics(dc);
    TPoint pen{rect.Left, rect.Top + (rect.Height() - metrics.Height) / 2 + metrics.Ascent};
    for (const TRun& run : Runs(text)) {
        SelectObject(dc, run.Font);
        TextOut(dc, pen + TPoint{0, run.Drop}, run.Text);
        pen.X += GetTextExtent(dc, run.Text).Width;
    }
}

} // namespace qor::panels
