// compile_drawing_styles FOLDER styles.txt: writes the system styles of drawing mode into the folder.

#include "drawmode/styles/StyleCollection.h"
#include "graphics/units/Units.h"
#include "lib/core/FileStream.h"

#include <fstream>
#include <iostream>
#include <map>
#include <sstream>

using namespace qor;
using namespace qor::graphics;

namespace {

/// The words of a line. Each reader throws when it does not find what it wants.
class TWords
{
public:
    explicit TWords(const std::string& line) : m_words(line) { m_words.exceptions(std::ios::failbit); }

    template <typename Value>
    Value Next()
    {
        Value value{};
        m_words >> value;
        return value;
    }

    template <typename Value>
    Value OneOf(const std::map<std::string, Value>& choices)
    {
        return choices.at(Next<std::string>());
    }

    int Length() { return UnitsToDevice(TUnit::Point, LogicalResolution, Next<float>()); }

    COLORREF Colour()
    {
        const auto rgb = static_cast<COLORREF>(std::stoul(Next<std::string>(), nullptr, 16));
        return (rgb & 0xFF) << 16 | (rgb & 0xFF00) | rgb >> 16;
    }

    std::string Rest()
    {
        std::string rest;
        std::getline(m_words >> std::ws, rest);
        return rest;
    }

private:
    std::istringstream m_words;
};

TGrPenInfo ReadPen(TWords& words)
{
    using enum TLineStyle;
    const auto style = words.OneOf<TLineStyle>({{"none", None}, {"solid", Solid}, {"dash", Dash}, {"dot", Dot}});
    return {words.Length(), style, words.Colour()};
}

TGrBrushInfo ReadFill(TWords& words)
{
    using enum TBrushKind;
    constexpr int NearlyWhite = 112;
    const auto kind =
        words.OneOf<TBrushKind>({{"none", None}, {"solid", Solid}, {"hatch", Hatched}, {"shade", Gradient}});
    return {.Kind = kind, .Color = kind == None ? WhiteColor : words.Colour(), .GradientAmount = NearlyWhite};
}

TGrArrowInfo ReadArrow(TWords& words)
{
    using namespace ArrowHead;
    const auto head = [&words] {
        return words.OneOf<std::uint8_t>({{"-", None},
                                          {"open", BothBarbs},
                                          {"filled", BothBarbs | Filled},
                                          {"upper", UpperBarb | Filled},
                                          {"lower", LowerBarb | Filled},
                                          {"block", Block}});
    };
    return {{head(), head(), head(), head()}, words.Next<int>(), words.Next<int>(), words.Next<int>()};
}

TGrFontInfo ReadFont(TWords& words)
{
    const auto style = words.OneOf<std::uint16_t>({{"plain", 0}, {"bold", FontBold}, {"italic", FontItalic}});
    return {2 * words.Next<int>(), style, words.Colour(), words.Rest()};
}

TGrParInfo ReadParagraph(TWords& words)
{
    using enum TParAlignment;
    const auto alignment =
        words.OneOf<TParAlignment>({{"left", Left}, {"right", Right}, {"centre", Centred}, {"justify", Justified}});
    return {.Alignment = alignment, .FirstIndent = words.Length(), .SpaceAfter = words.Length()};
}

void ReadLine(const std::string& line, drawmode::TDrStyleCollection& styles)
{
    TWords words(line);
    const auto key = words.Next<std::string>();
    if (key == "style")
        styles.Groups.emplace_back().Name = words.Rest();
    else if (styles.Groups.empty())
        throw std::runtime_error("no style is begun");
    else if (auto& group = styles.Groups.back(); key == "pen")
        group.Pen = ReadPen(words);
    else if (key == "fill")
        group.Brush = ReadFill(words);
    else if (key == "arrow")
        group.Arrow = ReadArrow(words);
    else if (key == "font")
        group.Font = ReadFont(words);
    else if (key == "paragraph")
        group.Paragraph = ReadParagraph(words);
    else
        throw std::runtime_error("unknown key");
}

} // namespace

int main(int argc, char** argv)
{
    std::string line;
    try {
        std::ifstream source(argc == 3 ? argv[2] : "");
        if (!source)
            throw std::runtime_error("usage: compile_drawing_styles FOLDER styles.txt");
        drawmode::TDrStyleCollection styles;
        while (std::getline(source, line))
            if (!line.empty() && !line.starts_with('#'))
                ReadLine(line, styles);
        const std::string target = std::string(argv[1]).append("/").append(drawmode::SystemStyleFile);
        if (!core::SaveStreamToFile(target, [&styles](core::TBaseStream& stream) { styles.Write(stream); }))
            throw std::runtime_error("cannot write " + target);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << "compile_drawing_styles: " << error.what() << ' ' << line << '\n';
        return 1;
    }
}
