#pragma once

#include <cstdint>

namespace qor::host {

/// The host's options, read when the object is made.
class TBridgeonProperties
{
public:
    static constexpr int MinTimeoutSeconds = 30, MaxTimeoutSeconds = 300;

    TBridgeonProperties();
    void Write() const;
    /// Makes the desktop start the host at log-in, or not, as LoadWithWindows says.
    void ApplyRunEntry() const;

    /// How long a started program may take to connect, in milliseconds.
    std::uint32_t LaunchTimeout() const { return TimeoutSeconds * 1000; }

    bool LoadWithWindows = false;
    bool AutoReload = true;
    int TimeoutSeconds = 60;
};

} // namespace qor::host
