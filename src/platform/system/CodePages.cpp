#include "platform/system/CodePages.h"

#include <algorithm>
#include <utility>

namespace qor::system {
namespace {

constexpr char32_t Replacement = 0xFFFD;
constexpr char32_t HighSurrogate = 0xD800;
constexpr char32_t LowSurrogate = 0xDC00;
constexpr char32_t SurrogatesEnd = 0xE000;
constexpr char32_t FirstSupplementary = 0x10000;
constexpr char32_t LastCharacter = 0x10FFFF;

/// Bytes 0x80 to 0x9F; all others are Latin-1. The five unassigned ones keep their number, so any text comes back.
constexpr std::u16string_view AnsiExtras = u"€\x81‚ƒ„…†‡ˆ‰Š‹Œ\x8DŽ\x8F\x90‘’“”•–—˜™š›œ\x9DžŸ";
constexpr unsigned AnsiExtrasStart = 0x80;
static_assert(AnsiExtras.size() == 32);

/// Bytes 0x20 to 0x7E and 0xA0 to 0xFF of the Symbol face.
constexpr std::u16string_view SymbolLower = u" !∀#∃%&∋()∗+,−./0123456789:;<=>?"
                                            u"≅ΑΒΧΔΕΦΓΗΙϑΚΛΜΝΟΠΘΡΣΤΥςΩΞΨΖ[∴]⊥_"
                                            u"‾αβχδεφγηιϕκλμνοπθρστυϖωξψζ{|}∼";
constexpr std::u16string_view SymbolUpper = u"€ϒ′≤⁄∞ƒ♣♦♥♠↔←↑→↓°±″≥×∝∂•÷≠≡≈…⏐⎯↵"
                                            u"ℵℑℜ℘⊗⊕∅∩∪⊃⊇⊄⊂⊆∈∉∠∇®©™∏√⋅¬∧∨⇔⇐⇑⇒⇓"
                                            u"◊\u2329®©™∑⎛⎜⎝⎡⎢⎣⎧⎨⎩⎪ð\u232A∫⌠⎮⌡⎞⎟⎠⎤⎥⎦⎫⎬⎭ÿ";
constexpr unsigned SymbolLowerStart = 0x20;
constexpr unsigned SymbolUpperStart = 0xA0;
static_assert(SymbolLower.size() == 95 && SymbolUpper.size() == 96);

/// Pairs of a character and what may stand for it in a code page that lacks it.
constexpr std::pair<char16_t, char16_t> LookAlikes[] = {
    {u'−', u'-'},           {u'\u2010', u'-'},      {u'\u2011', u'-'},    {u'-', u'−'},         {u'*', u'∗'},
    {u'∗', u'*'},           {u'~', u'∼'},           {u'∼', u'~'},         {u'′', u'\''},        {u'″', u'"'},
    {u'⁄', u'/'},           {u'⋅', u'·'},           {u'·', u'⋅'},         {u'\u03BC', u'\xB5'}, {u'\xB5', u'\u03BC'},
    {u'\u2126', u'\u03A9'}, {u'\u2206', u'\u0394'}, {u'\u212B', u'\xC5'}, {u'\u2009', u' '},    {u'\u202F', u' '},
    {u'\xA0', u' '}};

/// The case pairs of Windows-1252 that do not lie 32 apart.
constexpr std::string_view IrregularUpper = "\x8A\x8C\x8E\x9F";
constexpr std::string_view IrregularLower = "\x9A\x9C\x9E\xFF";
constexpr int CaseDistance = 'a' - 'A';

bool IsRegularUpper(unsigned code)
{
    return (code >= 'A' && code <= 'Z') || (code >= u'À' && code <= u'Þ' && code != u'×');
}

char FoldChar(char character)
{
    return character >= 'A' && character <= 'Z' ? static_cast<char>(character + CaseDistance) : character;
}

std::string Mapped(std::string_view text, char (*map)(char))
{
    std::string result(text);
    std::ranges::transform(result, result.begin(), map);
    return result;
}

/// Takes one well-formed UTF-8 sequence off the front of the text; takes nothing when there is none.
std::optional<char32_t> TakeUtf8(std::string_view& text)
{
    const auto lead = static_cast<unsigned char>(text.front());
    const std::size_t length = lead < 0x80 ? 1 : lead < 0xC0 ? 0 : lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
    if (length == 0 || length > text.size() || lead >= 0xF8)
        return std::nullopt;
    char32_t character = length == 1 ? lead : lead & (0x7F >> length);
    for (const char byte : text.substr(1, length - 1)) {
        if ((byte & 0xC0) != 0x80)
            return std::nullopt;
        character = character << 6 | (byte & 0x3F);
    }
    constexpr char32_t SmallestOfLength[] = {0, 0, 0x80, 0x800, FirstSupplementary};
    if (character < SmallestOfLength[length] || character > LastCharacter ||
        (character >= HighSurrogate && character < SurrogatesEnd))
        return std::nullopt;
    text.remove_prefix(length);
    return character;
}

char32_t TakeUtf16(std::u16string_view& text)
{
    const char32_t first = text.front();
    text.remove_prefix(1);
    if (first < HighSurrogate || first >= SurrogatesEnd)
        return first;
    if (first >= LowSurrogate || text.empty() || text.front() < LowSurrogate || text.front() >= SurrogatesEnd)
        return Replacement;
    const char32_t second = text.front();
    text.remove_prefix(1);
    return FirstSupplementary + ((first - HighSurrogate) << 10) + (second - LowSurrogate);
}

void AppendUtf8(std::string& text, char32_t character)
{
    constexpr unsigned Leads[] = {0x00, 0xC0, 0xE0, 0xF0};
    const int trailing = character < 0x80 ? 0 : character < 0x800 ? 1 : character < FirstSupplementary ? 2 : 3;
    text += static_cast<char>(Leads[trailing] | character >> 6 * trailing);
    for (int i = trailing - 1; i >= 0; --i)
        text += static_cast<char>(0x80 | (character >> 6 * i & 0x3F));
}

void AppendUtf16(std::u16string& text, char32_t character)
{
    if (character < FirstSupplementary) {
        text += static_cast<char16_t>(character);
        return;
    }
    text += static_cast<char16_t>(HighSurrogate + ((character - FirstSupplementary) >> 10));
    text += static_cast<char16_t>(LowSurrogate + (character & 0x3FF));
}

char NearestByte(char32_t character, TCodePage page)
{
    if (const auto byte = FromUnicode(character, page))
        return *byte;
    for (const auto& [missing, substitute] : LookAlikes)
        if (missing == character)
            return FromUnicode(substitute, page).value_or('?');
    return '?';
}

} // namespace

char16_t ToUnicode(char byte, TCodePage page)
{
    const unsigned code = static_cast<unsigned char>(byte);
    if (page == TCodePage::Ansi)
        return code - AnsiExtrasStart < AnsiExtras.size() ? AnsiExtras[code - AnsiExtrasStart] : char16_t(code);
    if (code >= SymbolUpperStart)
        return SymbolUpper[code - SymbolUpperStart];
    return code - SymbolLowerStart < SymbolLower.size() ? SymbolLower[code - SymbolLowerStart] : char16_t(code);
}

std::optional<char> FromUnicode(char32_t character, TCodePage page)
{
    if (ToUnicode(static_cast<char>(character), page) == character)
        return static_cast<char>(character);
    for (int code = 0; code <= 0xFF; ++code)
        if (ToUnicode(static_cast<char>(code), page) == character)
            return static_cast<char>(code);
    return std::nullopt;
}

std::u16string ToUtf16(std::string_view bytes, TCodePage page)
{
    std::u16string text(bytes.size(), u'\0');
    std::ranges::transform(bytes, text.begin(), [page](char byte) { return ToUnicode(byte, page); });
    return text;
}

std::string ToUtf8(std::string_view bytes, TCodePage page)
{
    return Utf16ToUtf8(ToUtf16(bytes, page));
}

std::string FromUtf16(std::u16string_view text, TCodePage page)
{
    std::string bytes;
    while (!text.empty())
        bytes += NearestByte(TakeUtf16(text), page);
    return bytes;
}

std::string FromUtf8(std::string_view text, TCodePage page)
{
    return FromUtf16(Utf8ToUtf16(text), page);
}

bool IsValidUtf8(std::string_view text)
{
    while (!text.empty())
        if (!TakeUtf8(text))
            return false;
    return true;
}

std::string Utf16ToUtf8(std::u16string_view text)
{
    std::string result;
    while (!text.empty())
        AppendUtf8(result, TakeUtf16(text));
    return result;
}

std::u16string Utf8ToUtf16(std::string_view text)
{
    std::u16string result;
    while (!text.empty()) {
        if (const auto character = TakeUtf8(text)) {
            AppendUtf16(result, *character);
        } else {
            result += ToUnicode(text.front());
            text.remove_prefix(1);
        }
    }
    return result;
}

char CharUpper(char character)
{
    if (const std::size_t index = IrregularLower.find(character); index != std::string_view::npos)
        return IrregularUpper[index];
    const unsigned upper = static_cast<unsigned char>(character) - CaseDistance;
    return IsRegularUpper(upper) ? static_cast<char>(upper) : character;
}

char CharLower(char character)
{
    if (const std::size_t index = IrregularUpper.find(character); index != std::string_view::npos)
        return IrregularLower[index];
    const unsigned code = static_cast<unsigned char>(character);
    return IsRegularUpper(code) ? static_cast<char>(code + CaseDistance) : character;
}

std::string AnsiUpperCase(std::string_view text)
{
    return Mapped(text, CharUpper);
}

std::string AnsiLowerCase(std::string_view text)
{
    return Mapped(text, CharLower);
}

bool IsCharAlpha(char character)
{
    constexpr std::u16string_view LettersWithoutPartner = u"ßƒªºµ";
    return CharUpper(character) != CharLower(character) ||
           LettersWithoutPartner.find(ToUnicode(character)) != std::u16string_view::npos;
}

bool IsCharAlphaNumeric(char character)
{
    return (character >= '0' && character <= '9') || IsCharAlpha(character);
}

std::string FoldCase(std::string_view text)
{
    return Mapped(text, FoldChar);
}

bool SameText(std::string_view a, std::string_view b)
{
    return std::ranges::equal(a, b, {}, FoldChar, FoldChar);
}

} // namespace qor::system
