#include "chemobjects/styles/BondStyle.h"

#include "chemobjects/styles/Preferences.h"
#include "chemobjects/styles/Scaling.h"
#include "lib/core/Stream.h"

namespace qor::chemobjects {

using namespace graphics;
using namespace BondValue;

TBondStyle::TBondStyle() : TGraphStyle(TStyleKind::Bond)
{
    Pens.fill({DefaultBondPenWidth});
}

TBondStyle::TBondStyle(core::TBaseStream& stream) : TGraphStyle(TStyleKind::Bond, stream)
{
    for (TGrPenInfo& pen : Pens)
        pen = ReadPenInfo(stream);
    for (int& value : Values)
        value = stream.ReadInteger();
}

void TBondStyle::WriteTo(core::TBaseStream& stream) const
{
    TGraphStyle::WriteTo(stream);
    for (const TGrPenInfo& pen : Pens)
        WritePenInfo(stream, pen);
    for (const int value : Values)
        stream.WriteInteger(value);
}

void TBondStyle::SetColor(COLORREF colour)
{
    for (TGrPenInfo& pen : Pens)
        pen.Color = colour;
}

void TBondStyle::SetSpacing(int penWidth, int spacing)
{
    for (const TBondKind kind : {TBondKind::Single, TBondKind::Double, TBondKind::Triple, TBondKind::Coordinating})
        Pen(kind).Width = penWidth;
    const double factor = static_cast<double>(spacing) / DefaultBondValues[DoubleDistance];
    for (const int value : {DoubleShift, TripleShift, HeadLength, HeadWidth})
        Values[value] = ScaledSize(DefaultBondValues[value], factor);
    Values[DoubleDistance] = Values[TripleDistance] = spacing;
}

void TBondStyle::SetWedge(int penWidth, int wedgeWidth, int hashSpacing)
{
    for (const TBondKind kind : {TBondKind::Wedge, TBondKind::Hashed, TBondKind::Undefined})
        Pen(kind).Width = penWidth;
    Values[WedgeWidth] = Values[HashedWidth] = Values[UndefinedWidth] = wedgeWidth;
    Values[HashedStep] = Values[UndefinedStep] = hashSpacing;
}

TBondStyle TBondStyle::Scaled(double factor) const
{
    TBondStyle scaled = *this;
    for (TGrPenInfo& pen : scaled.Pens)
        pen.Width = ScaledSize(pen.Width, factor);
    for (int& value : scaled.Values)
        value = ScaledSize(value, factor);
    return scaled;
}

std::unique_ptr<TGraphStyle> TBondStyle::Clone() const
{
    return std::make_unique<TBondStyle>(*this);
}

int TBondStyle::Compare(const TGraphStyle& other) const
{
    if (const int byKind = TGraphStyle::Compare(other); byKind != 0 || this == &other)
        return byKind;
    const auto& style = static_cast<const TBondStyle&>(other);
    for (int i = 0; i < BondPenCount; ++i)
        if (const int byPen = ComparePenInfo(Pens[i], style.Pens[i]))
            return byPen;
    return CompareValues(Values, style.Values);
}

TIntersectStyle::TIntersectStyle()
    : TGraphStyle(TStyleKind::BondCrossing), Enabled(MolPref.CrossingsEnabled), WhiteSpace(MolPref.CrossingWhiteSpace)
{}

TIntersectStyle::TIntersectStyle(core::TBaseStream& stream)
    : TGraphStyle(TStyleKind::BondCrossing, stream), Enabled(stream.ReadBoolean()), WhiteSpace(stream.ReadInt16())
{}

void TIntersectStyle::WriteTo(core::TBaseStream& stream) const
{
    TGraphStyle::WriteTo(stream);
    stream.WriteBoolean(Enabled);
    stream.WriteInt16(WhiteSpace);
}

std::unique_ptr<TGraphStyle> TIntersectStyle::Clone() const
{
    return std::make_unique<TIntersectStyle>(*this);
}

} // namespace qor::chemobjects
