#include "graphics/streams/NumberColls.h"

namespace qor::graphics {

using core::TBaseStream;

int TIntegerColl::LoadItem(TBaseStream& stream)
{
    return stream.ReadInt16();
}

void TIntegerColl::StoreItem(TBaseStream& stream, int value) const
{
    stream.WriteInt16(value);
}

int TSortedIntegerColl::LoadItem(TBaseStream& stream)
{
    return stream.ReadInt16();
}

void TSortedIntegerColl::StoreItem(TBaseStream& stream, int value) const
{
    stream.WriteInt16(value);
}

void TPointCollection::Add(int x, int y)
{
    Emplace(TPoint{x, y});
}

std::vector<TPoint> TPointCollection::ToArray() const
{
    std::vector<TPoint> points;
    for (int index = 0; index < std::min(Count(), MaxArrayPoints); ++index)
        points.push_back(*ItemAt(index));
    return points;
}

std::unique_ptr<TPoint> TPointCollection::LoadItem(TBaseStream& stream)
{
    const int x = stream.ReadInt16();
    const int y = stream.ReadInt16();
    return std::make_unique<TPoint>(TPoint{x, y});
}

void TPointCollection::StoreItem(TBaseStream& stream, const TPoint* point) const
{
    stream.WriteInt16(point->X);
    stream.WriteInt16(point->Y);
}

void TRPointColl::Add(float x, float y)
{
    Emplace(x, y);
}

void TRPointColl::InsertAt(int index, float x, float y)
{
    InsertAt(index, std::make_unique<TRPoint>(x, y));
}

std::unique_ptr<TRPoint> TRPointColl::LoadItem(TBaseStream& stream)
{
    const float x = stream.ReadSingle();
    const float y = stream.ReadSingle();
    return std::make_unique<TRPoint>(x, y);
}

void TRPointColl::StoreItem(TBaseStream& stream, const TRPoint* point) const
{
    stream.WriteSingle(point->X);
    stream.WriteSingle(point->Y);
}

} // namespace qor::graphics
