#pragma once

#include "graphics/text/TextIterators.h"

// Where things are in a laid-out text, in its own units and from its top left corner.
namespace qor::drawmode {

struct TLineSpan
{
    int Top = 0;
    int Baseline = 0;
    int Bottom = 0;
};

/// For the line `linesAfter` below the given one, or for the last when the text ends before that.
TLineSpan SpanOfLine(const graphics::TFormatText& text, const graphics::TFormatLine* line, int linesAfter = 0);
int XOfPosition(const graphics::TTextPos& position);
/// The gap between characters that is nearest; below the text, its end.
graphics::TTextPos PositionAtPoint(const graphics::TFormatText& text, int x, int y);

} // namespace qor::drawmode
