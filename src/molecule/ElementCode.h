#pragma once

#include <compare>
#include <string>
#include <string_view>

namespace qor::molecule {

/// An element symbol as molecules keep it: two upper-case characters, padded with a blank ("C ", "CL").
/// Any spelling converts to it, so `atom.Element == "Cl"` and `atom.Element == "C"` mean what they say.
class TElementCode
{
public:
    /// The empty code, which no atom has.
    constexpr TElementCode() = default;
    /// Only the first two characters count.
    constexpr TElementCode(std::string_view symbol)
    {
        if (symbol.empty())
            return;
        m_letters[0] = Upper(symbol[0]);
        m_letters[1] = symbol.size() > 1 ? Upper(symbol[1]) : ' ';
    }
    constexpr TElementCode(const char* symbol) : TElementCode(std::string_view(symbol)) {}
    TElementCode(const std::string& symbol) : TElementCode(std::string_view(symbol)) {}

    friend constexpr auto operator<=>(const TElementCode&, const TElementCode&) = default;

    constexpr bool IsEmpty() const { return m_letters[0] == '\0'; }
    constexpr char First() const { return m_letters[0]; }
    constexpr char Second() const { return m_letters[1]; }

    /// "C ", "CL"
    std::string Text() const { return std::string(m_letters, IsEmpty() ? 0 : 2); }
    /// "C", "CL"
    std::string Trimmed() const { return Text().substr(0, Second() == ' ' ? 1 : 2); }
    /// "C", "Cl"
    std::string Symbol() const
    {
        std::string symbol = Trimmed();
        if (Second() >= 'A' && Second() <= 'Z')
            symbol[1] = static_cast<char>(Second() - 'A' + 'a');
        return symbol;
    }

    /// R and X stand for any group.
    constexpr bool IsGeneric() const { return (First() == 'R' || First() == 'X') && Second() == ' '; }
    /// H, D or T.
    constexpr bool IsHydrogenIsotope() const
    {
        return (First() == 'H' || First() == 'D' || First() == 'T') && Second() == ' ';
    }

private:
    static constexpr char Upper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; }

    char m_letters[2] = {};
};

} // namespace qor::molecule
