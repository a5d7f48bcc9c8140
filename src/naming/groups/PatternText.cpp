#include "naming/groups/PatternText.h"

#include "lib/core/Stream.h"

#include <charconv>

namespace qor::naming {

using namespace molecule;

namespace {

class TPatternParser
{
public:
    explicit TPatternParser(std::string_view text) : m_rest(text) {}

    TParsedPattern Parse()
    {
        ReadChain(0);
        Require(m_rest.empty() && m_openRings == decltype(m_openRings){});
        return std::move(m_pattern);
    }

private:
    static void Require(bool condition)
    {
        if (!condition)
            throw core::EFail("the pattern is malformed");
    }

    bool Accept(char c)
    {
        const bool found = m_rest.starts_with(c);
        m_rest.remove_prefix(found);
        return found;
    }

    bool HasLetterAt(std::size_t index, char first, char last) const
    {
        return index < m_rest.size() && m_rest[index] >= first && m_rest[index] <= last;
    }

    int ReadNumber(int absent)
    {
        if (HasLetterAt(0, '0', '9'))
            m_rest.remove_prefix(std::from_chars(m_rest.begin(), m_rest.end(), absent).ptr - m_rest.begin());
        return absent;
    }

    void ReadChain(int previous)
    {
        do {
            const int bond = Accept('=') ? ChainDouble : Accept('#') ? ChainTriple : ChainSingle;
            const int atom = ReadAtom();
            Require(previous == 0 || m_pattern.Molecule.SetBond(previous, atom, bond));
            ReadRingClosures(atom);
            while (Accept('(')) {
                ReadChain(atom);
                Require(Accept(')'));
            }
            previous = atom;
        } while (!m_rest.empty() && !m_rest.starts_with(')'));
    }

    void ReadRingClosures(int atom)
    {
        for (; HasLetterAt(0, '0', '9'); m_rest.remove_prefix(1)) {
            int& partner = m_openRings[m_rest.front() - '0'];
            Require(partner == 0 || m_pattern.Molecule.SetBond(partner, atom, ChainSingle));
            partner = partner == 0 ? atom : 0;
        }
    }

    int ReadAtom()
    {
        const bool bracketed = Accept('[');
        Require(HasLetterAt(0, 'A', 'Z'));
        const std::size_t length = HasLetterAt(1, 'a', 'z') ? 2 : 1;
        TAtom& atom = m_pattern.Molecule.AddAtom({.Element = m_rest.substr(0, length)});
        m_rest.remove_prefix(length);
        if (bracketed) {
            atom.HCount = Accept('H') ? ReadNumber(1) : 0;
            atom.Charge = Accept('+') ? 1 : Accept('-') ? -1 : 0;
            if (Accept(':'))
                AddMark(atom.Number, ReadNumber(0));
            Require(Accept(']'));
        }
        return atom.Number;
    }

    void AddMark(int atom, int code)
    {
        Require(code > 0);
        std::string& marks = m_pattern.AttachmentMarks;
        marks += (marks.empty() ? "" : ",") + std::to_string(atom) + '-' + std::to_string(code);
    }

    std::string_view m_rest;
    TParsedPattern m_pattern;
    std::array<int, 10> m_openRings{}; ///< The atom at which each digit is waiting.
};

} // namespace

TParsedPattern ParsePattern(std::string_view text)
{
    return TPatternParser(text).Parse();
}

} // namespace qor::naming
