#include "graphics/strings/LabelMarkup.h"

#include "graphics/strings/TextHelpers.h"

namespace qor::graphics {

std::string DigitsToSubscript(std::string_view text)
{
    std::string marked;
    bool inSubscript = false;
    for (const char c : text) {
        if (IsDigitChar(c) != inSubscript) {
            inSubscript = !inSubscript;
            marked += inSubscript ? "_{" : "}";
        }
        marked += c;
    }
    return inSubscript ? marked + '}' : marked;
}

void StripMarkup(std::string& text)
{
    std::erase_if(text, [](char c) { return std::string_view("$^_{}").find(c) != std::string_view::npos; });
}

std::string SpacedPlusMinus(std::string text)
{
    constexpr char PlusMinus = '\xB1';
    if (const std::size_t at = text.find(PlusMinus); at != std::string::npos)
        text.replace(at, 1, {' ', PlusMinus, ' '});
    return text;
}

std::string TabBeforeEqualSign(std::string text)
{
    if (const std::size_t at = text.find('='); at != std::string::npos)
        text.insert(at, 1, '\t');
    return text;
}

} // namespace qor::graphics
