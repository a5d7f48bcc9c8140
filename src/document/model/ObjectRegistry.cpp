#include "document/model/ObjectRegistry.h"

#include "document/shapes/DrawBitmap.h"
#include "document/shapes/DrawGroup.h"
#include "document/shapes/Frames.h"
#include "graphics/geometry/Rects.h"
#include "graphics/streams/Fields.h"
#include "graphics/text/DrawText.h"
#include "lib/core/MemStream.h"

#include <map>

namespace qor::document {

using namespace core;
using namespace graphics;

namespace {

/// An object of a kind that this program does not know. It cannot be seen or hit, but it is saved again.
class TForeignObject : public TGraphObject
{
public:
    TForeignObject(TObjectType typeCode, std::string payload, TBasePicture* picture)
        : TGraphObject(typeCode, picture), m_payload(std::move(payload))
    {}

    void WriteTo(TBaseStream& stream) const override { stream.WriteBytes(m_payload); }

    std::unique_ptr<TGraphObject> Clone(TBasePicture* picture) const override
    {
        auto copy = std::make_unique<TForeignObject>(TypeCode(), m_payload, picture);
        copy->SetLink(Link());
        return copy;
    }

    void Draw(TGraphPort&) const override {}
    void DrawOutline(TGraphPort&) const override {}
    TRRect GetExtent() const override { return EmptyRealRect; }
    bool HitTest(TPoint, int) const override { return false; }
    bool InsideRect(const TRect&) const override { return false; }
    void Transform(const TRTransform&) override {}
    bool KeepsForeignType() const override { return true; }

private:
    std::string m_payload;
};

/// Counts the groups being read inside each other, so that a crafted file cannot exhaust the stack.
class TNesting
{
public:
    TNesting() { ++m_depth; }
    TNesting(const TNesting&) = delete;
    TNesting& operator=(const TNesting&) = delete;
    ~TNesting() { --m_depth; }

    bool TooDeep() const { return m_depth > Limit; }

private:
    static constexpr int Limit = 256;
    static inline thread_local int m_depth = 0;
};

std::map<TObjectType, TObjectReader>& Readers()
{
    static std::map<TObjectType, TObjectReader> readers{
        {TObjectType::Line, ReadObject<TDrawLine>},         {TObjectType::Polyline, ReadObject<TDrawPolyline>},
        {TObjectType::Rectangle, ReadObject<TDrawRect>},    {TObjectType::RoundRect, ReadObject<TDrawRoundRect>},
        {TObjectType::Ellipse, ReadObject<TDrawEllipse>},   {TObjectType::Arc, ReadObject<TDrawArc>},
        {TObjectType::Polygon, ReadObject<TDrawPolygon>},   {TObjectType::Text, ReadObject<TDrawText>},
        {TObjectType::Brackets, ReadObject<TDrawBrackets>}, {TObjectType::Callout, ReadObject<TDrawCallout>},
        {TObjectType::Bitmap, ReadObject<TDrawBitmap>},     {TObjectType::Group, ReadObject<TDrawGroup>},
    };
    return readers;
}

/// The payload has a stream of its own, so that one damaged object spoils no other.
std::unique_ptr<TGraphObject> ReadPayload(TObjectReader reader, std::string payload, TPicture* picture)
{
    const TNesting nesting;
    if (nesting.TooDeep())
        return nullptr;
    TMemStream stream(std::move(payload));
    try {
        auto object = reader(stream, picture);
        return stream.IsOk() ? std::move(object) : nullptr;
    } catch (const EQorException&) {
        return nullptr;
    }
}

} // namespace

void RegisterObjectReader(TObjectType typeCode, TObjectReader reader)
{
    Readers()[typeCode] = reader;
}

void WriteGraphObject(TBaseStream& stream, const TGraphObject& object)
{
    TMemStream payload;
    object.WriteTo(payload);
    if (!payload.IsOk())
        stream.ReportError(StreamError::Write, payload.ErrorInfo);
    stream.WriteValue(object.TypeCode());
    WritePayloadLength(stream, static_cast<int>(payload.Bytes().size()));
    stream.WriteBytes(payload.Bytes());
}

std::unique_ptr<TGraphObject> ReadGraphObject(TBaseStream& stream, TPicture* picture)
{
    const auto typeCode = stream.ReadValue<TObjectType>();
    std::string payload = stream.ReadBytes(ReadPayloadLength(stream));
    if (!stream.IsOk())
        return nullptr;

    const auto reader = Readers().find(typeCode);
    if (reader == Readers().end() || !reader->second)
        return std::make_unique<TForeignObject>(typeCode, std::move(payload), picture);

    auto object = ReadPayload(reader->second, std::move(payload), picture);
    if (!object)
        AllObjectsRead = false;
    else if (typeCode != TObjectType::OldHNMRSpectrum && typeCode != TObjectType::OldCNMRSpectrum)
        object->SetTypeCode(typeCode);
    return object;
}

} // namespace qor::document
