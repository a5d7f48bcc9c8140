#pragma once

#include "platform/system/Time.h"

#include <memory>
#include <string_view>

namespace qor::system {

/// A lock that the user's processes share by name. The thread that holds it may take it again, through any object of
/// that name, and it comes free when its holder dies.
class TNamedMutex
{
public:
    explicit TNamedMutex(std::string_view name);
    /// Gives back whatever was taken through this object.
    ~TNamedMutex();
    TNamedMutex(const TNamedMutex&) = delete;
    TNamedMutex& operator=(const TNamedMutex&) = delete;

    /// False when the time ran out.
    bool Wait(std::uint32_t milliseconds = INFINITE);
    void Release();

private:
    struct TShared;
    static std::shared_ptr<TShared> SharedState(std::string_view name);

    std::shared_ptr<TShared> m_shared;
    int m_taken = 0;
};

} // namespace qor::system
