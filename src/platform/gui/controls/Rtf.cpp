#include "platform/gui/controls/Rtf.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <set>
#include <utility>

namespace qor::gui {
namespace {

class TRtfReader
{
public:
    explicit TRtfReader(std::string_view rtf) : m_rest(rtf) {}

    std::vector<TFormattedRun> Read()
    {
        while (!m_rest.empty()) {
            const char character = Take();
            if (character == '{')
                m_groups.push_back(Group());
            else if (character == '}' && m_groups.size() > 1)
                m_groups.pop_back();
            else if (character == '\\')
                ReadControl();
            else if (static_cast<unsigned char>(character) >= ' ' && character != '}')
                Put(character);
        }
        // The last paragraph's mark is no line of its own.
        if (!m_runs.empty() && m_runs.back().Text.ends_with('\n'))
            m_runs.back().Text.pop_back();
        return m_runs;
    }

private:
    enum class TTarget
    {
        Text,
        Fonts,
        Colors,
        Skipped
    };

    struct TGroup
    {
        TTarget Target = TTarget::Text;
        TCharFormat Format;
    };

    TGroup& Group() { return m_groups.back(); }

    std::string_view Take(std::size_t count)
    {
        const std::string_view taken = m_rest.substr(0, count);
        m_rest.remove_prefix(taken.size());
        return taken;
    }

    char Take() { return m_rest.empty() ? '\0' : Take(1).front(); }

    static int Number(std::string_view digits, int fallback, int base = 10)
    {
        std::from_chars(digits.data(), digits.data() + digits.size(), fallback, base);
        return fallback;
    }

    void ReadControl()
    {
        const std::string_view word = Take(m_rest.find_first_not_of("abcdefghijklmnopqrstuvwxyz"));
        if (word.empty())
            return ReadSymbol(Take());
        const int value = Number(Take(m_rest.find_first_not_of("-0123456789")), 1);
        if (m_rest.starts_with(' '))
            Take();
        if (Group().Target != TTarget::Skipped && !ApplyFormat(word, value))
            ApplyWord(word, value);
    }

    void ReadSymbol(char symbol)
    {
        constexpr int Hexadecimal = 16;
        if (symbol == '*')
            Group().Target = TTarget::Skipped;
        else if (symbol == '\'')
            Put(static_cast<char>(Number(Take(2), '?', Hexadecimal)));
        else if (symbol == '~')
            Put(' ');
        else if (symbol == '\\' || symbol == '{' || symbol == '}' || symbol == '\n')
            Put(symbol);
    }

    bool ApplyFormat(std::string_view word, int value)
    {
        TCharFormat& format = Group().Format;
        if (word == "b")
            format.Bold = value != 0;
        else if (word == "i")
            format.Italic = value != 0;
        else if (word == "ul" || word == "ulnone")
            format.Underline = word == "ul" && value != 0;
        else if (word == "super" || word == "sub" || word == "nosupersub")
            format.Script = word == "super" ? TScript::Superscript : word == "sub" ? TScript::Subscript : TScript::None;
        else if (word == "fs")
            format.Size = std::max(value / 2, 1);
        else if (word == "cf")
            format.Color = value >= 0 && value < std::ssize(m_colors) ? m_colors[value] : 0;
        else if (word == "f" && Group().Target == TTarget::Text)
            format.Name = m_fonts[value];
        else if (word == "plain")
            format = {};
        else
            return false;
        return true;
    }

    void ApplyWord(std::string_view word, int value)
    {
        static const std::set<std::string_view> skipped{"info", "stylesheet", "pict", "object", "header", "footer"};
        static const std::map<std::string_view, char> characters{
            {"par", '\n'},         {"line", '\n'},        {"tab", '\t'},      {"lquote", '\x91'}, {"rquote", '\x92'},
            {"ldblquote", '\x93'}, {"rdblquote", '\x94'}, {"bullet", '\x95'}, {"endash", '\x96'}, {"emdash", '\x97'}};
        if (skipped.contains(word))
            Group().Target = TTarget::Skipped;
        else if (word == "fonttbl" || word == "colortbl")
            Group().Target = word == "fonttbl" ? TTarget::Fonts : TTarget::Colors;
        else if (word == "f")
            m_font = value;
        else if (word == "red" || word == "green" || word == "blue")
            m_color |= word == "red" ? RGB(value, 0, 0) : word == "green" ? RGB(0, value, 0) : RGB(0, 0, value);
        else if (const auto found = characters.find(word); found != characters.end())
            Put(found->second);
    }

    void Put(char character)
    {
        if (Group().Target == TTarget::Fonts && character != ';')
            m_fonts[m_font] += character;
        if (Group().Target == TTarget::Colors && character == ';')
            m_colors.push_back(std::exchange(m_color, 0));
        if (Group().Target != TTarget::Text)
            return;
        if (m_runs.empty() || m_runs.back().Format != Group().Format)
            m_runs.push_back({{}, Group().Format});
        m_runs.back().Text += character;
    }

    std::string_view m_rest;
    std::vector<TGroup> m_groups{1};
    std::vector<TFormattedRun> m_runs;
    std::map<int, std::string> m_fonts;
    std::vector<COLORREF> m_colors;
    int m_font = 0;
    COLORREF m_color = 0;
};

std::string Escaped(std::string_view text)
{
    constexpr char Digits[] = "0123456789abcdef";
    std::string rtf;
    for (const unsigned char code : text) {
        if (code == '\n')
            rtf += "\\par\r\n";
        else if (code == '\t')
            rtf += "\\tab ";
        else if (code < ' ' || code > '~' || code == '\\' || code == '{' || code == '}')
            rtf += {'\\', '\'', Digits[code >> 4], Digits[code & 0xF]};
        else
            rtf += static_cast<char>(code);
    }
    return rtf;
}

/// The place of a value in a table, to which it is added when it is new.
template <typename T>
std::string IndexIn(std::vector<T>& table, const T& value)
{
    const auto index = std::ranges::find(table, value) - table.begin();
    if (index == std::ssize(table))
        table.push_back(value);
    return std::to_string(index);
}

} // namespace

std::vector<TFormattedRun> ReadRtf(std::string_view rtf)
{
    return TRtfReader(rtf).Read();
}

std::string WriteRtf(const std::vector<TFormattedRun>& runs)
{
    constexpr const char* Scripts[] = {"", "\\super", "\\sub"};
    std::vector<std::string> fonts;
    std::vector<COLORREF> colors;
    std::string body;
    for (const auto& [text, format] : runs) {
        body += "{\\f" + IndexIn(fonts, *format.Name) + "\\cf" + IndexIn(colors, *format.Color) + "\\fs" +
                std::to_string(*format.Size * 2);
        body +=
            std::string(*format.Bold ? "\\b" : "") + (*format.Italic ? "\\i" : "") + (*format.Underline ? "\\ul" : "");
        body += Scripts[static_cast<int>(*format.Script)] + (' ' + Escaped(text)) + '}';
    }
    std::string rtf = "{\\rtf1\\ansi\\ansicpg1252\\deff0{\\fonttbl";
    for (std::size_t i = 0; i < fonts.size(); ++i)
        rtf += "{\\f" + std::to_string(i) + "\\fnil " + Escaped(fonts[i]) + ";}";
    rtf += "}{\\colortbl";
    for (const COLORREF color : colors)
        rtf += "\\red" + std::to_string(GetRValue(color)) + "\\green" + std::to_string(GetGValue(color)) + "\\blue" +
               std::to_string(GetBValue(color)) + ';';
    return rtf + "}\r\n" + body + "\\par}\r\n";
}

} // namespace qor::gui
