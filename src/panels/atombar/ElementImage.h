#pragma once

#include "controls/toolbars/ToolImage.h"

namespace qor::molecule {
struct TElement;
}

namespace qor::panels {

/// Small squares round the symbol, each where a label would show the thing itself.
struct TElementMarks
{
    bool Isotope = false;
    bool Radical = false;
    bool ChargeOrValence = false;
};

/// The symbol on a tool button.
controls::TToolImage ElementImage(const molecule::TElement& element, TElementMarks marks = {});

} // namespace qor::panels
