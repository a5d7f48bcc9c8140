#include "host/Waiting.h"

#include "platform/gui/Application.h"
#include "platform/gui/MessageQueue.h"
#include "platform/system/Time.h"

namespace qor::host {

bool WaitUntil(std::uint32_t milliseconds, const std::function<bool()>& condition)
{
    // The end of a process, and the answers to our own questions, bring no message.
    constexpr int NapMilliseconds = 20;
    const std::uint32_t start = system::GetTickCount();
    while (!condition()) {
        if (system::GetTickCount() - start > milliseconds || gui::Application().Terminated())
            return false;
        gui::Application().ProcessMessages();
        gui::WaitMessage(NapMilliseconds);
    }
    return true;
}

} // namespace qor::host
