#include "installer/Launcher.h"
#include "lib/core/Paths.h"
#include "lib/core/Startup.h"
#include "platform/system/Module.h"

int main(int argc, char** argv)
{
    using namespace qor;
    core::QorSysStartup();
    return installer::RunLauncher(core::ExtractDir(system::GetModuleFileName({})), {argv + 1, argv + argc});
}
