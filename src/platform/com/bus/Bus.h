#pragma once

#include "platform/com/bus/ExportTable.h"
#include "platform/com/bus/Names.h"
#include "platform/com/bus/Server.h"

namespace qor::com {

/// The one connection of the process.
class TBus
{
public:
    TBus();

    /// Connects on first use. Throws EOleError when that fails, and after Close.
    static TBus& Get();
    /// Null before the first use and after Close.
    static TBus* Existing();
    void Close();

    QDBusConnection& Connection() { return m_connection; }
    TExportTable& Exports() { return m_exports; }
    TServer& Server() { return m_server; }

    bool HasOwner(const QString& name) const;

    /// Waits for as long as the other process lives. Throws EOleError.
    TVariantArray Call(const QDBusMessage& call);

private:
    TVariantArray CallAndServe(const QDBusMessage& call);
    TVariantArray ResultsOf(const QDBusMessage& reply);

    QDBusConnection m_connection;
    TExportTable m_exports;
    TServer m_server;
};

} // namespace qor::com
