#include "panels/radicals/DescriptorMolecule.h"

#include "lib/core/StreamTypes.h"
#include "molecule/streams/ListStream.h"

namespace qor::panels {

using namespace core;

namespace {

constexpr std::uint16_t DescriptorsType = 22410, DescriptorMoleculeType = 22411;
constexpr int ListDelta = 10;

} // namespace

AllDes::AllDes(TBaseStream& stream)
{
    molecule::ReadSortedList(stream, [&] { Items.insert(OneDes{stream.ReadShortString(), stream.ReadShortString()}); });
}

std::uint16_t AllDes::GetStreamTypeId() const
{
    return DescriptorsType;
}

void AllDes::WriteTo(TBaseStream& stream) const
{
    molecule::WriteSortedList(stream, std::ssize(Items), ListDelta, [&](int index) {
        const auto& [name, value] = *std::next(Items.begin(), index);
        stream.WriteShortString(name);
        stream.WriteShortString(value);
    });
}

TDMVodaMolecule::TDMVodaMolecule(TBaseStream& stream)
    : T2DCoordMolecule(CreateFromStream(stream)), Descriptors(stream.GetObjectAs<AllDes>())
{
    molecule::CheckRead(stream);
}

std::uint16_t TDMVodaMolecule::GetStreamTypeId() const
{
    return DescriptorMoleculeType;
}

void TDMVodaMolecule::WriteTo(TBaseStream& stream) const
{
    TMolecule::WriteTo(stream);
    stream.PutObject(Descriptors.get());
}

void RegisterDescriptorMolecules()
{
    RegisterStreamType<AllDes>(DescriptorsType);
    RegisterStreamType<TDMVodaMolecule>(DescriptorMoleculeType);
}

} // namespace qor::panels
