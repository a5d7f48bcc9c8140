#include "host/Host.h"

#include "host/BridgeonCom.h"
#include "host/MainWnd.h"
#include "hostlink/Startup.h"
#include "lib/core/CommandLine.h"
#include "lib/core/ErrorBox.h"
#include "lib/window/ScopeExit.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/gui/Application.h"
#include "platform/gui/Screen.h"
#include "platform/system/NamedMutex.h"

namespace qor::host {
namespace {

using hostlink::BridgeonCom;

/// A starting program holds the mutex for a moment, to see whether a host runs.
constexpr std::uint32_t MutexMilliseconds = 250;

void Serve(TBridgeonProperties& properties, bool endWithLastClient)
{
    TBridgeonBase base;
    gui::TApplication& application = gui::Application();
    application.Title = "Qor/Host";
    application.ShowMainForm = false;

    // Requests wait until the message loop runs, so the first client need not wait for the window to be let in.
    std::optional<TBridgeonMainWnd> window;
    const window::TScopeExit leaveBus(com::CoUninitialize);
    if (!com::RegisterClassObject(BridgeonCom,
                                  [&] { return std::make_shared<TBridgeonCom>(base, properties, *window); }))
        return;
    application.SetMainForm(&window.emplace(base, properties));
    if (endWithLastClient)
        com::SetLastReleaseHandler([&] { window->EndWhenUnused(); });
    application.Run();
    com::RevokeClassObject(BridgeonCom);
}

} // namespace

int RunHost(const core::TStringColl& arguments)
{
    if (core::HasSwitch("REGSERVER", arguments))
        return com::RegisterServer(BridgeonCom) ? EXIT_SUCCESS : EXIT_FAILURE;
    if (core::HasSwitch("UNREGSERVER", arguments)) {
        com::UnregisterServer(BridgeonCom);
        return EXIT_SUCCESS;
    }

    system::TNamedMutex instance(hostlink::HostMutexName());
    if (!instance.Wait(MutexMilliseconds))
        return EXIT_SUCCESS;
    com::RegisterServer(BridgeonCom);

    try {
        window::QorMsgBoxStartup();
        TBridgeonProperties properties;
        // A host that an installation has started without a screen must not stay to serve the desktop's programs.
        Serve(properties, core::HasSwitch("AUTOMATION", arguments) || !gui::HasDisplay());
        properties.ApplyRunEntry();
        return EXIT_SUCCESS;
    } catch (const com::EOleError& error) {
        core::ShowErrorText(error.what());
        return EXIT_FAILURE;
    }
}

} // namespace qor::host
