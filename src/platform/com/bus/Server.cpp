#include "platform/com/bus/Server.h"

#include "platform/com/bus/Bus.h"
#include "platform/com/bus/Wire.h"
#include "platform/gui/MessageQueue.h"

#include <algorithm>

namespace qor::com {
namespace {

const TInterfaceInfo UnknownInfo{
    "IUnknown",
    "{00000000-0000-0000-C000-000000000046}",
    {{"QueryInterface", {{"name", "s"}}, {{"result", "b"}}}, {"AddRef", {{"client", "s"}}, {}}, {"Release", {}, {}}}};
const TInterfaceInfo FactoryInfo{
    "IClassFactory", "{00000001-0000-0000-C000-000000000046}", {{"CreateInstance", {}, {{"result", "o"}}}}};

/// The interface that the caller names comes first; after it the object's others answer too.
const TMethodInfo& FindMethod(std::vector<const TInterfaceInfo*> interfaces, const QDBusMessage& call)
{
    std::ranges::stable_partition(interfaces, [&](auto* info) { return BusName(info->Name) == call.interface(); });
    const std::string name = call.member().toStdString();
    for (const TInterfaceInfo* interface : interfaces) {
        const TMethodInfo* method = interface->FindMethod(name);
        if (!method)
            continue;
        if (const QString wanted = SignatureOf(method->Inputs); call.signature() != wanted)
            throw EOleError(E_INVALIDARG, name + " takes arguments of the types \"" + wanted.toStdString() + '"');
        return *method;
    }
    throw EOleError(DISP_E_MEMBERNOTFOUND, "There is no method " + name);
}

QString ArgumentsXml(const std::vector<TArgumentInfo>& arguments, const QString& direction)
{
    QString xml;
    for (const TArgumentInfo& argument : arguments)
        xml += QString(R"(      <arg name="%1" type="%2" direction="%3"/>)")
                   .arg(ToQString(argument.Name), ToQString(argument.Signature), direction) +
               '\n';
    return xml;
}

QString InterfaceXml(const TInterfaceInfo& interface, bool events = false)
{
    QString xml = QString("  <interface name=\"%1\">\n    <annotation name=\"com.qorsoft.Id\" value=\"%2\"/>\n")
                      .arg(BusName(interface.Name), ToQString(interface.Id));
    for (const TMethodInfo& method : interface.Methods)
        xml += QString("    <%1 name=\"%2\">\n%3%4    </%1>\n")
                   .arg(events ? "signal" : "method", ToQString(method.Name),
                        ArgumentsXml(method.Inputs, events ? "out" : "in"), ArgumentsXml(method.Outputs, "out"));
    return xml + "  </interface>\n";
}

} // namespace

bool TServer::handleMessage(const QDBusMessage& call, const QDBusConnection& connection)
{
    if (call.interface().startsWith("org.freedesktop.DBus."))
        return false;

    QDBusMessage reply;
    try {
        reply = call.createReply(Serve(call));
    } catch (const EOleError& error) {
        reply = ErrorReply(call, error);
    } catch (const std::exception& error) {
        reply = ErrorReply(call, {E_UNEXPECTED, error.what()});
    }
    if (call.isReplyRequired())
        connection.send(reply);

    // The call may have changed what the idle work shows.
    gui::PostCall([] {});
    return true;
}

QVariantList TServer::Serve(const QDBusMessage& call)
{
    if (const auto factory = Factories.find(call.path()); factory != Factories.end())
        return ServeFactory(call, TClassFactory(factory->second));

    // This reference keeps the object alive when its client goes away during the call.
    const TRef<IUnknown> object = m_bus.Exports().ObjectAt(call.path());
    return UnknownInfo.FindMethod(call.member().toStdString()) ? ServeUnknown(call, object)
                                                               : ServeMethod(call, *object);
}

QVariantList TServer::ServeFactory(const QDBusMessage& call, const TClassFactory& factory)
{
    const TMethodInfo& method = FindMethod({&FactoryInfo}, call);
    return Encode(m_bus, {factory()}, method.Outputs, call.service());
}

QVariantList TServer::ServeUnknown(const QDBusMessage& call, const TRef<IUnknown>& object)
{
    const std::string_view method = FindMethod({&UnknownInfo}, call).Name;
    const QString name = call.arguments().value(0).toString();
    if (method == "QueryInterface")
        return {std::ranges::any_of(object->Interfaces(), [&](auto* info) { return BusName(info->Name) == name; })};
    if (method == "AddRef")
        m_bus.Exports().AddReference(object, name);
    else
        m_bus.Exports().Release(call.path(), call.service());
    return {};
}

QVariantList TServer::ServeMethod(const QDBusMessage& call, IUnknown& object)
{
    const TMethodInfo& method = FindMethod(object.Interfaces(), call);
    return Encode(m_bus, method.Invoke(object, Decode(m_bus, call)), method.Outputs, call.service());
}

QString TServer::introspect(const QString& path) const
{
    if (Factories.contains(path))
        return InterfaceXml(FactoryInfo);

    QString xml;
    if (path == RootPath) {
        for (const auto& factory : Factories)
            xml += QString("  <node name=\"%1\"/>\n").arg(factory.first.section('/', -1));
        return xml;
    }
    try {
        const TRef<IUnknown> object = m_bus.Exports().ObjectAt(path);
        for (const TInterfaceInfo* interface : object->Interfaces())
            xml += InterfaceXml(*interface);
        for (const TInterfaceInfo* events : object->EventInterfaces())
            xml += InterfaceXml(*events, true);
        return xml + InterfaceXml(UnknownInfo);
    } catch (const EOleError&) {
        return {};
    }
}

} // namespace qor::com
