#include "exchange/rtf/RTFWriter.h"

#include "graphics/objects/ParStyle.h"
#include "graphics/units/Units.h"
#include "lib/core/Stream.h"

#include <algorithm>
#include <cmath>

namespace qor::exchange {

using namespace graphics;

namespace {

constexpr std::pair<int TGrParInfo::*, std::string_view> LengthWords[]{{&TGrParInfo::FirstIndent, "\\fi"},
                                                                       {&TGrParInfo::LeftIndent, "\\li"},
                                                                       {&TGrParInfo::RightIndent, "\\ri"},
                                                                       {&TGrParInfo::SpaceBefore, "\\sb"},
                                                                       {&TGrParInfo::SpaceAfter, "\\sa"}};

constexpr std::pair<std::uint16_t, std::string_view> StyleWords[]{
    {FontBold, "\\b"},       {FontItalic, "\\i"},          {FontStrikeOut, "\\strike"},
    {FontUnderline, "\\ul"}, {FontSuperscript, "\\super"}, {FontSubscript, "\\sub"}};

std::string_view AlignmentWord(TParAlignment alignment)
{
    switch (alignment) {
    case TParAlignment::Right:
        return "\\qr";
    case TParAlignment::Centred:
        return "\\qc";
    case TParAlignment::Justified:
        return "\\qj";
    default:
        return {};
    }
}

std::string Escaped(std::string_view chars)
{
    std::string escaped;
    for (const char character : chars) {
        if (character == '\t')
            escaped += "\\tab ";
        else if (character == '\\' || character == '{' || character == '}')
            escaped += {'\\', character};
        else
            escaped += character;
    }
    return escaped;
}

} // namespace

int TFontCollection::Add(const TFontStyle& font)
{
    if (NumberOf(font) < 0)
        m_families.push_back({font.Info().Face, static_cast<int>(m_families.size())});
    return NumberOf(font);
}

int TFontCollection::NumberOf(const TFontStyle& font) const
{
    const auto found = std::ranges::find(m_families, font.Info().Face, &TFontFamily::Face);
    return found == m_families.end() ? -1 : found->Number;
}

TRTFStreamWriter::TRTFStreamWriter(const TFormatText& text, core::TBaseStream& stream) : m_text(text), m_stream(stream)
{
    text.ForEachRun([this](const TFormatBlock& run) {
        if (run.CharCount() > 0)
            m_fonts.Add(*run.Font);
    });
    WriteHeader();
    stream.WriteLine("\\pard\\sl000");
    for (const auto& paragraph : text)
        WriteParagraph(*paragraph);
    stream.WriteLine("}");
}

std::string TRTFStreamWriter::Twips(int length) const
{
    constexpr double TwipsPerInch = 1440;
    const int resolution = m_text.Resolution > 0 ? m_text.Resolution : LogicalResolution;
    return std::to_string(std::lround(length * TwipsPerInch / resolution));
}

void TRTFStreamWriter::WriteHeader()
{
    m_stream.WriteLine("{\\rtf96\\ansi\\deff0{\\fonttbl");
    for (const auto& [face, number] : m_fonts.Families())
        m_stream.WriteBytes("{\\f" + std::to_string(number) + "\\fnil " + Escaped(face) + ";}");
    m_stream.WriteLine("}");
    m_stream.WriteLine("{\\colortbl\\red0\\green0\\blue0;}");
    m_stream.WriteLine("\\paperw" + Twips(m_text.Width()) + "\\margl0\\margr0");
}

void TRTFStreamWriter::WriteParagraph(const TParagraph& paragraph)
{
    std::string words = "{\\pard";
    words += AlignmentWord(paragraph.Info().Alignment);
    for (const auto& [field, word] : LengthWords) {
        if (const int length = paragraph.Info().*field; length != 0)
            words.append(word).append(Twips(length));
    }
    m_stream.WriteBytes(words);
    for (const auto& line : paragraph)
        for (const auto& run : *line)
            WriteRun(*run);
    m_stream.WriteLine("\\par}");
}

void TRTFStreamWriter::WriteRun(const TFormatBlock& run)
{
    if (run.CharCount() == 0)
        return;
    const TGrFontInfo& font = run.Font->Info();
    std::string words =
        "{\\plain\\f" + std::to_string(m_fonts.NumberOf(*run.Font)) + "\\fs" + std::to_string(font.Size);
    for (const auto& [bit, word] : StyleWords) {
        if (font.Style & bit)
            words += word;
    }
    m_stream.WriteBytes(words + ' ' + Escaped(run.GetChars()) + '}');
}

} // namespace qor::exchange
