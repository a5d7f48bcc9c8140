#include "host/Properties.h"

#include "lib/core/Settings.h"
#include "platform/system/DesktopEntry.h"
#include "platform/system/File.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Folders.h"
#include "platform/system/Module.h"

#include <algorithm>

namespace qor::host {

using namespace core;
using namespace system;

namespace {

constexpr std::string_view OptionsKey = "HOST";
constexpr std::string_view RunKey = R"(Software\Microsoft\Windows\CurrentVersion\Run)";
constexpr std::string_view RunValue = "Qor Host";

} // namespace

TBridgeonProperties::TBridgeonProperties()
{
    LoadWithWindows = RegReadBoolDef(OptionsKey, "LoadWithWindows", LoadWithWindows);
    AutoReload = RegReadBoolDef(OptionsKey, "AutoReload", AutoReload);
    TimeoutSeconds =
        std::clamp(RegReadIntDef(OptionsKey, "LaunchTimeout", TimeoutSeconds), MinTimeoutSeconds, MaxTimeoutSeconds);
}

void TBridgeonProperties::Write() const
{
    const TRegistryBatch batch;
    RegWriteBool(OptionsKey, "LoadWithWindows", LoadWithWindows);
    RegWriteBool(OptionsKey, "AutoReload", AutoReload);
    RegWriteInt(OptionsKey, "LaunchTimeout", TimeoutSeconds);
}

void TBridgeonProperties::ApplyRunEntry() const
{
    const std::string folder = ConfigHome() + "autostart/";
    const std::string entry = folder + "qor-host.desktop";
    if (!LoadWithWindows) {
        RegDeleteValueAt(HKEY_CURRENT_USER, RunKey, RunValue);
        DeleteFile(entry);
        return;
    }
    const std::string program = GetModuleFileName(nullptr);
    RegWriteStringAt(HKEY_CURRENT_USER, RunKey, RunValue, program);
    ForceDirectories(folder);
    WriteWholeFile(entry,
                   "[Desktop Entry]\nType=Application\nName=Qor Host\nExec=" + QuoteForDesktopEntry(program) + '\n');
}

} // namespace qor::host
