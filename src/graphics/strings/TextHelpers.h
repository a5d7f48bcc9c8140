#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace qor::core {
class TPCharColl;
}

// Positions count from 1, and counts are cut to what the text has.
namespace qor::graphics {

constexpr bool IsDigitChar(char c)
{
    return c >= '0' && c <= '9';
}

/// Nothing but blanks and control characters.
bool IsBlankStr(std::string_view text);
/// The same for a text that may be null.
bool IsBlankText(const char* text);

std::string LeftText(std::string_view text, int count);
std::string RightText(std::string_view text, int count);
std::string InsertTextAt(std::string_view text, std::string_view insertion, int position);
void DeleteTextAt(std::string& text, int position, int count);
void RemoveFirstNoCase(std::string& text, std::string_view part);
void RemoveLastNoCase(std::string& text, std::string_view part);
void KeepSignsAndDigits(std::string& text);
void AppendChar(std::string& text, char c);

/// Without leading and trailing blanks; tabs and control characters stay.
std::string TrimCopy(std::string_view text);

/// Cut or padded with blanks to exactly `length`.
std::string CopyPadded(std::string_view text, int length);

/// Makes the target, which is created when needed, hold the source's texts in the source's order.
/// Without a source it is only emptied.
void CopyToPCharColl(const core::TPCharColl* source, std::unique_ptr<core::TPCharColl>& target);

} // namespace qor::graphics
