#pragma once

#include "platform/system/Time.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace qor::system {

/// A started program. It goes on running when this object is gone.
class TProcess
{
public:
    TProcess() = default;
    /// The first argument names the program: a module of the suite as NativeModulePath takes it, a path, or a command
    /// on PATH. No shell is involved. IsStarted is false, with the cause in GetLastError, when it cannot be run.
    explicit TProcess(const std::vector<std::string>& arguments, const std::string& workingFolder = {});
    ~TProcess();
    TProcess(TProcess&& other) noexcept;
    TProcess& operator=(TProcess&& other) noexcept;

    /// For a server: it gets a session of its own, and neither the terminal nor the pipes of this process.
    static TProcess StartDetached(const std::vector<std::string>& arguments);

    bool IsStarted() const { return m_id != 0; }
    int Id() const { return m_id; }

    /// True once the program has ended.
    bool Wait(std::uint32_t milliseconds = INFINITE);
    /// Known after a successful Wait; 128 plus the signal for a program that was killed.
    std::optional<int> ExitCode() const { return m_exitCode; }
    bool Terminate();

private:
    int m_id = 0;
    std::optional<int> m_exitCode;
};

/// True when the program ended in time; it is left running otherwise.
bool RunProgramAndWait(const std::vector<std::string>& arguments, std::uint32_t milliseconds);

/// Hands a file, folder or URL to the program that the desktop has for it.
bool ShellOpen(const std::string& target);

struct TProcessInfo
{
    int Id = 0;
    std::string FileName; ///< the full path of its program
};

int GetCurrentProcessId();
bool IsProcessRunning(int id);
/// Asks any process of the user to end.
bool TerminateProcess(int id);
/// The user's running processes.
std::vector<TProcessInfo> EnumProcesses();

/// The arguments of this process, the program's own name first.
const std::vector<std::string>& CommandLineArguments();
/// Splits at blanks outside double quotes; inside them, two quotes stand for one.
std::vector<std::string> SplitCommandLine(std::string_view line);
/// The inverse of SplitCommandLine.
std::string JoinCommandLine(const std::vector<std::string>& arguments);

} // namespace qor::system
