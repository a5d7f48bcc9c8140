#include "platform/system/Errors.h"

#include <cstring>

namespace qor::system {
namespace {

thread_local int lastError = 0;

} // namespace

int GetLastError()
{
    return lastError;
}

void SetLastError(int code)
{
    lastError = code;
}

std::string SystemErrorText(int code)
{
    const char* text = strerrordesc_np(code);
    return text ? text : "Unknown error " + std::to_string(code);
}

} // namespace qor::system
