#include "platform/com/bus/Channels.h"

#include "platform/com/bus/Bus.h"
#include "platform/com/bus/Wire.h"

namespace qor::com {

TRemoteChannel::~TRemoteChannel()
{
    if (TBus* bus = TBus::Existing())
        bus->Connection().send(UnknownCall("Release"));
}

TVariantArray TRemoteChannel::Call(const TInterfaceInfo& interface, const TMethodInfo& method,
                                   const TVariantArray& inputs)
{
    TBus& bus = TBus::Get();
    QDBusMessage call =
        QDBusMessage::createMethodCall(m_owner, m_path, BusName(interface.Name), ToQString(method.Name));
    call.setArguments(Encode(bus, inputs, method.Inputs, m_owner));
    return bus.Call(call);
}

bool TRemoteChannel::Supports(const TInterfaceInfo& interface) const
{
    const TVariantArray answer = TBus::Get().Call(UnknownCall("QueryInterface") << BusName(interface.Name));
    return !answer.empty() && answer.front().As<bool>();
}

QString TRemoteChannel::HandOn(const QString& receiver) const
{
    // The bus keeps the order, so the owner hears of this before anything that the receiver does with the object.
    if (receiver != m_owner)
        TBus::Get().Connection().send(UnknownCall("AddRef") << receiver);
    return m_path;
}

QDBusMessage TRemoteChannel::UnknownCall(const QString& method) const
{
    return QDBusMessage::createMethodCall(m_owner, m_path, UnknownInterface, method);
}

TVariantArray TEventChannel::Call(const TInterfaceInfo& interface, const TMethodInfo& method,
                                  const TVariantArray& inputs)
{
    TBus* bus = TBus::Existing();
    const QString path = bus ? bus->Exports().PathOf(m_source) : QString();
    if (!path.isEmpty()) {
        QDBusMessage signal = QDBusMessage::createSignal(path, BusName(interface.Name), ToQString(method.Name));
        signal.setArguments(Encode(*bus, inputs, method.Inputs, {}));
        bus->Connection().send(signal);
    }
    return {};
}

} // namespace qor::com
