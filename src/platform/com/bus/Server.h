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
    struct TOutcome
    {
        const TMethodInfo& Method;
        TVariantArray Results;
    };

    TOutcome Serve(const QDBusMessage& call);
    TOutcome ServeUnknown(const QDBusMessage& call, const TRef<IUnknown>& object);

    TBus& m_bus;
};

} // namespace qor::com
