#include "platform/com/bus/ExportTable.h"

#include "platform/com/bus/Names.h"

#include <QDBusConnectionInterface>

namespace qor::com {

TExportTable::TExportTable(const QDBusConnection& connection) : m_connection(connection)
{
    m_watcher.setConnection(connection);
    m_watcher.setWatchMode(QDBusServiceWatcher::WatchForUnregistration);
    QObject::connect(&m_watcher, &QDBusServiceWatcher::serviceUnregistered,
                     [this](const QString& client) { DropClient(client); });
}

QString TExportTable::AddReference(const TRef<IUnknown>& object, const QString& client)
{
    const std::lock_guard lock(m_mutex);
    QString& path = m_paths[object.get()];
    if (path.isEmpty())
        path = ObjectPath(m_connection.baseService(), ++m_lastNumber);
    TEntry& entry = m_entries[path];
    entry.Object = object;
    if (++entry.References[client] == 1)
        QMetaObject::invokeMethod(
            &m_watcher, [this, client] { Watch(client); }, Qt::QueuedConnection);
    return path;
}

void TExportTable::Watch(const QString& client)
{
    if (m_watcher.watchedServices().contains(client))
        return;
    m_watcher.addWatchedService(client);
    // It may have gone before the watch began.
    if (!m_connection.interface()->isServiceRegistered(client).value())
        DropClient(client);
}

void TExportTable::Release(const QString& path, const QString& client)
{
    {
        const std::lock_guard lock(m_mutex);
        const auto entry = m_entries.find(path);
        if (entry != m_entries.end() && --entry->second.References[client] <= 0)
            entry->second.References.erase(client);
    }
    Sweep({path});
}

void TExportTable::Disconnect(const IUnknown& object)
{
    const QString path = PathOf(object);
    {
        const std::lock_guard lock(m_mutex);
        if (const auto entry = m_entries.find(path); entry != m_entries.end())
            entry->second.References.clear();
    }
    Sweep({path});
}

void TExportTable::DropClient(const QString& client)
{
    m_watcher.removeWatchedService(client);
    std::vector<QString> paths;
    {
        const std::lock_guard lock(m_mutex);
        for (auto& [path, entry] : m_entries)
            if (entry.References.erase(client) != 0)
                paths.push_back(path);
    }
    Sweep(paths);
}

void TExportTable::Sweep(const std::vector<QString>& paths)
{
    // A destructor may call out, so the objects end outside the lock.
    std::vector<TRef<IUnknown>> unheld;
    {
        const std::lock_guard lock(m_mutex);
        for (const QString& path : paths) {
            const auto entry = m_entries.find(path);
            if (entry == m_entries.end() || !entry->second.References.empty())
                continue;
            m_paths.erase(entry->second.Object.get());
            unheld.push_back(std::move(entry->second.Object));
            m_entries.erase(entry);
        }
    }
    if (unheld.empty())
        return;
    unheld.clear();
    if (OnEmptied && IsEmpty())
        OnEmptied();
}

void TExportTable::Clear()
{
    OnEmptied = nullptr;
    std::map<QString, TEntry> ending;
    const std::lock_guard lock(m_mutex);
    ending.swap(m_entries);
    m_paths.clear();
}

TRef<IUnknown> TExportTable::ObjectAt(const QString& path) const
{
    const std::lock_guard lock(m_mutex);
    const auto entry = m_entries.find(path);
    if (entry == m_entries.end())
        throw EOleError(RPC_E_DISCONNECTED, "There is no object " + path.toStdString());
    return entry->second.Object;
}

QString TExportTable::PathOf(const IUnknown& object) const
{
    const std::lock_guard lock(m_mutex);
    const auto found = m_paths.find(&object);
    return found == m_paths.end() ? QString() : found->second;
}

bool TExportTable::IsEmpty() const
{
    const std::lock_guard lock(m_mutex);
    return m_entries.empty();
}

} // namespace qor::com
