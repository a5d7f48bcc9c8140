// Reading the shapes and texts of an SKC file.

#include "document/shapes/Frames.h"
#include "document/shapes/Shapes.h"
#include "exchange/skc/SkcObjects.h"
#include "graphics/geometry/Points.h"
#include "graphics/geometry/Rects.h"
#include "graphics/geometry/Vector.h"
#include "graphics/objects/CurveBuilder.h"
#include "graphics/text/TextBuilders.h"

#include <algorithm>

namespace qor::exchange {

using namespace document;
using namespace graphics;
using Kind = TSkcKind;
using Tag = TSkcTag;

namespace {

std::uint8_t HeadOfShape(int shape)
{
    using namespace ArrowHead;
    constexpr std::uint8_t Solid = BothBarbs | Filled, SolidBarb = UpperBarb | Filled;
    constexpr std::uint8_t Heads[]{None, Solid, Solid,     BothBarbs, Solid,     Solid,     None,     None,
                                   None, None,  SolidBarb, SolidBarb, SolidBarb, SolidBarb, UpperBarb};
    return shape < std::ssize(Heads) ? Heads[shape] : None;
}

/// The properties of a shape.
struct TShape
{
    TGrPenInfo Pen;
    TGrBrushInfo Brush;
    TGrArrowInfo Arrow{};
    std::optional<TRect> Rect{};
    TPoint Radii{};
    /// In the order of `TDrawArc`.
    std::optional<std::pair<TPoint, TPoint>> Cuts{};
    std::vector<TPoint> Vertices{};
    bool Smooth = false;
    int HeadPlacement = 0;
    int Body = 0;

    void Take(TSkcRecord& record);
    void TakeFillPattern(int pattern);
    void TakeArcPoints(TSkcRecord& record);
    void PlaceHeads();
};

void TShape::Take(TSkcRecord& record)
{
    constexpr int LastPenStyle = 3;
    const auto size = [](float value, int divisor) {
        return LimitLength(RealToIntClamped(value / IntToReal(divisor)));
    };
    switch (record.Tag) {
    case Tag::PenWidth:
        Pen.Width = FromSkcWidth(record.ReadByte());
        break;
    case Tag::PenStyle:
        if (const int style = record.ReadByte(); style <= LastPenStyle)
            Pen.Style = static_cast<TLineStyle>(style + 1);
        break;
    case Tag::PenColor:
        Pen.Color = record.ReadColor();
        break;
    case Tag::FillColor:
        Brush.Color = record.ReadColor();
        break;
    case Tag::FillPattern:
        TakeFillPattern(record.ReadByte());
        break;
    case Tag::Rect:
        Rect = record.ReadRect();
        break;
    case Tag::CornerRadii:
        Radii = record.ReadPoint();
        break;
    case Tag::CutPoints: {
        const TRect points = record.ReadRect();
        Cuts = {points.BottomRight(), points.TopLeft()};
        break;
    }
    case Tag::ArcPoints:
        TakeArcPoints(record);
        break;
    case Tag::Vertices:
        Vertices = record.ReadPoints();
        break;
    case Tag::Smooth:
        Smooth = true;
        break;
    case Tag::HeadPlacement:
        HeadPlacement = record.ReadByte();
        break;
    case Tag::HeadShape:
        Arrow.Heads[ArrowSlot::EndFirstLine] = HeadOfShape(record.ReadByte());
        break;
    case Tag::ArrowBody:
        Body = record.ReadByte();
        break;
    case Tag::HeadSize:
        Arrow.HeadWidth = size(record.ReadSmallInt(), 10);
        Arrow.HeadHeight = size(record.ReadSmallInt(), 20);
        break;
    case Tag::BodyWidth:
        Arrow.BodyWidth = size(record.ReadSingle(), 10);
        break;
    default:
        break;
    }
}

void TShape::TakeFillPattern(int pattern)
{
    constexpr int FirstHatch = 2, LastHatch = 7;
    if (pattern < FirstHatch) {
        Brush.Kind = pattern == 0 ? TBrushKind::None : TBrushKind::Solid;
    } else if (pattern <= LastHatch) {
        Brush.Kind = TBrushKind::Hatched;
        Brush.Hatch = static_cast<THatchStyle>(pattern - FirstHatch);
    }
}

/// The two ends and a point that the arc passes through.
void TShape::TakeArcPoints(TSkcRecord& record)
{
    const auto [one, other, between] = std::array{record.ReadPoint(), record.ReadPoint(), record.ReadPoint()};
    const bool clockwise = TVector::Between(other, one).Cross(TVector::Between(other, between)) >= 0;
    Cuts = clockwise ? std::pair(one, other) : std::pair(other, one);
}

void TShape::PlaceHeads()
{
    constexpr int Dashed = 1, Wide = 2, WideFilled = 3;
    constexpr int Nowhere = 0, AtStart = 2, LastPlacement = 4;
    std::uint8_t& head = Arrow.Heads[ArrowSlot::EndFirstLine];
    if (Body == Dashed) {
        Pen.Style = TLineStyle::Dot;
    } else if (Body == Wide || Body == WideFilled) {
        head = Body == Wide ? ArrowHead::Block : ArrowHead::Block | ArrowHead::Filled;
        Arrow.HeadHeight = std::max(Arrow.HeadHeight - Arrow.BodyWidth / 2, 0);
    }

    if (HeadPlacement >= AtStart && HeadPlacement <= LastPlacement) {
        if (Arrow.BodyWidth == 0)
            Arrow.Heads[ArrowSlot::StartFirstLine] = head;
        else
            Arrow.Heads[ArrowSlot::StartSecondLine] = head & ArrowHead::UpperBarb ? head | ArrowHead::LowerBarb : head;
    }
    if (HeadPlacement == Nowhere || HeadPlacement == AtStart)
        head = ArrowHead::None;
}

std::unique_ptr<TGraphObject> MakeChain(TShape& shape, bool closed, TPicture& picture)
{
    constexpr float Tension = 4;
    std::vector<TPoint>& points = shape.Vertices;
    RequireOfFile(!points.empty());
    if (closed && points.size() > 3 && points.front() == points.back())
        points.pop_back();
    if (points.size() == 1)
        return nullptr;

    const TPenStyle pen(shape.Pen);
    const TBrushStyle brush(shape.Brush);
    const TArrowStyle arrow(shape.Arrow, picture.Resolution());
    TGeomShape chain = CurveThroughPoints(points, shape.Smooth, closed, Tension);
    if (closed)
        return std::make_unique<TDrawPolygon>(&picture, std::move(chain), &pen, &brush);
    return std::make_unique<TDrawPolyline>(&picture, std::move(chain), &pen, &arrow);
}

std::unique_ptr<TGraphObject> MakeBoxedShape(const TShape& shape, Kind kind, TPicture& picture)
{
    RequireOfFile(shape.Rect.has_value());
    const TPenStyle pen(shape.Pen);
    const TBrushStyle brush(shape.Brush);
    const TArrowStyle arrow(shape.Arrow, picture.Resolution());
    const TRRect ends = RectToRealRect(*shape.Rect);
    TRRect box = ends;
    NormalizeRealRect(box);

    switch (kind) {
    case Kind::Rectangle:
        return std::make_unique<TDrawRect>(&picture, box, &pen, &brush);
    case Kind::Ellipse:
        return std::make_unique<TDrawEllipse>(&picture, box, &pen, &brush);
    case Kind::RoundRect:
        return std::make_unique<TDrawRoundRect>(
            &picture, box, TDrawRoundRect::RatioForRadii(box, PointToRealPoint(shape.Radii)), &pen, &brush);
    case Kind::Arc:
    case Kind::CircularArc:
        RequireOfFile(shape.Cuts.has_value());
        return std::make_unique<TDrawArc>(&picture, box, PointToRealPoint(shape.Cuts->first),
                                          PointToRealPoint(shape.Cuts->second), &pen, &arrow);
    case Kind::Brackets: {
        auto brackets = std::make_unique<TDrawBrackets>(&picture, TFrameKind::Brackets, &pen, &brush);
        brackets->SetShapeRect(box);
        return brackets;
    }
    default:
        return std::make_unique<TDrawLine>(&picture, ends.TopLeft(), ends.BottomRight(), &pen, &arrow);
    }
}

// Text blocks

struct TTextBlockHeader
{
    std::array<std::uint16_t, 7> Reserved1;
    std::uint16_t CharCount;
    std::uint16_t Reserved2;
    std::uint16_t StyleCount;
    std::array<std::uint16_t, 3> Reserved3;
    std::uint16_t AlignmentFlags;
};

TGrFontInfo ReadTextStyle(core::TBaseStream& block, TGrFontInfo font)
{
    if (std::string face = block.ReadBytes(Skc::FaceFieldSize).c_str(); !face.empty())
        font.Face = std::move(face);
    font.Style = FontStyleFromSkc(block.ReadByte());
    font.Size = LimitFontSize(block.ReadWord() / Skc::TenthsPerHalfPoint);
    return font;
}

std::unique_ptr<TGraphObject> MakeText(std::string_view payload, TGrFontInfo font, TRRect frame, TPicture& picture)
{
    constexpr unsigned Centred = 2, Right = 4;
    constexpr unsigned StyleMask = 0x3F;
    TStrictStream block(payload);
    const auto header = block.ReadValue<TTextBlockHeader>();
    std::vector<TGrFontInfo> styles;
    while (styles.size() < header.StyleCount)
        styles.push_back(ReadTextStyle(block, font));

    const TParAlignment alignment = header.AlignmentFlags & Centred ? TParAlignment::Centred
                                    : header.AlignmentFlags & Right ? TParAlignment::Right
                                                                    : TParAlignment::Left;
    TTextComposer composer({.Alignment = alignment}, font, INT16_MAX);
    std::string pending;
    for (int count = header.CharCount; count > 0; --count) {
        const char character = block.ReadChar();
        const unsigned style = block.ReadByte();
        if (const unsigned index = style & StyleMask; index < styles.size() && styles[index] != font) {
            composer.Append(std::exchange(pending, {}), font);
            font = styles[index];
        }
        const bool lineEnd = character == '\r' || character == '\n';
        if (!lineEnd && character != '\0')
            pending += character;
        if ((lineEnd || style > StyleMask) && count > 1) {
            composer.Append(std::exchange(pending, {}), font);
            composer.NewParagraph(font);
        }
    }
    composer.Append(pending, font);
    if (composer.Text().IsEmpty())
        return nullptr;
    NormalizeRealRect(frame);
    return std::make_unique<TDrawText>(&picture, frame, composer.Text(), true);
}

} // namespace

std::unique_ptr<TGraphObject> ReadSkcShape(TSkcInput& input, Kind kind, const TSkcDefaults& defaults, TPicture& picture)
{
    TShape shape{.Pen{FromSkcWidth(DefaultSkcPenWidth), TLineStyle::Solid, defaults.PenColor},
                 .Brush{.Color = defaults.FillColor},
                 .Smooth = kind == Kind::Curve};
    while (input.HasProperty()) {
        TSkcRecord record = input.Take();
        shape.Take(record);
    }
    shape.PlaceHeads();
    if (kind == Kind::Polygon || kind == Kind::Polyline || kind == Kind::Curve)
        return MakeChain(shape, kind == Kind::Polygon, picture);
    return MakeBoxedShape(shape, kind, picture);
}

std::unique_ptr<TGraphObject> ReadSkcText(TSkcInput& input, const TSkcDefaults& defaults, TPicture& picture)
{
    TGrFontInfo font = defaults.LabelFont();
    std::optional<TRect> frame;
    std::optional<std::string> block;
    while (input.HasProperty()) {
        TSkcRecord record = input.Take();
        if (record.Tag == Tag::Rect)
            frame = record.ReadRect();
        else if (record.Tag == Tag::PenColor)
            font.Color = record.ReadColor();
        else if (record.Tag == Tag::TextBlock)
            block = record.Bytes();
    }
    return frame && block ? MakeText(*block, font, RectToRealRect(*frame), picture) : nullptr;
}

std::unique_ptr<TGraphObject> ReadSkcLabel(TSkcInput& input, Kind kind, const TSkcDefaults& defaults, TPicture& picture)
{
    TGrFontInfo font = defaults.LabelFont();
    std::optional<TRect> frame;
    std::string text = kind == Kind::ChiralLabel ? "Chiral" : "";
    std::string number;
    while (input.HasProperty()) {
        TSkcRecord record = input.Take();
        if (record.Tag == Tag::Font)
            record.ReadFont(font);
        else if (record.Tag == Tag::Rect)
            frame = record.ReadRect();
        else if (record.Tag == Tag::PenColor)
            font.Color = record.ReadColor();
        else if (record.Tag == Tag::LabelText)
            text = record.ReadShortPChar();
        else if (record.Tag == Tag::LabelNumber)
            number = '[' + std::to_string(record.ReadLongInt()) + ']';
    }
    std::vector lines{text, number};
    std::erase(lines, "");
    if (!frame || lines.empty())
        return nullptr;
    NormalizeRect(*frame);
    return TextObjectFromStrings(lines, picture, *frame, {}, font);
}

} // namespace qor::exchange
