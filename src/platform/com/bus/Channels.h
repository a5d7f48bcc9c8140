#pragma once

#include "platform/com/Unknown.h"

#include <QDBusMessage>

namespace qor::com {

/// One reference to an object of another process.
class TRemoteChannel : public TChannel
{
public:
    TRemoteChannel(QString owner, QString path) : m_owner(std::move(owner)), m_path(std::move(path)) {}
    ~TRemoteChannel() override;

    TVariantArray Call(const TInterfaceInfo& interface, const TMethodInfo& method,
                       const TVariantArray& inputs) override;
    bool Supports(const TInterfaceInfo& interface) const;

    /// Gets the receiver a reference of its own, and answers the object's path.
    QString HandOn(const QString& receiver) const;

private:
    QDBusMessage UnknownCall(const QString& method) const;

    QString m_owner;
    QString m_path;
};

/// Turns calls into signals of an object.
class TEventChannel : public TChannel
{
public:
    explicit TEventChannel(const IUnknown& source) : m_source(source) {}

    TVariantArray Call(const TInterfaceInfo& interface, const TMethodInfo& method,
                       const TVariantArray& inputs) override;

private:
    const IUnknown& m_source;
};

} // namespace qor::com
