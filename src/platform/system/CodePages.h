#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace qor::system {

enum class TCodePage
{
    Ansi,  ///< Windows-1252, the text of models and streams
    Symbol ///< text set in the Symbol face
};

char16_t ToUnicode(char byte, TCodePage page = TCodePage::Ansi);
std::optional<char> FromUnicode(char32_t character, TCodePage page = TCodePage::Ansi);

std::u16string ToUtf16(std::string_view bytes, TCodePage page = TCodePage::Ansi);
std::string ToUtf8(std::string_view bytes, TCodePage page = TCodePage::Ansi);

/// A character that the code page lacks becomes a look-alike where there is one, else "?".
std::string FromUtf16(std::u16string_view text, TCodePage page = TCodePage::Ansi);
std::string FromUtf8(std::string_view text, TCodePage page = TCodePage::Ansi);

bool IsValidUtf8(std::string_view text);
std::string Utf16ToUtf8(std::u16string_view text);

/// A byte that is no part of a UTF-8 sequence is taken as Windows-1252. That makes this the conversion for
/// captions and messages, where texts of the suite and native paths meet in one string.
std::u16string Utf8ToUtf16(std::string_view text);

/// Case and classes of Windows-1252 characters.
char CharUpper(char character);
char CharLower(char character);
std::string AnsiUpperCase(std::string_view text);
std::string AnsiLowerCase(std::string_view text);
bool IsCharAlpha(char character);
bool IsCharAlphaNumeric(char character);

/// For names that ignore case. Only ASCII letters change, so UTF-8 stays intact.
std::string FoldCase(std::string_view text);
bool SameText(std::string_view a, std::string_view b);

} // namespace qor::system
