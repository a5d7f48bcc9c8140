#include "host/Host.h"
#include "lib/core/CommandLine.h"
#include "lib/core/Startup.h"

int main()
{
    qor::core::QorSysStartup();
    return qor::host::RunHost(qor::core::GetCommandLineArgs());
}
