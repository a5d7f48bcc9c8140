#include "platform/com/Activation.h"

#include "platform/com/bus/Bus.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Module.h"
#include "platform/system/Process.h"
#include "platform/system/Registry.h"

#include <QCoreApplication>
#include <QDBusConnectionInterface>
#include <QDeadlineTimer>
#include <QThread>

namespace qor::com {
namespace {

using namespace system;

constexpr int ServerStartMilliseconds = 30000;
constexpr int RetryMilliseconds = 1000;
constexpr int PollMilliseconds = 5;
constexpr std::string_view ServerSubkey = "\\LocalServer32";

std::string ClassKey(const TClassInfo& info)
{
    return "CLSID\\" + std::string(info.Id);
}

void StartServer(TBus& bus, const TClassInfo& info)
{
    std::string program = RegisteredServer(info);
    if (!FileExists(program))
        program = NativeModulePath(info.Server);
    const auto start = [&] { return TProcess::StartDetached({program, "-Embedding"}); };
    TProcess server = start();

    // A server that ends without a fault has made way for another copy. That one may be about to serve, or to end.
    const QDeadlineTimer deadline(ServerStartMilliseconds);
    QDeadlineTimer nextTry(RetryMilliseconds);
    while (!bus.HasOwner(BusName(info.Name))) {
        const bool ended = server.Wait(0);
        if (!server.IsStarted() || (ended && server.ExitCode() != 0) || deadline.hasExpired())
            throw EOleError(CO_E_SERVER_EXEC_FAILURE, "Server execution failed");
        if (ended && nextTry.hasExpired()) {
            server = start();
            nextTry.setRemainingTime(RetryMilliseconds);
        }
        // A starting program of the suite calls the running ones before it serves.
        ServePendingCalls();
        Sleep(PollMilliseconds);
    }
}

} // namespace

std::string RegisteredServer(const TClassInfo& info)
{
    const auto value = TRegistryKey(HKEY_CLASSES_ROOT).Open(ClassKey(info).append(ServerSubkey)).GetValue("");
    const std::string program = value ? value->Data : std::string();
    return program.starts_with('"') ? program.substr(1, program.find('"', 1) - 1) : program;
}

bool RegisterServer(const TClassInfo& info)
{
    const std::string program = GetModuleFileName(nullptr);
    return RegisteredServer(info) == program || TRegistryKey(HKEY_CLASSES_ROOT)
                                                    .Create(ClassKey(info).append(ServerSubkey))
                                                    .SetValue("", TRegistryValue::FromText(program));
}

void UnregisterServer(const TClassInfo& info)
{
    const TRegistryKey classes(HKEY_CLASSES_ROOT);
    classes.DeleteKey(ClassKey(info).append(ServerSubkey));
    classes.DeleteKey(ClassKey(info));
}

bool RegisterClassObject(const TClassInfo& info, TClassFactory factory)
{
    TBus& bus = TBus::Get();
    bus.Server().Factories[ClassPath(info.Name)] = std::move(factory);
    return bus.Connection().registerService(BusName(info.Name));
}

void RevokeClassObject(const TClassInfo& info)
{
    if (TBus* bus = TBus::Existing(); bus && bus->Server().Factories.erase(ClassPath(info.Name)) != 0)
        bus->Connection().unregisterService(BusName(info.Name));
}

TRef<IUnknown> CoCreateInstance(const TClassInfo& info)
{
    TBus& bus = TBus::Get();
    const auto& factories = bus.Server().Factories;
    if (const auto own = factories.find(ClassPath(info.Name)); own != factories.end())
        return own->second();

    if (!bus.HasOwner(BusName(info.Name)))
        StartServer(bus, info);
    const QDBusMessage request =
        QDBusMessage::createMethodCall(BusName(info.Name), ClassPath(info.Name), FactoryInterface, "CreateInstance");
    const TVariantArray answer = bus.Call(request);
    return (answer.empty() ? TVariant() : answer.front()).As<TRef<IUnknown>>();
}

void CoDisconnectObject(const IUnknown& object)
{
    if (TBus* bus = TBus::Existing())
        bus->Exports().Disconnect(object);
}

void SetLastReleaseHandler(std::function<void()> handler)
{
    TBus::Get().Exports().OnEmptied = std::move(handler);
}

bool HasClients()
{
    TBus* bus = TBus::Existing();
    return bus && !bus->Exports().IsEmpty();
}

void ServePendingCalls()
{
    if (TBus* bus = TBus::Existing(); bus && bus->Server().thread() == QThread::currentThread())
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
}

bool IsBusConnected()
{
    TBus* bus = TBus::Existing();
    return bus && bus->Connection().isConnected();
}

void CoUninitialize()
{
    if (TBus* bus = TBus::Existing())
        bus->Close();
}

} // namespace qor::com
