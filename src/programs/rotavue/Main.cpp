#include "hostlink/Manager.h"
#include "hostlink/Startup.h"
#include "lib/core/Startup.h"
#include "viewer3d/Program.h"

#include <cstdlib>

int main()
{
    using namespace qor;

    core::QorSysStartup();
    const hostlink::THostLink link;
    if (!link)
        return EXIT_FAILURE;

    viewer3d::SetUpProgramIdentity();
    if (!link->RegisterProgram())
        return EXIT_SUCCESS;

    viewer3d::StartUpViewer();
    const auto application = window::CreateApplication<viewer3d::TMyApp>(link->GetFullTitle());
    application->Run();
    viewer3d::ShutDownViewer();
    return application->Status == 0 ? EXIT_SUCCESS : EXIT_FAILURE;
}
