// Onomix gives a structure its systematic name.

#include "platform/system/Exports.h"

#include "lib/core/CStrings.h"
#include "lib/core/Startup.h"
#include "naming/assembly/Markup.h"
#include "naming/assembly/TextBuffer.h"
#include "namingdialog/NameInfoDialog.h"
#include "platform/gui/Types.h"

#include <algorithm>

namespace {

using namespace qor;
using namespace qor::naming;

std::string LastErrorText;
gui::HWND ParentWindow;

bool Fail(std::string text)
{
    LastErrorText = std::move(text);
    return false;
}

bool WriteName(const char* path, char* buffer, int bufferSize, bool rawMarkup)
{
    core::QorSysStartup();
    TNamingResult result = NameWithProgress(core::PCharToStr(path), ParentWindow);
    if (!result)
        return Fail(std::move(result.Error));
    const std::string& markup = result.Names[0].Name;
    const std::string name = rawMarkup ? MarkupToRawText(markup) : MarkupToPlainText(markup);
    if (!buffer)
        return true;
    // A name that is cut short may be that of another compound.
    if (std::ssize(name) >= bufferSize)
        return Fail("Error: the name needs a buffer of " + std::to_string(name.size() + 1) + " bytes");
    core::StrLCopySafe(buffer, name.c_str(), bufferSize - 1);
    return true;
}

} // namespace

/// Hands over the text of the last failure, once. The buffer has room for `maxLength` characters and a terminator.
QOR_EXPORT bool GetLastError(char* buffer, int maxLength)
{
    const bool failed = !LastErrorText.empty();
    if (buffer && maxLength >= 0)
        core::StrLCopySafe(buffer, LastErrorText.c_str(), std::min(maxLength, MaxShortTextLength));
    LastErrorText.clear();
    return failed;
}

QOR_EXPORT gui::HWND SetParentWindow(gui::HWND window)
{
    return ParentWindow = window;
}

/// Names the first structure of the file. `bufferSize` counts the terminator; on failure the buffer is left alone.
QOR_EXPORT bool GenerateNamesMolFile(const char* molfilePath, char* nameBuffer, int bufferSize, bool rawMarkup)
{
    return system::GuardExport(false, [&] { return WriteName(molfilePath, nameBuffer, bufferSize, rawMarkup); });
}

QOR_EXPORT_ORDINALS({1, ::GetLastError}, {2, ::SetParentWindow}, {3, ::GenerateNamesMolFile})
