#include "platform/system/FileLock.h"

#include "platform/system/SystemCall.h"

#include <sys/file.h>

namespace qor::system {
namespace {

constexpr std::uint32_t PollMilliseconds = 2;

bool Lock(int descriptor, std::uint32_t milliseconds)
{
    if (milliseconds == INFINITE)
        return Succeeded(Uninterrupted([&] { return flock(descriptor, LOCK_EX); }));
    const std::uint32_t start = GetTickCount();
    while (!Succeeded(flock(descriptor, LOCK_EX | LOCK_NB))) {
        if (GetLastError() != EWOULDBLOCK || GetTickCount() - start >= milliseconds)
            return false;
        Sleep(PollMilliseconds);
    }
    return true;
}

} // namespace

TFileLock::TFileLock(const std::string& path, std::uint32_t milliseconds)
    : m_file(path, TFileAccess::ReadWrite, TFileCreation::OpenAlways)
{
    if (m_file.IsOpen() && !Lock(m_file.Descriptor(), milliseconds))
        m_file.Close();
}

} // namespace qor::system
