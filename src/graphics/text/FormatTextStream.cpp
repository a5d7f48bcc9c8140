#include "graphics/text/FormatText.h"

#include "graphics/objects/FontStyle.h"
#include "lib/core/Stream.h"
#include "lib/core/Strings.h"

namespace qor::graphics {

using namespace core;

namespace {

using TStyles = std::span<const TGraphStyle* const>;

constexpr std::string_view Magic = "AFT";

enum class TTag : std::int16_t
{
    Paragraph = 1,
    Line,
    Run
};

void Require(bool condition)
{
    if (!condition)
        throw EFail("A formatted text is damaged");
}

/// Each level starts with its tag and the number of items it holds.
void WriteHeader(TBaseStream& stream, TTag tag, int count)
{
    stream.WriteValue(tag);
    stream.WriteCardinal(count);
}

int ReadHeader(TBaseStream& stream, TTag tag, int leastCount)
{
    Require(stream.ReadValue<TTag>() == tag);
    const int count = stream.ReadLongInt();
    Require(count >= leastCount && stream.CanRead(count));
    return count;
}

void WriteStyleIndex(TBaseStream& stream, TStyles styles, const TGraphStyle* style)
{
    const auto found = std::ranges::find(styles, style);
    stream.WriteInt16(found == styles.end() ? -1 : static_cast<int>(found - styles.begin()));
}

template <typename Style>
const Style& ReadStyleIndex(TBaseStream& stream, TStyles styles)
{
    const std::size_t index = stream.ReadWord();
    const auto* style = index < styles.size() ? dynamic_cast<const Style*>(styles[index]) : nullptr;
    Require(style != nullptr);
    return *style;
}

std::unique_ptr<TFormatLine> ReadLine(TBaseStream& stream, TStyles styles)
{
    const int runs = ReadHeader(stream, TTag::Line, 1);
    auto line = std::make_unique<TFormatLine>();
    line->JustifySpaces = stream.ReadLongInt();
    line->JustifyWidth = stream.ReadInt16();
    for (int i = 0; i < runs; ++i) {
        const int length = ReadHeader(stream, TTag::Run, 0);
        const auto& font = ReadStyleIndex<TFontStyle>(stream, styles);
        line->Append(std::make_unique<TFormatBlock>(font, stream.ReadBytes(length)));
    }
    return line;
}

std::unique_ptr<TParagraph> ReadParagraph(TBaseStream& stream, TStyles styles, int width)
{
    const int lines = ReadHeader(stream, TTag::Paragraph, 1);
    const auto& style = ReadStyleIndex<TParStyle>(stream, styles);
    auto first = ReadLine(stream, styles);
    auto paragraph = std::make_unique<TParagraph>(style, *first->FirstData()->Font, width);
    paragraph->Clear();
    paragraph->Append(std::move(first));
    for (int i = 1; i < lines; ++i)
        paragraph->Append(ReadLine(stream, styles));
    return paragraph;
}

std::string_view MarkupPrefix(const TGrFontInfo& font)
{
    constexpr std::uint16_t ItalicField = FontItalic * 3;
    if (EqualNoCase(TrimView(font.Face), "Symbol"))
        return "${";
    if (font.Style & FontSuperscript)
        return "^{";
    if (font.Style & FontSubscript)
        return "_{";
    return (font.Style & ItalicField) == FontItalic ? "%{" : "";
}

} // namespace

TFormatText::TFormatText(TBaseStream& stream, TStyles styles)
{
    Require(stream.ReadBytes(Magic.size()) == Magic);
    const int paragraphs = stream.ReadLongInt();
    m_width = stream.ReadInt16();
    NoWordWrap = stream.ReadInt16() == 1;
    for (int i = 0; i < paragraphs; ++i)
        Append(ReadParagraph(stream, styles, m_width));
    Require(Count() > 0 && stream.IsOk());
    GoEnd();
}

void TFormatText::Store(TBaseStream& stream, TStyles styles) const
{
    stream.WriteBytes(Magic);
    stream.WriteCardinal(Count());
    stream.WriteInt16(m_width);
    stream.WriteInt16(NoWordWrap ? 1 : 0);
    for (const auto& paragraph : *this) {
        WriteHeader(stream, TTag::Paragraph, paragraph->Count());
        WriteStyleIndex(stream, styles, paragraph->Style);
        for (const auto& line : *paragraph) {
            WriteHeader(stream, TTag::Line, line->Count());
            stream.WriteLongInt(line->JustifySpaces);
            stream.WriteInt16(line->JustifyWidth);
            for (const auto& run : *line) {
                WriteHeader(stream, TTag::Run, run->CharCount());
                WriteStyleIndex(stream, styles, run->Font);
                stream.WriteBytes(run->GetChars());
            }
        }
    }
}

std::string TFormatText::PlainText() const
{
    std::string plain;
    for (const auto& paragraph : *this) {
        if (!IsFirst(paragraph.get()))
            plain += "\r\n";
        plain += paragraph->GetChars();
    }
    return plain;
}

std::string TFormatText::Markup() const
{
    std::string markup;
    for (const auto& paragraph : *this) {
        for (const auto& line : *paragraph) {
            for (const auto& run : *line) {
                if (run->CharCount() == 0)
                    continue;
                const std::string_view prefix = MarkupPrefix(run->Font->Info());
                markup.append(prefix).append(run->GetChars()).append(prefix.empty() ? "" : "}");
            }
        }
        // A name that is broken after a hyphen goes on without a gap.
        if (!IsLast(paragraph.get()) && !paragraph->GetChars().ends_with('-'))
            markup += ' ';
    }
    return markup;
}

void TFormatText::WritePlain(TBaseStream& stream) const
{
    stream.WriteBytes(PlainText() + '\0');
}

void TFormatText::WriteMarkup(TBaseStream& stream) const
{
    stream.WriteBytes(Markup() + '\0');
}

} // namespace qor::graphics
