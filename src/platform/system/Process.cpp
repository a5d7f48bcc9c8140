#include "platform/system/Process.h"

#include "platform/system/File.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Module.h"
#include "platform/system/SystemCall.h"

#include <algorithm>
#include <charconv>
#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <mutex>
#include <spawn.h>
#include <sstream>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>

namespace qor::system {
namespace {

constexpr std::uint32_t PollMilliseconds = 2;
constexpr int KilledBySignal = 128;

std::mutex orphansMutex;
/// Children that nobody waits for; they are collected whenever another one is started or left.
std::vector<pid_t> orphans;

void CollectOrphans(pid_t newOrphan = 0)
{
    const std::lock_guard lock(orphansMutex);
    if (newOrphan != 0)
        orphans.push_back(newOrphan);
    std::erase_if(orphans, [](pid_t id) { return waitpid(id, nullptr, WNOHANG) != 0; });
}

std::string ProgramPath(const std::string& name)
{
    const bool hasFolder = name.find('/') != std::string::npos;
    const std::string native = NativeModulePath(name);
    if (FileExists(native))
        return GetFullPathName(native);
    return hasFolder ? GetFullPathName(name) : name;
}

/// The child's id, or 0.
pid_t Spawn(std::vector<std::string> arguments, const std::string& workingFolder, bool detached = false)
{
    arguments.front() = ProgramPath(arguments.front());
    std::vector<char*> pointers;
    for (std::string& argument : arguments)
        pointers.push_back(argument.data());
    pointers.push_back(nullptr);

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);
    if (!workingFolder.empty())
        posix_spawn_file_actions_addchdir_np(&actions, workingFolder.c_str());
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    if (detached) {
        posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);
        for (const int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
            posix_spawn_file_actions_addopen(&actions, stream, "/dev/null", O_RDWR, 0);
    }
    pid_t id = 0;
    const int error = posix_spawnp(&id, pointers.front(), &actions, &attributes, pointers.data(), environ);
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&actions);
    if (error != 0)
        SetLastError(error);
    return error == 0 ? id : 0;
}

std::string ProcessFile(int id, std::string_view name)
{
    return "/proc/" + std::to_string(id) + "/" + std::string(name);
}

} // namespace

TProcess::TProcess(const std::vector<std::string>& arguments, const std::string& workingFolder)
{
    CollectOrphans();
    if (arguments.empty())
        SetLastError(EINVAL);
    else
        m_id = Spawn(arguments, workingFolder);
}

TProcess TProcess::StartDetached(const std::vector<std::string>& arguments)
{
    CollectOrphans();
    TProcess process;
    if (!arguments.empty())
        process.m_id = Spawn(arguments, {}, true);
    return process;
}

TProcess::~TProcess()
{
    if (IsStarted() && !m_exitCode)
        CollectOrphans(m_id);
}

TProcess::TProcess(TProcess&& other) noexcept
    : m_id(std::exchange(other.m_id, 0)), m_exitCode(std::exchange(other.m_exitCode, {}))
{}

TProcess& TProcess::operator=(TProcess&& other) noexcept
{
    TProcess taken(std::move(other));
    std::swap(m_id, taken.m_id);
    std::swap(m_exitCode, taken.m_exitCode);
    return *this;
}

bool TProcess::Wait(std::uint32_t milliseconds)
{
    const std::uint32_t start = GetTickCount();
    while (IsStarted() && !m_exitCode) {
        int status = 0;
        const pid_t ended =
            Uninterrupted([&] { return waitpid(m_id, &status, milliseconds == INFINITE ? 0 : WNOHANG); });
        if (!Succeeded(ended))
            m_exitCode = -1; // a host that ignores SIGCHLD has thrown the code away
        else if (ended == m_id)
            m_exitCode = WIFEXITED(status) ? WEXITSTATUS(status) : KilledBySignal + WTERMSIG(status);
        else if (GetTickCount() - start >= milliseconds)
            return false;
        else
            Sleep(PollMilliseconds);
    }
    return true;
}

bool TProcess::Terminate()
{
    return IsStarted() && !m_exitCode && Succeeded(kill(m_id, SIGKILL));
}

bool RunProgramAndWait(const std::vector<std::string>& arguments, std::uint32_t milliseconds)
{
    TProcess process(arguments);
    return process.IsStarted() && process.Wait(milliseconds);
}

bool ShellOpen(const std::string& target)
{
    if (target.empty())
        return FailWith(ENOENT);
    const bool isUrl = target.find(':') < target.find('/') && target.front() != '-';
    const bool exists = GetFileInfo(target).has_value();
    if (!exists && !isUrl)
        return false;
    return TProcess({"xdg-open", exists ? GetFullPathName(target) : target}).IsStarted();
}

int GetCurrentProcessId()
{
    return getpid();
}

bool IsProcessRunning(int id)
{
    // The line reads "id (name) state ..."; a program that has ended stays listed until its parent collects it.
    const std::string status = ReadWholeFile(ProcessFile(id, "stat")).value_or("");
    const std::size_t nameEnd = status.rfind(") ");
    return nameEnd != std::string::npos && status[nameEnd + 2] != 'Z' && status[nameEnd + 2] != 'X';
}

bool TerminateProcess(int id)
{
    return id > 0 ? Succeeded(kill(id, SIGTERM)) : FailWith(ESRCH);
}

std::vector<TProcessInfo> EnumProcesses()
{
    std::vector<TProcessInfo> processes;
    for (const TFileInfo& entry : ListDirectory("/proc")) {
        int id = 0;
        if (std::from_chars(entry.Name.data(), entry.Name.data() + entry.Name.size(), id).ec != std::errc())
            continue;
        std::error_code error;
        const auto program = std::filesystem::read_symlink(ProcessFile(id, "exe"), error);
        if (!error)
            processes.push_back({id, program});
    }
    return processes;
}

const std::vector<std::string>& CommandLineArguments()
{
    static const std::vector<std::string> arguments = [] {
        std::vector<std::string> list;
        std::istringstream line(ReadWholeFile("/proc/self/cmdline").value_or(""));
        for (std::string argument; std::getline(line, argument, '\0');)
            list.push_back(argument);
        return list;
    }();
    return arguments;
}

std::vector<std::string> SplitCommandLine(std::string_view line)
{
    std::vector<std::string> arguments;
    bool inArgument = false;
    bool inQuotes = false;
    for (std::size_t i = 0; i < line.size(); ++i) {
        if (!inQuotes && static_cast<unsigned char>(line[i]) <= ' ') {
            inArgument = false;
            continue;
        }
        if (!std::exchange(inArgument, true))
            arguments.emplace_back();
        if (line[i] != '"')
            arguments.back() += line[i];
        else if (inQuotes && line.substr(i).starts_with("\"\""))
            arguments.back() += line[i++];
        else
            inQuotes = !inQuotes;
    }
    return arguments;
}

std::string JoinCommandLine(const std::vector<std::string>& arguments)
{
    const auto needsQuotes = [](unsigned char character) { return character <= ' ' || character == '"'; };
    std::string line;
    for (const std::string& argument : arguments) {
        const std::string_view quote = argument.empty() || std::ranges::any_of(argument, needsQuotes) ? "\"" : "";
        line.append(line.empty() ? "" : " ").append(quote);
        for (const char character : argument)
            line.append(character == '"' ? 2 : 1, character);
        line += quote;
    }
    return line;
}

} // namespace qor::system
