#include "platform/com/bus/Bus.h"

#include "platform/com/bus/Connect.h"
#include "platform/com/bus/Wire.h"
#include "platform/gui/Screen.h"

#include <QDBusConnectionInterface>
#include <QDBusPendingCallWatcher>
#include <QEventLoop>
#include <QThread>

#include <atomic>
#include <future>

namespace qor::com {
namespace {

/// A method may show a dialog and wait for the user.
constexpr int NoTimeout = std::numeric_limits<int>::max();

/// Never freed: references may still end among the destructors of statics.
std::atomic<TBus*> instance = nullptr;
std::atomic<bool> closed = false;

} // namespace

TBus::TBus() : m_connection(ConnectToUserBus()), m_exports(m_connection), m_server(*this)
{
    m_connection.registerVirtualObject(RootPath, &m_server, QDBusConnection::SubPath);
}

TBus& TBus::Get()
{
    if (closed)
        throw EOleError(RPC_E_DISCONNECTED, "The program has left the message bus");
    if (!instance) {
        gui::EnsureToolkit();
        instance = std::make_unique<TBus>().release();
        std::atexit([] { closed = true; });
    }
    return *instance;
}

TBus* TBus::Existing()
{
    return closed ? nullptr : instance.load();
}

void TBus::Close()
{
    m_connection.unregisterObject(RootPath, QDBusConnection::UnregisterTree);
    m_server.Factories.clear();
    m_exports.Clear();
    closed = true;
}

bool TBus::HasOwner(const QString& name) const
{
    return m_connection.interface()->isServiceRegistered(name).value();
}

TVariantArray TBus::Call(const QDBusMessage& call)
{
    if (QThread::currentThread() == m_server.thread())
        return CallAndServe(call);
    return ResultsOf(m_connection.call(call, QDBus::Block, NoTimeout));
}

/// The callee may call back before it answers. Input and the message queue wait meanwhile.
TVariantArray TBus::CallAndServe(const QDBusMessage& call)
{
    QDBusPendingCallWatcher pending(m_connection.asyncCall(call, NoTimeout));
    // The reply is read before any later message, which may release an object that it names.
    std::packaged_task<TVariantArray()> readReply([&] { return ResultsOf(pending.reply()); });
    bool isRead = false;
    const auto finish = [&] {
        if (!std::exchange(isRead, true))
            readReply();
    };
    QObject::connect(&pending, &QDBusPendingCallWatcher::finished, finish);
    if (pending.isFinished())
        finish();
    QEventLoop loop;
    while (!isRead)
        loop.processEvents(QEventLoop::ExcludeUserInputEvents | QEventLoop::WaitForMoreEvents);
    return readReply.get_future().get();
}

TVariantArray TBus::ResultsOf(const QDBusMessage& reply)
{
    if (reply.type() != QDBusMessage::ReplyMessage)
        throw ErrorOfReply(reply);
    return Decode(*this, reply);
}

} // namespace qor::com
