#pragma once

#include <csignal>
#include <linux/capability.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

/// Runs a check in a copy of this process.
class TChildProcess
{
public:
    template <typename Check>
    explicit TChildProcess(Check check) : m_id(fork())
    {
        if (m_id == 0)
            _exit(check() ? 0 : 1);
    }

    /// Waits for the end.
    bool Passed() const
    {
        int status = 0;
        return waitpid(m_id, &status, 0) == m_id && status == 0;
    }

private:
    pid_t m_id = 0;
};

/// From now on the process meets a full device once a file has this size.
inline void LimitFileSize(rlim_t bytes)
{
    const rlimit limit{bytes, bytes};
    std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &limit);
}

/// From now on the process meets the rights of files even when the tests are run by root.
inline bool GiveUpPrivileges()
{
    __user_cap_header_struct self{_LINUX_CAPABILITY_VERSION_3, 0};
    __user_cap_data_struct none[_LINUX_CAPABILITY_U32S_3]{};
    return syscall(SYS_capset, &self, none) == 0;
}
