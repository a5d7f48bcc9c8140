#include "lib/core/ErrorBox.h"

#include "lib/core/Exceptions.h"
#include "platform/system/Time.h"

#include <cstdio>

namespace qor::core {
namespace {

constexpr unsigned StyleButtonsMask = 0x0F;
constexpr unsigned StyleOk = 0x00;
constexpr unsigned StyleYesNo = 0x04;
constexpr unsigned StyleStopIcon = 0x10;

constexpr int AnswerOk = 1;
constexpr int AnswerCancel = 2;
constexpr int AnswerNo = 7;

int PrintMessage(std::uint32_t /*owner*/, std::string_view text, std::string_view caption, unsigned style)
{
    std::fputs((std::string(caption) + ": " + std::string(text) + "\n").c_str(), stderr);
    const unsigned buttons = style & StyleButtonsMask;
    if (buttons == StyleOk)
        return AnswerOk;
    return buttons == StyleYesNo ? AnswerNo : AnswerCancel;
}

} // namespace

TMessageBoxProc MessageBoxProc = PrintMessage;
TErrorBoxThrottle ErrorBoxThrottle;

void ShowErrorText(std::string_view text)
{
    MessageBoxProc(0, text, "Error", StyleStopIcon);
}

void NotImplementedPrompt()
{
    if (MessageBoxProc(0, "Function wasn't implemented yet. Continue?", "Error", StyleYesNo | StyleStopIcon) ==
        AnswerNo)
        throw EAbort();
}

bool ExceptionDisplayAllowed()
{
    return ErrorBoxThrottle.Allows(system::GetTickCount());
}

void ExceptionDisplayed()
{
    ErrorBoxThrottle.Shown(system::GetTickCount());
}

} // namespace qor::core
