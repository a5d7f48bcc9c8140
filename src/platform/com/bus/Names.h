#pragma once

// How interfaces, classes, objects and failures are named on the bus.

#include "platform/com/Variant.h"

#include <QDBusMessage>

namespace qor::com {

inline const QString RootPath = QStringLiteral("/com/qorsoft");
inline const QString NullPath = QStringLiteral("/");

/// Every object has QueryInterface(s name) -> b, AddRef(s client) and Release().
inline const QString UnknownInterface = QStringLiteral("com.qorsoft.IUnknown");
inline const QString FactoryInterface = QStringLiteral("com.qorsoft.IClassFactory");

QString ToQString(std::string_view utf8);

/// Of an interface, and of the server of a class.
QString BusName(std::string_view name);
QString ClassPath(std::string_view name);

/// A path names the connection of its object ("/com/qorsoft/object/1_42/7"), so it can be handed on to third parties.
QString ObjectPath(const QString& connection, std::uint64_t number);
/// Empty for a path of another form.
QString ConnectionOfPath(const QString& path);

QDBusMessage ErrorReply(const QDBusMessage& call, const EOleError& error);
EOleError ErrorOfReply(const QDBusMessage& reply);

} // namespace qor::com
