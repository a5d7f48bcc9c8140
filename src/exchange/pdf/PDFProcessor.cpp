#include "exchange/pdf/PDFProcessor.h"

#include "document/model/GraphDocument.h"
#include "exchange/pdf/PDFGraphPort.h"
#include "lib/core/Numbers.h"
#include "lib/window/ScopeExit.h"
#include "lib/window/messages/MessageBoxes.h"

#include <ctime>

namespace qor::exchange {

using namespace document;

namespace {

std::string LocalTimeStamp()
{
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    char text[sizeof "yyyymmddhhnnss"];
    return {text, std::strftime(text, sizeof text, "%Y%m%d%H%M%S", &local)};
}

std::string CrossReference(int offset)
{
    constexpr std::size_t Digits = 10;
    const std::string number = std::to_string(offset);
    return std::string(Digits - number.size(), '0') + number + (offset == 0 ? " 65535 f" : " 00000 n");
}

} // namespace

void TPDFProcessor::WriteDocument(const TGraphDocument& document)
{
    m_stream.WriteLine("%PDF-1.3");
    // Tells programs that move the file that it is binary.
    m_stream.WriteLine("%\xD1\xEF\xF2\xD6");

    std::vector<int> pages;
    for (int index = 0; index < document.PageCount(); ++index)
        pages.push_back(WritePage(*document.PageAt(index)));

    BeginDictionary("/Pages", PageTreeNumber);
    WriteEntry("/Count", document.PageCount());
    WriteReferences("/Kids", pages);
    EndDictionary();

    const int catalog = BeginDictionary("/Catalog");
    WriteReference("/Pages", PageTreeNumber);
    EndDictionary();
    WriteTrailer(catalog, WriteInformation());
}

int TPDFProcessor::WritePage(const TDocumentPage& page)
{
    TPDFFontsPort fontsPort(m_stream);
    page.Picture().DrawAll(fontsPort);
    fontsPort.Fonts.WriteObjects(*this);

    const int contents = BeginObject();
    WriteContents(page, fontsPort.Fonts);

    const int number = BeginDictionary("/Page");
    const int resources = ReserveNumber();
    WriteReference("/Parent", PageTreeNumber);
    WriteRectangle("/MediaBox", {0, 0, page.Layout.PageWidth, page.Layout.PageHeight}, 2);
    WriteReference("/Resources", resources);
    WriteReference("/Contents", contents);
    EndDictionary();
    WriteResources(resources, fontsPort.Fonts);
    return number;
}

void TPDFProcessor::WriteContents(const TDocumentPage& page, const TPDFFontsColl& fonts)
{
    m_stream.WriteBytes("<< /Length ");
    const int lengthPosition = m_stream.GetPosition();
    m_stream.WriteLine("           >>");
    m_stream.WriteLine("stream");
    const int start = m_stream.GetPosition();

    const window::TScopeExit restoreColor{[shown = CurrentPageColor] { CurrentPageColor = shown; }};
    CurrentPageColor = page.BackgroundColor;
    TPDFGraphPort port(m_stream, fonts, page.Layout.PageHeight);
    if (page.BackgroundColor != graphics::WhiteColor) {
        port.Pen.SetInvisible();
        port.Brush.SetSolid(page.BackgroundColor);
        port.DrawRectangle({0, 0, page.Layout.PageWidth, page.Layout.PageHeight});
        port.Pen.Reset();
    }
    page.Picture().DrawAll(port);

    const int end = m_stream.GetPosition();
    m_stream.SeekTo(lengthPosition);
    m_stream.WriteBytes(std::to_string(end - start));
    m_stream.SeekTo(end);
    m_stream.WriteLine("endstream");
    m_stream.WriteLine("endobj");
}

void TPDFProcessor::WriteResources(int number, const TPDFFontsColl& fonts)
{
    BeginDictionary({}, number);
    m_stream.WriteLine("/ProcSet [/PDF /Text]");
    if (!fonts.IsEmpty()) {
        m_stream.WriteBytes("/Font <<");
        WriteEntry(FallbackFontResource, "<< /Type /Font /Subtype /TrueType /BaseFont /Helvetica >>");
        fonts.WriteReferences(*this);
        m_stream.WriteLine(">>");
    }
    EndDictionary();
}

int TPDFProcessor::WriteInformation()
{
    const int number = BeginDictionary({});
    WriteEntry("/Creator", "(Qor/Vardex)");
    WriteEntry("/Producer", "(Qor/Vardex)");
    WriteEntry("/CreationDate", "(D:" + LocalTimeStamp() + ')');
    EndDictionary();
    return number;
}

void TPDFProcessor::WriteTrailer(int catalog, int information)
{
    const int start = m_stream.GetPosition();
    const int count = static_cast<int>(m_offsets.size());
    m_stream.WriteLine("xref");
    WriteEntry("0", count);
    for (const int offset : m_offsets)
        m_stream.WriteLine(CrossReference(offset));

    m_stream.WriteLine("trailer");
    m_stream.WriteLine("<<");
    WriteEntry("/Size", count);
    WriteReference("/Root", catalog);
    WriteReference("/Info", information);
    m_stream.WriteLine(">>");
    m_stream.WriteLine("startxref");
    m_stream.WriteLine(std::to_string(start));
    m_stream.WriteLine("%%EOF");
}

int TPDFProcessor::BeginObject(int number)
{
    if (number == 0)
        number = ReserveNumber();
    m_offsets.resize(m_nextNumber);
    m_offsets[number] = m_stream.GetPosition();
    m_stream.WriteLine(std::to_string(number) + " 0 obj");
    return number;
}

int TPDFProcessor::BeginDictionary(std::string_view type, int number)
{
    number = BeginObject(number);
    m_stream.WriteLine("<<");
    if (!type.empty())
        WriteEntry("/Type", type);
    return number;
}

void TPDFProcessor::EndDictionary()
{
    m_stream.WriteLine(">>");
    m_stream.WriteLine("endobj");
}

void TPDFProcessor::WriteEntry(std::string_view name, std::string_view value)
{
    m_stream.WriteLine(std::string(name).append(" ").append(value));
}

void TPDFProcessor::WriteReference(std::string_view name, int object)
{
    WriteEntry(name, std::to_string(object) + " 0 R");
}

void TPDFProcessor::WriteReferences(std::string_view name, std::span<const int> objects)
{
    WriteArray(name, objects, " 0 R", 8);
}

void TPDFProcessor::WriteIntegers(std::string_view name, std::span<const int> values)
{
    WriteArray(name, values, "", 16);
}

void TPDFProcessor::WriteArray(std::string_view name, std::span<const int> values, std::string_view suffix,
                               std::size_t perLine)
{
    std::string text;
    for (std::size_t index = 0; index < values.size(); ++index) {
        if (index > 0)
            text += index % perLine == 0 ? "\r\n" : " ";
        text.append(std::to_string(values[index])).append(suffix);
    }
    WriteEntry(name, '[' + text + ']');
}

void TPDFProcessor::WriteRectangle(std::string_view name, const std::array<int, 4>& values, int decimals)
{
    std::string text;
    for (const int value : values)
        text += (text.empty() ? "[" : " ") + core::FormatRealAuto(decimals, value * PointsPerUnit);
    WriteEntry(name, text + ']');
}

void WritePDFDocument(core::TBaseStream& stream, const TGraphDocument& document, std::string_view fileName, bool report)
{
    TPDFProcessor(stream).WriteDocument(document);
    stream.Flush();
    if (!stream.IsOk() && report)
        window::SaveFileErrorBox(fileName);
}

} // namespace qor::exchange
