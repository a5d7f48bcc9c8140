#include "exchange/rtf/RTFSymbols.h"

#include <map>

namespace qor::exchange {

namespace {

using TRTFSymbolTable = std::map<std::string_view, TRTFSymbol>;

TRTFSymbolTable MakeSymbolTable()
{
    using Character = TRTFCharacterFormat;
    using Paragraph = TRTFParagraphFormat;
    using Property = TRTFProperty;
    constexpr TRTFDocProp Document;

    TRTFSymbolTable table{
        {"b", Property{&Character::Bold, 1}},
        {"i", Property{&Character::Italic, 1}},
        {"ulnone", Property{&Character::Underline, 0, true}},
        {"strike", Property{&Character::StrikeOut, 1}},
        {"striked", Property{&Character::StrikeOut, 1}},
        {"sub", Property{&Character::Subscript, 1}},
        {"super", Property{&Character::Superscript, 1}},
        {"nosupersub", Property{TRTFReset::Position}},
        {"f", Property{&Character::Font}},
        {"fs", Property{&Character::Size, Character().Size}},
        {"cf", Property{&Character::Color}},
        {"plain", Property{TRTFReset::Character}},

        {"li", Property{&Paragraph::LeftIndent}},
        {"ri", Property{&Paragraph::RightIndent}},
        {"fi", Property{&Paragraph::FirstIndent}},
        {"sb", Property{&Paragraph::SpaceBefore}},
        {"sa", Property{&Paragraph::SpaceAfter}},
        {"ql", Property{&Paragraph::Justification, 0, true}},
        {"qr", Property{&Paragraph::Justification, 1, true}},
        {"qc", Property{&Paragraph::Justification, 2, true}},
        {"qj", Property{&Paragraph::Justification, 3, true}},
        {"pard", Property{TRTFReset::Paragraph}},

        {"paperw", Property{&TRTFDocProp::PaperWidth, Document.PaperWidth}},
        {"margl", Property{&TRTFDocProp::LeftMargin, Document.LeftMargin}},
        {"margr", Property{&TRTFDocProp::RightMargin, Document.RightMargin}},
        {"deftab", Property{&TRTFDocProp::DefaultTab, Document.DefaultTab}},
        {"deff", Property{&TRTFDocProp::DefaultFont}},
        {"red", Property{&TRTFDocProp::Red}},
        {"green", Property{&TRTFDocProp::Green}},
        {"blue", Property{&TRTFDocProp::Blue}},

        {"par", '\n'},
        {"\n", '\n'},
        {"\r", '\n'},
        {"tab", '\t'},
        {"ldblquote", '"'},
        {"rdblquote", '"'},
        {"{", '{'},
        {"}", '}'},
        {"\\", '\\'},

        {"fonttbl", TRTFDestination::FontTable},
        {"colortbl", TRTFDestination::ColorTable},

        {"bin", TRTFSpecial::Binary},
        {"'", TRTFSpecial::Hexadecimal},
        {"*", TRTFSpecial::Ignorable},
    };
    for (const char* word : {"ul", "uld", "uldash", "uldashd", "uldashdd", "uldb", "ulth", "ulw", "ulwave"})
        table.emplace(word, Property{&Character::Underline, 1});
    for (const char* word : {"cols",    "pgnx",     "pgny",     "paperh",  "margt",     "margb",  "pgnstart",
                             "sbknone", "sbkcol",   "sbkeven",  "sbkodd",  "sbkpage",   "pgndec", "pgnucrm",
                             "pgnlcrm", "pgnucltr", "pgnlcltr", "facingp", "landscape", "sectd"})
        table.emplace(word, Property{TRTFReset::Nothing});
    for (const char* word :
         {"author",  "buptim",     "comment",  "creatim",  "doccomm", "footer",  "footerf",  "footerl",
          "footerr", "footnote",   "ftncn",    "ftnsep",   "ftnsepc", "header",  "headerf",  "headerl",
          "headerr", "info",       "keywords", "operator", "pict",    "printim", "private1", "revtim",
          "rxe",     "stylesheet", "subject",  "tc",       "title",   "txe",     "xe"})
        table.emplace(word, TRTFDestination::Skip);
    return table;
}

struct TPropertySetter
{
    TRTFState& State;
    TRTFDocProp& Document;
    int Value;

    void operator()(int TRTFCharacterFormat::*field) const { State.Character.*field = Value; }
    void operator()(int TRTFParagraphFormat::*field) const { State.Paragraph.*field = Value; }
    void operator()(int TRTFDocProp::*field) const { Document.*field = Value; }
    void operator()(TRTFReset reset) const
    {
        if (reset == TRTFReset::Character)
            State.Character = {};
        else if (reset == TRTFReset::Paragraph)
            State.Paragraph = {};
        else if (reset == TRTFReset::Position)
            State.Character.Superscript = State.Character.Subscript = 0;
    }
};

} // namespace

void TRTFProperty::Apply(std::optional<int> parameter, TRTFState& state, TRTFDocProp& document) const
{
    std::visit(TPropertySetter{state, document, PassDefault ? Default : parameter.value_or(Default)}, Target);
}

const TRTFSymbol* FindRTFSymbol(std::string_view keyword)
{
    static const TRTFSymbolTable table = MakeSymbolTable();
    const auto found = table.find(keyword);
    return found == table.end() ? nullptr : &found->second;
}

} // namespace qor::exchange
