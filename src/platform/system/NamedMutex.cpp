#include "platform/system/NamedMutex.h"

#include "platform/system/FileLock.h"
#include "platform/system/Folders.h"

#include <algorithm>
#include <chrono>
#include <map>
#include <mutex>

namespace qor::system {
namespace {

std::string LockFileName(std::string_view name)
{
    std::string fileName;
    for (const char character : name)
        fileName += character == '/' ? "%2F" : character == '%' ? "%25" : std::string(1, character);
    return fileName + ".lock";
}

} // namespace

/// Threads take turns at `Threads`; the one whose turn it is holds `File` against other processes.
struct TNamedMutex::TShared
{
    std::string Path;
    std::recursive_timed_mutex Threads;
    TFileLock File;
    int Depth = 0;
};

std::shared_ptr<TNamedMutex::TShared> TNamedMutex::SharedState(std::string_view name)
{
    static std::mutex mutex;
    static std::map<std::string, std::shared_ptr<TShared>> states;
    const std::string folder = RuntimeFolder();
    const std::string path = (folder.empty() ? StateFolder() : folder) + LockFileName(name);
    const std::lock_guard lock(mutex);
    auto& state = states[path];
    if (!state) {
        state = std::make_shared<TShared>();
        state->Path = path;
    }
    return state;
}

TNamedMutex::TNamedMutex(std::string_view name) : m_shared(SharedState(name)) {}

TNamedMutex::~TNamedMutex()
{
    while (m_taken > 0)
        Release();
}

bool TNamedMutex::Wait(std::uint32_t milliseconds)
{
    const std::uint32_t start = GetTickCount();
    if (milliseconds == INFINITE)
        m_shared->Threads.lock();
    else if (!m_shared->Threads.try_lock_for(std::chrono::milliseconds(milliseconds)))
        return false;

    if (m_shared->Depth == 0) {
        const std::uint32_t spent = milliseconds == INFINITE ? 0 : std::min(milliseconds, GetTickCount() - start);
        m_shared->File = TFileLock(m_shared->Path, milliseconds - spent);
        if (!m_shared->File) {
            m_shared->Threads.unlock();
            return false;
        }
    }
    ++m_shared->Depth;
    ++m_taken;
    return true;
}

void TNamedMutex::Release()
{
    if (m_taken == 0)
        return;
    --m_taken;
    if (--m_shared->Depth == 0)
        m_shared->File = {};
    m_shared->Threads.unlock();
}

} // namespace qor::system
