#include "spectra/twod/model/Collections.h"

#include "graphics/objects/GraphObject.h"

namespace qor::spectra {

using core::TBaseStream;

void ReadItem(TBaseStream& stream, int& number)
{
    number = stream.ReadInt16();
}

void WriteItem(TBaseStream& stream, int number)
{
    stream.WriteInt16(number);
}

void ReadItem(TBaseStream& stream, TPoint& point)
{
    point = {stream.ReadInt16(), stream.ReadInt16()};
}

void WriteItem(TBaseStream& stream, TPoint point)
{
    stream.WriteInt16(point.X);
    stream.WriteInt16(point.Y);
}

void ReadItem(TBaseStream& stream, TRPoint& point)
{
    point = graphics::ReadFinitePoint(stream);
}

void WriteItem(TBaseStream& stream, TRPoint point)
{
    stream.WriteValue(point);
}

} // namespace qor::spectra
