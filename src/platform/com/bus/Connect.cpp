#include "platform/com/bus/Connect.h"

#include "platform/com/Variant.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Folders.h"
#include "platform/system/NamedMutex.h"
#include "platform/system/Process.h"

#include <QDeadlineTimer>
#include <QUrl>

namespace qor::com {
namespace {

using namespace system;

constexpr int StartMilliseconds = 10000;
constexpr int PollMilliseconds = 5;

QString SocketAddress(const QString& path)
{
    return "unix:path=" + QUrl::toPercentEncoding(path, "/", "~");
}

std::optional<QDBusConnection> TryConnect(const QString& address)
{
    const QString name = QStringLiteral("qorcom");
    if (address.isEmpty())
        return {};
    if (QDBusConnection connection = QDBusConnection::connectToBus(address, name); connection.isConnected())
        return connection;
    QDBusConnection::disconnectFromBus(name);
    return {};
}

/// Only the user can enter the folder, and the daemon admits no other user either.
std::optional<QDBusConnection> ConnectToPrivateBus()
{
    const std::string folder = RuntimeFolder();
    TNamedMutex starting("PrivateBus");
    if (folder.empty() || !starting.Wait(StartMilliseconds))
        return {};
    const std::string socket = folder + "bus";
    const QString address = SocketAddress(QString::fromStdString(socket));
    if (auto running = TryConnect(address))
        return running;

    DeleteFile(socket);
    TProcess daemon = TProcess::StartDetached(
        {"dbus-daemon", "--session", "--nofork", "--nopidfile", "--address=" + address.toStdString()});
    const QDeadlineTimer deadline(StartMilliseconds);
    while (daemon.IsStarted() && !daemon.Wait(PollMilliseconds) && !deadline.hasExpired())
        if (auto started = TryConnect(address))
            return started;
    return {};
}

} // namespace

QDBusConnection ConnectToUserBus()
{
    auto connection = TryConnect(qEnvironmentVariable("DBUS_SESSION_BUS_ADDRESS"));
    if (const QString runtime = qEnvironmentVariable("XDG_RUNTIME_DIR"); !connection && !runtime.isEmpty())
        connection = TryConnect(SocketAddress(runtime + "/bus"));
    if (!connection)
        connection = ConnectToPrivateBus();
    if (!connection)
        throw EOleError(E_FAIL, "No message bus is running, and dbus-daemon cannot be started");
    return *connection;
}

} // namespace qor::com
