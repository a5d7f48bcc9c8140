#include "platform/system/DesktopEntry.h"

namespace qor::system {

// A desktop entry's command is unescaped twice: as a value of the file, then as a quoted argument.
std::string QuoteForDesktopEntry(std::string_view path)
{
    std::string quoted = "\"";
    for (const char character : path) {
        if (character == '\\')
            quoted += R"(\\\)";
        else if (character == '"' || character == '`' || character == '$')
            quoted += R"(\\)";
        else if (character == '%')
            quoted += '%';
        quoted += character == '\n' ? R"(\n)" : std::string(1, character);
    }
    return quoted + '"';
}

} // namespace qor::system
