#include "exchange/rtf/RTFReader.h"

#include "exchange/builders/ImportedObjects.h"
#include "exchange/rtf/RTFSymbols.h"
#include "graphics/geometry/Numbers.h"
#include "lib/core/Stream.h"

#include <algorithm>
#include <charconv>
#include <map>

namespace qor::exchange {

using namespace graphics;

namespace {

constexpr std::size_t MaxKeywordLength = 30;
constexpr std::size_t MaxParameterLength = 20;
constexpr std::size_t MaxDepth = 1000;
constexpr int TwipsPerInch = 1440;
/// No length in a text goes beyond the logical space.
constexpr double MaxTwips = 47 * TwipsPerInch;
constexpr char EndOfFile = 26;

bool IsLetter(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}

bool IsDigit(char c)
{
    return c >= '0' && c <= '9';
}

/// Face names by font number.
using TRTFFontTbl = std::map<int, std::string>;

/// One reading of one document.
class TRTFParser
{
public:
    TRTFParser(std::string_view input, int resolution, int width, int characterLimit)
        : m_input(input), m_resolution(resolution), m_width(width), m_charactersLeft(characterLimit)
    {
        if (width > 0)
            m_document.PaperWidth = RealToIntClamped(IntToReal(width) * TwipsPerInch / IntToReal(resolution)) +
                                    m_document.LeftMargin + m_document.RightMargin;
        m_text = std::make_unique<TFormatText>(m_styles->Add(TParStyle(TGrParInfo{})), *m_font,
                                               width != 0 ? std::abs(width) : DocumentWidth());
        m_text->KeepStyles(m_styles);
    }

    bool LimitReached = false;

    std::unique_ptr<TFormatText> Parse()
    {
        while (!AtEnd())
            Interpret(Take());
        RequireOfFile(m_saved.empty());
        ApplyParagraphFormat();
        if (const int width = DocumentWidth(); width > 0 && (m_width == 0 || width < m_width))
            m_text->SetWidth(width);
        m_text->GoStart();
        return std::move(m_text);
    }

private:
    // The input

    bool AtEnd() const { return m_input.empty() || m_input.front() == '\0' || m_input.front() == EndOfFile; }

    char Take()
    {
        RequireOfFile(!AtEnd());
        return TakeBytes(1).front();
    }

    std::string_view TakeBytes(std::size_t count)
    {
        RequireOfFile(count <= m_input.size());
        const std::string_view bytes = m_input.substr(0, count);
        m_input.remove_prefix(count);
        return bytes;
    }

    std::string_view TakeWhile(bool (*fits)(char), std::size_t limit)
    {
        const auto length = static_cast<std::size_t>(std::ranges::find_if_not(m_input, fits) - m_input.begin());
        RequireOfFile(length <= limit);
        return TakeBytes(length);
    }

    bool TakeIf(char wanted) { return m_input.starts_with(wanted) && !TakeBytes(1).empty(); }

    std::optional<int> TakeParameter()
    {
        const bool negative = m_input.size() > 1 && IsDigit(m_input[1]) && TakeIf('-');
        const std::string_view digits = TakeWhile(IsDigit, MaxParameterLength);
        if (digits.empty())
            return std::nullopt;
        int value = INT32_MAX; // Stays when the number is too large.
        std::from_chars(digits.begin(), digits.end(), value);
        return negative ? -value : value;
    }

    char TakeHexadecimal()
    {
        char digits[2];
        for (char& digit : digits) {
            do
                digit = Take();
            while (digit == '\r' || digit == '\n');
        }
        std::uint8_t value = 0;
        RequireOfFile(std::from_chars(digits, std::end(digits), value, 16).ptr == std::end(digits));
        return static_cast<char>(value);
    }

    // Groups and control words

    void Interpret(char character)
    {
        if (character == '\\')
            ReadControlWord();
        else if (character == '{')
            OpenGroup();
        else if (character == '}')
            CloseGroup();
        else if (character != '\r' && character != '\n')
            Deliver(character);
    }

    void OpenGroup()
    {
        RequireOfFile(m_saved.size() < MaxDepth);
        m_saved.push_back(m_state);
    }

    void CloseGroup()
    {
        RequireOfFile(!m_saved.empty());
        if (m_state.Destination == TRTFDestination::FontTable && m_saved.back().Destination != m_state.Destination)
            StoreFont();
        // The last paragraph need not end in \par, and its settings go with the document's group.
        const bool outermost = m_saved.size() == 1;
        if (outermost)
            ApplyParagraphFormat();
        m_state = m_saved.back();
        m_saved.pop_back();
        m_characterDirty = true;
        m_paragraphDirty = !outermost;
    }

    void ReadControlWord()
    {
        RequireOfFile(!AtEnd());
        std::string_view keyword = TakeWhile(IsLetter, MaxKeywordLength);
        std::optional<int> parameter;
        if (keyword.empty()) {
            keyword = TakeBytes(1);
        } else {
            parameter = TakeParameter();
            TakeIf(' ');
        }

        const bool ignorable = std::exchange(m_ignorable, false);
        if (const TRTFSymbol* symbol = FindRTFSymbol(keyword))
            std::visit([&](const auto& meaning) { Obey(meaning, parameter); }, *symbol);
        else if (ignorable)
            m_state.Destination = TRTFDestination::Skip;
    }

    bool Skipping() const { return m_state.Destination == TRTFDestination::Skip; }

    void Obey(char character, std::optional<int>) { Deliver(character); }

    void Obey(TRTFDestination destination, std::optional<int>)
    {
        if (Skipping())
            return;
        m_state.Destination = destination;
        if (destination == TRTFDestination::ColorTable)
            m_document.Red = m_document.Green = m_document.Blue = 0;
    }

    void Obey(const TRTFProperty& property, std::optional<int> parameter)
    {
        if (Skipping())
            return;
        m_characterDirty = m_paragraphDirty = true;
        property.Apply(parameter, m_state, m_document);
    }

    void Obey(TRTFSpecial special, std::optional<int> parameter)
    {
        if (special == TRTFSpecial::Binary) {
            for (const char byte : TakeBytes(std::max(parameter.value_or(0), 0)))
                Deliver(byte);
        } else if (Skipping()) {
            return;
        } else if (special == TRTFSpecial::Hexadecimal) {
            Deliver(TakeHexadecimal());
        } else {
            m_ignorable = true;
        }
    }

    // Characters

    void Deliver(char character)
    {
        const auto byte = [](int value) { return static_cast<std::uint8_t>(value); };
        switch (m_state.Destination) {
        case TRTFDestination::Text:
            AddToText(character);
            break;
        case TRTFDestination::FontTable:
            if (character == ';')
                StoreFont();
            else
                m_fontName += character;
            break;
        case TRTFDestination::ColorTable:
            if (character == ';')
                m_colors.push_back(gui::RGB(byte(m_document.Red), byte(m_document.Green), byte(m_document.Blue)));
            break;
        case TRTFDestination::Skip:
            break;
        }
    }

    void StoreFont()
    {
        constexpr std::size_t MaxFaceLength = 255;
        if (!m_fontName.empty())
            m_fonts.emplace(m_state.Character.Font, m_fontName.substr(0, MaxFaceLength));
        m_fontName.clear();
    }

    void AddToText(char character)
    {
        if (m_charactersLeft == 0) {
            LimitReached = true;
            return;
        }
        --m_charactersLeft;
        if (std::exchange(m_characterDirty, false))
            ApplyCharacterFormat();
        if (character == '\n') {
            ApplyParagraphFormat();
            m_text->NewParagraph(m_text->CurrentParStyle(), *m_font);
        } else if (character != '\0') {
            m_pending += character;
        }
    }

    void Flush()
    {
        constexpr std::size_t PieceLength = 250;
        for (std::size_t start = 0; start < m_pending.size(); start += PieceLength)
            m_text->InsertChars(std::string_view(m_pending).substr(start, PieceLength), *m_font);
        m_pending.clear();
    }

    // Formats

    int FromTwips(double twips) const
    {
        return RealToIntClamped(
            static_cast<float>(std::clamp(twips, -MaxTwips, MaxTwips) * m_resolution / TwipsPerInch));
    }

    int DocumentWidth() const
    {
        return FromTwips(static_cast<double>(m_document.PaperWidth) - m_document.LeftMargin - m_document.RightMargin);
    }

    void ApplyCharacterFormat()
    {
        const TRTFCharacterFormat& format = m_state.Character;
        TGrFontInfo font = DefaultFontInfo;
        if (const auto face = m_fonts.find(format.Font < 0 ? m_document.DefaultFont : format.Font);
            face != m_fonts.end())
            font.Face = face->second;
        if (format.Size == LimitFontSize(format.Size))
            font.Size = format.Size;
        const int position = format.Superscript ? FontSuperscript : format.Subscript ? FontSubscript : 0;
        font.Style = (format.Bold ? FontBold : 0) | (format.Italic ? FontItalic : 0) |
                     (format.Underline ? FontUnderline : 0) | (format.StrikeOut ? FontStrikeOut : 0) | position;
        if (format.Color >= 0 && format.Color < std::ssize(m_colors))
            font.Color = m_colors[format.Color];

        if (font != m_font->Info()) {
            Flush();
            m_font = &m_styles->Add(TFontStyle(font, m_resolution));
        }
    }

    void ApplyParagraphFormat()
    {
        using enum TParAlignment;
        constexpr TParAlignment Alignments[]{Left, Right, Centred, Justified};
        Flush();
        if (!std::exchange(m_paragraphDirty, false))
            return;
        const TRTFParagraphFormat& format = m_state.Paragraph;
        const TParStyle& style = m_styles->Add(TParStyle({.Alignment = Alignments[format.Justification],
                                                          .LeftIndent = FromTwips(format.LeftIndent),
                                                          .RightIndent = FromTwips(format.RightIndent),
                                                          .FirstIndent = FromTwips(format.FirstIndent),
                                                          .SpaceBefore = FromTwips(format.SpaceBefore),
                                                          .SpaceAfter = FromTwips(format.SpaceAfter),
                                                          .TabStep = FromTwips(m_document.DefaultTab)}));
        if (&style != &m_text->CurrentParStyle()) {
            m_text->CurrentParagraph()->SetStyle(style);
            m_text->GoEnd();
        }
    }

    std::string_view m_input;
    int m_resolution;
    int m_width;
    int m_charactersLeft;

    TRTFState m_state;
    std::vector<TRTFState> m_saved;
    TRTFDocProp m_document;
    bool m_ignorable = false;
    std::string m_fontName;
    TRTFFontTbl m_fonts;
    std::vector<COLORREF> m_colors;

    std::shared_ptr<TGrStyleCollection> m_styles = std::make_shared<TGrStyleCollection>();
    const TFontStyle* m_font = &m_styles->Add(TFontStyle(DefaultFontInfo, m_resolution));
    std::unique_ptr<TFormatText> m_text;
    std::string m_pending;
    bool m_characterDirty = false;
    bool m_paragraphDirty = false;
};

} // namespace

std::unique_ptr<TFormatText> TRTFProcessor::Read(core::TBaseStream& stream, int resolution, int width)
{
    const std::string input = stream.ReadBytes(stream.BytesLeft());
    TRTFParser parser(input, resolution, width, m_characterLimit > 0 ? m_characterLimit : INT32_MAX);
    auto text = ReadGuarded([&] { return parser.Parse(); });
    LimitReached = parser.LimitReached;
    return text;
}

} // namespace qor::exchange
