#include "molecule/molfile/LineReader.h"

#include "lib/core/TextFile.h"

#include <algorithm>

namespace qor::molecule {

TLineReader::TLineReader(std::string_view text)
{
    text = text.substr(0, text.find('\0'));
    m_rest = text.substr(0, text.find(core::EndOfFileMark));
}

std::string_view TLineReader::PeekLine() const
{
    return {m_rest.begin(), std::ranges::find_if(m_rest, [](char c) { return c == '\n' || c == '\r'; })};
}

std::string_view TLineReader::ReadLine()
{
    const std::string_view line = PeekLine();
    m_rest.remove_prefix(line.size());
    for (const char lineEnd : {'\r', '\n'})
        if (m_rest.starts_with(lineEnd))
            m_rest.remove_prefix(1);
    return line;
}

std::string ReadRemainingText(core::TTextFile& file)
{
    std::string text;
    while (!file.Eof())
        text += file.ReadChar();
    return text;
}

} // namespace qor::molecule
