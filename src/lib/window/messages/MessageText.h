#pragma once

// The text of a message dialog: its line breaks and the box that it needs.

#include "platform/gui/Types.h"

#include <string>
#include <string_view>

namespace qor::window {

/// Makes each break a blank in a caption and CR LF in a text, and drops one at the very end.
std::string NormalizeLineBreaks(std::string_view text, bool captionMode);

struct TTextBoxLimits
{
    TSize Smallest;
    TSize Largest;

    static TTextBoxLimits ForScreen(TSize screen);
};

struct TMeasuredText
{
    TSize Box;
    TSize Text; ///< higher than the box when the text has to scroll
};

/// Wraps the text in the context's font, in a box that grows wider and higher together until the text fits.
TMeasuredText MeasureMessageText(gui::HDC dc, std::string_view text, int requestedWidth, const TTextBoxLimits& limits);

/// "Time left: 01:05" for 65 seconds.
std::string TimeLeftText(int seconds);

} // namespace qor::window
