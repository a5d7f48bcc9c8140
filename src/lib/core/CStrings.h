#pragma once

#include <span>
#include <string>
#include <string_view>

namespace qor::core {

// Zero-terminated texts, for the edges where callers pass raw buffers. Null counts as the empty
// text, and a null destination makes a copy do nothing and give null.

int StrLenSafe(const char* text);
int WideStrLenSafe(const char16_t* text);
/// At most `maxLength` characters of the text; all when that is negative.
std::string PCharToStr(const char* text, int maxLength = -1);

/// Below, at or above 0; null sorts before every text.
int StrCompSafe(const char* a, const char* b);
int StrICompSafe(const char* a, const char* b);
int StrLCompSafe(const char* a, const char* b, int maxLength);

/// Copy or append as much as fits the destination.
char* StrCopySafe(std::span<char> destination, const char* source);
char* StrCatSafe(std::span<char> destination, const char* source);
/// `StrCopySafe` that gives the place of the terminator.
char* StrECopySafe(std::span<char> destination, const char* source);
/// Copies at most `maxLength` characters and a terminator.
char* StrLCopySafe(char* destination, const char* source, int maxLength);
/// Throws `EPCharError` unless text and terminator fit `size` bytes.
char* StrPCopyChecked(char* destination, std::string_view text, int size);
/// Cuts the text to fit `size` bytes; null for a size below 1.
char* StrPCopyTrunc(char* destination, std::string_view text, int size);
char* StrUpperSafe(char* text);

/// Null when there is no occurrence.
const char* StrScanSafe(const char* text, char c);
const char* StrRScanSafe(const char* text, char c);
const char* StrPosSafe(const char* text, const char* pattern);
const char* StrPosNoCase(const char* text, const char* pattern);

/// Makes `text` a writable buffer of 250 characters that starts with the old text and a terminator.
char* MakeStrBuffer(std::string& text);

} // namespace qor::core
