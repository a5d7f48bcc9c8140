#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace qor::system {

enum class TFileAccess
{
    Read,
    Write,
    ReadWrite
};

enum class TFileCreation
{
    OpenExisting,
    OpenAlways, ///< creates a missing file
    /// Starts an empty file beside the target, which takes the target's place only at a successful Commit.
    /// A device or pipe is written directly.
    Replace
};

/// An open file. Failures are reported by result, with the cause in GetLastError.
class TFile
{
public:
    TFile() = default;
    /// A folder cannot be opened, and a write-protected file cannot be replaced.
    TFile(const std::string& path, TFileAccess access, TFileCreation creation = TFileCreation::OpenExisting);
    /// Closes; a replacement that was not committed is dropped and the old file stays.
    ~TFile();
    TFile(TFile&& other) noexcept;
    TFile& operator=(TFile&& other) noexcept;

    bool IsOpen() const { return m_descriptor >= 0; }
    int Descriptor() const { return m_descriptor; }

    /// The number of bytes moved: fewer than asked only at the end of the file or after an error.
    std::size_t Read(void* buffer, std::size_t count);
    std::size_t Write(const void* data, std::size_t count);
    bool Write(std::string_view bytes) { return Write(bytes.data(), bytes.size()) == bytes.size(); }
    std::optional<std::string> ReadToEnd();

    bool Seek(std::int64_t position);
    /// -1 on failure.
    std::int64_t Position() const;
    std::int64_t Size() const;
    bool SetSize(std::int64_t size);
    /// The time of the last write in the form of PackDosTime; -1 on failure.
    std::int32_t DosTime() const;

    /// Syncs a replacement and moves it into place; the file stays open under its real name.
    /// False, with the old file untouched, when that or any write before it failed.
    bool Commit();
    void Close();

private:
    void OpenReplacement(const std::string& path, int flags);

    int m_descriptor = -1;
    int m_writeError = 0;
    std::string m_target;
    std::string m_sibling;
};

std::optional<std::string> ReadWholeFile(const std::string& path);

/// Replaces the file with the bytes, or leaves it as it was.
bool WriteWholeFile(const std::string& path, std::string_view bytes);

} // namespace qor::system
