#include "drawmode/text/TextGeometry.h"

#include <limits>
#include <numeric>

namespace qor::drawmode {

using namespace graphics;

namespace {

struct TPlacedLine
{
    TFormatLine* Line = nullptr;
    TLineSpan Span;
};

/// The first line that passes the test, or else the last. The test also gets where the line's paragraph ends.
template <typename Test>
TPlacedLine FindLine(const TFormatText& text, Test test)
{
    TPlacedLine placed;
    int paragraphBottom = 0;
    for (const auto& paragraph : text) {
        int y = paragraphBottom + (paragraph->IsPlain() ? 0 : paragraph->Info().SpaceBefore);
        paragraphBottom += paragraph->Height();
        for (const auto& line : *paragraph) {
            const int top = std::exchange(y, y + line->SpacedHeight());
            placed = {line.get(), {top, y - line->MaxDescent(), y}};
            if (test(placed, paragraphBottom))
                return placed;
        }
    }
    return placed;
}

TTextPos PositionInLine(TFormatLine& line, int x)
{
    TTextPos position{line.Paragraph, &line};
    int left = line.Indent();
    for (const auto& run : line) {
        position.Run = run.get();
        position.Offset = 0;
        for (const int width : run->GetGlyphs().Widths) {
            if (x < left + width / 2)
                return position;
            left += width;
            ++position.Offset;
        }
    }
    return position;
}

} // namespace

TLineSpan SpanOfLine(const TFormatText& text, const TFormatLine* line, int linesAfter)
{
    bool reached = false;
    const auto isWanted = [&](const TPlacedLine& placed, int) {
        reached |= placed.Line == line;
        return reached && linesAfter-- <= 0;
    };
    return FindLine(text, isWanted).Span;
}

int XOfPosition(const TTextPos& position)
{
    int x = position.Line->Indent();
    for (const auto& run : *position.Line) {
        const TGlyphs glyphs = run->GetGlyphs();
        if (run.get() == position.Run) {
            const int before = std::clamp(position.Offset, 0, static_cast<int>(glyphs.Widths.size()));
            return std::accumulate(glyphs.Widths.begin(), glyphs.Widths.begin() + before, x);
        }
        x += glyphs.Width;
    }
    return position.Line->Indent();
}

TTextPos PositionAtPoint(const TFormatText& text, int x, int y)
{
    bool found = false;
    const auto holdsPoint = [&](const TPlacedLine& placed, int paragraphBottom) {
        found = y < (placed.Line->Paragraph->IsLast(placed.Line) ? paragraphBottom : placed.Span.Bottom);
        return found;
    };
    TFormatLine& line = *FindLine(text, holdsPoint).Line;
    return PositionInLine(line, found ? x : std::numeric_limits<int>::max());
}

} // namespace qor::drawmode
