#pragma once

#include "platform/com/Activation.h"

#include <QDBusVirtualObject>

#include <map>

namespace qor::com {

class TBus;

/// Answers the calls to all objects and class factories of the process.
class TServer : public QDBusVirtualObject
{
public:
    explicit TServer(TBus& bus) : m_bus(bus) {}

    bool handleMessage(const QDBusMessage& call, const QDBusConnection& connection) override;
    QString introspect(const QString& path) const override;

    std::map<QString, TClassFactory> Factories; ///< by path

private:
    QVariantList Serve(const QDBusMessage& call);
    QVariantList ServeFactory(const QDBusMessage& call, const TClassFactory& factory);
    QVariantList ServeUnknown(const QDBusMessage& call, const TRef<IUnknown>& object);
    QVariantList ServeMethod(const QDBusMessage& call, IUnknown& object);

    TBus& m_bus;
};

} // namespace qor::com
