#pragma once

#include <string>
#include <string_view>

namespace qor::molecule {

/// Compiles the linear notation of an atom's surroundings, such as "=O,C/*C*N", into one byte for each token.
/// The bytes are numbered so that codes compare by seniority. The result is empty after an error.
std::string CompileEnvironmentCode(std::string_view text);

/// The code without the tokens of the stereo marks "^" and "<".
std::string StripCaretCodes(std::string code);

/// Why the last compilation gave nothing: the message, then the text with "@" after the offending character.
const std::string& NotationErrorText();
void SetNotationError(std::string text);

} // namespace qor::molecule
