#include "graphics/text/DrawText.h"

#include "graphics/geometry/Angles.h"
#include "graphics/geometry/HitTests.h"
#include "graphics/geometry/Rects.h"
#include "graphics/ports/GraphPort.h"
#include "graphics/units/Units.h"
#include "lib/core/Stream.h"

#include <cmath>

namespace qor::graphics {

namespace {

/// Room for italic letters that lean out of the box.
constexpr float BoundsMarginPoints = 4;
/// Sizes closer than this differ only by the rounding of the corners.
constexpr float SizeNoise = 0.02F;
constexpr float LargestLength = 1073741823.5F;

bool SameLength(float a, float b)
{
    return std::abs(a - b) < SizeNoise;
}

bool SameSize(TRPoint a, TRPoint b)
{
    return SameLength(a.X, b.X) && SameLength(a.Y, b.Y);
}

/// 1 when there is nothing to compare with.
float Growth(float size, float reference)
{
    return size > 0 && reference > 0 && !SameLength(size, reference) ? size / reference : 1;
}

} // namespace

TDrawText::TDrawText(TBasePicture* picture, const TRRect& frame, const TParStyle& style, const TFontStyle& font,
                     bool stretch)
    : TGraphObject(TObjectType::Text, picture), m_stretch(stretch)
{
    SetBounds(frame);
    m_text = std::make_unique<TFormatText>(ShareParStyle(style), ShareFont(font), RealToIntClamped(m_refSize.X));
}

TDrawText::TDrawText(TBasePicture* picture, const TRRect& frame, const TFormatText& text, bool stretch)
    : TGraphObject(TObjectType::Text, picture), m_text(std::make_unique<TFormatText>(text)), m_stretch(stretch)
{
    RebuildStyleLists();
    TRRect fitted = frame;
    if (stretch) {
        m_text->SetWidth(MaxLineWidth() + 1);
        fitted.Right = frame.Left + IntToReal(m_text->Width());
    }
    fitted.Bottom = frame.Top + IntToReal(TextHeight());
    SetBounds(fitted);
}

TDrawText::TDrawText(const TDrawText& source, TBasePicture* picture)
    : TGraphObject(source, picture), m_text(std::make_unique<TFormatText>(*source.m_text)), m_box(source.m_box),
      m_stretch(source.m_stretch), m_scale(source.m_scale), m_refSize(source.m_refSize)
{
    RebuildStyleLists();
}

TDrawText::TDrawText(core::TBaseStream& stream, TBasePicture* picture)
    : TGraphObject(TObjectType::Text, stream, picture)
{
    std::vector<const TGraphStyle*> styles;
    for (int left = stream.ReadInt16(); left > 0 && stream.IsOk(); --left) {
        const auto stored = TStyleRef<TGraphStyle>::Read(*picture, stream);
        if (const auto* font = dynamic_cast<const TFontStyle*>(stored.Get()))
            styles.push_back(&ShareFont(*font));
        else if (const auto* style = dynamic_cast<const TParStyle*>(stored.Get()))
            styles.push_back(&ShareParStyle(*style));
        else
            styles.push_back(nullptr);
    }

    m_stretch = stream.ReadBoolean();
    if (m_stretch)
        m_scale = ReadFinitePoint(stream);
    const TRPoint topLeft = ReadFinitePoint(stream);
    m_box.Bounds = {topLeft, ReadFinitePoint(stream)};
    for (TRPoint* point : {&m_box.Centre, &m_box.TopStart, &m_box.TopEnd, &m_box.TopLeft, &m_box.TopRight})
        *point = ReadFinitePoint(stream);
    m_refSize = GetFrameSize();

    m_text = std::make_unique<TFormatText>(stream, styles);
    m_text->Resolution = Resolution();
}

void TDrawText::WriteTo(core::TBaseStream& stream) const
{
    std::vector<const TGraphStyle*> styles;
    for (const auto& font : m_fontStyles)
        styles.push_back(font.Get());
    for (const auto& style : m_parStyles)
        styles.push_back(style.Get());

    stream.WriteByte(0); // a text box stores none of its flags
    stream.WriteInt16(static_cast<int>(styles.size()));
    for (const TGraphStyle* style : styles)
        WriteStyleRef(stream, style);
    stream.WriteBoolean(m_stretch);
    if (m_stretch)
        stream.WriteValue(m_scale);
    stream.WriteValue(m_box.Bounds);
    for (const TRPoint point : {m_box.Centre, m_box.TopStart, m_box.TopEnd, m_box.TopLeft, m_box.TopRight})
        stream.WriteValue(point);
    m_text->Store(stream, styles);
}

std::unique_ptr<TGraphObject> TDrawText::Clone(TBasePicture* picture) const
{
    return std::make_unique<TDrawText>(*this, picture);
}

/// Keeps the box a rectangle about its centre, even after a skew: the end of the top edge that is nearer to the centre
/// stays a corner, and the other corner is its mirror image.
void TDrawText::UpdateCorners()
{
    TRPoint corner = m_box.TopStart;
    TRPoint other = m_box.TopEnd;
    if (RealPointDistance(m_box.Centre, corner) > RealPointDistance(m_box.Centre, other))
        std::swap(corner, other);
    const TRPoint along = UnitDirection(corner, other);
    const TRPoint toCentre = m_box.Centre - corner;
    m_box.TopLeft = corner;
    m_box.TopRight = corner + along * (2 * (toCentre.X * along.X + toCentre.Y * along.Y));
    m_box.Bounds = MakeOutline().GetBounds();
}

std::array<TRPoint, 4> TDrawText::Corners() const
{
    return {m_box.TopLeft, m_box.TopRight, m_box.Centre * 2 - m_box.TopLeft, m_box.Centre * 2 - m_box.TopRight};
}

TGeomShape TDrawText::MakeOutline() const
{
    return {Corners(), true};
}

TTextAxes TDrawText::GetAxes() const
{
    const TRPoint along = UnitDirection(m_box.TopLeft, m_box.TopRight);
    if (along == TRPoint{})
        return {m_box.TopLeft};
    const TRPoint down = PerpendicularVector(along);
    const TRPoint toCentre = m_box.Centre - m_box.TopLeft;
    const bool mirrored = down.X * toCentre.X + down.Y * toCentre.Y < 0;
    return mirrored ? TTextAxes{m_box.TopRight, -along, -down} : TTextAxes{m_box.TopLeft, along, down};
}

TRPoint TDrawText::GetFrameSize() const
{
    const auto corners = Corners();
    return {RealPointDistance(corners[0], corners[1]), RealPointDistance(corners[1], corners[2])};
}

void TDrawText::SetBox(const TTextAxes& axes, TRPoint size)
{
    m_box.TopStart = axes.Origin;
    m_box.TopEnd = axes.At(size.X, 0);
    m_box.Centre = axes.At(size.X / 2, size.Y / 2);
    UpdateCorners();
}

void TDrawText::Place(const TTextAxes& axes, float width, float height)
{
    const TRPoint size(width * m_scale.X, height * m_scale.Y);
    if (size.X != m_refSize.X)
        m_text->SetWidth(RealToIntClamped(width));
    m_refSize = size;
    SetBox(axes, size);
}

void TDrawText::Orient(const TTextAxes& axes)
{
    SetBox(axes, GetFrameSize());
}

void TDrawText::Resize(float width, float height)
{
    if (m_stretch)
        m_scale = {m_scale.X * Growth(width, m_refSize.X), m_scale.Y * Growth(height, m_refSize.Y)};
    m_refSize = {width, height};
    if (!SameSize(m_refSize, GetFrameSize()))
        SetBox(GetAxes(), m_refSize);
}

void TDrawText::SetHeight(float height)
{
    m_refSize.Y = height * m_scale.Y;
    SetBox(GetAxes(), {GetFrameSize().X, m_refSize.Y});
}

void TDrawText::SetBounds(TRRect frame)
{
    NormalizeRealRect(frame);
    const TRPoint topRight(frame.Right, frame.Top);
    m_box = {frame, frame.Centre(), frame.TopLeft(), topRight, frame.TopLeft(), topRight};
    m_refSize = {frame.Width(), frame.Height()};
}

int TDrawText::TextHeight() const
{
    int height = 0;
    for (const auto& paragraph : *m_text)
        height += paragraph->Height();
    return std::max(height, 1);
}

int TDrawText::MaxLineWidth() const
{
    int width = 1;
    for (const auto& paragraph : *m_text)
        width = std::max(width, paragraph->Width());
    return width;
}

int TDrawText::ScaledTextHeight() const
{
    return RealToIntClamped(IntToReal(TextHeight()) * m_scale.Y);
}

void TDrawText::FitToText()
{
    if (!m_stretch) {
        const int width = RealToIntClamped(GetFrameSize().X);
        m_text->SetWidth(width);
        Resize(IntToReal(width), IntToReal(ScaledTextHeight()));
        return;
    }

    const int width = MaxLineWidth();
    m_text->SetWidth(width + 1);
    const TRPoint natural(width, TextHeight());
    m_scale = {std::min(m_scale.X, LogicalSpaceSize / natural.X), std::min(m_scale.Y, LogicalSpaceSize / natural.Y)};
    m_refSize = {std::round(natural.X * m_scale.X), std::round(natural.Y * m_scale.Y)};
    SetBox(GetAxes(), m_refSize);
}

void TDrawText::Revalidate()
{
    if (m_stretch)
        RefitStretched();
    else
        RefitWrapped();
}

void TDrawText::RefitWrapped()
{
    const int width = std::max(RealToIntClamped(GetFrameSize().X), m_text->MinWidth());
    if (width != m_text->Width())
        m_text->SetWidth(width);
    Resize(IntToReal(width), IntToReal(ScaledTextHeight()));
}

void TDrawText::RefitStretched()
{
    TRPoint size = GetFrameSize();
    if (!SameSize(size, m_refSize)) {
        const float wanted = Growth(size.Y, m_refSize.Y);
        const float factor = std::min(wanted, LargestLength / IntToReal(std::max(MaxFontHeight(), MaxLineWidth())));
        if (factor < wanted) {
            size.Y = m_refSize.Y * factor;
            SetBox(GetAxes(), size);
        }
        if (factor != 1) {
            ScaleStyles(factor);
            m_text->SetWidth(MaxLineWidth() + 1);
        }
        m_scale = {size.X / IntToReal(MaxLineWidth()), size.Y / IntToReal(TextHeight())};
    }
    m_refSize = size;
}

TGrTextInfo TDrawText::GetTextInfo() const
{
    return {m_stretch ? TTextStretch::On : TTextStretch::Off, TextAngle(GetAxes())};
}

void TDrawText::SetStretch(bool stretch)
{
    m_stretch = stretch;
    m_scale = {1, 1};
    if (stretch)
        Place(GetAxes(), IntToReal(MaxLineWidth() + 1), IntToReal(TextHeight()));
    m_refSize = GetFrameSize();
}

void TDrawText::SetTextInfo(const TGrTextInfo& info)
{
    const bool modeChanges = info.Stretch != TTextStretch::Mixed && (info.Stretch == TTextStretch::On) != m_stretch;
    if (modeChanges)
        SetStretch(!m_stretch);

    if (info.Angle != MixedMarker) {
        const double radians = info.Angle * RadiansPerDegree / TenthsPerDegree;
        const TRPoint along(std::cos(radians), -std::sin(radians));
        const TRPoint half = GetFrameSize() / 2;
        TTextAxes axes{m_box.Centre, along, PerpendicularVector(along)};
        axes.Origin = axes.At(-half.X, -half.Y);
        Orient(axes);
    }

    if (modeChanges)
        Revalidate();
}

void TDrawText::Draw(TGraphPort& port) const
{
    DrawFormatText(port, *m_text, GetAxes(), m_stretch ? std::optional(m_scale) : std::nullopt);
}

void TDrawText::DrawOutline(TGraphPort& port) const
{
    const auto corners = Corners();
    for (std::size_t i = 0; i < corners.size(); ++i)
        port.DrawLine(RealPointToPoint(corners[i]), RealPointToPoint(corners[(i + 1) % corners.size()]));
}

TRect TDrawText::GetBounds() const
{
    const auto margin = IntToReal(UnitsToDevice(TUnit::Point, Resolution(), BoundsMarginPoints));
    TRRect bounds = m_box.Bounds;
    InflateRealRect(bounds, margin, margin);
    return RealRectToRect(bounds);
}

bool TDrawText::HitTest(TPoint point, int /*tolerance*/) const
{
    return PointInRealRect(m_box.Bounds, PointToRealPoint(point)) && PointInPolygon(point, MakeOutline().Flatten());
}

void TDrawText::Transform(const TRTransform& transform)
{
    for (TRPoint* point : {&m_box.Centre, &m_box.TopStart, &m_box.TopEnd})
        ApplyTransform(*point, transform);
    UpdateCorners();
}

void TDrawText::Zoom(const TRMapping& mapping)
{
    SetTextInfo({TTextStretch::On});
    TGraphObject::Zoom(mapping);
}

} // namespace qor::graphics
