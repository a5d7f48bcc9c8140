#include "panels/radicals/Radicals.h"

#include "lib/core/Exceptions.h"
#include "lib/core/ResourceStream.h"
#include "lib/core/ResourceStrings.h"
#include "molecule/streams/ListStream.h"

#include <algorithm>

namespace qor::panels {

using namespace core;
using namespace molecule;

namespace {

constexpr int RadicalListDelta = 10, CaptionListDelta = 5;

TRadTextItem ReadCaption(TBaseStream& stream)
{
    return {stream.ReadShortString(), {stream.ReadInt16(), stream.ReadInt16(), stream.ReadInt16(), stream.ReadInt16()}};
}

void WriteCaption(TBaseStream& stream, const TRadTextItem& item)
{
    stream.WriteShortString(item.Caption);
    for (const int edge : {item.Cells.Left, item.Cells.Top, item.Cells.Right, item.Cells.Bottom})
        stream.WriteInt16(edge);
}

std::optional<TRadicals> ReadResource()
{
    try {
        TResStream stream(RadicalsResourceType, RadicalsResource);
        return TRadicals(stream);
    } catch (const EFail&) {
        return std::nullopt;
    }
}

} // namespace

TRadical::TRadical(T2DCoordMolecule structure, int id, std::string name, TPoint gridPosition)
    : TStoreMoleculeWithRealXY(std::move(structure)), GridPosition(gridPosition), Name(std::move(name)), Id(id)
{}

TRadical::TRadical(TBaseStream& stream)
    : TStoreMoleculeWithRealXY(stream), GridPosition{stream.ReadInt16(), stream.ReadInt16()},
      Name(stream.ReadShortString()), Id(stream.ReadInt16())
{
    CheckRead(stream);
}

void TRadical::WriteTo(TBaseStream& stream) const
{
    TStoreMoleculeWithRealXY::WriteTo(stream);
    stream.WriteInt16(GridPosition.X);
    stream.WriteInt16(GridPosition.Y);
    stream.WriteShortString(Name);
    stream.WriteInt16(Id);
}

std::string TRadical::ShortName() const
{
    return LoadStringRes(RadicalShortNames + Id);
}

TRadicals::TRadicals(TBaseStream& stream)
{
    ReadSortedList(stream, [&] { Add(TRadical(stream)); });
    ReadList(stream, [&] { Captions.push_back(ReadCaption(stream)); });
}

void TRadicals::WriteTo(TBaseStream& stream) const
{
    WriteSortedList(stream, std::ssize(m_items), RadicalListDelta, [&](int i) { m_items[i].WriteTo(stream); });
    WriteList(stream, std::ssize(Captions), CaptionListDelta, [&](int i) { WriteCaption(stream, Captions[i]); });
}

bool TRadicals::Add(TRadical radical)
{
    if (FindById(radical.Id))
        return false;
    const auto place = std::ranges::upper_bound(m_items, radical.Id, {}, &TRadical::Id);
    m_items.insert(place, std::move(radical));
    return true;
}

const TRadical* TRadicals::FindById(int id) const
{
    const auto found = std::ranges::find(m_items, id, &TRadical::Id);
    return found != m_items.end() ? &*found : nullptr;
}

const TRadicals* LoadRadicals()
{
    static const std::optional<TRadicals> radicals = ReadResource();
    return radicals ? &*radicals : nullptr;
}

const TRadical* TakeRadical(int id)
{
    return LoadRadicals() ? LoadRadicals()->FindById(id) : nullptr;
}

} // namespace qor::panels
