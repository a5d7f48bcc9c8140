#include "installer/Launcher.h"

#include "installer/SetupPackage.h"
#include "installer/UninstallEntries.h"
#include "lib/core/RegistryValues.h"
#include "lib/core/Strings.h"
#include "platform/gui/CommonDialogs.h"
#include "platform/gui/Messages.h"
#include "platform/gui/desktop/ForeignWindows.h"
#include "platform/system/Errors.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Folders.h"
#include "platform/system/Process.h"

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <ctime>

namespace qor::installer {

using namespace system;

namespace {

constexpr std::uint32_t SettleMilliseconds = 1000;
constexpr std::uint32_t PollMilliseconds = 100;
constexpr std::int64_t RecentSeconds = 60;

/// The engine's kernel is set aside while the engine runs, so that it unpacks the one that belongs to the package.
class TEngineKernel
{
public:
    TEngineKernel()
    {
        std::string commonFiles = JoinPath(DataHome(), "Common Files");
        core::RegReadStringAt(HKEY_CURRENT_USER, R"(SOFTWARE\Microsoft\Windows\CurrentVersion)", "CommonFilesDir",
                              commonFiles);
        const std::string folder = JoinPath(commonFiles, "InstallShield/engine/6/Intel 32");
        m_program = ResolveFileCase(JoinPath(folder, "IKERNEL.EXE"));
        m_aside = ResolveFileCase(JoinPath(folder, "IKERNEL.EX_"));
    }

    const std::string& Program() const { return m_program; }
    bool IsSetAside() const { return FileExists(m_aside); }
    bool SetAside() const { return !FileExists(m_program) || MoveFile(m_program, m_aside); }

    void Restore() const
    {
        if (FileExists(m_program))
            DeleteFile(m_aside);
        else
            MoveFile(m_aside, m_program);
    }

private:
    std::string m_program;
    std::string m_aside;
};

bool HasEngineWindow()
{
    return gui::DesktopHasWindowOfClass("InstallShield_Win");
}

void WaitForEngineWindows()
{
    while (HasEngineWindow())
        Sleep(PollMilliseconds);
}

bool FindRunningProcess(const std::vector<std::string>& programs)
{
    return std::ranges::any_of(EnumProcesses(), [&](const TProcessInfo& process) {
        return process.Id != GetCurrentProcessId() && std::ranges::any_of(programs, [&](const auto& program) {
                   return IsSameFile(program, process.FileName);
               });
    });
}

/// Its exit status, or the reason why it could not be started.
int RunToEnd(const std::vector<std::string>& command)
{
    TProcess process(command);
    if (!process.IsStarted())
        return GetLastError();
    process.Wait();
    return process.ExitCode().value_or(EXIT_FAILURE);
}

bool CheckPackageFiles(const TSetupPackage& package)
{
    return package.IsComplete() ||
           gui::MessageBox({},
                           "Your distributive is probably corrupted. You may encounter problems with the "
                           "installation/uninstallation of the package. Do you want to continue?",
                           "Warning!", gui::MB_YESNO | gui::MB_ICONEXCLAMATION) == gui::IDYES;
}

bool CheckAdminRights()
{
    if (IsAdministrator())
        return true;
    gui::MessageBox({},
                    "To successfully install/uninstall the package, you should have the administrative rights on "
                    "this computer, otherwise the installation may not be properly completed.",
                    "Error!", gui::MB_ICONHAND);
    return false;
}

bool CheckNoSetupRunning(const TSetupPackage& package, const TEngineKernel& kernel)
{
    const std::vector programs{kernel.Program(), package.PathOf("setup.exe"), package.PathOf("overture")};
    if (FindRunningProcess(programs))
        return false;

    // Fresh traces mean that another setup may be about to open its window.
    const auto unpacked = GetFileInfo(package.TempSetupFolder());
    if (kernel.IsSetAside() || (unpacked && std::time(nullptr) - unpacked->WriteTime < RecentSeconds))
        Sleep(SettleMilliseconds);
    return !HasEngineWindow() && !FindRunningProcess(programs);
}

int RunSetupEngine(const TSetupPackage& package, const std::vector<std::string>& arguments)
{
    const TEngineKernel kernel;
    if (!CheckNoSetupRunning(package, kernel) || !kernel.SetAside())
        return EXIT_FAILURE;

    std::vector<std::string> command = BuildSetupSwitches(arguments);
    command.insert(command.begin(), package.PathOf(EngineSetupFile));
    const int status = RunToEnd(command);

    WriteUninstallEntries(package);
    package.DeleteTempSetupFolder();
    kernel.Restore();
    return status;
}

void RunPackageSequence(const TSetupPackage& package)
{
    for (const std::string& folder : package.SequenceFolders()) {
        TProcess process({TSetupPackage(folder).PathOf(EngineSetupFile), "QUICK"});
        if (IsSameFile(folder, package.Folder()))
            return;
        process.Wait();
        WaitForEngineWindows();
    }
}

int RunUninstallCommand(const TSetupPackage& package, const std::vector<std::string>& arguments)
{
    const auto has = [&](std::string_view word) {
        return std::ranges::any_of(arguments, [&](const auto& argument) { return core::EqualNoCase(argument, word); });
    };
    if (TEngineKernel().IsSetAside())
        Sleep(SettleMilliseconds);
    if (has("MULTI")) {
        WaitForEngineWindows();
        RunPackageSequence(package);
    }
    WaitForEngineWindows();

    std::vector<std::string> command = SplitCommandLine(RewriteUninstallEntries(package));
    if (command.empty())
        return ENOENT;
    if (has("QUICK"))
        command.emplace_back("QUICK");
    if (has("MULTI"))
        command.insert(command.end(), {"QUICK", "LAST"});
    return RunToEnd(command);
}

bool IsSwitchLike(std::string_view argument)
{
    const bool isAbsolutePath = argument.starts_with('/') && argument.find('/', 1) != std::string_view::npos;
    return argument.empty() || (argument.find_first_of("/\\-") == 0 && !isAbsolutePath);
}

} // namespace

std::vector<std::string> BuildSetupSwitches(const std::vector<std::string>& arguments)
{
    if (arguments.size() == 1) {
        const std::string responseFile = core::TrimStr(arguments.front());
        if (FileExists(responseFile))
            return {"-s", "-f1" + responseFile};
        if (!IsSwitchLike(responseFile))
            return {"-r", "-f1" + responseFile};
    }
    return arguments;
}

int RunLauncher(const std::string& folder, const std::vector<std::string>& arguments)
{
    const TSetupPackage package(folder);
    if (!CheckPackageFiles(package) || !CheckAdminRights())
        return EXIT_FAILURE;
    return package.IsEngineLess() ? RunUninstallCommand(package, arguments) : RunSetupEngine(package, arguments);
}

} // namespace qor::installer
