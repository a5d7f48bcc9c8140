#pragma once

#include "automation/Interfaces.h"
#include "automation/Places.h"

namespace qor::automation {

/// Without a text box, the first insertion makes one.
TRef<IQorVardexText> WrapText(const TPageRef& page, TGraphObject* textBox = nullptr);

} // namespace qor::automation
