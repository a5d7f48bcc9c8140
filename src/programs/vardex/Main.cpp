#include "automation/Application.h"
#include "hostlink/Manager.h"
#include "hostlink/Startup.h"
#include "lib/core/Startup.h"
#include "shell/startup/Program.h"
#include "shell/startup/VardexClassFactory.h"

#include <cstdlib>

int main()
{
    using namespace qor;

    core::QorSysStartup();
    const hostlink::THostLink link;
    if (!link)
        return EXIT_FAILURE;

    shell::SetUpProgramIdentity();
    if (!link->RegisterProgram())
        return EXIT_SUCCESS;

    shell::StartUpEditor();
    const auto application = window::CreateApplication<shell::TMyApp>(link->GetFullTitle());
    automation::StartServer();
    shell::RegisterEmbeddingClassObject();
    application->Run();
    shell::RevokeEmbeddingClassObject();
    shell::ShutDownEditor();
    return application->Status == 0 ? EXIT_SUCCESS : EXIT_FAILURE;
}
