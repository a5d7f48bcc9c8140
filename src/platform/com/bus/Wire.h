#pragma once

// Variants to the arguments of messages, and back. An object travels as its path, with one reference for the receiver.

#include "platform/com/Unknown.h"

#include <QDBusMessage>

namespace qor::com {

class TBus;

QVariantList Encode(TBus& bus, const TVariantArray& values, const std::vector<TArgumentInfo>& types,
                    const QString& receiver);
TVariantArray Decode(TBus& bus, const QDBusMessage& message);

} // namespace qor::com
