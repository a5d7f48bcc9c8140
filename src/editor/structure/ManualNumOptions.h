#pragma once

#include "graphics/strings/NumberText.h"

namespace qor::editor {

/// What the manual numbering tool writes at the next atom.
struct TManualNumOptions
{
    static constexpr int MaxNumber = 9999;

    std::string TextBefore;
    std::string TextAfter;
    graphics::TNumberStyle Style = graphics::TNumberStyle::Decimal;
    int Number = 1;

    std::string Text() const { return TextBefore + graphics::FormatNumberText(Number, Style) + TextAfter; }
    /// Stops at `MaxNumber`.
    void Step() { Number += Number < MaxNumber ? 1 : 0; }

    friend bool operator==(const TManualNumOptions&, const TManualNumOptions&) = default;
};

} // namespace qor::editor
