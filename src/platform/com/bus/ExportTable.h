#pragma once

#include "platform/com/Unknown.h"

#include <QDBusConnection>
#include <QDBusServiceWatcher>

#include <functional>
#include <map>
#include <mutex>

namespace qor::com {

/// The objects that other connections hold, with a count for each holder. A path is never used twice.
class TExportTable
{
public:
    explicit TExportTable(const QDBusConnection& connection);

    /// Gives the client one more reference, and answers the object's path.
    QString AddReference(const TRef<IUnknown>& object, const QString& client);
    void Release(const QString& path, const QString& client);
    void Disconnect(const IUnknown& object);
    void Clear();

    /// Throws EOleError for a stale or forged path.
    TRef<IUnknown> ObjectAt(const QString& path) const;
    /// Empty when nobody holds the object.
    QString PathOf(const IUnknown& object) const;
    bool IsEmpty() const;

    std::function<void()> OnEmptied;

private:
    struct TEntry
    {
        TRef<IUnknown> Object;
        std::map<QString, int> References;
    };

    void Watch(const QString& client);
    void DropClient(const QString& client);
    /// Frees the objects among these that nobody holds any more.
    void Sweep(const std::vector<QString>& paths);

    QDBusConnection m_connection;
    QDBusServiceWatcher m_watcher;
    mutable std::mutex m_mutex;
    std::map<QString, TEntry> m_entries;
    std::map<const IUnknown*, QString> m_paths;
    std::uint64_t m_lastNumber = 0;
};

} // namespace qor::com
