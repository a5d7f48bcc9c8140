#include "platform/system/File.h"

#include "platform/system/SystemCall.h"
#include "platform/system/Time.h"

#include <atomic>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>
#include <unistd.h>
#include <utility>

namespace qor::system {
namespace {

/// The user's umask takes its share of these.
constexpr mode_t NewFileMode = 0666;
constexpr mode_t PermissionBits = 0777;

int AccessFlags(TFileAccess access)
{
    const int flags = access == TFileAccess::Read ? O_RDONLY : access == TFileAccess::Write ? O_WRONLY : O_RDWR;
    return flags | O_CLOEXEC;
}

int OpenDescriptor(const std::string& path, int flags, mode_t mode = NewFileMode)
{
    const int descriptor = Uninterrupted([&] { return open(path.c_str(), flags, mode); });
    return Succeeded(descriptor) ? descriptor : -1;
}

/// Saving through a link replaces the file that it leads to, not the link.
std::filesystem::path FinalTarget(const std::string& path)
{
    constexpr int MostLinks = 40;
    std::error_code error;
    std::filesystem::path target = std::filesystem::absolute(path, error);
    for (int i = 0; i < MostLinks && std::filesystem::is_symlink(target, error); ++i)
        target = target.parent_path() / std::filesystem::read_symlink(target, error);
    return target;
}

std::string NextSiblingName()
{
    static std::atomic<unsigned> counter;
    return ".qor-" + std::to_string(getpid()) + "-" + std::to_string(++counter) + ".tmp";
}

void InheritRights(int descriptor, const struct stat& old)
{
    // Only root may hand a file to another owner, but anyone may keep a group that they belong to.
    [[maybe_unused]] const bool kept =
        fchown(descriptor, old.st_uid, old.st_gid) == 0 || fchown(descriptor, uid_t(-1), old.st_gid) == 0;
    fchmod(descriptor, old.st_mode & PermissionBits);
}

} // namespace

TFile::TFile(const std::string& path, TFileAccess access, TFileCreation creation)
{
    struct stat status = {};
    const bool exists = stat(path.c_str(), &status) == 0;
    const int flags = AccessFlags(access);
    if (path.empty() || (exists && S_ISDIR(status.st_mode)))
        SetLastError(exists ? EISDIR : ENOENT);
    else if (creation == TFileCreation::Replace && (!exists || S_ISREG(status.st_mode)))
        OpenReplacement(path, flags);
    else
        m_descriptor = OpenDescriptor(path, creation == TFileCreation::OpenAlways ? flags | O_CREAT : flags);
}

TFile::~TFile()
{
    Close();
}

TFile::TFile(TFile&& other) noexcept
{
    *this = std::move(other);
}

TFile& TFile::operator=(TFile&& other) noexcept
{
    if (this != &other) {
        Close();
        m_descriptor = std::exchange(other.m_descriptor, -1);
        m_writeError = other.m_writeError;
        m_target = std::exchange(other.m_target, {});
        m_sibling = std::exchange(other.m_sibling, {});
    }
    return *this;
}

void TFile::OpenReplacement(const std::string& path, int flags)
{
    const std::filesystem::path target = FinalTarget(path);
    struct stat old = {};
    const bool exists = Succeeded(stat(target.c_str(), &old));
    if (exists ? !Succeeded(access(target.c_str(), W_OK)) : GetLastError() != ENOENT)
        return;

    std::string sibling;
    do {
        sibling = target.parent_path() / NextSiblingName();
        m_descriptor = OpenDescriptor(sibling, flags | O_CREAT | O_EXCL, exists ? S_IRUSR | S_IWUSR : NewFileMode);
    } while (!IsOpen() && GetLastError() == EEXIST);
    if (!IsOpen())
        return;
    if (exists)
        InheritRights(m_descriptor, old);
    m_target = target;
    m_sibling = sibling;
}

std::size_t TFile::Read(void* buffer, std::size_t count)
{
    std::size_t done = 0;
    while (done < count) {
        const ssize_t got =
            Uninterrupted([&] { return read(m_descriptor, static_cast<char*>(buffer) + done, count - done); });
        if (!Succeeded(got) || got == 0)
            break;
        done += static_cast<std::size_t>(got);
    }
    return done;
}

std::size_t TFile::Write(const void* data, std::size_t count)
{
    std::size_t done = 0;
    while (done < count) {
        const ssize_t put =
            Uninterrupted([&] { return write(m_descriptor, static_cast<const char*>(data) + done, count - done); });
        if (put <= 0) {
            m_writeError = put < 0 ? errno : ENOSPC;
            SetLastError(m_writeError);
            break;
        }
        done += static_cast<std::size_t>(put);
    }
    return done;
}

std::optional<std::string> TFile::ReadToEnd()
{
    constexpr std::size_t Step = 16384;
    if (!IsOpen())
        return std::nullopt;
    std::string bytes;
    for (;;) {
        char buffer[Step];
        const ssize_t got = Uninterrupted([&] { return read(m_descriptor, buffer, Step); });
        if (!Succeeded(got))
            return std::nullopt;
        if (got == 0)
            return bytes;
        bytes.append(buffer, static_cast<std::size_t>(got));
    }
}

bool TFile::Seek(std::int64_t position)
{
    return Succeeded(lseek(m_descriptor, position, SEEK_SET));
}

std::int64_t TFile::Position() const
{
    const off_t position = lseek(m_descriptor, 0, SEEK_CUR);
    return Succeeded(position) ? position : -1;
}

std::int64_t TFile::Size() const
{
    struct stat status = {};
    return Succeeded(fstat(m_descriptor, &status)) ? status.st_size : -1;
}

bool TFile::SetSize(std::int64_t size)
{
    if (Succeeded(Uninterrupted([&] { return ftruncate(m_descriptor, size); })))
        return true;
    m_writeError = GetLastError();
    return false;
}

std::int32_t TFile::DosTime() const
{
    struct stat status = {};
    return Succeeded(fstat(m_descriptor, &status)) ? PackDosTime(LocalTimeOf(status.st_mtime)) : -1;
}

bool TFile::Commit()
{
    if (!IsOpen())
        return false;
    if (m_writeError != 0)
        return FailWith(m_writeError);
    if (m_sibling.empty())
        return true;
    if (!Succeeded(fsync(m_descriptor)) || !Succeeded(std::rename(m_sibling.c_str(), m_target.c_str()))) {
        m_writeError = GetLastError();
        return false;
    }
    m_sibling.clear();
    return true;
}

void TFile::Close()
{
    if (IsOpen())
        close(std::exchange(m_descriptor, -1));
    if (!m_sibling.empty())
        unlink(std::exchange(m_sibling, {}).c_str());
    m_writeError = 0;
}

std::optional<std::string> ReadWholeFile(const std::string& path)
{
    return TFile(path, TFileAccess::Read).ReadToEnd();
}

bool WriteWholeFile(const std::string& path, std::string_view bytes)
{
    TFile file(path, TFileAccess::Write, TFileCreation::Replace);
    return file.IsOpen() && file.Write(bytes) && file.Commit();
}

} // namespace qor::system
