#pragma once

#include <string>
#include <string_view>

// Names carry their typography in groups that do not nest: ${a} is a Greek letter (by its letter in the
// symbol font), %{N} is italic, ^{2} a superscript and _{3} a subscript.

namespace qor::naming {

/// "alpha" for 'a'; empty for a letter without a name.
std::string_view GreekLetterName(char letter);

/// Plain text spells Greek letters out and writes ~superscripts~ and _subscripts_; `addLineBreak` ends it with CR LF.
/// Rich text continues a group that the caller has opened and closes it; font 1 must be the symbol font and
/// font 5 that of the name.
std::string MarkupToPlainText(std::string_view markup, bool asRTF = false, bool addLineBreak = false);

/// The markup with each "${a}" shortened to "$a".
std::string MarkupToRawText(std::string_view markup);

} // namespace qor::naming
