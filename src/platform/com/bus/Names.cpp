#include "platform/com/bus/Names.h"

#include "platform/system/CodePages.h"

namespace qor::com {
namespace {

const QString ObjectPrefix = QStringLiteral("/com/qorsoft/object/");
const QString ErrorPrefix = QStringLiteral("com.qorsoft.Error.x");
constexpr int Hexadecimal = 16;

} // namespace

QString ToQString(std::string_view utf8)
{
    return QString::fromStdU16String(system::Utf8ToUtf16(utf8));
}

QString BusName(std::string_view name)
{
    return "com.qorsoft." + ToQString(name);
}

QString ClassPath(std::string_view name)
{
    return RootPath + '/' + ToQString(name);
}

QString ObjectPath(const QString& connection, std::uint64_t number)
{
    return ObjectPrefix + connection.mid(1).replace('.', '_') + '/' + QString::number(number);
}

QString ConnectionOfPath(const QString& path)
{
    if (!path.startsWith(ObjectPrefix))
        return {};
    return ':' + path.mid(ObjectPrefix.size()).section('/', 0, 0).replace('_', '.');
}

QDBusMessage ErrorReply(const QDBusMessage& call, const EOleError& error)
{
    return call.createErrorReply(ErrorPrefix + QString::number(error.Code, Hexadecimal).toUpper(),
                                 ToQString(error.what()));
}

EOleError ErrorOfReply(const QDBusMessage& reply)
{
    const QString name = reply.errorName();
    const HRESULT code =
        name.startsWith(ErrorPrefix) ? name.mid(ErrorPrefix.size()).toUInt(nullptr, Hexadecimal) : RPC_E_DISCONNECTED;
    return {code, reply.errorMessage().toStdString()};
}

} // namespace qor::com
