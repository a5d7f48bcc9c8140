#include "exchange/pdf/PDFFonts.h"

#include "exchange/pdf/PDFProcessor.h"
#include "graphics/ports/GraphInfoPort.h"
#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"

#include <algorithm>

namespace qor::exchange {

using namespace graphics;

namespace {

constexpr int SymbolicFlag = 4, NonSymbolicFlag = 32;

int ToThousandths(int length)
{
    return core::TrueRound(length * PointsPerUnit);
}

/// Without blanks, and with a code for each character that would end a name.
std::string NameOf(std::string_view key)
{
    constexpr std::string_view Delimiters = "#%/()<>[]{}";
    std::string name = "/";
    for (const char character : key) {
        const auto code = static_cast<unsigned char>(character);
        if (code < ' ' || code > '~' || Delimiters.find(character) != std::string_view::npos)
            name += '#' + core::WordToHex(code).substr(2);
        else if (character != ' ')
            name += character;
    }
    return name + ' ';
}

} // namespace

TPDFFontItem::TPDFFontItem(const TGrFontInfo& font, int resolution) : m_key(KeyOf(font))
{
    TGraphInfoPort port(resolution, true);
    port.Font.Define(font.Face, MeasuringSize, font.Style & (FontBold | FontItalic), BlackColor);
    std::ranges::transform(port.Font.GetCharWidths(), m_widths.begin(), ToThousandths);
    m_ascent = ToThousandths(port.Font.Ascent());
    m_descent = -ToThousandths(port.Font.Descent());
    Outline = port.OutlineMetrics.value_or(Outline);
    m_trueType = Outline.TextMetrics.PitchAndFamily & gui::TMPF_TRUETYPE;
    m_symbolic = Outline.TextMetrics.CharSet == gui::SYMBOL_CHARSET;
}

std::string TPDFFontItem::KeyOf(const TGrFontInfo& font)
{
    const std::string style =
        std::string(font.Style & FontBold ? "Bold" : "") + (font.Style & FontItalic ? "Italic" : "");
    return style.empty() ? font.Face : font.Face + " ," + style;
}

void TPDFFontItem::WriteObjects(TPDFProcessor& processor)
{
    m_objectNumber = processor.BeginDictionary("/Font");
    const int descriptor = processor.ReserveNumber();
    processor.WriteEntry("/Subtype", m_trueType ? "/TrueType" : "/Type1");
    processor.WriteEntry("/FirstChar", 0);
    processor.WriteEntry("/LastChar", static_cast<int>(m_widths.size()) - 1);
    processor.WriteIntegers("/Widths", m_widths);
    if (!m_symbolic)
        processor.WriteEntry("/Encoding", "/WinAnsiEncoding");
    processor.WriteEntry("/BaseFont", NameOf(m_key));
    processor.WriteReference("/FontDescriptor", descriptor);
    processor.EndDictionary();

    processor.BeginDictionary("/FontDescriptor", descriptor);
    processor.WriteEntry("/Ascent", m_ascent);
    processor.WriteEntry("/CapHeight", 0);
    processor.WriteEntry("/Descent", m_descent);
    processor.WriteEntry("/Flags", m_symbolic ? SymbolicFlag : NonSymbolicFlag);
    if (const TRect& box = Outline.FontBox; box.Left < box.Right)
        processor.WriteRectangle("/FontBBox", {box.Left, box.Bottom, box.Right, box.Top}, 0);
    processor.WriteEntry("/FontName", NameOf(m_key));
    processor.EndDictionary();
}

void TPDFFontsColl::Add(const TGrFontInfo& font, int resolution)
{
    m_items.try_emplace(core::UpperCaseStr(TPDFFontItem::KeyOf(font)), font, resolution);
}

const TPDFFontItem* TPDFFontsColl::Find(const TGrFontInfo& font) const
{
    const auto found = m_items.find(core::UpperCaseStr(TPDFFontItem::KeyOf(font)));
    return found != m_items.end() ? &found->second : nullptr;
}

void TPDFFontsColl::WriteObjects(TPDFProcessor& processor)
{
    for (auto& [key, item] : m_items)
        item.WriteObjects(processor);
}

void TPDFFontsColl::WriteReferences(TPDFProcessor& processor) const
{
    for (const auto& [key, item] : m_items)
        processor.WriteReference(item.ResourceName(), item.ObjectNumber());
}

void TPDFFontsPort::OutputText(gui::HDC, TPoint, std::string_view text, std::span<const int>)
{
    if (!text.empty())
        Fonts.Add(Font.Info, Resolution());
}

} // namespace qor::exchange
