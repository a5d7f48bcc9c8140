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
        if (call.arguments().size() != std::ssize(method->Inputs))
            throw EOleError(E_INVALIDARG, name + " takes " + std::to_string(method->Inputs.size()) + " arguments");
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

    const auto answer = [&](const QDBusMessage& reply) {
        if (call.isReplyRequired())
            connection.send(reply);
    };
    try {
        // The results live until the reply is out: the end of a proxy among them releases its object.
        const auto [method, results] = Serve(call);
        answer(call.createReply(Encode(m_bus, results, method.Outputs, call.service())));
    } catch (const EOleError& error) {
        answer(ErrorReply(call, error));
    } catch (const std::exception& error) {
        answer(ErrorReply(call, {E_UNEXPECTED, error.what()}));
    }

    // The call may have changed what the idle work shows.
    gui::PostCall([] {});
    return true;
}

TServer::TOutcome TServer::Serve(const QDBusMessage& call)
{
    if (const auto factory = Factories.find(call.path()); factory != Factories.end())
        return {FindMethod({&FactoryInfo}, call), {factory->second()}};

    // This reference keeps the object alive when its client goes away during the call.
    const TRef<IUnknown> object = m_bus.Exports().ObjectAt(call.path());
    if (UnknownInfo.FindMethod(call.member().toStdString()))
        return ServeUnknown(call, object);
    const TMethodInfo& method = FindMethod(object->Interfaces(), call);
    return {method, method.Invoke(*object, Decode(m_bus, call))};
}

TServer::TOutcome TServer::ServeUnknown(const QDBusMessage& call, const TRef<IUnknown>& object)
{
    const TMethodInfo& method = FindMethod({&UnknownInfo}, call);
    const QString name = call.arguments().value(0).toString();
    const auto isNamed = [&](const TInterfaceInfo* info) { return BusName(info->Name) == name; };
    if (method.Name == "QueryInterface")
        return {method, {TVariant(std::ranges::any_of(object->Interfaces(), isNamed))}};
    if (method.Name == "AddRef")
        m_bus.Exports().AddReference(object, name);
    else
        m_bus.Exports().Release(call.path(), call.service());
    return {method, {}};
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
