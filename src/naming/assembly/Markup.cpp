#include "naming/assembly/Markup.h"

#include <algorithm>
#include <array>

namespace qor::naming {

namespace {

constexpr char GreekMark = '$';
constexpr char SymbolFontArrow = '\xAE';
constexpr std::size_t GreekGroupLength = 4;
constexpr std::string_view NormalRTF = R"({\b\f5\fs24 )";

struct TGroupStyle
{
    char Mark = 0;
    /// Stands on both sides of the content in plain text.
    std::string_view PlainFence;
    std::string_view OpeningRTF;
};

constexpr std::array<TGroupStyle, 4> GroupStyles{{
    {GreekMark, "", R"({\b\f1\fs24 )"},
    {'%', "", R"({\b\i\f5\fs24 )"},
    {'^', "~", R"({\b\f5\super )"},
    {'_', "_", R"({\b\f5\sub )"},
}};

struct TGroup
{
    const TGroupStyle& Style;
    std::string_view Content;
    bool Closed = false;
};

template <class OnCharacter, class OnGroup>
void ScanMarkup(std::string_view markup, OnCharacter onCharacter, OnGroup onGroup)
{
    for (std::size_t at = 0; at < markup.size(); ++at) {
        const auto style = std::ranges::find(GroupStyles, markup[at], &TGroupStyle::Mark);
        if (style == GroupStyles.end()) {
            onCharacter(markup[at]);
            continue;
        }
        const std::size_t start = std::min(at + 2, markup.size());
        at = std::min(markup.find('}', start), markup.size());
        onGroup(TGroup{*style, markup.substr(start, at - start), at < markup.size()});
    }
}

std::string PlainText(std::string_view markup)
{
    std::string text;
    const auto writeGroup = [&](const TGroup& group) {
        text += group.Style.PlainFence;
        if (group.Style.Mark == GreekMark && !group.Content.empty())
            text.append(GreekLetterName(group.Content.front())).append(group.Content.substr(1));
        else
            text += group.Content;
        if (group.Closed)
            text += group.Style.PlainFence;
    };
    ScanMarkup(
        markup, [&](char c) { text += c; }, writeGroup);
    return text;
}

std::string RichText(std::string_view markup)
{
    std::string text;
    const auto writeCharacter = [&](char c) {
        if (c == '{' || c == '}')
            text += '\\';
        text += c;
    };
    const auto writeGroup = [&](const TGroup& group) {
        text.append("}").append(group.Style.OpeningRTF).append(group.Content);
        if (group.Closed)
            text.append("}").append(NormalRTF);
    };
    ScanMarkup(markup, writeCharacter, writeGroup);
    return text + '}';
}

} // namespace

std::string_view GreekLetterName(char letter)
{
    static constexpr std::array<std::string_view, 26> names{
        "alpha", "beta",  "chi",     "delta", "epsilon", "phi",     "gamma", "eta",   "iota",
        "phi",   "kappa", "lambda",  "mu",    "nu",      "omicron", "pi",    "theta", "rho",
        "sigma", "tau",   "upsilon", "",      "omega",   "xi",      "psi",   "zeta"};
    if (letter == SymbolFontArrow)
        return "->";
    return letter >= 'a' && letter <= 'z' ? names[letter - 'a'] : std::string_view();
}

std::string MarkupToPlainText(std::string_view markup, bool asRTF, bool addLineBreak)
{
    if (asRTF)
        return RichText(markup);
    return PlainText(markup) + (addLineBreak ? "\r\n" : "");
}

std::string MarkupToRawText(std::string_view markup)
{
    std::string text;
    for (std::size_t at = 0; at < markup.size();) {
        text += markup[at];
        const bool greek = markup[at] == GreekMark;
        if (greek && at + 2 < markup.size())
            text += markup[at + 2];
        at += greek ? GreekGroupLength : 1;
    }
    return text;
}

} // namespace qor::naming
