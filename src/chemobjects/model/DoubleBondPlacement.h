#pragma once

#include "chemobjects/model/EdBond.h"

namespace qor::chemobjects {

/// Where the second line of a double bond looks best; never `Auto`.
TDoubleBondPosition BestDoubleBondPosition(const TEdBond& bond);

} // namespace qor::chemobjects
