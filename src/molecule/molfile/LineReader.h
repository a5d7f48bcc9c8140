#pragma once

#include <string>
#include <string_view>

namespace qor::core {
class TTextFile;
}

namespace qor::molecule {

/// Hands out the lines of a text that outlives it. Lines end with LF, CR LF or CR; the text ends at a zero byte or
/// at the end-of-file character.
class TLineReader
{
public:
    explicit TLineReader(std::string_view text);

    bool AtEnd() const { return m_rest.empty(); }
    /// Both answer an empty line at the end of the text.
    std::string_view PeekLine() const;
    std::string_view ReadLine();

private:
    std::string_view m_rest;
};

/// All that is still to be read of an open text file, for a `TLineReader`.
std::string ReadRemainingText(core::TTextFile& file);

} // namespace qor::molecule
