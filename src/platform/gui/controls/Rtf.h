#pragma once

// As much of RTF as a rich edit holds: paragraphs of formatted characters.

#include "platform/gui/RichEdit.h"

namespace qor::gui {

struct TFormattedRun
{
    std::string Text; ///< a line feed ends a paragraph
    TCharFormat Format;
};

std::vector<TFormattedRun> ReadRtf(std::string_view rtf);

/// Every field of the formats must be set.
std::string WriteRtf(const std::vector<TFormattedRun>& runs);

} // namespace qor::gui
