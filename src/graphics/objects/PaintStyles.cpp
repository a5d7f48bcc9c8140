#include "graphics/objects/PaintStyles.h"

#include "graphics/geometry/Numbers.h"
#include "graphics/ports/GraphPort.h"

namespace qor::graphics {

TPenStyle::TPenStyle(core::TBaseStream& stream) : TGraphStyle(TStyleKind::Pen, stream), Info(ReadPenInfo(stream)) {}

int TPenStyle::ScaledWidth(float lineWidthFactor) const
{
    return RealToIntClamped(IntToReal(Info.Width) * lineWidthFactor);
}

void TPenStyle::SelectInto(TGraphPort& port, float lineWidthFactor) const
{
    port.Pen.Define(Info.Style, ScaledWidth(lineWidthFactor), Info.Color);
}

void TPenStyle::WriteTo(core::TBaseStream& stream) const
{
    TGraphStyle::WriteTo(stream);
    WritePenInfo(stream, Info);
}

std::unique_ptr<TGraphStyle> TPenStyle::Clone() const
{
    return std::make_unique<TPenStyle>(*this);
}

int TPenStyle::Compare(const TGraphStyle& other) const
{
    const int byKind = TGraphStyle::Compare(other);
    return byKind != 0 ? byKind : ComparePenInfo(Info, static_cast<const TPenStyle&>(other).Info);
}

TBrushStyle::TBrushStyle(core::TBaseStream& stream) : TGraphStyle(TStyleKind::Brush, stream), Info(DefaultBrushInfo)
{
    // The fields that the brush's kind does not store must not stay mixed: the kind can change later.
    ApplyBrushInfo(Info, ReadBrushInfo(stream));
}

void TBrushStyle::SelectInto(TGraphPort& port) const
{
    port.Brush.SetInfo(Info);
}

void TBrushStyle::WriteTo(core::TBaseStream& stream) const
{
    TGraphStyle::WriteTo(stream);
    WriteBrushInfo(stream, Info);
}

std::unique_ptr<TGraphStyle> TBrushStyle::Clone() const
{
    return std::make_unique<TBrushStyle>(*this);
}

int TBrushStyle::Compare(const TGraphStyle& other) const
{
    const int byKind = TGraphStyle::Compare(other);
    return byKind != 0 ? byKind : CompareBrushInfo(Info, static_cast<const TBrushStyle&>(other).Info);
}

} // namespace qor::graphics
