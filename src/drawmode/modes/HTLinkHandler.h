#pragma once

#include "drawmode/modes/SelectModeHandler.h"

namespace qor::drawmode {

/// A select tool whose double click edits the object's hyperlink.
class THTLinkHandler final : public TSelectModeHandler
{
public:
    using TSelectModeHandler::TSelectModeHandler;

    void DoubleClick(TPoint point, int keys) override;
};

} // namespace qor::drawmode
