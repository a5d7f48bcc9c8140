#include "lib/window/messages/MessageText.h"

#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"
#include "platform/gui/drawing/Fonts.h"

#include <algorithm>

namespace qor::window {

using namespace gui;

namespace {

constexpr int GrowthSteps = 10;
constexpr int SecondsPerMinute = 60;

bool IsBreak(char c)
{
    return c == '\r' || c == '\n';
}

int HeightInWholeLines(HDC dc, int height)
{
    const TEXTMETRIC metrics = GetTextMetrics(dc);
    const int line = std::max(metrics.Height + metrics.ExternalLeading, 1);
    const int whole = height / line * line;
    return whole + metrics.Height <= height ? whole + metrics.Height : whole;
}

std::string TwoDigits(int number)
{
    return core::PadLeftChar(core::IntToString(number), '0', 2);
}

} // namespace

std::string NormalizeLineBreaks(std::string_view text, bool captionMode)
{
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (!IsBreak(text[i])) {
            result += text[i];
            continue;
        }
        if (i + 1 < text.size() && IsBreak(text[i + 1]) && text[i + 1] != text[i])
            ++i;
        if (i + 1 < text.size())
            result += captionMode ? " " : "\r\n";
    }
    return result;
}

TTextBoxLimits TTextBoxLimits::ForScreen(TSize screen)
{
    return {{screen.Width / 6, screen.Height / 10}, {2 * screen.Width / 3, 2 * screen.Height / 5}};
}

TMeasuredText MeasureMessageText(HDC dc, std::string_view text, int requestedWidth, const TTextBoxLimits& limits)
{
    const auto [smallest, largest] = limits;
    const int preferredWidth = smallest.Width + (largest.Width - smallest.Width) * 3 / 4;
    const TSize step{std::max((largest.Width - preferredWidth) / GrowthSteps, 1),
                     (largest.Height - smallest.Height) / GrowthSteps};
    const int keptWidth = std::clamp(requestedWidth, smallest.Width, largest.Width);

    const int firstStep = (std::max(keptWidth - preferredWidth, 0) + step.Width - 1) / step.Width;
    TSize limit{preferredWidth + firstStep * step.Width, smallest.Height + firstStep * step.Height};
    if (keptWidth == largest.Width || limit.Width > largest.Width)
        limit = largest;

    TSize wrapped;
    for (; limit.Width <= largest.Width; limit = {limit.Width + step.Width, limit.Height + step.Height}) {
        wrapped = DrawText(dc, text.empty() ? " " : text, {0, 0, limit.Width, 0},
                           DT_CALCRECT | DT_WORDBREAK | DT_NOPREFIX | DT_EDITCONTROL);
        if (wrapped.Height < limit.Height)
            return {{std::max(keptWidth, wrapped.Width), wrapped.Height}, wrapped};
    }
    return {{largest.Width, HeightInWholeLines(dc, largest.Height)}, wrapped};
}

std::string TimeLeftText(int seconds)
{
    return "Time left: " + TwoDigits(seconds / SecondsPerMinute) + ':' + TwoDigits(seconds % SecondsPerMinute);
}

} // namespace qor::window
