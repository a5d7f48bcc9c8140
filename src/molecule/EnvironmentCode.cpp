#include "molecule/EnvironmentCode.h"

#include "molecule/Elements.h"

#include <array>
#include <cstdint>
#include <vector>

namespace qor::molecule {
namespace {

struct TToken
{
    std::string_view Text;
    std::uint8_t Code = 0;
};

constexpr std::uint8_t AromaticNamedAtom = 15;
constexpr std::uint8_t AromaticAtEnd = 20;
constexpr std::uint8_t NamedAtom = 50;
constexpr std::uint8_t StereoCaret = 65;
constexpr std::uint8_t StereoAngle = 66;

// X is Cl, Y is Br, Q is Si, G is Se, E is Te and & an atom that was written before.
// The first token that fits is taken, so each stands before those that it begins with.
// clang-format off
constexpr TToken Tokens[] = {
    {"%C", 1}, {"%N", 2}, {"%!", 76}, {"%", 3},
    {"=C", 4}, {"=O", 5}, {"=N", 6}, {"=&", 8}, {"=!", 75}, {"=", 7},
    {"*C", 9}, {"*O", 10}, {"*N", 11}, {"*S", 12}, {"*P", 13}, {"*Q", 14}, {"*&", 16}, {"*G", 17}, {"*E", 18},
    {"*B", 19}, {"*?", 72}, {"*!", 73},
    {"CCC", 21}, {"CC", 22}, {"C", 23},
    {"O+", 25}, {"O-", 26}, {"O", 24},
    {"N+", 28}, {"N-", 29}, {"N", 27},
    {"S+", 31}, {"S-", 32}, {"S", 30},
    {"P+", 34}, {"P-", 35}, {"P", 33},
    {"Q", 36}, {"F", 37}, {"X", 38}, {"Y", 39}, {"I", 40},
    {"B+", 42}, {"B-", 43}, {"B", 41},
    {"G+", 45}, {"G-", 46}, {"G", 44},
    {"E+", 48}, {"E-", 49}, {"E", 47},
    {"&", 51}, {"+", 52}, {"-", 53}, {">", 54}, {"D", 55}, {",", 56}, {"(", 57}, {"/", 57}, {")", 57}, {"H", 58},
    {"3", 60}, {"4", 61}, {"5", 62}, {"6", 63}, {"7", 64},
    {"^", StereoCaret}, {"<", StereoAngle}, {"|", 67}, {"?", 70}, {"\"", 71}, {"!", 74},
    {"[=]", 77}, {"[%]", 78}, {"[*]", 79}, {"[T]", 80}, {"[C]", 81},
};
// clang-format on

const std::vector<TToken>& TokensStartingWith(char first)
{
    static const auto byFirst = [] {
        std::array<std::vector<TToken>, 256> table;
        for (const TToken& token : Tokens)
            table[token.Text[0]].push_back(token);
        return table;
    }();
    return byFirst[static_cast<std::uint8_t>(first)];
}

std::string& ErrorText()
{
    static std::string text;
    return text;
}

class TCompiler
{
public:
    explicit TCompiler(std::string_view text) : m_text(text) {}

    std::string Run()
    {
        while (m_position < m_text.size())
            if (!CompileToken())
                return {};
        return m_code;
    }

private:
    char Ahead(std::size_t offset) const
    {
        return m_position + offset < m_text.size() ? m_text[m_position + offset] : '\0';
    }

    bool Emit(int code, std::size_t length)
    {
        m_code += static_cast<char>(code);
        m_position += length;
        return true;
    }

    bool Refuse(std::string_view message, std::size_t offset) const
    {
        std::string marked(m_text);
        marked.insert(std::min(m_position + offset + 1, marked.size()), "@");
        SetNotationError(std::string(message) + ":  " + marked);
        return false;
    }

    bool CompileToken()
    {
        const std::string_view rest = m_text.substr(m_position);
        for (const TToken& token : TokensStartingWith(rest[0]))
            if (rest.starts_with(token.Text))
                return Emit(token.Code, token.Text.size());

        if (rest[0] == '\'')
            return Emit(NamedAtom, 1) && CompileAtomName();
        if (rest.starts_with("*'"))
            return Emit(AromaticNamedAtom, 2) && CompileAtomName();
        if (rest == "*")
            return Emit(AromaticAtEnd, 1);
        if (rest[0] == '*')
            return Refuse("C,N,O,S,P,Q,& or 'MM' expected", 1);
        if (rest[0] != '[')
            return Refuse("Invalid character", 0);
        if (std::string_view("%*=CT").find(Ahead(1)) == std::string_view::npos)
            return Refuse(R"("=", "%" or "*" expected)", 1);
        return Refuse(R"("]" expected)", 2);
    }

    /// After the opening quote. Heavier elements get the lower codes.
    bool CompileAtomName()
    {
        constexpr int HighestByte = 255;
        if (!ElementSymbolStartsWith(Ahead(0)))
            return Refuse("Invalid first char of atom name", 0);
        const std::size_t length = Ahead(1) == '\'' ? 1 : 2;
        if (Ahead(length) != '\'')
            return Refuse("' expected", length);
        const int number = ElementNumberOfSymbol(m_text.substr(m_position, length));
        return number != 0 ? Emit(HighestByte - number, length + 1) : Refuse("Invalid atom name", length);
    }

    std::string_view m_text;
    std::size_t m_position = 0;
    std::string m_code;
};

} // namespace

std::string CompileEnvironmentCode(std::string_view text)
{
    constexpr std::size_t MaxLength = 250;
    ErrorText() = "Empty chain";
    return TCompiler(text.substr(0, MaxLength)).Run();
}

std::string StripCaretCodes(std::string code)
{
    std::erase_if(code, [](char token) { return token == StereoCaret || token == StereoAngle; });
    return code;
}

const std::string& NotationErrorText()
{
    return ErrorText();
}

void SetNotationError(std::string text)
{
    ErrorText() = std::move(text);
}

} // namespace qor::molecule
