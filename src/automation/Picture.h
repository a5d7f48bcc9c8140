#pragma once

#include "automation/Interfaces.h"
#include "automation/Places.h"

namespace qor::automation {

TRef<IQorPicture> WrapPicture(const TPageRef& page);

} // namespace qor::automation
