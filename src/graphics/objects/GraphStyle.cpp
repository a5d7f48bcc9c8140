#include "graphics/objects/GraphStyle.h"

#include "graphics/objects/ArrowStyle.h"
#include "graphics/objects/FontStyle.h"
#include "graphics/objects/PaintStyles.h"
#include "graphics/objects/ParStyle.h"
#include "graphics/streams/Fields.h"
#include "lib/core/MemStream.h"

#include <algorithm>
#include <map>

namespace qor::graphics {

using namespace core;

namespace {

/// A style of a kind that this program does not know.
class TUnknownStyle final : public TGraphStyle
{
public:
    TUnknownStyle(TStyleKind kind, std::string payload) : TGraphStyle(kind), m_payload(std::move(payload)) {}

    void WriteTo(TBaseStream& stream) const override { stream.WriteBytes(m_payload); }
    std::unique_ptr<TGraphStyle> Clone() const override { return std::make_unique<TUnknownStyle>(*this); }

    bool SameAs(const TGraphStyle& other) const override
    {
        const auto* unknown = dynamic_cast<const TUnknownStyle*>(&other);
        return unknown && TGraphStyle::SameAs(other) && unknown->m_payload == m_payload;
    }

private:
    std::string m_payload;
};

std::map<TStyleKind, TStyleReader>& StyleReaders()
{
    static std::map<TStyleKind, TStyleReader> readers{
        {TStyleKind::Pen, &ReadStyle<TPenStyle>},       {TStyleKind::Brush, &ReadStyle<TBrushStyle>},
        {TStyleKind::Font, &ReadStyle<TFontStyle>},     {TStyleKind::Arrow, &ReadStyle<TArrowStyle>},
        {TStyleKind::Paragraph, &ReadStyle<TParStyle>},
    };
    return readers;
}

} // namespace

TGraphStyle::TGraphStyle(TStyleKind kind, TBaseStream& stream) : StoredByte(stream.ReadByte()), m_kind(kind) {}

TGraphStyle& TGraphStyle::operator=(const TGraphStyle& source)
{
    StoredByte = source.StoredByte;
    return *this;
}

void TGraphStyle::WriteTo(TBaseStream& stream) const
{
    stream.WriteByte(StoredByte);
}

int TGraphStyle::Compare(const TGraphStyle& other) const
{
    return (m_kind > other.m_kind) - (m_kind < other.m_kind);
}

void RegisterStyleReader(TStyleKind kind, TStyleReader reader)
{
    StyleReaders()[kind] = reader;
}

void WriteGraphStyle(TBaseStream& stream, const TGraphStyle& style)
{
    TMemStream payload;
    style.WriteTo(payload);
    stream.WriteValue(style.Kind());
    WritePayloadLength(stream, payload.GetSize());
    stream.WriteBytes(payload.Bytes());
}

std::unique_ptr<TGraphStyle> ReadGraphStyle(TBaseStream& stream)
{
    const auto kind = stream.ReadValue<TStyleKind>();
    TMemStream payload(stream.ReadBytes(ReadPayloadLength(stream)));
    if (!stream.IsOk())
        throw EFail("A style is cut short");

    const auto reader = StyleReaders().find(kind);
    if (reader == StyleReaders().end())
        return std::make_unique<TUnknownStyle>(kind, payload.Bytes());
    auto style = reader->second(payload);
    if (!style || !payload.IsOk())
        throw EFail("A style is damaged");
    return style;
}

const TGraphStyle& TGrStyleCollection::FindOrAdd(const TGraphStyle& style)
{
    const auto place =
        std::ranges::partition_point(m_sorted, [&style](const auto& held) { return held->Compare(style) < 0; });
    if (place != m_sorted.end() && (*place)->SameAs(style))
        return **place;
    return **m_sorted.insert(place, style.Clone());
}

} // namespace qor::graphics
