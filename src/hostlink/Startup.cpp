#include "hostlink/Startup.h"

#include "hostlink/HostInterfaces.h"
#include "hostlink/Manager.h"
#include "lib/core/CommandLine.h"
#include "lib/core/Exceptions.h"
#include "lib/window/Application.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/system/NamedMutex.h"
#include "platform/system/Process.h"

#include <cstdlib>

namespace qor::hostlink {
namespace {

constexpr std::string_view StartupMutexName = "{6D1CA0E1-0FCD-11D5-B902-00508B01D637}";
constexpr std::uint32_t RegServerMilliseconds = 15000;

bool HostRuns()
{
    return !system::TNamedMutex(HostMutexName()).Wait(0);
}

} // namespace

std::string HostMutexName()
{
    const char* bus = std::getenv("DBUS_SESSION_BUS_ADDRESS");
    return "BRIDGEON.EXE.InstMutex." + std::to_string(std::hash<std::string_view>()(bus ? bus : ""));
}

void HostLinkStartup()
{
    window::DefaultOwnerHook = [](gui::HWND owner) { return QorManager() ? QorManager()->OwnerWindow(owner) : owner; };
    if (com::RegisteredServer(BridgeonCom) == system::NativeModulePath(BridgeonCom.Server))
        return;
    if (system::TNamedMutex starting(StartupMutexName); starting.Wait(0) && !HostRuns())
        RunHostRegServer(BridgeonCom.Server);
}

bool RunHostRegServer(std::string_view fileName)
{
    return system::RunProgramAndWait({system::NativeModulePath(fileName), "/REGSERVER"}, RegServerMilliseconds);
}

THostLink::THostLink()
{
    window::QorMsgBoxStartup();
    HostLinkStartup();
    m_manager = core::TryCreate<TQorManager>(core::GetCommandLineArgs());
}

THostLink::~THostLink()
{
    com::CoUninitialize();
}

} // namespace qor::hostlink
