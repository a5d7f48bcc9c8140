#pragma once

#include <QDBusConnection>

namespace qor::com {

/// The desktop's session bus, or else a private one in the user's runtime folder, which is started when it does not
/// run. Throws EOleError.
QDBusConnection ConnectToUserBus();

} // namespace qor::com
