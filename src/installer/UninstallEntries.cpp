#include "installer/UninstallEntries.h"

#include "installer/SetupPackage.h"
#include "lib/core/RegistryValues.h"
#include "platform/system/Process.h"

#include <algorithm>

namespace qor::installer {

using system::HKEY_LOCAL_MACHINE;

namespace {

constexpr std::string_view UninstallKey = R"(Software\Microsoft\Windows\CurrentVersion\Uninstall)";
constexpr std::string_view LogFile = "LogFile";
constexpr std::string_view DisplayName = "DisplayName";
constexpr std::string_view UninstallString = "UninstallString";
constexpr std::string_view OriginalUninstallString = "OriginalUninstallString";
constexpr std::string_view LogFileName = "setup.ilg";

class TUninstallEntry
{
public:
    explicit TUninstallEntry(std::string name)
    {
        std::ranges::replace(name, '\\', '_');
        m_key = std::string(UninstallKey) + '\\' + name;
    }

    static TUninstallEntry OfInstallation(const std::string& logFile)
    {
        return TUninstallEntry("Qor/Vaze Software (" + logFile + ")");
    }

    bool Exists() const { return core::RegKeyExistsAt(HKEY_LOCAL_MACHINE, m_key); }
    void Delete() const { core::RegDeleteKeyTree(HKEY_LOCAL_MACHINE, m_key); }
    void Write(std::string_view name, std::string_view text) const
    {
        core::RegWriteStringAt(HKEY_LOCAL_MACHINE, m_key, name, text);
    }

    std::string Read(std::string_view name) const
    {
        std::string text;
        core::RegReadStringAt(HKEY_LOCAL_MACHINE, m_key, name, text);
        return text;
    }

    /// A value may have been hidden behind a "!".
    std::string ReadEither(std::string_view name) const
    {
        const std::string text = Read(name);
        return text.empty() ? Read("!" + std::string(name)) : text;
    }

private:
    std::string m_key;
};

std::string DefaultUninstallCommand(const TSetupPackage& package)
{
    return system::JoinCommandLine({"RunDll32",
                                    R"(C:\PROGRA~1\COMMON~1\INSTAL~1\ENGINE\6\INTEL3~1\ctor.dll,LaunchSetup)",
                                    package.PathOf("setup.exe"), "uninstall"});
}

} // namespace

bool IsAdministrator()
{
    return !core::RegIsKeyReadOnly(HKEY_LOCAL_MACHINE, UninstallKey);
}

void WriteUninstallEntries(const TSetupPackage& package)
{
    const std::string code = package.ProductCode();
    const TUninstallEntry engine(code);
    if (code.empty() || !engine.Exists())
        return;

    const system::TRegistryBatch allOrNothing;
    const auto own = TUninstallEntry::OfInstallation(engine.Read(LogFile));
    for (const std::string_view name : {LogFile, DisplayName, UninstallString, OriginalUninstallString})
        own.Write(name, engine.Read(name));
    engine.Delete();
}

std::string RewriteUninstallEntries(const TSetupPackage& package)
{
    const std::string code = package.ProductCode();
    if (code.empty())
        return {};

    const system::TRegistryBatch allOrNothing;
    const TUninstallEntry engine(code);
    if (const auto own = TUninstallEntry::OfInstallation(package.PathOf(LogFileName)); own.Exists()) {
        engine.Write(LogFile, own.ReadEither(LogFile));
        engine.Write(DisplayName, own.ReadEither(DisplayName));
        engine.Write(UninstallString, own.ReadEither(OriginalUninstallString));
        own.Delete();
    } else if (engine.Exists()) {
        const std::string original = engine.ReadEither(OriginalUninstallString);
        return original.empty() ? engine.ReadEither(UninstallString) : original;
    } else {
        engine.Write(LogFile, LogFileName);
        engine.Write(UninstallString, DefaultUninstallCommand(package));
    }
    return engine.Read(UninstallString);
}

} // namespace qor::installer
