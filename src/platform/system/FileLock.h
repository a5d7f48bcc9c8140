#pragma once

#include "platform/system/File.h"
#include "platform/system/Time.h"

namespace qor::system {

/// An exclusive lock on a file, which is created when missing. It ends with this object or with the process.
class TFileLock
{
public:
    TFileLock() = default;
    explicit TFileLock(const std::string& path, std::uint32_t milliseconds = INFINITE);

    explicit operator bool() const { return m_file.IsOpen(); }

private:
    TFile m_file;
};

} // namespace qor::system
