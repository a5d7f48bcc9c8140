#pragma once

#include "automation/Interfaces.h"
#include "automation/Places.h"

namespace qor::automation {

/// Without a table, an empty one is put on the page.
TRef<IQorVardexTable> WrapTable(const TPageRef& page, TGraphObject* table = nullptr);

} // namespace qor::automation
