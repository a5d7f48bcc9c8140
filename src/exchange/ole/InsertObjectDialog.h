#pragma once

#include "exchange/ole/OleContainer.h"

namespace qor::exchange {

/// Offers every insertable class but the program's own. Nothing when the user cancels.
std::optional<TCreateInfo> RunInsertObjectDialog();

} // namespace qor::exchange
