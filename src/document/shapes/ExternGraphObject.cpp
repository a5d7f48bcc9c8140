#include "document/shapes/ExternGraphObject.h"

#include "graphics/geometry/Rects.h"
#include "graphics/streams/Fields.h"
#include "lib/core/MemStream.h"

namespace qor::document {

using namespace core;
using namespace graphics;

namespace {

constexpr std::uint8_t FormatByte = 31;

void WritePayload(TBaseStream& stream, const TMemStream& payload)
{
    if (!payload.IsOk())
        stream.ReportError(StreamError::Write, payload.ErrorInfo);
    WritePayloadLength(stream, static_cast<int>(payload.Bytes().size()));
    stream.WriteBytes(payload.Bytes());
}

} // namespace

TExternGraphObject::TExternGraphObject(TObjectType typeCode, TBasePicture* picture)
    : TRectGraphObject(typeCode, picture)
{}

TExternGraphObject::TExternGraphObject(const TExternGraphObject& source, TBasePicture* picture)
    : TRectGraphObject(source, picture), Kind(source.Kind), PenIndex(source.PenIndex), BrushIndex(source.BrushIndex),
      FontIndex(source.FontIndex)
{
    for (const auto& style : source.m_styles)
        m_styles.push_back(Share(style.Get()));
}

TExternGraphObject::TExternGraphObject(TObjectType typeCode, TBaseStream& stream, TBasePicture* picture)
    : TRectGraphObject(typeCode, stream, picture)
{
    if (stream.ReadByte() != FormatByte)
        Fail();
    Kind = stream.ReadByte();
    for (int left = stream.ReadInt16(); left > 0 && stream.IsOk(); --left)
        m_styles.push_back(TStyleRef<TGraphStyle>::Read(*picture, stream));
    for (int* index : {&PenIndex, &BrushIndex, &FontIndex})
        *index = stream.ReadInt16();
    ReadRect(stream);
    stream.ReadString();
    if (!stream.IsOk())
        Fail();
}

void TExternGraphObject::ReadPayloads(TBaseStream& stream)
{
    TMemStream extra(stream.ReadBytes(ReadPayloadLength(stream)));
    TMemStream data(stream.ReadBytes(ReadPayloadLength(stream)));
    if (!stream.IsOk())
        Fail();
    ReadExtra(extra);
    ReadData(data, data.GetSize());
    if (!data.IsOk())
        Fail();
}

void TExternGraphObject::WriteTo(TBaseStream& stream) const
{
    TGraphObject::WriteTo(stream);
    stream.WriteByte(FormatByte);
    stream.WriteByte(Kind);
    stream.WriteInt16(StyleCount());
    for (const auto& style : m_styles)
        WriteStyleRef(stream, style.Get());
    for (const int index : {PenIndex, BrushIndex, FontIndex})
        stream.WriteInt16(index);
    WriteRect(stream);
    stream.WriteString({});

    TMemStream extra;
    WriteExtra(extra);
    WritePayload(stream, extra);
    TMemStream data;
    WriteData(data);
    WritePayload(stream, data);
}

const TGraphStyle* TExternGraphObject::StyleAt(int index) const
{
    return index >= 0 && index < StyleCount() ? m_styles[index].Get() : nullptr;
}

const TPenStyle* TExternGraphObject::PenStyleAt(int index) const
{
    return dynamic_cast<const TPenStyle*>(StyleAt(index));
}

const TBrushStyle* TExternGraphObject::BrushStyleAt(int index) const
{
    return dynamic_cast<const TBrushStyle*>(StyleAt(index));
}

const TFontStyle* TExternGraphObject::FontStyleAt(int index) const
{
    return dynamic_cast<const TFontStyle*>(StyleAt(index));
}

int TExternGraphObject::AddStyle(const TGraphStyle& style)
{
    m_styles.push_back(Share(style));
    return StyleCount() - 1;
}

int TExternGraphObject::AddPenStyle(const TGrPenInfo& pen)
{
    return AddStyle(TPenStyle(pen));
}

int TExternGraphObject::AddBrushStyle(const TGrBrushInfo& brush)
{
    return AddStyle(TBrushStyle(brush));
}

int TExternGraphObject::AddFontStyle(const TGrFontInfo& font)
{
    return AddStyle(TFontStyle(font, Resolution()));
}

void TExternGraphObject::ReplaceStyle(const TGraphStyle& style, int index)
{
    if (index >= 0 && index < StyleCount())
        m_styles[index] = Share(style);
}

void TExternGraphObject::ReplacePenStyle(const TGrPenInfo& pen, int index)
{
    ReplaceStyle(TPenStyle(pen), index);
}

void TExternGraphObject::ReplaceBrushStyle(const TGrBrushInfo& brush, int index)
{
    ReplaceStyle(TBrushStyle(brush), index);
}

void TExternGraphObject::ReplaceFontStyle(const TGrFontInfo& font, int index)
{
    ReplaceStyle(TFontStyle(font, Resolution()), index);
}

void TExternGraphObject::SelectStyle(TGraphPort& port, int index) const
{
    if (const TPenStyle* pen = PenStyleAt(index))
        pen->SelectInto(port, LineWidthFactor);
    else if (const TBrushStyle* brush = BrushStyleAt(index))
        brush->SelectInto(port);
    else if (const TFontStyle* font = FontStyleAt(index))
        font->SelectInto(port);
}

TRect TExternGraphObject::GetBounds() const
{
    int widest = 0;
    for (int index = 0; index < StyleCount(); ++index)
        if (const TPenStyle* pen = PenStyleAt(index))
            widest = std::max(widest, pen->ScaledWidth(LineWidthFactor));
    const float margin = IntToReal(widest / 2 + 1);
    TRRect bounds = Rect;
    InflateRealRect(bounds, margin, margin);
    return RealRectToRect(bounds);
}

void TExternGraphObject::SetStyleAttribute(const TStyleRecord& record)
{
    if (const auto* pen = std::get_if<TGrPenInfo>(&record); pen && PenStyleAt(PenIndex)) {
        TGrPenInfo info = PenStyleAt(PenIndex)->Info;
        ApplyPenInfo(info, *pen);
        ReplacePenStyle(info, PenIndex);
    } else if (const auto* brush = std::get_if<TGrBrushInfo>(&record); brush && BrushStyleAt(BrushIndex)) {
        TGrBrushInfo info = BrushStyleAt(BrushIndex)->Info;
        ApplyBrushInfo(info, *brush);
        ReplaceBrushStyle(info, BrushIndex);
    } else if (const auto* font = std::get_if<TGrFontInfo>(&record); font && FontStyleAt(FontIndex)) {
        TGrFontInfo info = FontStyleAt(FontIndex)->Info();
        ApplyFontInfo(info, *font);
        ReplaceFontStyle(info, FontIndex);
    }
}

void TExternGraphObject::GetStyleAttribute(bool& first, TStyleRecord& record) const
{
    if (const TPenStyle* pen = PenStyleAt(PenIndex))
        CollectStyleRecord(first, record, pen->Info);
    if (const TBrushStyle* brush = BrushStyleAt(BrushIndex))
        CollectStyleRecord(first, record, brush->Info);
    if (const TFontStyle* font = FontStyleAt(FontIndex))
        CollectStyleRecord(first, record, font->Info());
}

} // namespace qor::document
